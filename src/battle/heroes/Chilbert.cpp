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
        if (enemy.isSummon || enemy.clearWaveFlag || kills < Kills || kills % Kills != 0 || numbers_->Time <= 0) return;
        EachSlime([this](EntityTower& tower) {
            Give(tower, {.BuffName = "BingAttackAdd", .Value1 = numbers_->ATKBuff * 100, .Duration = numbers_->Time});
        });
    }
};
REGISTER_PERK(ChilbertBreak, Level150, 108);

struct ChilbertPassive1SkillHandler final : HoldingShot {
    ChilbertPassive1SkillHandler() : HoldingShot("Frost") {}
};
REGISTER_PERK(ChilbertPassive1SkillHandler, Skill, 10802);

class Chilbert200SkillHandler final : public Perk {  // who dies frozen leaves ice, which bursts a moment later
    struct Numbers {
        float novadelay = 0;
        FIELDS(novadelay)
    };
    Params<Numbers> numbers_{*this};

    void OnEnemyDying(EntityEnemy& enemy) override {
        if (!enemy.Combat().HaveBuff("Frost") || LastBurstOf(enemy.Combat()) != LastBurst::Others) return;
        const engine::Vec3 place = enemy.GetNode().WorldPosition();
        const auto ice = See(EnumEntity::Level200Ice_bing, place);
        After(numbers_->novadelay, [this, place, ice] {
            if (ice) ice->End();
            PlaySound(EnumSound::tf_ice200skill02);
            CastOwn(place + engine::Vec3{0, 0.5f});
        });
    }
};
REGISTER_PERK(Chilbert200SkillHandler, Skill, 10803);

}  // namespace
}  // namespace kelvrax
