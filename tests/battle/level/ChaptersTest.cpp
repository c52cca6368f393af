/*
 * Runs chapters in the launched game, with its screens, and checks what a battle pays, how it
 * ends, how a team rises and what an auto battle carries over. InGame starts the game and Chapter
 * the battle, in that order, so the battle is gone before the game is. Play drives frames until
 * enough battle time has passed, and Clear fells whoever is on the field. Events such as
 * AutoPlayEventArgs begin a new battle, so cases that fire them fetch the level and the forms
 * again instead of keeping them.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "battle/combat/BattleHash.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/results/AutoBattle.h"
#include "battle/screens/MultiModeGameTalent.h"
#include "battle/screens/Onhook.h"
#include "battle/talents/GameTalentControl.h"
#include "data/player/GameInfo.h"
#include "data/player/Worlds.h"
#include "data/player/talents/Talents.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Scene.h"
#include "engine/app/TapClose.h"
#include "engine/device/Device.h"
#include "engine/motion/Puppet.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "social/chat/HomeWorldChatControl.h"
#include "tools/chapters/Chapter.h"
#include "ui/OpenUIForm.h"
#include "ui/params/BattleParams.h"

using namespace kelvrax;
using namespace kelvrax::engine;

namespace {

struct InGame {
    Launched game;
    InGame() {
        REQUIRE(game.Reaches("ProcedureScene"));
        MemberDataManager::SetGameGuideCompleted();  // it would stop the battle and wait for a tap
    }
    // The speed belongs to the clock and not to a battle, so a case that changed it would speed up
    // the next one. The destructor also runs when a REQUIRE leaves the case early.
    ~InGame() { Clock::SetSpeed(1); }
};
// Counts battle time and not frames, so at a higher speed fewer frames are needed. Ends early when
// the battle is over. At speed 1, ten seconds take about 600 frames, and the limit of 120 * 11 =
// 1320 stops a battle whose time no longer moves.
void Play(float seconds) {
    const float end = Chapter::Level()->LevelSpendTime + seconds;
    for (int frame = 0; Chapter::Level()->LevelSpendTime < end && !Chapter::Level()->IsGameOver(); ++frame) {
        REQUIRE(frame < 120 * (seconds + 1));
        App::Frame(1.f / 60);
        App::FrameEnd();
    }
}
// Gives the state after 10, 20 and 30 seconds of battle, so a difference that vanishes again later
// is still seen. The battle ends with the function, and the next call starts afresh.
std::vector<std::uint32_t> Hashes(int world, std::uint64_t seed, float speed) {
    const Chapter battle(world, {101, 103}, seed);
    Clock::SetSpeed(speed);
    std::vector<std::uint32_t> hashes;
    for (int i = 0; i < 3; ++i) {
        Play(10);
        hashes.push_back(BattleHash());
    }
    return hashes;
}
void Clear() {  // all that are on the field fall
    for (EntityEnemy* enemy : Chapter::Level()->Waves().CurrentWaveEnemyControl().Enemies())
        if (!enemy->IsDead()) enemy->DieNow();
}
std::int64_t Counted(const char* task) {
    const auto* counted = MemberTaskDataManager::GetMemberTaskConditionRecord(task);
    // There may be no record before the first count, and that means zero. Cases compare with an
    // earlier value, so it doesn't matter what was counted before.
    return counted ? counted->conditionRes : 0;
}

}  // namespace

TEST_CASE("The same seed and the same steps are the same battle, at each speed") {
    const InGame player;
    for (const float speed : {1.f, 2.f, 3.f}) {
        const auto first = Hashes(1, 7, speed);
        CHECK(Hashes(1, 7, speed) == first);
        // Another seed must differ, or a hash that ignores the battle would pass the check above.
        CHECK(Hashes(1, 8, speed) != first);
    }
}

TEST_CASE("A wave pays silver and gold, counts for quests, and its gold is the player's when it ends") {
    const InGame player;
    GameInfo::Change([](GameInfoDto& game) { game.DropTipsTexController = true; });
    const Chapter battle(1, {101}, 3);
    ChapterControl& level = *Chapter::Level();
    level.Talents().Team().SetTalent(101, 1031, 7.9);  // gold of a wave
    const std::int64_t before = MemberDataManager::GetMemberCoin();
    const auto kills = Counted("TotalKillEnemies"), waves = Counted("TotalPassWaves");
    // Up to 50 seconds of battle, felling every half second whoever has come by then. The loop
    // ends as soon as the next wave is there.
    for (int i = 0; i < 100 && level.CurrentWaveIndex() == 0; ++i) {
        Play(0.5f);
        Clear();
    }
    Play(0.1f);
    CHECK(level.Purse().KillEnemyCount == 6);
    CHECK(level.Purse().CoinNum > 7);
    // Equality, not just more: gold that is paid twice or left out would show.
    CHECK(MemberDataManager::GetMemberCoin() == before + level.Purse().CoinNum);
    CHECK(level.Purse().SilverNum > Purse::StartSilver);
    CHECK(Counted("TotalKillEnemies") == kills + 6);
    CHECK(Counted("TotalPassWaves") == waves + 1);
}

TEST_CASE("Who leaves while the first gold is still in the air has earned it") {
    const InGame player;
    GameInfo::Change([](GameInfoDto& game) { game.DropTipsTexController = true; });
    const Chapter battle(1, {101}, 3);
    ChapterControl& level = *Chapter::Level();
    Play(2);
    WaveEnemyControl& wave = level.Waves().CurrentWaveEnemyControl();
    level.Purse().AddedGold = 5;
    const std::int64_t before = MemberDataManager::GetMemberCoin();
    wave.CreateDropCoin(*wave.Enemies().at(0));
    // The coin has been dropped but not yet counted, which is the very moment this case needs.
    // Without this check, Leave might have nothing left to settle.
    REQUIRE(level.Purse().CoinNum == 0);
    level.Leave();
    CHECK(level.IsGameOver());
    CHECK(MemberDataManager::GetMemberCoin() >= before + 5);
}

TEST_CASE(
    "What adds to a battle's gold as it begins does so until its end, and what comes later from the next one on") {
    const InGame player;
    // Sets until when the bonus holds: INT64_MAX is never over, 0 long past.
    const auto end = [](std::int64_t time) {
        GameInfo::Change([=](GameInfoDto& game) { game.SlimeTownGoldBonus5Time = time; });
    };
    for (const bool holds : {true, false}) {
        CAPTURE(holds);
        end(holds ? INT64_MAX : 0);
        const Chapter battle(1, {101}, 3);
        // Turned round once the battle has begun, so a battle that looked at the time again at
        // payment would give the opposite result.
        end(holds ? 0 : INT64_MAX);
        Purse& purse = Chapter::Level()->Purse();
        purse.WaveCoinNum = 200;
        purse.SaveWaveCoinNum();
        // The bonus is 5 percent: 200 * 0.05 = 10.
        CHECK(purse.MonthlyCardCoinNum == (holds ? 10 : 0));
    }
}

TEST_CASE("In world 12 a wave ends with the last enemy that comes, and the others fight on") {
    const InGame player;
    const Chapter battle(12, {101}, 3);
    ChapterControl& level = *Chapter::Level();
    CombatEntity& hero = level.Towers().MainEntityTower()->Combat();
    // Nobody is felled by the test here, so the hero has to outlast all the enemies for up to 2000
    // * 0.05 = 100 seconds.
    hero.Attributes()->HealthPointMax().SetBase(1e12f);
    hero.CurrentHealth().Reset();
    for (int i = 0; i < 2000 && level.CurrentWaveIndex() == 0 && !level.IsGameOver(); ++i) Play(0.05f);
    CHECK(level.CurrentWaveIndex() == 1);
    // Those who were still fighting must be found in the new wave's list, not lost with the old
    // wave.
    CHECK_FALSE(level.Waves().CurrentWaveEnemyControl().Enemies().empty());
    Play(1);
    // The enemies left over from the first wave may not push the count on a second time.
    CHECK(level.CurrentWaveIndex() == 1);
    CHECK(level.Waves().CurrentWaveEnemyControl().WaveIndex() == 1);
}

TEST_CASE("A fallen team rises once, with the silver of its waves, and the wave begins anew") {
    const InGame player;
    const auto fall = [](LevelControl& level) { level.Gameover(EnumGameOverType::Fail, true); };
    {
        // In a block of its own, so that this battle is gone before the next one begins.
        const Chapter early(1, {101}, 3);
        fall(*Chapter::Level());
        CHECK(Chapter::Level()->IsGameOver());  // nobody offers it to a newcomer
    }
    // With 20 waves on record the player is no newcomer any more, and the same fall is answered
    // with a pause instead of the end.
    MemberDataManager::SetMaxMave(1, 20);
    const Chapter battle(1, {101}, 3);
    ChapterControl& level = *Chapter::Level();
    Play(4);
    SkillCast& skill = *level.Casts().Casts().at(0);
    // Used up before the fall, so that its being ready after the rise says something.
    REQUIRE(skill.Release());
    fall(level);
    REQUIRE_FALSE(level.IsGameOver());
    REQUIRE(level.Paused());
    // The time of an enemy's animation stands for its walking. The enemy is looked up at each
    // call, since the wave's list is emptied by the rise.
    const auto walked = [&level] {
        return level.Waves().CurrentWaveEnemyControl().Enemies().at(0)->Find<Puppet>("imgIcon")->Time();
    };
    const float before = walked();
    // Frames are driven by hand here: Play waits for battle time to pass, and the battle is
    // paused.
    App::Frame(0.1f);
    App::FrameEnd();
    CHECK(walked() == before);  // enemies stand still
    const int silver = level.Purse().SilverNum, more = level.RevivalSilver(true);
    CHECK(more == 8);  // (15 + 25) / 5
    // Clears the screens that the fall has opened before the team rises.
    UIForms::CloseAll();
    level.ReviveSlime(true);
    CHECK(level.Purse().SilverNum == silver + more);
    CHECK(skill.CanDoSkill());
    CHECK_FALSE(level.Paused());
    CHECK(level.Waves().CurrentWaveEnemyControl().Enemies().empty());
    Play(2);
    // The wave has started from its beginning: two seconds in, just one enemy has come.
    CHECK(level.Waves().CurrentWaveEnemyControl().Enemies().size() == 1);
    CHECK(walked() > 0);
    // The rise has been used, so the same fall now ends the battle.
    fall(level);
    CHECK(level.IsGameOver());
}

TEST_CASE("The list of a world's rules is closed when the team rises") {
    const InGame player;
    const Chapter battle(11, {101}, 3);
    const auto part = [](const char* id) { return GetUIForm(EnumUIForm::GameSceneView)->Find<Node>(id); };
    part("btnWorldEffect")->Get<Button>()->Click();
    CHECK(part("worldEffectDetail")->Active());
    Chapter::Level()->ReviveSlime(true);
    CHECK_FALSE(part("worldEffectDetail")->Active());
}

TEST_CASE("Who falls between two waves rises in the next one") {
    const InGame player;
    MemberDataManager::SetMaxMave(1, 20);
    const Chapter battle(1, {101}, 3);
    ChapterControl& level = *Chapter::Level();
    // Small steps, so that the loop stops just after the wave has changed and the fall comes
    // before the new one is under way.
    for (int i = 0; i < 3000 && level.CurrentWaveIndex() == 0; ++i) {
        Play(0.05f);
        Clear();
    }
    level.Gameover(EnumGameOverType::Fail, true);
    UIForms::CloseAll();
    level.ReviveSlime(true);
    // The rise goes on with the second wave and doesn't bring back the one that was already won.
    CHECK(level.CurrentWaveIndex() == 1);
    Play(2);
    CHECK(level.Waves().CurrentWaveEnemyControl().Enemies().size() == 1);
}

TEST_CASE("A hard world that is won for the first time counts as one, and its result is that of the difficulty") {
    const InGame player;
    const Chapter battle(101, {101}, 3);
    ChapterControl& level = *Chapter::Level();
    CHECK(level.GetGameMode() == GameMode::Hard);
    const auto hard = Counted("TotalPassHardWorld"), chapters = Counted("TotalUnlockChapter");
    // Reports the last wave as completed without fighting the ones before it. Waves count from 0,
    // hence the - 1.
    level.CompleteWaveEndCallback(level.Waves().WaveCount() - 1);
    // Waits for the count, which needn't be there as soon as the callback returns.
    CHECK(player.game.Comes([&] { return Counted("TotalPassHardWorld") == hard + 1; }));
    CHECK(GetUIForm(EnumUIForm::MultiModeGameOverSuccess));
    // Winning a hard world counts as such and leaves the count of unlocked chapters alone, though
    // the next hard world opens.
    CHECK(Counted("TotalUnlockChapter") == chapters);
    CHECK(MemberDataManager::GetGameWorldDto(102).UnLocket);
}

TEST_CASE("While the screen rests, the battle isn't drawn, and goes on at half the frames") {
    const InGame player;
    const Chapter battle(1, {101}, 3);
    const Node& world = App::Tree().World();
    UIForm* rest = OpenUIForm(EnumUIForm::onhook).Get();
    REQUIRE(rest);
    CHECK(Device::FrameRate() == 30);
    CHECK(world.Alpha() == 0);
    const float spent = Chapter::Level()->LevelSpendTime;
    Play(1);
    // Only the drawing stops: battle time has to move on behind the resting screen.
    CHECK(Chapter::Level()->LevelSpendTime > spent);
    CHECK(engine::TapClose());
    CHECK(Device::FrameRate() == 60);
    CHECK(world.Alpha() == 1);
}

TEST_CASE("Whose screen rests reads how each battle of an auto battle goes") {
    const InGame player;
    const Chapter battle(1, {101}, 3);
    const UIForm* rest = OpenUIForm(EnumUIForm::onhook, OnHookData{.Travels = false}).Get();
    REQUIRE(rest);
    const auto reads = [&](const char* label) { return rest->Find<Label>(label)->Text(); };
    // The texts of a fresh battle, kept to see later whether the screen has gone back to them.
    const std::string fights = reads("fighting"), first = reads("tmpWave");
    // Told by hand, so that wave and outcome change without a fight.
    Chapter::Level()->Tell(WaveInfoUpdateEventArgs{.CurrentWave = 2});
    Chapter::Level()->Tell(GameStateUpdateEventArgs{"Defeat"});
    CHECK(reads("fighting") != fights);
    CHECK(reads("tmpWave") != first);
    Fire(AutoPlayEventArgs{});
    Play(0.1f);
    CHECK(reads("fighting") == fights);
    Chapter::Level()->Tell(WaveInfoUpdateEventArgs{.CurrentWave = 1});
    CHECK(reads("tmpWave") == first);
}

TEST_CASE("An auto battle begins anew with the page and the step of the talents that the player has chosen") {
    const InGame player;
    const Chapter battle(1, {101}, 3);
    // Asks the current level each time, because every auto battle brings a new one with a shop of
    // its own.
    const auto price = [] { return Chapter::Level()->Talents().Shop().GetGameTalentDto(101, 1001)->unlockSliver; };
    const auto shows = [](const char* part) {
        return GetUIForm(EnumUIForm::GameSceneView)->Find<Node>(part)->Active();
    };
    const int one = price();
    for (const char* button : {"Tab02", "ToggleX10"})
        GetUIForm(EnumUIForm::GameSceneView)->Find<Button>(button)->Click();
    const int ten = price();
    CHECK(ten > one);
    // Twice, so that the choice also survives a battle that has itself only taken it over.
    for (int fight = 0; fight < 2; ++fight) {
        Fire(AutoPlayEventArgs{});
        Play(0.1f);
        CHECK(price() == ten);
        CHECK(shows("page2"));
        CHECK_FALSE(shows("page1"));
    }
}

TEST_CASE("An auto battle goes on as the player has left the screen and the chat") {
    const InGame player;
    MemberDataManager::AddMemberUnlockModelRecord("104");  // the chat
    // Enough talents to make the list longer than its window, or there would be nothing to scroll.
    for (const int talent : {1003, 1004, 1005, 1007, 1008, 1011, 1012, 1013, 1016, 1017})
        MemberDataManager::SetTalent(talent, 1);
    const Chapter battle(101, {101, 103}, 3);
    const auto part = [](EnumUIForm form, const char* id) { return GetUIForm(form)->Find<Node>(id); };
    const auto list = [&] { return part(EnumUIForm::GameSceneView, "page1")->GetInChildren<ScrollView>(); };
    const auto cards = [&] { return part(EnumUIForm::GameSceneView, "multiModeTalent")->Get<MultiModeGameTalent>(); };
    const auto line = [&] { return part(EnumUIForm::HomeWorldChatView, "sendInputField")->Get<TextInput>(); };
    // The offset of 40 below has to lie within the range for its return to mean anything.
    REQUIRE(list()->Range().y > 40);
    cards()->SelectSlime(103);
    list()->SetOffset({0, 40});
    GetUIForm(EnumUIForm::HomeWorldChatView)->Find<Button>("btnExpand")->Click();
    const std::string said = HomeWorldChatControl::Instance().Say("hello")->messageId;
    line()->Set("half a li");
    for (int fight = 0; fight < 2; ++fight) {
        // Her fall moves the selection to 101. The next battle must go back to 103, so what counts
        // is the player's choice and not what was shown last.
        Chapter::Level()->Towers().GetEntityTower(103)->OnDead(true);
        Play(0.2f);
        CHECK(cards()->SelectedTowerId() == 101);  // as long as the other lies
        Fire(AutoPlayEventArgs{});
        Play(0.1f);
        CHECK(cards()->SelectedTowerId() == 103);
        CHECK(list()->Offset().y == 40);
        CHECK(line()->GetNode().ActiveInTree());
        CHECK(line()->Text() == "half a li");
        CHECK(HomeWorldChatControl::Instance().ContainsMessageId(said));
        // The chat has to lie above the new battle's screen, or its open line would be covered.
        CHECK(GetUIForm(EnumUIForm::HomeWorldChatView)->Depth() > GetUIForm(EnumUIForm::GameSceneView)->Depth());
    }
}

TEST_CASE("A storm ends with its battle, and the next one brings no second one") {
    const InGame player;
    const Chapter battle(4, {101}, 3);
    // One entry for each node at the scene's root whose name starts with "storm", so a comparison
    // with a list of one checks their number and how visible they are.
    const auto storms = [] {
        std::vector<float> alphas;
        for (std::size_t i = 0; i < Scene::Root().ChildCount(); ++i)
            if (Scene::Root().Child(i).Name().starts_with("storm")) alphas.push_back(Scene::Root().Child(i).Alpha());
        return alphas;
    };
    // Two seconds at 60 frames each, counted in frames and not in battle time, as the battle is
    // replaced in between.
    const auto wait = [] {
        for (int frame = 0; frame < 120; ++frame) {
            App::Frame(1.f / 60);
            App::FrameEnd();
        }
    };
    for (int fight = 0; fight < 3; ++fight) {
        Chapter::Level()->Tell(GameChangeWeatherEventArgs{true});
        wait();
        CHECK(storms() == std::vector{1.f});
        Fire(AutoPlayEventArgs{});
        wait();
        // The node stays but can't be seen. A second one, even an invisible one, would make the
        // list longer and fail.
        CHECK(storms() == std::vector{0.f});
    }
}
