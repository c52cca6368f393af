// Its beams hold the heroes: they are slower, and hurt each second. Its shots may begin a volley of shadows. Badly
// hurt, it lets a sun and a moon fall on one hero, and some of its blows stun and make it stronger.
#include "battle/raid/EntityRaidBossBase.h"
#include "battle/shown/EntityLineRenderer.h"
#include "battle/talents/GameTalentControl.h"

namespace kelvrax {
namespace {

// Lets each strike decide what a later one may become. Land rolls the chances and stores them in
// shadowsNext_ and powerNext_; Strike takes them up when last_, the kind of the strike before,
// allows it. The volley and the sky run on timers of their own, and last_ and shadows_ tell Strike
// about them. The beams' harm is worked out from the current attack, so it is renewed whenever
// Power comes or goes.
class EntityRaidBoss18 final : public EntityRaidBossBase {
    static constexpr int Shadow = 34214, Dark = 34225, Glare = 34226;
    static constexpr const char *Drains = "RaidBoss18FirstAttackSpeed", *Power = "RaidBoss18ForthAttack";
    struct Numbers {
        float firstAttackSpeedReduce = 0, firstAtkDamage = 0;  // of the beams
        float secondProbability = 0, secondNum = 0, secondAtkRate = 0, secondTime = 0, secondDamageAdd = 0;  // shadows
        float thirdCd = 0, thirdSunDamagePercent = 0, thirdSunDamageShieldPercent = 0, thirdHealDamagePercent = 0,
              thirdDamageIncrease = 0;  // of sun and moon
        float forthProbability = 0, forthAtkDamagePercent = 0, forthHpDamagePercent = 0, forthTime = 0, forthAtkAdd = 0,
              forthDamageReduce = 0;  // of its power
        FIELDS(firstAttackSpeedReduce, firstAtkDamage, secondProbability, secondNum, secondAtkRate, secondTime,
               secondDamageAdd, thirdCd, thirdSunDamagePercent, thirdSunDamageShieldPercent, thirdHealDamagePercent,
               thirdDamageIncrease, forthProbability, forthAtkDamagePercent, forthHpDamagePercent, forthTime,
               forthAtkAdd, forthDamageReduce)
    };
    // Goes to SetStrikeClip as a number, so the order must fit the strike clips. Circle is never
    // handed over: it marks in last_ that the sky was called, and Strike replaces it before it
    // sets a clip.
    enum Clip { Shot, Circle, Powerful, Hasty };
    Params<Numbers> numbers_{*this};
    RaidSkill sky_{*this};
    Phase shadows_{*this};
    bool shadowsNext_ = false, powerNext_ = false;
    Clip last_ = Shot;

    void Fight() override {
        constexpr float Calls = 0.8f, Rests = 3;
        shadowsNext_ = powerNext_ = false;
        last_ = Shot;
        SetStrikeClip(Shot);
        DrawBeams();
        Drain();
        if (!numbers_) return;
        sky_.Begin({.below = 0.5f,
                    .first = numbers_->thirdCd,
                    .pause = numbers_->thirdCd + Rests - Calls,
                    .lasts = Calls,
                    .clip = "shifa",
                    .thenStrikes = true},
                   [this](Phase&) {
                       // Makes the next Strike an ordinary one, unless a volley is running: with
                       // Circle before it, neither shadows nor power are taken up.
                       last_ = Circle;
                       OpenSky();
                   });
    }

