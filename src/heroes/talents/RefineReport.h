// What the statistics hear of refining a rune or the cores of a slime: by how much each talent has changed.
//   const RefineReport report;                             before
//   report.Tell({rune.Attribution.TalentId}, cost);        after
#pragma once

#include "data/player/materials/Purchase.h"
#include "data/player/talents/TalentDtos.h"

namespace kelvrax {

class RefineReport {
public:
    RefineReport();
    void Tell(const std::vector<int>& talents, const std::vector<Price>& cost) const;

private:
    std::vector<MemberTalentDto> before_;
};

}  // namespace kelvrax
