/*
 * Draws an artifact's skills and plays the flash when one has grown. ShowArtifactSkills deals the
 * skills out to the view's two lists, one to each, and every item turns its skill into a badge, a
 * title and a text through Refresh. ShowArtifactSkillGrowth then works on the items already in
 * those lists, so the lists have to be filled before it is called.
 */
#include "heroes/artifacts/ArtifactSkillEffectItem.h"

#include "data/tables/rows/SlimeRows.h"
#include "heroes/equipment/EquipSkillInfo.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

using engine::Tween;

constexpr const char* Places[] = {"skillEffectItem1", "skillEffectItem2"};

}  // namespace

REGISTER_ITEM(BreakthroughSkillItem);
REGISTER_ITEM(ArtifactSkillEffectItem);

void BreakthroughSkillItem::OnShow() {
    const ArtifactSkillBadge& badge = Data();
    const bool isResult = badge.kind == ArtifactSkillBadge::Result, locked = badge.level == 0;
    ShowItem(badge.iconItem, iconParent);
    iconParent.SetGrey(locked ? 1.0f : 0.0f);
    bg1.SetActive(!badge.isSecond);
    bg2.SetActive(badge.isSecond);
    newNode.SetActive(isResult && badge.level == 1);
    upNode.SetActive(isResult && badge.level > 1);
    // A result shows its number only above level 1, where upNode stands beside it; at level 1
    // newNode says enough. A plain badge shows its number from level 1 on, and a locked one shows
    // the unlocking level instead.
    numNode.SetActive(isResult ? badge.level > 1 : !locked);
    numText.SetText(std::to_string(badge.level));
    lockNode.SetActive(locked);
    levelNode.SetActive(locked);
    levelText.SetText("Lv." + std::to_string(badge.unlockLevel));
}

void ArtifactSkillEffectItem::OnShow() {
    skillIconAnim.SetActive(false);
    skillItemAnim.SetActive(false);
    Refresh(Data());
}

void ArtifactSkillEffectItem::Refresh(const ArtifactSkillAttributeVo& skill) {
    // The skill doesn't know its place, so the item asks the name of the list it sits in. Renaming
    // that node in the layout would change the ground.
    const bool isSecond = GetNode().Parent()->Name() == Places[1];
    // An unlocked skill counts as level 1 at least, because level 0 would draw the badge as
    // locked.
    iconNode.Show(std::vector{ArtifactSkillBadge{.iconItem = skill.Skill->SkillIconId,
                                                 .level = skill.IsUnlock ? std::max(skill.SkillLevel, 1) : 0,
                                                 .unlockLevel = skill.ArtifactLevel,
                                                 .isSecond = isSecond}});
    title.SetTerm("Game/" + skill.Skill->SkillName);
    describe.SetText(EquipSkillInfo::ReplaceSetVariable(Texts::Get("Game/" + skill.Skill->SkillDesc), skill.Variable));
    Markup::SetOn(GetNode(), skill.IsUnlock);
}

void ArtifactSkillEffectItem::PlayGrowth(const ArtifactSkillAttributeVo& skill) {
    const bool isNew = skill.SkillLevel == 1;
    PlaySound(isNew ? EnumSound::tf_newfeature : EnumSound::tf_unlockslimequality);
    const float seconds = isNew ? 0.8f : 0.2f;
    skillIconAnim.SetActive(true);
    skillIconAnim.SetAlpha(1);
    skillIconAnim.SetScale(0.4f);
    Tweens().Register(Tween::Scale(skillIconAnim, 1.4f, seconds));
    // The old state stays visible until the icon's flash has grown, and is replaced under it. The
    // skill is captured by value because the caller's reference may be gone by then.
    DoDelay(seconds, [this, skill] {
        Refresh(skill);
        Tweens().Register(Tween::Fade(skillIconAnim, 0, 0.3f));
        skillItemAnim.SetActive(true);
        skillItemAnim.SetAlpha(0.8f);
        Tweens().Register(Tween::Fade(skillItemAnim, 0, 0.4f));
    });
}

void ShowArtifactSkills(View& view, const std::vector<ArtifactSkillAttributeVo>& skills) {
    // Each list gets at most one skill: with a single skill, the second list is shown an empty
    // range and so is cleared.
    for (std::size_t i = 0; i < std::size(Places); ++i)
        if (auto* place = view.Find<List<ArtifactSkillAttributeVo>>(Places[i]))
            place->Show(skills | std::views::drop(i) | std::views::take(1));
}

void ShowArtifactSkillGrowth(View& view, const std::vector<ArtifactSkillAttributeVo>& skills) {
    // The smaller of both sizes keeps skills[i] in range. Locked skills are passed over, as they
    // have no growth to show. The cast relies on these lists holding ArtifactSkillEffectItem
    // views.
    for (std::size_t i = 0; i < std::min(std::size(Places), skills.size()); ++i)
        if (auto* place = view.Find<List<ArtifactSkillAttributeVo>>(Places[i]); place && skills[i].IsUnlock)
            for (View* item : place->Views()) static_cast<ArtifactSkillEffectItem*>(item)->PlayGrowth(skills[i]);
}

}  // namespace kelvrax
