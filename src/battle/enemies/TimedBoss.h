// Beside EntityEnemy, for a boss that ends the battle unless it is killed in time. Screens show its clock, and how much
// of it is left.
#pragma once

#include <optional>

namespace kelvrax {

class TimedBoss {
public:
    virtual ~TimedBoss() = default;
    virtual int CountdownTimer() const = 0;  // seconds left to kill it; 0: it has no limit, or no longer
    virtual bool HasLimit() const { return CountdownTimer() > 0; }

    struct Health {
        float left, full;
    };
    virtual std::optional<Health> WholeHealth() const { return {}; }  // of all its bodies; none: it has just this one
};

}  // namespace kelvrax
