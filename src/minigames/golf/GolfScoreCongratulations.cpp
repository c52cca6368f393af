/*
 * Shows the result of one shot and hands control back to whoever opened it. OnOpen hides the
 * festive parts, fills all the texts at once, then lets them fade in by delayed tweens. How the
 * player gets out depends on the shot: after a miss the mask button closes the form once its delay
 * is over, while after a hole only the chest does, once its reveal has unlocked it. Both ways end
 * in GoOn.
 */
#include "minigames/golf/GolfScoreCongratulations.h"

#include "engine/motion/Tween.h"
#include "framework/text/NumberUtil.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

std::string Plus(std::int64_t points) {
    return "+" + NumberUtil::coverNegativeNumber(static_cast<double>(points));
}

class GolfScoreCongratulations final : public Form<GolfScore> {
    UI_NODE(Button, maskBtn);
    UI_NODE(Button, openBoxBtn);
    UI_NODE(Node, caidai);
    UI_NODE(Node, caiqi);
    UI_NODE(Node, baoxiang);
    UI_NODE(Node, newRecord);
    UI_NODE(Node, holeInOne);
    UI_NODE(Node, scoreIcon1);
    UI_NODE(Label, distance);
    UI_NODE(Label, distanceScore);
    UI_NODE(Label, holeScore);
    UI_NODE(Label, swingMultiple);
    UI_NODE(Label, sumScore);

    void OnInit() override {
        Click(maskBtn, [this] {
            if (canClose_) GoOn();
            return canClose_;
        });
        Click(openBoxBtn, [this] {
            if (!canOpenBox_) return false;
            OpenBox();
            return true;
        });
    }

    void OpenBox() {
        constexpr float Opens = 0.2f;
        // Cleared before the delay starts, so a second click during these 0.2 seconds can't run
        // GoOn again.
        canOpenBox_ = false;
        Tweens().DoScale(baoxiang, {1.25f, 1.25f, 1}, Opens, engine::Ease::OutBack);
        DoDelay(Opens, [this] {
            PlaySound(EnumSound::tf_GolfOpenHoleChest);
            GoOn();
        });
    }

    static constexpr float Frame = 1.0f / 30;

    void OnOpen() override {
        for (Node* part : {&caidai, &caiqi, &baoxiang, &holeInOne}) part->SetActive(false);
        // Both ways out are locked on each opening. After a hole canClose_ stays false, so clicks
        // on the mask do nothing and the chest has to be opened.
        canClose_ = canOpenBox_ = false;
        ShowScore();
        const bool isInHole = Param().shot.holeId > 0;
        PlaySound(isInHole ? EnumSound::tf_GolfResult1 : EnumSound::tf_GolfResult2);
        RevealText(isInHole);
        isInHole ? RevealChest() : void(DoDelay(54 * Frame, [this] { canClose_ = true; }));
    }

    // The rows show the parts of the sum: a distance of 150, a hole score of 300 and a multiple of
    // 5 give (150 + 300) * 5 = 2250 in the last one.
    void ShowScore() {
        const GolfShot& shot = Param().shot;
        const std::string yards = NumberUtil::coverNegativeNumber(shot.distance) + Texts::Get(" yd");
        distance.SetText(Param().isNewRecord ? "<color=#FFFA73>" + yards + "</color>" : yards);
        distanceScore.SetText(Plus(shot.distance));
        holeScore.SetText(shot.holeId > 0 ? Plus(shot.holeScore) : " —");
        swingMultiple.SetText(fmt::format("x{}", shot.multiple));
        sumScore.SetText(Plus(shot.SumScore()));
    }

    // It keeps its room meanwhile. Times are thirtieths of a second.
    void FadeIn(std::string_view id, float frames, float length = 8) {
        Node& part = Bind<Node>(id);
        part.SetAlpha(0);
        DoDelay(frames * Frame,
                [this, &part, length] { Tweens().Register(engine::Tween::Fade(part, 1, length * Frame)); });
    }

    void RevealText(bool isInHole) {
        constexpr int Rows = 4, HoleRow = 1;
        FadeIn("scoreTitle", 10);
        FadeIn("distanceNum", 16);
        FadeIn("distanceTitle", 50, 5);
        for (int row = 0; row < Rows; ++row) {
            // Rows start three frames apart, and within a row the number leads, then the icon,
            // then the name. Row 3 has its name start at 35 + 4 = 39 and finish at 49, just before
            // the title and the record at 50.
            const float frames = 26 + 3 * static_cast<float>(row);
            const std::string number = std::to_string(row);
            FadeIn("scoreNum" + number, frames, 10);
            if (row != HoleRow || isInHole)
                FadeIn("scoreIcon" + number, frames + 2, 10);
            else
                scoreIcon1.SetAlpha(0);
            FadeIn("scoreName" + number, frames + 4, 10);
        }
        newRecord.SetActive(Param().isNewRecord);
        if (!Param().isNewRecord) return;
        FadeIn("newRecord", 50, 5);
        DoDelay(50 * Frame, [] { PlaySound(EnumSound::tf_GolfResultCrown); });
    }

    void RevealChest() {
        RevealInSteps(*this, {{0, "caidai"},
                              {0, "caiqi"},
                              {.frames = 90, .id = "baoxiang", .grows = true},
                              {.frames = 100, .id = "holeInOne", .grows = true},
                              {110, "", [this] { canOpenBox_ = true; }}});
    }

    void GoOn() {
        // Copied before Close, so that the call below doesn't rely on the parameter of a form that
        // is already closed.
        const auto seen = Param().seen;
        Close();
        seen();
    }

    bool canClose_ = false, canOpenBox_ = false;
};
REGISTER_FORM(GolfScoreCongratulations);

}  // namespace
}  // namespace kelvrax
