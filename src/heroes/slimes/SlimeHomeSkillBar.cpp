/*
 * Fills a row with a slime's skills, the ordinary ones first and the passive ones after them, and
 * shows a window of it at a time. Each item carries the whole list of skills and its own index, so
 * a tap can hand the same data to the detail form. OnShow builds the items before Turn decides
 * which of them are seen, and a change of this slime makes them refresh in place, without moving
 * the window.
 */
#include "heroes/slimes/SlimeHomeSkillBar.h"

#include "data/tables/heroes/DataTower.h"
#include "data/tables/heroes/SlimeLevelControl.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

constexpr int PageSize = 4;

}  // namespace

REGISTER_ITEM(SlimeHomeSkillItem);
REGISTER_ITEM(SlimeHomeSkillBar);

// On a new server the stars decide, with 1 as the least. Elsewhere a slime at level 3 whose skill
// unlocks at 10 gives 10, so a locked skill shows the numbers it will start with.
int SlimeSkillDetailData::Level() const {
    const TowerDataDto now = slime.Now();
    if (SlimeLevelControl::IsNewServer())
        return std::max(1, SlimeLevelControl::GetSkillInfo(Skill().Id, now.Stars()).level);
    return std::max(now.CurrentLevel, Skill().SkillUnlockLevel);
}

void SlimeHomeSkillItem::OnInit() {
    ClickOnce(skillBtn, [this] {
        OpenUIForm(SlimeLevelControl::IsNewServer() ? EnumUIForm::SlimeSkillDetailV2 : EnumUIForm::SlimeSkillDetail,
                   Data());
    });
}

void SlimeHomeSkillItem::Refresh() {
    const DRSettingSkill& skill = Data().Skill();
    const bool unlocked = Data().IsUnlocked(), reached = unlocked && Data().slime.Now().Unlock;
    const bool byStars = SlimeLevelControl::IsNewServer(), isReaction = skill.SkillFrom == "ElementalReaction";
    Markup::Set(skillParent, "src", "skill." + std::to_string(skill.Id));
    lockSkill.SetActive(!reached || Data().slime.isOnlyShow);

    // Stars tell what is still missing: a locked skill that opens at star 3 shows three, a reached
    // one none.
    const int needed = !reached && (byStars || isReaction) ? skill.SkillUnlockStarLevel : 0;
    const int shown = isReaction && reached ? 1 : needed;  // a reaction has no level, but keeps the mark of a star
    stars.Show(std::views::iota(0, shown));
    starBg.SetActive(shown > 0);
    skillLevelBg.SetActive(byStars && reached && !isReaction);
    skillLevelText.SetText("Lv." + std::to_string(Data().Level()));
    levelBg.SetActive(!byStars && !reached && !isReaction);
    levelText.SetText("Lv." + std::to_string(skill.SkillUnlockLevel));
}

void SlimeHomeSkillBar::OnInit() {
    Click(previous, [this] { Turn(-1); });
    Click(next, [this] { Turn(1); });
}

void SlimeHomeSkillBar::OnShow() {
    const DataTower& towers = GetData<DataTower>();
    SlimeSkillDetailData skill{Data(), towers.GetSettingSkillData(Data().slime.TowerId)};
    std::ranges::copy(towers.GetSettingPassiveSkillData(Data().slime.TowerId), std::back_inserter(skill.skills));
    slimeHomeSkillItems.Clear();
    for (; skill.index < static_cast<int>(skill.skills.size()); ++skill.index) slimeHomeSkillItems.Add(skill);
    first_ = 0;
    Turn(0);
    On<TowerChangedEventArgs>([this](const TowerChangedEventArgs& changed) {
        if (changed.TowerId != Data().slime.TowerId) return;
        for (View* item : slimeHomeSkillItems.Views()) static_cast<SlimeHomeSkillItem*>(item)->Refresh();
    });
}

// Moves by single places, not whole pages. Only the hidden arrows keep first_ in range: with 6
// skills, next goes away at 2. Turn(0) just applies the window.
void SlimeHomeSkillBar::Turn(int places) {
    first_ += places;
    const std::vector<View*> skills = slimeHomeSkillItems.Views();
    const int count = static_cast<int>(skills.size());
    for (int i = 0; i < count; ++i)
        skills[static_cast<std::size_t>(i)]->GetNode().SetActive(first_ <= i && i < first_ + PageSize);
    previous.GetNode().SetActive(first_ > 0);
    next.GetNode().SetActive(first_ + PageSize < count);
}

}  // namespace kelvrax
