// Eternal: blows hurt less at once, and go on hurting for a while. With four pieces a hero in trouble gets a gold
// shield; once it is broken, the whole team waits for the next.
#include <cmath>

#include "battle/LevelControl.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/gear/Gear.h"

namespace kelvrax {
namespace {

const std::string Delayed = "PermanentImmortalAvatar", Shielded = "PermanentGoldShield";

// The rest of one blow, in equal parts
class Remains final : public StatusBehaviour {
public:
    Remains(float pace, float damage) : pace_(pace), damage_(damage) {}

private:
    void OnActivate() override {
        Every(pace_, [this] {
            DamageActionEx hit(Status().CreatorEntity(), Status().OwnerEntity());
            hit.DamageSource = DamageSource::Buff;
            hit.Effect = DamageOfEffect{.Value = damage_, .Status = &Status()};
            hit.ApplyDamage();
        });
    }
    const float pace_, damage_;
};

class PermanentSet final : public TeamPerk {
    struct Two {
        float damage = 0, damageRemain = 0;  // shares of a blow: at once, and later
        float time = 0, timeDamage = 0;      // seconds between two parts, and how large each is
        FIELDS(damage, damageRemain, time, timeDamage)
    };
    struct Four {
        float hp = 0, damage = 0, cd = 0;
        FIELDS(hp, damage, cd)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};
    Phase wait_{*this};  // for the whole team
    engine::Ref<EntityTower> shielded_;

    void OnStart() override {
        AtEnd([this] {
            if (shielded_) TakeGoldShield(*shielded_);
        });
    }
    float ImmortalShare(EntityTower&) override { return two_->damage; }
    void OnHurt(EntityTower& tower, DamageAction& hit) override {
        if (hit.DamageValue > 0 && hit.DamageSource == DamageSource::Attack && hit.DamageValuePermanent > 0)
            DoDamageRemain(tower, hit.DamageValuePermanent);
        LookAtGoldShield();
        if (!!four_) GetGoldShield(tower);
    }

    void DoDamageRemain(EntityTower& tower, float blow) const {
        const auto* row = GetData<DataStatusConfig>().GetData(Delayed);
        if (!row || two_->damageRemain <= 0 || two_->time <= 0 || two_->timeDamage <= 0 || !tower.Stands()) return;
        StatusAbility* status = tower.Combat().AttachStatus(*row);
        if (!status) return;
        status->SetCreatorEntity(&tower.Combat());
        status->SetOwnerEntity(&tower.Combat());
        const float parts = std::ceil(1 / two_->timeDamage) + 0.5f;  // it ends after the last of them
        status->Duration = static_cast<int>(parts * two_->time * 1000);
        status->Add<Remains>(two_->time, two_->damageRemain * blow * two_->timeDamage);
        status->TryActivateAbility();
    }

    void GetGoldShield(EntityTower& tower) {
        if (wait_.Running() || tower.HP() >= tower.MaxHp() * four_->hp) return;
        for (const EntityTower* other : Level().Towers().All())
            if (other->Attribute(AttributeType::GoldShieldValue) > 0) return;
        CappedValue shield = tower.Combat().CurrentGoldShield();
        shield.SetMaxValue(tower.MaxHp() * four_->damage);
        if (shield.MaxValue() == 0) return;  // there are none here
        shield.Reset();
        shielded_ = tower;
        tower.Marks().Came(Shielded);
    }
    void OnShield(EntityTower&, AttributeType, bool) override { LookAtGoldShield(); }
    void LookAtGoldShield() {  // also after each blow: two in one frame may bring it and break it
        if (!shielded_ || shielded_->Attribute(AttributeType::GoldShieldValue) > 0) return;
        TakeGoldShield(*shielded_);
        wait_.Begin(four_->cd);
    }
    void OnFall(EntityTower& tower) override {
        if (shielded_.Get() == &tower) TakeGoldShield(tower);
    }
    void TakeGoldShield(EntityTower& tower) {
        shielded_.Reset();
        if (!tower.CombatSide()) return;
        tower.Combat().CurrentGoldShield().SetMaxValue(0);
        tower.Combat().CurrentGoldShield().Reset();
        tower.Marks().Gone(Shielded);
    }
};
REGISTER_PERK(PermanentSet, Set, 113);

}  // namespace
}  // namespace kelvrax
