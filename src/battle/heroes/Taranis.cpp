// Taranis electrifies enemies: hits jump from one to the other, a cage of lightning stands among them, and whoever dies
// electrified feeds its next cast.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/SkillCounter.h"
#include "battle/perks/Spared.h"
#include "battle/shots/EntityEnergy.h"
#include "battle/shown/EntityChainLightning.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// The mark that joins these skills: the chain gives it and jumps along it, and the cage gathers
// energy from those who die with it.
constexpr const char* Electrified = "ElectrifiedChain";
constexpr int Spark = 80559, SparkArrives = 80568;  // what the electrified leave

class TaranisMechanic150 final
    : public Perk {  // heavy hits on the team are softened, and who took them keeps lightning
    struct Numbers {
        float param1 = 0, damagePercent = 0, param2 = 0, finalDamageRate = 0, Time = 0;
        int maxStackCount = 0;
        FIELDS(param1, damagePercent, param2, finalDamageRate, Time, maxStackCount)
    };
    Params<Numbers> numbers_{*this};

    Hears Whom() const override { return Hears::All; }
    bool EvenSealed() const override { return false; }
    // Runs before the health is taken, so changing the hit here changes what the tower loses.
    void BeforeHurt(EntityTower& tower, DamageAction& hit) override {
        // Measured against the full health and on the hit as it arrives: with 1000 hit points and
        // a param1 of 0.3, a hit for 300 passes unchanged and one for 301 is softened.
        if (!numbers_ || !tower.Stands() || hit.DamageValue <= tower.MaxHp() * numbers_->param1) return;
        // The limits keep a hit from growing or turning into healing, whatever the number says. At
        // 0.4 a hit for 500 becomes 300.
        hit.DamageValue *= 1 - std::clamp(numbers_->damagePercent, 0.f, 1.f);
        // The lightning is an extra: without a number of stacks the hit is softened all the same.
        if (numbers_->maxStackCount > 0)
            Lend(tower, {.BuffName = "TaranisLightning",
                         .Value1 = numbers_->param2,
                         .Duration = numbers_->Time,
                         .CustomStackCount = numbers_->maxStackCount,
                         .Value2 = numbers_->finalDamageRate});
    }
};
REGISTER_PERK(TaranisMechanic150, Level150, 128);

class ThunderAwakeningSkillHandler final : public Perk {  // gives hit points for attack, and grows with each shock
    struct Numbers {
        float hpreduce = 0, attack = 0, probability = 0, duration1 = 0, shieldrate = 0, attackspeed = 0;
        int stack = 0, number = 0;
        float damagereduce = 0, critresistance = 0;
        FIELDS(hpreduce, attack, probability, duration1, shieldrate, attackspeed, stack, number, damagereduce,
               critresistance)
    };
    Params<Numbers> numbers_{*this};
    // Chosen once in OnStart, so that OnElectrified, which gives the stacks, and OnFrame, which
    // counts them, speak of the same buff.
    const char* thunder_ = "";
    // The value seen in the last frame, kept so that OnFrame acts just when it changes.
    int above_ = 0;  // stacks beyond those that are worth nothing more

public:
    // Called by ElectrifiedChainSkillHandler for each enemy it electrifies that is still alive
    // afterwards.
    void OnElectrified() {
        if (!Chance(numbers_->probability)) return;
        Give(Tower(), {.BuffName = thunder_,
                       .Value1 = numbers_->shieldrate * 100,
                       .Duration = numbers_->duration1,
                       .CustomStackCount = numbers_->stack,
                       .Value2 = Evolved() ? numbers_->attackspeed * 100 : 0});
    }

private:
    void OnStart() override {
        thunder_ = Newest() ? "ThunderAwakening3" : Evolved() ? "ThunderAwakening1" : "ThunderAwakening2";
        above_ = 0;
        // Taken before the health is lowered, so both changes rest on the same amount. With 1000
        // hit points and an hpreduce of 0.2 it is 200: that much health goes, and an attack of 0.5
        // turns it into 100 attack.
        const float given = Tower().MaxHp() * numbers_->hpreduce;
        Raise(Tower(), AttributeType::HealthPointMax, ModifierType::FinalAdd, -given);
        Raise(Tower(), AttributeType::Attack, ModifierType::FinalAdd, given * numbers_->attack);
        Tower().Combat().CurrentHealth().Add(0);  // no more than it can have now
    }
    void OnFrame(float) override {
        // With a number of 5, seven stacks give 2, and five or fewer give 0. Stacks also run out
        // by themselves, which is why this is watched and not worked out when one is given.
        const int above = std::max(Tower().Combat().GetBuffStackCount(thunder_) - numbers_->number, 0);
        // Stores the new value and compares the old one in one step. Without this the buff would
        // be renewed in every frame.
        if (std::exchange(above_, above) == above || !Evolved()) return;
        if (above == 0) return Tower().RemoveBuff("ThunderAwakeningExtra");
        const auto stacks = static_cast<float>(above);
        // Carries the whole amount for the present stacks, not what was added, so going down from
        // 3 to 2 works as well as going up.
        Renew(Tower(), {.BuffName = "ThunderAwakeningExtra",
                        .Value1 = numbers_->damagereduce * stacks,
                        .Value2 = Newest() ? numbers_->critresistance * stacks * 100 : 0});
    }
};
REGISTER_PERK(ThunderAwakeningSkillHandler, Skill, 12803);

