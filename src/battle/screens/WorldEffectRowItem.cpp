// A line of what explains a world's rules
#include "battle/worldeffects/WorldEffectRow.h"
#include "engine/text/Texts.h"
#include "ui/ItemView.h"

namespace kelvrax {
namespace {

class WorldEffectIcon final : public ItemView<std::string> {  // a sprite
    void OnShow() override { Markup::Set(GetNode(), "src", Data()); }
};
REGISTER_ITEM(WorldEffectIcon);

class WorldEffectRowItem final : public ItemView<WorldEffectRow> {
    UI_NODE(Node, imgIcon);
    UI_NODE(List<std::string>, smallIcons);
    UI_NODE(Label, txtDesc);
    UI_NODE(Label, txtNum);
    void OnShow() override {
        const std::vector<std::string>& icons = Data().icons;
        const bool single = icons.size() == 1;
        imgIcon.SetActive(single);
        if (single) Markup::Set(imgIcon, "src", icons.front());
        smallIcons.Show(single ? std::vector<std::string>() : icons);
        // Some texts only name what the number beside them is about.
        const bool tellsNumbers = engine::Texts::Get(Data().term).find('{') != std::string::npos;
        txtDesc.SetTerm(Data().term, tellsNumbers ? Data().values : std::vector<std::string>());
        txtNum.SetText(Data().Label());
    }
};
REGISTER_ITEM(WorldEffectRowItem);

}  // namespace
}  // namespace kelvrax
