// What the stores of the slime town sell for coins of their own; the league's store is one of them. Payment, goods and
// whatever the store records are one step.
//   goods.Show(std::vector{TownGoods::Offer(row, [this] { ShowGoods(); })});
#pragma once

#include "data/tables/rows/SlimeTownRows.h"
#include "ui/dialogs/ExchangeConfirm.h"

namespace kelvrax::TownGoods {

using Goods = std::optional<std::vector<RewardsDto>>;

// As the store's row has it. What may be taken, how it is exchanged and where it is asked for, its store adds.
ExchangeOffer Describe(const DRSlimeTownStore& row);
// None: the player knows why not.
Task<Goods> Exchange(const DRSlimeTownStore* row, int count, std::function<void()> record);

// Of the crystal store and the league's, which count each day.
ExchangeOffer Offer(const DRSlimeTownStore& row, std::function<void()> exchanged);

}  // namespace kelvrax::TownGoods
