/*
 * Steps a first-chapter battle in fixed frames and checks how skills are cast, what the bar shows,
 * how fast the battle runs, how it pauses and how the field is laid out. The tests share Field,
 * which builds and enters a level with slime 101; Open adds the battle screen where a test looks
 * at one. Player settings go in through GameInfo and battle news through the level's Tell, and Run
 * then gives the level and the screen the frames to react. Forms, combat context and clock speed
 * outlive a level, so Field's destructor clears them for the next test.
 */
#include "battle/screens/GameSceneBtn.h"

#include <doctest/doctest.h>

#include "../../PlayerFile.h"
#include "../../data/tables/GameTables.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/MasterEntity.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/screens/GameSpeedBtn.h"
#include "battle/screens/SkillButton.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/boosts/AdventurePrivilege.h"
#include "data/player/boosts/PrivilegeSource.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;
using namespace kelvrax::engine;

namespace {

// A chapter's first wave with one hero, which a test steps
struct Field {
    PlayerFile player;
    std::unique_ptr<LevelControl> level;

    explicit Field(int slimeLevel = 1) {
        // The order counts: the tables are loaded before GetData is used, and the slime's level,
        // the server type and the game mode are set before the level is built and entered.
        LoadGameTables();
        MemberDataManager::SetTowerInfoById(101, [=](TowerDataDto& slime) { slime.CurrentLevel = slimeLevel; });
        GetData<DataTower>().InitServerType(1);
        CurrentGameMode = GameMode::Normal;
        level = std::make_unique<LevelControl>(1, std::vector<int>{101});
        level->OnEnter();
    }
    ~Field() {
        // The forms close first, because the battle screen was opened with a Ref to the level that
        // the next line destroys.
        UIForms::CloseAll();
        level.reset();
        Scene::Unload();
        CombatContext::Clear();
        // Some tests end at speed 2 or 3, which would otherwise carry over into the next one.
        Clock::SetSpeed(1);
    }
    // Runs whole frames of 1/30 s and cuts off a remainder: 0.1 gives 3 frames, 0.2 gives 6. The
    // fight is stepped with the clock's own time and not with the fixed 1/30, so a changed clock
    // speed counts here too.
    void Run(float seconds) {
        for (int frame = 0; frame < static_cast<int>(seconds * 30); ++frame) {
            App::Frame(1 / 30.f);
            MasterEntity::Update(Clock::Frame().dt);
            level->Update(Clock::Frame());
            App::FrameEnd();
        }
    }
    EntityEnemy& FoeAt(float x) {
        const EnemySpawnTimeData spawn(*GetData<DataEnemyLevel>().GetEnemyLevelData(101001));
        EntityEnemy& foe = *level->Waves().CurrentWaveEnemyControl().CreateEnemy(
            EnemyElement::Create(spawn, GetData<DataEnemy>().GetEnemyData(101)), {x, 5.4f});
        // So much health lets the foe outlive the hits of a test. The maximum is raised first, so
        // that the health doesn't stand above it in between.
        foe.Combat().Attributes()->HealthPointMax().SetBase(1e12);
        foe.Combat().Attributes()->HealthPoint().SetBase(1e12);
        return foe;
    }
    SkillCast& Skill() { return *level->Casts().GetSlimeSkillBtnItem(101); }
    // Mode 1 leaves casting to the player; mode 2 with the switch on casts when the hero is hit,
    // as the tests below show.
    static void Set(int mode, bool on) {
        GameInfo::Change([&](GameInfoDto& game) {
            game.SkillCastMode = mode;
            game.SwitchSkillSlime = on;
        });
    }
    // Needs Open first, since the form is dereferenced at once.
    Node* Part(const char* id) { return Markup::Find(GetUIForm(EnumUIForm::GameSceneView)->GetNode(), id); }
    void Open() { OpenUIForm(EnumUIForm::GameSceneView, Ref<LevelControl>(*level)); }
};

}  // namespace

TEST_CASE("A ready skill is cast by itself when enemies are close, and then cools down") {
    Field field;
    field.FoeAt(5.5f);
    field.Run(0.2f);
    CHECK(field.Skill().ReleaseCount() == 0);  // too far away
    field.FoeAt(-1.5f);
    field.Run(0.2f);
    // The later checks build on this cast: they compare its cooldown with the one a second later,
    // and count from 1.
    REQUIRE(field.Skill().ReleaseCount() == 1);
    const float left = field.Skill().Left();
    CHECK(left > 0.9f);
    field.Run(1);
    CHECK(field.Skill().ReleaseCount() == 1);
    CHECK(field.Skill().Left() < left);
    field.FoeAt(-1.5f);  // the first one was thrown back
    // Takes so much off the timer that the cooldown is over, and the near foe alone decides about
    // the second cast.
    field.Skill().ReduceSkillCdTimer(1000);
    field.Run(0.1f);
    CHECK(field.Skill().ReleaseCount() == 2);
}

