// Sunny Dunes
#include "battle/combat/AttributeComponent.h"
#include "battle/enemies/Heard.h"
#include "battle/enemies/MultiMode.h"

namespace kelvrax {
namespace {

// Gives the desert enemies a death in two steps. When one falls, OnGone looks for a master that
// takes the call. If there is one, the fallen lies for a moment and the next OnGone raises it,
// otherwise Vanish and Curse follow. The classes below bend this through CallsBack, CanRise and
// Vanish, while the king stands outside it as a plain EntityEnemy.
constexpr int SandWorm = 307;

// The dead of the desert rise again as long as a master of theirs is ready to call them. Who stays dead leaves a curse
// behind in the harder worlds.
class Desert : public EntityEnemy {
public:
    // Asking is acting: an answer of true means that a master has spent its call, so ask only for
    // one that is really to rise.
    virtual bool CallsBack() { return false; }  // the master that is ready does so now
    bool CanDropItem() const override { return !risen_; }

protected:
    static constexpr float Lies = 0.6f, CurseTime = 5;
    virtual bool CanRise() const { return true; }
    virtual void Vanish() {}  // for good

    void OnShow() override {
        // Both are cleared before the base runs, so nothing it calls meets the state of an earlier
        // showing.
        risen_ = rising_ = false;
        EntityEnemy::OnShow();
    }
    void OnGone() override {
        // When the wave is being cleared nobody rises, leaves worms or curses.
        if (clearWaveFlag) return;
        // Reads the flag and clears it in one step, so the next fall begins again with lying down.
        // Since risen_ isn't asked here, one enemy can be called back several times.
        if (std::exchange(rising_, false)) {
            risen_ = true;
            Marks().Gone("Resurrection");
            if (Wave()) ++Wave()->ResurrectingEnemyCount;
            return Rise(1);
        }
        // CanRise comes first, so one that can't rise doesn't use up a master's call.
        if (CanRise() && Called()) {
            rising_ = true;
            Marks().Came("Resurrection");
            Play("daiji", true);
            // Leaves before Vanish and Curse, which are meant for those who stay dead.
            return LieOn(Lies);
        }
        Vanish();
        Curse();
    }

private:
    bool Called() {
        const int world = Level().CurrentWorldId;
        // Outside these two worlds the dead stay dead, even with a master beside them.
        if (world != 3 && world != 103) return false;
        const std::vector<EntityEnemy*> others = Enemies();
        // The search runs from the back of the list and stops at the first master that agrees, so
        // one death costs one call. Enemies that aren't Desert give null and are passed over.
        return std::any_of(others.rbegin(), others.rend(), [](EntityEnemy* other) {
            auto* master = dynamic_cast<Desert*>(other);
            return master && master->CallsBack();
        });
    }
    void Curse() {
        const GameMode mode = Level().GetGameMode();
        const float value = mode == GameMode::Hell ? -12.f : mode == GameMode::Hard ? -6.f : 0;
        // A value of 0 stands for the modes without a curse.
        if (value == 0 || Level().IsGameOver() || GetTimeSpacePause()) return;
        EachSlime([&](EntityTower& tower) {
            // Each tower gets both curses at the same strength. In Hell a share of 0.5 makes -12
            // into -6.
            for (const char* curse : {"MummyCurseHp", "MummyCurseAttack"})
                Give(
                    tower,
                    {.BuffName = curse, .Value1 = value * ShareOf(&tower), .Duration = CurseTime, .TakesHealth = true});
        });
    }

    bool risen_ = false, rising_ = false;
};
using DesertArcher = Heard<EnumSound::tf_archer, Desert>;
REGISTER_FOES(Desert, "EntityDesertHunterEnemy");
REGISTER_FOES(DesertArcher, "EntityDesertArcherEnemy");
REGISTER_FOES(MultiModeInfantry<Desert>, "MMEntityDesertHunterEnemy");
REGISTER_FOES(MultiModeArcher<DesertArcher>, "MMEntityDesertArcherEnemy");

class EntityDesertMasterEnemy final : public Desert {  // calls one back every few seconds
    static constexpr float Calls = 0.5f;
    struct Numbers {
        float cd = 3;
        FIELDS(cd)
    };
    Params<Numbers> numbers_{*this};
    float rests_ = 0;  // seconds until it can call, while nothing holds it

