// The dragon's lair: from hall to hall, its clock, its end, and what that leaves in the player's file.
#include "battle/modes/FbmLevelControl.h"

#include <doctest/doctest.h>

#include "ModeBattle.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/perks/EntityOnField.h"
#include "battle/records/Loot.h"
#include "battle/results/DungeonReports.h"
#include "battle/results/DungeonsController.h"
#include "battle/shots/EntityButtleShotEffect.h"
#include "data/player/dungeons/DungeonsManager.h"
#include "data/player/slimes/Slimes.h"
#include "engine/app/Session.h"
#include "engine/app/Stage.h"
#include "framework/AppMetricaUtility.h"
#include "store/GiftShop.h"
#include "ui/params/BattleParams.h"

using namespace kelvrax;
using enum DungeonsGameState;

namespace {

// The base loads the tables, then the scene is loaded, the hero is put into the player's file, and
// only then is the level made and entered. HoldHero() comes last because it needs the main tower
// that the level has by then.
struct Lair : ModeBattle<FbmLevelControl> {
    explicit Lair(int difficulty = 1, int hero = 101, int heroLevel = 1) {
        engine::Scene::Load("scene/Dungeon bg.lair");
        if (!MemberDataManager::HasSlime(hero)) MemberDataManager::BoughtSlime(hero);
        MemberDataManager::SetTowerInfoById(hero, [=](TowerDataDto& slime) {
            slime.StarLevel = 10;
            slime.CurrentLevel = heroLevel;
        });
        // Enter() isn't used here: it begins with Leave(), which would unload the scene that was
        // loaded above.
        level = std::make_unique<FbmLevelControl>(
            ProcedureData{.FightTowerIdList = {hero}, .DungeonsId = DragonLairId, .Difficulty = difficulty});
        level->OnEnter();
        HoldHero();
    }
    ~Lair() {
        // The level has to go while the session still stands. The base's destructor calls Leave()
        // once more, which then finds no level.
        Leave();
        engine::Session::End();
    }
    // Looks at the state before every frame, for at most 400 frames of 0.05 seconds, that is 20
    // seconds of battle. It returns at once if the state already holds, also if it is still that
    // of the hall before.
    bool Reaches(DungeonsGameState state) {
        for (int i = 0; i < 400 && level->State() != state; ++i) Run(0.05f);
        return level->State() == state;
    }
    // Once a hall is won these are the guards of the next one, even while the slime is still on
    // its way to them.
    std::vector<EntityEnemy*> Guards() const { return level->Waves().CurrentWaveEnemyControl().GetAliveEnemies(); }
    void ClearHall() {
        // Guards() gives a list of its own, so the loop isn't disturbed when the dead leave the
        // wave.
        for (EntityEnemy* guard : Guards()) guard->DieNow();
    }
    float SlimeX() { return Hero().GetNode().WorldPosition().x; }
};

}  // namespace

TEST_CASE("The slime walks from hall to hall, and meanwhile the clock and the guards stand still") {
    Lair lair;
    const float first = lair.SlimeX(), skills = lair.level->Area().GetAutoSkillPos(0).x;
    CHECK(lair.level->State() == Waiting);
    lair.Run(1);
    // A second has passed, but game seconds count only the fight.
    CHECK(lair.level->Clock().GetGameSecond() == 0);
    REQUIRE(lair.Reaches(Combat));
    CHECK(lair.Guards().size() == 6);
    lair.Run(5);
    CHECK(lair.level->Clock().GetGameSecond() == doctest::Approx(5).epsilon(0.02));
    const auto& screen = *OpenUIForm(lair.level->Screen(), engine::Ref<LevelControl>(*lair.level));
    lair.Run(0.5f);
    // About 5.5 seconds have been fought, and with 90 to begin with 84.5 are left, which the label
    // cuts to 84.
    CHECK(screen.Find<engine::Label>("txtTime")->Text() == "01:24");

    lair.ClearHall();
    REQUIRE(lair.Reaches(Searching));
    const float clock = lair.level->Clock().Left(), guard = lair.Guards().front()->GetNode().WorldPosition().x;
    lair.Run(1);
    CHECK(lair.SlimeX() > first + 2);
    // Compared exactly, not roughly: while the slime walks not even one frame may be taken from
    // the clock.
    CHECK(lair.level->Clock().Left() == clock);
    CHECK(lair.Guards().front()->GetNode().WorldPosition().x == guard);
    lair.level->Pause();
    lair.Run(1);
    lair.level->Resume();
    // Resuming has to lead back to the walk, not into a fight for which the slime hasn't arrived.
    CHECK(lair.level->State() == Searching);
    REQUIRE(lair.Reaches(Combat));
    // Halls lie 13 apart, and the place where skills are cast by themselves has to move just as
    // far as the slime.
    CHECK(lair.SlimeX() == doctest::Approx(first + 13));
    CHECK(lair.level->Area().GetAutoSkillPos(0).x == doctest::Approx(skills + 13));
    lair.Run(1);
    // The clock goes on from where it stood when the last hall was won; a new hall gives no new
    // time.
    CHECK(lair.level->Clock().Left() == doctest::Approx(clock - 1).epsilon(0.01));
}

