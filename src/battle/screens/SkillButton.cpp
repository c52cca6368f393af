#include "battle/screens/SkillButton.h"

#include <cmath>
#include <numbers>

#include "battle/LevelControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "data/player/GameInfo.h"
#include "engine/base/Clock.h"
#include "engine/motion/Tween.h"
#include "framework/events/BattleEvents.h"
#include "ui/BtnPress.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

constexpr float BeatSeconds = 0.25f, GlowSeconds = 1.2f, HeldSeconds = 2;

}  // namespace

REGISTER_ITEM(SkillButton);

void SkillButton::OnInit() {
    Click(skillBtn, &SkillButton::OnClickSkill);
    auto& hold = Bind<BtnPress>("skillBtn");
    hold.pressDurationTime = HeldSeconds;
    hold.responseOnceByPress = true;
}

void SkillButton::OnShow() {
    const SkillCast* cast = Data().Get();
    if (!cast) return;
    Markup::Set(parentNode, "src", cast->Picture());
    skillText.GetNode().SetActive(false);
    count_ = 0;
    shownReleases_ = cast->ReleaseCount();
    wasReady_ = cast->Left() == 0;
    LetTouch(*cast);
    Hear<SkillCounterEventArgs>(*this, cast->Tower()->Level(), [this](const SkillCounterEventArgs& now) {
        const SkillCast* cast = Data().Get();
        if (!cast || now.TowerId != cast->TowerId || now.SkillId != cast->SkillId) return;
        count_ = now.Count;
        skillText.SetText(std::to_string(now.Count));
    });
}

// In the lair slimes cast by themselves; only who can't waits for a tap.
void SkillButton::LetTouch(const SkillCast& cast) {
    const LevelControl& level = cast.Tower()->Level();
    const bool ofSlime = dynamic_cast<const SlimeCast*>(&cast) != nullptr;
    skillBtn.SetInteractable(level.GetGameMode() != GameMode::Dungeons || !ofSlime || !cast.HasAutoCastAbility());
    std::function<void()> onHold;
    if (level.Casts().SwitchesHere())
        onHold = [battle = Ref<GameSkillCastControl>(level.Casts())] {
            if (battle) battle->SwitchHere();
        };
    Bind<BtnPress>("skillBtn").onPress = std::move(onHold);
}

void SkillButton::OnClickSkill() {
    SkillCast* cast = Data().Get();
    if (!cast || cast->Release()) return;
    if (const std::string_view why = cast->Refusal(); !why.empty()) ShowTip(std::string(why));
}

void SkillButton::OnUpdate(FrameTime) {
    const SkillCast* cast = Data().Get();
    if (!cast) return;
    skillIconMask.SetValue(cast->Left());
    banIconNode.SetActive(cast->Banned());
    skillText.GetNode().SetActive(count_ > 0 && !cast->Banned());
    const bool byItself = cast->IsActive() && cast->HasAutoCastAbility() && cast->SwitchedOn();
    skillAnim.SetActive(byItself);
    const double turns = engine::Clock::RealNow() / GlowSeconds;
    skillAnim.SetAlpha(0.7f + 0.3f * static_cast<float>(std::sin(turns * 2 * std::numbers::pi)));
    const bool ready = cast->Left() == 0;
    if (std::exchange(shownReleases_, cast->ReleaseCount()) != cast->ReleaseCount())
        Beat(0.8f);
    else if (ready && !wasReady_)
        Beat(1.2f);
    wasReady_ = ready;
}

void SkillButton::Beat(float size) {
    parentNode.SetScale(size);
    engine::Tween::Scale(parentNode, 1, BeatSeconds).SetRealTime();
}

}  // namespace kelvrax
