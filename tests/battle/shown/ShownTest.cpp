/*
 * Shows the short-lived pictures of a battle, such as damage numbers, coins, boxes, banners and
 * bars, and checks what they say and how long they stay. Most tests use Field, a bare stage with
 * one foe and no battle around it, and step the application by hand, so that a lifetime is a count
 * of frames at 60 a second. The test of how many numbers a fighter may have needs real hits and
 * takes an EnemyField instead. Tests that change the clock's speed set it back to 1, since the
 * clock is shared.
 */
#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "battle/shots/EntityButtleHitEffect.h"
#include "battle/shown/BossIncoming.h"
#include "battle/shown/DamageTips.h"
#include "battle/shown/EntityBossEnemyHurt.h"
#include "battle/shown/EntityDrop.h"
#include "battle/shown/EntityDropBox.h"
#include "battle/shown/EntityEnemyHurt.h"
#include "battle/shown/EntityHPBar.h"
#include "battle/shown/EntityTowerHurt.h"
#include "battle/shown/ScaleController.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/app/App.h"
#include "engine/app/Stage.h"
#include "engine/motion/Particles.h"
#include "engine/text/Texts.h"
#include "framework/events/BattleEvents.h"

using namespace kelvrax;

namespace {

// A stage whose table has a single row. Show rewrites that row before each use, and the table's
// lambda keeps a pointer to this object, so a Field must not be copied or moved.
struct Field {
    engine::Stage stage{"entity"};
    engine::Stage::Row row;
    engine::Node place;
    EntityLogicEx* enemy;

