// Willer finds treasure: more coins fall, and more of them are kept.
#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/EntityOnField.h"
#include "battle/records/Loot.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

// Two of these perks hang on one status, and three change the loot. The guard perk watches the
// status frame by frame, and while it lasts shows the guard and keeps the towers from being hurt;
// the bloodline perk asks for the same status when an enemy leaves loot. Loot that comes from no
// enemy goes to the break, which raises its gold by the number of towers standing.
constexpr const char* Guarded = "GodDefend";

// Nobody hurts the team while the golden guard stands before it.
class GoldenGuard final : public Perk {
    Phase guard_{*this};
    static constexpr float Before = 0.714f;

    void OnFrame(float) override {
        const bool stands = Tower().Combat().HasStatus(Guarded);
        // Goes on just when the status and the phase differ, so the guard is set up once for each
        // time the status appears and not again in every frame.
        if (stands == guard_.Running()) return;
        if (!stands) return guard_.End();
        guard_.Begin();
        const engine::Vec3 wall = Level().Towers().entityPlayer()->GetNode().WorldPosition();
        // Stands a little before this tower, but at the height of the wall's node.
        guard_.See(EnumEntity::SkillJin, {Tower().GetNode().WorldPosition().x + Before, wall.y});
        EachSlime([this](EntityTower& tower) {
            guard_.Set(tower, &CombatTraits::ActionControlTypeByWill, ActionControlType::HurtForbid);
        });
    }
};
REGISTER_PERK(GoldenGuard, Skill, 10301);

class WillerBreak final : public Perk {
    struct Numbers {
        float GoldBonus = 0;
        FIELDS(GoldBonus)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Most = 0.15f;

    // A battle is also paid when all have fallen: as it was before the last one did.
    int standing_ = 0;

    Hears Whom() const override { return Hears::Always; }
    void OnStart() override { Count(); }
    void OnFall(EntityTower&) override { Count(); }
    void OnRise(EntityTower&) override { Count(); }
    // With no active tower left the old number stays. If this tower is dead while others are
    // active, it becomes 0 and the bonus is gone.
    void Count() {
        if (Level().Towers().HaveActiveTower())
            standing_ = Tower().IsDead() ? 0 : Level().Towers().GetActiveTowerCount();
    }

    // With GoldBonus 0.04 and five standing the share is 0.2, held down to 0.15. Fractions of a
    // coin are dropped: 101 gold brings 15 more.
    void OnLoot(EntityEnemy* from, Loot& loot) override {
        if (from) return;
        Count();
        const float share = numbers_->GoldBonus * static_cast<float>(standing_);
        loot.gold += static_cast<int>(static_cast<float>(loot.gold) * std::min(share, Most));
    }
};
REGISTER_PERK(WillerBreak, Level150, 103);

class TreasureHunterSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0;
        int silverCount = 0;
        FIELDS(param1, silverCount)
    };
    Params<Numbers> numbers_{*this};

    void OnLoot(EntityEnemy* from, Loot& loot) override {
        // The chance is rolled last, so loot without an enemy or a silverCount of 0 costs no roll.
        if (from && numbers_->silverCount > 0 && Chance(numbers_->param1)) loot.silver += numbers_->silverCount;
    }
};
REGISTER_PERK(TreasureHunterSkillHandler, Skill, 10302);

class GoldenbloodlineSkillHandler final : public Perk {  // while his guard stands
    struct Numbers {
        int silverbonus = 0, goldbonus = 0;
        FIELDS(silverbonus, goldbonus)
    };
    Params<Numbers> numbers_{*this};

    void OnLoot(EntityEnemy* from, Loot& loot) override {
        // Asked anew for each loot, so what falls after the guard has gone brings no bonus.
        if (!from || !Tower().Combat().HasStatus(Guarded)) return;
        loot.silver += numbers_->silverbonus;
        loot.gold += numbers_->goldbonus;
    }
};
REGISTER_PERK(GoldenbloodlineSkillHandler, Skill, 10303);

}  // namespace
}  // namespace kelvrax
