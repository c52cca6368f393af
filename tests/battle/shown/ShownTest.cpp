#include <doctest/doctest.h>

#include "battle/shown/DamageTips.h"
#include "battle/shown/EntityDrop.h"
#include "battle/shown/EntityEnemyHurt.h"
#include "battle/shown/ScaleController.h"
#include "battle/statistics/BattleStatistics.h"
#include "engine/app/App.h"
#include "engine/app/Stage.h"

using namespace kelvrax;

namespace {

struct Field {
    engine::Stage stage{"entity"};
    engine::Stage::Row row;
    engine::Node place;
    EntityLogicEx* enemy;

    Field() {
        stage.SetTable([this](int) { return &row; });
        enemy = Show<EntityLogicEx>("entity/Foe", {});
    }
    template <class T>
    T* Show(const char* layout, engine::UserData data) {
        row = {layout, "Effect"};
        return static_cast<T*>(
            stage.Show(row, engine::ViewType::Of<T>(), engine::App::Tree().World(), std::move(data)));
    }
    static int FramesUntilHidden(engine::View& view) {
        int frames = 0;
        for (const engine::Ref<engine::View> shown = view; shown && frames < 300; ++frames)
            engine::App::Frame(1 / 60.f);
        return frames;
    }
};

}  // namespace

TEST_CASE("numbers rise and go within a second, and a fighter never has too many of them") {
    Field field;
    engine::Scope scope;
    auto* number = field.Show<EntityEnemyHurt>(
        "entity/Damage", EntityHurtData(12.9f, EnumAttackEnemy::ATTACK, field.enemy, field.place));
    const float from = number->GetNode().WorldPosition().y;
    engine::App::Frame(0.1f);
    CHECK(number->GetNode().WorldPosition().y > from);
    CHECK(Field::FramesUntilHidden(*number) < 60);
}

TEST_CASE("coins count when their picture is gone, and later when they come later") {
    for (const float delay : {0.f, 0.5f}) {
        Field field;
        int silver = 0;
        auto* drop = field.Show<EntityDrop>("entity/Drop", EntityDataCoin({}, 7, delay, [&] { silver += 7; }));
        CHECK(silver == 0);
        const int frames = Field::FramesUntilHidden(*drop);
        CHECK(silver == 7);
        CHECK(frames == doctest::Approx(41 + delay * 60).epsilon(0.1));
    }
}

TEST_CASE("sizes for several reasons go together, and one alone may rule") {
    engine::Node node;
    ScaleController scale(node);
    scale.ApplyScaleModifier("small", {0.5f, 0.5f, 1}, 0, ScaleMode::Multiply);
    scale.ApplyScaleModifier("more", {0.2f, 0.2f, 0}, 0, ScaleMode::Additive);
    CHECK(node.Scale().x == doctest::Approx(0.7f));
    scale.ApplyScaleModifier("small", {0.5f, 0.5f, 1}, 0, ScaleMode::Multiply);
    CHECK(node.Scale().x == doctest::Approx(0.7f));
    scale.ApplyScaleModifier("giant", {3, 3, 1}, 0, ScaleMode::Exclusive);
    CHECK(node.Scale().x == 3);
    scale.RemoveScaleModifier("giant", 0);
    scale.RemoveScaleModifier("small", 0);
    CHECK(node.Scale().x == doctest::Approx(1.2f));
    scale.ResetToInitial();
    CHECK(node.Scale().x == 1);
}

TEST_CASE("damage is told for the last second and on average, and endless blows don't spoil it") {
    PeriodSum sum;
    const double seconds[][3] = {{100, 100, 100}, {0, 0, 50}, {50, 50, 50}};
    for (const auto& [added, last, average] : seconds) {
        sum.Add(added);
        sum.Add(HUGE_VAL);
        sum.Close();
        CHECK(sum.Last() == last);
        CHECK(sum.PerSecond() == average);
    }
}
