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

void AddExits(const UIForm& form, std::vector<Button*>& exits) {
    for (Button* button : form.GetNode().GetAllInChildren<Button>(true))
        if (button->IsExit()) exits.push_back(button);
}

// Of a window also those that it shows later. A scene has several forms, and what lies over them may be closed.
std::vector<Button*> FindExits() {
    std::vector<Button*> exits;
    if (const UIForm* top = TopWindow()) {
        AddExits(*top, exits);
        return exits;
    }
    for (const UIForm* form : UIForms::All())
        if (form->Row().group == "main") AddExits(*form, exits);
    std::erase_if(exits, [](const Button* button) { return !button->GetNode().ActiveInTree(); });
    return exits;
}

}  // namespace

const UIForm* TopWindow() {
    const UIForm* top = nullptr;
    for (const UIForm* form : UIForms::All()) {
        const std::string& group = form->Row().group;
        const bool isWindow = group != "main" && group != "bar" && group != "tip";
        if (isWindow && (!top || form->Depth() > top->Depth()) && CanBeTouched(*form)) top = form;
    }
    return top;
}

bool TapClose() {
    std::vector<Button*> exits = FindExits();
    // The smallest one is the cross.
    std::ranges::stable_sort(exits, {}, [](const Button* button) { return button->GetNode().Size().x; });
    const auto exit =
        std::ranges::find_if(exits, [](const Button* one) { return one->GetNode().ActiveInTree() && IsReached(*one); });
    if (exit != exits.end()) (*exit)->Click();
    return !exits.empty();
}

}  // namespace kelvrax::engine
