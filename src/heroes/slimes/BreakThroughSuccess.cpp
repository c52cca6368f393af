// A slime has broken through: up to which level it grows now, and what it will gain on the way.
#include "data/tables/heroes/AdditionalAttributeDto.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/SoundExtension.h"
#include "ui/items/SlimePicture.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

// Fills itself once in OnOpen from what the caller passed in, levels and gains included, and works
// out neither of them. The rows of abilityList are drawn by NewAbility below.
class BreakThroughSuccess final : public Form<BreakThroughSuccessOpenParam> {
    UI_NODE(Button, btnClose);
    UI_NODE(Node, slime);
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtOldLevel);
    UI_NODE(Label, txtNewLevel);
    UI_NODE(List<AdditionalAttributeDto>, abilityList);

    void OnInit() override {
        Click(btnClose, [this] { Close(); });
    }
    void OnOpen() override {
        Markup::Set(slime, "src", PictureOfSlime(Param().SlimeId));
        txtName.SetTerm("Slime/" + Param().SlimeName);
        txtOldLevel.SetText(std::to_string(Param().OldLevel));
        txtNewLevel.SetText(std::to_string(Param().NewLevel));
        abilityList.Show(Param().NewAbility);
        PlaySound(EnumSound::tf_getreward);
        // Comes after all texts and rows are set, so that each part is complete when it appears.
        // The close button stands last in the steps, behind the title and the gains.
        RevealInSteps(*this, {{1, "title1"}, {8, "abilityList"}, {20, "btnClose"}});
    }
};
REGISTER_FORM(BreakThroughSuccess);

class NewAbility final : public ItemView<AdditionalAttributeDto> {
    UI_NODE(Label, txtAbility);
    // The record holds just the end of the text's key: a Describe of "X" looks up "Entry/X".
    void OnShow() override { txtAbility.SetTerm("Entry/" + Data().Describe); }
};
REGISTER_ITEM(NewAbility);

}  // namespace
}  // namespace kelvrax
