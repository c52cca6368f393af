// What the stores of the slime town sell for coins of their own; the league's store is one of them. Payment, goods and
// whatever the store records are one step.
//   goods.Show(std::vector{TownGoods::Offer(row, [this] { ShowGoods(); })});
#pragma once

#include "data/player/Worlds.h"
#include "data/tables/rows/SlimeTownRows.h"
#include "framework/ServerTimeComponent.h"
#include "ui/dialogs/ExchangeConfirm.h"

namespace kelvrax::TownGoods {

using Goods = std::optional<std::vector<RewardsDto>>;

// As the store's row has it. What may be taken, how it is exchanged and where it is asked for, its store adds.
ExchangeOffer Describe(const DRSlimeTownStore& row);
// Under a code that begins with `code`. None: the player knows why not.
Task<Goods> Exchange(const DRSlimeTownStore* row, int count, std::string code, std::function<void()> record);

// What the player's file remembers of each exchange
template <class Record>
Record Remember(const DRSlimeTownStore& row) {
    const GameWorldDto* world = MemberDataManager::GetUnlockMaxWorld();
    Record record;
    record.ProductId = row.Id;
    record.MaxWave = world ? world->MaxWave : 0;
    record.WorldId = world ? world->WorldId : 0;
    record.RechargeTime = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
    return record;
}

// Of the crystal store and the league's, which count each day.
ExchangeOffer Offer(const DRSlimeTownStore& row, std::function<void()> exchanged);

}  // namespace kelvrax::TownGoods
