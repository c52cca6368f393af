// Some of its strikes break the armour. Now and then it shells the whole team, and what the shells hit burns.
#include "battle/raid/EntityRaidBossBase.h"

namespace kelvrax {
namespace {

// Settles in Strike whether a blow breaks armour, and the sound and the buffs follow that flag.
// The shells are a timed skill: each hero gets one, and Explode does its damage on arrival and
// then hangs the burning on the phase of the same shelling.
class EntityRaidBoss7 final : public EntityRaidBossBase {
    struct Numbers {
        float probability = 0, duration = 0, maxLayers = 0, dodgeReduce = 0,
              receiveDamageIncrease = 0;                         // probability: percent
        float damage = 0, damageByMaxHp = 0, damageIncreas = 0;  // of shells
        FIELDS(probability, duration, maxLayers, dodgeReduce, receiveDamageIncrease, damage, damageByMaxHp,
               damageIncreas)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill shells_{*this};
    bool breaks_ = false;

    void Fight() override {
        constexpr float Falls = 0.5f, Above = 6;
        breaks_ = false;
        shells_.Begin({}, [this](Phase& shelling) {
            EachSlime([&](EntityTower& tower) {
                const engine::Vec3 place = tower.HitPoint().WorldPosition();
                // The mark stays where the hero stood at the start, while the shell flies to the
                // hero itself.
                shelling.See(EnumEntity::GuildRaidWorld7Zlhz, place);
                DoMoveEntity(EnumEntity::GuildRaidWorld7Pd, place + engine::Vec3{0, Above}, tower, Falls,
                             [this, &shelling](EntityTower& hit) { Explode(hit, shelling); });
            });
        });
    }
    void Explode(EntityTower& tower, Phase& shelling) {
        constexpr int Burns = 3;
        PlaySound(EnumSound::eff_explosionshroom);
        See(EnumEntity::GuildRaidWorld7Bz, tower.HitPoint().WorldPosition());
        DoSkillAttackTower(tower, Attack() * numbers_->damage * shells_.Grown(numbers_->damageIncreas));
        for (int i = 1; i <= Burns; ++i)
            shelling.After(static_cast<float>(i), [this, burning = engine::Ref<EntityTower>(tower)] {
                if (burning && burning->Stands()) Hit(*burning, burning->MaxHp() * numbers_->damageByMaxHp);
            });
    }

    void Strike() override {
        // The number is a percentage, unlike the shares used elsewhere here: 30 becomes a chance
        // of 0.3.
        breaks_ = Chance(numbers_->probability / 100);
        SetStrikeClip(breaks_);
        EntityRaidBossBase::Strike();
    }
    EnumSound StrikeSound() const override {
        return breaks_ ? EnumSound::tf_Boss7skill : EntityRaidBossBase::StrikeSound();
    }
    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        if (!breaks_) return {};
        // The cap comes as a fraction and is cut down, so 3.9 allows 3 layers. Both buffs share it
        // and are given together with the same duration, so they build up side by side.
        const int most = static_cast<int>(numbers_->maxLayers);
        return {{.BuffKind = "AbyssFeudalLordVital",
                 .BuffTime = numbers_->duration,
                 .BuffValue = -numbers_->dodgeReduce,
                 .CustomStackCount = most},
                {.BuffKind = "AbyssFeudalLordVital2",
                 .BuffTime = numbers_->duration,
                 .BuffValue = -numbers_->receiveDamageIncrease * ShareOf(tower),
                 .CustomStackCount = most}};
    }
};
REGISTER_FOES(EntityRaidBoss7, "EntityRaidBoss7");

}  // namespace
}  // namespace kelvrax
