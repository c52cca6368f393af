// Feyria's: whom she hits dreams lucidly and may walk in its sleep, slow and easy to hurt. Her blessing heals, and
// comes sooner.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/towers/EntityTower.h"

namespace kelvrax {
namespace {

constexpr int SongOfInspiration = 5026;
const std::string Blessing = "BlessingWingsCriticalDamageRate", Song = "SongOfInspirationLifeRegeneration",
                  Dream = "LucidDreaming";

class ArtifactMagic final : public Perk {
    struct Numbers {
        float Interval = 0, Duration = 0, Probability = 1, SpeedRate = 0, DamageRate = 0, CdReduce = 0, CureRate = 0;
        FIELDS(Interval, Duration, Probability, SpeedRate, DamageRate, CdReduce, CureRate)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        Every(1, [this] {
            EachEnemy([](EntityEnemy& enemy) { return enemy.Combat().HaveBuff(Dream); },
                      [this](EntityEnemy& enemy) { Walk(enemy); });
        });
        AtEnd([this] { EachEnemy([](EntityEnemy& enemy) { enemy.Combat().RemoveBuff(Dream); }); });
    }
    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction&) override {
        if (!enemy.IsDead()) Renew(enemy, {.BuffName = Dream, .Duration = numbers_->Interval});
    }
    void Walk(EntityEnemy& enemy) {  // the better the artifact, the less often it only dreams
        if (Chance(numbers_->Probability)) return;
        if (enemy.Combat().CheckImmuneAllEffect() || enemy.Immune(ActionControlType::ImmuneWorld2))
            return Give(
                enemy,
                {.BuffName = "SleepwalkingDamage", .Value1 = -numbers_->DamageRate, .Duration = numbers_->Duration});
        Give(enemy, {.BuffName = "SleepwalkingMoveSpeed",
                     .Value1 = numbers_->SpeedRate * -100,
                     .Duration = numbers_->Duration,
                     .Value2 = -numbers_->DamageRate});
    }

    void OnFrame(float) override {  // the song lasts as long as the blessing
        const bool blessed = Tower().Combat().QuickHaveBuff(Blessing);
        if (blessed == Tower().Combat().QuickHaveBuff(Song)) return;
        blessed ? Give(Tower(), {.BuffName = Song, .Value1 = numbers_->CureRate * Tower().MaxHp(), .Interval1 = 1})
                : Tower().RemoveBuff(Song);
    }
    void OnTalent(EntityTower& tower) override { tower.RemoveBuff(Song); }  // it begins anew with her new health
    float Cooldown(EntityTower&, float seconds) override {
        return GetArtifactSkillIsEffective(*this, SongOfInspiration) ? std::max(seconds - numbers_->CdReduce, 0.f)
                                                                     : seconds;
    }
};
REGISTER_PERK(ArtifactMagic, Artifact, 100018);

}  // namespace
}  // namespace kelvrax
