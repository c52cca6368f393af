// Its bites poison, and wounds heal badly. It turns single heroes to stone until it has struck them again. Badly hurt,
// it calls a serpent that strikes the whole team.
#include "battle/raid/EntityRaidBossBase.h"

namespace kelvrax {
namespace {

class EntityRaidBoss12 final : public EntityRaidBossBase {
    static constexpr const char* Stone = "RaidBoss12Shihua";
    struct Numbers {
        float duration = 0, interval = 0, damageByHp1 = 0, cureReduce = 0;  // of the venom
        float cd = 0, probability = 0, count = 0;                           // of the stone: how many hits break it
        float damageByAtk = 0, damageByHp2 = 0, damageIncreas = 0;          // of the serpent
        FIELDS(duration, interval, damageByHp1, cureReduce, cd, probability, count, damageByAtk, damageByHp2,
               damageIncreas)
    };
    Params<Numbers> numbers_{*this};
    RaidSkill serpent_{*this};
    Phase tired_{*this};  // of turning somebody to stone

    void Fight() override {
        constexpr float Calls = 1.667f, Bites = 1.2f, Rests = 10;
        const float lasts = Calls / AttackSpeed();
        serpent_.Begin(
            {.below = 0.3f, .pause = Rests - lasts, .lasts = lasts, .clip = "zhaohuan", .thenStrikes = true},
            [this](Phase&) {
                PlaySound(EnumSound::tf_Boss12skill);
                if (EntityTower* target = AttackedTower())
                    See(EnumEntity::GuildRaid12Ssjm, target->GetNode().WorldPosition());
                After(Bites, [this, grown = serpent_.Grown(numbers_->damageIncreas)] {
                    EachSlime([&](EntityTower& tower) {
                        Petrify(tower);
                        DoSkillAttackTower(
                            tower, (Attack() * numbers_->damageByAtk + tower.MaxHp() * numbers_->damageByHp2) * grown);
                    });
                });
            });
    }

    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        Petrify(*tower);
        return {{.BuffKind = "SnakeGodCureReduce",
                 .BuffTime = numbers_->duration,
                 .BuffValue = -numbers_->cureReduce * ShareOf(tower),
                 .BuffValue2 = tower->MaxHp() * numbers_->damageByHp1,
                 .Interval2 = numbers_->interval}};
    }
    void Petrify(EntityTower& tower) {  // each blow chips off a layer
        if (tower.Combat().HaveBuff(Stone)) return tower.Combat().RemoveStackBuff(Stone, 1);
        if (tired_.Running() || !Chance(numbers_->probability)) return;
        tired_.Begin(numbers_->cd);
        Stack(tower, {.BuffName = Stone}, static_cast<int>(numbers_->count));
    }
};
REGISTER_FOES(EntityRaidBoss12, "EntityRaidBoss12");

}  // namespace
}  // namespace kelvrax
