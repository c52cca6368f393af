// Astral: critical hits gather starlight, which makes the next ones stronger, and from some on shots burst. Four pieces
// bring light along, and much of it saves a hero from falling.
#include <array>

#include "battle/LevelControl.h"
#include "battle/buffs/Buff.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/shots/EntityButtleHitEffect.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"
#include "data/player/equipment/EquipSets.h"

namespace kelvrax {
namespace {

const std::string Starlight = "Starlight", Enchanted = "EnchantedStarblade", Power = "PowerOfTheStars";
constexpr float BurstTime = 1, BurstScale = 0.75f;  // of its picture, for each unit that it reaches
constexpr int BurstsAround = 1;                     // BulletAttribute::needEquipRangeDamageType

class AstralSet final : public TeamPerk {
    struct Two {
        float probability = 0;
        int maxNum1 = 0, maxNum2 = 0, maxNum3 = 0, maxNum4 = 0, maxNum5 = 0;  // stars, by the pieces' quality
        float param2 = 0;                                                     // critical damage of each star
        int number = 0;                                                       // stars from which on shots burst
        float distance = 0, damageMain = 0, damage = 0;
        FIELDS(probability, maxNum1, maxNum2, maxNum3, maxNum4, maxNum5, param2, number, distance, damageMain, damage)
    };
    struct Four {
        float param1 = 0;  // critical resistance that each star takes from the target
        float distanceAdd = 0;
        int starNum = 0;  // stars from which on they save their hero
        float criticalRate = 0;
        int addNum = 0, useNum = 0;
        float hp = 0;
        FIELDS(param1, distanceAdd, starNum, criticalRate, addNum, useNum, hp)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};

    void OnStart() override {
        for (EntityTower* tower : Level().Towers().All()) Begin(*tower);
    }
    void OnRise(EntityTower& tower) override {  // alone, or after a new start for all
        if (Stars(tower) == 0) Begin(tower);
    }
    void Begin(EntityTower& tower) {
        if (four_->addNum < 1) return;
        for (int i = 0; i < four_->addNum; ++i) Give(tower, {.BuffName = Starlight});
        Bless(tower);
    }

    static int Stars(const EntityTower& tower) {
        int stars = 0;
        for (const Buff* star : tower.Combat().GetBuffsByName(Starlight)) stars += !star->IsExpired();
        return stars;
    }
    int MaxNum() const {
        return std::array{two_->maxNum1, two_->maxNum2, two_->maxNum3, two_->maxNum4,
                          two_->maxNum5}[EquipSets::QualityStep(Worn(), Row().id)];
    }
    void Bless(EntityTower& tower) {  // what its stars are enough for
        const int stars = Stars(tower);
        Set(tower, Enchanted, !!two_ && (!!four_ || stars >= two_->number));
        Set(tower, Power, !!four_ && stars >= four_->starNum);
    }
    void Set(EntityTower& tower, const std::string& buff, bool has) {
        has ? Give(tower, {.BuffName = buff}) : tower.RemoveBuff(buff);
    }

    void OnAttack(EntityTower& tower, EntityEnemy&, Volley& volley) override {
        if (!four_) return;
        volley.secondCriticalChance = four_->criticalRate;
        volley.criticalResistance *= std::max(1 - four_->param1 * static_cast<float>(Stars(tower)), 0.f);
    }
    void OnBullet(EntityTower& tower, EntityEnemy&, BulletAttribute& bullet) override {
        if (!two_ || !bullet.critical) return;
        bullet.criticalDamageByEquipSet = two_->param2 * static_cast<float>(Stars(tower));
        if (bullet.isMainBullet && tower.Combat().HaveBuff(Enchanted)) bullet.needEquipRangeDamageType = BurstsAround;
    }
    void OnHit(EntityTower& tower, EntityEnemy& enemy, DamageAction& hit) override {
        if (!two_ || !hit.IsMainEnemy || hit.HurtType != EnumAttackEnemy::CRITICAL) return;
        if (hit.NeedEquipRangeDamageType == BurstsAround) Burst(enemy, hit.DamageValue);
        if (Stars(tower) >= MaxNum() || !Chance(two_->probability)) return;
        Give(tower, {.BuffName = Starlight});
        Bless(tower);
    }
    void Burst(EntityEnemy& enemy, float damage) {
        const float radius = (two_->distance + four_->distanceAdd) / TowerControl::YardsMultiple;
        const engine::Ref<engine::View> stars = enemy.ShowItem(EnumItem::SuitXingguang2, enemy.HarmPoint());
        if (stars) stars->GetNode().SetScale(radius * BurstScale);
        After(BurstTime, [stars] {
            if (stars) stars->Hide();
        });
        Splash(enemy, damage * two_->damage, Within(enemy, radius), 0);
        enemy.ReceiveShare(damage * two_->damageMain, false);
    }

    int RescueTurn() const override { return 2; }
    bool Rescue(EntityTower& tower) override {
        if (!four_ || Stars(tower) < four_->starNum) return false;
        Level().ShowEntity<EntityButtleHitEffect>(EnumEntity::SuitXingguang4,
                                                  EntityDataProjectileHit(tower.HitPoint().WorldPosition()));
        tower.Combat().RemoveStackBuff(Starlight, four_->useNum);
        Bless(tower);
        tower.Combat().Attributes()->HealthPoint().SetBase(tower.Numbers().health * four_->hp);
        return true;
    }
};
REGISTER_PERK(AstralSet, Set, 116);

}  // namespace
}  // namespace kelvrax
