#include "engine/app/UIForm.h"

#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Layout.h"

namespace kelvrax::engine {
namespace {

struct Known {
    Markup::Form row;
    const ViewType* type;  // forms without a class of their own open and close all the same
};

// In steps of one form. Pages, windows and pop-ups share a depth: the one opened last lies on top.
const std::map<std::string, int> depths{{"main", 0}, {"bar", 8},   {"page", 10}, {"window", 10},
                                        {"Pop", 10}, {"tip", 130}, {"top", 160}};

std::vector<UIForm*> open;
UIForms::Observer observer;

int DepthOf(const UIForm& form) {
    const auto depth = depths.find(form.Row().group);
    return depth == depths.end() ? 0 : depth->second;
}

const Known* Find(int id) {
    static std::unordered_map<int, Known> known;
    if (const auto found = known.find(id); found != known.end()) return &found->second;
    const auto& rows = Markup::Game().Forms();
    const auto row = std::ranges::find(rows, id, &Markup::Form::id);
    if (row == rows.end() || id == 0) return nullptr;
    const ViewType* type = Markup::Game().TypeOf(row->name);
    return &known.emplace(id, Known{*row, type ? type : &ViewType::Of<UIForm>()}).first->second;
}

// The parts of a form that don't fill the screen: its window, without what darkens the rest.
void FindWindows(Node& node, std::vector<std::pair<Ref<Node>, Vec3>>& found) {
    for (std::size_t i = 0; i < node.ChildCount(); ++i) {
        Node& child = node.Child(i);
        const auto* layout = child.Get<Layout>();
        if (layout && layout->GetRules().across == 'f' && layout->GetRules().down == 'f')
            FindWindows(child, found);
        else
            found.emplace_back(child, child.Scale());
    }
}

}  // namespace

void UIForm::OnShow() {
    if (!std::exchange(bound_, true)) {
        BindCloseButtons();
        if (Row().group != "main" && Row().group != "page") FindWindows(GetNode(), windows_);
    }
    open.push_back(this);
    UIForms::Arrange();
    Arrive();
    if (observer.opened) observer.opened(*this);
    OnOpen();
}

void UIForm::Close(std::string_view how) {
    if (Shown() && observer.closed) observer.closed(*this, how);
    Hide();
}

void UIForms::Observe(Observer by) {
    observer = by;
}

// Windows come in a little smaller and swing up to their size, whatever the game's speed.
void UIForm::Arrive() {
    constexpr float From = 0.9f, Seconds = 0.18f;
    for (const auto& [window, scale] : windows_) {
        if (!window) continue;
        window->SetScale(scale * From);
        Tween::Scale(*window, scale, Seconds).SetEase(Ease::OutBack).SetRealTime();
    }
}

void UIForm::OnHide() {
    std::erase(open, this);
    UIForms::Arrange();
    OnClose();
}

// Those that the class has given another meaning keep it.
void UIForm::BindCloseButtons() {
    for (Button* button : GetNode().GetAllInChildren<Button>(true))
        if (!button->HasClicks() && button->IsExit()) Click(*button, [this] { OnCloseClick(); });
}

const std::vector<UIForm*>& UIForms::All() {
    return open;
}

UIForm* UIForms::Get(int id) {
    const auto found =
        std::find_if(open.rbegin(), open.rend(), [id](const UIForm* form) { return form->Row().id == id; });
    return found == open.rend() ? nullptr : *found;
}

UIForm* UIForms::Open(int id, UserData data) {
    const Known* known = Find(id);
    if (!known) {
        Log::Error("Can not load UI form '{}' from data table.", id);
        return nullptr;
    }
    if (!known->row.multi && Get(id)) return nullptr;
    UIForm::opening_ = &known->row;
    Stage& stage = Stage::Forms();
    return static_cast<UIForm*>(
        stage.Show({"form/" + known->row.name, "Form"}, *known->type, stage.Root(), std::move(data)));
}

void UIForms::CloseAll() {
    while (!open.empty()) open.back()->Close("");
}

// Each form lies above those opened before it at its depth; one that pauses what it covers stops those.
void UIForms::Arrange() {
    std::map<int, int> count;
    for (UIForm* form : open) {
        const int depth = DepthOf(*form);
        form->GetNode().SetOrder((depth + count[depth]++) * DepthFactor);
    }
    std::map<int, bool> covered;
    for (auto form = open.rbegin(); form != open.rend(); ++form) {
        const int depth = DepthOf(**form);
        (*form)->SetEnabled(!covered[depth]);
        covered[depth] |= (*form)->Row().pause;
    }
}

}  // namespace kelvrax::engine
