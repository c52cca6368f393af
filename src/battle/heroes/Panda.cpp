// Panda strikes like a bear, dodges like a cat, and lets bamboo grow where enemies fall near the wall.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "battle/perks/NearWall.h"
#include "battle/perks/Spared.h"
#include "battle/reactions/Reactions.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Whose health falls below half is cushioned for a while: hits leave it a share of its hit points.
class PandaBreak final : public Perk {
    struct Numbers {
        float Time = 0, param1 = 0, param2 = 0;
        FIELDS(Time, param1, param2)
    };
    Params<Numbers> numbers_{*this};
    // Remembers which towers had their protection, so that a tower hovering around half its health
    // isn't cushioned again at each hit.
    SparedHeroes used_;

    Hears Whom() const override { return Hears::All; }
    void OnStart() override {
        used_.Clear();
        // The rate is written into the towers present at the start. OnHurt lends just the buff and
        // its duration and passes no rate with it, so without this loop the protection would have
        // no number from here to work with.
        for (EntityTower* tower : Level().Towers().All())
            Set(*tower, &CombatTraits::pandaProtectionRate, numbers_->param1);
    }
    // Runs for the hits on any tower, not just Panda's own, because Whom asks for all of them.
    void OnHurt(EntityTower& tower, DamageAction&) override {
        // The health must be below half, not at it: of 1000 hit points, a tower at 500 gets
        // nothing and one at 499 does. A Time of zero or less switches the whole perk off.
        if (numbers_->Time <= 0 || !tower.Stands() || tower.HP() >= tower.MaxHp() / 2 || used_.Has(tower)) return;
        // The entry outlasts the buff by param2, which is the pause between two protections. With
        // Time 5 and param2 20 the tower is entered for 25, so it stands 20 without cushion before
        // it can get the next one.
        used_.Begin(tower, numbers_->Time + numbers_->param2);
        Lend(tower, {.BuffName = "PandaProtection", .Duration = numbers_->Time});
    }
};
REGISTER_PERK(PandaBreak, Level150, 126);

class PandaBearStrengthSkillHandler final : public Perk {  // its shots sometimes reach somebody else, too
    struct Numbers {
        float time = 0, chance = 0, attack = 0, aoeAttack = 0, probability = 0;
        FIELDS(time, chance, attack, aoeAttack, probability)
    };
    Params<Numbers> numbers_{*this};
    // Begun by OnCast and asked by OnHit. The shots go by this phase and not by the buff on the
    // tower.
    Phase strong_{*this};
    static constexpr float Reach = 2;

    void OnCast(EntityTower& tower, engine::Vec3) override {
        strong_.Begin(numbers_->time);
        // The share becomes a percentage: an attack of 0.3 is given as 30.
        strong_.Give(tower, {.BuffName = "PandaIncreaseATK",
                             .Value1 = numbers_->attack * 100,
                             .Duration = numbers_->time});  // its icon counts down
    }
    void OnHit(EntityTower&, EntityEnemy&, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        // The roll comes last, so it is made just for shots that could paw at all. Hits without a
        // slime's bullet don't count, nor do shots that kill at once, whose damage is no measure
        // for a share.
        if (!strong_.Running() || !shot || shot->KillsAtOnce() || !Chance(numbers_->chance)) return;
        // The second blow needs a first one that met somebody who survived it, and then a roll of
        // its own. It looks for its target afresh, so it may land on another enemy. Its result
        // isn't needed, as there is no third.
        if (Paw(hit) && Newest() && Chance(numbers_->probability)) Paw(hit);
    }
    // Picks one enemy that can be attacked, who need not be the one the shot hit, and deals it a
    // share of that shot's damage. A hit for 200 with an aoeAttack of 0.5 is worth 100 before
    // ByCaster.
    bool Paw(const DamageAction& hit) {  // whether whom it met still stands
        const std::vector<EntityEnemy*> met = Some(1, &EntityEnemy::CanAttacked);
        if (met.empty()) return false;
        EntityEnemy& enemy = *met.front();
        const float damage = ByCaster(hit.DamageValue * numbers_->aoeAttack);
        // Before it is evolved this fits nobody, so the splash below hurts no one further and just
        // brings its effect. The target itself is left out because it gets its damage directly,
        // and would otherwise take it twice.
        const auto others = [&](EntityEnemy& other) {
            return Evolved() && &other != &enemy && Within(enemy, Reach).Fits(other);
        };
        PlaySound(EnumSound::tf_PandaSkill);
        enemy.ReceiveShare(damage, hit.IsCritical);
        Splash(enemy, damage, others, Evolved() ? EnumItem::BearStrengthEffect : EnumItem::BearStrengthOnlyEffect,
               hit.IsCritical);
        // Asked after both the blow and the splash, so that OnHit doesn't strike again when this
        // one was deadly.
        return !enemy.IsDead();
    }
};
REGISTER_PERK(PandaBearStrengthSkillHandler, Skill, 12601);

