/*
 * Decides which feature icons the home page shows and where, and keeps them current. ShowIcons
 * builds the whole set from the unlock table and the registered sources and hands each group to
 * its columns. Events lead either to a refresh of single buttons or, when an icon comes or goes,
 * to ShowIcons again. Features outside the columns have fixed places, which GetIconPosition knows.
 * OnOpen shows the icons before it subscribes and starts the clocks, since their handlers look for
 * buttons.
 */
#include "home/icons/HomeModelIcon.h"

#include "data/EnumItem.h"
#include "data/player/Dots.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/events/EventRun.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/base/Log.h"
#include "framework/AppMetricaUtility.h"
#include "framework/events/NavigationEvents.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "home/AnnouncementController.h"
#include "home/tabs/HomeBottomTab.h"
#include "home/worlds/HomeWorldSelect.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/home/TellLock.h"

namespace kelvrax {
namespace {

// Module ids, as found in the unlock records. The scenes they lead to are numbered separately, so
// the Arena is module 72 and scene 900.
constexpr int SlimeTown = 26, Arena = 72;
constexpr int TownScene = 601, ArenaScene = 900;

bool IsUnlocked(int moduleId) {
    return MemberUnlockModelRecord::Has(std::to_string(moduleId));
}

// Whether it is there from now on. Some begin with the first look at them.
bool Renew(const HomeIconData& icon) {
    SpecialUnlockHandler* handler = icon.Handler();
    // An icon without a handler has no condition of its own and is there once it is unlocked.
    if (!handler) return true;
    try {
        StoreToShow([handler] { handler->Renew(); });
        return handler->IsShown();
    } catch (const std::exception& problem) {
        // A failure costs only this icon. Passed on, it would keep ShowIcons from laying out the
        // others.
        engine::Log::Exception(fmt::format("The icon {} can't be shown yet", icon.bizId), problem);
        return false;
    }
}

}  // namespace

REGISTER_FORM(HomeModelIcon);

// Callers must be ready for null, as AlterHomeIcons is.
HomeModelIcon* HomeModelIcon::Instance() {
    return GetUIForm<HomeModelIcon>(EnumUIForm::HomeModelIcon);
}

// Touches the address node and the center icons, not the columns at the sides. If there is no home
// page nothing changes, and force only decides whether that is logged.
void HomeModelIcon::AlterHomeIcons(bool show, bool force) {
    if (HomeModelIcon* home = Instance()) {
        home->addrObj.SetActive(show);
        home->centerIcons.GetNode().SetActive(show);
    } else if (force) {
        engine::Log::Error("AlterHomeIcons, HomeModelIcon is still not initialized");
    }
}

void HomeModelIcon::OnInit() {
    Click(arenaBtn,
          [] { CATransition::Show([] { Fire(ChangeSceneEventArgs{.SceneId = ArenaScene, .CurrentWorldId = 1}); }); });
    Click(slimeTownBtn, [] {
        if (KeyValueDataManager::IsVip())
            return ShowTip("You are an unauthorized user. Access to this module is prohibited.");
        // Must come before the change of scene, which goes out with world 1.
        HomeWorldSelect::RememberWorld();
        CATransition::ShowSlimeTown([] { Fire(ChangeSceneEventArgs{.SceneId = TownScene, .CurrentWorldId = 1}); });
        ReportEvent("open_window", {{"window_id", "slime_village"}});
    });
    slimeTownBtnTip.Follow("town");
    leftIcons.SetMore(moreIcons);
    Click(arenaGreyBtn, [] { return TellLock("Arena"); });
    Click(slimeTownGreyBtn, [] { return TellLock("Slime Village"); });
}

void HomeModelIcon::OnOpen() {
    ShowIcons();
    ReFreshEntrances();
    AddSlime(0);
    AlterHomeIcons(true, false);
    On<RefreshHomeModelIconsEventArg>(
        [this](const RefreshHomeModelIconsEventArg& which) { RefreshActivityIcons(which); });
    Dot::Watch();
    On<PlayerChangedEventArgs>([this](const auto&) { RefreshIcons(); });
    On<HideHomeIconButtonEventArgs>([this](const auto&) { ShowIcons(); });
    On<GuildRedPointEventArgs>([this](const auto&) {
        // The guild may have no button, for instance while it is locked.
        if (HomeIconButton* guild = FindUnlockModuleButton(Guild)) guild->Refresh();
    });
    On<RunEventArgs>([this](const RunEventArgs&) {  // events come and go, and so do their news
        ShowIcons();
        Run(AnnouncementController::TellUnread());
    });
    On<TowerChangedEventArgs>([this](const TowerChangedEventArgs& slime) {
        // Other changes to a slime leave the one on the page as it is.
        if (slime.EquipChanged) AddSlime(0);
    });
    clocks_.Start();
    Run(AnnouncementController::TellUnread());
}

// The slime strolls beside icons that reach down to it, not under their names.
void HomeModelIcon::OnUpdate(FrameTime) {
    constexpr float SlimeHeight = 240, Strolls = 265;  // to each side
    // Icons and slime hang under different nodes, so both are brought into the space of the
    // slime's parent before they are compared.
    const engine::Affine toGround = slimeParent.Parent()->WorldMatrix().Inverse();
    const float ground = (toGround * slimeParent.WorldMatrix() * engine::Vec2{0, slimeParent.LocalRect().y}).y;
    // Stays at zero unless an icon is in the way, and the slime is never moved to the left.
    float aside = 0;
    for (const HomeIconButton* icon : leftIcons.Buttons()) {
        const engine::Rect area = icon->GetNode().LocalRect();
        const engine::Vec2 corner = toGround * icon->GetNode().WorldMatrix() * engine::Vec2{area.Right(), area.y};
        // Only icons whose lower edge comes within the slime's height count. A right edge at x =
        // -100 moves the slime to 165; one at -300 gives -35, and zero wins.
        if (corner.y < ground + SlimeHeight) aside = std::max(aside, std::round(corner.x + Strolls));
    }
    // The layout is touched only when the value has changed. Rounding to whole units keeps tiny
    // shifts from counting as a change.
    if (std::exchange(aside_, aside) != aside) Markup::Set(slimeParent, "xy", fmt::format("{} 978", aside));
}

void HomeModelIcon::ShowIcons() {
    std::map<HomeIconColumns*, std::vector<HomeIconData>> icons;
    // Gives each group of columns an entry, even an empty one. Otherwise columns that lost their
    // last icon would not be shown again and would keep it.
    for (HomeIconColumns* columns : All()) icons[columns];
    for (const DRSettingUnlockModel* module : GetData<DataSettingUnlockModel>().FindAll()) {
        HomeIconColumns* columns = ColumnsFor(*module);
        // Modules with a place outside the columns are left to other parts of the page.
        if (!columns || !IsUnlocked(module->Id)) continue;
        const HomeIconData icon(*module);
        if (Renew(icon)) icons[columns].push_back(icon);
    }
    // The sources choose their icons themselves, so neither the unlock record nor Renew is asked
    // here. They go to the left side, behind modules with the same index, because Show sorts
    // stably.
    for (const auto& [name, source] : engine::Registry<HomeIconSource>::All())
        std::ranges::move(source.shown(), std::back_inserter(icons[&leftIcons]));
    for (auto& [columns, those] : icons) columns->Show(std::move(those));
}

// A position that the table doesn't know counts as the left side.
HomeIconColumns* HomeModelIcon::ColumnsFor(const DRSettingUnlockModel& module) const {
    // These positions are known but have no columns, so the result is null. An unlisted one such
    // as "L" falls to the left.
    static constexpr std::string_view elsewhere[] = {"B", "BL", "BR", "CD", "BC", "Custom"};
    if (module.HomePosition == "R") return &rightIcons;
    if (module.HomePosition == "C") return &centerIcons;
    return std::ranges::find(elsewhere, module.HomePosition) == std::end(elsewhere) ? &leftIcons : nullptr;
}

void HomeModelIcon::RefreshActivityIcons(const RefreshHomeModelIconsEventArg& which) {
    // An unlock or a hiding changes which icons there are, and a refresh of buttons can't add or
    // remove one.
    if (which.IsUnlock || which.IsHide) return ShowIcons();
    for (HomeIconColumns* columns : All()) {
        for (HomeIconButton* icon : columns->Buttons()) {
            if (!icon->Data().Is(which.IconType, which.BizId)) continue;
            // Has to leave both loops, as ShowIcons clears the lists that these buttons come from.
            if (!Renew(icon->Data())) return ShowIcons();
            icon->Refresh();
        }
    }
}

// What one of them offers may be the player's by now, whatever way it came.
void HomeModelIcon::RefreshIcons() {
    for (HomeIconColumns* columns : All()) {
        for (HomeIconButton* icon : columns->Buttons()) {
            SpecialUnlockHandler* handler = icon->Data().Handler();
            // Asks the handler without renewing it, unlike RefreshActivityIcons. Here too the
            // loops must end once the lists are built anew.
            if (handler && !handler->IsShown()) return ShowIcons();
            icon->Refresh();
        }
    }
}

// Matches icons of the Common group only, so an icon of another group with the same number isn't
// taken for the module. Null if it isn't on the page.
HomeIconButton* HomeModelIcon::FindUnlockModuleButton(int unlockId) const {
    for (HomeIconColumns* columns : All())
        for (HomeIconButton* icon : columns->Buttons())
            if (icon->Data().Is(HomeIconGroupEnum::Common, unlockId)) return icon;
    return nullptr;
}

HomeIconButton* HomeModelIcon::FindIcon(const HomeIconData& icon) const {
    for (const HomeIconColumns* columns : All())
        if (HomeIconButton* button = columns->Find(icon)) return button;
    return nullptr;
}

// Brings a newly unlocked module onto the page and returns its button, scrolled into sight. Null
// means that it has no place in the columns or that its handler doesn't show it yet.
HomeIconButton* HomeModelIcon::UnlockAndShow(const DRSettingUnlockModel& module) {
    const HomeIconData icon(module);
    SpecialUnlockHandler* handler = icon.Handler();
    // Comes before Renew, so that the handler knows of the unlock when it is asked whether to show
    // the icon.
    if (handler) handler->HandleUnlock();
    HomeIconColumns* columns = ColumnsFor(module);
    // Modules in these places have no icon in the columns, so the entrances are brought up to date
    // instead.
    if (module.HomePosition == "BL" || module.HomePosition == "BR") ReFreshEntrances();
    HomeWorldSelect* worlds = HomeWorldSelect::Instance();
    if (module.HomePosition == "BC" && worlds) worlds->ShowModeButton();
    return columns && Renew(icon) ? columns->Add(icon) : nullptr;
}

// For icons that don't come from the unlock table. They go to the left, as those of the sources do
// in ShowIcons.
HomeIconButton* HomeModelIcon::UnlockAndShow(const HomeIconData& icon) {
    SpecialUnlockHandler* handler = icon.Handler();
    if (handler) handler->HandleUnlock();
    return Renew(icon) ? leftIcons.Add(icon) : nullptr;
}

void HomeModelIcon::ReFreshBattlePassIcon(const DRSettingUnlockModel* module) {
    if (!module) return;
    // Goes to the right side whatever the table says, without asking a handler. Add gives back the
    // button that is already there, so calling this again makes no second one.
    if (HomeIconButton* icon = rightIcons.Add(HomeIconData(*module))) icon->Refresh();
}

void HomeModelIcon::OpenGuildForm() {
    if (HomeIconButton* guild = FindUnlockModuleButton(Guild)) guild->OpenForm(false);
}

void HomeModelIcon::ToArtifactAltar() {
    OpenUIForm(EnumUIForm::ArtifactAltar);
}

// Tries the most exact place first: the handler's own, a shared icon, the module's button, its
// columns, then the fixed spots by position. The middle of that chain also serves a module whose
// button isn't there yet, and the home page's own position is the last resort.
engine::Vec3 HomeModelIcon::GetIconPosition(const DRSettingUnlockModel& module) const {
    const SpecialUnlockHandler* handler = HomeIconData(module).Handler();
    if (const Node* place = handler ? handler->Place() : nullptr) return place->WorldPosition();
    // Zero means that no icon is shared. Otherwise the other module's position is asked for, so
    // its id must be in the table and such links must not form a circle.
    if (const int shared = handler ? handler->SharedIcon() : 0)
        return GetIconPosition(*GetData<DataSettingUnlockModel>().GetUnlockModelById(shared));
    const HomeIconColumns* columns = ColumnsFor(module);
    const HomeIconButton* icon = columns ? columns->Find(HomeIconData(module)) : nullptr;
    if (icon) return icon->GetNode().WorldPosition();
    if (columns) return columns->GetNode().WorldPosition();
    if (module.HomePosition == "BL") return buttonLeftNode.WorldPosition();
    if (module.HomePosition == "BR") return buttonRightNode.WorldPosition();
    const HomeBottomTab* tabs = HomeBottomTab::Instance();
    if (module.HomePosition == "B" && tabs) return tabs->GetUnlockPosition(module.HomeIndex);
    const HomeWorldSelect* worlds = HomeWorldSelect::Instance();
    // In this position League belongs to the mode button, any other module to the difficulty
    // button.
    if (module.HomePosition == "BC" && worlds)
        return (module.ModelEnum == "League" ? worlds->ModeButton() : worlds->DifficultyButton()).WorldPosition();
    return GetNode().WorldPosition();
}

void HomeModelIcon::AddSlime(int towerId) {
    const TowerDataDto* fighting = MemberDataManager::GetEquipSlime();
    // Zero stands for the equipped slime, or 101 if none is equipped. Any other id is shown as
    // given.
    if (towerId == 0) towerId = fighting ? fighting->TowerId : 101;
    // The old one goes first, because the only reference to it is overwritten next.
    if (slime_) slime_->Hide();
    slime_ = ShowItem<HomeSlimeItem>(EnumItem::dtslm1, slimeParent, TowerOnShow{towerId});
}

// Of each pair, open and grey, exactly one is visible. HomeClocks calls this on a timer too, so it
// must be harmless to repeat.
void HomeModelIcon::ReFreshEntrances() {
    const auto show = [](int moduleId, Node& open, Node& grey) {
        open.SetActive(IsUnlocked(moduleId));
        grey.SetActive(!IsUnlocked(moduleId));
    };
    show(Arena, arenaObj, arenaGreyObj);
    arenaBtnTip.Follow("arena");
    show(SlimeTown, slimeTownObj, slimeTownGreyObj);
}

void HomeModelIcon::AlterTips4Unlock(int unlockId, bool due) {
    // Does nothing for a module without a button on the page.
    if (HomeIconButton* icon = FindUnlockModuleButton(unlockId)) icon->SetTip(due);
}

}  // namespace kelvrax
