#include "battle/gear/artifacts/ArtifactSanctuary.h"

#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/perks/EntityOnField.h"
#include "battle/towers/EntityTower.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int ChainSummon = 5022;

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
                                         .Value1 = numbers.maxHp * enemy.MaxHP(),
                                         .Value2 = numbers.criticalResistance * -100,
                                         .Interval1 = 1};
              }});
    }
    void OnHide() override {
        SoundExtension::StopSound(sound_);
        EntityOnField::OnHide();
    }
    std::optional<int> sound_;
};

}  // namespace

REGISTER_PERK(ArtifactSanctuary, Artifact, 100016);

void ArtifactSanctuary::OnStart() {
    if (numbers_->Interval > 0 && numbers_->Duration > 0) After(numbers_->Interval, [this] { Rise(); });
}
void ArtifactSanctuary::Rise() {
    Summon<EntitySanctuarySprite>(
        Road(),
        {.seconds = numbers_->Duration, .maxHp = numbers_->MaxHpDamage, .criticalResistance = numbers_->CritResReduce});
    After(numbers_->Duration + numbers_->Interval, [this] { Rise(); });
}
bool ArtifactSanctuary::CanCreateOtherMysticalBud() {
    if (Silent() || !GetArtifactSkillIsEffective(*this, ChainSummon) || !Chance(numbers_->Probability)) return false;
    sooner_.By(numbers_->CooldownReduce, numbers_->MaxReduce);
    return true;
}

}  // namespace kelvrax
