/*
 * Reads and writes the queue of guides as a plain list of names, while each name is stored as a
 * record of its own.
 */
#include "data/player/GuideSpines.h"

#include <algorithm>

namespace kelvrax::MemberDataManager {

std::vector<std::string> GetMemberGuideAnimRecord() {
    std::vector<std::string> guides;
    for (const auto& [id, record] : Collection<GuideSpines>::All()) guides.push_back(record.GuideSpine);
    return guides;
}

void SetMemberGuideAnimRecord(const std::vector<std::string>& guides) {
    std::vector<GuideSpines> records;
    for (const std::string& guide : guides) {
        // The first mention keeps its place: "Blacksmith", "Idle Reward", "Blacksmith" becomes the
        // first two. An unchanged list, order included, isn't written again.
        if (std::ranges::find(records, guide, &GuideSpines::GuideSpine) != records.end()) continue;
        records.emplace_back().GuideSpine = guide;
    }
    if (!std::ranges::equal(records, GetMemberGuideAnimRecord(), {}, &GuideSpines::GuideSpine))
        Collection<GuideSpines>::Replace(records);
}

void RemoveMemberGuideAnimRecord(const std::string& guide) {
    Collection<GuideSpines>::RemoveIf([&](const GuideSpines& record) { return record.GuideSpine == guide; });
}

}  // namespace kelvrax::MemberDataManager
