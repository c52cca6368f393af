// The team's skills that have a button. They cool down here, and are cast by themselves as the player has set it; a
// battle does that without a screen, which only shows them and hands on taps.
#pragma once

#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "battle/controls/SkillCast.h"
#include "battle/level/BattleOwner.h"
#include "battle/perks/FieldClock.h"

namespace kelvrax {

class GameSkillCastControl : public engine::Trackable {
public:
    explicit GameSkillCastControl(LevelControl& level) : level_(level) {}
    void OnEnter();  // the team stands
    void Update(const BattleTime& time);

    const std::vector<std::unique_ptr<SkillCast>>& Casts() const { return casts_; }  // in the order of their buttons
    SkillCast* GetSlimeSkillBtnItem(int towerId) const;                              // none: it has none
    engine::Vec3 GetSkillPos(const EntityTower& tower) const;

    EnumSkillCastMode GetSkillCastMode() const;
    bool IsSwitchSkillSlime() const;
    void CastAtOnce() { atOnce_ = true; }  // whatever the player wants: as soon as anybody is in range
    // Here skills are cast by themselves from that second on, whatever the player has set for other battles. Who holds
    // a skill's button switches that off and on.
    void CastHere(float from);
    bool SwitchesHere() const { return here_.has_value(); }
    void SwitchHere() { here_ = !*here_; }
    void ReleasedSkillCaseMode3(const EntityTower& tower);  // an enemy has hurt it
    void RestSkillCd();                                     // all are ready

    struct Passive {
        int skillId = 0;
        bool banned = false;
    };
    const std::vector<Passive>& Passives() const { return passives_; }  // unlocked ones
    // Some come and go with a slime's form.
    void DoShowAndHidePassiveSkillBtns(const std::vector<int>& hide, const std::vector<int>& show);
    bool ShowsPassive(int settingSkillId) const { return !hiddenPassives_.contains(settingSkillId); }

private:
    void AddSkillsOf(EntityTower& tower);
    void AddSkillsOf(EntityTower& tower, Perk& artifact);
    bool EnemiesClose() const;

    LevelControl& level_;
    std::vector<std::unique_ptr<SkillCast>> casts_;
    std::vector<Passive> passives_;
    std::set<int> hiddenPassives_;
    bool atOnce_ = false;
    std::optional<bool> here_;
    float wait_ = 0;  // seconds
};

}  // namespace kelvrax
