// One skill of a slime, and its neighbours by the arrows. Where stars make skills grow, also what each of them
// changes about it.
#include "data/player/equipment/EquipSets.h"
#include "data/tables/heroes/SlimeLevelControl.h"
#include "heroes/slimes/SkillText.h"
#include "heroes/slimes/SlimeHomeSkillBar.h"
#include "heroes/slimes/StarText.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/items/SlimeHomeStarItem.h"

namespace kelvrax {
namespace {

// One line of the growth list. The text is either what is new at that star or the whole
// description at that level.
struct SkillGrowth {
    int level = 0, star = 0;
    std::string text;
    bool reached = false;
};

class SkillGrowthItem final : public ItemView<SkillGrowth> {
    UI_NODE(Node, levelBg);
    UI_NODE(Label, levelText);
    UI_NODE(Label, descText);
    UI_NODE(SlimeHomeStarItem, starItem);
    void OnShow() override {
        Markup::Set(levelBg, "src", Data().reached ? "btn.violet" : "btn.grey");
        levelText.SetText("Lv." + std::to_string(Data().level));
        descText.SetText(Data().text);
        starItem.InitUI(Data().star);
    }
};
REGISTER_ITEM(SkillGrowthItem);

// The form works on its own copy of the data it was opened with, so the arrows move the index
// there and leave the parameter as it was.
class SlimeSkillDetail final : public Form<SlimeSkillDetailData> {
    UI_NODE(Node, card);  // on: lower, its top stays where it is
    UI_NODE(Label, skillNameText);
    UI_NODE(Label, skillTypeText);
    UI_NODE(Label, skillDescText);
    UI_NODE(Label, skillLockHitTmp);
    UI_NODE(Label, skillUnlockText);
    UI_NODE(Node, skillShowNode);
    UI_NODE(Node, unlockNode);
    UI_NODE(Button, btnLeft);
    UI_NODE(Button, btnRight);

    void OnInit() override {
        Click(btnLeft, [this] { Turn(-1); });
        Click(btnRight, [this] { Turn(1); });
    }
    void OnOpen() override {
        shown_ = Param();
        Turn(0);
    }
    void Turn(int places);
    void ShowLevels();

    SlimeSkillDetailData shown_;
};
REGISTER_FORM(SlimeSkillDetail);

// Redraws everything for the skill at the new index; Turn(0) draws the first one on opening. The
// index must stay inside the list, which the arrows ensure by hiding at both ends.
void SlimeSkillDetail::Turn(int places) {
    shown_.index += places;
    const DRSettingSkill& skill = shown_.Skill();
    const bool reached = shown_.slime.Now().Unlock && shown_.IsUnlocked();
    skillNameText.SetTerm("Slime/" + skill.SkillName);
    Markup::Set(skillShowNode, "src", "skill." + std::to_string(skill.Id));
    // A slime that is only shown may be another player's, so the reduction from this player's
    // equipment must not count for it.
    const double sooner = shown_.slime.isOnlyShow ? 0 : EquipSets::GetCasterSetCdReduce(Loadout::OfPlayer());
    skillTypeText.SetText(TypeOfSkill(skill, shown_.Level(), sooner));
    skillDescText.SetText(DescribeSkill(skill, shown_.Level()));
    skillDescText.GetNode().SetActive(reached);
    skillLockHitTmp.SetTerm("Slime/" + skill.UnlockSkillDesc);
    skillLockHitTmp.GetNode().SetActive(!reached);
    unlockNode.SetActive(!reached);
    const bool byStars = SlimeLevelControl::IsNewServer() || skill.SkillFrom == "ElementalReaction";
    const int stars = byStars ? skill.SkillUnlockStarLevel : 0;
    // A star need of 0 falls back to the level, such as "Lv.10". Otherwise the number stands
    // before the text, with one key for a single star and another for more.
    skillUnlockText.SetText(stars == 0 ? "Lv." + std::to_string(skill.SkillUnlockLevel)
                                       : std::to_string(stars) + " " +
                                             Texts::Get(stars == 1 ? "Slime/Star to Unlock" : "Slime/Stars to Unlock"));
    btnLeft.GetNode().SetActive(shown_.index > 0);
    btnRight.GetNode().SetActive(shown_.index + 1 < static_cast<int>(shown_.skills.size()));
    ShowLevels();
}

void SlimeSkillDetail::ShowLevels() {
    // A layout may do without this list, and then the description is all that is shown.
    auto* list = Find<List<SkillGrowth>>("skillLevels");
    if (!list) return;
    const DRSettingSkill& skill = shown_.Skill();
    // Level 0 stands for a skill not yet reached, so that the lines from level 1 up are drawn as
    // still to come.
    const int level = shown_.slime.Now().Unlock && shown_.IsUnlocked() ? shown_.Level() : 0;
    std::vector<SkillGrowth> levels;
    std::string before;
    for (const SkillLevelConfig& config : SlimeLevelControl::GetAllSkillLevelConfigs(skill.Id, skill.SkillId)) {
        // The first level comes with the unlocking star and each further one with one star more:
        // for a skill opened at star 2, level 3 falls on star 4.
        const int star = skill.SkillUnlockStarLevel + config.SkillLevel - 1;
        const std::string form = NewFormOf(skill, star), text = DescribeSkill(skill, config.SkillLevel);
        // Stores this description for the next round and compares it with the one before. Levels
        // that read the same as their predecessor are left out, unless the star brings a new form,
        // whose text then takes the place of the description.
        const bool isStronger = std::exchange(before, text) != text;
        if (isStronger || !form.empty())
            levels.push_back({config.SkillLevel, star, form.empty() ? text : form, config.SkillLevel <= level});
    }
    const bool growsNot = levels.size() < 2;
    if (growsNot) levels.clear();  // its one line is what the description says
    // Goes with the emptied list: the card is lowered when there are no growth lines to make room
    // for.
    Markup::SetOn(card, growsNot);
    list->Show(levels);
}

}  // namespace
}  // namespace kelvrax
