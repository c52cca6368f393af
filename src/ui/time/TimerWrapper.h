// Shows how much time is left until a moment of the server's clock, and hides its node once that has come.
// It sits on a text, or on a row that ends with one; a term there keeps its words around the time.
#pragma once

#include <functional>
#include <optional>

#include "engine/scene/Component.h"
#include "engine/text/Label.h"

namespace kelvrax {

class TimerWrapper : public engine::Component {
public:
    static constexpr bool MadeByClass = true;
    enum Format { DaysAndHours, ClockFormat };  // "2d 5h" or, on the last day, "04:05:09"

    // In Unix milliseconds; none hides the node, a future one shows it. At the end checkCanHide is asked, each second
    // until it says yes or has set another end.
    void SetEndAt(std::optional<std::int64_t> endAtTs, std::function<bool()> checkCanHide = {},
                  Format format = DaysAndHours);
    // Until the server's day ends, then until the next one does. onNewDay shows at once what is there again, a few
    // seconds before the game's own new day.
    void SetEndAtNewDay(Format format = DaysAndHours, std::function<void()> onNewDay = {});

protected:
    void OnUpdate(engine::FrameTime frame) override;
    std::vector<engine::Label*> Labels() const;  // its own, or all within

private:
    double Left() const;
    void Refresh();

    std::optional<std::int64_t> endAtTs_;
    std::function<bool()> checkCanHide_;
    Format format_ = DaysAndHours;
    float sinceRefresh_ = 0;
};

// The same with a name before the time.
class TimeLeftWrapper : public TimerWrapper {
public:
    void SetTimeNameText(std::string text) {  // where there is room for one
        if (const auto labels = Labels(); labels.size() > 1) labels.front()->SetText(std::move(text));
    }
};

}  // namespace kelvrax
