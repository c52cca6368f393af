// Guardianship: a broken shield leaves an aegis behind. With four pieces the aegis comes back by itself, and whoever
// hits a hero without a shield loses a share of its own hit points.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/gear/Gear.h"
#include "data/player/equipment/EquipSets.h"

namespace kelvrax {
namespace {

const std::string Guarded = "GuardianshipHolyAegis", Counter = "GuardianshipShieldCounter";

class GuardianshipSet final : public TeamPerk {
    struct Two {
        float damage = 0, time = 0;
        float hp = 0;  // the most that one hit takes, as a share of the hero's hit points or shield
        FIELDS(damage, time, hp)
    };
    struct Four {
        float damage = 0, boss = 0;  // bosses lose less by this share
        FIELDS(damage, boss)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};
    PerTower<float> waits_;  // seconds until the next aegis

    void OnStart() override {
        Every(0, [this] { EachSlime([this](EntityTower& tower) { Wait(tower, Level().Now().dt); }); });
    }
    void OnRise(EntityTower& tower) override { waits_.Forget(tower); }
    void Wait(EntityTower& tower, float seconds) {
        float& left = waits_[tower];
        if (left > 0) left -= seconds;
        if (left <= 0 && !!four_) ShowEffectAegis(tower);
    }
    void ShowEffectAegis(EntityTower& tower) {
        if (!two_ || !tower.Stands() || tower.HP() <= 0 || tower.Combat().HaveBuff(Guarded)) return;
        Give(tower, {.BuffName = Guarded, .Duration = two_->time});
        waits_[tower] = EquipSets::GetAegisCd(Worn());
    }

    void OnShield(EntityTower& tower, AttributeType which, bool stands) override {
        if (!two_ || which != AttributeType::ShieldValue) return;
        if (!stands && waits_[tower] <= 0) ShowEffectAegis(tower);
        if (!four_ || Mode() == GameMode::GuildRaid) return;
        if (stands)
            tower.RemoveBuff(Counter);
        else if (tower.HP() > 0)
            Give(tower, {.BuffName = Counter});
    }

    float Aegis(EntityTower& tower, float damage) override {
        if (!two_ || !tower.Combat().HaveBuff(Guarded)) return 0;
        const float most = std::max(tower.MaxHp(), tower.Attribute(AttributeType::ShieldValueMax)) * two_->hp;
        return std::min(std::max((1 - two_->damage) * damage, 0.f), most);
    }
    float DamageReturn(EntityTower& tower, const CombatEntity& attacker) override {
        const CombatEntity* owner = attacker.Owner();
        if (!four_ || !owner || attacker.IsSpecialMonster || !tower.Combat().HaveBuff(Counter)) return 0;
        const float share = attacker.monsterType == "Boss" ? 1 - four_->boss : 1;
        return share * four_->damage * owner->AttributeValue(AttributeType::HealthPointMax);
    }
};
REGISTER_PERK(GuardianshipSet, Set, 115);

}  // namespace
}  // namespace kelvrax