// Electrify marks an enemy and may strike it, and OnHit passes damage on among the marked.
// ThunderCageSkillHandler calls Electrify, too.
class ElectrifiedChainSkillHandler final : public Perk {
    struct Numbers {
        float probability = 0, duration1 = 0, damage = 0, atkPercent = 0, maxHpDamage = 0, bossRate = 0, stun = 0;
        FIELDS(probability, duration1, damage, atkPercent, maxHpDamage, bossRate, stun)
    };
    Params<Numbers> numbers_{*this};
    Spared struck_;  // while its bolt is still seen, a further one doesn't hurt it
    static constexpr float Pace = 1, StrikeSeen = 0.7f;

public:
    void Electrify(EntityEnemy& enemy) {
        // If the buff isn't taken, the shock didn't happen: no bolt falls and Taranis gains
        // nothing.
        if (!enemy.Combat().AddBuff({.BuffName = Electrified, .Duration = numbers_->duration1}, Actor())) return;
        if (Evolved()) Strike(enemy);
        auto* awakening = Other<ThunderAwakeningSkillHandler>();
        // Asked after the bolt, which may have killed: the dead don't add to the awakening.
        if (awakening && !enemy.IsDead()) awakening->OnElectrified();
    }

private:
    void OnStart() override {
        Every(Pace, [this] {
            // One roll each second for the whole range: either everybody in it is electrified or
            // nobody is.
            if (Chance(numbers_->probability)) EachEnemy(InRange(), [this](EntityEnemy& enemy) { Electrify(enemy); });
        });
    }
    void Strike(EntityEnemy& enemy) {
        constexpr const char* Seen = "ElectrifiedChain_luolei";
        // Stands before the question of the last bolt, so the paralysis is renewed even when the
        // enemy is spared the damage.
        if (AtItsBest()) Renew(enemy, {.BuffName = "ThunderChainParalysis", .Duration = HeldByCaster(numbers_->stun)});
        if (struck_.Has(enemy)) return;
        // For 0.7 seconds a further shock neither shows a bolt nor hurts, so the cage and the
        // regular pulse don't strike twice together.
        struck_.Begin(enemy, StrikeSeen);
        enemy.ShowBuffEffectItemEx(Seen, EnumItem::TaranisElectrifiedChainThunderEffect, enemy.GetNode());
        enemy.After(StrikeSeen, [&enemy] { enemy.HideBuffEffectItemEx(Seen); });
        SoundExtension::PlaySound(EnumSound::tf_TaranisSkill2);
        // The part from attack comes with the newest form; before that the bolt takes just a part
        // of the enemy's health.
        Hit(enemy, DamageTo(enemy, {Newest() ? numbers_->atkPercent : 0, numbers_->maxHpDamage, numbers_->bossRate}));
    }

