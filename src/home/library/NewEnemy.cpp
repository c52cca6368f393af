/*
 * Brings a newly met enemy forward over a paused battle. OnOpen pauses and hides all but the mark
 * on the field, ComeForward grows the figure from its place there to the form's centre, and
 * OnClose resumes the battle. The delays and tweens run in real time, so the pause doesn't hold
 * them up.
 */
#include "home/library/NewEnemy.h"

#include "battle/LevelControl.h"
#include "data/player/MemberInfo.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Layout.h"
#include "home/library/FoeCard.h"
#include "store/AutoBattleCardController.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {

using engine::Tween;

namespace {
constexpr float Marked = 0.5f;  // for so long it is only marked on the field
}

REGISTER_FORM(NewEnemy);

void NewEnemy::OnInit() {
    engine::Layout::RebuildNow(GetNode());  // before, nothing has its place
    // Kept now because ComeForward moves the figure away and needs the place to come back to.
    center_ = centerNodeTf.GetNode().Position();
}

void NewEnemy::OnOpen() {
    FireNow(PauseEventArgs{});
    engine::Clock::SetSpeed(1);
    ShowFoeFrame(*this, Param().EnemyType);
    name.SetTerm("Enemy/" + Param().EnemyName);
    describe.SetTerm("Enemy/" + Param().NewEnemyDescription);
    Markup::Set(centerNodeTf.GetNode(), "src", FoeSprite(Param().EnemyId));
    for (Node* part : {&balckNode, &bgNode_alpha, &centerNodeTf.GetNode(), &btnClose.GetNode()}) part->SetActive(false);
    DoDelay(Marked, [this] { ComeForward(); }).SetRealTime();
    // Closes 1.5 s after opening: 0.5 s marked, then 1 s for the figure, whose button appears at
    // about 0.77 s.
    if (AutoBattleCardController::ShouldAutoBattle()) DoDelay(Marked + 1, [this] { Close(); }).SetRealTime();
}

void NewEnemy::ComeForward() {
    constexpr float Small = 0.3f;  // about as large as on the field
    for (Node* part : {&balckNode, &bgNode_alpha, &centerNodeTf.GetNode()}) part->SetActive(true);
    Node& figure = centerNodeTf.GetNode();
    figure.SetScale(Small);
    if (const engine::Camera* camera = engine::Camera::Main()) figure.SetWorldPosition(camera->ToScreen(Param().Pos));
    bgNode_alpha.SetAlpha(0);
    Tweens().Register(Tween::Scale(figure, 1, 0.27f).SetRealTime());
    // Starts 0.07 s late and takes 0.2 s, so it ends together with the 0.27 s of scaling.
    DoDelay(0.07f, [this, &figure] {
        Tweens().Register(Tween::MoveLocal(figure, center_, 0.2f).SetRealTime());
    }).SetRealTime();
    DoDelay(0.27f, [this] {
        Tweens().Register(Tween::Fade(bgNode_alpha, 1, 0.33f).SetRealTime());
        btnClose.GetNode().SetActive(true);
    }).SetRealTime();
}

void NewEnemy::OnClose() {
    if (!Param().levelControl) return;  // the battle has ended
    engine::Events::Fire(ResumeEventArgs{});
    // OnOpen set the speed to 1; the player's own comes back here.
    engine::Clock::SetSpeed(static_cast<float>(MemberInfo::Get().GameSpeed));
}

void NewEnemy::OnCloseClick() {
    // Copied before Close(), so that the call doesn't depend on the form's parameters afterwards.
    const auto then = Param().CloseCall;
    Close();
    CallSafely(then);
}

}  // namespace kelvrax
