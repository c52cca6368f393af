// Which talents a battle switches off, and which have the same value for everybody there.
#pragma once

#include <map>
#include <set>

namespace kelvrax {

class TalentFilter {
public:
    TalentFilter() = default;  // most battles take all talents as they are
    explicit TalentFilter(std::set<int> disabled, std::map<int, double> fixed = {})
        : disabled_(std::move(disabled)), fixed_(std::move(fixed)) {}

    // What can't be read limits nothing; the log says so.
    static TalentFilter Create(int worldId);  // arena and guild war
    static TalentFilter Create4Fbm(int worldId, int dungeonId, int difficulty);
    static TalentFilter Create4GuildRaid(int worldId);

    bool IsDisabled(int talentId) const { return disabled_.contains(talentId); }
    bool CanChangeTalent(int talentId) const { return !IsDisabled(talentId) && !fixed_.contains(talentId); }
    double FilterValue(int talentId, double attribute) const {  // what it is worth here
        const auto fixed = fixed_.find(talentId);
        return IsDisabled(talentId) ? 0 : fixed == fixed_.end() ? attribute : fixed->second;
    }
    const std::set<int>& Disabled() const { return disabled_; }
    const std::map<int, double>& Fixed() const { return fixed_; }

private:
    std::set<int> disabled_;
    std::map<int, double> fixed_;
};

}  // namespace kelvrax
