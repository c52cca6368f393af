/*
 * Keeps the record of the lifetime card and ties it to purchases, refunds and daily claims.
 * SupplyCard::Buy grants one unit of the card's material, the reward that LifetimeCardRewards
 * takes: it starts the record and pays the gems, and takes both back after a refund. The daily
 * gems run through SupplyCard, whose IsClaimed reads the time that Claim wrote. All of them share
 * one stored LifetimeSupplyCardInfo.
 */
#include "data/player/store/LifetimeSupplyCard.h"

#include <algorithm>

#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/player/store/Card.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/ShopEvents.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

std::int64_t Now() {
    return ServerTimeComponent::GetMillisecondTimestamp() / 1000;
}

// Cancelled orders don't count here. While two or more others stand, TakeBack leaves the card
// running, since another payment still covers it.
bool IsPaidTwice() {
    return OrderDataManager::GetStanding(GetData<DataStore>().GetData(EnumStore::LifetimeSupplyCard)->ProductId)
               .size() > 1;
}

void TellShop() {
    // The event waits for the commit, so a shop that redraws itself reads the stored state.
    DBComponent::AfterCommit([] { Fire(RefreshShopItemEventArgs{}); });
}

class LifetimeCardRewards final : public MaterialKind {
public:
    bool Takes(const RewardsDto& reward) const override {
        return reward.PropCategory == "Material" && reward.Id() == EnumMaterial::LifetimeSupplyCard;
    }
    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope& scope) const override {
        LifetimeSupplyCardController::Start();
        scope.AddMaterial(EnumMaterial::gem, LifetimeSupplyCardController::CardGems, reward.UniqCode);
        TellShop();
        DBComponent::AfterCommit([] { Fire(LifeCardRefreshEventArgs{}); });
        // The gems are listed beside the card, so the caller learns of everything that was given.
        return {reward, RewardUtil::GetMaterialReward(EnumMaterial::gem, LifetimeSupplyCardController::CardGems)};
    }
    std::int64_t TakeBack(const RewardsDto& reward, const AppMetricaDataDto& metrica) const override {
        // Without a valid card nothing is taken, not even the gems.
        if (!LifetimeSupplyCardController::IsCardValid()) {
            engine::Log::Error("Refund failed. GemSupplyCard is not valid now.");
            return 0;
        }
        if (!IsPaidTwice()) End();
        // The gems of this purchase go back even if a second order keeps the card running.
        MaterialDataManager::SubtractMaterialCount(EnumMaterial::gem, LifetimeSupplyCardController::CardGems, metrica,
                                                   reward.UniqCode + ".gems");
        TellShop();
        return 0;
    }

private:
    static void End() {  // and today's tickets go with it
        LifetimeSupplyCardController::End();
        const int tickets = MaterialDataManager::GetMaterialCount(EnumMaterial::AutoGrindTicket);
        // Takes no more than the player still holds: with a DailyCount of 3 and one ticket left,
        // one goes.
        MaterialDataManager::SubtractMaterialCount(EnumMaterial::AutoGrindTicket,
                                                   std::min(AutoBattleCardDataManager::Cards[0].DailyCount, tickets));
    }
};
REGISTER_INSTANCE(RewardKind, LifetimeCardRewards);

class SupplyCard final : public Card {
public:
    SupplyCard()
        : Card({.store = EnumStore::LifetimeSupplyCard,
                .material = EnumMaterial::LifetimeSupplyCard,
                .code = "LifetimeSupplyCard",
                .source = "LifetimeSupplyCard"}) {}

    bool Runs() const override { return LifetimeSupplyCardController::IsCardValid(); }
    void Buy(Grant& grant, const Order&) const override { grant.Add(EnumMaterial::LifetimeSupplyCard, 1); }
    std::vector<RewardsDto> Daily() const override {
        return {RewardUtil::GetMaterialReward(EnumMaterial::gem, LifetimeSupplyCardController::DailyGems)};
    }
    // By a clock that was ahead, if the next ones come later than tomorrow.
    bool IsClaimed() const override {
        // Claimed at 100000, NextSec is 172800: that lies ahead and below 100000 + 172800, so it
        // counts as claimed. A NextSec of 400000 is too far ahead and doesn't block the claim.
        const std::int64_t next = LifetimeSupplyCardController::Get().NextSec;
        return Now() < next && next < Now() + 2 * 86400;
    }
    void SetClaimed() const override { LifetimeSupplyCardController::Claim(); }
};
const SupplyCard supply;

}  // namespace

bool LifetimeSupplyCardController::IsCardValid() {
    const LifetimeSupplyCardInfo card = Info.Get();
    // No ExpSec means no end. Status is needed as well: End sets ExpSec to the current second,
    // which alone would still pass.
    return card.Status > 0 && (!card.ExpSec || *card.ExpSec >= Now());
}

void LifetimeSupplyCardController::Start() {
    LifetimeSupplyCardInfo card = Info.Get();
    card.Status = 1;
    card.BuySec = Now();
    // A first card gets the current second, so its gems can be claimed at once. If today's were
    // claimed and NextSec is 172800, a purchase at 100000 leaves it there.
    card.NextSec = std::max(card.NextSec, card.BuySec);  // each day brings its gems once, also with another card
    // An expiry left by End would keep the new card invalid.
    card.ExpSec.reset();
    Info.Set(card);
}

void LifetimeSupplyCardController::Claim() {
    constexpr std::int64_t day = 86400;
    LifetimeSupplyCardInfo card = Info.Get();
    // The start of the next day: at 100000 the division gives 1, so 2 * 86400 = 172800.
    card.NextSec = (Now() / day + 1) * day;
    ++card.Grants;
    Info.Set(card);
}

void LifetimeSupplyCardController::End() {
    // NextSec stays as it is, so ending the card and buying it again on the same day brings no
    // second daily gems.
    LifetimeSupplyCardInfo card = Info.Get();
    card.Status = 0;
    card.ExpSec = Now();
    Info.Set(card);
}

}  // namespace kelvrax