TEST_CASE("Shots flash at the slime's muzzle in each hall") {
    Lair lair;
    // Takes back the ban that HoldHero() set under the same name, or the slime would never shoot.
    lair.Hero().Combat().RemoveActionControl("test");
    for (int hall = 0; hall < 2; ++hall) {
        REQUIRE(lair.Reaches(Combat));
        lair.Run(3);
        const auto flashes = engine::Stage::Entities().Root().GetAllInChildren<EntityButtleShotEffect>(true);
        // Exactly one, in the second hall too: the flash is neither doubled nor lost on the way.
        REQUIRE(flashes.size() == 1);
        // Measured from where the muzzle is now. A flash that stayed in the first hall would be
        // about 13 away in the second.
        CHECK((flashes[0]->GetNode().WorldPosition() - lair.Hero().Muzzle()).Length() < 0.3f);
        lair.ClearHall();
        REQUIRE(lair.Reaches(Searching));
    }
}

TEST_CASE("Wynne's magnet draws guards to where it lies in their own hall") {
    constexpr int Wynne = 109;
    Lair lair(1, Wynne);
    REQUIRE(lair.Reaches(Combat));
    for (const auto& cast : lair.level->Casts().Casts()) cast->SetSilence(true);
    // Asked anew each time, since the place moves on with the hall; a stored one would still lie
    // in the first.
    const auto magnet = [&] { return lair.level->Area().GetAutoSkillPos(0); };
    lair.Hero().doSkill(magnet());
    lair.ClearHall();
    REQUIRE(lair.Reaches(Searching));
    REQUIRE(lair.Reaches(Combat));
    EntityEnemy& guard = *lair.Guards().back();
    // Two to the left of the magnet. To pass, the guard has to come at least half a unit to the
    // right within a second, while a pull towards the hall before would take it to the left.
    guard.GetNode().SetWorldPosition(magnet() - engine::Vec3{2, 0});
    lair.Run(1);
    CHECK(guard.GetNode().WorldPosition().x > magnet().x - 1.5f);
}

TEST_CASE("A hall is won with its last guard's fall, however long that one lies there") {
    Lair lair;
    REQUIRE(lair.Reaches(Combat));
    lair.Run(1);
    lair.ClearHall();
    lair.Run(0.1f);
    // Two frames after the last guard's death the next wave already counts, without waiting until
    // the body is gone.
    CHECK(lair.level->CurrentWaveIndex() == 1);
    for (int hall = 1; hall < lair.level->WaveCount(); ++hall) {
        CHECK(!lair.level->IsGameOver());
        // Reaches(Combat) would be content with a fight that is still that of the won hall, so the
        // battle first gets time to move on.
        lair.Run(1);
        REQUIRE(lair.Reaches(Combat));
        lair.Run(1);
        lair.ClearHall();
        lair.Run(0.1f);
    }
    // The last hall has no walk after it, so the same two frames are enough to end the battle.
    CHECK(lair.level->IsGameOver());
}

TEST_CASE("A cage and a domain run out while the slime walks on") {
    constexpr int Unicorn = 127, Taranis = 128;
    constexpr float Lasts = 8;
    for (const int hero : {Unicorn, Taranis}) {
        CAPTURE(hero);
        Lair lair(100, hero);
        // True as long as any skill entity in the stage is shown. It searches anew on every call,
        // so it also sees what has been added or put away since.
        const auto stands = [] {
            const auto seen = engine::Stage::Entities().Root().GetAllInChildren<EntitySkillBase>(true);
            return std::ranges::any_of(seen, &EntitySkillBase::Shown);
        };
        REQUIRE(lair.Reaches(Combat));
        // Keeps other casts from adding skill entities, which would make stands() true for longer.
        for (const auto& cast : lair.level->Casts().Casts()) cast->SetSilence(true);
        lair.Hero().doSkill(lair.level->Area().GetAutoSkillPos(0));
        lair.Run(0.5f);
        lair.ClearHall();
        // Begins at the half second that has already run since the cast. The loop gives up at 16
        // seconds, so an effect that never ends fails the check and doesn't hang the test.
        float seconds = 0.5f;
        for (; stands() && seconds < 2 * Lasts; seconds += 0.05f) lair.Run(0.05f);
        CHECK(seconds == doctest::Approx(Lasts).epsilon(0.05));
    }
}

