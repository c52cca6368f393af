// Developers' steps that give players what takes weeks to earn: talents, skin 104 104, quests 500 0 20
#include <array>
#include <climits>

#include "app/DeveloperSteps.h"
#include "battle/developer/DamageNumbers.h"
#include "battle/developer/ForcedAttack.h"
#include "data/TaskEnums.h"
#include "data/player/Dots.h"
#include "data/player/DragonGuideRecord.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberCoins.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/Worlds.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/pass/DiamondFunds.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/player/talents/Talents.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "data/tables/Cells.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "engine/app/Events.h"
#include "framework/ConfigComponent.h"
#include "framework/events/LoginEvents.h"
#include "framework/events/NavigationEvents.h"
#include "framework/events/ShopEvents.h"
#include "framework/events/TaskRenewEventArgs.h"
#include "heroes/talents/DragonController.h"
#include "heroes/talents/TalentReset.h"
#include "net/archive/BuiltinDataComponent.h"
#include "ui/CATransition.h"

namespace kelvrax {
namespace {

using MemberDataManager::Talents;

// Home shows what it was built with.
void BuildHomeAnew(bool showsWorlds, int world) {
    // The scene depends on the player's game mode and is read before the transition begins. The
    // inner function takes copies, so it does not hang on the arguments of this call.
    const int scene = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene());
    CATransition::Show([=] {
        engine::Fire(
            ChangeSceneEventArgs{.SceneId = scene, .UnLockGameWorldFlag = showsWorlds, .CurrentWorldId = world});
    });
}

// Works in two rounds: the first opens each tier and gives the missing talents at level 1, the
// second raises everything owned to its last level. The second therefore also reaches what the
// first has just given.
void RaiseAllTalents() {
    for (const DRSettingTalentUnlock& tier : GetData<DataSettingTalentUnlock>().GetAllTiers()) {
        MemberDataManager::UnlockTalentTier(tier.TalentCategory, tier.UnlockId);
        for (const int talent : Numbers(tier.TalentId))
            if (!Talents::Has(talent)) MemberDataManager::SetTalent(talent, 1);
    }
    // The ids are copied out first, so that SetTalent does not change the talents while they are
    // being walked through.
    std::vector<int> owned;
    for (const auto& [id, talent] : Talents::All()) owned.push_back(talent.TalentId);
    for (const int talent : owned) {
        const DRTalents* row = GetData<DataTalents>().GetTalentsInfoById(talent);
        // A talent without a row in the table has no known last level and is set to 1.
        MemberDataManager::SetTalent(talent, row ? row->MaxLv() : 1);
    }
    // Comes last, when the levels have reached their final values.
    DiamondFunds::RefreshMaxTalentLevel();
}

// The dragons are opened only if the word dragon follows. The early return leaves just the
// function given to Together, so the home is built anew in either case.
const DeveloperStep talents("talents", "[dragon]  has all talents at their last level, and the way to the dragons open",
                            [](const std::string& more) {
                                DBComponent::Together([&] {
                                    RaiseAllTalents();
                                    if (more != "dragon" || DragonGuide::Get().UnlockDragon) return;
                                    DragonGuide::Change([](DragonGuideRecord& guide) {
                                        guide.UnlockDragon = guide.TaskContinue = true;
                                    });
                                });
                                BuildHomeAnew(false, 1);
                            });

// The reset and the gems go through one Together and carry the same origin. The gems are the
// Rewards of the last row of settings; with an empty table the talents are still reset, without
// gems.
const DeveloperStep lower("untalented", "  all talents begin anew; the gold is back, with a few gems",
                          [](const std::string&) {
                              const AppMetricaDataDto from{.Action = "reset", .Source = "developer"};
                              DBComponent::Together([&] {
                                  DoResetTalentByCard(from);
                                  const auto& gems = GetData<DataSettingResetTalents>().FindAllSetting();
                                  if (!gems.empty()) RewardUtil::ReviceReward(gems.back().Rewards, from);
                              });
                          });

// Three outcomes: text that is not two numbers throws, a 0 in either place does nothing, and a
// skin that is unknown or belongs to another slime throws before anything is saved.
const DeveloperStep skin("skin", "SLIME SKIN  has this skin for it: skin 104 104", [](const std::string& text) {
    const std::vector<int> ids = Numbers(text, ' ');
    if (ids.size() != 2) throw std::invalid_argument("skin takes a slime and a skin");
    // The fields of the developers' panel stand at 0 until something is typed, so a press without
    // a choice is no error.
    if (ids[0] == 0 || ids[1] == 0) return;
    const TowerSkinData* row = GetData<DataTower>().getTowerSkinById(ids[1]);
    if (!row || row->TowerId != ids[0])
        throw std::invalid_argument(fmt::format("Slime {} has no skin {}", ids[0], ids[1]));
    TowerSkinApi::saveSkinInfo(ids[0], ids[1], false);
});

const DeveloperStep slimes("slimes", "  has all slimes", [](const std::string&) {
    DBComponent::Together([] {
        for (const char* offer : {"15", "16", "19", "21", "24", "27", "34", "35", "36"})  // nobody has to sell them
            MemberUnlockModelRecord::Change(offer, [](UnlockModelIds&) {});
        // Slimes that the player has already are passed over, so the step can be repeated.
        for (const auto& [id, slime] : GetData<DataTower>().GetAllTowerDatas())
            if (!MemberDataManager::HasSlime(id)) MemberDataManager::BoughtSlime(id);
    });
});

// Goes by the worlds that have a GameWorldDto; others are not touched. Each one is unlocked and
// its highest wave set to the last that the table knows.
const DeveloperStep chapters("chapters", "  all chapters that have begun are won", [](const std::string&) {
    DBComponent::Together([] {
        std::vector<int> worlds;
        // The ids are gathered before anything changes, so the collection is not altered while it
        // is walked through.
        for (const auto& [id, world] : Collection<GameWorldDto>::All()) worlds.push_back(world.WorldId);
        for (const int world : worlds) {
            MemberDataManager::UnLockWorld(world);
            MemberDataManager::SetMaxMave(world, GetData<DataWorldLevel>().GetMaxWave(world));
        }
    });
    // Home opens at world 101 in the Hard mode and at world 1 in any other.
    BuildHomeAnew(true, MemberInfo::Get().DifficultyMode == "Hard" ? 101 : 1);
});

// What each amount of the step counts for, and what counts once with it, however much it is.
struct Deeds {
    // The kinds get the typed amount, the others a flat 1. Three challenges count 3 for
    // TotalBossChallenge but 1 for WeeklyTotalBossChallenge.
    std::vector<TaskEnums> kinds, once;
};
using enum TaskEnums;
// The place in this array is the meaning of a number in the quests step: enemies, talents, waves,
// bosses, challenges, myths, chests. The help text there and the fields of btnAddQuest in the
// panel follow the same order, so a new entry or a swap has to be made in all three.
const std::array<Deeds, 7> AllDeeds{
    {{{TotalKillEnemies, NewTodayKillEnemies, WeeklyTotalKillEnemies, CarnivalY1KillEnemies}, {}},
     {{TotalUpgradeTalents, NBUpgradeTalents}, {}},
     {{NewTodayPassWaves, TotalPassWaves, HalloweenPassWaves}, {}},
     {{TotalKillBosses, NBKillBossEnemies, WeeklyTotalKillBosses, CarnivalY1W2KillBosses, HalloweenTotalKillBosses,
       ChristmasTotalKillBosses, RelicTotalKillBosses},
      {GuildQuestTotalKillBosses}},
     {{TotalBossChallenge},
      {WeeklyTotalBossChallenge, IslandTotalBossChallenge, CarnivalY1BossChallenge, NewTodayBossChallenge,
       GolfBossChallenge, BingoBossChallenge, DragonNestMagicOrbBossChallenge, HalloweenTotalBossChallenge,
       ChristmasTotalBossChallenge, RelicTotalBossChallenge, GuildQuestTotalBossChallenge}},
     {{TotalMythEquipment}, {}},
     {{TotalOpenEpicChest, NewTodayOpenEquipmentBoxes}, {}}}};

const DeveloperStep quests(
    "quests", "NUMBERS  enemies, talents, waves, bosses, challenges, myths, epic chests: quests 500 0 20",
    [](const std::string& text) {
        const std::vector<int> counts = Numbers(text, ' ');
        std::vector<FireTaskConditionDto> done;
        // Fewer numbers than entries leave the rest out, and surplus numbers are ignored. From 500
        // 0 20 come four conditions of 500 for the enemies, none for the talents and three of 20
        // for the waves.
        for (std::size_t i = 0; i < std::min(counts.size(), AllDeeds.size()); ++i) {
            if (counts[i] < 1) continue;
            // The third member is true for just these two kinds; conditions from the once list
            // leave it at its default.
            for (const TaskEnums kind : AllDeeds[i].kinds)
                done.push_back({counts[i], kind, kind == NBUpgradeTalents || kind == NBKillBossEnemies});
            for (const TaskEnums kind : AllDeeds[i].once) done.push_back({1, kind});
        }
        // All conditions travel in one event, and with nothing above 0 no event is fired.
        if (!done.empty()) engine::Fire(TaskRenewEventArgs{std::move(done)});
    });

// The count is checked before either number is written, so a wrong text changes neither. The panel
// reads both back from DragonController to fill its fields.
const DeveloperStep hunt("hunt", "NUMBERS  so many kills do for the two hunts of the dragons; 0 0: as many as ever",
                         [](const std::string& text) {
                             const std::vector<int> counts = Numbers(text, ' ');
                             if (counts.size() != 2) throw std::invalid_argument("hunt takes two numbers");
                             DragonController::killFaShi = counts[0];
                             DragonController::killShixiang = counts[1];
                         });

// Brings a material to exactly this count. Other materials than gold can be set outright, but
// their count is an int, so 3000000000 is cut to 2147483647 instead of wrapping round.
void HaveJust(int material, std::int64_t count) {
    if (material != EnumMaterial::gold)
        return MaterialDataManager::SetMaterialCount(material,
                                                     static_cast<int>(std::min<std::int64_t>(count, INT_MAX)));
    // Gold is kept in 64 bits and is changed by the difference. With 700 in hand, a wish for 500
    // gives -200 and takes 200 away; a wish for 1000 adds 300.
    const std::int64_t missing = count - MemberDataManager::GetMemberCoin();
    missing < 0 ? MemberDataManager::SubtractMemberCoin(-missing) : MemberDataManager::AddMemberCoin(missing);
}

// Goods are parted by # and each id from its count by &, so 4003&50#1002&9000 sets two materials.
// A piece without & throws at at(1), and one whose count is not a number throws with its text.
const DeveloperStep have("have", "GOODS  that many of each, no more and no less: have 4003&50#1002&9000",
                         [](const std::string& text) {
                             DBComponent::Together([&] {
                                 for (const std::string_view goods : Pieces(text, '#')) {
                                     const auto idAndCount = Pieces(goods, '&');
                                     std::int64_t count = 0;
                                     if (!rec::SetText(rec::TypeOf<std::int64_t>(), &count, idAndCount.at(1)))
                                         throw std::invalid_argument(fmt::format("{} has no count", goods));
                                     // A count of 0 or less is passed over, so this step cannot
                                     // empty a material.
                                     if (count > 0) HaveJust(Number(idAndCount[0]), count);
                                 }
                             });
                         });

// Only the exact word off marks the adverts as paid away; on, an empty text or any other word
// clears the mark. The event follows the change, and the game is then saved at once.
const DeveloperStep adverts("adverts", "on|off  off: as if the player had paid to see none",
                            [](const std::string& now) {
                                GameInfo::Change([&](GameInfoDto& game) { game.HaveRemoveAdsGoods = now == "off"; });
                                engine::Fire(RefreshShopItemEventArgs{});
                                BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
                            });

// The code is taken as typed, without a check. The event comes after the change, so a listener
// that reads MemberInfo finds the new code.
const DeveloperStep country("country", "CODE  the player's: country JPN", [](const std::string& code) {
    MemberInfo::Change([&](MemberInfoDto& member) { member.CountryCode = code; });
    engine::Fire(CountryChangeEventArgs{code});
});

// Both numbers must be there: the size is tested first, as the pieces are then read by index. The
// speed may be a fraction, while the targets are a whole number.
const DeveloperStep force("force", "SPEED MOST  heroes shoot so often a second, at so many at once; 0: as usual",
                          [](const std::string& text) {
                              const auto speedAndTargets = Pieces(text, ' ');
                              float speed = 0;
                              if (speedAndTargets.size() != 2 ||
                                  !rec::SetText(rec::TypeOf<float>(), &speed, speedAndTargets[0]))
                                  throw std::invalid_argument("force takes a speed and a number of targets");
                              ForcedAttack::Set(speed, Number(speedAndTargets[1]));
                          });

// The number is matched against the Id of a row, not its place in the table. An unknown one throws
// before anything is set, and DotsChanged goes out once the blessing stands.
const DeveloperStep bless("bless", "ROW  until midnight, as if its wheel had stopped there: bless 203",
                          [](const std::string& id) {
                              const auto& rows = GetData<DataPrivilege>().All();
                              const auto row = std::ranges::find(rows, Number(id), &DRSettingPrivilege::Id);
                              if (row == rows.end())
                                  throw std::invalid_argument("there is no such row of SettingPrivilege");
                              Blessings::Set(*row);
                              engine::Fire(DotsChanged{});
                          });

// Writes the number that the panel's damageTipNumField shows again; at 0 or below, that field
// falls back to the usual limit.
const DeveloperStep hits("hits", "MOST  so many numbers of damage stand over a fighter at once; 0: as usual",
                         [](const std::string& most) { DamageNumbers::most = Number(most); });

}  // namespace
}  // namespace kelvrax
