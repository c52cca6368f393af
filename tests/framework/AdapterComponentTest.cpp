/*
 * Feeds screen sizes to the static AdapterComponent and checks the layout values that it derives
 * from each. The component keeps the last size between calls, so the test starts from a known size
 * and puts it back at the end.
 */
#include "framework/AdapterComponent.h"

#include <doctest/doctest.h>

#include "engine/app/Events.h"

using namespace kelvrax;

TEST_CASE("screens of all shapes show the whole width of the battle, wide ones with frames and moved positions") {
    // 5799 and 5800 lie on both sides of the limit at 0.58, where the black frame begins. A wider
    // screen is still laid out as 0.58: 1536 / 2048 is 0.75, and 0.58 / 0.75 gives the 0.773333 of
    // its width that is used.
    const struct {
        int width, height;
        bool blackFrame, bestFrame;
        float used, match, shareOfWidth, size, movedBy;
    } cases[] = {
        {1080, 2340, false, false, 0.461538f, 0, 1, 12.1875f, 0},
        {5799, 10000, false, true, 0.5799f, 0, 1, 9.69995f, 0},
        {5800, 10000, true, true, 0.58f, 0, 1, 9.714616f, -0.491034f},
        {1536, 2048, true, true, 0.58f, 0.631429f, 0.773333f, 9.884616f, -0.491034f},
    };
    int changes = 0;
    const auto subscription =
        engine::Events::Subscribe<ScreenResolutionChangeEventArgs>([&](const auto&) { ++changes; });
    AdapterComponent::Update(1125, 2340);
    for (const auto& c : cases) {
        CAPTURE(c.width);
        AdapterComponent::Update(c.width, c.height);
        CHECK(AdapterComponent::IsShowBlackFrame() == c.blackFrame);
        CHECK(AdapterComponent::IsBestFrame() == c.bestFrame);
        CHECK(AdapterComponent::FinalDeviceAspect() == doctest::Approx(c.used));
        CHECK(AdapterComponent::CanvasScalerMatch() == doctest::Approx(c.match));
        CHECK(AdapterComponent::ScaleWidth() == doctest::Approx(c.shareOfWidth));
        CHECK(AdapterComponent::GetOrthographicSize() == doctest::Approx(c.size));
        CHECK(AdapterComponent::GetEntitPostion({1, 3, 5}).y == doctest::Approx(3 + c.movedBy));
    }
    // The same size as in the last case, so it must not count as a fifth change.
    AdapterComponent::Update(1536, 2048);
    engine::Events::Dispatch();
    CHECK(changes == 4);
    // Later tests find the usual screen again.
    AdapterComponent::Update(1125, 2340);
}
