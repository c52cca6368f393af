// The hall of the gala: a card for each of its events. They share one icon at home.
#include <cstdio>

#include "data/player/Dots.h"
#include "data/player/gifts/GiftBagService.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "framework/ServerTimeComponent.h"
#include "store/GiftBagController.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"
#include "ui/home/HomeIconButton.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

// Draws a hall with a card for each activity of a fixed table, and joins the same activities to
// one icon at home. A card's state comes from two sources: the run found under "gift." plus the
// activity's number, and the player's own start condition. The form draws the cards again when the
// player changes; on run events it moves activities from waiting_ to begun_ and plays their unlock
// windows in turn. The handlers at the end read the same table, so a new row reaches cards, icon
// and registration together.
struct GalaCard {
    int act = 0;
    const char *dot = "", *look = "", *icon = "";
};
constexpr GalaCard Cards[] = {{52, "gala.wheel", "card.gold", "module.AnniversaryBlessWheel"},
                              {53, "gala.puzzle", "card.blue", "item.50202"},
                              {54, "gala.firework", "card.red", "module.AnniversaryFirework"},
                              {55, "gala.island", "card.gold", "module.48"}};

const Dot blessingDot("gala.wheel", [] { return Dot::IsDue("gift.52"); });

EventRun RunOf(int act) {
    return Runs::Find("gift." + std::to_string(act));
}
// When it is over, it is still there for those who took part.
bool IsOn(int act) {
    const std::string_view phase = RunOf(act).Now();
    // Late needs IsEnabled as well, while Open is enough by itself; before the start the answer is
    // false.
    return phase == EventRun::Open || (phase == EventRun::Late && GiftBagController::IsEnabled(act));
}
// Dereferences the row at once, so each activity in Cards needs an entry in the group "Gift".
// Title, form and unlock window are taken from it.
const DRSettingUnlockModel& ModuleOf(int act) {
    return *GetData<DataSettingUnlockModel>().FindByGroup("Gift", act);
}
const DRSettingGiftActivity& RowOf(int act) {
    return *GetData<DataSettingGiftBagLoader>().GetActivityById(act);
}
// Narrower than IsOn: an event may be on and still be locked for this player, a case that
// ShowPhase draws with lock and hint.
bool IsOpen(int act) {  // to this player
    return IsOn(act) && GiftBagService::MatchStartCondition(RowOf(act));
}

class GalaEntranceItem final : public ItemView<GalaCard> {
    UI_NODE(Node, bg0);
    UI_NODE(Node, bg1);
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, txtTitle);
    UI_NODE(Node, timeNode);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Node, startNode);
    UI_NODE(TimerWrapper, startTimerWrapper);
    UI_NODE(Node, finishNode);
    UI_NODE(Node, eventEndNode);
    UI_NODE(Label, lockTip);
    UI_NODE(Node, lockImg);
    UI_NODE(Button, entranceBtn);
    UI_NODE(DotView, redPoint);

    void OnInit() override { Click(entranceBtn, &GalaEntranceItem::Enter); }
    void OnShow() override {
        Markup::Set(imgIcon, "src", Data().icon);
        Markup::Set(bg0, "src", Data().look);
        txtTitle.SetTerm(ModuleOf(Data().act).Title);
        ShowPhase();
    }

    // Before the start a card has the lock and startNode; on but locked, the lock and lockTip;
    // open, bg0 and timeNode, with finishNode added when Late; otherwise bg1 and eventEndNode.
    // Each node is set both ways, so nothing is left over from an earlier phase.
    void ShowPhase() {
        const EventRun run = RunOf(Data().act);
        const bool isOn = IsOn(Data().act), isOpen = IsOpen(Data().act), isBefore = run.Now() == EventRun::Before;
        bg0.SetActive(isOpen);
        bg1.SetActive(!isOpen);
        lockImg.SetActive(isBefore || (isOn && !isOpen));
        lockTip.GetNode().SetActive(isOn && !isOpen);
        lockTip.SetText(GiftBagController::WhatOpens(Data().act));
        timeNode.SetActive(isOpen);
        finishNode.SetActive(isOpen && run.Now() == EventRun::Late);
        startNode.SetActive(isBefore);
        eventEndNode.SetActive(!isOn && !isBefore);
        // Stays tappable before the start so that Enter can show its tip.
        entranceBtn.SetInteractable(isOn || isBefore);
        const auto stay = [] { return false; };  // the hall draws its cards again
        timerWrapper.SetEndAt(run.EndsAt(), stay, TimerWrapper::ClockFormat);
        startTimerWrapper.SetEndAt(run.EndsAt(), stay, TimerWrapper::ClockFormat);
        // A card that Enter would refuse isn't tied to its dot.
        redPoint.Follow(isOpen ? Data().dot : "");
    }

    // Asks for phase and condition anew, as time may have passed since the card was drawn. True
    // means that the form was opened.
    bool Enter() {
        const int act = Data().act;
        // Needs no return: IsOn is false before the start, so the next line ends the method after
        // the tip.
        if (RunOf(act).Now() == EventRun::Before) ShowTip("The event has not started yet. Please come back later.");
        if (!IsOn(act) || !GiftBagService::MatchStartCondition(RowOf(act))) return false;
        GiftBagController::GetActivity(act, true);
        OpenUIForm(ModuleOf(act).FormId);
        return true;
    }
};
REGISTER_ITEM(GalaEntranceItem);

