// What silver buys during a battle: levels of talents, each for all heroes of the team at once. What they cost follows
// the levels bought in this battle, not those that the player brings along, so the first ones are cheap for everybody.
#pragma once

#include "battle/talents/TeamFortress.h"
#include "data/player/talents/TalentDtos.h"

namespace kelvrax {

NAMED_ENUM(TalentsIncreaseEnum, One = 1, Ten = 10, Fifty = 50, Max = 99999)  // levels that one purchase brings

class TalentShop {
public:
    using Talents = std::vector<GameTalentDto>;  // in the order of their rows
    explicit TalentShop(TeamFortress& team) : team_(team) {}

    void InitUnLockTalentsCommon(bool championship);  // with the levels that the heroes bring along
    void RefreshUnLockTalentsCommon(TalentsIncreaseEnum step);
    TalentsIncreaseEnum Step() const { return step_; }

    const Talents& GetDicGameTalentByTowerId(int towerId) const;  // empty: it isn't in the team
    const GameTalentDto* GetGameTalentDto(int towerId, int talentId) const;
    int MaxLevel(const GameTalentDto& talent) const;

    bool UpgradeTalentCommon(int talentId, int levels);  // false: nobody can have more
    void RefreshGameTalentCommon(int talentId);          // what it rests on has changed

private:
    struct Hero {
        int towerId = 0;
        std::map<int, TowerTalent> own;  // what its skills add to talents
        Talents talents;
    };
    static GameTalentDto* Find(Hero& hero, int talentId);
    void AddTalents(Hero& hero, const Loadout& loadout) const;
    void Update(Hero& hero, GameTalentDto& talent);
    void Price(const Hero& hero, GameTalentDto& talent) const;
    void PriceAll();
    double Worth(const Hero& hero, int talentId, int level, bool withOwn = true) const;
    int Gain(const GameTalentDto& talent) const;
    void RaiseAttack(Hero& hero);

    TeamFortress& team_;
    bool championship_ = false;
    TalentsIncreaseEnum step_ = TalentsIncreaseEnum::One;
    std::vector<Hero> heroes_;
};

}  // namespace kelvrax
