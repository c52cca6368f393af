/*
 * Lets the shots of slimes set off elemental reactions on the enemies they hit. ReactionsOf turns
 * a tower's skill settings into perk rows, which a perk source adds in two game modes. The perks
 * made from them roll their chance when a shot arrives or hits, and SetOff then keeps one phase
 * for each enemy, with its countdown and its mark. Water, fire and earth share the Reaction base,
 * where a further hit resets the time; wind begins a new blade instead. RipplesOn gives other code
 * access to water's running phase.
 */
#include "battle/reactions/Reactions.h"

#include <fmt/core.h>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "data/EnumItem.h"

namespace kelvrax {
namespace {

// The chance is rolled last, so dead enemies and those that feign death use up no roll.
bool Reacts(const EntityEnemy& enemy, float chance) {
    return !enemy.IsDead() && !enemy.IsFeignDeath() && Acts::Chance(chance);
}

// What a slime's shots have set off on enemies, one on each, with the mark that shows it. It stays there when the slime
// falls.
class SetOff {
public:
    SetOff(Perk& reaction, EnumItem mark) : reaction_(reaction), mark_(mark) {}
    // Sets the time back to full and doesn't add to it: with 1 of 3 seconds left, a further hit
    // makes it 3, not 4.
    bool Prolong(const EntityEnemy& enemy, float seconds) {  // false: there is none on it
        const auto* running = running_.Find(enemy);
        // An entry outlives its phase, so finding one doesn't mean that the reaction still runs.
        if (!running || !(*running)->phase.Running()) return false;
        (*running)->left = seconds;
        return true;
    }
    Phase* On(const EntityEnemy& enemy) const {
        const auto* running = running_.Find(enemy);
        return running && (*running)->phase.Running() ? &(*running)->phase : nullptr;
    }
    // Reuses the enemy's entry if there is one. The countdown is kept in left, where Prolong can
    // reach it, and the phase is ended from here when that runs out.
    Phase& Begin(EntityEnemy& enemy, float seconds) {
        auto& running = running_[enemy];
        if (!running) running = std::make_unique<Running>(reaction_.Level().Lasting());
        Phase& phase = running->phase;
        phase.Begin(0, &enemy);
        running->left = seconds;
        // The closure refers to the Running object itself. It lies behind a unique_ptr, so its
        // address holds even if the map moves its entries.
        phase.Every(0, [&running = *running] {
            running.left -= running.phase.Level().Now().dt;
            if (running.left <= 0) running.phase.End();
        });
        Mark(phase, enemy);
        return phase;
    }

private:
    struct Running {
        explicit Running(Acts& owner) : phase(owner) {}
        Phase phase;
        float left = 0;
    };
    void Mark(Phase& phase, EntityEnemy& enemy) const {
        // The tower's id is part of the name, so that two slimes with the same reaction on one
        // enemy each hide only their own mark.
        const std::string mark = fmt::format("Reaction{}.{}", static_cast<int>(mark_), reaction_.Tower().towerId);
        auto* place = enemy.Find<engine::Node>("buffBottom");
        enemy.ShowBuffEffectItemEx(mark, mark_, place ? *place : enemy.GetNode());
        // The enemy may be gone when the phase ends, hence the Ref and the check.
        phase.AtEnd([mark, enemy = engine::Ref<EntityEnemy>(enemy)] {
            if (enemy) enemy->HideBuffEffectItemEx(mark);
        });
    }

    Perk& reaction_;
    const EnumItem mark_;
    PerEnemy<std::unique_ptr<Running>> running_;
};

// Base of those that last for some seconds, and longer with each further hit.
template <class Numbers>
class Reaction : public Perk {
public:
    Phase* On(const EntityEnemy& enemy) const { return setOff_.On(enemy); }

protected:
    explicit Reaction(EnumItem mark) : setOff_(*this, mark) {}
    Params<Numbers> numbers_{*this};