    // A hit on an electrified enemy reaches all others, in the order in which the lightning finds them.
    void OnHit(EntityTower&, EntityEnemy& struck, DamageAction& hit) override {
        const float damage = ByCaster(hit.DamageValue * numbers_->damage);
        // Just the main enemy of a hit starts a chain, or a splash would start one from everybody
        // it touches. Deadly hits of the DEADHIT kind start none.
        if (!hit.IsMainEnemy || hit.HurtType == EnumAttackEnemy::DEADHIT || !struck.Combat().HaveBuff(Electrified))
            return;
        std::vector<EntityEnemy*> others = Enemies([&](EntityEnemy& enemy) {
            return &enemy != &struck && enemy.CanAttacked() && enemy.Combat().HaveBuff(Electrified);
        });
        // The whole path is laid before anybody is hurt, so a death on the way can't change it.
        // The references are weak because one hit may remove enemies further along.
        std::vector<engine::Ref<EntityEnemy>> chain;
        for (engine::Vec3 from = struck.HarmPoint().WorldPosition(); !others.empty();) {
            // The nearest to the last one reached, not to the one first struck. From 0, with
            // others at 3, -2 and 5, the lightning goes to -2, then to 3, then to 5.
            const auto next = std::ranges::min_element(others, {}, [&](const EntityEnemy* enemy) {
                return (enemy->HarmPoint().WorldPosition() - from).Length();
            });
            const engine::Vec3 to = (*next)->HarmPoint().WorldPosition();
            // Draws from the old place to the new one and moves the start along in the same step.
            EntityChainLightning::Jump(Level(), std::exchange(from, to), to);
            chain.emplace_back(**next);
            // Takes the enemy out, so nobody is visited twice and the loop ends after as many
            // jumps as there are others.
            others.erase(next);
        }
        for (const auto& enemy : chain)
            if (enemy && !enemy->IsDead()) Hit(*enemy, damage);
    }
};
REGISTER_PERK(ElectrifiedChainSkillHandler, Skill, 12802);

// OnCast sets up the cage, Land strikes half a second later, and Charge follows if enough energy
// was stored from the electrified dead.
class ThunderCageSkillHandler final : public Perk {
    struct Numbers {
        float atkPercent = 0, maxHpDamage = 0, bossRate1 = 0, duration1 = 0, interval = 1, damage = 0;
        float moveSpeedReduce = 0;
        int stack = 0, number = 0;
        float attack1 = 0, attack2 = 0, increasedDamage = 0;
        FIELDS(atkPercent, maxHpDamage, bossRate1, duration1, interval, damage, moveSpeedReduce, stack, number, attack1,
               attack2, increasedDamage)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter energy_{*this};
    Phase cage_{*this, Phase::RunsOut};
    static constexpr float Lands = 0.5f;

    void OnEnemyDying(EntityEnemy& enemy) override {
        // Nothing is gathered beyond the limit, nor from enemies who die without the mark.
        if (energy_.Count() >= numbers_->stack || !enemy.Combat().HaveBuff(Electrified)) return;
        energy_.Add(1, numbers_->stack);
        EntityEnergy::Send(*this, Spark, enemy.HarmPoint().WorldPosition(), Tower(), SparkArrives);
    }

