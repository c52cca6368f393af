#include "battle/arena/Arena.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
#include "data/tables/DataComponent.h"
#include "engine/app/Procedure.h"

namespace kelvrax {
namespace {

// The arena alone: no player, no server, no screens.
class ProcedureArena final : public engine::Procedure {
    void OnEnter() override {
        DataComponent::Start();
        DataComponent::PreLoadBaseData();
        DataComponent::LoadBaseData();
        DataComponent::PreLoadFunctionData();
        DataComponent::LoadFunctionData();
        arena_ = std::make_unique<Arena>();
        arena_->OnEnter();
    }
    void OnUpdate(engine::FrameTime frame) override {
        MasterEntity::Update(frame.dt);
        arena_->Update(frame);
    }
    void OnLeave() override {
        arena_.reset();
        CombatContext::Clear();
    }

    std::unique_ptr<Arena> arena_;
};
REGISTER_PROCEDURE(ProcedureArena);

}  // namespace
}  // namespace kelvrax
