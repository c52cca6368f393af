// The numbers with which the heroes of one battle fight: each hero's talents, raised by its loadout and by what counts
// in this kind of battle. What a hero has no talent for doesn't count, but for what only element trees give.
//   TeamFortress team({Loadout::OfPlayer(101), Loadout::OfPlayer(108)}, TeamFortress::LayersIn(mode));
#pragma once

#include "battle/talents/TalentFilter.h"
#include "data/player/talents/FortressSource.h"
#include "framework/GameMode.h"

namespace kelvrax {

class TeamFortress {
public:
    using Layers = std::vector<FortressLayer>;
    static Layers LayersIn(GameMode gameMode);

    TeamFortress() = default;
    TeamFortress(std::vector<Loadout> team, Layers layers, TalentFilter filter = {});  // with the talents as they are

    const std::vector<Loadout>& Team() const { return team_; }  // in the order of their places
    const Loadout* GetLoadout(int towerId) const;               // null: it isn't in the team, like below
    const TalentFilter& Filter() const { return filter_; }
    const MemberFortressDto* GetMemberFortressDtoByTowerId(int towerId) const;

    // What a talent is worth to a hero, from what its level gives; `own`: what the hero's skills add to it.
    double CombineAttribute(int towerId, int talentId, double attribute, const TowerTalent* own = nullptr) const;
    void SetTalent(int towerId, int talentId, double value);  // the value that counts from now on
    void SetFortress(int towerId, const MemberFortressDto& fortress) { fortresses_[towerId] = fortress; }

    void ReadAgain(std::vector<Loadout> team);  // buffs of the town have run out; the talents stay until they are set

private:
    void SetTalents(const Loadout& hero);

    std::vector<Loadout> team_;
    Layers layers_;
    TalentFilter filter_;
    std::map<int, MemberFortressDto> others_;      // all but the talents
    std::map<int, MemberFortressDto> fortresses_;  // the talents with it
};

}  // namespace kelvrax
