// Chloris's: from time to time a sanctuary rises and hurts all enemies.
#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/perks/EntityOnField.h"
#include "battle/towers/EntityTower.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int Sanctuary = 5021;

class EntitySanctuarySprite final : public EntityOnField {
public:
    static constexpr EnumEntity Entity = EnumEntity::SanctuaryEmblemGuanHuanEffect;
    struct Numbers {
        float seconds = 0, maxHp = 0, criticalResistance = 0;
    } numbers;

private:
    void OnStart() override {
        Stay(numbers.seconds);
        sound_ = PlaySound(EnumSound::tf_MythChlorisskill);
        Lend({.buff = {.BuffName = "SanctuaryDamage"}, .make = [this](EntityEnemy& enemy) {
                  return StatusConfigDto{.BuffName = "SanctuaryDamage",
                                         .Value1 = enemy.PartOfHealth(numbers.maxHp),
                                         .Value2 = numbers.criticalResistance * -1000,  // points
                                         .Interval1 = 1};
              }});
    }
    void OnHide() override {
        SoundExtension::StopSound(sound_);
        EntityOnField::OnHide();
    }
    std::optional<int> sound_;
};

class ArtifactSanctuary final : public Perk {
    struct Numbers {
        float Interval = 0, Duration = 0, MaxHpDamage = 0, CritResReduce = 0;
        FIELDS(Interval, Duration, MaxHpDamage, CritResReduce)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        if (numbers_->Interval > 0 && numbers_->Duration > 0 && GetArtifactSkillIsEffective(*this, Sanctuary))
            Every(numbers_->Interval, numbers_->Duration + numbers_->Interval, [this] { Rise(); });
    }
    void Rise() {
        Summon<EntitySanctuarySprite>(Road(), {.seconds = numbers_->Duration,
                                               .maxHp = numbers_->MaxHpDamage,
                                               .criticalResistance = numbers_->CritResReduce});
    }
};
REGISTER_PERK(ArtifactSanctuary, Artifact, 100016);

}  // namespace
}  // namespace kelvrax