class GalaYear2Entrance final : public Form<> {
    UI_NODE(List<GalaCard>, entranceItems);

    void OnOpen() override {
        waiting_.clear();
        begun_.clear();
        entranceItems.Show(Cards);
        // Events already on at this moment stay out of waiting_, so opening the hall doesn't
        // celebrate them.
        for (const GalaCard& card : Cards)
            if (RunOf(card.act).Now() == EventRun::Before) waiting_.push_back(card.act);
        On<RunEventArgs>([this](const RunEventArgs&) { Begin(); });
        On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { entranceItems.Show(Cards); });
    }

    // Events that begin while the player watches are celebrated one after the other.
    void Begin() {
        // Must be read before erase_if, whose predicate fills begun_. If 54 and 55 begin together
        // with nothing playing, this is false, begun_ becomes {54, 55}, and one call of Celebrate
        // plays both in turn. If a window is showing, they just queue behind it.
        const bool isPlaying = !begun_.empty();
        std::erase_if(waiting_, [this](int act) {
            const bool begins = IsOn(act);
            if (begins && GiftBagService::MatchStartCondition(RowOf(act))) begun_.push_back(act);
            return begins;
        });
        if (!isPlaying) Celebrate();
    }
    void Celebrate() {
        if (begun_.empty()) return;
        // The unlock window may finish after this form is gone, so the callback checks the Ref
        // before it touches begun_.
        const Ref<GalaYear2Entrance> self = this;
        OpenUIForm(EnumUIForm::UnlockModule,
                   UnlockUIFormParam{
                       .UnlockEnum = ModuleOf(begun_.front()).ModelEnum, .SkipFlyIcon = true, .OnCompleted = [self] {
                           if (!self) return;
                           // Removed only now, since a non-empty begun_ tells Begin that a window
                           // is still showing.
                           self->begun_.erase(self->begun_.begin());
                           self->Celebrate();
                       }});
    }

    std::vector<int> waiting_, begun_;  // activities, in the order of their cards
};
REGISTER_FORM(GalaYear2Entrance);

// ---- at home

constexpr int Hall = 120;  // its module

// Players can look forward to it for some days.
bool IsNearOrOn(int act) {
    // Gives 259,200,000. The product is computed as int, which has room for 24 days but not for
    // 25.
    constexpr std::int64_t Ahead = 3 * 86'400'000;  // ms
    const EventRun run = RunOf(act);
    return IsOn(act) ||
           (run.Now() == EventRun::Before && run.start <= ServerTimeComponent::GetMillisecondTimestamp() + Ahead);
}

class GalaHallHandler final : public SpecialUnlockHandler {
    std::optional<bool> CanUnlock() override { return IsShown(); }
    bool IsShown() override {
        return std::ranges::any_of(Cards, [](const GalaCard& card) {
            return IsNearOrOn(card.act) && GiftBagService::MatchStartCondition(RowOf(card.act));
        });
    }
    // Asks IsOpen where IsShown asks IsNearOrOn: an event two days ahead can bring up the icon,
    // but not make it due.
    std::optional<bool> IsDue() const override {
        return std::ranges::any_of(Cards,
                                   [](const GalaCard& card) { return IsOpen(card.act) && Dot::IsDue(card.dot); });
    }
    void Refresh(HomeIconButton& icon) override { icon.SetEndTime(RunOf(Cards[0].act).EndsAt()); }
};
REGISTER_HOME_ICON(GalaHallHandler, "Common", Hall);

// Lets an activity unlock by itself, while IsShown keeps back an icon of its own and SharedIcon
// names the hall's.
class GalaEventHandler final : public SpecialUnlockHandler {
public:
    explicit GalaEventHandler(int act) : act_(act) {}

private:
    void HandleUnlock() override { GiftBagController::GetAndLoopStart(act_); }
    bool IsShown() override { return false; }
    int SharedIcon() const override { return Hall; }

    const int act_;
};
// Nothing here reads the value; its initializer is what registers a handler per card at start-up.
const bool inTheHall = [] {
    for (const GalaCard& card : Cards)
        SpecialUnlockHandler::Register("Gift", card.act, std::make_unique<GalaEventHandler>(card.act));
    return true;
}();

}  // namespace
}  // namespace kelvrax
