// Caster: skills are ready sooner. With four pieces they also hurt more and hold enemies for longer.
// All that a hero's skill deals is raised, be it a share of attack, of health or of a shot, and only once: Harm is, a
// plain number takes ByCaster, and a buff that hurts takes either that or IsSkillEffect. What keeps enemies from acting
// takes HeldByCaster.
#include "battle/gear/Gear.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

class CasterSet final : public TeamPerk {
    struct Two {
        float cd = 0;  // the share of what a skill recharges beyond its own duration
        FIELDS(cd)
    };
    struct Four {
        float damageskill = 0, controlskill = 0;
        FIELDS(damageskill, controlskill)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};

    float Cooldown(EntityTower& tower, float seconds) override {
        const SettingSkillData* skill = GetData<DataTower>().getSettingSkillData(tower.ActiveSkillId());
        return seconds - std::max(seconds - (skill ? skill->SkillDuration : 0), 0.f) * two_->cd;
    }
    float SkillShare(EntityTower&) override { return four_->damageskill; }
    float ControlShare(EntityTower&) override { return four_->controlskill; }
};
REGISTER_PERK(CasterSet, Set, 106);

}  // namespace
}  // namespace kelvrax
