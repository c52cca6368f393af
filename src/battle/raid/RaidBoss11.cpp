// All heroes grow weaker and weaker before it. Its blows leave marks, and several of them on one hero may burst. Badly
// hurt, it throws swords of light.
#include "battle/raid/EntityRaidBossBase.h"

namespace kelvrax {
namespace {

// Fight starts two things that follow each other: shadow_, which weakens the heroes at a steady
// interval, and the volleys of swords_, which end that phase once the first one begins. Marks come
// in through BuffGroup, which ThrowSword also calls itself, so a sword marks or bursts just as a
// blow does. The marks on the heroes are the shared state, and BuffGroup counts them to decide
// between one more mark and a burst.
class EntityRaidBoss11 final : public EntityRaidBossBase {
    static constexpr int Cut = 34216, Bursts = 34217;
    static constexpr const char* Mark = "RaidBoss11Mark";
    struct Numbers {
        float interval = 5, atkReduce = 0, maxHpReduce = 0, cureReduce = 0, maxLayer1 = 0;  // how it weakens them
        float maxLayer2 = 0, probability = 0, damageByHp1 = 0;                              // of the marks
        float count = 0, damageByAtk = 0, damageByHp2 = 0, damageIncreas = 0;               // of the swords
        FIELDS(interval, atkReduce, maxHpReduce, cureReduce, maxLayer1, maxLayer2, probability, damageByHp1, count,
               damageByAtk, damageByHp2, damageIncreas)
    };
    Params<Numbers> numbers_{*this};
    Phase shadow_{*this};
    RaidSkill swords_{*this};

    void Fight() override {
        constexpr float Times = 50.5f;
        if (!numbers_) return;
        // The marks sit on the heroes and not on the boss, so they have to be taken off there.
        AtEnd([this] {
            for (EntityTower* tower : Level().Towers().All()) tower->RemoveBuff(Mark);
        });
        // The half interval on top keeps a tick due at the 50th interval inside the phase: at 5 s
        // the phase lasts 252.5 s, and that tick is due at 250.
        shadow_.Begin(numbers_->interval * Times);
        shadow_.Every(numbers_->interval, [this] { EachSlime([this](EntityTower& tower) { Weaken(tower); }); });
        ThrowSwords();
    }
    void Weaken(EntityTower& tower) {
        // It turns the sign, so callers pass how much to take as a positive number.
        const auto take = [&](const char* buff, float value) {
            Give(tower,
                 {.BuffName = buff, .Value1 = -value, .CustomStackCount = static_cast<int>(numbers_->maxLayer1)});
        };
        take("RaidBoss11ReduceAtk", numbers_->atkReduce * 100 * ShareOf(&tower));
        take("RaidBoss11ReduceMaxHp", numbers_->maxHpReduce * 100 * ShareOf(&tower));
        take("RaidBoss11ReduceCure", numbers_->cureReduce);
    }

    void ThrowSwords() {
        constexpr float Draws = 0.2f, Pace = 0.5f;
        // Even a count of 0 or 1 gives two swords.
        const int count = std::max(static_cast<int>(numbers_->count), 2);
        // For three swords this is 0.4 + 0.5 * 2 = 1.4 s. They leave at 0.2, 0.7 and 1.2 s, which
        // keeps 0.2 s for after the last.
        const float lasts = Draws * 2 + Pace * static_cast<float>(count - 1);
        swords_.Begin({.below = 0.3f, .lasts = lasts, .clip = "shifa"}, [=, this](Phase& volley) {
            shadow_.End();
            // One hero is picked for the whole volley. It may fall between two swords, so each
            // throw asks again, and the rest are dropped rather than sent to another.
            const engine::Ref<EntityTower> target(AttackedTower());
            for (int i = 0; i < count; ++i)
                volley.After(Draws + Pace * static_cast<float>(i), [this, target] {
                    if (target && target->Stands()) ThrowSword(*target);
                });
        });
    }
    void ThrowSword(EntityTower& target) {
        constexpr float Flies = 0.5f;
        Play("attack");
        PlaySound(EnumSound::tf_Boss11skill2);
        // Fixed as the sword leaves and carried along, while attack and maximum health are read on
        // arrival.
        const float grown = swords_.Grown(numbers_->damageIncreas);
        DoMoveEntity(EnumEntity::GuildRaid11ShenPan, ShotsFrom(), target, Flies, [this, grown](EntityTower& tower) {
            See(Cut, tower.GetNode().WorldPosition());
            DoSkillAttackTower(tower,
                               (Attack() * numbers_->damageByAtk + tower.MaxHp() * numbers_->damageByHp2) * grown);
            for (const BuffInfo& mark : BuffGroup(&tower))
                Give(tower, {.BuffName = mark.BuffKind, .CustomStackCount = mark.CustomStackCount});
        });
    }

    // More than a lookup: a call may play the burst, take the marks away and hurt the hero, so it
    // should run once per hit.
    std::vector<BuffInfo> BuffGroup(EntityTower* tower) override {
        if (!tower->Stands()) return {};
        const int marks = tower->Combat().GetBuffStackCount(Mark);
        if (marks < 2 || !Chance(numbers_->probability))
            return {{.BuffKind = Mark, .CustomStackCount = static_cast<int>(numbers_->maxLayer2)}};
        PlaySound(EnumSound::tf_Boss11skill1);
        See(Bursts, tower->GetNode().WorldPosition());
        // The marks were counted before they go, and the damage uses that count: 2000 maximum
        // health at 0.05 with 3 marks costs 300. The empty list then leaves no new mark behind.
        tower->RemoveBuff(Mark);
        Hit(*tower, tower->MaxHp() * numbers_->damageByHp1 * static_cast<float>(marks));
        return {};
    }
};
REGISTER_FOES(EntityRaidBoss11, "EntityRaidBoss11");

}  // namespace
}  // namespace kelvrax
