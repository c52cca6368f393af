// The dryad that talents let the player call. It walks out to meet the enemies, strikes the nearest one, and when it
// falls its roots hold those around it. There is one at a time.
#pragma once

#include "battle/allies/EntityAllianceBase.h"
#include "data/EnumEntity.h"

namespace kelvrax {

class EntityDryad final : public EntityAllianceBase {
public:
    static constexpr EnumEntity Entity = EnumEntity::MonsterSj;
    struct Numbers {
    } numbers;  // they are those of the talents
    static engine::Vec3 PlaceIn(const LevelControl& level);

    AllianceType Type() const override { return AllianceType::Dryad; }
    bool CanHurt() const override { return true; }

private:
    enum class Does { Appears, Walks, Stands, Strikes };
    void OnStart() override;
    void OnFrame(float seconds) override;
    void OnFall() override;
    void LearnTalents();
    void Do(Does what);
    void Choose();
    void Step(engine::Vec3 way, float seconds);
    void Strike();

    engine::Ref<EntityEnemy> target_;
    Does does_ = Does::Appears;
};

}  // namespace kelvrax
