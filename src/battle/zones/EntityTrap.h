// Base of what waits on the road until an enemy touches it. It bursts then, and does its harm a moment later: what that
// is, says who has laid it.
//   Summon<EntityMoniliaSporeBomb>(place, {.harm = [this](engine::Vec3 at) { Explode(at); }});
#pragma once

#include "battle/perks/EntityOnField.h"

namespace kelvrax {

enum class EnumItem;
enum class EnumSound;

class EntityTrap : public EntityOnField {
public:
    struct Numbers {
        std::function<void(engine::Vec3 at)> harm;
    } numbers;

protected:
    struct Fuse {
        float harm = 1, gone = 2.5f;  // seconds after the touch
        EnumSound touched{}, harmed{};
        EnumItem burst{};  // seen then
    };
    explicit EntityTrap(Fuse fuse) : fuse_(fuse) {}

private:
    void OnStart() override;
    void GoOff();

    const Fuse fuse_;
    bool armed_ = false;
};

}  // namespace kelvrax
