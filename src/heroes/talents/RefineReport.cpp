#include "heroes/talents/RefineReport.h"

#include "data/player/analytics/SystemReports.h"
#include "data/player/talents/TalentController.h"

namespace kelvrax {
namespace {

const MemberTalentDto* FindTalent(const std::vector<MemberTalentDto>& talents, int id) {
    const auto found = std::ranges::find(talents, id, [](const MemberTalentDto& talent) { return talent.Talent->Id; });
    return found == talents.end() ? nullptr : &*found;
}

// Shares are told in percent.
std::int64_t ToldValue(const MemberTalentDto& talent) {
    const std::string& category = talent.Talent->AttributeCategory;
    return static_cast<std::int64_t>(talent.attribute * (category == "2" || category == "3" ? 100 : 1));
}

}  // namespace

RefineReport::RefineReport() {
    if (Statistics::Hears()) before_ = TalentController::GetMemberTalentDtos();
}

void RefineReport::Tell(const std::vector<int>& talents, const std::vector<Price>& cost) const {
    if (before_.empty()) return;
    const std::vector<MemberTalentDto> after = TalentController::GetMemberTalentDtos();
    for (const int id : talents) {
        const MemberTalentDto* was = FindTalent(before_, id);
        const MemberTalentDto* is = FindTalent(after, id);
        if (!was) continue;
        const std::int64_t old = ToldValue(*was), now = is ? ToldValue(*is) : 0;
        Statistics::Track("system_refine", Parameters{{"change_attr_type", ReportText::Name(was->Talent->TalentName)},
                                                      {"old_attr_value", old},
                                                      {"new_attr_value", now},
                                                      {"attr_change_num", std::abs(now - old)}} +
                                               SystemReports::Paid(cost));
    }
}

}  // namespace kelvrax