class PandaCatAgilitySkillHandler final : public Perk {  // criticals make it nimble, and then its shots claw
    struct Numbers {
        float duration1 = 0, damagereduce = 0, param1 = 0, aoeAttack = 0;
        int max = 0, stack = 0;
        FIELDS(duration1, damagereduce, param1, aoeAttack, max, stack)
    };
    Params<Numbers> numbers_{*this};
    // The tangent of 30 degrees, so that Claw can compare heights with widths and needs no angle.
    static constexpr float Reach = 2, Steep = 0.577f;  // 30 degrees up or down

    void OnHit(EntityTower& tower, EntityEnemy& enemy, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        // Further bullets of the same shot neither claw nor add stacks; otherwise a volley would
        // fill them at once.
        if (!shot || !shot->isMainBullet) return;
        // Read before this hit can add its own stack. The critical that brings the first stack
        // therefore doesn't claw yet; the next hit does, if one stack is enough.
        const int stacks = tower.Combat().GetBuffStackCount("PandaCatAgility");
        if (Evolved() && !shot->KillsAtOnce() && stacks >= (Newest() ? 1 : numbers_->stack))
            Claw(enemy, ByCaster(hit.DamageValue * numbers_->aoeAttack), hit.IsCritical);
        // With a max of 3, criticals at 0, 1 and 2 stacks give the buff, and at 3 they don't.
        if (hit.IsCritical && stacks < numbers_->max)  // at its nimblest, it isn't renewed
            Give(tower, {.BuffName = "PandaCatAgility",
                         .Value1 = numbers_->damagereduce,
                         .Duration = numbers_->duration1,
                         .CustomStackCount = numbers_->max,
                         .Value2 = numbers_->param1 * 100});
    }
    // Hurts who stands in a wedge that opens from the enemy towards greater x, and then the enemy
    // itself.
    void Claw(EntityEnemy& enemy, float damage, bool critical) {
        const engine::Vec3 from = enemy.GetNode().WorldPosition();
        const auto behind = [&](EntityEnemy& other) {
            const engine::Vec3 way = other.GetNode().WorldPosition() - from;
            // An enemy 1 further along x may be up to 0.577 higher or lower. At the same x there
            // is no room for any difference in height, and smaller x is out altogether. The target
            // is excluded here because it is hurt separately below.
            return &other != &enemy && way.Flat().Length() <= Reach && way.x >= 0 && std::abs(way.y) <= way.x * Steep;
        };
        Splash(enemy, damage, behind, EnumItem::CatAgilityEffect, critical);
        if (enemy.CanAttacked()) enemy.ReceiveShare(damage, critical);  // the claws reach whom the shot hit, too
    }
};
REGISTER_PERK(PandaCatAgilitySkillHandler, Skill, 12602);

class EntityPandaBambooGrove final : public EntityOnField {  // who stands in it suffers more
public:
    static constexpr EnumEntity Entity = EnumEntity::PandaBambooGrove;
    static constexpr float Radius = 2;
    // Filled in by OnKill when it summons the grove, and read once in OnStart.
    struct Numbers {
        float seconds = 0, moreDamage = 0;
    } numbers;

private:
    void OnStart() override {
        Stay(numbers.seconds);
        // Without more damage the grove lends nothing and is just a place where Burn finds
        // enemies. The value is passed with a minus: a moreDamage of 0.2 goes in as -0.2.
        if (numbers.moreDamage > 0)
            Lend({.buff = {.BuffName = "PandaWillBambooAddDamage", .Value1 = -numbers.moreDamage},
                  .where = Near(Radius)});
    }
};

// Kills near the wall plant groves. The groves themselves don't burn anybody: this perk does it
// for all of them from one timer, so that overlapping groves don't add up.
class PandaWillOfBambooSkillHandler final : public Perk {
    struct Numbers {
        float range = 0, chance = 0, duration1 = 0, time = 1, param1 = 0, param2 = 0, damagereduce = 0, time2 = 0;
        int max = 0;
        FIELDS(range, chance, duration1, time, param1, param2, damagereduce, time2, max)
    };
    Params<Numbers> numbers_{*this};
    // Weak references, in order of planting. A grove leaves the level when its time is over, and
    // its entry then turns empty until OnKill sweeps it out.
    std::vector<engine::Ref<EntityPandaBambooGrove>> groves_;
    Phase burning_{*this};

