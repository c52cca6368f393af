#include "engine/app/TapClose.h"

#include <algorithm>
#include <array>

#include "engine/app/UIForm.h"
#include "engine/ui/Pointer.h"

namespace kelvrax::engine {
namespace {

// Its middle may be covered, as that of the screen around a window is.
bool IsReached(const Button& button) {
    const Node& node = button.GetNode();
    const Rect area = node.LocalRect();
    const Pointer pointer(*node.Tree());
    return std::ranges::any_of(
        std::array{area.Center(), Vec2{area.x + 1, area.y + 1}, Vec2{area.x + 1, area.Top() - 1}},
        [&](Vec2 place) { return pointer.TargetUnder(node.WorldMatrix() * place) == &button; });
}

// Gems that fly to their counter lie above all windows.
bool CanBeTouched(const UIForm& form) {
    return !form.GetNode().GetAllInChildren<PointerTarget>(true).empty();
}

const UIForm* TopWindow() {
    const UIForm* top = nullptr;
    for (const UIForm* form : UIForms::All()) {
        const std::string& group = form->Row().group;
        const bool isWindow = group != "main" && group != "bar" && group != "tip";
        if (isWindow && (!top || form->Depth() > top->Depth()) && CanBeTouched(*form)) top = form;
    }
    return top;
}

}  // namespace

bool TapClose() {
    const UIForm* top = TopWindow();
    if (!top) return false;
    std::vector<Button*> buttons = top->GetNode().GetAllInChildren<Button>(true);
    std::erase_if(buttons, [](const Button* button) { return !button->IsExit(); });
    const bool hasCross = !buttons.empty();
    std::erase_if(buttons, [](const Button* button) { return !button->GetNode().ActiveInTree(); });
    // The smallest one is the cross.
    std::ranges::stable_sort(buttons, {}, [](const Button* button) { return button->GetNode().Size().x; });
    const auto button = std::ranges::find_if(buttons, [](const Button* one) { return IsReached(*one); });
    if (button != buttons.end()) (*button)->Click();
    return hasCross;
}

}  // namespace kelvrax::engine
