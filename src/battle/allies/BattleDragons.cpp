#include "battle/allies/BattleDragons.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/abilities/SkillAbility.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "battle/talents/GameTalentControl.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int Breath = 2101;                                           // the main hero casts it
constexpr float Comes = 1.1f, Breathes = 1.4f, Goes = 0.9f;            // seconds
constexpr engine::Vec3 Beside{-8, 4}, Above{-1.5f, 1.6f}, Away{9, 5};  // of the road's middle

class BattleDragon : public EntityOnField {
public:
    struct Numbers {
        float seconds = 0;          // that its breath stays
        float burn = 0, curse = 0;  // shares: of full health, of enemies' attack and speed
    } numbers;

protected:
    struct Ground {
        EnumEntity entity;
        float size = 1.5f;  // that it covers the road
    };
    virtual Ground Leaves() const = 0;
    virtual void Scorch(EntityEnemy& enemy) = 0;  // when it breathes
    virtual void Linger(Phase&) {}

    // A fifth of a second's share at a time. Bosses burn less, and that of a guild raid hardly at all: nothing else
    // takes a share of its health.
    void Burn(EntityEnemy& enemy) {
        const bool raid = Level().GetGameMode() == GameMode::GuildRaid;
        const float part = numbers.burn / (raid ? 800.f : enemy.IsBoss() ? 20.f : 5.f);
        Give(enemy, {.BuffName = "DragonHuoDamage",
                     .Value1 = enemy.MaxHP() * part,
                     .Duration = numbers.seconds,
                     .Interval1 = 0.2f});
    }

private:
    void OnStart() override {
        Level().Allies().Join(*this);  // when the team rises it is gone
        PlaySound(EnumSound::tf_DragonAppearance);
        PlaySound(EnumSound::tf_DragonFly);
        ShowBreath(false);
        HideMarksBelow();
        Fly(Road() + Above, Comes);
        After(Comes, [this] { Breathe(); });
        After(Comes + Breathes, [this] {
            ShowBreath(false);
            Fly(Road() + Away, Goes);
        });
        Stay(Comes + std::max(Breathes + Goes, numbers.seconds));
    }
    void Fly(engine::Vec3 to, float seconds) {
        flight_.Begin(seconds);
        flight_.Every(0, [this, seconds, from = GetNode().Position(), way = to - GetNode().Position()] {
            const float t = 1 - flight_.Left() / seconds;
            GetNode().SetPosition(from + way * (t * t * (3 - 2 * t)));
        });
    }
    // It flies over the heroes' heads.
    void HideMarksBelow() {
        aloft_.Begin(Comes + Breathes + Goes);
        for (EntityTower* tower : Level().Towers().All()) {
            auto* marks = tower->Find<engine::Node>("buffCont");
            if (!marks) continue;
            marks->SetActive(false);
            aloft_.AtEnd([marks = engine::Ref<engine::Node>(marks)] {
                if (marks) marks->SetActive(true);
            });
        }
    }
    void ShowBreath(bool shown) {
        if (auto* breath = Find<engine::Node>("breath")) breath->SetActive(shown);
    }
    void Breathe() {
        PlaySound(EnumSound::tf_DragonFlame);
        ShowBreath(true);
        EntityTower* main = Level().Towers().MainEntityTower();
        const SkillConfig* breath = GetData<DataSkillConfig>().GetData(Breath);
        if (main && breath) main->Combat().AttachSkill(*breath).SpellWithPoint(Road());
        if (numbers.seconds <= 0) return;
        breath_.Begin(numbers.seconds);
        if (const auto ground = breath_.See(Leaves().entity, Road())) ground->GetNode().SetScale(Leaves().size);
        EachEnemy([this](EntityEnemy& enemy) { Scorch(enemy); });
        Linger(breath_);
    }

    Phase flight_{*this}, breath_{*this}, aloft_{*this};
};

class EntityHuoDragon final : public BattleDragon {
public:
    static constexpr EnumEntity Entity = EnumEntity::huoDragon;

private:
    Ground Leaves() const override { return {EnumEntity::SuitFireGround}; }
    void Scorch(EntityEnemy& enemy) override { Burn(enemy); }
};

class EntityDuDragon final : public BattleDragon {
public:
    static constexpr EnumEntity Entity = EnumEntity::duDragon;

private:
    Ground Leaves() const override { return {EnumEntity::EntityDuwuGround}; }
    void Scorch(EntityEnemy& enemy) override {
        Burn(enemy);
        const float weaker = numbers.curse * (enemy.IsBoss() ? -50 : -100);
        Give(enemy, {.BuffName = "DragonDuDamage", .Value1 = weaker, .Duration = numbers.seconds, .Value2 = weaker});
    }
};

class EntityBingDragon final : public BattleDragon {  // who comes while the field is frozen freezes, too
public:
    static constexpr EnumEntity Entity = EnumEntity::bingDragon;

private:
    Ground Leaves() const override { return {EnumEntity::FrostedCrownEffect, 2.6f}; }
    void Scorch(EntityEnemy& enemy) override { Freeze(enemy, numbers.seconds); }
    void Linger(Phase& breath) override {
        breath.Every(0, [this, &breath] { EachEnemy([&](EntityEnemy& enemy) { Freeze(enemy, breath.Left()); }); });
    }
    void Freeze(EntityEnemy& enemy, float seconds) {
        seconds *= enemy.IsBoss() ? 0.5f : 1;
        if (seconds > 0) Renew(enemy, {.BuffName = "DragonBingDamage", .Duration = seconds});
    }
};

struct Might {  // as talents have it
    double breath = 0, seconds = 0, burn = 0, curse = 0;
};
template <class Dragon>
void Call(LevelControl& level, const Might& might) {
    EntityTower* main = level.Towers().MainEntityTower();
    if (!main) return;
    AttributeComponent& own = *main->Combat().Attributes();
    own.DragonFlameDamage().SetBase(might.breath);                 // which the skill reads
    const auto raised = [](FloatNumeric& numeric, double value) {  // by heroes who are friends of dragons
        numeric.SetBase(value);
        return static_cast<float>(numeric.Value);
    };
    Phase& lasting = level.Lasting();
    lasting.Summon<Dragon>(lasting.Road() + Beside, {.seconds = raised(own.DragonEffectTime(), might.seconds),
                                                     .burn = raised(own.DragonPoisonDamageRate(), might.burn),
                                                     .curse = raised(own.DragonEffectRate(), might.curse)});
}

}  // namespace

void CallDragon(LevelControl& level, int dragon) {
    const AllianceAttribute talents = level.Talents().FindAllianceAttribute();
    if (dragon == 1)
        Call<EntityHuoDragon>(level, {.breath = talents.ignazsFlameDamage,
                                      .seconds = talents.burningTime,
                                      .burn = talents.ignazsFlameBurningDamage});
    else if (dragon == 2)
        Call<EntityDuDragon>(level, {.breath = talents.balagossFlameDamage,
                                     .seconds = talents.curseTime,
                                     .burn = talents.balagossPoisonDamage,
                                     .curse = talents.balagossCursePower});
    else
        Call<EntityBingDragon>(level, {.breath = talents.elvissFlameDamage, .seconds = talents.freezingTime});
}

}  // namespace kelvrax