    void DrawBeams() {
        constexpr std::size_t Most = 3;
        std::size_t drawn = 0;
        EachSlime([&](EntityTower& tower) {
            // Returning leaves just this hero out, and the walk over the others goes on. The count
            // rises after the comparison, so heroes 0, 1 and 2 get a beam.
            if (drawn++ >= Most) return;
            EntityDataLine beam(HarmPoint(), tower.HitPoint());
            beam.Color = engine::Color::Hex(0xb060ff);
            ShowEntity<EntityLineRenderer>(EntityDataLine::Soul, std::move(beam));
        });
    }
    void Drain() {
        // Both numbers are needed: if one is 0, the beams neither slow nor hurt.
        if (numbers_->firstAttackSpeedReduce == 0 || numbers_->firstAtkDamage == 0) return;
        EachSlime([this](EntityTower& tower) {
            // The damage is reckoned here, after the hero's reductions, and stays as it is until
            // Drain runs again. A reduction of 0.2 becomes -20, and the damage comes once a
            // second.
            Renew(tower, {.BuffName = Drains,
                          .Value1 = numbers_->firstAttackSpeedReduce * -100,
                          .Value2 = static_cast<float>(Level().Talents().CalculateDamageAfterReduction(
                              tower, Attack() * numbers_->firstAtkDamage)),
                          .Interval2 = 1});
        });
    }

    // What its shots have drawn waits until a volley is over, and never follows a circle at once.
    void Strike() override {
        // Keeps the kind of the strike before and sets the new one in a single step, since the
        // choices below need both.
        const Clip before = std::exchange(last_, shadows_.Running() ? Hasty : Shot);
        // The exchange stands last, so a wish is used up just when the strike before was a Shot
        // and otherwise waits. After a volley the strike before is Hasty, so one more Shot must
        // pass before the next volley. A volley takes the place of the strike.
        if (before == Shot && std::exchange(shadowsNext_, false)) return SendShadows();
        // Power needs a Shot now and no Circle before. Unlike the volley it does not replace the
        // strike: the blow of StrikePowerfully comes first, then the base strike with the Powerful
        // clip.
        if (before != Circle && last_ == Shot && std::exchange(powerNext_, false)) {
            last_ = Powerful;
            StrikePowerfully();
        }
        SetStrikeClip(last_);
        EntityRaidBossBase::Strike();
    }
    void Land(EntityTower& tower) override {
        // A wish once drawn stays, and its chance is not rolled again until Strike has used it.
        // While shadows fly, no new volley can be drawn.
        shadowsNext_ = shadowsNext_ || (!shadows_.Running() && Chance(numbers_->secondProbability));
        powerNext_ = powerNext_ || (HP() <= MaxHP() / 2 && last_ == Shot && Chance(numbers_->forthProbability));
        EntityRaidBossBase::Land(tower);
    }
    // While Power lasts, each blow is critical and splashes; without it, both are switched off.
    void OnBlow(EnemyHit& hit) override { hit.mustSplash = hit.mustCritical = Combat().HaveBuff(Power); }

    void SendShadows() {
        constexpr float Draws = 0.4f, Pace = 0.5f;
        const float pace = Pace / AttackSpeed(), first = Draws / AttackSpeed();
        TakeOver("anyingchongji1", first, true);
        // With 3 shadows at an attack speed of 1 they leave after 0.4, 0.9 and 1.4 seconds, and
        // the phase lasts 0.4 + 0.5 * 3.5 = 2.15. The half step keeps the last one inside the
        // phase, and until it ends Strike uses Hasty.
        shadows_.Begin(first + pace * (numbers_->secondNum + 0.5f));
        for (int i = 0; i < static_cast<int>(numbers_->secondNum); ++i)
            shadows_.After(first + pace * static_cast<float>(i), [this] { SendShadow(); });
    }
    void SendShadow() {
        constexpr float Flies = 1.167f;
        // The target is picked anew for each shadow, so a volley can move on when a hero falls.
        // With nobody to attack, that shadow is left out.
        EntityTower* target = AttackedTower();
        if (!target) return;
        PlaySound(EnumSound::tf_Boss11skill2);
        DoMoveEntity(Shadow, ShotsFrom(), *target, Flies / AttackSpeed(), [this](EntityTower& tower) {
            See(Dark, tower.GetNode().WorldPosition());
            DoSkillAttackTower(tower, Attack() * numbers_->secondAtkRate);
            // Looked at after the damage, so a hero whose shield this very shadow has used up gets
            // the harm too.
            if (tower.Combat().CurrentShield().Value() <= 0)
                Give(tower, {.BuffName = "RaidBoss18SecondAttack",
                             .Value1 = -numbers_->secondDamageAdd,
                             .Duration = numbers_->secondTime});
        });
    }