    void OnCast(EntityTower&, engine::Vec3 place) override {
        // Comes first, since what is shown, lent and timed below belongs to this phase and is
        // bound to its duration.
        cage_.Begin(numbers_->duration1);
        cage_.See(EnumEntity::TaranisThunderCageThunderboltEffect, place);
        cage_.See(EnumEntity::TaranisThunderCageEffect, place);
        if (AtItsBest())
            cage_.Lend(
                {.buff = {.BuffName = "ThunderCageReduceMoveSpeed", .Value1 = numbers_->moveSpeedReduce * -100}});
        // The wait lets the thunderbolt be seen before it hurts. The regular damage runs on its
        // own interval beside it.
        cage_.After(Lands, [this] { Land(); });
        cage_.Every(numbers_->interval,
                    [this] { EachEnemy([this](EntityEnemy& enemy) { Hit(enemy, {.attack = numbers_->damage}); }); });
    }
    void Land() {
        EachEnemy([this](EntityEnemy& enemy) {
            // The critical is rolled for each enemy separately, not once for the landing.
            Hit(enemy, {numbers_->atkPercent, numbers_->maxHpDamage, numbers_->bossRate1}, SkillCritical());
        });
        // A second round and not part of the first, so that the cage marks nobody while its
        // landing damage is still being dealt.
        if (auto* chain = Other<ElectrifiedChainSkillHandler>(); chain && Evolved())
            EachEnemy([chain](EntityEnemy& enemy) { chain->Electrify(enemy); });
        // Energy is spent here and not at the cast. With too little of it the cage stands all the
        // same, just uncharged.
        if (energy_.Spend(numbers_->number)) Charge();
    }
    void Charge() {  // all are stronger while the cage stands
        EachSlime([this](EntityTower& tower) {
            // The element decides between two rates: attack1 for wind and attack2 for the others.
            // At 0.2 a tower gets 20.
            const bool wind = tower.Element() == EnumElement::Wind;
            cage_.Give(tower, {.BuffName = "ThunderLandAddAtk",
                               .Value1 = (wind ? numbers_->attack1 : numbers_->attack2) * 100});
        });
        // The newest form weighs on the enemies present at the landing; those who come later
        // aren't given this buff.
        if (Newest())
            EachEnemy([this](EntityEnemy& enemy) {
                cage_.Give(enemy, {.BuffName = "ThunderLandAddDamage", .Value1 = numbers_->increasedDamage});
            });
    }
};
REGISTER_PERK(ThunderCageSkillHandler, Skill, 12801);

// Deaths gather a thundercloud over Taranis. When it is dark enough, enemies in range can't dodge well; later on they
// strike more slowly, too.
class ThunderPrisonFieldSkillHandler final : public Perk {
    struct Numbers {
        int enemyNumber = 0, stack = 0, firstThreshold = 0, secondThreshold = 0;
        float damageincrease = 0, dodgeRate = 0, attackSpeed = 0;
        FIELDS(enemyNumber, stack, firstThreshold, secondThreshold, damageincrease, dodgeRate, attackSpeed)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter clouds_{*this};
    Phase field_{*this};
    // Deaths since the last cloud, from any cause and with or without the mark.
    int kills_ = 0;

    void OnStart() override { kills_ = 0; }
    void OnEnemyDying(EntityEnemy&) override {
        // The order matters: the death is counted just when a cloud can still gather, so none are
        // saved up at the limit. With an enemyNumber of 3, the first two deaths end here and the
        // third goes on.
        if (numbers_->enemyNumber <= 0 || clouds_.Count() >= numbers_->stack || ++kills_ < numbers_->enemyNumber)
            return;
        kills_ = 0;
        clouds_.Add(1, numbers_->stack);
        // Given without a duration and with the same limit as the counter, so the strength and the
        // clouds grow together.
        Give(Tower(), {.BuffName = "TaranisThundercloud",
                       .Value1 = numbers_->damageincrease,
                       .CustomStackCount = numbers_->stack});
        const int clouds = clouds_.Count();
        // Equality is enough because the clouds grow one at a time and can't skip a threshold. It
        // also keeps the field from being laid anew with every further cloud.
        if (Evolved() && (clouds == numbers_->firstThreshold || clouds == numbers_->secondThreshold)) Darken(clouds);
    }
    void Darken(int clouds) {
        // A threshold of zero counts as absent and is never reached.
        const auto reached = [clouds](int threshold) { return threshold > 0 && clouds >= threshold; };
        field_.Begin();
        // Holds both effects afresh, as the second threshold doesn't replace the first. With
        // thresholds of 3 and 6, three clouds lower the dodging alone, and six lower the dodging
        // and the attack speed.
        field_.Lend({.buff = {.BuffName = "TaranisThundercloudExtra",
                              .Value1 = reached(numbers_->firstThreshold) ? numbers_->dodgeRate * -100 : 0,
                              .Value2 = reached(numbers_->secondThreshold) ? numbers_->attackSpeed * -100 : 0},
                     .where = InRange()});
    }
};
REGISTER_PERK(ThunderPrisonFieldSkillHandler, Skill, 12804);

}  // namespace
}  // namespace kelvrax
