/*
 * Shows one talent's name, picture, effect, level and top level from the MemberTalentDto that the
 * form is opened with.
 */
#include "data/player/talents/TalentDtos.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

// What one talent does, and how far it can be raised.
class TalentDetailUI final : public Form<MemberTalentDto> {
    UI_NODE(Label, talentName);
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, talentEffect);
    UI_NODE(Label, talentDetail);
    UI_NODE(Label, CurrentLevel);
    UI_NODE(Label, MaxLevel);
    UI_NODE(Node, Levels);

    void OnOpen() override {
        const DRTalents& talent = *Param().Talent;
        talentName.SetTerm("Talent/" + talent.TalentName);
        Markup::Set(imgIcon, "src", "talent." + std::to_string(talent.Id));
        talentEffect.SetTerm("Talent/" + talent.Effect);
        // Not every talent has a detail text. Without one the label is hidden, and no term is
        // built from the bare prefix.
        talentDetail.GetNode().SetActive(!talent.Detail.empty());
        if (!talent.Detail.empty()) talentDetail.SetTerm("Talent/" + talent.Detail);
        CurrentLevel.SetText(std::to_string(Param().talentLv));
        // Championship talents have a top level of their own, so the flag in the parameter decides
        // which is shown.
        MaxLevel.SetText(std::to_string(Param().championship ? talent.ChampionMaxLv() : talent.MaxLv()));
        Levels.SetActive(talent.ShowType == 0);  // others can't be bought
    }
};
REGISTER_FORM(TalentDetailUI);

}  // namespace
}  // namespace kelvrax
