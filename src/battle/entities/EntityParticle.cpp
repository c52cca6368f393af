/*
 * Plays the sound of a particle effect, moves it after whoever it follows and hides it once its
 * particles have finished.
 */
#include "battle/entities/EntityParticle.h"

#include "engine/motion/Particles.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

void EntityParticle::OnShow() {
    if (const auto* data = GetUserData().Get<EntityDataFollower>()) PlaySound(data->ShowSound);
}

void EntityParticle::OnUpdate(engine::FrameTime) {
    const auto* data = GetUserData().Get<EntityDataFollower>();
    // Set in world space, so it can follow a node that isn't its parent.
    if (data && data->Follow && !GetTimeSpacePause())
        GetNode().SetWorldPosition(data->Follow->WorldPosition() + data->Offset);
}

void EntityParticleAutoHide::OnUpdate(engine::FrameTime frame) {
    EntityParticle::OnUpdate(frame);
    if (engine::Particles::FinishedIn(GetNode())) Hide();
}

}  // namespace kelvrax
