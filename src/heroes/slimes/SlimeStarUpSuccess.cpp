/*
 * Plays the celebration of a slime's new star: the star lands in its row, at the sixth the yellow
 * ones merge into a red one, and then the gains fade in. OnOpen fills in the texts and skills,
 * Reset brings the animated nodes to their starting state, and only then does the coroutine Play
 * run the timeline, with waits counted in the same frames as the tweens. Play sets canClose_ at
 * its end, and until then taps do nothing. The skill list is looked up by name, as a layout may
 * lack it.
 */
#include "heroes/slimes/SlimeStarUpSuccess.h"

#include "data/tables/heroes/DataTower.h"
#include "data/tables/heroes/SlimeLevelControl.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/Sequence.h"
#include "heroes/slimes/StarText.h"
#include "ui/ItemView.h"
#include "ui/SoundExtension.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

using engine::Tween;

constexpr int OfAColour = 5;  // so many yellow stars, and red ones after them
constexpr float Frame = 1 / 30.0f;

// The place of a star within its colour: 5 stays 5, 6 becomes 1 and 8 becomes 3.
int CountOf(int star) {
    return star > OfAColour ? star - OfAColour : star;
}

// Big stars in a row. The sixth yellow one stands there until all of them merge.
void ShowStars(List<int>& row, int count, bool red) {
    row.Show(std::views::iota(0, count));
    for (const View* star : row.Views()) {
        Markup::Set(*Markup::Find(star->GetNode(), "imgStar"), "src", red ? "star.2" : "star");
        star->GetNode().SetAlpha(1);
        star->GetNode().SetScale(1);
    }
}

// Without a row in the table the level itself stands in. It differs from level to level, so such a
// skill counts as changed.
std::string NumbersOf(const SettingSkillData& skill, int level) {
    const auto row = GetData<DataSkillConfig>().GetSkillLevelByLevel(skill.SkillId, level, true);
    return row ? row->SkillParams : std::to_string(level);
}

void Flash(engine::Scope& owner, Node& node) {
    auto& flash = engine::Sequence::New();
    // Rises in 7 frames, drops to nothing in 3, then flickers and ends fully visible after 35
    // frames in all. The node should start at alpha 0, or the first rise is not seen.
    for (const auto& [alpha, frames] :
         {std::pair(1.0f, 7), {0.0f, 3}, {1.0f, 5}, {0.6f, 5}, {1.0f, 5}, {0.6f, 5}, {1.0f, 5}})
        flash.Append(Tween::Fade(node, alpha, static_cast<float>(frames) * Frame));
    owner.Tweens().Register(flash);
}

}  // namespace

class SlimeStarUpSuccSkillV2Item final : public ItemView<SlimeStarUpSuccSkillV2ItemData> {
public:
    void DoAni() {
        if (Data().IsNew) {
            newText.SetActive(true);
            newText.SetAlpha(0);
            Flash(*this, newText);
            newText.SetScale(2.6f);
            // 7, 3 and 25 frames make 35, so the scaling ends together with the flash that runs
            // beside it.
            Tweens().Register(engine::Sequence::New()
                                  .Append(Tween::Scale(newText, 0.9f, 7 * Frame))
                                  .Append(Tween::Scale(newText, 1.5f, 3 * Frame))
                                  .Append(Tween::Scale(newText, 1, 25 * Frame)));
        }
        Tweens().Register(engine::Sequence::New()
                              .Interval(5 * Frame)
                              .Append(Tween::Fade(whiteMask, 1, 2 * Frame))
                              .Append(Tween::Fade(whiteMask, 0, 3 * Frame)));
    }

private:
    UI_NODE(Node, bgUp);
    UI_NODE(Node, bgUnlock);
    UI_NODE(Node, iconObj);
    UI_NODE(Node, levelBox);
    UI_NODE(Label, level);
    UI_NODE(Node, newText);
    UI_NODE(Node, whiteMask);

    void OnShow() override {
        bgUp.SetActive(!Data().IsNew);
        levelBox.SetActive(!Data().IsNew);
        bgUnlock.SetActive(Data().IsNew);
        Markup::Set(iconObj, "src", "skill." + std::to_string(Data().settingSkillId));
        level.SetText("Lv." + std::to_string(Data().SkillLevel));
        newText.SetActive(false);
        whiteMask.SetAlpha(0);
    }
};

REGISTER_ITEM(SlimeStarUpSuccSkillV2Item);
REGISTER_FORM(SlimeStarUpSuccess);

void SlimeStarUpSuccess::OnInit() {
    Click(btnTap, [this] { OnCloseClick(); });
}

void SlimeStarUpSuccess::OnOpen() {
    slime.SetSprite(engine::Sprites::Find(PictureOfSlime(Param().slimeId)));
    desc.SetText(WhatStarBrings(*GetData<DataTower>().GetTowerData(Param().slimeId), Param().star));
    ShowSkills();
    Reset();
    Run(Play());
}

void SlimeStarUpSuccess::OnCloseClick() {
    if (!canClose_) return;
    // Copied before Close, so that the call afterwards doesn't depend on the form's parameter
    // still being there. It comes last, when the form has been told to close.
    const auto closed = Param().closed;
    Close();
    if (closed) closed();
}

