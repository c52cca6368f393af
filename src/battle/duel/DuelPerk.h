// A relic that acts in duels. What one does to the rival hangs on the rival's first hero, so each side asks only its
// own perks: those are registered under OnRival and their id.
#pragma once

#include "battle/controls/TowerControl.h"
#include "battle/duel/Duel.h"
#include "battle/gear/Gear.h"

namespace kelvrax {

class DuelPerk : public TeamPerk {
public:
    static constexpr int OnRival = 1'000'000;

    virtual void OnWeather(float& /*stronger*/, float& /*weaker*/) {}  // shares of damage that it gives and takes
    virtual int LevelChange() { return 0; }  // of an enemy that fell here, and is the rival's from now on

protected:
    DuelSide* Side() const { return dynamic_cast<DuelSide*>(&Level()); }  // none: it is no duel
    // Of two twins one counts in the guild war, the other in the arena.
    bool Counts() const { return Side() && (Row().id / 1000 % 1000 == 202) == (Mode() == GameMode::GuildWar); }
    EnumWeather Weather() const { return Side()->GetDuel().Weather(); }
    ElementRelationConfig* Elements() const;  // for our heroes; none: they don't count here
};

template <class Call>
void EachDuelPerk(const DuelSide& side, Call call) {
    side.Towers().Tell(nullptr, [&](Perk& perk) {
        if (auto* relic = dynamic_cast<DuelPerk*>(&perk)) call(*relic);
    });
}

}  // namespace kelvrax
