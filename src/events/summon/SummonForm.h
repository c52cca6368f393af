// Base of the forms of events that sell draws (data/player/events/SummonEvent.h). Each class serves all of them, with a
// layout for each event:
//   class SummonTask final : public SummonForm { … };
//   REGISTER_FORM(SummonTask, "ChristmasTask", "RelicTask");
#pragma once

#include "data/player/events/SummonEvent.h"
#include "ui/OpenUIForm.h"
#include "ui/events/EventForm.h"

namespace kelvrax {

struct SummonForms {
    EnumUIForm home, task, shop, pass, packs, rules, confirm;
    const char* name;  // as what players read calls the event

    static const SummonForms& Of(const SummonEvent& event);
    void TellClosed(std::string_view what) const;  // "Pass is closed."
};

class SummonForm : public EventForm<> {
protected:
    const SummonEvent& Summon() const;
    const SummonForms& Forms() const { return SummonForms::Of(Summon()); }
    bool IsOpen() const { return ThisRun().Now() == EventRun::Open; }  // else it closes late
    void ShowOpenTime();  // windows count no further than to the end; how long it closes late, the page says

private:
    std::string Event() const final { return Summon().run; }
};

}  // namespace kelvrax