TEST_CASE("The player chooses what casts skills: nothing, the distance, or a wound") {
    Field field;
    Field::Set(1, false);
    EntityEnemy& foe = field.FoeAt(-1.5f);
    field.Run(0.2f);
    CHECK(field.Skill().ReleaseCount() == 0);
    Field::Set(2, true);
    field.Run(0.1f);
    // The foe stands where the first test got its cast, so a count of 0 shows that nearness
    // doesn't matter in this mode.
    CHECK(field.Skill().ReleaseCount() == 0);
    EntityTower& hero = *field.level->Towers().MainEntityTower();
    // The hit can't be dodged, and no frame runs before the check: the cast has to happen within
    // the attack itself.
    field.level->Towers().EnemyAttackTower(foe, &hero, {.value = 1, .ignoreDodge = true});
    CHECK(field.Skill().ReleaseCount() == 1);
}

TEST_CASE("Who is silenced, or stands in stopped time, can't cast; a tap tells why") {
    Field field;
    Field::Set(1, false);
    // The second value switches the silence: 1 begins it and 0, further down, ends it.
    field.level->Tell(GameSkillSilenceEventArgs{101, 1});
    CHECK(field.Skill().Banned());
    CHECK_FALSE(field.Skill().Release());
    // A silenced skill reports a full 1 as left although it was never cast.
    CHECK(field.Skill().Left() == 1);
    field.level->Tell(GameSkillSilenceEventArgs{101, 0});
    // The silence is lifted before time stops, so the next refusal can come from the stopped time
    // alone.
    field.level->DoSkillTimeSpacePause();
    CHECK_FALSE(field.Skill().Release());
    CHECK_FALSE(field.Skill().Refusal().empty());
    field.level->DoSkillTimeSpaceResume();
    CHECK(field.Skill().Release());
}

TEST_CASE("The bar shows a button for each skill, and the number that a skill tells") {
    Field field;
    Field::Set(1, false);
    field.Open();
    field.Run(0.1f);
    View& button = *field.Part("skillParentNode")->Get<ViewList>()->Views().at(0);
    CHECK(button.Find<Bar>("skillIconMask")->Value() == 0);
    field.level->Tell(SkillCounterEventArgs{101, field.Skill().SkillId, 4});
    CHECK(button.Find<Label>("skillText")->Text() == "4");
    field.level->Tell(GameSkillSilenceEventArgs{101, 1});
    // This count arrives during the silence. Once that is over, the number must be visible again
    // and not stay hidden.
    field.level->Tell(SkillCounterEventArgs{101, field.Skill().SkillId, 5});
    field.level->Tell(GameSkillSilenceEventArgs{101, 0});
    field.Run(0.1f);
    CHECK(button.Find<Label>("skillText")->GetNode().Active());
    // Mode 1 casts nothing by itself, so the one release counted below comes from this click.
    button.Find<Button>("skillBtn")->Click();
    field.Run(0.1f);
    CHECK(field.Skill().ReleaseCount() == 1);
    CHECK(button.Find<Bar>("skillIconMask")->Value() > 0.9f);
}

TEST_CASE("What a passive skill has gathered stays on its icon when a low window makes the icons smaller") {
    // At level 200 the slime has a passive skill, which the at(0) calls below rely on.
    Field field(200);
    field.Open();
    field.Run(0.1f);
    // A hidden number reads as empty text, so a check on the text also fails when the label has
    // been switched off.
    const auto shown = [&field] {
        const Label& number = *field.Part("passiveNode")->Get<ViewList>()->Views().at(0)->Find<Label>("skillText");
        return number.GetNode().Active() ? number.Text() : "";
    };
    field.level->Tell(SkillCounterEventArgs{101, field.level->Casts().Passives().at(0).skillId, 2});
    REQUIRE(shown() == "2");
    // Goes to the small icons and back again, because the number could get lost on either change.
    for (const bool low : {true, false}) {
        field.Part("gameSceneBtn")->Get<GameSceneBtn>()->SetLow(low);
        CHECK(shown() == "2");
    }
}

TEST_CASE("The guild's blessing stands behind the passive skills") {
    Field field;
    field.Open();
    field.Run(0.1f);
    // Asks for the list anew on each call, since the screen is closed and opened again between the
    // two counts.
    const auto icons = [&field] { return field.Part("passiveNode")->Get<ViewList>()->Views(); };
    const std::size_t skills = icons().size();
    GetUIForm(EnumUIForm::GameSceneView)->Close("");
    // The source is made while the screen is closed, so that the second Open finds it, and it
    // lives until the test ends.
    const PrivilegeSource guild("GuildPrivilege", [](const DRSettingPrivilege&) { return true; });
    field.Open();
    field.Run(0.1f);
    REQUIRE(icons().size() == skills + 1);
    CHECK(icons().back()->GetNode().Active());
}

