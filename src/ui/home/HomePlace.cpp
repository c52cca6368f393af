/*
 * Lists the pages that can be led to, decides whether the player may go to one, and takes the
 * player there from another scene. MayOpen checks the module first, then what single pages need,
 * then the town's building; it stops at the first that fails, with a tip for the player. Visit
 * checks none of this, and Find gives null for an unknown page, so ask MayOpen before calling
 * Visit on what Find returns.
 */
#include "ui/home/HomePlace.h"

#include <algorithm>

#include "data/player/KeyValueDataManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/town/SlimeTownService.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/ConfigComponent.h"
#include "framework/events/NavigationEvents.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/TellLock.h"

namespace kelvrax {
namespace {

// A page without a tab or form of its own here is a HomeLink of its feature.
constexpr HomePlace Places[] = {
    {"Home", {}, HomeTab::Castle},
    {"HardMode", "SlimeHard", HomeTab::Castle, EnumUIForm::DifficultyModes},
    {"Shop", "Shop", HomeTab::Shop},
    {"ShopArtifact", "Artifacts", HomeTab::Shop, EnumUIForm::None, "Artifacts"},
    {"ShopDiamonds", "Shop", HomeTab::Shop, EnumUIForm::None, "diamonds"},
    {"Talents", "Talents", HomeTab::Talents},
    {"Talent", "Talents", HomeTab::Talents},
    {"Slime", "Slime", HomeTab::Slimes},
    {"Equip", "Equip", HomeTab::Equipment},
    {"Rune", "Equip", HomeTab::Equipment},  // the page sees which part of it is wanted
    {"MergeEquipment", "Equip", HomeTab::Equipment, EnumUIForm::Merge},
    {"DailyEvent", "DailyEvent", HomeTab::DailyEvents},
    {"DungeonChallenge", "DragonsLair", HomeTab::DailyEvents, EnumUIForm::DragonLair},
    {"BossChallenge", "BossChallenge", HomeTab::DailyEvents, EnumUIForm::BossChallenge},
    {"MysteryShop", "DailyShop", {}, EnumUIForm::DailyShopNew},
    {"Artifact", "Artifacts", {}, EnumUIForm::ArtifactAltar},
    {"LuckyWheel", "LuckyWheel", {}, EnumUIForm::LuckyWheel},
    {"SevenDay", "SevenDayEvent", {}, EnumUIForm::SevenDayEvent},
    {"SevenDaySign", "SevenDaySign", {}, EnumUIForm::LoginRewards},
    {"GiftRune", "GiftRune", {}, EnumUIForm::CustomRuneOffer},
    {"ChestGrowth", "GiftArtifactTask", {}, EnumUIForm::ChestGrowth},
    {"TravelMode", "AutoBattle"},
    {"Champion", "League"},
    {"Arena", "Arena"},
    {"Mine", "MiningEvent", HomeTab::DailyEvents},
    {"Expedition", "SlimeExpedition", HomeTab::DailyEvents},
    {"Guild", "Guild"},
    {"GuildDonate", "Guild"},
    {.page = "SpringBlessing", .module = "Slime Village", .building = 103},
    {.page = "CrystalStore", .module = "Slime Village", .building = 104},
    {.page = "SlimeShop", .module = "Slime Village", .building = 105},
    {.page = "Blacksmith", .module = "Slime Village", .building = 106},
};

bool TellBuilding(int building) {
    const std::string name = Texts::Get("SlimeTown/" + GetData<DataSlimeTown>().GetSlimeTownData(building)->Name);
    const std::string tip = Texts::Fill(Texts::Get("common.place.building"), {&name, 1});
    ShowTipText(tip);
    return false;
}

// Returns false, like TellBuilding, so that MayOpen can show a tip and refuse in one statement.
bool Tell(const char* tip) {
    ShowTip(tip);
    return false;
}

}  // namespace

// The name must match exactly. The result points into the constant table, so it stays valid and
// nobody has to free it.
const HomePlace* HomePlace::Find(std::string_view page) {
    const auto* place = std::ranges::find(Places, page, &HomePlace::page);
    return place == std::end(Places) ? nullptr : place;
}

// "Blacksmith" needs the module "Slime Village", then building 106, then HomeNeedGetServerTime()
// to be false. "Home" has neither module nor building and passes straight through.
bool HomePlace::MayOpen(std::string_view page) {
    const HomePlace* place = Find(page);
    if (!place) return false;
    if (!place->module.empty() && !MemberDataManager::IsUnlocked(place->module)) return TellLock(place->module);
    // "Rune" shares the module "Equip" with two other pages that don't need this, so it is singled
    // out by its page.
    if (page == "Rune" && !InscriptionController::Enabled())
        return Tell("Please Unlock Blacksmith in Slime Village First");
    // Compares the module and not the page, so that it holds for "GuildDonate" as well as "Guild".
    if (place->module == "Guild" && KeyValueDataManager::IsVipPlus())
        return Tell("You are an unauthorized user. Access to this module is prohibited.");
    // Pages outside the town end here; the checks below need a building's number.
    if (place->building == 0) return true;
    // Relies on the order of the enum: each status before UNLOCK counts as closed.
    if (SlimeTownService::GetBuilding(place->building).TownStatus < SlimeTownStatusEnum::UNLOCK)
        return TellBuilding(place->building);
    return !SlimeTownService::HomeNeedGetServerTime() || Tell("The construction queue is full!");
}

void HomePlace::Visit() const {
    // Stored before the home scene is asked for below; keep this order, as that scene may depend
    // on the mode.
    if (page == "TravelMode") MemberInfo::Change([](MemberInfoDto& member) { member.DifficultyMode = "Normal"; });
    constexpr int Town = 601;
    const int scene = building != 0 ? Town : ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene());
    // Holds copies of scene and page instead of this, so the transition can run it after Visit has
    // returned.
    const auto leave = [scene, page = std::string(page)] {
        engine::Fire(ChangeSceneEventArgs{.SceneId = scene, .GoToPage = page, .CurrentWorldId = 1});
    };
    building != 0 ? CATransition::ShowSlimeTown(leave) : CATransition::Show(leave);
}

}  // namespace kelvrax
