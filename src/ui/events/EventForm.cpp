#include "ui/events/EventForm.h"

#include "data/player/Dots.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UIDialog.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

struct CloseEventForms {
    std::string event;
};

}  // namespace

void EventFormParts::Begin(std::string event, std::function<void()> refresh) {
    event_ = std::move(event);
    refresh_ = std::move(refresh);
    told_ = false;
    wasOn_ = ThisRun().IsOn();
    Dot::Watch();
    form_.On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { Refresh(); });
    form_.On<CloseEventForms>([this](const CloseEventForms& over) {
        if (over.event == event_) form_.Close("");
    });
    Refresh();
}

void EventFormParts::Refresh() {
    const EventRun run = ThisRun();
    ShowTime(run);
    refresh_();
    if (!run.IsOn() && !std::exchange(told_, true)) TellWhyNot(run);
}

void EventFormParts::ShowTime(const EventRun& run) {
    const bool isLate = run.Now() == EventRun::Late;
    if (Node* over = form_.Find<Node>("finishNode")) over->SetActive(false);
    if (Node* time = form_.Find<Node>("timeNode")) time->SetActive(run.IsOn());
    if (Label* caption = form_.Find<Label>("timeLabelLocalize"))
        caption->SetTerm(isLate ? "Home/Delayed Timer:" : "Home/Event end in:");
    if (!form_.Find<Node>("timerWrapper") || !run.IsOn()) return;
    form_.Bind<TimerWrapper>("timerWrapper")
        .SetEndAt(
            run.EndsAt(), [] { return false; }, TimerWrapper::ClockFormat);
}

// Just one of the event's forms says it.
void EventFormParts::TellWhyNot(const EventRun& run) {
    if (!wasOn_ && run.Now() == EventRun::Before) {  // else that is the next one
        ShowTip("The event has not started yet. Please come back later.");
        return form_.Close("");
    }
    if (HasUIForm(EnumUIForm::Disconnect)) return;
    constexpr const char* Over = "Tip/This event has ended! Click button to return to the homepage and refresh!";
    OpenUIForm(EnumUIForm::Disconnect, UIDialogPro{.CallConfirm = [event = event_] { Fire(CloseEventForms{event}); },
                                                   .TextConfirm = "Return",
                                                   .TextContent = Texts::Get(Over),
                                                   .IsNoPrefix = true,
                                                   .IsConnectionError = false});
}

}  // namespace kelvrax
