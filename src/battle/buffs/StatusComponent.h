// The statuses of one fighter, by the id of their row, in the order in which they came.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/tables/skills/DataStatusConfig.h"

namespace kelvrax {

class CombatEntity;
class StatusAbility;

class StatusComponent {
public:
    explicit StatusComponent(CombatEntity& bearer) : bearer_(bearer) {}

    StatusAbility& AttachStatus(const StatusConfig& config);
    void OnStatusRemove(StatusAbility& status);  // takes it from the list and tells the fighter's body
    void OnStatusesChanged();                    // what they forbid may have changed
    void OnTimesChanged() { next_ = 0; }         // one may end earlier
    const std::vector<StatusAbility*>& Of(const std::string& id) const;
    std::vector<StatusAbility*> All() const;
    void Update();  // ends those whose time is over

private:
    CombatEntity& bearer_;
    std::map<std::string, std::vector<StatusAbility*>> statuses_;
    double next_ = 0;  // nothing ends before
};

}  // namespace kelvrax
