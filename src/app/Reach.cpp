// The developers' step that leads to any wave of any world: reach 4.20
#include <cstdio>
#include <stdexcept>

#include "app/DeveloperSteps.h"
#include "data/player/GuideSpines.h"
#include "data/player/LibraryService.h"
#include "data/player/Worlds.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/Talents.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "framework/ConfigComponent.h"
#include "framework/ProcedureData.h"
#include "framework/events/HomeIconEvents.h"
#include "home/popups/UnlockModelController.h"
#include "home/tabs/HomeBottomTab.h"
#include "home/worlds/HomeWorldSelect.h"
#include "server/people/Growth.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

void Win(int worldId, int wave) {
    MemberDataManager::UnLockWorld(worldId);
    MemberDataManager::SetMaxMave(worldId, wave);
}

// Only worlds of the same mode count, and they are compared by RealWorldId, as Id differs between
// the modes: 105 is world 5 in hard. Each of them is won up to its own last wave.
void WinBefore(const GameWorldData& world) {
    for (const GameWorldData* one : GetData<DataGameWorld>().GetAllGameWorldDataByMode(world.Row.GameMode))
        if (one->Row.RealWorldId < world.Row.RealWorldId) Win(one->Id, GetData<DataWorldLevel>().GetMaxWave(one->Id));
}

// Runs the unlocking that a player would have gone through on the home screen: first the modules
// that have something to play, then the offers of the home icons. Both lists are asked for anew in
// each call, so a second call finds what the first one opened.
void See() {
    // A name without a module is passed over.
    const auto unlock = [](std::string_view name) {
        const auto* module = GetData<DataSettingUnlockModel>().GetUnlockModelByName(name);
        if (!module) return;
        UnlockModelController::Unlock(*module);
        SpecialUnlockHandler* handler = HomeIconData(*module).Handler();
        if (handler && name != "League") handler->HandleUnlock();  // that one would lead there
    };
    for (const UnlockModelDto& module : UnlockModelController::FindAndRefreshUnlockModelDto())
        if (module.PlaySpine) unlock(module.ModelEnum);
    if (MemberDataManager::IsUnlocked("Shop")) unlock("Equip");  // comes with the first chest
    for (const auto& [name, source] : engine::Registry<HomeIconSource>::All())
        for (const HomeIconData& offer : source.fresh()) offer.Handler()->HandleUnlock();
    // Keeps these two entries if the record has them and drops all others; neither is added when
    // it is missing.
    std::vector<std::string> guides = MemberDataManager::GetMemberGuideAnimRecord();
    std::erase_if(guides,
                  [](const std::string& guide) { return guide != "Slime Village" && guide != "SlimeExpedition"; });
    MemberDataManager::SetMemberGuideAnimRecord(guides);  // other scenes have theirs when they are first visited
}

// From world 3 on their talents lead to the dragons.
void BuyAllies() {
    for (const DRSettingTalentUnlock& tier : GetData<DataSettingTalentUnlock>().GetAllTiers())
        if (tier.TalentCategory == "ALLIANCE") MemberDataManager::UnlockTalentTier(tier.TalentCategory, tier.UnlockId);
    MemberDataManager::CompleteTalents();
}

// Talents and the slime that leads, as a normal player has them there; they are the measure of what is fought on the
// way.
void Grow(const GameWorldData& world, int wave) {
    constexpr int AttackTalent = 1001;
    // The wave is first counted over all worlds up to there, then turned into a day of play, and
    // that day gives the levels a player would have.
    const auto stage =
        server::Growth::On(server::Growth::DayOf(server::Growth::WavesUpTo(world.Row.RealWorldId, wave)));
    const auto most = [](int talent) { return GetData<DataTalents>().GetTalentsInfoById(talent)->MaxLv(); };
    // The ids are copied first, so that SetTalent doesn't write to the talents while All() is
    // being walked.
    std::vector<int> talents;
    for (const auto& [id, talent] : MemberDataManager::Talents::All()) talents.push_back(talent.TalentId);
    DBComponent::Transaction([&] {
        // The stage gives a level for the attack talent; the others get the same share of their
        // own maximum. If the stage says 51, attack ends at 100 and another talent at 20, that one
        // gets 1 + 50 * 20 / 100 = 11. Fractions are cut off, and a talent that is already higher
        // keeps its level.
        for (const int talent : talents)
            MemberDataManager::SetTalent(
                talent, std::max(MemberDataManager::Talents::Find(talent).TalentLevel,
                                 1 + static_cast<int>((stage.talent - 1) * most(talent) / most(AttackTalent))));
        // Without an equipped slime this part is left out. Like the talents, its level is only
        // ever raised.
        if (const TowerDataDto* slime = MemberDataManager::GetEquipSlime())
            MemberDataManager::SetTowerInfoById(slime->TowerId, [&](TowerDataDto& leader) {
                leader.CurrentLevel = std::max(leader.CurrentLevel, static_cast<int>(stage.firstLevel));
            });
    });
}

// Works from two places: from any other scene it changes to the home scene, and when the home tabs
// are already there it moves them to the world and refreshes icons and unlocks in place.
void GoHome(int worldId) {
    ProcedureData::Get().RecordCurWord(worldId, false,
                                       GetData<DataGameWorld>().getGameWorldData(worldId)->Row.GameMode);
    if (!HomeBottomTab::Instance()) {
        engine::Events::FireNow(
            ChangeSceneEventArgs{.SceneId = ConfigComponent::GetInt("Scene.Home"), .CurrentWorldId = worldId});
        ProcedureData::Get().LastSceneName.clear();  // no battle was fought that a treasure could follow
        return;
    }
    HomeWorldSelect::OnUnlockNewWorld(worldId, false);
    engine::Events::Fire(RefreshHomeModelIconsEventArg{.IsUnlock = true});
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
}

// What opened with that very wave is still to be presented.
const DeveloperStep reach("reach", "WORLD.WAVE  won up to there, and saw what opened before: reach 4.20",
                          [](const std::string& text) {
                              int worldId = 0, wave = 0;
                              const bool read = std::sscanf(text.c_str(), "%d.%d", &worldId, &wave) == 2;
                              const auto* world = GetData<DataGameWorld>().getGameWorldData(worldId);
                              // Both checks come before the first write, so a text that can't be
                              // read leaves the save as it was. The part after the point is a
                              // whole number, not a fraction: 4.2 is wave 2 and 4.20 is wave 20.
                              if (!read || !world) throw std::runtime_error("reach needs something like 4.20");
                              MemberDataManager::SetGameGuideCompleted();
                              WinBefore(*world);
                              // With 4.20 this wins up to wave 19, and See() then deals with all
                              // that opened by then. Wave 20 is won only afterwards; a See() after
                              // that would use up what it opens.
                              Win(worldId, wave - 1);
                              for (int i = 0; i < 2; ++i) See();  // what has opened can open more
                              if (world->Row.RealWorldId > 3) BuyAllies();
                              Win(worldId, wave);
                              // Comes after BuyAllies, because it raises the talents that are
                              // there by then.
                              Grow(*world, wave);
                              LibraryService::UnlockReached();
                              GoHome(worldId);
                          });

}  // namespace
}  // namespace kelvrax
