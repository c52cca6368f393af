// Agnaros raises an altar whose fire burns all enemies. Who dies in it feeds the wrath of the spirits.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/artifacts/ArtifactEmberOfEternity.h"
#include "battle/perks/SkillCounter.h"
#include "battle/shots/EntityEnergy.h"
#include "battle/zones/EntityWallOfFireGround.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"

namespace kelvrax {
namespace {

class AgnarosBreak final : public Perk {  // what the spirits gather makes the whole team stronger for a while
    struct Numbers {
        float Time = 0, param1 = 0, param2 = 0;
        int max = 0;
        FIELDS(Time, param1, param2, max)
    };
    Params<Numbers> numbers_{*this};

public:
    void Overload() {
        EachSlime([this](EntityTower& tower) {
            Give(tower, {.BuffName = "AgnarosOverload",
                         .Value1 = numbers_->param1,
                         .Duration = numbers_->Time,
                         .CustomStackCount = numbers_->max,
                         .Value2 = numbers_->param2 * 100});
        });
    }
};
REGISTER_PERK(AgnarosBreak, Level150, 125);

class DualFireSpiritsSkillHandler final : public Perk {  // deaths charge a second wrath, which weakens enemies
    struct Numbers {
        float probability = 0, damageincrease = 0, movespeed = 0, time = 0;
        int energycount = 0, max = 0, num1 = 0, num2 = 0;
        FIELDS(probability, damageincrease, movespeed, time, energycount, max, num1, num2)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter energy_{*this, SkillCounter::Lasts};
    bool ready_ = false;

    void OnEnemyDying(EntityEnemy& enemy) override {
        if (!Tower().Stands() || energy_.Count() >= numbers_->max || !Chance(numbers_->probability)) return;
        energy_.Set(energy_.Count() + numbers_->energycount);
        EntityEnergy::Send(*this, EnumEntity::DualFireSpiritsTrackEffect, enemy.HarmPoint().WorldPosition(), Tower(),
                           EnumEntity::DualFireSpiritsEffect);
        if (auto* mechanic = Other<AgnarosBreak>()) mechanic->Overload();
    }

public:
    void FirstWrath() { ready_ = ready_ || energy_.Count() >= numbers_->num1; }
    bool Spend() { return std::exchange(ready_, false) && energy_.Spend(numbers_->num2); }
    void Weaken(EntityEnemy& enemy) {
        if (Evolved())
            Give(enemy, {.BuffName = "AgnarosFireSpiritWrath",
                         .Value1 = -numbers_->damageincrease,
                         .Duration = numbers_->time,
                         .Value2 = Newest() ? numbers_->movespeed * -100 : 0});
    }
};
REGISTER_PERK(DualFireSpiritsSkillHandler, Skill, 12502);

class FireSpiritRiteSkillHandler final : public Perk {
    struct Numbers {
        float time = 0, param1 = 0, param2 = 0, attack1 = 0, hpRateMax1 = 0, bossRate1 = 0;
        float emberWeakens = 0;  // comes with his artifact
        int enemyNumber = 0;
        FIELDS(time, param1, param2, attack1, hpRateMax1, bossRate1, emberWeakens, enemyNumber)
    };
    Params<Numbers> numbers_{*this};
    Phase altar_{*this}, wrath_{*this};
    SkillCounter killed_{*this};                                              // at the altar, since the last wrath
    int earned_ = 0;                                                          // further wraths
    static constexpr float Rages = 1.2f, StrikesAfter = 0.5f, Covers = 7.1f;  // from the wall

