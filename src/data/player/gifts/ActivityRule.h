// What is special about single gift activities: whether they may begin, when they are over, what comes with them. A
// rule stands beside the feature that it belongs to:
//   class NewbiePackRule final : public ActivityRule {
//       bool Match(int activityId) const override { return activityId == 9; }
//       bool CanEnableByDefault(const DRSettingGiftActivity&) const override { return ...; }
//   };
//   REGISTER_INSTANCE(ActivityRule, NewbiePackRule);
#pragma once

#include <algorithm>

#include "data/player/gifts/GiftActivityVo.h"
#include "data/player/gifts/GiftBagDataManager.h"
#include "framework/InstanceManager.h"

namespace kelvrax {

class ActivityRule {
public:
    using Row = DRSettingGiftActivity;
    using Record = MemberGiftActivityDo;

    virtual ~ActivityRule() = default;
    virtual bool Match(int activityId) const = 0;

    virtual bool CanEnableByDefault(const Row&) const { return true; }               // for who hasn't begun it
    virtual bool CanGoOn(const Row&) const { return true; }                          // for who has
    virtual bool CheckCanRestart(const Row&, const Record*) const { return false; }  // once it is over
    virtual bool IsActEnd(const Row&) const { return false; }                        // before its time
    virtual std::optional<std::int64_t> EndsAt(const Record&) const { return {}; }   // ms; none: after its days
    virtual void AdjustPurchaseCount(GiftBagVo&) const {}
    virtual void HandleComingHome(const Row&, const Record*) const {}  // notes what its answers rest on
    virtual void HandleActivityStarted(const GiftActivityVo&) const {}
    virtual void HandleActivityReset(int /*activityId*/) const {}  // the server has ended the old run

    // Whether the answer of any of an activity's rules is true.
    template <class F>
    static bool Any(int activityId, F answer) {
        return std::ranges::any_of(InstanceManager::GetAll<ActivityRule>(),
                                   [&](const auto& rule) { return rule->Match(activityId) && answer(*rule); });
    }
    template <class F>
    static void Each(int activityId, F tell) {
        for (const auto& rule : InstanceManager::GetAll<ActivityRule>())
            if (rule->Match(activityId)) tell(*rule);
    }
};

}  // namespace kelvrax
