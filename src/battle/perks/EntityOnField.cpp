/*
 * Carries something summoned from its start to its end. Begin takes level and actor from the
 * summoner, fits place and size to the game mode and then starts it, so it has to come before
 * anything that asks for Level(). Timers and touches act until End or any other hiding, and OnHide
 * then calls EndAll.
 */
#include "battle/perks/EntityOnField.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/CombatContext.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/Phase.h"
#include "battle/shown/FieldLook.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Puppet.h"
#include "engine/scene/Trigger.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

void EntityOnField::Begin(Acts& summoner) {
    level_ = &summoner.Level();
    actor_ = summoner.Actor();
    LookAs();
    OnStart();
}
void EntityOnField::LookAs() {
    for (const FieldPlace* place : GetNode().GetAllInChildren<FieldPlace>(true)) {
        if (place->in != level_->GetGameMode()) continue;
        const engine::Vec3 size = GetNode().Scale();
        // The position is added and the scale multiplied, z aside: a scale of 2 with a size of 1.5
        // gives 3.
        GetNode().SetPosition(GetNode().Position() + place->GetNode().Position());
        GetNode().SetScale({size.x * place->size.x, size.y * place->size.y, size.z});
    }
    const auto* look = GetNode().GetInChildren<FieldLook>(true);
    if (!look) return;
    if (look->sound > 0) SoundExtension::PlaySound(static_cast<EnumSound>(look->sound));
    if (look->seconds > 0) Stay(look->seconds);
}
void EntityOnField::End() {
    if (!Shown()) return;
    OnEnd();
    // OnEnd may have hidden it already; then there is nothing left to do.
    if (!Shown()) return;
    const auto* look = GetNode().GetInChildren<FieldLook>(true);
    if (look && look->end > 0) level_->Lasting().See(look->end, GetNode().WorldPosition());
    Hide();
}
void EntityOnField::Stay(float seconds) {
    After(seconds, [this] { End(); });
}
void EntityOnField::WhenTouched(const EnemyCall& call) {
    auto* trigger = GetNode().GetInChildren<engine::Trigger>(true);
    if (!trigger) return;
    trigger->OnEnter([this, call](engine::Trigger& other) {
        CombatEntity* fighter = CombatContext::GetObject2CombatEntity(other.GetNode());
        auto* enemy = fighter ? dynamic_cast<EntityEnemy*>(fighter->Body()) : nullptr;
        if (Shown() && enemy && &enemy->Level() == level_ && enemy->CanAttacked()) call(*enemy);
    });
}
Where EntityOnField::Near(float radius) {
    // Measured anew at each test, unlike Within, which keeps the place it was made with.
    return [this, radius](EntityEnemy& enemy) { return Within(GetNode().WorldPosition(), radius).Fits(enemy); };
}
void EntityOnField::OnUpdate(engine::FrameTime frame) {
    EntityLogicEx::OnUpdate(frame);
    // The pause is switched only when level and entity differ; before Begin there is no level to
    // ask.
    if (!level_ || (level_->Paused() || level_->GetTimeSpacePause()) == GetTimeSpacePause()) return;
    GetTimeSpacePause() ? ReSumeTimeSpacePause() : SetTimeSpacePause();
}
void EntityOnField::OnHide() {
    EndAll();
    EntityLogicEx::OnHide();
}

void EntitySkillBase::OnUpdate(engine::FrameTime frame) {
    EntityOnField::OnUpdate(frame);
    const auto moves = [](const engine::Puppet* shape) {
        // A puppet that loops counts as moving for good, so such a sight ends only through Stay,
        // its summoner or another call of End.
        return shape->StartLoops() || shape->Time() < shape->Duration("");
    };
    if (engine::Particles::FinishedIn(GetNode()) &&
        std::ranges::none_of(GetNode().GetAllInChildren<engine::Puppet>(), moves))
        End();
}

}  // namespace kelvrax