    void OnStart() override { earned_ = 0; }
    void OnCast(EntityTower&, engine::Vec3) override {
        altar_.Begin(numbers_->time);
        altar_.See(EnumEntity::FireSpiritRitePillarEffect, Road());
        const bool strips = AtItsBest();
        altar_.Lend({.buff = {.BuffName = "AgnarosFireSpiritAltar",
                              .Value1 = ByCaster(numbers_->param1 * Attack()),
                              .Value2 = -((strips ? numbers_->param2 : 0) + numbers_->emberWeakens),
                              .Interval1 = 1},
                     .where = [this](EntityEnemy& enemy) {
                         const float wall = Level().Towers().entityPlayer()->GetWallPointX();
                         return enemy.GetNode().WorldPosition().x <= wall + Covers;
                     }});
        Rage(false);
    }
    void OnEnemyDying(EntityEnemy&) override {
        if (!numbers_ || !altar_.Running() || !Evolved()) return;
        const int needed = std::max(numbers_->enemyNumber, 1);  // his artifact may take off more than there are
        const int killed = (killed_.Count() + 1) % needed;
        killed_.Set(killed);
        earned_ += killed == 0;
    }
    void OnFrame(float) override {
        if (wrath_.Running()) return;
        auto* dual = Other<DualFireSpiritsSkillHandler>();
        if (dual && dual->Spend()) return Rage(true);
        if (earned_ == 0 || !altar_.Running()) return;
        --earned_;
        Rage(false);
    }
    void Rage(bool second) {
        killed_.Set(0);
        wrath_.Begin(Rages);
        wrath_.See(EnumEntity::FireSpiritRiteAngryEffect, Road());
        wrath_.After(StrikesAfter, [=, this] { Strike(second); });
        auto* dual = Other<DualFireSpiritsSkillHandler>();
        if (dual && !second) dual->FirstWrath();
    }
    void Strike(bool second) {
        const bool critical = SkillCritical();
        EachEnemy([&](EntityEnemy& enemy) {
            Hit(enemy, {numbers_->attack1, numbers_->hpRateMax1, numbers_->bossRate1, true}, critical);
            if (second && !enemy.IsDead()) Other<DualFireSpiritsSkillHandler>()->Weaken(enemy);
        });
        if (auto* ember = Other<ArtifactEmberOfEternity>()) ember->DoArtifactBoom();
    }
};
REGISTER_PERK(FireSpiritRiteSkillHandler, Skill, 12501);

class ExplosiveMagicSkillHandler final : public Perk {  // some shots burst, and that hurries it
    struct Numbers {
        float chance = 0, attack = 0, attackSpeed = 0, attack1 = 0, duration1 = 0;
        float emberAttack = 0;  // comes with his artifact
        int max = 0;
        FIELDS(chance, attack, attackSpeed, attack1, duration1, emberAttack, max)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Reach = 1.2f;

    void OnArrive(EntityTower& tower, EntityEnemy& enemy, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        if (!shot || !shot->isMainBullet || !Chance(numbers_->chance)) return;
        const bool critical = SkillCritical();
        const bool inLair = Level().GetGameMode() == GameMode::Dungeons;
        const auto itself = [&enemy](EntityEnemy& other) { return &other == &enemy; };
        EachEnemy(inLair ? Where(itself) : Within(enemy, Reach), [&](EntityEnemy& near) {
            near.HideBuffEffectItemEx("ExplosiveMagic");
            near.ShowBuffEffectItemEx("ExplosiveMagic", EnumItem::FireSpiritRiteExplosionEffect, near.HarmPoint());
            Hit(near, DamageTo(near, {.attack = numbers_->attack}), critical);
        });
        if (Evolved())
            Give(tower, {.BuffName = "AgnarosExplosiveMagic",
                         .Value1 = numbers_->attackSpeed * 100,
                         .Duration = numbers_->duration1,
                         .CustomStackCount = numbers_->max,
                         .Value2 = ((Newest() ? numbers_->attack1 : 0) + numbers_->emberAttack) * 100});
    }
};
REGISTER_PERK(ExplosiveMagicSkillHandler, Skill, 12503);

class RepellingFireWallSkillHandler final : public Perk {
    struct Numbers {
        float time = 0, attack = 0, AllyHP = 0, bossRate1 = 0, attack1 = 0, movespeed = 0, duration1 = 0, distance = 0;
        FIELDS(time, attack, AllyHP, bossRate1, attack1, movespeed, duration1, distance)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float BehindWall = 0.7f;

    void OnStart() override {
        if (numbers_->time <= 0) return;
        Every(numbers_->time, [this] {
            if (!Tower().Stands()) return;
            const EntityPlayer& wall = *Level().Towers().entityPlayer();
            Summon<EntityWallOfFireGround>({wall.GetWallPointX() - BehindWall, Road().y},
                                           {.harm = {numbers_->attack, numbers_->AllyHP, numbers_->bossRate1},
                                            .critical = SkillCritical(),
                                            .weaker = numbers_->attack1,
                                            .slower = numbers_->movespeed,
                                            .seconds = Evolved() ? numbers_->duration1 : 0,
                                            .push = numbers_->distance / TowerControl::YardsMultiple});
        });
    }
};
REGISTER_PERK(RepellingFireWallSkillHandler, Skill, 12504);

}  // namespace
}  // namespace kelvrax