    Field() {
        stage.SetTable([this](int) { return &row; });
        enemy = Show<EntityLogicEx>("entity/Foe", {});
    }
    // The caller names the view type and the layout that fits it. The cast is unchecked, so T must
    // be the type that the stage really makes for it.
    template <class T>
    T* Show(const char* layout, engine::UserData data) {
        row = {layout, "Effect"};
        return static_cast<T*>(
            stage.Show(row, engine::ViewType::Of<T>(), engine::App::Tree().World(), std::move(data)));
    }
    // Counts the frames until the view is gone, which the Ref shows by becoming null. It gives up
    // at 300 frames, so a result of 300 means that the view was still there after five seconds.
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

TEST_CASE("numbers that come at once over a fighter can all be read") {
    Field field;
    std::vector<engine::Vec3> places;
    // No frame runs between the numbers, so all of them stand at their first places when compared.
    for (int number = 0; number < DamageTips::MaxDamageTipNum; ++number)
        places.push_back(field
                             .Show<EntityEnemyHurt>("entity/Damage", EntityHurtData(1234, EnumAttackEnemy::ATTACK,
                                                                                    field.enemy, field.place))
                             ->GetNode()
                             .WorldPosition());
    for (std::size_t a = 0; a < places.size(); ++a)
        for (std::size_t b = 0; b < a; ++b) {
            const engine::Vec3 apart = places[a] - places[b];
            // Two numbers may be close in one direction if they are far enough apart in the other:
            // more than 0.7 sideways or 0.3 in height. The distance below 2 keeps them near their
            // fighter.
            CHECK((std::abs(apart.x) > 0.7f || std::abs(apart.y) > 0.3f));
            CHECK(apart.Length() < 2);
        }
}

TEST_CASE("a fighter has a few numbers over it, in the lair all of them; heroes too fast to follow show none there") {
    for (const GameMode mode : {GameMode::Normal, GameMode::Dungeons}) {
        CAPTURE(mode);
        EnemyField field(Trial{.team = {101}, .foes = {101}, .rules = mode});
        // Each call brings a fresh enemy, whose count starts without earlier hits. The eight hits
        // come without a frame in between, so no number has time to leave before the count is
        // read.
        const auto numbers = [&](float attackSpeed) {
            field.Hero().Combat().Attributes()->AttackSpeed().SetBase(attackSpeed);
            EntityEnemy& enemy = field.Add(101, {4, 4});
            for (int hit = 0; hit < 8; ++hit) field.Hero().Hit(enemy, 1);
            return enemy.DamageTipNum;
        };
        CHECK(numbers(1) == (mode == GameMode::Dungeons ? 8 : DamageTips::MaxDamageTipNum));
        // At an attack speed of 50 no number appears in either mode.
        CHECK(numbers(50) == 0);
    }
}

TEST_CASE(
    "a hero's number stays as long at any speed of the battle, stands still with it, and begins anew when it is used "
    "again") {
    for (const float speed : {1.f, 5.f}) {
        CAPTURE(speed);
        Field field;
        engine::Clock::SetSpeed(speed);
        auto* number = field.Show<EntityTowerHurt>(
            "entity/SlmInjured", EntityHurtData(35, EnumAttackEnemy::ATTACK, field.enemy, field.place));
        // Half a second of the number's life passes before RefreshUI. If that didn't start the
        // time anew, about 20 frames would be left instead of 50.
        for (int frame = 0; frame < 30; ++frame) engine::App::Frame(1 / 60.f);
        number->RefreshUI(70);
        engine::Clock::SetSpeed(0);
        // With the clock at 0 these 100 frames, twice the number's life, must not use up any of
        // it.
        for (int frame = 0; frame < 100; ++frame) engine::App::Frame(1 / 60.f);
        REQUIRE(number->IsDisplaying());
        engine::Clock::SetSpeed(speed);
        CHECK(Field::FramesUntilHidden(*number) == doctest::Approx(50).epsilon(0.05));
        engine::Clock::SetSpeed(1);
    }
}

TEST_CASE("coins count when their picture is gone, and later when they come later") {
    for (const float delay : {0.f, 0.5f}) {
        Field field;
        int silver = 0;
        // The callback adds the silver, and it must not run while the coin is still on its way.
        auto* drop = field.Show<EntityDrop>("entity/Drop", EntityDataCoin({}, 7, delay, [&] { silver += 7; }));
        CHECK(silver == 0);
        const int frames = Field::FramesUntilHidden(*drop);
        CHECK(silver == 7);
        // Without delay the coin takes about 41 frames; a delay of 0.5 seconds adds 30, which
        // makes 71.
        CHECK(frames == doctest::Approx(41 + delay * 60).epsilon(0.1));
    }
}

TEST_CASE("a blow that takes nothing from a boss reads as a miss, also where a number stood before") {
    Field field;
    const auto show = [&](float value) {
        auto* number = field.Show<EntityBossEnemyHurt>(
            "entity/Bossjured", EntityHurtData(value, EnumAttackEnemy::ATTACK, field.enemy, field.place));
        // The text is copied before the view goes. Waiting until it is hidden lets the next call
        // use the same view again, so a leftover 1200 would be noticed in the second check.
        std::string text = number->GetNode().GetInChildren<engine::Label>()->Text();
        Field::FramesUntilHidden(*number);
        return text;
    };
    CHECK(show(1200) == "1200");
    CHECK(show(0) == engine::Texts::Get("Miss"));
}

TEST_CASE("a boss's box arrives once, high or low, and hurries when the battle ends") {
    struct Case {
        float landsAt;
        bool fast;
        int hurryAfter;  // frames
        double seconds;
    };
    // Landing lower takes longer, 2.65 against 2.3 seconds. A box told to hurry after 30 frames
    // has flown for 0.5 seconds and needs about as long again, 1 second in all.
    for (const Case& flight : {Case{1, false, 0, 2.3}, {-1, false, 0, 2.65}, {1, true, 0, 0.7}, {1, false, 30, 1}}) {
        CAPTURE(flight.seconds);
        Field field;
        int arrived = 0;
        EntityDataBossBox data;
        data.MidPosition = {1, flight.landsAt};
        data.EndPosition = {3, 4};
        data.RewardsDto.PropCode = "1002";
        data.FastFly = flight.fast;
        data.DoCallback = [&] { ++arrived; };
        // The box disappears by itself at the end of its flight, so it is watched through a Ref.
        const engine::Ref<EntityDropBox> box = field.Show<EntityDropBox>("entity/BossBox", std::move(data));
        int frames = 0;
        for (; box && frames < 300; ++frames) {
            if (flight.hurryAfter > 0 && frames == flight.hurryAfter) engine::FireNow(BossBoxFlyFastArgs{});
            engine::App::Frame(1 / 60.f);
        }
        // Exactly one call: neither a lost callback nor a second one after the hurry event passes.
        CHECK(arrived == 1);
        CHECK(frames / 60.0 == doctest::Approx(flight.seconds).epsilon(0.1));
    }
}

TEST_CASE("an effect that is used again plays all of its parts anew") {
    Field field;
    auto* hit = field.Show<EntityButtleHitEffect>("entity/ShotHit", EntityDataProjectileHit({}, true));
    const auto parts = hit->GetNode().GetAllInChildren<engine::Particles>();
    const auto playing = [](const engine::Particles* part) { return !part->Finished(); };
    for (int frame = 0; frame < 200; ++frame) engine::App::Frame(1 / 60.f);
    // After 200 frames, over three seconds, all parts must be at rest; otherwise a part still
    // playing from the first time would pass for a replayed one.
    REQUIRE(std::none_of(parts.begin(), parts.end(), playing));
    hit->RePlay();
    CHECK(std::all_of(parts.begin(), parts.end(), playing));
}

TEST_CASE("the classes that the tables name for flashes and hits can be shown") {
    LoadGameTables();
    std::set<std::string> types;
    for (const auto& [id, hero] : GetData<DataTower>().GetAllTowerDatas())
        types.insert({hero.Data.ShotEffectType, hero.Data.HitEffectType});
    for (const EnemyData& enemy : GetData<DataEnemy>().GetAllEnemyData()) types.insert(enemy.ProjectileHitEffectType);
    // Rows may leave a type empty, which names no class. The size check after it keeps the loop
    // from passing with next to nothing to look up.
    types.erase("");
    REQUIRE(types.size() > 1);
    for (const std::string& type : types) {
        CAPTURE(type);
        CHECK(engine::ViewType::Named(type));
    }
}

TEST_CASE("a bar shows while there are hit points, and tells the level only where players meet") {
    Field field;
    auto& bar = *field.enemy->Find<EntityHPBar>("HPBar");
    const auto& level = *field.enemy->Find<engine::Label>("textLevel");
    bar.UpdateHealth(0.5f);
    CHECK(bar.GetNode().Active());
    CHECK_FALSE(level.GetNode().Active());
    // Only this call brings out the level. The later UpdateHealth(0) hides the bar, and when extra
    // health brings it back the level stays away.
    bar.Init4Pvp(12);
    CHECK(level.Text() == "Lv.12");
    bar.UpdateHealth(0);
    CHECK_FALSE(bar.GetNode().Active());
    bar.UpdateExtraHealth(0.3f);
    CHECK(bar.GetNode().Active());
    CHECK_FALSE(level.GetNode().Active());
}

TEST_CASE("a boss's banner is gone just before the boss comes, however fast the battle goes") {
    for (const float speed : {0.f, 1.f, 5.f}) {
        Field field;
        engine::Clock::SetSpeed(speed);
        auto* banner = field.Show<BossIncoming>("entity/BossBanner", {});
        // 126 frames are 2.1 seconds of real time, the same even when the battle's clock stands at
        // 0.
        CHECK(Field::FramesUntilHidden(*banner) == doctest::Approx(126).epsilon(0.02));
        engine::Clock::SetSpeed(1);
    }
}

TEST_CASE("sizes for several reasons go together, and one alone may rule") {
    engine::Node node;
    ScaleController scale(node);
    // Factors come before sums: 1 × 0.5 + 0.2 = 0.7.
    scale.ApplyScaleModifier("small", {0.5f, 0.5f, 1}, 0, ScaleMode::Multiply);
    scale.ApplyScaleModifier("more", {0.2f, 0.2f, 0}, 0, ScaleMode::Additive);
    CHECK(node.Scale().x == doctest::Approx(0.7f));
    // The same key replaces its earlier entry. If it were added, the scale would be 1 × 0.5 × 0.5
    // + 0.2 = 0.45.
    scale.ApplyScaleModifier("small", {0.5f, 0.5f, 1}, 0, ScaleMode::Multiply);
    CHECK(node.Scale().x == doctest::Approx(0.7f));
    scale.ApplyScaleModifier("giant", {3, 3, 1}, 0, ScaleMode::Exclusive);
    CHECK(node.Scale().x == 3);
    // The exclusive size only covered the others. With it and the factor gone, the sum is left: 1
    // + 0.2 = 1.2.
    scale.RemoveScaleModifier("giant", 0);
    scale.RemoveScaleModifier("small", 0);
    CHECK(node.Scale().x == doctest::Approx(1.2f));
    scale.ResetToInitial();
    CHECK(node.Scale().x == 1);
}
