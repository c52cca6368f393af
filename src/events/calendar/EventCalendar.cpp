/*
 * Shows a week of events as bars and leads from a bar to its event. OnOpen reads the dates, fills
 * seven day heads and makes a bar for each event whose type has a row in Kinds and whose module is
 * released. The bar item turns the dates into place and width. A tap on a bar that is on goes to
 * GoTo, which checks what may bar the way before it closes the calendar and opens the target;
 * other bars just toggle a small pop-up with their title.
 */
#include "events/calendar/EventCalendar.h"

#include "data/player/KeyValueDataManager.h"
#include "data/player/Worlds.h"
#include "data/player/events/EventRun.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "framework/AppMetricaUtility.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/DateTimeUtility.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/Entrance.h"
#include "ui/home/TellLock.h"

namespace kelvrax {
namespace {

using std::chrono::days;

// Where a bar leads: to the entrance of its module, else to the page of that name.
struct CalendarKind {
    const char *type, *title, *module, *page;
    const char* window = nullptr;  // as the statistics call what opens, where it doesn't tell them itself
    const char* opener = nullptr;  // the module that tells how to get there, where that is another one
};
// The first column has to equal the event's activityType exactly; an event without a row here gets
// no bar.
constexpr CalendarKind Kinds[] = {
    {"Champion", "Home/League", "League", "Champion", "league"},
    {"GuildRaid", "Guild/Guild Raid", "Guild", "GuildRaid"},
    {"GuildWar", "Guild/Guild War", "Guild", "GuildWar"},
    {"Island", "DFWHome/Island Treasure", "Island", "DailyEvent"},
    {"Golf", "Home/Golf Tour", "Golf", "DailyEvent"},
    {"GiftEquip", "Shop/Limited Chest", "Shop", "Shop"},
    {"GiftArtifact", "Shop/Limited Artifacts", "GiftArtifact", "ShopArtifact"},
    {"SevenDay", "Event/7-Day Special Event", "SevenDayEvent", "SevenDay"},
    {"SevenDaySign", "Home/7-Day Login Reward", "SevenDaySign", "SevenDaySign"},
    {"GiftRune", "Home/Custom Rune Offer", "GiftRune", "GiftRune"},
    {"GiftArtifactTask", "Home/Artifact Chest Growth", "GiftArtifactTask", "ChestGrowth", nullptr, "GiftArtifact"},
    {"PassReward", "Common/Battle Pass", "Battle Pass", "BattlePass", "bp"},
    {"Ocean Bingo", "Common/Ocean Bingo", "Bingo", "DailyEvent"},
    {"DragonNestMagicOrb", "Home/Dragon Orb Hoard", "DragonNestMagicOrb", "DailyEvent"},
    {"PVP", "Home/Arena", "Arena", "Arena"}};

// Null for unknown types. OnOpen drops those, and both the bar item and GoTo rely on that, as they
// use the result unchecked.
const CalendarKind* KindOf(const EventCalendarDetailDto& event) {
    const auto* kind = std::ranges::find(Kinds, event.activityType, &CalendarKind::type);
    return kind == std::end(Kinds) ? nullptr : kind;
}

// The page decides it, so a new row that leads to DailyEvent is also opened through its entrance
// and refused to those for whom IsVip holds.
bool IsMiniGame(const CalendarKind& kind) {
    return std::string_view(kind.page) == "DailyEvent";
}

// Whoever has come far enough for one of the seven days and still lacks it has missed it.
void TellWhyLocked(const CalendarKind& kind) {
    if (std::string_view(kind.type) == "GiftRune") return ShowTip("Please Unlock Blacksmith in Slime Village First");
    const DRSettingUnlockModel* module = GetData<DataSettingUnlockModel>().GetUnlockModelByName(kind.module);
    // The prefix covers both SevenDay and SevenDaySign. Other kinds, and those whose module or
    // world isn't in the tables, just tell how to unlock; GiftArtifactTask does so for
    // GiftArtifact, its opener.
    const bool canEnd = module && std::string_view(kind.type).starts_with("SevenDay");
    const GameWorldData* world = canEnd ? GetData<DataGameWorld>().getGameWorldData(module->WorldId) : nullptr;
    if (world && WorldWaveUtil::IsAfterWorldWave(world->Row.RealWorldId, module->Wave, world->Row.GameMode) !=
                     WorldWaveUtil::NotYet)
        ShowTip("The event has ended.");
    else
        TellLock(kind.opener ? kind.opener : kind.module);
}

DateTime Read(const std::string& text) {
    DateTime time;
    DateTimeUtility::TryParse(text, time);
    return time;
}

class CalendarDayItem final : public ItemView<CalendarDay> {
    UI_NODE(Node, day);
    UI_NODE(Label, tabWeekTmp);
    UI_NODE(Label, tabDateTmp);

    void OnShow() override {
        static constexpr const char* names[] = {"SUN", "MON", "TUE", "WED", "THU", "FRI", "SAT"};
        // c_encoding counts from 0 for Sunday, which is the order of the names and makes 0 and 6
        // the weekend.
        const unsigned weekday = std::chrono::weekday(std::chrono::floor<days>(Data().day)).c_encoding();
        tabWeekTmp.SetTerm(std::string("Home/") + names[weekday]);
        tabDateTmp.SetText(DateTimeUtility::Format(Data().day, "MM/dd"));
        const bool isWeekend = weekday == 0 || weekday == 6;
        for (Label* text : {&tabWeekTmp, &tabDateTmp})
            text->SetColor(engine::Color::Hex(isWeekend ? 0x9B3110 : 0x683A11));
        Markup::SetOn(day, Data().isToday);
    }
};
REGISTER_ITEM(CalendarDayItem);

class EventCalendarItem final : public ItemView<CalendarBar> {
    UI_NODE(Node, bgTF);
    UI_NODE(Node, bgTF1);
    UI_NODE(Label, titleObj);
    UI_NODE(Label, titleObj1);
    UI_NODE(Node, popTF);
    UI_NODE(Label, popTitleTF);
    UI_NODE(Button, bgBtn);
    UI_NODE(Button, bgBtn1);
    UI_NODE(Button, popBtn);

