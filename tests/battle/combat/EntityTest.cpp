#include <doctest/doctest.h>

#include "battle/combat/AttributeComponent.h"
#include "battle/combat/Entity.h"
#include "battle/combat/MasterEntity.h"

using namespace kelvrax;

namespace {

struct Worker final : Entity {
    Worker(Entity* parent, std::string& log, std::string name) : Entity(parent), log(log) {
        Name = std::move(name);
        SetUpdating(true);
    }
    void Update(float) override {
        log += Name;
        if (onUpdate) onUpdate();
    }
    void OnDestroy() override { log += "-" + Name; }
    std::string& log;
    std::function<void()> onUpdate;
};

}  // namespace

TEST_CASE("entities get their frames, newest first, until they or their parents end") {
    std::string log;
    const auto frame = [&] {
        log.clear();
        MasterEntity::Update(0.1f);
        return log;
    };
    Entity area("left");
    Worker& a = area.AddChild<Worker>(log, "a");
    Worker& b = a.AddChild<Worker>(log, "b");
    CHECK(frame() == "ba");
    a.onUpdate = [&] {
        area.AddChild<Worker>(log, "c");
        a.onUpdate = {};
    };
    CHECK(frame() == "ba");
    CHECK(frame() == "cba");

    MasterEntity::TimeSpacePause("left");
    CHECK(frame() == "");
    MasterEntity::TimeSpacePause("right");
    MasterEntity::ResumeTimeSpacePause("left");
    CHECK(frame() == "cba");
    MasterEntity::ResumeTimeSpacePause("right");

    b.onUpdate = [] { throw std::runtime_error("tired"); };
    CHECK(frame() == "cba");  // nobody else stands still for it

    const engine::Ref<Worker> child = b;
    b.onUpdate = [&] { a.Destroy(); };
    CHECK(frame() == "cb-a-b");
    CHECK(!child);
    CHECK(frame() == "c");
    area.Destroy();
    MasterEntity::Update(0);
}

TEST_CASE("an attribute is its base with bonuses in layers") {
    FloatNumeric attack;
    attack.SetBase(100);
    const auto share = std::make_shared<FloatModifier>(FloatModifier{50});
    attack.AddModifier(ModifierType::Add, std::make_shared<FloatModifier>(FloatModifier{20}));
    attack.AddModifier(ModifierType::PctAdd, share);
    attack.AddModifier(ModifierType::FinalAdd, std::make_shared<FloatModifier>(FloatModifier{10}));
    attack.AddModifier(ModifierType::FinalPctAdd, std::make_shared<FloatModifier>(FloatModifier{10}));
    CHECK(attack.Value == doctest::Approx(209));
    share->Value = 0;
    CHECK(attack.Value == doctest::Approx(209));
    attack.UpdateModifier(ModifierType::PctAdd);
    CHECK(attack.Value == doctest::Approx(143));
    attack.RemoveModifier(ModifierType::PctAdd, share);
    attack.SetFinalSpecialAdd(30);
    CHECK(attack.Value == doctest::Approx(182));
    attack.SetFinalSpecialAdd(10);
    CHECK(attack.Value == doctest::Approx(156));
}

TEST_CASE("hits too small for a giant's hit points add up until they count") {
    FloatNumeric giant;
    giant.SetBase4Delta(1 << 30);
    for (int i = 0; i < 10; ++i) giant.MinusBase(20);
    CHECK(giant.BaseValue() == (1 << 30) - 140.f);
    CHECK(giant.Delta() == 60);
    giant.MinusBase(2e9f);
    CHECK(giant.Value == 0);
}

TEST_CASE("each attribute has a place of its own") {
    AttributeComponent attributes;
    attributes.HealthBossChallengePoint().SetBase(7);
    CHECK(attributes.FireElementDamageTakenRate().Value == 0);
    CHECK(attributes.GetNumeric(AttributeType::ArtifactLevel).Value == 0);
    CHECK(attributes.HitRate().Value == 1);
    int places[AttributeCount] = {};
    for (const auto type : {AttributeType::ArtifactLevel, AttributeType::HealthPointMin, AttributeType::FinalBloodRate,
                            AttributeType::CriticalChance, AttributeType::SkillCriticalMultiplier,
                            AttributeType::ShieldValue, AttributeType::EyeShieldValueMax, AttributeType::CauseDamage,
                            AttributeType::FireElementDamageTakenRate, AttributeType::HealthBossChallengePoint})
        CHECK(++places[AttributeIndex(type)] == 1);
}
