// Nothing harms its strength, which grows as long as the fight lasts. It throws spears of thunder at the whole team.
// Badly hurt, it hammers down on the heroes three times, its blows may paralyse, and lightning never leaves them.
#include "battle/raid/EntityRaidBossBase.h"
#include "battle/talents/GameTalentControl.h"

namespace kelvrax {
namespace {

// Runs several threats side by side: layers of strength, waves of spears, the hammer and, from
// half health on, the lightning. Fight starts the timed ones, while Strike rolls for the spears.
// rests_ is what keeps them apart: ThrowSpears begins it for a fixed time and Hammer holds it
// until its own phase ends, and while it runs Strike throws nothing. Most damage is worked out
// when it lands, but the lightning's is fixed once.
class EntityRaidBoss19 final : public EntityRaidBossBase {
    static constexpr int Ring = 34213, Spear = 34227, Hammers = 34228;
    struct Numbers {
        float firstCd = 0, firstAttackSpeedAdd = 0, firstCriticalMultiplierAdd = 0;  // of its strength
        int firstMaxLayer = 0;
        float secondProbability = 0, secondAtkRate = 0, secondTime = 0, secondDamageReduce = 0;  // of the spears
        int secondNum = 0;
        float thirdCd = 0, thirdAtkDamagePercent = 0, thirdParalysisTime = 0, thirdHealDamagePercent = 0,
              thirdDamageAddPercent = 0, thirdDamageTime = 0, thirdDamageIncrease = 0;  // of the hammer
        // forthTime is the interval between two strokes of the lightning, so it starts at 1 and
        // not at 0.
        float forthTime = 1, forthHealDamagePercent = 0, forthHpRegen = 0;              // of the lightning
        float forthParalysisProbability = 0, forthParalysisTime = 0;
        FIELDS(firstCd, firstAttackSpeedAdd, firstCriticalMultiplierAdd, firstMaxLayer, secondProbability,
               secondAtkRate, secondTime, secondDamageReduce, secondNum, thirdCd, thirdAtkDamagePercent,
               thirdParalysisTime, thirdHealDamagePercent, thirdDamageAddPercent, thirdDamageTime, thirdDamageIncrease,
               forthTime, forthHealDamagePercent, forthHpRegen, forthParalysisProbability, forthParalysisTime)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill strength_{*this}, hammer_{*this};
    Phase rests_{*this};  // before it throws again

    void Fight() override {
        constexpr float Lasts = 2;
        if (!numbers_) return;
        // Without a time between layers there is no strength at all, and no immunity either, since
        // Strengthen brings both.
        if (numbers_->firstCd > 0)
            strength_.Begin({.first = numbers_->firstCd, .pause = numbers_->firstCd}, [this](Phase&) { Strengthen(); });
        hammer_.Begin(
            {.below = 0.5f, .first = numbers_->thirdCd, .pause = numbers_->thirdCd, .lasts = Lasts, .clip = "attack3"},
            [this](Phase& hammer) { Hammer(hammer); });
        // Waits for half health and has no timer of its own, as the lightning needs no second
        // call.
        WhenBelow(0.5f, [this] { CallLightning(); });
    }
    void Strengthen() {
        // Each call adds a layer up to firstMaxLayer. The speed is given in percent, so 0.1
        // becomes 10, while the critical multiplier is passed as it is.
        Give(*this, {.BuffName = "RaidBoss19FirstAttackSpeed",
                     .Value1 = numbers_->firstAttackSpeedAdd * 100,
                     .CustomStackCount = numbers_->firstMaxLayer,
                     .Value2 = numbers_->firstCriticalMultiplierAdd});
        // Comes with the first layer and not with the start of the fight, so until firstCd has
        // passed this control is not there.
        Combat().AddActionControl("RaidBoss19", ActionControlType::ImmuneDebuff);
    }

