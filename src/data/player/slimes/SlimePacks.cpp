/*
 * Keeps the count of packs bought for each slime and ties a purchase to the slime, its module and
 * the home icons. CheckAndInsertUnlockRecord raises the count and Return lowers it, while
 * HasOrBought reads it to cover the time between payment and delivery. Obtain hands the slime
 * itself to MemberDataManager.
 */
#include "data/player/slimes/SlimePacks.h"

#include "data/player/Value.h"
#include "data/player/profile/MemberService.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/Events.h"
#include "framework/events/HomeIconEvents.h"

namespace kelvrax {
namespace {

const Value<std::int32_t> BuyCount{"SpecialPackage.Slime.BuyCount."};

int ModuleOf(int slimeId) {  // 0: it has none
    static const std::map<int, const char*> modules = {{SlimeIdEnum::Wynne, "ElecSlimeSpecialPackage"},
                                                       {SlimeIdEnum::Neprus, "NeprusSlimeSpecialPackage"},
                                                       {SlimeIdEnum::Vulcayen, "SlimeVulcayen"},
                                                       {SlimeIdEnum::Chloris, "SlimeChloris"},
                                                       {SlimeIdEnum::Haku, "SlimeHaku"},
                                                       {SlimeIdEnum::Solax, "SlimeSun"}};
    const auto found = modules.find(slimeId);
    // A slime missing from the map and a name missing from the table both end as 0, which callers
    // take as nothing to open.
    const DRSettingUnlockModel* module =
        found == modules.end() ? nullptr : GetData<DataSettingUnlockModel>().GetUnlockModelByName(found->second);
    return module ? module->Id : 0;
}

}  // namespace

std::vector<RewardsDto> SlimePacks::FilterSlimeReward(std::vector<RewardsDto> rewards, std::string_view chosen) {
    // Any other choice, an empty one too, keeps the whole pack.
    if (chosen == JustTheSlime)
        std::erase_if(rewards, [](const RewardsDto& reward) { return reward.PropCategory != "Slime"; });
    return rewards;
}

bool SlimePacks::HasOrBought(int slimeId) {
    return MemberDataManager::HasSlime(slimeId) || BuyCount.Get(slimeId) > 0;
}

void SlimePacks::Obtain(int slimeId) {
    MemberDataManager::BoughtSlime(slimeId);
}

void SlimePacks::Return(int slimeId) {
    // The count stops at 0, so a refund without a recorded purchase can't make it negative and
    // swallow the next one. While it is above 0, HasOrBought stays true even without the slime.
    BuyCount.Set(slimeId, std::max(BuyCount.Get(slimeId) - 1, 0));
    DBComponent::AfterCommit([slimeId] { MemberService::RefoundTowerAvatar(slimeId); });  // once the slime is gone
}

void SlimePacks::CheckAndInsertUnlockRecord(int slimeId) {
    BuyCount.Set(slimeId, BuyCount.Get(slimeId) + 1);
    // The record is keyed by the module's id as text, the same form in which SlimeRefund.cpp
    // removes one.
    if (const int module = ModuleOf(slimeId)) MemberDataManager::AddMemberUnlockModelRecord(std::to_string(module));
}

void SlimePacks::FireRefreshHomeModelIconEvent() {
    engine::Events::Fire(RefreshHomeModelIconsEventArg{});  // the store sells some packs by themselves
    engine::Events::Fire(RefreshHomeModelIconsEventArg::ForAllAct());
}

}  // namespace kelvrax