    void OnKill(EntityTower& tower, EntityEnemy& killed, DamageAction&) override {
        const GameMode mode = Level().GetGameMode();
        if (mode == GameMode::Dungeons || mode == GameMode::BossChallenge) return;
        // Must come before the count below, or groves that are gone would still take up places and
        // block new ones.
        std::erase_if(groves_, [](const auto& grove) { return !grove; });
        const engine::Vec3 place = killed.GetNode().WorldPosition();
        const bool full = static_cast<int>(groves_.size()) >= numbers_->max;
        // The roll is last, so a kill far from the wall or beyond the limit costs no chance.
        if (full || !NearWall(*this, place, numbers_->range) || !Chance(numbers_->chance)) return;
        groves_.push_back(Summon<EntityPandaBambooGrove>(
            place, {.seconds = numbers_->duration1, .moreDamage = Evolved() ? numbers_->param2 : 0}));
        // A size of one means that there was none before, so the timer has to start. A second
        // grove finds it running and is covered by it, as Burn reads the whole list each time.
        if (groves_.size() == 1) {
            burning_.Begin();
            burning_.Every(numbers_->time, [this] { Burn(); });
            // The first burn comes at once and not just after a full interval.
            Burn();
        }
        // Reached when a grove was planted, not with every kill, as the returns above have sorted
        // out the others.
        if (Newest())
            Give(tower,
                 {.BuffName = "PandaReduceDamage", .Value1 = numbers_->damagereduce, .Duration = numbers_->time2});
    }
    void Burn() {  // each enemy once, in however many groves it stands
        const auto inside = [this](EntityEnemy& enemy) {
            // The reference is tested again because a grove may have vanished since the last kill
            // swept the list.
            return std::ranges::any_of(groves_, [&](const auto& grove) {
                return grove && Within(grove->GetNode().WorldPosition(), EntityPandaBambooGrove::Radius).Fits(enemy);
            });
        };
        EachEnemy(inside, [this](EntityEnemy& enemy) {
            if (enemy.CanAttacked()) Hit(enemy, {.attack = numbers_->param1});
        });
    }
};
REGISTER_PERK(PandaWillOfBambooSkillHandler, Skill, 12603);

// Against other players: where its shots meet ripples, a mountain comes down, and all of the team's strength with it.
class Panda200DataSkillHandler final : public Perk {
    struct Numbers {
        float chance = 0, aoeAttack = 0, AllyHP = 0, bossRate1 = 0, param1 = 0, param2 = 0;
        FIELDS(chance, aoeAttack, AllyHP, bossRate1, param1, param2)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float HalfWidth = 2.8f, HalfHeight = 2.1f;

    // The hit merely sets it off: its own damage plays no part in what the mountain does.
    void OnHit(EntityTower&, EntityEnemy& enemy, DamageAction&) override {
        Phase* ripples = RipplesOn(enemy);
        // A failed roll leaves the ripples where they are, so a later hit can try again.
        if (!ripples || !Chance(numbers_->chance)) return;
        const engine::Vec3 middle = enemy.Combat().BuffBottomPosition;
        // Summed up once before the loop, so all who are crushed face the same strength. Four
        // towers with 100 attack each and an aoeAttack of 0.5 make 200.
        const float strength = TeamAttack() * numbers_->aoeAttack;
        EachEnemy([&](EntityEnemy& near) {
            const engine::Vec3 way = near.GetNode().WorldPosition() - middle;
            // A box around the ripples, 5.6 wide and 4.2 high, edges included. The enemy that was
            // hit isn't excluded.
            if (near.CanAttacked() && std::abs(way.x) <= HalfWidth && std::abs(way.y) <= HalfHeight)
                Crush(near, strength);
        });
        // Used up by the mountain, so the same ripples can't bring down a second one.
        ripples->End();
        See(EnumEntity::EntityCrushingMountain, middle);
    }
    float TeamAttack() const {
        float sum = 0;
        for (const EntityTower* tower : Level().Towers().All()) sum += tower->Attack();
        return sum;
    }
    // Pushes back at any level, but hurts just when evolved. Immunity to the push doesn't spare an
    // enemy the damage.
    void Crush(EntityEnemy& enemy, float strength) {
        if (!enemy.Immune(ActionControlType::ImmuneKnockBack))
            enemy.OnKnockBackByWaveGround(numbers_->param1 / TowerControl::YardsMultiple);
        const float damage = enemy.PartOfHealth(numbers_->AllyHP) + strength;
        // Applies to the sum of both parts, the health and the team's strength. With a bossRate1
        // of 0.4 and a param2 of 0.5, a boss takes 0.6 * 1.5 = 0.9 of it and others take 1.5.
        const float share = (enemy.IsBoss() ? 1 - numbers_->bossRate1 : 1) * (1 + numbers_->param2);
        if (Evolved()) Hit(enemy, ByCaster(damage * share));
    }
};
REGISTER_PERK(Panda200DataSkillHandler, Skill, 12604);

}  // namespace
}  // namespace kelvrax
