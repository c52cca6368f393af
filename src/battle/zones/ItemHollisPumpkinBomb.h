// A pumpkin that swallows an enemy and goes off after a while. Until then the enemy neither walks nor strikes; if it
// dies or is cleansed of it, the pumpkin goes. What the burst does, says who has thrown it:
//   ItemHollisPumpkinBomb::Throw(*this, enemy, {.seconds = 3, .harm = [this](EntityEnemy& enemy) { … }});
#pragma once

#include "battle/perks/EntityOnField.h"

namespace kelvrax {

class ItemHollisPumpkinBomb final : public EntityOnField {
public:
    struct Numbers {
        float seconds = 0;
        std::function<void(EntityEnemy&)> harm;
        bool big = false;  // its burst is seen from afar
    } numbers;

    static void Throw(Acts& by, EntityEnemy& enemy, const Numbers& numbers);
    static bool On(const EntityEnemy& enemy);

private:
    void OnStart() override;
    void OnUpdate(engine::FrameTime frame) override;
    void Swallow();
    void GoOff();
    void ShowBurst(bool bursts);  // in place of the pumpkin

    engine::Ref<EntityEnemy> enemy_;
    bool holds_ = false;  // some can't be held
};

}  // namespace kelvrax
