// How long a battle may still last, as minutes and seconds, and where the layout has one, as a bar that runs out:
//   UI_NODE(FbmTimeMeter, timeMeter);
// The layout's node holds a text "timeText" and perhaps a bar "timeMeterBar".
#pragma once

#include "engine/draw/Bar.h"
#include "engine/scene/Node.h"
#include "engine/text/Label.h"

namespace kelvrax {

class TimeMeterBase : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    void SetTotalTime(float seconds) {
        total_ = seconds;
        RefreshBar();
    }
    void SetLeftSec(float seconds) {
        left_ = seconds;
        RefreshBar();
        const int whole = static_cast<int>(seconds);
        if (std::exchange(shown_, whole) != whole)
            Part<engine::Label>("timeText")->SetText(fmt::format("{:02}:{:02}", whole / 60, whole % 60));
    }

private:
    template <class T>
    T* Part(const char* name) const {
        const engine::Node* node = GetNode().FindAnywhere(name);
        return node ? node->Get<T>() : nullptr;
    }
    void RefreshBar() {
        auto* bar = Part<engine::Bar>("timeMeterBar");
        if (bar && total_ > 0) bar->SetValue(left_ / total_);
    }

    float total_ = 0, left_ = 0;
    int shown_ = -1;  // whole seconds
};
using FbmTimeMeter = TimeMeterBase;
using GuildRaidTimeMeter = TimeMeterBase;
using PvpTimeMeter = TimeMeterBase;

}  // namespace kelvrax
