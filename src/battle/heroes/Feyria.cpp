// Feyria's enemies dream: whom she hits falls asleep, and who dies dreaming takes others along.
#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "battle/perks/RangeGround.h"
#include "battle/perks/Spared.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

// Points of critical resistance, for a share of 1. Most enemies have none; below 0 criticals are likelier than usual.
constexpr float FullResistance = 1000;
constexpr const char *Abyss = "DreamsAbyssHypnosis", *Link = "DreamLinkHypnosis", *Break = "FeyriaTupoLevel150Hypnosis";

// Any of the three names counts as dreaming. A new kind of dream has to be added here, or enemies
// in it could be put to sleep again and would take nobody along.
bool Dreams(EntityEnemy& enemy) {
    return enemy.Combat().HaveBuff(Abyss) || enemy.Combat().HaveBuff(Link) || enemy.Combat().HaveBuff(Break);
}

// Base of what makes enemies dream. In the boss challenge nobody sleeps.
class DreamingPerk : public Perk {
protected:
    // A deriving perk with an OnStart of its own has to call this one, or the marks of the last
    // battle would remain.
    void OnStart() override { awake_.Clear(); }
    bool CanSleep(const EntityEnemy& enemy) const {
        return Level().GetGameMode() != GameMode::BossChallenge && !enemy.IsDead() && !awake_.Has(enemy);
    }
    // `awake`: so long after its dream it doesn't fall asleep again
    void LetDream(EntityEnemy& enemy, StatusConfigDto dream, float awake) {
        // The duration is converted first because both the buff and the waking time are built on
        // it. If a dream of 2 seconds is held for 3 and awake is 2, the enemy can't fall asleep
        // again until 5 seconds after it began.
        dream.Duration = HeldByCaster(dream.Duration);
        Give(enemy, dream);
        awake_.Begin(enemy, dream.Duration + awake);
    }

private:
    // Each deriving perk has its own marks, so an enemy kept awake by the break can still be
    // caught by the abyss.
    Spared awake_;
};

class FeyriaBreak final : public DreamingPerk {  // who hurts a hero may fall asleep
    struct Numbers {
        float param1 = 0, Time = 0, SkillCD = 0;
        FIELDS(param1, Time, SkillCD)
    };
    Params<Numbers> numbers_{*this};

    Hears Whom() const override { return Hears::All; }
    void OnHurt(EntityTower&, DamageAction& hit) override {
        // Damage may come without a creator, or from something that is no enemy; neither can be
        // put to sleep.
        auto* enemy = hit.Creator ? dynamic_cast<EntityEnemy*>(hit.Creator->Body()) : nullptr;
        // Hits that did no damage don't count, and the roll is made only for an enemy who could
        // sleep.
        if (enemy && hit.DamageValue > 0 && CanSleep(*enemy) && Chance(numbers_->param1))
            LetDream(*enemy, {.BuffName = Break, .Duration = numbers_->Time}, numbers_->SkillCD);
    }
};
REGISTER_PERK(FeyriaBreak, Level150, 119);

class FeyriaBlessingWingSkillHandler final : public Perk {
    struct Numbers {
        float time = 0, param1 = 0, crit = 0;
        float own = 0;  // with her artifact: more for herself
        FIELDS(time, param1, crit, own)
    };
    Params<Numbers> numbers_{*this};
    Phase wings_{*this};

    Hears Whom() const override { return Hears::All; }
    void OnCast(EntityTower&, engine::Vec3) override {
        wings_.Begin(numbers_->time);
        EachSlime([this](EntityTower& tower) {
            // What the artifact adds goes to Feyria alone, and outside ByCaster: with 0.2 from the
            // skill and own 0.1 she gets 30, the others 20.
            const float own = &tower == &Tower() ? numbers_->own : 0;
            wings_.Give(tower, {.BuffName = "BlessingWingsCriticalDamageRate",
                                .Value1 = (ByCaster(numbers_->param1) + own) * 100,
                                .Duration = numbers_->time,
                                .Value2 = Newest() ? numbers_->crit : 0});
            if (Evolved()) wings_.NeverMiss(tower);
        });
    }
    // The entries are kept by phase, so this takes away what the wings gave to the fallen and
    // leaves certainty from other sources alone.
    void OnFall(EntityTower& tower) override { tower.Combat().neverMisses.erase(&wings_); }
};
REGISTER_PERK(FeyriaBlessingWingSkillHandler, Skill, 11901);

