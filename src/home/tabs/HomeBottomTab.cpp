/*
 * Runs the bar of tabs at home and the page that belongs to the chosen one. A tap comes in through
 * Tap, a quest or a link through Follow and Open; both ask MayOpen and meet in Choose, which
 * slides the tabs, swaps the page and tells the others. The static methods find the open bar
 * through Instance and pass calls on to it or its pop-ups. Rows, Middles and parts_ are all
 * indexed by HomeTab, so their orders have to agree.
 */
#include "home/tabs/HomeBottomTab.h"

#include "data/player/Dots.h"
#include "data/player/GuideSpines.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/events/EventRun.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "framework/AppMetricaUtility.h"
#include "framework/events/CountEvents.h"
#include "framework/events/HeroEvents.h"
#include "framework/events/ModeEvents.h"
#include "framework/events/ShopEvents.h"
#include "home/icons/HomeModelIcon.h"
#include "home/worlds/HomeWorldSelect.h"
#include "ui/HomeTopGold.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/home/HomeLink.h"
#include "ui/home/HomePlace.h"
#include "ui/home/TellLock.h"

namespace kelvrax {
namespace {

using engine::Tween;
using engine::Vec2;

constexpr float Seconds = 0.2f;  // that the tabs take to make room for another one
constexpr Vec2 Chosen{256, 220}, Other{178, 208};

// name is the ending of the node names, module the key for unlocks and page types. They can
// differ: the tab Magic has the module Slime. A null id means that a tap on the tab isn't
// reported.
struct TabRow {
    HomeTab tab;
    std::string_view name, module;
    EnumUIForm page;
    const char *id, *reason;      // as the statistics know it
    bool settings, encyclopedia;  // buttons above its page
};
// A row has to stand at the number of its HomeTab, because RowOf indexes the table by it and
// OnInit fills parts_ in this order. The empty module of the castle keeps OnOpen from locking it.
constexpr TabRow Rows[HomeBottomTab::Tabs] = {
    {HomeTab::Shop, "Shop", "Shop", EnumUIForm::HomeShop, "shop", "tap", false, false},
    {HomeTab::Talents, "Talents", "Talents", EnumUIForm::HomeTalents, "talent", "tap", false, true},
    {HomeTab::Castle, "Home", "", EnumUIForm::None, "home", "tap", true, false},
    {HomeTab::Slimes, "Magic", "Slime", EnumUIForm::HomeSlime, "talent", "slime", false, false},
    {HomeTab::Equipment, "Skills", "Equip", EnumUIForm::HomeEquip, "equip", "tap", false, false},
    {HomeTab::DailyEvents, "DailyEvent", "DailyEvent", EnumUIForm::HomeDailyEvent, nullptr, nullptr, false, false},
};
const TabRow& RowOf(HomeTab tab) {
    return Rows[static_cast<std::size_t>(tab)];
}

// The middle of each tab while another one, or itself, is chosen; the chosen one is the widest.
constexpr float Middles[HomeBottomTab::Tabs][HomeBottomTab::Tabs] = {
    {-434, -220, -46, 126, 299, 473}, {-473, -260, -48, 126, 299, 473}, {-473, -299, -85, 126, 299, 473},
    {-473, -299, -126, 90, 299, 473}, {-473, -299, -126, 48, 260, 473}, {-473, -299, -126, 48, 221, 434},
};
constexpr auto& AtFirst = Middles[static_cast<std::size_t>(HomeTab::Castle)];  // as the layout has them

}  // namespace

REGISTER_FORM(HomeBottomTab);

HomeBottomTab* HomeBottomTab::Instance() {
    return GetUIForm<HomeBottomTab>(EnumUIForm::HomeBottomTab);
}

bool HomeBottomTab::IsAtHomeTab() {
    const HomeBottomTab* tabs = Instance();
    return tabs && tabs->current_ == HomeTab::Castle;
}

// Collects the nodes of one tab by name. "Magic" gives btnMagic, btnMagicBg, selectMagic,
// unselectMagic, tip_imgMagic, slimeIconTips0, slimeIconTips1 and lockSlime. A new name needs an
// entry in dots; words is only for those whose module differs.
HomeBottomTab::Part HomeBottomTab::MakePart(std::string_view name) {
    const auto id = [name](std::string_view before) { return std::string(before) + std::string(name); };
    static constexpr std::pair<std::string_view, std::string_view> dots[] = {
        {"Shop", "shopIcon"},       {"Talents", "talentIconTips"}, {"Home", "homeIconTips"},
        {"Magic", "slimeIconTips"}, {"Skills", "equipIcon"},       {"DailyEvent", "dailyEventIconTips"}};
    static constexpr std::pair<std::string_view, std::string_view> words[] = {{"Magic", "Slime"}, {"Skills", "Equip"}};
    const auto* word = std::ranges::find(words, name, &std::pair<std::string_view, std::string_view>::first);
    const std::string module(word == std::end(words) ? name : word->second);
    const std::string dot(std::ranges::find(dots, name, &std::pair<std::string_view, std::string_view>::first)->second);
    return {.button = Bind<Button>(id("btn")),
            .plate = Bind<Node>(id("btn") + "Bg"),
            .selected = Bind<Node>(id("select")),
            .unselected = Bind<Node>(id("unselect")),
            .icon = Bind<Node>(id("tip_img")),
            .dots = {&Bind<Node>(dot + "0"), &Bind<Node>(dot + "1")},
            .lock = name == "Home" ? nullptr : &Bind<Node>("lock" + module),
            .locked = false};
}

void HomeBottomTab::OnInit() {
    for (const TabRow& row : Rows) {
        parts_.push_back(MakePart(row.name));
        Click(at(row.tab).button, [this, tab = row.tab] { return Tap(tab); });
    }
    Click(Bind<Button>("showdom"), [this] { popups_.HandleShowdomClick(); });
}

void HomeBottomTab::OnOpen() {
    // The bar may have been left on another page, so its state goes back to the castle before
    // anything is placed.
    current_ = HomeTab::Castle;
    sliding_ = false;
    Slide(current_, true);
    for (const TabRow& row : Rows) {
        if (!row.module.empty()) SetLocked(row.tab, !MemberDataManager::IsUnlocked(row.module));
    }
    On<QuestGoToPagesEventArgs>([this](const QuestGoToPagesEventArgs& to) { OnGoToPage(to); });
    On<EquipRedPointEventArgs>([this](const auto&) { RefreshDots(HomeTab::Equipment); });
    On<SlimeRedPointEventArgs>([this](const auto&) { RefreshDots(HomeTab::Slimes); });
    On<DragonRedPointEventArgs>([this](const auto&) { RefreshDots(HomeTab::Talents); });
    On<TalentsExplained>([this](const auto&) { popups_.Guides().StartShop(); });
    On<BossChallengeTicketsChangeArgs>([this](const auto&) { RefreshDots(HomeTab::DailyEvents); });
    On<SlimeExpeditionRedPointChangeArgs>([this](const auto&) { RefreshDots(HomeTab::DailyEvents); });
    On<MiningClickerChangeArgs>([this](const auto&) { RefreshDots(HomeTab::DailyEvents); });
    On<PlayerChangedEventArgs>([this](const auto&) {
        for (const TabRow& row : Rows) RefreshDots(row.tab);
    });
    On<RunEventArgs>([this](const RunEventArgs&) {
        // While one routine is held here, a second event doesn't start another wait.
        if (!eventsChange_) eventsChange_ = Run(PresentEvents());
    });
    PollDailyEvents();
}

void HomeBottomTab::OnClose() {
    popups_.Reset();
    // The page is a form of its own, so the bar has to close it when it goes.
    if (page_) page_->Close("");
}

// An event that begins while the player stands at the castle is presented there, as soon as nothing lies over it.
engine::Task<> HomeBottomTab::PresentEvents() {
    co_await engine::Until(HomePopups::IsFree);
    popups_.Decide({});
}

// What waits there also depends on the clock.
void HomeBottomTab::PollDailyEvents() {
    constexpr float Interval = 10;
    RefreshDots(HomeTab::DailyEvents);
    DoDelay(Interval, [this] { PollDailyEvents(); });
}

// Not for the castle, whose lock is null. The dots come last because RefreshDots reads locked: a
// locked tab shows none.
void HomeBottomTab::SetLocked(HomeTab tab, bool locked) {
    Part& part = at(tab);
    part.locked = locked;
    part.lock->SetActive(locked);
    part.unselected.SetGrey(locked ? 1 : 0);
    part.plate.SetGrey(locked ? 1 : 0);
    RefreshDots(tab);
}

void HomeBottomTab::RefreshDots(HomeTab tab) {
    const bool due = !IsLocked(tab) && HomeTabDot::IsDue(tab);
    for (Node* dot : at(tab).dots) dot->SetActive(due);
}

// Takes 0 to 5. Any other index is logged and gets the position of the bar itself, so the caller
// still has a place to aim at.
engine::Vec3 HomeBottomTab::GetUnlockPosition(int buttonIndex) const {
    if (buttonIndex >= 0 && buttonIndex < Tabs) return ButtonOf(static_cast<HomeTab>(buttonIndex)).WorldPosition();
    engine::Log::Error("ButtonIndex {} is out of range.", buttonIndex);
    return GetNode().WorldPosition();
}

// False means that the tap did nothing, because the tabs still slide or the tab is open already. A
// tab that MayOpen refuses gives true, since the player has been told why.
bool HomeBottomTab::Tap(HomeTab tab) {
    if (sliding_ || tab == current_) return false;
    if (!MayOpen(tab)) return true;
    const TabRow& row = RowOf(tab);
    if (row.id) ReportEvent("open_tab", {{"tab_id", row.id}, {"reason", row.reason}});
    if (tab != HomeTab::Castle) GuideMaskNode::CloseGuideMask();
    Choose(tab, {.PageType = std::string(row.module)});
    return true;
}

// Else the player reads why not.
bool HomeBottomTab::MayOpen(HomeTab tab) const {
    if (IsLocked(tab)) {
        TellLock(RowOf(tab).module);
        return false;
    }
    if (tab != HomeTab::DailyEvents || !KeyValueDataManager::IsVip()) return true;
    ShowTip("You are an unauthorized user. Access to this module is prohibited.");
    return false;
}

// The caller must have asked MayOpen. current_ is set first, so whoever hears HomeTabEventArgs
// already finds the new tab in Current. Only the castle goes on to the guides and pop-ups; for the
// other tabs the method ends with Shade.
void HomeBottomTab::Choose(HomeTab tab, const QuestGoToPagesEventArgs& to) {
    if (tab == HomeTab::DailyEvents) HomeWorldSelect::RememberWorld();  // many of them are scenes of their own
    current_ = tab;
    Slide(tab, false);
    ShowPage(tab, to);
    HomeModelIcon::AlterHomeIcons(tab == HomeTab::Castle, true);
    if (auto* top = GetUIForm<HomeTopGold>(EnumUIForm::HomeTopGold))
        top->showBtnSetup(RowOf(tab).settings, RowOf(tab).encyclopedia);
    Fire(HomeTabEventArgs{tab});
    if (tab != HomeTab::Castle) return popups_.Shade(false);
    popups_.Guides().ReGoHome();
    popups_.Decide({});
    RefreshDots(HomeTab::DailyEvents);
}

void HomeBottomTab::ShowPage(HomeTab tab, const QuestGoToPagesEventArgs& to) {
    // Stands before the check for the castle: going home opens no page but still has to close the
    // last one.
    if (page_) page_->Close("");
    if (tab == HomeTab::Castle) return;
    page_ = OpenUIForm(RowOf(tab).page, to);
    if (tab == HomeTab::Shop) Fire(RefreshShopItemEventArgs{});
}

void HomeBottomTab::Slide(HomeTab chosen, bool atOnce) {
    sliding_ = !atOnce;
    const float seconds = atOnce ? 0 : Seconds;
    const auto& middles = Middles[static_cast<std::size_t>(chosen)];
    for (std::size_t i = 0; i < parts_.size(); ++i) {
        Part& part = parts_[i];
        const bool isChosen = i == static_cast<std::size_t>(chosen);
        // Counted from the place in the layout, not from where the tab is now, so repeated slides
        // don't add up. With Shop chosen, Shop moves by -434 + 473 = 39, Talents by -220 + 299 =
        // 79, and Slimes by 0.
        const Vec2 shift{middles[i] - AtFirst[i], 0}, size = isChosen ? Chosen : Other;
        for (Node* node : {&part.button.GetNode(), &part.plate}) {
            // A tween left from an earlier slide would go on pulling the node to its old goal.
            Tween::KillOf(*node);
            if (atOnce) {
                node->MakeFrame().anchored = shift;
                node->SetSize(size);
                continue;
            }
            Tween::MoveAnchored(*node, shift, seconds).SetRealTime();
            // node is captured by value, because the loop variable is gone by the time the tween
            // runs.
            Tween::To([node] { return node->Size(); }, [node](Vec2 now) { node->SetSize(now); }, size, seconds)
                .SetTarget(*node)
                .SetRealTime();
        }
        // In a slide only the tab that opens and the one that closes change their picture. At
        // once, all are set, whatever they showed before.
        if (part.selected.Active() != isChosen || atOnce) Grow(part, isChosen);
    }
    // selectBg lies under the castle in the layout, so its shift is counted from there: Shop gives
    // -434 + 85 = -349. In a slide, its arrival is what lets taps through again.
    const Vec2 under{middles[static_cast<std::size_t>(chosen)] - AtFirst[2], 0};
    Tween::KillOf(selectBg);
    if (atOnce)
        selectBg.MakeFrame().anchored = under;
    else
        Tween::MoveAnchored(selectBg, under, seconds).SetRealTime().OnDone([this] { sliding_ = false; });
}

// The picture of a tab grows with it, out of the size that it had.
void HomeBottomTab::Grow(Part& part, bool chosen) {
    Node& shown = chosen ? part.selected : part.unselected;
    part.selected.SetActive(chosen);
    part.unselected.SetActive(!chosen);
    // The two starting sizes mirror each other: 1.56 is about 1 / 0.64, and 1.04 about 1 / 0.96.
    shown.SetScale(chosen ? engine::Vec3{0.64f, 0.96f, 1} : engine::Vec3{1.56f, 1.04f, 1});
    Tween::Scale(shown, {1, 1, 1}, Seconds).SetRealTime();
    if (!chosen) return;
    constexpr float Below = -60, Smaller = 0.7f;
    part.icon.MakeFrame().anchored = {0, Below};
    part.icon.SetScale(Smaller);
    Tween::MoveAnchored(part.icon, {}, Seconds).SetEase(engine::Ease::OutBack).SetRealTime();
    Tween::Scale(part.icon, 1, Seconds).SetRealTime();
}

// One that is open already shows another section.
bool HomeBottomTab::Open(HomeTab tab, const QuestGoToPagesEventArgs& to) {
    if (tab == current_ && to.Section.empty()) return true;
    // sliding_ isn't asked here as it is in Tap, so a quest can turn the tabs in the middle of a
    // slide.
    if (!MayOpen(tab)) return false;
    GuideMaskNode::CloseGuideMask();
    Choose(tab, to);
    return true;
}

void HomeBottomTab::OnGoToPage(const QuestGoToPagesEventArgs& to) {
    // OnComplete runs even where Follow stopped at a lock, so it doesn't prove that a page has
    // opened.
    Follow(to);
    if (to.OnComplete) to.OnComplete();
}

// What only the calendar leads to is no place for quests: its feature looks itself whether it is open.
void HomeBottomTab::Follow(QuestGoToPagesEventArgs to) {
    const HomePlace* place = HomePlace::Find(to.PageType);
    // A place can end the way here, by a refusal, a building or a locked tab. Otherwise its tab
    // opens and the search goes on, so a link or a form can follow on top of the tab. A link goes
    // before any form, and Dungeon before the form of the place.
    if (place) {
        if (!HomePlace::MayOpen(to.PageType)) return;
        if (place->building != 0) return place->Visit();
        if (!place->section.empty()) to.Section = place->section;
        if (place->tab && !Open(*place->tab, to)) return;
    }
    if (const auto* link = HomeLinks::Find(to.PageType)) return (*link)();
    const bool isDungeon = to.SecondPageType == EnumSecondPageType::Dungeon;
    const EnumUIForm form = isDungeon ? EnumUIForm::DragonLair : place ? place->form : EnumUIForm::None;
    if (form != EnumUIForm::None) OpenUIForm(form);
}

void HomeBottomTab::ToShop(const std::string& section) {
    if (HomeBottomTab* tabs = Instance()) tabs->Follow({.PageType = "Shop", .Section = section});
}

void HomeBottomTab::ToHome() {
    // Goes through Tap, so it is reported like one and does nothing while the tabs slide.
    if (HomeBottomTab* tabs = Instance()) tabs->Tap(HomeTab::Castle);
}

void HomeBottomTab::DecideUnlockModel(bool unLock, bool isFirst, bool isFromLogin, bool isFromGame) {
    if (HomeBottomTab* tabs = Instance()) tabs->popups_.Decide({unLock, isFirst, isFromLogin, isFromGame});
}

void HomeBottomTab::ShowAndSkipUnlock() {
    // A missing bar is logged here, while the other calls to the pop-ups pass over it in silence.
    if (HomeBottomTab* tabs = Instance())
        tabs->popups_.Skip();
    else
        engine::Log::Error("大厅已销毁或尚未创建");
}

void HomeBottomTab::CheckNextPop(const std::string& name) {
    if (HomeBottomTab* tabs = Instance()) tabs->popups_.Forget(name);
}

void HomeBottomTab::ClearPendingPop() {
    if (HomeBottomTab* tabs = Instance()) tabs->popups_.Reset();
}

void HomeBottomTab::CheckNextPop4BuySSSlime(const std::string& name) {
    CheckNextPop4BuySSSlimeAfterClosePage(name);
    CheckNextPop(name);
}

void HomeBottomTab::CheckNextPop4BuySSSlimeAfterClosePage(const std::string& name) {
    if (HomeBottomTab* tabs = Instance()) tabs->popups_.PutFirst({name, "SlimeStarUpPack"});
}

}  // namespace kelvrax