TEST_CASE("What the slime bears outlasts the way to the next hall, also if the settings are opened just before it") {
    constexpr const char* Buff = "BingAttackAdd";
    Lair lair;
    REQUIRE(lair.Reaches(Combat));
    // The buff's 1.5 seconds are less than the two of walking below, so it can only last if its
    // time stands still on the way.
    lair.Hero().Combat().AddBuff({.BuffName = Buff, .Value1 = 20, .Duration = 1.5f});
    lair.ClearHall();
    lair.Run(0.1f);
    // Falls between the last guard's death and the start of the walk, where resuming could set the
    // buff's time going again.
    lair.level->Pause();
    lair.level->Resume();
    REQUIRE(lair.Reaches(Searching));
    lair.Run(2);
    // Makes sure that the whole two seconds were spent walking; a fight in between would rightly
    // have used up the buff.
    CHECK(lair.level->State() == Searching);
    CHECK(lair.Hero().Combat().HaveBuff(Buff));
}

TEST_CASE("Altars and traps stand before the slime in each hall") {
    constexpr int Agnaros = 125;
    Lair lair(100, Agnaros);
    for (const auto& cast : lair.level->Casts().Casts()) cast->SetSilence(true);
    for (int hall = 0; hall < 3; ++hall) {
        CAPTURE(hall);
        REQUIRE(lair.Reaches(Combat));
        const AllianceControl& allies = lair.level->Allies();
        // Held against the slime's present place, which is further to the right in each hall, so
        // places worked out for the first hall won't do for long.
        for (const engine::Vec3 trap : allies.GetTrapPos(5)) CHECK(trap.x > lair.SlimeX());
        for (const engine::Vec3 trap : allies.GetTrapPosByPos(lair.Hero().GetNode().WorldPosition(), 3))
            CHECK(trap.x > lair.SlimeX());
        lair.Hero().doSkill(lair.level->Area().GetAutoSkillPos(0));
        lair.Run(3);
        const auto burns = [](EntityEnemy* guard) { return guard->Combat().HaveBuff("AgnarosFireSpiritAltar"); };
        // One burning guard is enough, as the altar need not reach all of them.
        CHECK(std::ranges::any_of(lair.Guards(), burns));
        lair.ClearHall();
        lair.Run(1);
    }
}

TEST_CASE("Skills wait with the slime") {
    constexpr int Wynne = 109;  // her storms come by themselves, and reach everybody
    Lair lair(100, Wynne);
    // Asks for exactly full health. With no guards at all it is true as well.
    const auto unhurt = [&lair] {
        return std::ranges::all_of(
            lair.Guards(), [](const EntityEnemy* guard) { return guard->Combat().CurrentHealth().Percent() == 1; });
    };
    lair.Run(2.1f);
    CHECK(lair.level->State() == Waiting);
    CHECK(unhurt());
    REQUIRE(lair.Reaches(Combat));
    lair.Run(4);
    CHECK_FALSE(unhurt());
    // The storms may have won the hall within the four seconds. Then Guards() would already be
    // those of the next hall, and ClearHall() would kill the wrong ones.
    if (lair.level->State() == Combat) lair.ClearHall();
    REQUIRE(lair.Reaches(Searching));
    while (lair.level->State() == Searching) {
        // Looked at in every frame of the walk, so that even a single hit on the waiting guards is
        // found.
        REQUIRE(unhurt());
        lair.Run(0.05f);
    }
}

TEST_CASE("Haku's button waits for the next hall, too") {
    constexpr int Haku = 117;
    Lair lair(1, Haku);
    REQUIRE(lair.Reaches(Combat));
    lair.ClearHall();
    REQUIRE(lair.Reaches(Searching));
    SkillCast& art = *lair.level->Casts().GetSlimeSkillBtnItem(Haku);
    // A press on the way is refused but not lost: the same skill can be released as soon as the
    // fight begins.
    CHECK_FALSE(art.Release());
    REQUIRE(lair.Reaches(Combat));
    CHECK(art.Release());
}

TEST_CASE("A win gives its rewards, takes an attempt and opens the next difficulty; a second end changes nothing") {
    Lair lair;
    // Read before the fight, to show that the win takes exactly one attempt.
    const int attempts = DungeonsManager::Today(DragonLairId).left;
    for (int hall = 0; hall < lair.level->WaveCount(); ++hall) {
        REQUIRE(lair.Reaches(Combat));
        lair.Run(1);
        lair.ClearHall();
        lair.Run(2);
    }
    REQUIRE(lair.level->IsGameOver());
    // The second end. The battle is already won, so leaving may neither take another attempt nor
    // turn the win into a defeat.
    lair.level->Leave();
    CHECK(lair.level->Rewards().size() >= 3);
    CHECK(DungeonsManager::Today(DragonLairId).left == attempts - 1);
    CHECK(DungeonsManager::NextDifficulty(DragonLairId) == 2);
    CHECK(DungeonsController::Instance().GetLastJoinDungeonInfo()->DifficultyId == 2);
    lair.Run(1.5f);
    CHECK(GetUIForm(EnumUIForm::DungeonsGameOverSuccess));
    CHECK_FALSE(GetUIForm(EnumUIForm::DungeonsGameOverFail));
}