    // Used both for a new reaction and for a prolonged one.
    virtual float Seconds() const { return numbers_->Duration; }
    // Called only when a reaction begins, not when a hit prolongs it: what it puts into the phase
    // must last until the end by itself.
    virtual void React(Phase& reaction, EntityEnemy& enemy) = 0;

private:
    // The chance is rolled before Prolong, so a hit that fails it doesn't renew a running reaction
    // either.
    void OnArrive(EntityTower&, EntityEnemy& enemy, DamageAction&) override {
        if (Reacts(enemy, numbers_->Probability) && !setOff_.Prolong(enemy, Seconds()))
            React(setOff_.Begin(enemy, Seconds()), enemy);
    }
    SetOff setOff_;
};

struct WaterNumbers {
    float Probability = 0, Duration = 0, AtkReduce = 0, AtkSpeedReduce = 0;
    FIELDS(Probability, Duration, AtkReduce, AtkSpeedReduce)
};
class ElementalReactionWater final : public Reaction<WaterNumbers> {  // ripples: who is near is weaker and slower
public:
    ElementalReactionWater() : Reaction(EnumItem::WaterShuiWen) {}

private:
    static constexpr float Reach = 2;
    void React(Phase& ripples, EntityEnemy& enemy) override {
        // The buff takes percent, negative for a loss: an AtkReduce of 0.2 becomes -20.
        ripples.Lend({.buff = {.BuffName = "ElementWaterShuiWen",
                               .Value1 = numbers_->AtkReduce * -100,
                               .Value2 = numbers_->AtkSpeedReduce * -100},
                      .where = enemy.Near(Reach)});
    }
};
REGISTER_PERK(ElementalReactionWater, Reaction, 6001);

struct FireNumbers {
    float Probability = 0, Duration = 0, MaxHpDamage = 0, BossRate1 = 0;
    FIELDS(Probability, Duration, MaxHpDamage, BossRate1)
};
class ElementalReactionFire final : public Reaction<FireNumbers> {  // the ground burns
public:
    ElementalReactionFire() : Reaction(EnumItem::FireDihuo) {}

private:
    static constexpr float Reach = 2, Pace = 1, ForLastFlame = 0.1f;
    // Burns come once a second. The extra 0.1 lets the one due right at the end still happen: with
    // a Duration of 3 the phase lasts 3.1 seconds, and the burn at 3 falls within it.
    float Seconds() const override { return numbers_->Duration + ForLastFlame; }
    // They burn each other: what the hero adds to its own hits doesn't count.
    void React(Phase& fire, EntityEnemy& enemy) override {
        // Copied into the closure, so a running fire keeps the numbers it began with.
        const Harm burns{.maxHp = numbers_->MaxHpDamage, .lessForBosses = numbers_->BossRate1};
        fire.Every(Pace, [&enemy, burns] {
            enemy.EachEnemy(enemy.Near(Reach), [&](EntityEnemy& burning) { enemy.Hit(burning, burns); });
        });
    }
};
REGISTER_PERK(ElementalReactionFire, Reaction, 6002);

struct EarthNumbers {
    float Probability = 0, Duration = 0, MoveSpeedReduce = 0, MaxHpReduce = 0;
    FIELDS(Probability, Duration, MoveSpeedReduce, MaxHpReduce)
};
class ElementalReactionEarth final : public Reaction<EarthNumbers> {  // mire: who is near sinks in
public:
    ElementalReactionEarth() : Reaction(EnumItem::EarthNiZhao) {}

private:
    static constexpr float Reach = 2;
    void React(Phase& mire, EntityEnemy& enemy) override {
        mire.Lend({.buff = {.BuffName = "ElementEarthNiZhao",
                            .Value1 = numbers_->MoveSpeedReduce * -100,
                            .Value2 = numbers_->MaxHpReduce * -100,
                            .TakesHealth = !AgainstGiant()},
                   .where = enemy.Near(Reach)});
    }
};
REGISTER_PERK(ElementalReactionEarth, Reaction, 6003);

class ElementalReactionWind final : public Perk {  // a blade cuts those around with a share of the hit
    struct Numbers {
        float Probability = 0, AtkPercent = 0;
        FIELDS(Probability, AtkPercent)
    };
    Params<Numbers> numbers_{*this};
    SetOff blades_{*this, EnumItem::WindFengDao};
    static constexpr float Reach = 2.5f, Cuts = 0.5f;

    // While one enemy's blade cuts them, those of others pass them by.
    void OnHit(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        if (shot && shot->KillsAtOnce()) return;  // that has no share, and some survive it
        if (!Reacts(enemy, numbers_->Probability)) return;
        // Worked out now and captured by value, as the blade cuts on after this hit is over: a hit
        // of 200 with an AtkPercent of 0.3 cuts for 60.
        const float cut = hit.DamageValue * numbers_->AtkPercent;
        // The enemy that was hit is left out, since it has taken the hit itself. The cut is dealt
        // in give, when the blade gets hold of an enemy, and there is nothing to undo in take.
        blades_.Begin(enemy, Cuts)
            .Lend({.buff = {.BuffName = "ElementWindFengDao"},
                   .where = [&enemy, near = enemy.Near(Reach)](
                                EntityEnemy& other) { return &other != &enemy && near.Fits(other); },
                   .give = [this, cut](EntityEnemy& other) { Hit(other, cut); },
                   .take = [](EntityEnemy&) {}});
    }
};
REGISTER_PERK(ElementalReactionWind, Reaction, 6004);

// The constant is there for its initializer, which registers the source when the program starts.
const bool inDuels = Perks::AddSource([](EntityTower& tower, std::vector<PerkRow>& rows) {
    const GameMode mode = tower.Level().GetGameMode();
    if (mode != GameMode::Pvp && mode != GameMode::GuildWar) return;
    for (PerkRow& row : ReactionsOf(tower)) rows.push_back(std::move(row));
});

}  // namespace

// Goes through the perks of every tower, as each water slime keeps its own ripples. If several
// have some on this enemy, the first in tower order are returned.
Phase* RipplesOn(const EntityEnemy& enemy) {
    for (const EntityTower* tower : enemy.Level().Towers().All())
        for (const auto& perk : tower->Perks())
            if (const auto* water = dynamic_cast<const ElementalReactionWater*>(perk.get()))
                if (Phase* ripples = water->On(enemy)) return ripples;
    return nullptr;
}

std::vector<PerkRow> ReactionsOf(const EntityTower& tower) {
    std::vector<PerkRow> rows;
    for (const SettingSkillData* skill : GetData<DataTower>().GetElementalReactionSettingSkillData(tower.towerId)) {
        if (skill->SkillUnlockStarLevel > tower.StarLevel()) continue;
        const auto numbers = GetData<DataSkillConfig>().GetSkillLevel4ElementReaction(
            skill->SkillId, tower.TowerLevel(), tower.StarLevel(), SlimeLevelControl::IsNewServer());
        // A skill without numbers for these levels still gets its row, with empty parameters.
        rows.push_back({PerkKind::Reaction, skill->Id, numbers ? numbers->SkillParams : ""});
    }
    return rows;
}

}  // namespace kelvrax
