// The ice that an enemy leaves behind when Chilbert has frozen it to death: after a while it bursts, and his great
// skill strikes where it lay.
#pragma once

#include <functional>

#include "battle/entities/EntityLogicEx.h"

namespace kelvrax {

struct EntityDropBing200Data : EntityData {
    EntityDropBing200Data(engine::Vec3 place, float novadelay, std::function<bool(engine::Vec3)> do200Skill)
        : EntityData(place), Novadelay(novadelay), Do200Skill(std::move(do200Skill)) {}

    float Novadelay;                               // seconds until it bursts
    std::function<bool(engine::Vec3)> Do200Skill;  // whether the hero is there to cast it
};

class EntityDropBing200 final : public EntityLogicEx {
public:
    void OnUpdate(engine::FrameTime frame) override;

private:
    void OnShow() override;
    bool Takes(const engine::UserData& data) const override { return data.Get<EntityDropBing200Data>(); }

    float untilBurst_ = 0;
};

}  // namespace kelvrax
