/*
 * Checks what the battle screen tells at its top: the bar of a boss, new enemies, the pay of a
 * wave and the unlocked speed. Each test builds an EnemyField, opens the screen on its arena and
 * either adds enemies or sends events through Tell. Frames are run in between, except where a
 * message has to show at once. The forms are closed at the end of a test, while the arena they
 * refer to still exists.
 */
#include <doctest/doctest.h>

#include "../enemies/EnemyField.h"
#include "FaultyDisk.h"
#include "battle/enemies/TimedBoss.h"
#include "battle/screens/GameTop.h"
#include "data/player/GameInfo.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/ui/Pointer.h"
#include "framework/events/FileEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("A boss takes the place of the wave's bar and tells how long it can still be killed") {
    constexpr int Wolf = 1306;
    EnemyField field({101}, 13);
    MemberDataManager::SetGameGuideCompleted();
    OpenUIForm(EnumUIForm::GameSceneView, Ref<LevelControl>(*field.arena));
    const auto part = [](const char* id) { return Markup::Find(GetUIForm(EnumUIForm::GameSceneView)->GetNode(), id); };
    field.Run(0.1f);
    CHECK(part("worldWave")->Active());
    EntityEnemy& wolf = field.Add(Wolf, {3, 5.4f});
    field.Run(6);
    CHECK(part("bossWave")->Active());
    if (engine::UIForm* news = GetUIForm(EnumUIForm::NewEnemy)) news->Close("");  // the screen rests below it
    field.Run(1.5f);
    // The number is read first and the screen then gets a short step, because the label follows
    // the countdown.
    const int left = dynamic_cast<TimedBoss&>(wolf).CountdownTimer();
    CHECK(left < 30);
    field.Run(0.04f);
    CHECK(part("bossCountdownText")->Get<Label>()->Text() == std::to_string(left));
    wolf.Combat().Attributes()->Attack().SetBase(0);
    // Half a second more than what is left carries the countdown past zero.
    field.Run(static_cast<float>(left) + 0.5f);
    CHECK(part("bossCountdownText")->Get<Label>()->Text() == "00");  // it explodes
    // A float still holds this half exactly, so the text shows the label's own rounding: 2345677.5
    // becomes 2345678, and 3e6 is written out in full.
    part("gameTop")->Get<GameTop>()->SetBossWave(2'345'677.5f, 3e6f);
    CHECK(part("bossWaveText")->Get<Label>()->Text() == "2345678/3000000");
    wolf.DieNow();
    field.Run(0.1f);
    CHECK(part("worldWave")->Active());
    engine::UIForms::CloseAll();
}

TEST_CASE("Enemies that come together are introduced one after the other") {
    EnemyField field({101}, 13);
    OpenUIForm(EnumUIForm::GameSceneView, Ref<LevelControl>(*field.arena));
    // Both events come before a frame has run, so the second enemy has to wait until the form of
    // the first is closed.
    for (int i = 0; i < 2; ++i) field.arena->Tell(GameNewEnemyEventArgs{{.EnemyType = "Boss", .EnemyId = 5031306}});
    for (int i = 0; i < 2; ++i) {
        field.Run(0.2f);
        REQUIRE(GetUIForm(EnumUIForm::NewEnemy));
        GetUIForm(EnumUIForm::NewEnemy)->Close("");
    }
    field.Run(0.2f);
    CHECK(!GetUIForm(EnumUIForm::NewEnemy));
    engine::UIForms::CloseAll();
}

TEST_CASE("What a wave pays is told at once, also right after something else") {
    EnemyField field({101}, 13);
    OpenUIForm(EnumUIForm::GameSceneView, Ref<LevelControl>(*field.arena));
    const auto part = [](const char* id) { return Markup::Find(GetUIForm(EnumUIForm::GameSceneView)->GetNode(), id); };
    for (int i = 0; i < 2; ++i) {
        field.arena->Tell(PlayerWaveCoinTipEventArgs{EnumWaveCoinTip::Silver, 15});
        // No frame lies between the event and this check. In the second round the event comes
        // right after the first tip has vanished.
        CHECK(part("tipText")->ActiveInTree());
        // Waits at most 300 frames of 0.01 s, which is 3 seconds, and stops as soon as the tip has
        // gone.
        for (int frame = 0; frame < 300 && part("tipText")->Active(); ++frame) engine::App::Frame(0.01f);
        CHECK_FALSE(part("tipText")->Active());
    }
    engine::UIForms::CloseAll();
}

