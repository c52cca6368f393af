// Rewards that are no amounts but let the player go faster or earn more.
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/boosts/Boosts.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardKind.h"
#include "engine/app/Events.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/events/ShopEvents.h"

namespace kelvrax {
namespace {

using namespace EnumMaterial;
using namespace MemberDataManager;

// Waits for the commit, so that shops which look again see the new goods. The pointer is kept
// until then, so goods must be a literal or live as long.
void TellShops(const char* goods) {
    DBComponent::AfterCommit([goods] {
        Fire(PurchaseCommonEventArgs{goods});
        Fire(RefreshShopItemEventArgs{});
    });
}

// Handles the boosts among the material rewards. Takes picks them by category and id, Give
// switches a flag or starts a time, and TakeBack undoes that. A boost added to the set needs its
// case in both switches, else it falls through to the default and does nothing there.
class BoostRewards final : public MaterialKind {
public:
    bool Takes(const RewardsDto& reward) const override {
        // Built at the first call and shared by later ones.
        static const std::set<int> boosts = {RemoveAds,    X5Speed,       X3Speed,      CoinGain,
                                             LeaveBoxGain, X3MiningSpeed, X2MiningSpeed};
        return reward.PropCategory == "Material" && boosts.contains(reward.Id());
    }

    std::vector<RewardsDto> Give(const RewardsDto& reward, GrantScope&) const override {
        switch (reward.Id()) {
            case RemoveAds:
                GameInfo::Change([](GameInfoDto& game) { game.HaveRemoveAdsGoods = true; });
                TellShops("RemoveAds");
                break;
            case X5Speed:
                // Also sets the player's game speed to 5, in the same step as the flag.
                SetHaveGameplay5xSpeedGoods(true);
                TellShops("X5Speed");
                break;
            case X3Speed:
                SetHaveSlimeTown3xSpeedGoods(true);
                break;
            case CoinGain:
                // Runs for a day from now, whatever is left of an earlier one.
                SetSlimeTownGoldBonus5Time();
                break;
            case LeaveBoxGain:
                SetSlimeTownLeaveBoxGain100Time();
                break;
            default:
                break;  // the purchase of a faster mine is the gift itself
        }
        return {reward};
    }

    std::int64_t TakeBack(const RewardsDto& reward, const AppMetricaDataDto& metrica) const override {
        switch (reward.Id()) {
            case RemoveAds:
                GameInfo::Change([](GameInfoDto& game) { game.HaveRemoveAdsGoods = false; });
                break;
            case X5Speed:
                // Also puts the game speed back to 1.
                SetHaveGameplay5xSpeedGoods(false);
                break;
            case X3MiningSpeed: {
                constexpr int gemsWithIt = 600;
                // Two things are taken back, the gems and the mine speed itself, each under its
                // own code: for a UniqCode "A1" these are "A1.gems" and "A1".
                MaterialDataManager::SubtractMaterialCount(gem, gemsWithIt, metrica, reward.UniqCode + ".gems");
                MaterialDataManager::SubtractMaterialCount(X3MiningSpeed, 1, metrica, reward.UniqCode);
                break;
            }
            case X3Speed:
                SetHaveSlimeTown3xSpeedGoods(false);
                break;
            case CoinGain:
                // An end of 0 lies before the present, so the bonus stops at once.
                GameInfo::Change([](GameInfoDto& game) { game.SlimeTownGoldBonus5Time = 0; });
                break;
            case LeaveBoxGain:
                GameInfo::Change([](GameInfoDto& game) { game.SlimeTownLeaveBoxGain100Time = 0; });
                break;
            default:
                break;
        }
        return 0;
    }
};
REGISTER_INSTANCE(RewardKind, BoostRewards);

}  // namespace
}  // namespace kelvrax
