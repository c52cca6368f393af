// Which enemies are meant: all of them, those near a place, or those of whom a question is true.
//   EachEnemy(Within(killed, 1.5f), …);  Some(2, &EntityEnemy::CanAttacked);
#pragma once

#include <functional>
#include <type_traits>

#include "engine/base/Geometry.h"

namespace kelvrax {

class CombatBody;
class EntityEnemy;

class Where {
public:
    Where() = default;
    template <class F>
    requires std::is_invocable_r_v<bool, F, EntityEnemy&> Where(F ask) : ask_(std::move(ask)) {}

    bool Fits(EntityEnemy& enemy) const { return !ask_ || ask_(enemy); }

private:
    std::function<bool(EntityEnemy&)> ask_;
};

Where Within(engine::Vec3 place, float radius);      // measured to their feet, however tall they are
Where Within(const CombatBody& whom, float radius);  // itself included

}  // namespace kelvrax
