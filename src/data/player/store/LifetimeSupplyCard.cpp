#include "data/player/store/LifetimeSupplyCard.h"

#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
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

void TellShop() {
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
        return {reward, RewardUtil::GetMaterialReward(EnumMaterial::gem, LifetimeSupplyCardController::CardGems)};
    }
    std::int64_t TakeBack(const RewardsDto& reward, const AppMetricaDataDto& metrica) const override {
        if (!LifetimeSupplyCardController::IsCardValid()) {
            engine::Log::Error("Refund failed. GemSupplyCard is not valid now.");
            return 0;
        }
        LifetimeSupplyCardController::End();
        MaterialDataManager::SubtractMaterialCount(EnumMaterial::gem, LifetimeSupplyCardController::CardGems, metrica,
                                                   reward.UniqCode + ".gems");
        TellShop();
        return 0;
    }
};
REGISTER_INSTANCE(RewardKind, LifetimeCardRewards);

}  // namespace

bool LifetimeSupplyCardController::IsCardValid() {
    const LifetimeSupplyCardInfo card = Card.Get();
    return card.Status > 0 && (!card.ExpSec || *card.ExpSec >= Now());
}

void LifetimeSupplyCardController::Start() {
    LifetimeSupplyCardInfo card = Card.Get();
    card.Status = 1;
    card.BuySec = card.NextSec = Now();
    card.ExpSec.reset();
    Card.Set(card);
}

void LifetimeSupplyCardController::End() {
    LifetimeSupplyCardInfo card = Card.Get();
    card.Status = 0;
    card.ExpSec = Now();
    Card.Set(card);
}

}  // namespace kelvrax