    void Strike() override {
        // The chance is not rolled while rests_ runs. A throw does not replace the strike: the
        // spears fly and the base strike follows with the other clip.
        const bool throws = !rests_.Running() && Chance(numbers_->secondProbability);
        SetStrikeClip(throws);
        if (throws) ThrowSpears();
        EntityRaidBossBase::Strike();
    }
    void ThrowSpears() {
        constexpr float Rests = 1.8f, Second = 0.5f, Pace = 0.4f;
        rests_.Begin(Rests);
        PlaySound(EnumSound::tf_Boss19skill1);
        for (int i = 0; i < numbers_->secondNum; ++i) {
            // The first wave comes at once, the second after 0.5 seconds and each later one 0.4
            // after that: 0, 0.5, 0.9 at an attack speed of 1, and 0, 0.25, 0.45 at 2. The rest of
            // 1.8 seconds does not shrink with the speed.
            const float after = i == 0 ? 0 : (Second + Pace * static_cast<float>(i - 1)) / AttackSpeed();
            After(after, [this, i] {
                // The heroes are gathered when the wave lands, so one that fell after an earlier
                // wave is no longer asked for.
                EachSlime([&](EntityTower& tower) {
                    See(Spear, tower.GetNode().WorldPosition());
                    std::vector<BuffInfo> harm;
                    // The first wave alone weakens the heroes; the later ones bring plain damage.
                    if (i == 0)
                        harm.push_back({.BuffKind = "FirmamentSkyOverlordReduceDamage",
                                        .BuffTime = numbers_->secondTime,
                                        .BuffValue = -numbers_->secondDamageReduce});
                    BlowSurely(tower, Attack() * numbers_->secondAtkRate, std::move(harm));
                });
            });
        }
    }

    // Each of the three falls as often as heroes stand, on whomever it meets.
    void Hammer(Phase& hammer) {
        constexpr float Second = 0.5f, Shakes = 0.7f, Third = 0.9f;
        PlaySound(EnumSound::tf_Boss19skill2);
        // Begun without a length, so it must be ended by hand. AtEnd belongs to the hammer's
        // phase, and without it the boss would not throw again.
        rests_.Begin();
        hammer.AtEnd([this] { rests_.End(); });
        const float speed = AttackSpeed(), grown = hammer_.Grown(numbers_->thirdDamageIncrease);
        const auto blow = [=, this](const BuffInfo& harm) {
            // The copy of harm matters: it is a temporary of the call below, and the blow lands
            // long after that is gone.
            return [=, this](EntityTower& tower) {
                See(Hammers, tower.GetNode().WorldPosition());
                std::vector<BuffInfo> harms;
                if (!harm.BuffKind.empty()) harms.push_back(harm);
                BlowSurely(tower, Attack() * numbers_->thirdAtkDamagePercent * grown, std::move(harms));
            };
        };
        const auto fall = [&](float after, const engine::Ref<EntityTower>& whom, TowerCall call) {
            // Checks the hero at the moment of the fall. If it no longer stands, the blow is
            // dropped and no other hero takes its place.
            hammer.After(after / speed, [whom, call = std::move(call)] {
                if (whom && whom->Stands()) call(*whom);
            });
        };
        // Runs once for each hero but does not aim at that hero: with three heroes, each of the
        // falls below comes three times. At an attack speed of 1 they come at 0, 0.5, 0.7 and 0.9
        // seconds. The two in the middle share the hero in shaken; the first and the last pick
        // their own.
        EachSlime([&](EntityTower&) {
            const engine::Ref<EntityTower> shaken(AttackedTower());
            fall(0, AttackedTower(),
                 blow({.BuffKind = "RaidBoss19ThirdParalysis", .BuffTime = numbers_->thirdParalysisTime}));
            fall(Second, shaken, blow({}));
            fall(Shakes, shaken, [=, this](EntityTower& tower) {
                DoSkillAttackTower(tower, tower.MaxHp() * numbers_->thirdHealDamagePercent * grown);
            });
            fall(Third, AttackedTower(),
                 blow({.BuffKind = "DevilGunBreak",
                       .BuffTime = numbers_->thirdDamageTime,
                       .BuffValue = -numbers_->thirdDamageAddPercent * ShareOf(shaken.Get())}));
        });
    }

    void CallLightning() {
        See(Ring, GetNode().WorldPosition());
        EachSlime([this](EntityTower& tower) {
            // Reckoned once from the maximum health at this moment and after the hero's
            // reductions, so later changes to either do not reach the lightning.
            const double damage = tower.MaxHp() * numbers_->forthHealDamagePercent;
            Give(tower, {.BuffName = "FirmamentSkyOverlordDamage",
                         .Value1 = static_cast<float>(Level().Talents().CalculateDamageAfterReduction(tower, damage)),
                         .Value2 = -numbers_->forthHpRegen,
                         .Interval1 = numbers_->forthTime});
        });
    }
    std::vector<BuffInfo> BuffGroup(EntityTower*) override {
        // Exactly half health already counts as badly hurt, and above it the chance is not rolled.
        if (HP() > MaxHP() / 2 || !Chance(numbers_->forthParalysisProbability)) return {};
        return {{.BuffKind = "RaidBoss19ForthParalysis", .BuffTime = numbers_->forthParalysisTime}};
    }
};
REGISTER_FOES(EntityRaidBoss19, "EntityRaidBoss19");

}  // namespace
}  // namespace kelvrax