TEST_CASE("A battle runs as fast as its player has chosen, up to what he owns") {
    Field field;
    // Collects the speeds from 1 on until 1 comes round again: 1.5, then 2, then 1 gives "1.5 2 1
    // ". The loop ends only when NextSpeed returns exactly 1.
    const auto cycle = [](bool boosted) {
        std::string speeds;
        float speed = 1;
        do speeds += GameSpeedBtn::FormatGameSpeedText(speed = GameSpeedBtn::NextSpeed(speed, boosted)) + " ";
        while (speed != 1);
        return speeds;
    };
    CHECK(cycle(false) == "1.5 2 1 ");
    CHECK(cycle(true) == "1.5 2 3 1 ");
    GetData<DataTower>().InitServerType(2);
    CHECK(cycle(false) == "2 1 ");
    AdventurePrivilege.Set({.MediumExpiryDate = "9999-12-31"});
    CHECK(cycle(false) == "2 3 5 1 ");
    // The privilege is taken away and the server type set back, so that the next line shows what
    // the 5x goods do by themselves.
    AdventurePrivilege.Remove();
    GetData<DataTower>().InitServerType(1);
    GameInfo::Change([](GameInfoDto& game) { game.HaveGameplay5xSpeedGoods = true; });
    CHECK(cycle(false) == "1.5 2 3 5 1 ");
    GameInfo::Change([](GameInfoDto& game) { game.HaveGameplay5xSpeedGoods = false; });
    // With goods and privilege gone, 2 is the fastest speed left to him, so the saved 5 is lowered
    // to 2 when the screen opens.
    MemberInfo::Change([](MemberInfoDto& member) { member.GameSpeed = 5; });
    field.Open();
    CHECK(Clock::Speed() == 2);  // it was only lent
}

TEST_CASE("The battle waits for the faster speed's advert, and goes on without it; the free use starts it") {
    Field field;
    GameInfo::Change([](GameInfoDto& game) { game.IsUnlockSpeed = game.IsUnlockSpeedTip = true; });
    field.Open();
    field.Run(0.1f);
    REQUIRE(field.Part("watchADBtn")->Active());
    field.Part("watchADBtn")->Get<Button>()->Click();
    field.Run(0.1f);
    REQUIRE(HasUIForm(EnumUIForm::Advert));
    CHECK(field.level->Paused());
    // Closed without a reward, the advert must let the battle go on and leave the speed at 1.
    GetUIForm(EnumUIForm::Advert)->Close();
    field.Run(0.1f);
    CHECK_FALSE(field.level->Paused());
    CHECK(Clock::Speed() == 1);

    // With one free use the click leads to speed 3 without a pause; then the time left is shown
    // and the button is gone.
    GameInfo::Change([](GameInfoDto& game) { game.FreeSpeed3Count = 1; });
    field.Run(0.1f);
    field.Part("freeSpeedBtn")->Get<Button>()->Click();
    field.Run(0.1f);
    CHECK_FALSE(field.level->Paused());
    CHECK(Clock::Speed() == 3);
    CHECK(field.Part("leaveTimeText")->Active());
    CHECK_FALSE(field.Part("freeSpeedBtn")->Active());
}

TEST_CASE("The settings of a battle stop it, and refuse what isn't unlocked") {
    Field field;
    // The test itself turns the two events of the form into calls on the level, which is what
    // stops and restarts the battle here.
    field.level->On<PauseEventArgs>([&](const auto&) { field.level->Pause(); });
    field.level->On<ResumeEventArgs>([&](const auto&) { field.level->Resume(); });
    UIForm& form = *OpenUIForm(EnumUIForm::GameSetting);
    field.Run(0.1f);
    CHECK(field.level->Paused());
    const auto tap = [&](const char* id) { form.Find<Button>(id)->Click(); };
    tap("counterModeBtn");
    tap("switchSkillSlimeBtn");
    tap("switchSkillDryadBtn");
    CHECK(GameInfo::Get().SkillCastMode == 2);
    CHECK_FALSE(GameInfo::Get().SwitchSkillSlime);
    CHECK_FALSE(GameInfo::Get().SwitchSkillDryad);
    tap("btnResume");
    field.Run(0.1f);
    CHECK_FALSE(field.level->Paused());
}

TEST_CASE("The field's layout says where enemies come in and where a ray leaves it") {
    Field field;
    const BattleAreaControl& area = field.level->Area();
    const auto [low, high] = area.GetEnemyAreaY();
    CHECK(low == doctest::Approx(3.2));
    CHECK(high == doctest::Approx(8));
    CHECK(area.GetEnemySpawnPos(101).x == doctest::Approx(6.35));
    // Enemies have the height from 3.2 to 8, which is 4.8. The second of three evenly spaced
    // points is the middle, 3.2 + 2.4 = 5.6.
    CHECK(area.GetEquallySpacedPoints(3).at(1).y == doctest::Approx(5.6));
    CHECK(area.GetMissileSpawnPos(2).y == doctest::Approx(3.2 + 4.8 * 4 / 6));
    CHECK(area.GetRayIntersectionDistance({0, 5}, 0) == doctest::Approx(5.62));
    // A ray has other bounds than the enemies: from y 5 to their upper limit of 8 it would be only
    // 3. A start at y 9 lies outside and gives -1.
    CHECK(area.GetRayIntersectionDistance({0, 5}, 90) == doctest::Approx(3.2));
    CHECK(area.GetRayIntersectionDistance({0, 9}, 90) == -1);
}
