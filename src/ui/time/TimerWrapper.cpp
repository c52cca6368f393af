/*
 * Keeps an end on the server's clock and compares it anew about once a second, so the display
 * can't drift as a summed countdown would. SetEndAt stores the end, OnUpdate paces Refresh, and
 * Refresh either writes the time left or asks the check whether the node may hide.
 */
#include "ui/time/TimerWrapper.h"

#include "engine/scene/Node.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {

void TimerWrapper::SetEndAt(std::optional<std::int64_t> endAtTs, std::function<bool()> checkCanHide, Format format) {
    endAtTs_ = endAtTs;
    checkCanHide_ = std::move(checkCanHide);
    format_ = format;
    // A full second already counts as passed, so the next update refreshes without a wait.
    sinceRefresh_ = 1;
    if (Left() > 0) GetNode().SetActive(true);
}

void TimerWrapper::SetEndAtNewDay(Format format, std::function<void()> onNewDay) {
    const DateTime tomorrow = ServerTimeComponent::GetServerDate() + std::chrono::days(1);
    // The new end is set before onNewDay runs, and false keeps the node visible for the following
    // day.
    const auto goOn = [this, format, onNewDay] {
        SetEndAtNewDay(format, onNewDay);
        if (onNewDay) onNewDay();
        return false;
    };
    SetEndAt(DateTimeUtility::TotalSecondsLong(tomorrow) * 1000, goOn, format);
}

double TimerWrapper::Left() const {
    return endAtTs_ ? static_cast<double>(*endAtTs_) / 1000 - ServerTimeComponent::GetServerTimeTotalSeconds() : 0;
}

void TimerWrapper::OnUpdate(engine::FrameTime frame) {
    sinceRefresh_ += frame.real;
    if (sinceRefresh_ < 1) return;
    sinceRefresh_ = 0;
    Refresh();
}

void TimerWrapper::Refresh() {
    const double left = Left();
    if (left > 0) {
        const auto seconds = static_cast<std::int64_t>(left);
        Labels().back()->SetValue(format_ == DaysAndHours ? DateTimeUtility::doFormatDateStr(seconds)
                                                          : DateTimeUtility::doFormatDateSecondStr(seconds));
        return;
    }
    // A copy, because SetEndAt inside the check replaces checkCanHide_ while it is still running.
    const auto check = checkCanHide_;  // it may set another end
    bool mayHide = true;
    if (endAtTs_ && check) PlayerWork::GoOn([&] { mayHide = check(); });  // nobody has tapped for it
    // Left() is asked again, since the check may say yes and yet have set a later end.
    if (mayHide && Left() <= 0) GetNode().SetActive(false);
}

std::vector<engine::Label*> TimerWrapper::Labels() const {
    auto labels = GetNode().GetAllInChildren<engine::Label>(true);
    // Adding a label where there is none keeps back() valid for the callers.
    if (labels.empty()) labels.push_back(&GetNode().Add<engine::Label>());
    return labels;
}

}  // namespace kelvrax
