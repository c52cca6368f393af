/*
 * Recomputes one shared Shape when the screen size really changes; the other methods, here and in
 * the header, only read it.
 */
#include "framework/AdapterComponent.h"

#include "engine/app/Events.h"

namespace kelvrax {

AdapterComponent::Shape AdapterComponent::shape_;

void AdapterComponent::Update(int width, int height) {
    const bool minimised = width <= 0 || height <= 0;
    if (minimised || (width == shape_.width && height == shape_.height)) return;
    const bool first = shape_.width == 0;
    // Resets match and the frame flags too, so a screen that turns narrow again gets match 0.
    shape_ = {width, height};
    shape_.actual = static_cast<float>(width) / static_cast<float>(height);
    shape_.used = std::min(shape_.actual, MaxDeviceAspect);
    shape_.blackFrame = shape_.actual >= MaxDeviceAspect;
    shape_.bestFrame = shape_.actual >= BestDeviceAspect;
    // An aspect of 0.75 gives 0.17 / 0.269, about 0.63.
    if (shape_.blackFrame) shape_.match = GetAspectDifference() / (shape_.actual - DesignAspect());
    if (!first) Fire(ScreenResolutionChangeEventArgs{});
}

float AdapterComponent::GetOrthographicSize() {
    return shape_.blackFrame ? shape_.actual + 9.615385f - DesignAspect() : 11.25f / shape_.used / 2;
}

float AdapterComponent::GetRateResult(float value) {
    // RateNum uses the capped aspect, so all framed screens move by the same 7 * 0.356 - 2, about
    // 0.49.
    return shape_.blackFrame && RateNum() > 0 ? value - 7 * RateNum() + 2 : value;
}

}  // namespace kelvrax