void SlimeStarUpSuccess::Reset() {
    canClose_ = false;
    starListObj.SetActive(true);
    starMergeObj.SetActive(false);
    tapHint.SetActive(false);
    // The row before the merge, new star included: star 3 gives three yellow, star 6 six yellow,
    // star 7 two red. From star 1 on there is at least one view, which the next line needs for
    // back().
    ShowStars(starUp, CountOf(Param().star - 1) + 1, Param().star > OfAColour + 1);
    starUp.Views().back()->GetNode().SetAlpha(0);
    // The row as it ends up, which for star 6 is a single red one. It stays invisible until the
    // merge or ShowGains swaps it in.
    ShowStars(starShow, CountOf(Param().star), Param().star > OfAColour);
    for (Node* later : {&titleCanvasGroup, &desCanvasGroup, &newText.GetNode(), &starShow.GetNode(), &lightObj,
                        Find<Node>("textSkillUpgrade"), Find<Node>("skillBarCanvasGroup")})
        if (later) later->SetAlpha(0);
    starUp.GetNode().SetAlpha(1);
}

// The skills that the star has unlocked or raised.
void SlimeStarUpSuccess::ShowSkills() {
    auto* list = Find<List<SlimeStarUpSuccSkillV2ItemData>>("skillObj");
    if (!list) return;
    const int star = Param().star;
    std::vector<SlimeStarUpSuccSkillV2ItemData> grown;
    const DataTower& towers = GetData<DataTower>();
    for (const auto* skills :
         {&towers.GetSettingSkillData(Param().slimeId), &towers.GetSettingPassiveSkillData(Param().slimeId)}) {
        for (const SettingSkillData* skill : *skills) {
            const auto now = SlimeLevelControl::GetSkillInfo(skill->Id, star);
            // The first star has none below it, so the level before is 0 and whatever it unlocks
            // counts as grown.
            const int before = star > 1 ? SlimeLevelControl::GetSkillInfo(skill->Id, star - 1).level : 0;
            // A skill going from level 2 to 3 is kept, one staying at 2 is not. Reactions have no
            // levels to gain, so they are listed at the first star only.
            if (!now.isUnlocked || before >= now.level || (skill->SkillFrom == "ElementalReaction" && star > 1))
                continue;
            // Some grow by the slime's level alone.
            if (now.level > 1 && NumbersOf(*skill, now.level) == NumbersOf(*skill, now.level - 1)) continue;
            grown.push_back({skill->Id, now.level, now.unlockStarLevel == star});
        }
    }
    list->Show(grown);
    // A layout that has skillObj must have this heading too, as it is used here without a check.
    Find<Node>("textSkillUpgrade")->SetActive(!grown.empty());
}

// Without a merge the waits add up to 60 frames, 2 seconds, before a tap can close the form. The
// merge adds 30 frames, making it 3 seconds.
Task<> SlimeStarUpSuccess::Play() {
    const bool merges = Param().star == OfAColour + 1;
    PlaySound(merges ? EnumSound::tf_slimestarup2 : EnumSound::tf_slimestarup1);
    Tweens().Register(Tween::Fade(titleCanvasGroup, 1, 10 * Frame));
    Tweens().Register(Tween::Fade(lightObj, 1, 25 * Frame));
    slime.Play("shengli");
    co_await engine::Seconds(25 * Frame);
    Node& risen = starUp.Views().back()->GetNode();
    // Enlarged while still invisible, so the jump in size isn't seen. The star then fades in as it
    // shrinks into its place.
    risen.SetScale(2.6f);
    Tweens().Register(Tween::Fade(risen, 1, 5 * Frame));
    Tweens().DoScale(risen, {1, 1, 1}, 12 * Frame, engine::Ease::OutBack);
    co_await engine::Seconds(15 * Frame);
    if (merges) co_await Merge();
    Flash(*this, newText.GetNode());
    co_await engine::Seconds(5 * Frame);
    ShowGains();
    co_await engine::Seconds(15 * Frame);
    canClose_ = true;
    tapHint.SetActive(true);
}

// Six yellow stars become a red one.
Task<> SlimeStarUpSuccess::Merge() {
    starListObj.SetActive(false);
    starMergeObj.SetActive(true);
    mergeRed.SetActive(false);
    mergeYellow.SetActive(true);
    mergeYellow.SetScale(0.5f);
    Tweens().Register(Tween::Scale(mergeYellow, 1.3f, 10 * Frame));
    co_await engine::Seconds(10 * Frame);
    mergeYellow.SetActive(false);
    mergeRed.SetActive(true);
    mergeRed.SetScale(1.6f);
    Tweens().Register(Tween::Scale(mergeRed, 0.5f, 15 * Frame));
    // Five frames longer than the tween, so the red star rests for a moment before the row comes
    // back.
    co_await engine::Seconds(20 * Frame);
    starMergeObj.SetActive(false);
    // The rows are swapped while starListObj is hidden, so it returns with one red star where six
    // yellow ones stood.
    starUp.GetNode().SetAlpha(0);
    starShow.GetNode().SetAlpha(1);
    starListObj.SetActive(true);
}

// Swaps the rows for stars that didn't merge; after a merge this has been done and changes
// nothing. The skills' own animations start together with the fade of their bar.
void SlimeStarUpSuccess::ShowGains() {
    starUp.GetNode().SetAlpha(0);
    starShow.GetNode().SetAlpha(1);
    for (Node* part : {&desCanvasGroup, Find<Node>("textSkillUpgrade"), Find<Node>("skillBarCanvasGroup")})
        if (part) Tweens().Register(Tween::Fade(*part, 1, 5 * Frame));
    if (const auto* list = Find<List<SlimeStarUpSuccSkillV2ItemData>>("skillObj"))
        for (View* skill : list->Views()) static_cast<SlimeStarUpSuccSkillV2Item*>(skill)->DoAni();
}

}  // namespace kelvrax
