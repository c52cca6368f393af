// Base of the forms of an event that comes again and again. The layout's countdown follows the event's phases;
// OnRefresh shows the form as things are now, also after purchases, rewards, new phases and new days; and when all is
// over, the player reads it and the event's forms close.
//   class GalaIsland final : public EventForm<> {
//       std::string Event() const override { return "gift.55"; }
//       void OnRefresh() override { milestoneContainer.Show(islands); }
//   };
// One that only has text, like its rules, is a class as well: it closes with the others.
#pragma once

#include "data/player/events/EventRun.h"
#include "ui/Form.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

// What all of them do, whatever they are opened with.
class EventFormParts {
protected:
    explicit EventFormParts(engine::UIForm& form) : form_(form) {}
    ~EventFormParts() = default;

    virtual std::string Event() const = 0;  // its run: "golf", "gift.55"; the carnival's second week is another one
    virtual void OnRefresh() {}
    void Begin();
    EventRun ThisRun() const { return Runs::Find(Event()); }

private:
    void Refresh();
    void ShowTime(const EventRun& run);
    void TellWhyNot(const EventRun& run);

    engine::UIForm& form_;
    bool wasOn_ = false, told_ = false;  // when it was opened; that it is over
};

template <class P = void>
class EventForm : public Form<P>, protected EventFormParts {
protected:
    EventForm() : EventFormParts(static_cast<engine::UIForm&>(*this)) {}
    void OnOpen() override { Begin(); }
};

}  // namespace kelvrax