    void OpenSky() {
        constexpr float Above = 3.4f, Opens = 0.8f, Moon = 0.2f, Sun = 0.4f;
        const engine::Ref<EntityTower> target(AttackedTower());
        if (!target) return;
        const engine::Vec3 sky = target->GetNode().WorldPosition() + engine::Vec3{0, Above};
        See(EnumEntity::GuildRaid18MofaZhen, sky);
        // Taken once for both, so the moon and the sun of one call grow alike.
        const float grown = sky_.Grown(numbers_->thirdDamageIncrease);
        // The moon starts after 1 second and the sun after 1.2; each falls for 0.3, so they land
        // at 1.3 and 1.5. The hero is held by a Ref because it may be gone by then, and Drop looks
        // again before it lets anything fall.
        After(Opens + Moon, [=, this] {
            Drop(EnumEntity::GuildRaid18BallZi, sky, target, [this, grown](EntityTower& tower) {
                PlaySound(EnumSound::tf_Boss18skill1);
                See(Dark, tower.GetNode().WorldPosition());
                DoSkillAttackTower(tower, tower.MaxHp() * numbers_->thirdHealDamagePercent * grown);
            });
        });
        After(Opens + Sun, [=, this] {
            Drop(EnumEntity::GuildRaid18BallYellow, sky, target, [this, grown](EntityTower& tower) {
                PlaySound(EnumSound::tf_Boss18skill2);
                See(Glare, tower.GetNode().WorldPosition());
                // The shield is looked at before the sun's damage, but after the moon has landed.
                // With a thirdSunDamageShieldPercent of 0.5, a hero still shielded takes 1.5 times
                // the damage.
                const float more =
                    tower.Combat().CurrentShield().Value() > 0 ? 1 + numbers_->thirdSunDamageShieldPercent : 1;
                DoSkillAttackTower(tower, Attack() * numbers_->thirdSunDamagePercent * more * grown);
            });
        });
    }
    void Drop(engine::RowId what, engine::Vec3 from, const engine::Ref<EntityTower>& target, TowerCall onArrival) {
        constexpr float Falls = 0.3f;
        if (target) DoMoveEntity(what, from, *target, Falls, std::move(onArrival));
    }

    void StrikePowerfully() {
        constexpr float Stuns = 2;
        if (EntityTower* tower = AttackedTower()) {
            See(Dark, tower->GetNode().WorldPosition());
            Give(*tower, {.BuffName = "AltarBossHyps", .Duration = Stuns});
            DoSkillAttackTower(
                *tower, Attack() * numbers_->forthAtkDamagePercent + tower->MaxHp() * numbers_->forthHpDamagePercent);
        }
        // Given after the blow, so that blow is reckoned without the strength it brings, while the
        // base strike that follows can already find Power in OnBlow. It is given even if there was
        // no hero to hit.
        Give(*this, {.BuffName = Power,
                     .Value1 = numbers_->forthAtkAdd * 100,
                     .Duration = numbers_->forthTime,
                     .Value2 = numbers_->forthDamageReduce});
    }
    void OnApplyBuff(const BuffData& buff) override {
        constexpr float Grows = 1.125f;
        EntityRaidBossBase::OnApplyBuff(buff);
        if (buff.BuffName != Power) return;
        Scales().ApplyScaleModifier(Power, {Grows, Grows, 1}, 0.3f, ScaleMode::Multiply);
        // Replaces the beams' damage with one taken from the attack under Power.
        Drain();
    }
    void OnRemoveBuff(const BuffData& buff) override {
        EntityRaidBossBase::OnRemoveBuff(buff);
        // The base has handled the removal by now, so the beams fall back to the attack without
        // Power. A dead boss must not lay them on the heroes again.
        if (buff.BuffName == Power && !IsDead()) Drain();
    }
};
REGISTER_FOES(EntityRaidBoss18, "EntityRaidBoss18");

}  // namespace
}  // namespace kelvrax
