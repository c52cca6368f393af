#include "heroes/talents/DragonTalk.h"

#include "engine/motion/Tween.h"
#include "ui/guide/Typewriter.h"

namespace kelvrax {

using engine::Tween;

void DragonTalk::OnInit() {
    Click(nextClick, [this] {
        if (isTyped_) read_.Set();
        return isTyped_;
    });
}

Task<> DragonTalk::Arrive() {
    constexpr float Away = 500, Seconds = 0.2f;
    guide.SetActive(false);
    Slime.GetNode().MakeFrame().anchored = {Away, 0};
    Tween::MoveAnchored(Slime.GetNode(), {}, Seconds);
    co_await engine::Seconds(Seconds);
}

Task<> DragonTalk::Say(const DRSettingDragonGuide& line) {
    const std::string face = line.Expression == 1 ? "slm2_" : line.Expression == 3 ? "slm3_" : "slm1_";
    if (!guide.Active()) {
        constexpr float Small = 0.8f, Seconds = 0.25f;
        guide.SetActive(true);
        guide.SetScale(Small);
        Tween::Scale(guide, 1, Seconds).SetEase(engine::Ease::OutBack);
    }
    desrWords.SetTerm("Talent/" + line.GuideKey);
    Slime.Play(face + "shuohua", true);
    isTyped_ = false;
    TypeOut(Tweens(), desrWords, [this, face] {
        isTyped_ = true;
        Slime.Play(face + "daiji", true);
    });
    const Completion<> read;
    read_ = read;
    co_await read;
}

}  // namespace kelvrax
