// Beside EntityEnemy, for a boss that ends the battle unless it is killed in time. Screens show its clock.
#pragma once

namespace kelvrax {

class TimedBoss {
public:
    virtual ~TimedBoss() = default;
    virtual int CountdownTimer() const = 0;  // seconds left to kill it; 0: it has no limit, or no longer
};

}  // namespace kelvrax
