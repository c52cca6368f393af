// A scroll view that a finger can't move: only the wheel and the code do. What a drag on it means is its owner's
// affair.
//   <clickScroll id="pages" wh="900 400"> … </clickScroll>
#pragma once

#include "engine/ui/ScrollView.h"

namespace kelvrax {

class ClickableScrollRect final : public engine::ScrollView {
public:
    std::function<void()> onSubmit;  // once, at the end of each drag

    void OnBeginDrag(const engine::PointerEvent&) override {}
    void OnDrag(const engine::PointerEvent&) override {}
    void OnEndDrag(const engine::PointerEvent&) override {
        if (const auto submit = onSubmit) submit();
    }
};

}  // namespace kelvrax
