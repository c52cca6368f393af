// Yana's shots paralyse, her team casts more often, and from time to time a thunder elf helps.
#include "battle/LevelControl.h"
#include "battle/allies/EntityAllianceBase.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/HoldingShot.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Shortens the waits of the team, gives the shots their paralysis, and sends a thunder elf to help
// at intervals. The break reckons with the towers active at the moment a wait is asked for. The
// elf gets its time, damage and number of shots when it is summoned; from then on it aims, shoots
// and leaves by itself, without asking the perk again.
class YanaBreak final : public Perk {
    struct Numbers {
        float SkillCD = 0;
        FIELDS(SkillCD)
    };
    Params<Numbers> numbers_{*this};

    Hears Whom() const override { return Hears::All; }
    bool EvenSealed() const override { return false; }
    float Cooldown(EntityTower&, float seconds) override {
        // With SkillCD 0.02 and five active towers, 10 seconds become 9; with four they are 9.2.
        return seconds * (1 - numbers_->SkillCD * static_cast<float>(Level().Towers().GetActiveTowerCount()));
    }
    void OnFall(EntityTower&) override {  // they wait longer from now on, but whoever is left can cast at once
        for (const EntityTower* tower : Level().Towers().All())
            if (SkillCast* cast = Level().Casts().GetSlimeSkillBtnItem(tower->towerId)) cast->ResetSkillTimerToCdEnd();
    }
};
REGISTER_PERK(YanaBreak, Level150, 104);

struct ParalyzingCurrentSkillHandler final : HoldingShot {
    ParalyzingCurrentSkillHandler() : HoldingShot("Paralysis") {}
};
REGISTER_PERK(ParalyzingCurrentSkillHandler, Skill, 10402);

class EntityThunderElf final : public EntityAllianceBase {
public:
    static constexpr EnumEntity Entity = EnumEntity::Level200Lei;
    struct Numbers {
        float seconds = 0, damage = 0;
        int shots = 1;
    } numbers;

private:
    void OnStart() override {
        crackle_ = PlaySound(EnumSound::tf_thunder200skill);
        Play("chuxian");
        Stay(numbers.seconds);
        // Fire answers whether it shot, so a try without a target is told apart from a real shot.
        WheneverReady(0, 1, [this] { return Fire(); });
    }
    bool Fire() {
        const auto targets = Aim(numbers.shots, InRange());
        // Leaves before the animation and the flash, so the elf does not strike at an empty road.
        if (targets.empty()) return false;
        Play("attack");
        See(EnumEntity::Leve200LeiShotEffect, ShotsFrom());
        for (EntityEnemy* enemy : targets)
            ShootAt(*enemy, EnumEntity::Leve200LeiProjectile, [this](EntityEnemy& hit) {
                // The damage falls when the projectile arrives, not when it leaves.
                HitAsShot(hit, numbers.damage);
                See(EnumEntity::Leve200LeiHitEffect, hit.HarmPoint().WorldPosition());
            });
        return true;
    }
    void OnHide() override {
        // The sound is handed over to be stopped here, so it does not outlast the elf. The base's
        // own OnHide must still follow, since this one replaces it.
        SoundExtension::StopSound(crackle_, FadesOut);
        EntityAllianceBase::OnHide();
    }

    static constexpr float FadesOut = 0.3f;
    std::optional<int> crackle_;
};

class ThunderElfSkillHandler final : public Perk {
    struct Numbers {
        float summoncd = 0, time = 0, param1 = 0;
        int attacknumber = 1;
        FIELDS(summoncd, time, param1, attacknumber)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        if (numbers_->summoncd <= 0) return;
        // The elf's own time is added to the wait: with a time of 10 and a summoncd of 20, the
        // second number is 30, which leaves 20 seconds without an elf.
        Every(numbers_->summoncd, numbers_->time + numbers_->summoncd, [this] {
            const auto attack = static_cast<float>(Tower().Numbers().attack);  // without what cheers her on just now
            Tower().Lasting().Summon<EntityThunderElf>(Place(), {.seconds = numbers_->time,
                                                                 .damage = ByCaster(attack * numbers_->param1),
                                                                 .shots = numbers_->attacknumber});
        });
    }
    engine::Vec3 Place() const {  // half as far from the wall as her shots reach
        const EntityPlayer& wall = *Level().Towers().entityPlayer();
        // The range is turned into units first. Were it 800 with a multiple of 100, the reach
        // would be 8, and with the wall at 1 the elf would stand at 5.
        const float reach = static_cast<float>(Tower().Numbers().AttackRange()) / TowerControl::YardsMultiple;
        return {wall.GetWallPointX() + reach / 2, wall.GetNode().WorldPosition().y};
    }
};
REGISTER_PERK(ThunderElfSkillHandler, Skill, 10403);

}  // namespace
}  // namespace kelvrax
