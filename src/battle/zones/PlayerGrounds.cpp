// The grounds that sets and relics lay before the wall. They move with the line up to which heroes shoot.
#include "battle/entities/EntityPlayer.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Puppet.h"

namespace kelvrax {
namespace {

class EntityFireGround final : public PlayerGround {
    void InitPos() override {
        GetNode().SetPosition({-3.6f, 0});
        GetNode().SetScale({1.08f, 0.8f, 1});
    }
};
REGISTER_ENTITY(EntityFireGround);

class EntityWaveGround final : public PlayerGround {
    void InitPos() override { GetNode().SetPosition({-4, 0}); }
    void Replay() override {
        for (engine::Puppet* wave : GetNode().GetAllInChildren<engine::Puppet>()) wave->Play("");
        engine::Particles::ReplayIn(GetNode());
    }
};
REGISTER_ENTITY(EntityWaveGround);

}  // namespace
}  // namespace kelvrax
