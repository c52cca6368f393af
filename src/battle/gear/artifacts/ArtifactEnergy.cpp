// Wynne's: enemies within reach are charged and suffer more. A core slows them down for a while, and enough dead ones
// shorten the wait for whatever is cast next.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/perks/SkillCounter.h"
#include "data/EnumItem.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int EnergyCore = 5015, PulseCharging = 5016;

class ArtifactEnergy final : public Perk {
    struct Numbers {
        float SkillCd = 0, SkillDuration = 0, SpeedRate = 0, DamageRate = 0;
        int Num = 0;
        FIELDS(SkillCd, SkillDuration, SpeedRate, DamageRate, Num)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter kills_{*this, SkillCounter::EndsWithHero, PulseCharging};
    Phase core_{*this};

    void OnStart() override {
        if (GetArtifactSkillIsEffective(*this, PulseCharging))
            Lend({.buff = {.BuffName = "PulseChargingDamage", .Value1 = -numbers_->DamageRate}, .where = InRange()});
    }
    void OnEnemyGone(EntityEnemy& enemy) override {
        if (enemy.IsKill() && GetArtifactSkillIsEffective(*this, PulseCharging)) kills_.Add(1, numbers_->Num);
    }

    // Whatever is cast, the hero's skill or the core, then cools down no longer than it lasts.
    float Cooldown(EntityTower& tower, float seconds) override {
        const SettingSkillData* skill = GetData<DataTower>().getSettingSkillData(tower.ActiveSkillId());
        return skill && kills_.Spend(numbers_->Num) ? std::min(seconds, skill->SkillDuration) : seconds;
    }
    bool OnActive(engine::Vec3) override {
        core_.Begin(numbers_->SkillDuration);
        engine::Node& wall = Level().Towers().entityPlayer()->GetNode();
        if (const auto core = core_.ShowItem(EnumItem::EnergyCoreEffect, wall))
            core->GetNode().SetWorldPosition(Road());
        const auto hush = [hum = PlaySound(EnumSound::tf_MythWynneskill)] { SoundExtension::StopSound(hum); };
        core_.AtEnd(hush);
        Hear<GameStateUpdateEventArgs>(core_, Level(), [hush](const auto&) { hush(); });  // the battle ends before it
        const float slower = numbers_->SpeedRate * -100;
        core_.Lend({.buff = {.BuffName = "EnergyCoreEffectMoveSpeed", .Value1 = slower, .Value2 = slower},
                    .where = InRange()});
        if (kills_.Spend(numbers_->Num)) After(0, [this] { HurryCore(); });
        return true;
    }
    void HurryCore() {
        for (const auto& cast : Level().Casts().Casts())
            if (cast->SkillId == EnergyCore) cast->ReduceSkillCdTimer(numbers_->SkillCd - numbers_->SkillDuration);
    }
};
REGISTER_PERK(ArtifactEnergy, Artifact, 100013);

}  // namespace
}  // namespace kelvrax
