// Beside a scroll view: lets it follow the mouse. Where the pointer is in the view's rectangle, from side to side, is
// where the view is scrolled to.
#pragma once

#include "engine/device/Input.h"
#include "engine/ui/ScrollView.h"

namespace kelvrax {

class MouseScroll final : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    bool m_OverrideScrolling = false;  // else it does nothing
    bool clampScroll = true;
    float scrollXBuffer = 0, scrollYBuffer = 0;  // shares at each side where it is at the end already

    void OnUpdate(engine::FrameTime) override {
        auto* scroll = GetNode().Get<engine::ScrollView>();
        if (!m_OverrideScrolling || !scroll) return;
        const engine::Vec2 pointer = scroll->ToLocal(engine::Input::Cursor());
        const engine::Rect area = GetNode().LocalRect();
        if (!area.Contains(pointer)) return;
        scroll->SetPosition(
            {Share((pointer.x - area.x) / area.w, scrollXBuffer), Share((pointer.y - area.y) / area.h, scrollYBuffer)});
    }

private:
    float Share(float place, float buffer) const {
        const float share = (place - buffer) / (1 - 2 * buffer);
        return clampScroll ? std::clamp(share, 0.0f, 1.0f) : share;
    }
};

}  // namespace kelvrax
