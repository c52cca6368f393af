// The three days of a pack that is paid for at once, each with two goods: what waits shines, what was taken is ticked.
//   UI_NODE(PackDays, packDays);   packDays.Show(days);
#pragma once

#include <vector>

#include "data/player/offers/NewbiePack.h"
#include "data/player/rewards/RewardsDto.h"
#include "ui/Widgets.h"

namespace kelvrax {

struct PackDay {
    std::vector<RewardsDto> Rewards;
    MemberDataManager::NewbieDay Now = MemberDataManager::NewbieDay::Ahead;
};

class PackDays final : public Panel {
public:
    void Show(const std::vector<PackDay>& days);

private:
    void ShowDay(int day, const PackDay& shown);
};

}  // namespace kelvrax
