/*
 * Builds a folding list from the order of its child nodes: the last child holds the choices, and
 * the one before it is a button that folds them away. Show makes one choice for each text, and a
 * tap on a row folds the list and passes the index to onChosen. OnInit must run before Show,
 * because it sets list_.
 */
#include "ui/items/DropDown.h"

#include "engine/ui/ScrollView.h"

namespace kelvrax {
namespace {

class Choice final : public ItemView<DropDownChoice> {
    UI_NODE(Label, txtName);

    void OnInit() override {
        Click(Bind<Button>("btnChoice"), [this] { Data().choose(); });
    }
    void OnShow() override {
        txtName.SetPlain(Data().text);
        Markup::SetOn(Bind<Node>("btnChoice"), Data().chosen);
    }
};
REGISTER_ITEM(Choice);

}  // namespace

void DropDown::OnInit() {
    Node& unfolded = GetNode().Child(GetNode().ChildCount() - 1);
    const auto* scroll = unfolded.GetInChildren<engine::ScrollView>(true);  // of a long one
    // In a scroll view the rows belong in its first child, so the List goes there and not on the
    // outer node.
    list_ = &(scroll ? scroll->GetNode().Child(0) : unfolded).GetOrAdd<List<DropDownChoice>>();
    Click(*GetNode().Get<Button>(), [this] { Markup::SetOn(GetNode(), !Markup::IsOn(GetNode())); });
    const Node& beside = GetNode().Child(GetNode().ChildCount() - 2);
    Click(*beside.Get<Button>(), [this] { Markup::SetOn(GetNode(), false); });
}

void DropDown::Show(const std::vector<std::string>& texts, int chosen) {
    std::vector<DropDownChoice> choices;
    for (int which = 0; which < static_cast<int>(texts.size()); ++which)
        choices.push_back(
            {.text = texts[static_cast<std::size_t>(which)], .chosen = which == chosen, .choose = [this, which] {
                 Markup::SetOn(GetNode(), false);
                 if (onChosen) onChosen(which);
             }});
    list_->Show(choices);
    Label* title = GetNode().GetInChildren<Label>(true);
    // Title and mark follow this call, not the tap, so they change with the next Show. Unless
    // texts is empty, chosen must be a valid index, or at throws.
    title->SetPlain(texts.empty() ? "" : texts.at(static_cast<std::size_t>(chosen)));
}

}  // namespace kelvrax
