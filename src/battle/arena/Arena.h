// Battles without a player, to try things out: any heroes at their best, who cast as soon as they can, against enemies
// that come again, or in any world.
//   ./play --arena 101,104 --foes 1301,1304      ./play --battle 105 --team 101,103
#pragma once

#include "battle/LevelControl.h"
#include "data/player/talents/Loadout.h"

namespace kelvrax {

struct Trial {
    std::vector<int> team{101};
    std::vector<int> foes;       // none: guards
    int world = 0;               // above 0: its own waves in place of them
    int level = 200, stars = 0;  // with stars, as in areas that opened later, where these evolve skills
    using Numbered = std::vector<std::pair<int, int>>;
    Loadout gear;        // what all of them wear
    Numbered artifacts;  // with their levels; each goes to its hero, else to the first without one

    static Loadout Gear(const Numbered& pieces, const Numbered& relics);  // of sets; with their stars
    ArtifactMemberDetailDto ArtifactOf(int towerId) const;
    GameMode Mode() const;
};

class Arena final : public LevelControl {
public:
    explicit Arena(Trial trial);
    ~Arena() override;
    void OnEnter() override;
    void Gameover(EnumGameOverType type, bool pause) override;  // they rise and go on
    GameMode GetGameMode() const override { return trial_.Mode(); }

private:
    Loadout LoadoutOf(int towerId) const override;
    void InitControl() override;

    const Trial trial_;
    const int usualArea_;
};

}  // namespace kelvrax
