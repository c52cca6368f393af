// Yolanda's: souls of those whom she kills fly to her, and open a dark gate that shoots for her. Her kills make her
// stronger, too.
#include <algorithm>

#include "battle/allies/EntityAllianceBase.h"
#include "battle/controls/SkillCast.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/perks/SkillCounter.h"
#include "battle/shots/EntityEnergy.h"
#include "battle/towers/EntityTower.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int DarkDoorId = 5019, SoulReapingId = 5020;

class EntityDarkDoor final : public EntityAllianceBase {
public:
    static constexpr EnumEntity Entity = EnumEntity::SoulCrystalMofazhenEffect;
    struct Numbers {
        float seconds = 0;
    } numbers;

private:
    void OnStart() override {
        ready_ = 0;
        Stay(numbers.seconds);
    }
    void OnFrame(float seconds) override {
        if (!Actor()) return;
        ready_ += seconds * Actor()->AttributeValue(AttributeType::AttackSpeed);
        if (ready_ < 1 || !Actor()->CanMove()) return;
        for (EntityEnemy* enemy : Aim(1, InRange())) {
            ready_ = 0;
            PlaySound(EnumSound::tf_MythYoulandaskill);
            ShootAt(*enemy, EnumEntity::SoulCrystalProjectilesEffect, [this](EntityEnemy& hit) {
                if (Actor()) HitAsShot(hit, Actor()->AttributeValue(AttributeType::Attack));
            });
        }
    }
    float ready_ = 0;  // 1: it shoots
};

class ArtifactSoul final : public Perk, public MayRefuse {
    struct Numbers {
        float Probability = 0, BaseDamageRate = 0, DamageRate = 0, MaxDamageRate = 0;
        int MaxNum = 0, EnemyNum = 0;
        FIELDS(Probability, BaseDamageRate, DamageRate, MaxDamageRate, MaxNum, EnemyNum)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter souls_{*this, SkillCounter::EndsWithHero, DarkDoorId};
    engine::Ref<EntityDarkDoor> door_;
    int kills_ = 0;
    static constexpr int Fewest = 11;
    static constexpr float PerSoul = 0.2f;  // seconds that the gate stays open
    static constexpr engine::Vec3 Beside{0.9f, 0.3f};

    void OnStart() override {
        kills_ = 0;
        if (GetArtifactSkillIsEffective(*this, SoulReapingId)) Reap();
    }
    void OnKill(EntityTower& tower, EntityEnemy& enemy, DamageAction&) override {
        if (!door_ && Chance(numbers_->Probability))
            EntityEnergy::Send(*this, EnumEntity::SoulCrystalYinjiEffect, enemy.HarmPoint().WorldPosition(), tower,
                               EnumEntity::SoulCrystalYinjiGuangEffect, [this] { souls_.Add(1, numbers_->MaxNum); });
        if (!GetArtifactSkillIsEffective(*this, SoulReapingId) || numbers_->EnemyNum < 1) return;
        if (++kills_ % numbers_->EnemyNum == 0) Reap();
    }
    void Reap() {
        const auto steps = static_cast<float>(kills_ / std::max(numbers_->EnemyNum, 1));
        const float grown = std::min(steps * numbers_->DamageRate, numbers_->MaxDamageRate);
        Renew(Tower(), {.BuffName = "SoulReaping", .Value1 = numbers_->BaseDamageRate + grown});
    }

    bool OnActive(engine::Vec3) override {
        const int souls = souls_.Count();
        if (souls < Fewest) return false;
        souls_.Set(0);
        door_ = Summon<EntityDarkDoor>(Tower().GetNode().WorldPosition() + Beside,
                                       {.seconds = static_cast<float>(souls) * PerSoul});
        return true;
    }
    std::string_view WhyNot() override { return souls_.Count() < Fewest ? "Not Enough Souls to Cast" : ""; }
};
REGISTER_PERK(ArtifactSoul, Artifact, 100015);

}  // namespace
}  // namespace kelvrax
