#include "engine/app/UIForm.h"

#include "engine/app/Stage.h"
#include "engine/base/Log.h"

namespace kelvrax::engine {
namespace {

std::function<const FormRow*(int)> table;
std::map<std::string, int> groups;  // their depths
std::map<std::string, const FormRow*> rows;  // of what has been opened, by layout
std::vector<UIForm*> open;

}  // namespace

const FormRow& UIForm::Row() const { return *rows.at(Asset()); }

void UIForm::OnShow() {
    open.push_back(this);
    UIForms::Arrange();
    OnOpen();
}

void UIForm::OnHide() {
    std::erase(open, this);
    UIForms::Arrange();
    OnClose();
}

void UIForms::SetTable(std::function<const FormRow*(int)> formTable) { table = std::move(formTable); }
void UIForms::AddUIGroup(const std::string& name, int depth) { groups[name] = depth; }
const std::vector<UIForm*>& UIForms::All() { return open; }

UIForm* UIForms::Get(int id) {
    const auto found = std::find_if(open.rbegin(), open.rend(), [id](const UIForm* form) { return form->Row().id == id; });
    return found == open.rend() ? nullptr : *found;
}

UIForm* UIForms::Open(int id, UserData data) {
    const FormRow* row = table ? table(id) : nullptr;
    if (!row) {
        Log::Error("Can not load UI form '{}' from data table.", id);
        return nullptr;
    }
    if (!row->allowMultiInstance && Get(id)) return nullptr;
    const std::string asset = "form/" + row->name;
    rows[asset] = row;
    Stage& stage = Stage::Forms();
    return static_cast<UIForm*>(stage.Show({asset, row->group}, *row->type, stage.Root(), std::move(data)));
}

void UIForms::CloseAll() {
    while (!open.empty()) open.back()->Close();
}

// Each form lies above those opened before it at its depth; a form that pauses what it covers stops those.
void UIForms::Arrange() {
    std::map<int, int> count;
    for (UIForm* form : open) {
        const int depth = groups[form->Row().group];
        form->GetNode().SetOrder((depth + count[depth]++) * DepthFactor);
    }
    std::map<int, bool> covered;
    for (auto form = open.rbegin(); form != open.rend(); ++form) {
        const int depth = groups[(*form)->Row().group];
        (*form)->SetEnabled(!covered[depth]);
        covered[depth] |= (*form)->Row().pauseCoveredUIForm;
    }
}

}  // namespace kelvrax::engine
