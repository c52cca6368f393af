// Nyx: some shots kill at once. With four pieces each hero escapes death one time: it fights on in an illusion, where
// nothing hurts or heals it. When that ends with enemies in range it falls, else it is as good as new.
#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/shots/EntityButtleHitEffect.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

class NyxSet final : public TeamPerk {
    struct Two {
        float probability = 0;  // shared by the team
        FIELDS(probability)
    };
    struct Four {
        float time = 0, damage = 0;
        FIELDS(time, damage)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};
    enum class Escape { Left, Now, Used };
    PerTower<Escape> escapes_;

    void OnStart() override { escapes_.Clear(); }
    void OnRise(EntityTower&) override {  // then everybody may escape anew
        for (const EntityTower* tower : Level().Towers().All())
            if (!InIllusion(*tower)) escapes_.Forget(*tower);
    }

    // Its chance takes the place of a lucky finish.
    void OnBullet(EntityTower&, EntityEnemy& enemy, BulletAttribute& bullet) override {
        if (!two_ || !bullet.isMainBullet || bullet.deadHit || !CanKill(enemy)) return;
        bullet.deadHit = bullet.deadHitByNyx = Chance(two_->probability / static_cast<float>(TeamSize()));
        bullet.deadHitExcutioner = bullet.deadHit && enemy.IsExcutioner();
    }
    bool CanKill(const EntityEnemy& enemy) const {
        const std::string& rank = enemy.Combat().monsterType;
        return !AgainstGiant() && !enemy.IsBoss() && (rank == "Elite" || rank == "Ordinary") &&
               !Shares(enemy.Combat().ActionControlTypeByDeadHit, ActionControlType::EquipDeadHitForbid);
    }
    void OnHit(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        constexpr float Big = 1.6f;
        if (!hit.DeadHitByNyx || hit.HurtType != EnumAttackEnemy::DEADHIT) return;
        const auto mark = Level().ShowEntity<EntityButtleHitEffect>(
            EnumEntity::SuitYingyueChujue, EntityDataProjectileHit(enemy.Combat().BuffBottomPosition));
        if (mark && enemy.IsBig()) mark->SetScale(Big);
    }

    int RescueTurn() const override { return 5; }
    bool Rescue(EntityTower& tower) override {
        if (tower.IsSeal || !four_) return false;
        Escape& escape = escapes_[tower];
        if (escape != Escape::Left) return escape == Escape::Now;
        engine::Log::Debug("==HP归零,史莱姆进入幻觉空间=====》");
        escape = four_->time > 0 ? Escape::Now : Escape::Used;
        if (escape == Escape::Now)
            Give(tower, {.BuffName = "NyxMoonIllusion", .Duration = four_->time},
                 [this, tower = engine::Ref<EntityTower>(tower)] { End(tower.Get()); });
        return true;
    }
    void End(EntityTower* tower) {
        if (!tower || tower->IsDead()) return;
        escapes_[*tower] = Escape::Used;
        if (!Enemies(&EntityEnemy::InReach).empty()) {
            tower->OnDead(false);
            return;
        }
        tower->Combat().Attributes()->HealthPoint().SetBase(tower->MaxHp());
        tower->Combat().CurrentShield().Reset();
    }
    bool InIllusion(const EntityTower& tower) const {
        const Escape* escape = escapes_.Find(tower);
        return escape && *escape == Escape::Now;
    }
    void OnCure(EntityTower& tower, float) override {
        if (!InIllusion(tower)) return;
        tower.Combat().Attributes()->HealthPoint().SetBase(0);
        tower.Combat().Attributes()->ShieldValue().SetBase(0);
    }
    void OnTalent(EntityTower& tower) override { OnCure(tower, 0); }
    float DamageShare(EntityTower& tower) override { return InIllusion(tower) ? four_->damage : 0; }
};
REGISTER_PERK(NyxSet, Set, 110);

}  // namespace
}  // namespace kelvrax
