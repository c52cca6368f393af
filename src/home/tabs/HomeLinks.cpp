/*
 * Sends a quest's "go to" page to whatever shows it. Follow tries its targets in order: a closed
 * place ends it, then a link of its own, then the guild form, then a town building, and last a
 * tab, a form or both.
 */
#include "home/icons/HomeModelIcon.h"
#include "home/tabs/HomeBottomTab.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/home/HomeLink.h"
#include "ui/home/HomePlace.h"

namespace kelvrax {
namespace {

void GoToTown(const std::string& page) {
    constexpr int Town = 601;
    CATransition::ShowSlimeTown(
        [page] { engine::Events::Fire(ChangeSceneEventArgs{.SceneId = Town, .GoToPage = page, .CurrentWorldId = 1}); });
}

}  // namespace

void HomeBottomTab::Follow(QuestGoToPagesEventArgs to) {
    const HomePlace* place = HomePlace::Find(to.PageType);
    if (place && !HomePlace::IsOpen(to.PageType)) return;
    if (const auto* own = HomeLinks::Find(to.PageType)) return (*own)();
    HomeModelIcon* home = HomeModelIcon::Instance();
    if (home && to.PageType.starts_with("Guild")) return home->OpenGuildForm();
    if (!place) return;
    if (place->building != 0) return GoToTown(to.PageType);
    if (!place->section.empty()) to.Section = place->section;
    // The section is set before this, as Open gets it with the event; when Open returns false, no
    // form follows.
    if (place->tab && !Open(*place->tab, to)) return;
    const bool isDungeon = to.SecondPageType == EnumSecondPageType::Dungeon;
    const EnumUIForm form = isDungeon ? EnumUIForm::DragonLair : place->form;
    if (form != EnumUIForm::None) OpenUIForm(form);
}

}  // namespace kelvrax
