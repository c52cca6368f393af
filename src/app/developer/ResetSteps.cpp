// Developers' steps that make the player forget what has happened, so that it can be tried from the start: reset town
#include "app/DeveloperSteps.h"
#include "data/player/DragonGuideRecord.h"
#include "data/player/GameInfo.h"
#include "data/player/GuideSpines.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/equipment/EquipForgeController.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/gifts/GiftBagDataManager.h"
#include "data/player/store/TownStores.h"
#include "data/player/talents/Talents.h"
#include "data/player/tasks/QuestPeriods.h"
#include "data/player/town/ElementalEvolution.h"
#include "data/player/town/SlimeTown.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/Events.h"
#include "framework/events/HeroEvents.h"
#include "heroes/runes/HomePackRuneButton.h"
#include "heroes/talents/Dragons.h"
#include "store/RefundManager.h"

namespace kelvrax {
namespace {

// The fold runs over the record types from left to right and puts an empty collection in place of
// what is stored for each of them.
template <class... Records>
void Forget() {
    (Collection<Records>::Replace({}), ...);
}

void ForgetTownGoods() {
    // Change() and not Forget(): the fields named here go back, and the rest of the record keeps
    // its values.
    GameInfo::Change([](GameInfoDto& game) {
        game.HaveSlimeTown3xSpeedGoods = game.HaveSlimeTown5xSpeedGoods = false;
        game.SlimeTown5xSpeedOneDayTime = game.SlimeTownGoldBonus5Time = game.SlimeTownLeaveBoxGain100Time = 0;
        game.HasHomelandRevivalPack = game.HasEvolutionAndBlessingPackage = false;
    });
    MemberInfo::Change([](MemberInfoDto& member) {
        // The store's date becomes the server's current one, while the two dates below are
        // emptied. ForgetTown() drops the store's own data in the same step.
        member.LastResetCrystalStore = ServerTimeComponent::GetServerDate();
        member.HomelandRevivalDate = member.EvolutionAndBlessingDate = "";
        member.HomelandRevivalState = member.EvolutionAndBlessingState = 0;
    });
}

// It greets the player again, and so does the blacksmith, with the runes.
void ForgetTown() {
    constexpr const char* Welcome = "Slime Village";
    constexpr int RunePack = 1;
    // This works on a local list: the name is added unless it is already there, and the record
    // changes when the list is handed back below. A second reset in a row adds no duplicate.
    auto guides = MemberDataManager::GetMemberGuideAnimRecord();
    if (std::ranges::find(guides, Welcome) == guides.end()) guides.emplace_back(Welcome);
    MemberDataManager::SetMemberGuideAnimRecord(guides);
    ForgetTownGoods();
    Forget<SlimeTownInfoDto, SlimeTownBuffDto, SlimeTownElementalsDto, SlimeTownElementalsPresetDto,
           SlimeTownElementalsPresetGroupDto, CrystalStoreData, MemberEquipForgeLvDo>();
    HomePackRuneButton::Seen.Remove();
    RunesUnlocked.Remove();
    GiftBagDataManager::ClearMemberGift(RunePack);
    MemberDataManager::delUnlockRecord("33");
    // Listeners are told after the commit, so that they find the emptied records and not a state
    // halfway through the reset.
    DBComponent::AfterCommit([] { engine::Fire(SlimeTownPermanentBuffsChangedEventArgs{}); });
}

void ForgetDragon() {
    Dragon::OnReDragon();
    DBComponent::AfterCommit([] { engine::Fire(ReSetTalentRefreshUIEventArgs{}); });
}

void ForgetWeek() {
    Forget<WeeklyQuestBoxRevices, DragonGuideRecord>();
    // Goes by the dragons there are, without asking which of their talents the player has learned.
    for (const Dragon& dragon : Dragon::All())
        for (const int talent : dragon.talents) MemberDataManager::DeleteTalent(talent);
}

// They open again as soon as the player may see them.
void ForgetGifts() {
    Forget<MemberGiftActivityDo>();
    // The table's ids are numbers and unlock records go by text, so module 12 is removed as "12".
    // Rows of other groups keep their records.
    for (const DRSettingUnlockModel* module : GetData<DataSettingUnlockModel>().FindAll())
        if (module->Group == "Gift") MemberDataManager::delUnlockRecord(std::to_string(module->Id));
}

const DeveloperStep reset("reset", "WHAT  town, dragon, week (and the guide to the dragons), gifts: as if never seen",
                          [](const std::string& what) {
                              static const std::map<std::string, void (*)()> all{{"town", ForgetTown},
                                                                                 {"dragon", ForgetDragon},
                                                                                 {"week", ForgetWeek},
                                                                                 {"gifts", ForgetGifts}};
                              const auto found = all.find(what);
                              // An unknown word ends here, before anything has changed. Names must
                              // match exactly: "Town" is not "town".
                              if (found == all.end()) throw std::invalid_argument("Nobody can reset " + what);
                              // The chosen function runs as one unit of work, whose commit the
                              // AfterCommit() calls in it wait for.
                              DBComponent::Together(found->second);
                          });

// The argument is ignored. The task is started and not awaited here.
const DeveloperStep refunds("refunds", "  takes back at once what was refunded",
                            [](const std::string&) { RefundManager::InitRefundOrder().Start(); });

}  // namespace
}  // namespace kelvrax