class FeyriaDreamAbyssSkillHandler final : public DreamingPerk {
    struct Numbers {
        float chance = 0, time = 0, cd = 2, damageincrease = 0, dodge = 0;
        FIELDS(chance, time, cd, damageincrease, dodge)
    };
    Params<Numbers> numbers_{*this};

    // The enemy is tested before the roll, so hits on those who can't dream don't use a chance.
    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction&) override {
        if (!CanDream(enemy) || !Chance(numbers_->chance)) return;
        const bool weaker = ByStars();
        Dream(enemy, {.BuffName = Abyss,
                      .Value1 = weaker ? -numbers_->damageincrease : 0,
                      .Duration = numbers_->time,
                      .Value2 = Newest() ? -numbers_->dodge : 0});
    }

public:
    // The linked dreams are of the same kind: after either an enemy stays awake.
    bool CanDream(EntityEnemy& enemy) const {
        // Leaving out those who already dream means that further hits neither renew nor lengthen a
        // dream.
        return CanSleep(enemy) && !enemy.Immune(ActionControlType::ImmuneWorld2) && !Dreams(enemy);
    }
    // FeyriaDreamLink comes through here as well, so its dreams use this perk's cd and the same
    // marks.
    void Dream(EntityEnemy& enemy, const StatusConfigDto& dream) { LetDream(enemy, dream, numbers_->cd); }
};
REGISTER_PERK(FeyriaDreamAbyssSkillHandler, Skill, 11902);

class FeyriaDreamLinkSkillHandler final : public Perk {  // opens after the abyss
    struct Numbers {
        float chance = 0, time = 0, hpreduce = 0, critresistance = 0, healreduce = 0;
        FIELDS(chance, time, hpreduce, critresistance, healreduce)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Reach = 2;

    void OnEnemyDying(EntityEnemy& dying) override {
        auto* abyss = Other<FeyriaDreamAbyssSkillHandler>();
        // The link needs the abyss, since that perk puts the others to sleep, and a fallen Feyria
        // spreads no dreams. The dying enemy has to be dreaming still at this moment.
        if (!abyss || !Tower().Stands() || !Dreams(dying) || !Chance(numbers_->chance)) return;
        const bool weaker = ByStars();
        EachEnemy(Within(dying, Reach), [&](EntityEnemy& enemy) {
            // The dying enemy can be among those within reach of itself, so it is left out by
            // address.
            if (&enemy != &dying && abyss->CanDream(enemy))
                abyss->Dream(enemy, {.BuffName = Link,
                                     .Value1 = weaker ? numbers_->hpreduce * -100 : 0,
                                     .Duration = numbers_->time,
                                     .Value2 = Newest() ? -numbers_->critresistance * FullResistance : 0,
                                     .Value3 = Newest() ? -numbers_->healreduce : 0,
                                     .TakesHealth = !AgainstGiant()});
        });
    }
};
REGISTER_PERK(FeyriaDreamLinkSkillHandler, Skill, 11903);

class FeyriaPhantomDoSkillHandler final : public Perk {  // whom heroes can reach hits softer
    struct Numbers {
        float param1 = 0, param2 = 0;
        FIELDS(param1, param2)
    };
    Params<Numbers> numbers_{*this};

    // If she isn't standing at the start, neither the sight nor the lending is set up.
    void OnStart() override {
        if (!Tower().Stands()) return;
        SeeInRange(*this, EnumEntity::PhantomDomain, 3.1f);
        // The units differ again: param1 0.15 takes 15 percent, while param2 0.2 becomes -200
        // points of resistance.
        Lend({.buff = {.BuffName = "PhantomDomainAttack",
                       .Value1 = numbers_->param1 * -100,
                       .Value2 = Evolved() ? -numbers_->param2 * FullResistance : 0},
              .where = InRange()});
    }
};
REGISTER_PERK(FeyriaPhantomDoSkillHandler, Skill, 11904);

}  // namespace
}  // namespace kelvrax
