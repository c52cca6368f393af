// A line of what explains a world's rules
#include "battle/worldeffects/WorldEffectRow.h"
#include "ui/ItemView.h"

namespace kelvrax {
namespace {

class WorldEffectRowItem final : public ItemView<WorldEffectRow> {
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, txtDesc);
    UI_NODE(Label, txtNum);
    void OnShow() override {
        Markup::Set(imgIcon, "src", Data().icon);
        txtDesc.SetTerm(Data().term, Data().values);
        txtNum.SetText(Data().Label());
    }
};
REGISTER_ITEM(WorldEffectRowItem, "WorldEffectRow");

}  // namespace
}  // namespace kelvrax