    void OnInit() override {
        for (Button* bar : {&bgBtn, &bgBtn1}) ClickOnce(*bar, &EventCalendarItem::Tap);
        Click(popBtn, [this] { popTF.SetActive(false); });
    }

    void OnShow() override {
        constexpr float Day = 140, Height = 100;
        constexpr int Last = 6;
        // Cuts the event to the week shown: days -2 to 3 become 0 to 3, a bar from 0 that is 4 *
        // 140 = 560 wide. As the end can't fall below the start, a bar is at least one day wide.
        const int from = std::clamp(Data().From(), 0, Last), to = std::clamp(Data().To(), from, Last);
        const bool isOver = Data().event.endFlag == 1;
        Node& bar = isOver ? bgTF1 : bgTF;
        bgTF.SetActive(!isOver);
        bgTF1.SetActive(isOver);
        bar.MakeFrame().anchored = {static_cast<float>(from) * Day, 0};
        bar.SetSize({static_cast<float>(to - from + 1) * Day, Height});
        for (Label* title : {&titleObj, &titleObj1, &popTitleTF}) title->SetTerm(KindOf(Data().event)->title);
        for (Label* title : {&titleObj, &titleObj1}) title->GetNode().SetActive(from != to);  // one day has no room
        popTF.SetActive(false);
        // Day 3 is the middle of the week, from which the pop-up is placed: days 2 to 5 have their
        // middle at 3.5, so it moves (3.5 - 3) * 140 = 70 to the right.
        popTF.MakeFrame().anchored.x = (static_cast<float>(from + to) / 2 - 3) * Day;
    }

    void Tap() {
        // GoTo closes the calendar on its way, so it gets a copy that does not depend on this
        // item's data.
        if (Data().IsOn()) return Owner<EventCalendar>().GoTo(EventCalendarDetailDto(Data().event));
        popTF.SetActive(!popTF.Active());
    }
};
REGISTER_ITEM(EventCalendarItem);

}  // namespace

// Both ends count as on.
bool CalendarBar::IsOn() const {
    return Read(event.startTime) <= today && today <= Read(event.endTime);
}
int CalendarBar::From() const {
    // Rounds down, not towards zero: a start six hours before the first day is day -1, where a
    // plain cast would make it day 0.
    return static_cast<int>(std::chrono::floor<days>(Read(event.startTime) - firstDay).count());
}
int CalendarBar::To() const {
    return static_cast<int>(std::chrono::floor<days>(Read(event.endTime) - firstDay).count());
}

REGISTER_FORM(EventCalendar);

void EventCalendar::OnOpen() {
    const DateTime today = Read(Param().today), first = Read(Param().left);
    dateTmp.SetText("UTC " + DateTimeUtility::Format(today, "yyyy/M/d"));
    std::vector<CalendarDay> week;
    for (int day = 0; day < 7; ++day) {
        const DateTime begin = first + days(day);
        // The end of a day belongs to the next one, so midnight marks a single day as today.
        week.push_back({begin, begin <= today && today < begin + days(1)});
    }
    tabDays.Show(week);
    std::vector<CalendarBar> bars;
    for (const EventCalendarDetailDto& event : Param().dtoList) {
        const CalendarKind* kind = KindOf(event);
        if (kind && RestrictedModuleReleaseController::IsRelease(kind->module)) bars.push_back({event, today, first});
    }
    contentTF.Show(bars);
}

void EventCalendar::GoTo(const EventCalendarDetailDto& event) {
    const CalendarKind& kind = *KindOf(event);
    // The refusals from here on return before Close, so the calendar stays open under the tip. The
    // lock comes first, because the later checks are for modules the player already has.
    if (!MemberDataManager::IsUnlocked(kind.module)) return TellWhyLocked(kind);
    const bool isChest = std::string_view(kind.type) == "GiftEquip";  // the shop has it later than others
    if (isChest && WorldWaveUtil::IsAfterWorldWave("Normal#4#0") == WorldWaveUtil::NotYet)
        return ShowTipText(UnlockTip("Pass Chapter #2002# Wave #1001# to Unlock", 30, 3));
    if (IsMiniGame(kind) && KeyValueDataManager::IsVip())
        return ShowTip("You are an unauthorized user. Access to this module is prohibited.");
    const bool isMissed = std::string_view(kind.type) == "SevenDay" && !Runs::Find("sevenDay").IsOn();
    if (isMissed) return TellWhyLocked(kind);  // the player's own week is shorter than the bar
    Close("");
    if (kind.window) ReportEvent("open_window", {{"window_id", kind.window}});
    const auto& entrances = Entrances::All();
    // The search can succeed for mini games alone; other kinds go to their page even if their
    // module has an entrance. A mini game without an entrance ends up on the DailyEvent page.
    const auto entrance = std::ranges::find_if(
        entrances, [&](const auto& known) { return known.second.module == kind.module && IsMiniGame(kind); });
    if (entrance != entrances.end()) return entrance->second.open();
    Fire(QuestGoToPagesEventArgs{.PageType = kind.page});
}

}  // namespace kelvrax
