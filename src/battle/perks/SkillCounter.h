// What a skill gathers: soulfire, hearts, energy. The number stands on the skill's icon, and 0 hides it.
//   SkillCounter soulfire_{*this};   soulfire_.Add(1, 20);   if (soulfire_.Spend(10)) Shock();
//   SkillCounter souls_{*this, SkillCounter::EndsWithHero, 5019};      an artifact says which of its skills gathers
#pragma once

#include "battle/perks/Perk.h"

namespace kelvrax {

class SkillCounter {
public:
    enum Life { EndsWithHero, Lasts };  // whether it is lost when the hero falls
    explicit SkillCounter(Perk& skill, Life life = EndsWithHero, int skillId = 0)
        : skill_(skill), life_(life), skillId_(skillId) {}
    SkillCounter(const SkillCounter&) = delete;
    SkillCounter& operator=(const SkillCounter&) = delete;

    int Count() const { return count_; }
    void Add(int count, int most);
    bool Spend(int count);  // false: there isn't as much
    void Set(int count);

private:
    Perk& skill_;
    const Life life_;
    const int skillId_;  // its row in SettingSkill; 0: that of the perk
    int count_ = 0;
    bool undone_ = true;  // nothing waits for the hero's fall
};

}  // namespace kelvrax
