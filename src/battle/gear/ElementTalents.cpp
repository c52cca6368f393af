// The talents of a hero's element that act by themselves.
#include "battle/LevelControl.h"
#include "battle/combat/CureAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/records/BulletAttribute.h"
#include "battle/towers/EntityTower.h"
#include "data/player/talents/Loadout.h"
#include "data/tables/heroes/DataTowerElementsTalents.h"

namespace kelvrax {
namespace {

EntityEnemy* TargetOf(const EntityTower& hero) {
    const TowerAttribute* aim = hero.Level().Towers().GetTowerAttribute(hero.towerId);
    EntityEnemy* target = aim ? aim->currentAttackendEnemy() : nullptr;
    return target && !target->IsDead() ? target : nullptr;
}

// Whoever it looks at for long loses a part of its health.
class ElementPatience final : public Perk {
    struct Numbers {
        float Time = 10, EnemyHP = 0, BossEnemyHP = 0;
        FIELDS(Time, EnemyHP, BossEnemyHP)
    };
    Params<Numbers> numbers_{*this};
    engine::Ref<EntityEnemy> target_;
    float looked_ = 0;

    void OnStart() override { looked_ = 0; }
    void OnFrame(float seconds) override {
        EntityEnemy* target = TargetOf(Tower());
        if (!target || target != target_.Get()) {
            target_ = target;
            looked_ = 0;
            return;
        }
        looked_ += seconds;
        if (looked_ < numbers_->Time) return;
        looked_ = 0;
        Hit(*target, target->PartOfHealth(target->IsBoss() ? numbers_->BossEnemyHP : numbers_->EnemyHP));
    }
};
REGISTER_PERK(ElementPatience, Element, 10001);

// A snack after each fight: enemies that fall heal it.
class ElementSnackBreak final : public Perk {
    struct Numbers {
        float AddHP = 0;
        FIELDS(AddHP)
    };
    Params<Numbers> numbers_{*this};

    void OnEnemyDying(EntityEnemy&) override {
        if (Tower().Stands())
            CureAction(&Tower().Combat(), &Tower().Combat(), Tower().MaxHp() * numbers_->AddHP).ApplyCure();
    }
};
REGISTER_PERK(ElementSnackBreak, Element, 10002);

// What heals it hurts its target.
class ElementHealthyAnger final : public Perk {
    struct Numbers {
        float DamagePercentage = 0;
        FIELDS(DamagePercentage)
    };
    Params<Numbers> numbers_{*this};

    void OnCure(EntityTower& tower, float amount) override {
        EntityEnemy* target = amount > 0 ? TargetOf(tower) : nullptr;
        if (target) Hit(*target, amount * numbers_->DamagePercentage);
    }
};
REGISTER_PERK(ElementHealthyAnger, Element, 10007);

// So many enemies that fell, whoever did it, are worth a shield.
class ElementTrophyShield final : public Perk {
    struct Numbers {
        int EnemyDieNum = 20;
        float ShieldValue = 0;
        FIELDS(EnemyDieNum, ShieldValue)
    };
    Params<Numbers> numbers_{*this};
    int fallen_ = 0;

    void OnEnemyDying(EntityEnemy&) override {
        if (!Tower().Stands() || ++fallen_ < numbers_->EnemyDieNum) return;
        fallen_ = 0;
        const float shield = Tower().MaxHp() * numbers_->ShieldValue;
        Tower().Combat().AddShieldCure(shield);
        Tower().Combat().AddGoldShieldCure(shield);
    }
};
REGISTER_PERK(ElementTrophyShield, Element, 10008);

// Main shots may finish off an elite, unless nothing may kill it at once.
class ElementLuckyFinish final : public Perk {
    struct Numbers {
        float TriggerProbability = 0;
        FIELDS(TriggerProbability)
    };
    Params<Numbers> numbers_{*this};

    void OnBullet(EntityTower&, EntityEnemy& enemy, BulletAttribute& bullet) override {
        const ActionControlType forbidden = enemy.Combat().ActionControlTypeByDeadHit;
        if (!bullet.isMainBullet || !enemy.IsExcutioner() || bullet.deadHitExcutioner) return;
        if (Shares(forbidden, ActionControlType::ElementDeadHitForbid)) return;
        bullet.deadHitExcutioner = Chance(numbers_->TriggerProbability);
    }
};
REGISTER_PERK(ElementLuckyFinish, Element, 10010);

const bool ofElements = Perks::AddSource([](EntityTower& tower, std::vector<PerkRow>& rows) {
    const auto& tables = GetData<DataTowerElementsTalents>();
    for (const int id : LoadoutOf(tower).elements) {
        const auto* talent = tables.GetDRTowerElementsTalents(id);
        const auto* special = talent && talent->AdditionalType != 0
                                  ? tables.GetAdditionalAttribute(talent->AdditionalAllAttributeIds)
                                  : nullptr;
        if (special) rows.push_back({.kind = PerkKind::Element, .id = special->Id, .variable = special->Variable});
    }
});

}  // namespace
}  // namespace kelvrax