    EnumSound StrikeSound() const override { return EnumSound::tf_Master; }
    void OnShow() override {
        Desert::OnShow();
        rests_ = numbers_->cd;  // called back, it is as ready as it was
    }
    // It may fall below zero, which does no harm, as CallsBack asks only whether anything is left.
    void OnExecute(float seconds) override { rests_ -= seconds; }
    bool CallsBack() override {
        if (rests_ > 0 || IsDead()) return false;
        // The time of the cast is added to the rest, so with the default of 3 the next call can
        // come after 3.5 seconds.
        rests_ = Calls + numbers_->cd;
        Cast("fuhuo", Calls);
        StrikeAtOnce();
        return true;
    }
};
REGISTER_FOES(EntityDesertMasterEnemy, "EntityDesertMasterEnemy");

class EntityDesertDeadEnemy final : public Desert {  // worms crawl out of the mummy
    static constexpr std::size_t Most = 5;
    struct Numbers {
        int number = 1;
        FIELDS(number)
    };
    Params<Numbers> numbers_{*this};

    void Vanish() override {
        std::array<engine::Vec3, Most> places{{{0.2f, 0.2f}, {0.2f, -0.2f}, {0.9f, 0}, {0.9f, 0.3f}, {0.9f, -0.3f}}};
        // Keeps every index inside places: 8 becomes 5 worms, and a negative number none.
        const int count = std::clamp(numbers_->number, 0, static_cast<int>(Most));
        // The first places in the list are the ones used. Four of them would end with 0 and 0.3 in
        // the front row, which is lopsided, so that row becomes 0.2 and -0.2.
        if (count == 4) places[2] = {0.9f, 0.2f}, places[3] = {0.9f, -0.2f};
        const engine::Vec3 here = GetNode().WorldPosition();
        Summon(SandWorm, count, [&](int index) { return here + places[index]; });
    }
};
REGISTER_FOES(EntityDesertDeadEnemy, "EntityDesertDeadEnemy");

class EntityDesertSandWormEnemy final : public Desert {  // burrows towards the wall
    struct Numbers {
        float hp = 1, atk = 1;
        FIELDS(hp, atk)
    };
    Params<Numbers> numbers_{*this};

    bool CanRise() const override { return false; }
    void OnStart() override {
        AttackRange = 2;
        TakeAfterParent(numbers_->hp, numbers_->atk);
        Cast("chuxian", 0);
    }
};
REGISTER_FOES(EntityDesertSandWormEnemy, "EntityDesertSandWormEnemy");

class EntityDesertButcherEnemy final : public Desert {  // who is near it dodges
    struct Numbers {
        float dodge = 0.1f;
        FIELDS(dodge)
    };
    Params<Numbers> numbers_{*this};

    bool CanDropItem() const override { return true; }  // also when it has risen
    void OnStart() override { Lend({.buff = {.BuffName = "ShanBi", .Value1 = numbers_->dodge}, .where = Near(2)}); }
};
REGISTER_FOES(EntityDesertButcherEnemy, "EntityDesertButcherEnemy");

class EntityDesertKingEnemy final : public EntityEnemy {  // hastens all, and draws the shots to itself
    struct Numbers {
        float movespeed = 0.1f;
        FIELDS(movespeed)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        IsFristAttack = true;
        // The fraction is handed over as percent, 0.1 as 10. There is no where, unlike with the
        // butcher, so no nearness is asked for.
        Lend({.buff = {.BuffName = "LiuSha", .Value1 = numbers_->movespeed * 100}});
    }
};
REGISTER_FOES(EntityDesertKingEnemy, "EntityDesertKingEnemy");

}  // namespace
}  // namespace kelvrax
