#include "battle/buffs/StatusComponent.h"

#include <algorithm>
#include <limits>

#include "battle/buffs/StatusAbility.h"
#include "battle/combat/CombatEntity.h"

namespace kelvrax {

StatusAbility& StatusComponent::AttachStatus(const StatusConfig& config) {
    StatusAbility& status = bearer_.AddChild<StatusAbility>(config);
    statuses_[config.ID].push_back(&status);
    next_ = 0;
    return status;
}
void StatusComponent::OnStatusRemove(StatusAbility& status) {
    const auto list = statuses_.find(status.StatusConfig.ID);
    if (list == statuses_.end() || std::erase(list->second, &status) == 0) return;
    if (list->second.empty()) statuses_.erase(list);
    OnStatusesChanged();
    if (CombatBody* body = bearer_.Body()) body->OnRemoveStatus({status});
}
void StatusComponent::OnStatusesChanged() {
    bearer_.StatusActionControlType = ActionControlType::None;
    for (const StatusAbility* status : All()) bearer_.StatusActionControlType |= status->Controls();
}
const std::vector<StatusAbility*>& StatusComponent::Of(const std::string& id) const {
    static const std::vector<StatusAbility*> none;
    const auto list = statuses_.find(id);
    return list == statuses_.end() ? none : list->second;
}
std::vector<StatusAbility*> StatusComponent::All() const {
    std::vector<StatusAbility*> all;
    for (const auto& [id, list] : statuses_) all.insert(all.end(), list.begin(), list.end());
    return all;
}
void StatusComponent::Update() {
    if (bearer_.Now() < next_) return;
    next_ = std::numeric_limits<double>::infinity();
    for (StatusAbility* status : All()) {
        if (status->EndsAt() <= bearer_.Now())
            status->EndAbility();
        else
            next_ = std::min(next_, status->EndsAt());
    }
}

}  // namespace kelvrax
