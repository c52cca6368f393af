#include "battle/reactions/Reactions.h"

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "data/EnumItem.h"

namespace kelvrax {
namespace {

constexpr const char* Marked = "Reaction";

void Mark(EntityEnemy& enemy, EnumItem item) {
    auto* place = enemy.Find<engine::Node>("buffBottom");
    enemy.ShowBuffEffectItemEx(Marked + std::to_string(static_cast<int>(item)), item, place ? *place : enemy.GetNode());
}
void Unmark(EntityEnemy& enemy, EnumItem item) {
    enemy.HideBuffEffectItemEx(Marked + std::to_string(static_cast<int>(item)));
}

// One runs on each enemy; another hit makes it last longer.
template <class Numbers>
class Reaction : public Perk {
public:
    explicit Reaction(EnumItem mark) : mark_(mark) {}

protected:
    Params<Numbers> numbers_{*this};

    virtual void React(Phase& reaction, EntityEnemy& enemy) = 0;

private:
    struct Running {
        explicit Running(Perk& owner) : phase(owner) {}
        Phase phase;
        float left = 0;
    };
    static constexpr float LastPulse = 0.1f;

    void OnHit(EntityTower&, EntityEnemy& enemy, DamageAction&) override {
        if (enemy.IsDead() || enemy.IsFeignDeath() || !Chance(numbers_->Probability)) return;
        auto& running = running_[enemy];
        if (!running) running = std::make_unique<Running>(*this);
        running->left = numbers_->Duration + LastPulse;
        if (!running->phase.Running()) Begin(*running, enemy);
    }
    void Begin(Running& running, EntityEnemy& enemy) {
        running.phase.Begin(0, &enemy);
        running.phase.Every(0, [&running] {
            running.left -= running.phase.Level().Now().dt;
            if (running.left <= 0) running.phase.End();
        });
        Mark(enemy, mark_);
        running.phase.AtEnd([mark = mark_, enemy = engine::Ref<EntityEnemy>(enemy)] {
            if (enemy) Unmark(*enemy, mark);
        });
        React(running.phase, enemy);
    }

    const EnumItem mark_;
    PerEnemy<std::unique_ptr<Running>> running_;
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
    static constexpr float Reach = 2, Pace = 1;
    void React(Phase& fire, EntityEnemy& enemy) override {
        fire.Every(Pace, [this, near = enemy.Near(Reach)] {
            EachEnemy(near, [this](EntityEnemy& burning) {
                Hit(burning, {.maxHp = numbers_->MaxHpDamage, .lessForBosses = numbers_->BossRate1});
            });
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
                            .Value2 = numbers_->MaxHpReduce * -100},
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
    static constexpr float Reach = 2.5f, Seen = 0.5f;

    void OnHit(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        if (enemy.IsFeignDeath() || !Chance(numbers_->Probability)) return;
        const float cut = hit.DamageValue * numbers_->AtkPercent;
        EachEnemy(Within(enemy, Reach), [&](EntityEnemy& other) {
            if (&other != &enemy) Hit(other, cut);
        });
        Mark(enemy, EnumItem::WindFengDao);
        After(Seen, [enemy = engine::Ref<EntityEnemy>(enemy)] {
            if (enemy) Unmark(*enemy, EnumItem::WindFengDao);
        });
    }
};
REGISTER_PERK(ElementalReactionWind, Reaction, 6004);

const bool inDuels = Perks::AddSource([](EntityTower& tower, std::vector<PerkRow>& rows) {
    const GameMode mode = tower.Level().GetGameMode();
    if (mode != GameMode::Pvp && mode != GameMode::GuildWar) return;
    for (PerkRow& row : ReactionsOf(tower)) rows.push_back(std::move(row));
});

}  // namespace

std::vector<PerkRow> ReactionsOf(const EntityTower& tower) {
    std::vector<PerkRow> rows;
    for (const SettingSkillData* skill : GetData<DataTower>().GetElementalReactionSettingSkillData(tower.towerId)) {
        if (skill->SkillUnlockStarLevel > tower.StarLevel()) continue;
        const auto numbers = GetData<DataSkillConfig>().GetSkillLevel4ElementReaction(
            skill->SkillId, tower.TowerLevel(), tower.StarLevel(), SlimeLevelControl::IsNewServer());
        rows.push_back({PerkKind::Reaction, skill->Id, numbers ? numbers->SkillParams : ""});
    }
    return rows;
}

}  // namespace kelvrax
