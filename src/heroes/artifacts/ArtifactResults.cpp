// What has become of an artifact: it was made, or has another star.
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "heroes/artifacts/ArtifactPicture.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/Reveal.h"
#include "ui/rewards/RewardQuality.h"

namespace kelvrax {
namespace {

// Sets the star just reached beside the one before it, both at the artifact's current level, and
// then reveals the result step by step. CurrentStarLevel is already the new star, so the old
// values are looked up at star - 1.
class StarUpgradeSuccess final : public Form<ArtifactStarUpOpenParam> {
    UI_NODE(Button, btnClose);
    UI_NODE(Node, ShenqiIcon);
    UI_NODE(Node, artifactIconNode);
    UI_NODE(Node, mofazhenAnim);
    UI_NODE(Node, shenxingAnim);

    void OnOpen() override {
        const int id = Param().ArtifactId, star = Param().CurrentStarLevel;
        Markup::Set(artifactIconNode, "src", PictureOfArtifact(id));
        const auto& tables = GetData<DataArtifactLoader>();
        if (const auto* setting = tables.GetArtifactBaseInfoById(id)) {
            const std::string quality(rec::NameOf(static_cast<ArtifactQualityEnum>(setting->ArtifactQuality)));
            Markup::Set(ShenqiIcon, "src", "frame." + quality);
            for (Node* light : {&mofazhenAnim, &shenxingAnim}) Markup::Set(*light, "tint", LightOf(quality));
        }
        // The first pass fills the old side, the second the new: at star 3, curAttack is read at
        // star 2 and maxAttack at star 3. The level is the same in both, so the difference comes
        // from the star alone. A missing row or missing attributes show as 0.
        for (const bool isNew : {false, true}) {
            const int at = isNew ? star : star - 1;
            const auto attributes = ArtifactDataManager::GetArtifactAttributeInfo(id, at, Param().CurrentLevel)
                                        .value_or(ArtifactAttributeVo());
            const auto* row = tables.GetArtifactStarInfo(id, at);
            Say(isNew ? "nextMaxLevel" : "curMaxLevel", row ? row->MaxLevel : 0);
            Say(isNew ? "maxAttack" : "curAttack", attributes.Atk);
            Say(isNew ? "maxHp" : "curHp", attributes.Hp);
        }
        // Locked until the last step of Reveal, at 85, unlocks it. A change to the steps has to
        // keep that one, or the button stays dead.
        btnClose.SetInteractable(false);
        PlaySound(EnumSound::tf_ArtifactStarUp);
        Reveal(star);
    }
    void Say(const char* id, int value) { Bind<Label>(id).SetText(std::to_string(value)); }

    // Stars up to the new one are switched on, but the newest is made transparent so that it can
    // arrive on its own: at star 3, stars 1 and 2 come with starNode at 16, and Light brings in
    // the third at 29.
    void Reveal(int star) {
        for (int i = 1; i <= 5; ++i) Star(i).SetActive(i <= star);
        Star(star).SetAlpha(0);
        RevealInSteps(*this, {{1, "Title"},
                              {6, "mofazhenAnim"},
                              {8, "ShenqiIcon", [this] { Sparkle(); }},
                              {16, "starNode"},
                              {29, "", [this, star] { Light(Star(star)); }},
                              {.frames = 44, .id = "MaxLevelNode", .grows = true},
                              {.frames = 54, .id = "ATKNode", .grows = true},
                              {.frames = 64, .id = "HPNode", .grows = true},
                              {85, "tapBtn", [this] { btnClose.SetInteractable(true); }}});
    }
    // Alpha and scale are set anew first, since the tweens end at alpha 0 and scale 1.8.
    void Sparkle() {
        constexpr float Seconds = 0.8f;
        shenxingAnim.SetActive(true);
        shenxingAnim.SetAlpha(1);
        shenxingAnim.SetScale(0.4f);
        Tweens().Register(engine::Tween::Scale(shenxingAnim, 1.8f, Seconds));
        Tweens().Register(engine::Tween::Fade(shenxingAnim, 0, Seconds).SetEase(engine::Ease::InQuad));
    }
    // A number outside 1 to 5 is pulled to the nearest star, so 0 gives star1 and 7 gives star5.
    Node& Star(int number) { return Bind<Node>("star" + std::to_string(std::clamp(number, 1, 5))); }
    void Light(Node& star) {
        star.SetScale(2.6f);
        Tweens().Register(engine::Tween::Fade(star, 1, 0.15f));
        Tweens().Register(engine::Tween::Scale(star, 1, 0.4f).SetEase(engine::Ease::OutBack));
    }
    void OnCloseClick() override {
        // Taken before Close, so that the callback doesn't hang on the form's parameter
        // afterwards. It may be unset.
        const auto closed = Param().CloseAction;
        Close();
        if (closed) closed();
    }
};
REGISTER_FORM(StarUpgradeSuccess);

class CraftSuccess final : public Form<int> {  // the artifact's id
    UI_NODE(Button, btnClose);
    UI_NODE(Node, artifactIconNode);
    UI_NODE(Label, artifactName);

    void OnOpen() override {
        Markup::Set(artifactIconNode, "src", PictureOfArtifact(Param()));
        artifactName.SetTerm(NameOfArtifact(Param()));
        // As in StarUpgradeSuccess, the last step, here at 30, gives the button back.
        btnClose.SetInteractable(false);
        PlaySound(EnumSound::tf_GetArtifact);
        RevealInSteps(*this, {{1, "MergeAnim"},
                              {.frames = 2, .id = "artifactIconNode", .grows = true},
                              {4, "Title"},
                              {10, "sqName"},
                              {30, "tapBtn", [this] { btnClose.SetInteractable(true); }}});
    }
};
REGISTER_FORM(CraftSuccess);

}  // namespace
}  // namespace kelvrax
