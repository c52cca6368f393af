#include <optional>

#include "data/player/unlocks/ModuleUnlocks.h"
#include "home/icons/HomeModelIcon.h"
#include "home/tabs/HomeBottomTab.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/home/HomeLink.h"
#include "ui/home/TellLock.h"

namespace kelvrax {
namespace {

// Where quests, buttons and other scenes send the player: a tab, a form over it, or both.
struct Link {
    std::string_view page;
    std::optional<HomeTab> tab;
    EnumUIForm form = EnumUIForm::None;
    std::string_view section = {}, module = {};  // the module: where it opens later than its tab
};
constexpr Link Links[] = {
    {"Home", HomeTab::Castle},
    {"Shop", HomeTab::Shop},
    {"ShopArtifact", HomeTab::Shop, EnumUIForm::None, "Artifacts"},
    {"ShopDiamonds", HomeTab::Shop, EnumUIForm::None, "diamonds"},
    {"Talents", HomeTab::Talents},
    {"Talent", HomeTab::Talents},
    {"Slime", HomeTab::Slimes},
    {"Equip", HomeTab::Equipment},
    {"Rune", HomeTab::Equipment},  // the page sees which part of it is wanted
    {"MergeEquipment", HomeTab::Equipment, EnumUIForm::Merge},
    {"DailyEvent", HomeTab::DailyEvents},
    {"DungeonChallenge", HomeTab::DailyEvents, EnumUIForm::DragonLair, {}, "DragonsLair"},
    {"BossChallenge", HomeTab::DailyEvents, EnumUIForm::BossChallenge},
    {"MysteryShop", {}, EnumUIForm::DailyShopNew},
    {"Artifact", {}, EnumUIForm::ArtifactAltar},
    {"SevenDay", {}, EnumUIForm::SevenDayEvent},
    {"SevenDaySign", {}, EnumUIForm::LoginRewards},
    {"GiftRune", {}, EnumUIForm::CustomRuneOffer},
    {"ChestGrowth", {}, EnumUIForm::ChestGrowth},
};
constexpr std::string_view TownPages[] = {"Blacksmith", "SpringBlessing", "SlimeShop"};

void GoToTown(const std::string& page) {
    constexpr int Town = 601;
    CATransition::ShowSlimeTown(
        [page] { engine::Events::Fire(ChangeSceneEventArgs{.SceneId = Town, .GoToPage = page, .CurrentWorldId = 1}); });
}

}  // namespace

void HomeBottomTab::Follow(QuestGoToPagesEventArgs to) {
    const auto* link = std::ranges::find(Links, to.PageType, &Link::page);
    if (const auto* own = HomeLinks::Find(to.PageType)) {
        (*own)();
    } else if (link != std::end(Links)) {
        if (!link->module.empty() && !MemberDataManager::IsUnlocked(link->module)) return void(TellLock(link->module));
        if (!link->section.empty()) to.Section = link->section;
        if (link->tab && !Open(*link->tab, to)) return;
        const bool isDungeon = to.SecondPageType == EnumSecondPageType::Dungeon;
        const EnumUIForm form = isDungeon ? EnumUIForm::DragonLair : link->form;
        if (form != EnumUIForm::None) OpenUIForm(form);
    } else if (std::ranges::find(TownPages, to.PageType) != std::end(TownPages)) {
        GoToTown(to.PageType);
    } else if (HomeModelIcon* home = HomeModelIcon::Instance(); home && to.PageType.starts_with("Guild")) {
        home->OpenGuildForm();
    }
}

}  // namespace kelvrax
