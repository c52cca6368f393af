// Base of the forms of an event that comes again and again. The layout's countdown follows the event's phases;
// OnRefresh shows the form as things are now, also after purchases, rewards, new phases and new days; and when all is
// over, the player reads it and the event's forms close.
//   class GalaIsland final : public EventForm<> {
//       std::string Event() const override { return "gift.55"; }
//       void OnRefresh() override { milestoneContainer.Show(islands); }
//   };
#pragma once

#include "data/player/events/EventRun.h"
#include "ui/Form.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

// What all of them do, whatever they are opened with.
class EventFormParts {
protected:
    explicit EventFormParts(engine::UIForm& form) : form_(form) {}
    void Begin(std::function<std::string()> event, std::function<void()> refresh);
    EventRun ThisRun() const { return Runs::Find(event_()); }

private:
    void Refresh();
    void ShowTime(const EventRun& run);
    void TellWhyNot(const EventRun& run);

    engine::UIForm& form_;
    std::function<std::string()> event_;  // may be another one later, like the carnival's second week
    std::function<void()> refresh_;
    bool wasOn_ = false, told_ = false;  // when it was opened; that it is over
};

template <class P = void>
class EventForm : public Form<P>, protected EventFormParts {
protected:
    EventForm() : EventFormParts(static_cast<engine::UIForm&>(*this)) {}

    virtual std::string Event() const = 0;  // its run: "golf", "gift.55"
    virtual void OnRefresh() = 0;
    void OnOpen() override {
        Begin([this] { return Event(); }, [this] { OnRefresh(); });
    }
};

}  // namespace kelvrax
