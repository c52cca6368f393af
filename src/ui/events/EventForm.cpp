/*
 * Keeps the forms of an event in step with its run. Begin notes whether the run is on and
 * subscribes the form; after that, a change to the player leads to Refresh, which updates the
 * countdown and the content. When the run isn't on, TellWhyNot either closes a form that came too
 * early or starts TellEnd, whose CloseEventForms closes the forms with the same event name.
 */
#include "ui/events/EventForm.h"

#include "data/player/Dots.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

struct CloseEventForms {
    std::string event;
};

// Just one of the event's forms says it: the others wait for their turn, and close before it comes.
Task<> TellEnd(std::string event) {
    co_await TellPlayer("Tips", "Tip/This event has ended! Click button to return to the homepage and refresh!",
                        "Return");
    FireNow(CloseEventForms{event});
    // Loops over a copy, since closing a form may change the list.
    for (engine::UIForm* form : std::vector(engine::UIForms::All()))  // what its shop was still asking
        if (dynamic_cast<OfferForm*>(form)) form->Close("");
}

}  // namespace

void EventFormParts::Begin() {
    told_ = false;
    wasOn_ = ThisRun().IsOn();
    Dot::Watch();
    form_.On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { Refresh(); });
    form_.On<CloseEventForms>([this](const CloseEventForms& over) {
        if (over.event == Event()) form_.Close("");
    });
    Refresh();
}

void EventFormParts::Refresh() {
    const EventRun run = ThisRun();
    ShowTime(run);
    OnRefresh();
    // The exchange sets told_ with the first refresh that finds the run off, so later ones stay
    // silent until Begin clears it.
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

void EventFormParts::TellWhyNot(const EventRun& run) {
    if (!wasOn_ && run.Now() == EventRun::Before) {  // else that is the next one
        ShowTip("The event has not started yet. Please come back later.");
        return form_.Close("");
    }
    form_.Run(TellEnd(Event()));
}

}  // namespace kelvrax