TEST_CASE("Who taps the gear while a new enemy is introduced gets no menu, from the first frame on") {
    EnemyField field({101}, 13);
    OpenUIForm(EnumUIForm::GameSceneView, Ref<LevelControl>(*field.arena));
    field.Run(0.1f);
    const engine::Node& gear = *Markup::Find(GetUIForm(EnumUIForm::GameSceneView)->GetNode(), "popSetBtn");
    // Takes the middle of the gear to world coordinates and asks which target a pointer would hit
    // there; when something covers the gear, that is another one or none.
    const auto isReached = [&] {
        const engine::PointerTarget* under =
            engine::Pointer(engine::App::Tree()).TargetUnder(gear.WorldMatrix() * gear.LocalRect().Center());
        return under && &under->GetNode() == &gear;
    };
    CHECK(isReached());
    field.arena->Tell(GameNewEnemyEventArgs{{.EnemyType = "Boss", .EnemyId = 5031306}});
    for (int tenth = 0; tenth < 10; ++tenth) {
        // Checked before the frames run, so the first look comes right after the event and the
        // last 0.9 seconds later.
        CHECK(!isReached());
        field.Run(0.1f);
    }
    engine::UIForms::CloseAll();
}

TEST_CASE("A boss that rises again in another body keeps its bar meanwhile") {
    constexpr int Light = 1806;
    EnemyField field({101}, 18);
    field.Wave().doNextWave();
    field.Hero().SetTowerSeal();
    OpenUIForm(EnumUIForm::GameSceneView, Ref<LevelControl>(*field.arena));
    // Runs tenths of a second and closes an introduction after each, so that it doesn't stay in
    // the way; the given function is passed on to Run.
    const auto go = [&](int tenths, const std::function<void()>& each = {}) {
        for (int i = 0; i < tenths; ++i) {
            field.Run(0.1f, each);
            if (engine::UIForm* news = GetUIForm(EnumUIForm::NewEnemy)) news->Close("");
        }
    };
    field.Add(Light, {5, 6});
    go(40);
    const engine::Node& bar = *Markup::Find(GetUIForm(EnumUIForm::GameSceneView)->GetNode(), "bossWave");
    REQUIRE(bar.Active());
    REQUIRE(field.Enemies().size() == 2);
    for (EntityEnemy* body : field.Enemies()) body->DieNow();
    bool gone = false;
    // The flag stays set once the bar has been missing, so even a short gap between the two bodies
    // is noticed.
    go(20, [&] { gone = gone || !bar.Active(); });
    CHECK(!gone);
    // Two bodies have fallen and one has risen; when that one dies too, the bar has to go.
    REQUIRE(field.Enemies().size() == 1);
    field.First().DieNow();
    go(2);
    CHECK(!bar.Active());
    engine::UIForms::CloseAll();
}

TEST_CASE("The faster speed that a wave unlocks waits for a full disk, and leaves the player in peace meanwhile") {
    FaultyDisk disk;
    EnemyField field({101}, 1);
    OpenUIForm(EnumUIForm::GameSceneView, Ref<LevelControl>(*field.arena));
    field.Run(0.1f);
    int questions = 0;  // that come at once
    // Counts only trouble that is reported on a first try, not what comes from trying again.
    const auto asked = engine::Events::Subscribe<FileTroubleEventArgs>(
        [&](const FileTroubleEventArgs& trouble) { questions += !trouble.isTriedAgain; });
    disk.Set(FaultyDisk::Full);
    for (const int wave : {11, 12}) field.arena->Tell(WaveInfoUpdateEventArgs{.CurrentWave = wave});
    field.Run(0.1f);
    // Makes sure that the full disk was really met, since otherwise a count of 0 questions would
    // prove nothing.
    CHECK(disk.Happened());
    CHECK(questions == 0);
    disk.Set(FaultyDisk::None);
    StoreNowOrLater([] {});  // with it all that waits
    CHECK(GameInfo::Get().IsUnlockSpeed);
    // Two waves were told while the disk was full, yet the player gets a single free use.
    CHECK(GameInfo::Get().FreeSpeed3Count == 1);
    engine::UIForms::CloseAll();
}
