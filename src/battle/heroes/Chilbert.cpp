// Chilbert freezes whom it hits, and every hundredth kill strengthens the team.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/EntityOnField.h"
#include "battle/perks/HoldingShot.h"
#include "battle/perks/LastBurst.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

class ChilbertBreak final : public Perk {
    struct Numbers {
        float Time = 0, ATKBuff = 0;
        FIELDS(Time, ATKBuff)
    };
    Params<Numbers> numbers_{*this};
    static constexpr int Kills = 100;

    void OnEnemyGone(EntityEnemy& enemy) override {
        const int kills = Level().Purse().KillEnemyCount;
        if (enemy.isSummon || !enemy.IsKill() || kills % Kills != 0 || numbers_->Time <= 0) return;
        EachSlime([this](EntityTower& tower) {
            Lend(tower, {.BuffName = "BingAttackAdd", .Value1 = numbers_->ATKBuff * 100, .Duration = numbers_->Time});
        });
    }
};
REGISTER_PERK(ChilbertBreak, Level150, 108);

struct ChilbertPassive1SkillHandler final : HoldingShot {
    ChilbertPassive1SkillHandler() : HoldingShot("Frost") {}
};
REGISTER_PERK(ChilbertPassive1SkillHandler, Skill, 10802);

class EntityDropBing200 final : public EntityOnField {  // ice that lies for a moment, and bursts
public:
    static constexpr EnumEntity Entity = EnumEntity::Level200Ice_bing;
    struct Numbers {
        float seconds = 0;
        std::function<void(engine::Vec3 at)> burst;
    } numbers;

private:
    static constexpr engine::Vec3 AboveGround{0, 0.5f};
    void OnStart() override { Stay(numbers.seconds); }
    void OnEnd() override {
        PlaySound(EnumSound::tf_ice200skill02);
        numbers.burst(GetNode().WorldPosition() + AboveGround);
    }
};

class Chilbert200SkillHandler final : public Perk {  // who dies frozen leaves ice
    struct Numbers {
        float novadelay = 0;
        FIELDS(novadelay)
    };
    Params<Numbers> numbers_{*this};

    void OnEnemyDying(EntityEnemy& enemy) override {
        if (enemy.Combat().HaveBuff("Frost") && LastBurstOf(enemy.Combat()) == LastBurst::Others)
            Summon<EntityDropBing200>(enemy.GetNode().WorldPosition(),
                                      {.seconds = numbers_->novadelay, .burst = [this](auto at) { CastOwn(at); }});
    }
};
REGISTER_PERK(Chilbert200SkillHandler, Skill, 10803);

}  // namespace
}  // namespace kelvrax
