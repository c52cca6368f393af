// Battles without a player, to try things out: any heroes at their best, who cast as soon as they can, against enemies
// that come again, or in any world.
//   ./play --arena 101,104 --foes 1301,1304      ./play --battle 105 --team 101,103
#pragma once

#include "battle/LevelControl.h"
#include "battle/level/ThisPlayer.h"

namespace kelvrax {

struct Trial {
    std::vector<int> team{101};
    std::vector<int> foes;       // none: guards
    int world = 0;               // above 0: its own waves in place of them
    GameMode rules{};            // whose exceptions hold where there is no world
    int level = 200, stars = 0;  // with stars, as in areas that opened later, where these evolve skills
    using Numbered = std::vector<std::pair<int, int>>;
    Loadout gear;                   // what all of them wear
    int elements = 0;               // the talents of their elements, up to this layer
    Numbered artifacts;             // with their levels; each goes to its hero, else to the first without one
    std::vector<int> guildTalents;  // with some, a duel is one of the guild war

    static Loadout Gear(const Numbered& pieces, const Numbered& relics);  // of sets; with their stars
    Loadout LoadoutOf(int towerId) const;
    ArtifactMemberDetailDto ArtifactOf(int towerId) const;
    GameMode Mode() const;
};

// Its heroes are nobody's and wear what the trial says; whoever watches it decides when they cast.
class TrialOwner final : public Nobody {
public:
    TrialOwner(const LevelControl& level, const Trial& trial) : trial_(trial), watches_(level) {}
    Loadout LoadoutOf(int slime) const override { return trial_.LoadoutOf(slime); }
    EnumSkillCastMode Casts() const override { return watches_.Casts(); }
    bool CastsByItself(Caster who) const override { return watches_.CastsByItself(who); }
    int Dragon() const override { return watches_.Dragon(); }
    bool Meets(int enemy) override { return watches_.Meets(enemy); }

private:
    const Trial& trial_;
    ThisPlayer watches_;
};

class Arena : public LevelControl {
public:
    explicit Arena(Trial trial);
    ~Arena() override;
    void OnEnter() override;
    void Gameover(EnumGameOverType type, bool pause) override;  // they rise and go on
    void CompleteWaveEndCallback(int) override;                 // and so does the world
    GameMode GetGameMode() const override { return trial_.Mode(); }
    BattleOwner& Owner() const override { return nobody_; }

private:
    void InitControl() override;

    const Trial trial_;
    mutable TrialOwner nobody_{*this, trial_};
    const int usualArea_;
};

}  // namespace kelvrax
