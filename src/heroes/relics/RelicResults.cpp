// What has become of a relic: it was made, or has another star. Five stars of a colour and one more become one star of
// the next.
#include "data/tables/relics/DataRelicLoader.h"
#include "framework/text/TextTemplateUtil.h"
#include "heroes/relics/RelicItem.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

using engine::Tween;

// Plays the rise of a star. OnOpen sets the picture to how it was before, with the stats of before
// and after side by side, and the timed steps then reveal the parts and light the new star.
class RelicStarUp final : public Form<RelicStarUpOpenParam> {
    UI_NODE(Button, btnClose);
    UI_NODE(Node, magicCircle);
    UI_NODE(Node, artifactIconNode);
    UI_NODE(Node, starGroupNode);
    UI_NODE(Node, starMerged);
    UI_NODE(Node, citiaoNode);
    UI_NODE(Label, newNodeDescTmp);
    UI_NODE(List<int>, newNodeRelicStarGroup);

    // Whoever opens the form has to supply the result, as it is read without a check. The
    // parameter shares its ownership, so it stays valid for the delayed steps.
    const UpgradeRelicSuccessDto& Risen() const { return *Param().upgradeRelicSuccessDto; }

    void OnOpen() override {
        Markup::Set(artifactIconNode, "src", PictureOfRelic(Param().RelicId));
        if (const auto relic = RelicController::GetRelicCardById(Param().RelicId)) ShineIn(magicCircle, relic->Quality);
        for (const auto& [id, value] : {std::pair("curAttack", Risen().BaseAtkBefore),
                                        {"maxAttack", Risen().BaseAtk},
                                        {"curHp", Risen().BaseHpBefore},
                                        {"maxHp", Risen().BaseHp}})
            Bind<Label>(id).SetText(std::to_string(value));
        // Most of the affix part is filled only if this star unlocked one; otherwise its node
        // stays hidden.
        if (const auto& affix = Risen().NewAffix) {
            newNodeDescTmp.SetText(TextTemplateUtil::FormatLocalizedByJson(affix->AffixDesc, affix->AffixParams, 100));
            newNodeRelicStarGroup.Show(RelicStars(Risen().Star));
        }
        ShowStarsBefore();
        // The button stays dead until the step at frame 85, so a hasty tap on it cannot cut the
        // reveal short.
        btnClose.SetInteractable(false);
        PlaySound(Risen().NewAffix ? EnumSound::tf_RelicUnlockNewAbility : EnumSound::tf_RelicStarUp);
        std::vector<RevealStep> steps{{1, "Title"},
                                      {6, "magicCircle"},
                                      {8, "ShenqiIcon"},
                                      {16, "starNode"},
                                      {29, "", [this] { LightNewStar(); }},
                                      {.frames = 44, .id = "ATKNode", .grows = true},
                                      {.frames = 54, .id = "HPNode", .grows = true},
                                      {85, "tapBtn", [this] { btnClose.SetInteractable(true); }}};
        // Hidden first, and brought in by a step only when there is an affix. That step, for frame
        // 64, stands behind the one for 85, so the list is not in order of time.
        citiaoNode.SetActive(false);
        if (Risen().NewAffix) steps.push_back({.frames = 64, .id = "citiaoNode", .grows = true});
        RevealInSteps(*this, steps);
    }

    void ShowStarsBefore() {
        // One star less than now: for star 6 this is five stars of colour 1, for star 1 five empty
        // places.
        const std::vector<int> before = RelicStars(Risen().Star - 1);
        for (int i = 0; i < 5; ++i) {
            Node& star = Star(i);
            Markup::Set(star, "src", fmt::format("star.{}", before[static_cast<std::size_t>(i)]));
            // Undoes the scaling of an earlier run, as do the lines for the group below, which a
            // merge squeezes to no width.
            star.SetScale(1);
        }
        starGroupNode.SetActive(true);
        starGroupNode.SetScale(1);
        starMerged.SetActive(false);
    }
    // Places count from 0, the nodes from star1.
    Node& Star(int place) { return Bind<Node>("star" + std::to_string(place + 1)); }

    // Finds the star that is new. At star 4 four places are lit, and the fourth lights up. At star
    // 6 the row is {2, 0, 0, 0, 0}: one lit place with more than one star in all means a merge, so
    // the old five are squeezed away and starMerged appears in colour 2.
    void LightNewStar() {
        const std::vector<int> now = RelicStars(Risen().Star);
        const int lit = static_cast<int>(std::ranges::count_if(now, [](int colour) { return colour > 0; }));
        // Star 1 also has one lit place, but there is nothing to merge yet.
        const bool merges = lit == 1 && Risen().Star > 1;
        if (merges) Tweens().Register(Tween::Scale(starGroupNode, {0, 1, 1}, 0.2f));
        Node& star = merges ? starMerged : Star(lit - 1);
        // The delay matches the 0.2 seconds of the squeeze. The colour is copied because the
        // vector is gone by then, while the reference leads to a node of the form.
        DoDelay(merges ? 0.2f : 0, [this, &star, colour = now.front()] {
            Markup::Set(star, "src", fmt::format("star.{}", colour));
            star.SetActive(true);
            // Starts large and settles to its size, swinging a little past it.
            star.SetScale(2.4f);
            Tweens().Register(Tween::Scale(star, 1, 0.4f).SetEase(engine::Ease::OutBack));
        });
    }
};
REGISTER_FORM(RelicStarUp);

class RelicCraftableSuccess final : public Form<int> {  // the relic's id
    UI_NODE(Button, btnClose);
    UI_NODE(Node, artifactIconNode);
    UI_NODE(Label, relicName);

    void OnOpen() override {
        const auto relic = RelicController::GetRelicCardById(Param());
        // Leaves before the sound and the reveal if the relic cannot be found.
        if (!relic) return Close("");
        Markup::Set(artifactIconNode, "src", PictureOfRelic(relic->RelicId));
        relicName.SetTerm("Home/" + relic->RelicName);
        // Closing by the button is held back until the step at frame 30.
        btnClose.SetInteractable(false);
        PlaySound(EnumSound::tf_GetArtifact);
        RevealInSteps(*this, {{1, "mergeAnim"},
                              {.frames = 2, .id = "artifactIconNode", .grows = true},
                              {4, "Title"},
                              {10, "sqName"},
                              {30, "tapBtn", [this] { btnClose.SetInteractable(true); }}});
    }
};
REGISTER_FORM(RelicCraftableSuccess);

}  // namespace
}  // namespace kelvrax
