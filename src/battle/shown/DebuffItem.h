// What a mark tells of its buff beside its picture: how much of the time is over, and how often it counts. Its layout
// has an `elapsed` bar and a `countText`, or one of them.
#pragma once

#include "engine/scene/Component.h"

namespace kelvrax {

class CombatEntity;
struct BuffMark;

class DebuffItem final : public engine::Component {
public:
    void Show(const BuffMark& mark, CombatEntity& fighter);
    void OnUpdate(engine::FrameTime frame) override;

private:
    const BuffMark* mark_ = nullptr;
    engine::Ref<CombatEntity> fighter_;
    int shownCount_ = 0;
};

}  // namespace kelvrax