TEST_CASE("Reports tell each hall, and how it ended; a battle that was cut off is told by the next start") {
    std::string told;
    AppMetricaUtility::SetReceiver([&](const std::string& name, const auto& parameters, bool) {
        // Other reports pass through the same receiver; only the dungeon's are kept, and the next
        // line cuts off the eight characters of their prefix.
        if (!name.starts_with("dungeon_")) return;
        told += name.substr(8);
        for (const auto& [key, value] : parameters)
            if (key == "round_number")
                told += fmt::format(" {}", *value.template Get<std::int64_t>());
            else if (key == "result")
                told += " " + *value.template Get<std::string>();
        told += "; ";
    });
    {
        Lair lair;
        REQUIRE(lair.Reaches(Combat));
        lair.Run(1);
        lair.ClearHall();
        lair.Run(2);
        lair.level->Leave();
        // Comes after the battle has been left, so it must add nothing: the text below has one
        // level_finish, with leave as its result.
        DungeonReports::End("game_closed");
    }
    // The receiver writes to a local string, so it has to be gone before the test ends, but only
    // after the lair, which may still report.
    AppMetricaUtility::SetReceiver({});
    CHECK(told ==
          "level_start; stage_start 1; stage_finish 1 win; stage_start 2; stage_finish 2 leave; "
          "level_finish leave; ");
}

TEST_CASE("Where a win can't be stored yet it gives nothing yet, and there is a way out") {
    Lair lair;
    DungeonsController::Win(DragonLairId, 1);  // the file knows all that is written
    // Read after Win(), so that whatever that call changes isn't put down to the battle.
    const int attempts = DungeonsManager::Today(DragonLairId).left;
    REQUIRE(lair.Reaches(Combat));
    // Holds for Gameover() alone; the 0 after it lets later writes through again.
    GiftShop::EndAtWrite(1);
    lair.level->Gameover(EnumGameOverType::Success, false);
    GiftShop::EndAtWrite(0);
    lair.Run(1.5f);
    // The player still sees the win's form, and so can get out, though rewards and attempts stay
    // untouched.
    CHECK(GetUIForm(EnumUIForm::DungeonsGameOverSuccess));
    CHECK(lair.level->Rewards().empty());
    CHECK(DungeonsManager::Today(DragonLairId).left == attempts);
}

TEST_CASE("Who is too slow or leaves keeps the attempt") {
    Lair lair;
    const int attempts = DungeonsManager::Today(DragonLairId).left;
    REQUIRE(lair.Reaches(Combat));
    // doctest runs the whole test once for each subcase, so each end gets a fresh lair and its own
    // count of attempts.
    SUBCASE("the time is up") {
        // One second more than the 90 that the clock allows.
        lair.Run(91);
    }
    SUBCASE("left") {
        lair.level->Leave();
    }
    CHECK(lair.level->IsGameOver());
    lair.Run(1.5f);
    CHECK(GetUIForm(EnumUIForm::DungeonsGameOverFail));
    CHECK(DungeonsManager::Today(DragonLairId).left == attempts);
    CHECK(DungeonsManager::NextDifficulty(DragonLairId) == 1);
}

TEST_CASE("Willer finds no silver in the lair, where nothing is for sale") {
    // Difficulty 1, hero 103 at level 200.
    Lair lair(1, 103, 200);
    REQUIRE(lair.Reaches(Combat));
    Loot loot;
    // The same loot goes through all hundred calls, so silver from any of them would show in the
    // end.
    for (int i = 0; i < 100; ++i)
        lair.level->Towers().Tell(nullptr, [&](Perk& perk) { perk.OnLoot(lair.Guards().front(), loot); });
    CHECK(loot.silver == 0);
}

TEST_CASE("Guards grow with the difficulty, also from one part of the lair to the next") {
    double last = 0;
    // 1 and 2, and 40 and 41, are neighbours: a single step has to make the guards stronger
    // already.
    for (const int difficulty : {1, 2, 40, 41, 181}) {
        const Lair lair(difficulty);
        const ModeLevel::Spawns wave = lair.level->Wave(0);
        REQUIRE_FALSE(wave.empty());
        double health = 0;
        for (const EnemySpawnTimeData& guard : wave) health += guard.Level.Hp();
        // Strictly more than at the difficulty before; as the first is held against 0, it also has
        // to have some health.
        CHECK(health > last);
        last = health;
    }
}
