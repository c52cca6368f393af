// Whose battle it is. Rules ask no other player and change nobody else's records, so two battles can run at once: mine
// and a rival's.
//   level.Owner().Count(TaskEnums::TotalKillBosses, 1);      const Loadout unicorn = level.Owner().LoadoutOf(127);
#pragma once

#include <map>

#include "battle/level/BattleRewardItem.h"
#include "data/player/talents/Loadout.h"
#include "framework/events/TaskRenewEventArgs.h"

namespace kelvrax {

enum class EnumSkillCastMode { Manual, Range, Counter };  // by taps alone; when enemies are close; when it was hurt
enum class Caster { Slime, Dryad, Dragon };

// By which share guild, cards and blessings raise what enemies drop
struct DropRates {
    float materials = 0, equipment = 0, gold = 0;
    int allGold = 0;  // %; of what a battle brings, whoever dropped it
};

class BattleOwner {
public:
    virtual ~BattleOwner() = default;

    virtual Loadout LoadoutOf(int slime) const = 0;  // also of one that isn't here
    virtual EnumSkillCastMode Casts() const = 0;
    virtual bool CastsByItself(Caster who) const { return who == Caster::Slime; }
    virtual int Dragon() const { return 0; }      // that comes when called; 0: none
    virtual int GuildLevel() const { return 0; }  // 0: in none
    // The form that a slime took last, for those who have several
    virtual int FormOf(int slime) const = 0;
    virtual void KeepForm(int slime, int form) = 0;

    virtual bool IsReported() const { return false; }  // its waves stand in the records and statistics of this device
    virtual DropRates Rates() const { return {}; }
    virtual float DropMultiple() const { return 1; }  // of the chance that enemies drop something
    // What was found is the owner's at once. Returns what that was: limits take from it, cards add gold.
    virtual BattleRewardItem Won(const BattleRewardItem&) { return {}; }

    virtual void Count(TaskRenewEventArgs) {}  // for quests
    void Count(TaskEnums task, int times) { Count(TaskRenewEventArgs{{{times, task}}}); }
    virtual void Killed(int /*enemy*/) {}
    virtual bool Meets(int /*enemy*/) { return false; }          // for the first time: it is introduced
    virtual bool Expects(int /*enemy*/) const { return false; }  // an event sends some of these today
    virtual void Received(int /*enemy*/) {}                      // one of them has come
};

// Somebody whose records aren't here: a rival, a trial. Nothing is won, and what happens counts for nobody.
class Nobody : public BattleOwner {
public:
    EnumSkillCastMode Casts() const override { return EnumSkillCastMode::Range; }
    int FormOf(int slime) const override {
        const auto form = forms_.find(slime);
        return form == forms_.end() ? 0 : form->second;
    }
    void KeepForm(int slime, int form) override { forms_[slime] = form; }

private:
    std::map<int, int> forms_;
};

}  // namespace kelvrax
