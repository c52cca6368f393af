// Fits the tall design screen to the device's: what the camera sees, how the forms scale, where fighters stand.
// Screens wider than the widest allowed shape get frames at both sides, and positions in a battle move down a little.
#pragma once

#include "engine/base/Geometry.h"

namespace kelvrax {

struct ScreenResolutionChangeEventArgs {};

class AdapterComponent {
public:
    static void Update(int width, int height);  // of the screen, once a frame; a new size fires the event

    static bool IsShowBlackFrame() { return shape_.blackFrame; }
    static bool IsBestFrame() { return shape_.bestFrame; }  // at least as wide as the shape that suits the game best
    static float DesignAspect() { return DesignWidth / DesignHeight; }  // all aspects: width / height
    static float ActualDeviceAspect() { return shape_.actual; }
    static float FinalDeviceAspect() { return shape_.used; }
    static float CanvasScalerMatch() { return shape_.match; }  // 0: forms scale with the width, 1: with the height
    static float ScaleWidth() {                                // the share of the screen's width that shows the game
        return shape_.used / shape_.actual;
    }
    static float RateNum() { return 1 / DesignAspect() - 1 / shape_.used; }
    static float RateNum4Other() { return 1 / DesignAspect() - 1 / shape_.actual; }
    static float WorldHeight() { return 2 * GetOrthographicSize(); }
    static float WorldWidth() { return shape_.actual * WorldHeight(); }

    static float GetOrthographicSize();  // half the visible height of the world
    static float GetCanvasScaler() { return shape_.blackFrame ? shape_.match : 1; }
    static float GetTopValue(float value) { return shape_.blackFrame ? value : value * DesignAspect() / shape_.used; }
    static float GetRateResult(float value);  // a height in a battle, moved to fit the screen
    static engine::Vec3 GetEntitPostion(engine::Vec3 position) {
        return {position.x, GetRateResult(position.y), position.z};
    }
    static float GetAspectDifference() { return shape_.actual - MaxDeviceAspect; }

private:
    static constexpr float DesignWidth = 1125;
    static constexpr float DesignHeight = 2340;
    static constexpr float MaxDeviceAspect = 0.58f;
    static constexpr float BestDeviceAspect = 0.55f;

    struct Shape {
        int width = 0, height = 0;
        float actual = DesignWidth / DesignHeight;
        float used = actual;
        float match = 0;
        bool blackFrame = false;
        bool bestFrame = false;
    };
    static Shape shape_;
};

}  // namespace kelvrax
