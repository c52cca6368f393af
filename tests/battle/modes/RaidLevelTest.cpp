// The guild's raid: what its battle reports, and to whom.
#include "battle/modes/RaidLevelControl.h"

#include <doctest/doctest.h>

#include "ModeBattle.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/controls/GameSkillCastControl.h"
#include "data/player/GameInfo.h"
#include "data/tables/rows/GuildRows.h"
#include "engine/app/Stage.h"
#include "engine/sound/Sound.h"
#include "framework/events/BattleEvents.h"
#include "ui/SoundExtension.h"
#include "ui/params/BattleParams.h"

using namespace kelvrax;

namespace {

// Shared by all tests below, because the host's functions can't reach into a battle; Raid empties
// them at its start.
std::vector<SaveRaidInfoReqDto> sent;
int refusals = 0;  // that come before the answer
int refusal = 0;   // why
std::vector<int> told;

engine::Task<Reply<SaveRaidInfoRespDto>> Take(SaveRaidInfoReqDto result) {
    // Written down before the answer is chosen, so refused results are counted in sent as well.
    sent.push_back(result);
    // Counts down on accepted results too and may fall below zero; only a number above zero
    // refuses.
    if (refusals-- > 0) co_return Reply<SaveRaidInfoRespDto>(refusal, {});
    co_return Reply<SaveRaidInfoRespDto>(0, {.currentDamage = result.currentDamage, .raidLevel = 2});
}
// The key is always 77, so that a test can find it again in what was sent.
const RaidHost Guild{
    .takeKey = [] { return std::int64_t{77}; }, .save = Take, .refused = [](int code) { told.push_back(code); }};

// The configuration keeps only the address of such a row, so both stand here for as long as the
// program runs.
const DRSettingGuildRaidEnemy Stand{.EnemyId = 30001, .Scale = 1.4f, .Position = "2.6,-1.8"},
    OnFire{.EnemyId = 30006, .Scale = 1.4f, .Position = "2.6,-1.8"};
// The health given is what the boss has left of its 9'000'000'000. Whoever passes a boss of their
// own has to keep it alive for as long as the battle.
ProcedureData Against(std::int64_t health, const DRSettingGuildRaidEnemy& boss = Stand) {
    auto config = std::make_shared<RaidGameConfig>();
    *config = {.EnemySetting = &boss,
               .BossConfig =
                   {.bossIndex = 3, .healthBarLayers = "100,50", .hp = 9'000'000'000, .attack = 10, .attackSpeed = 1},
               .BossCurHp = health};
    return {.FightTowerIdList = {101}, .GuildRaidGameConfig = config};
}

// A raid with a guild that answers. The battle is entered first; then the shared records are reset
// and the guild is put in place before the first frame runs. After one second the boss is there
// and the hero is held, so damage comes from the test's strikes.
struct Raid : ModeBattle<RaidLevelControl> {
    explicit Raid(std::int64_t health) : ModeBattle(Against(health)) {
        sent.clear();
        told.clear();
        refusals = 0;
        // Unless a test says otherwise, a refusal means that no answer came.
        refusal = Reply<SaveRaidInfoRespDto>::NoAnswer;
        RaidHost::Current = &Guild;
        Run(1);
        HoldHero();
    }
    // Runs before the base leaves the battle, so its end can no longer reach the guild.
    ~Raid() { RaidHost::Current = nullptr; }
};

}  // namespace

TEST_CASE("What burns around a raid's boss burns where it stands") {
    ModeBattle<RaidLevelControl> raid(Against(1'000'000, OnFire));
    raid.Run(1);
    const auto& shown = engine::Stage::Entities().Shown();
    // Looks for the fire by its asset's name among all that is shown, as the level hands out no
    // reference to it.
    const auto fire = std::ranges::find(shown, std::string("entity/EffectFireGround"), &engine::View::Asset);
    REQUIRE(fire != shown.end());
    CHECK(((*fire)->GetNode().WorldPosition() - raid.Boss().GetNode().WorldPosition()).Length() < 0.1f);
}

TEST_CASE("What hums in a battle is silent when it is over, and its music goes on") {
    Raid raid(1'000'000);
    SoundExtension::AddGroups();
    const auto growl = PlaySound(EnumSound::tf_Boss8skill), music = SoundExtension::PlayMusic(EnumSound::bgmusic_boss);
    // The second pair of brackets is needed: doctest can't take apart an expression with && by
    // itself.
    REQUIRE((growl && music));
    raid.level->Gameover(EnumGameOverType::Fail, true);
    // A second for the sounds to end, after which only the music may be left.
    engine::Sound::Update(1);
    CHECK_FALSE(engine::Sound::IsPlaying(*growl));
    CHECK(engine::Sound::IsPlaying(*music));
    // Sound outlives the battle, so it is stopped here and not left to the next test.
    SoundExtension::StopMusic();
    engine::Sound::Close();
}

TEST_CASE("What is laid and shown as far as heroes shoot is within a raid's field") {
    Raid raid(1'000'000);
    for (const engine::Vec3 place : raid.level->Allies().GetTrapPos(10))
        CHECK(raid.level->Area().IsPositionInBattleArea(place));
    const engine::Vec3 line{raid.level->Towers().entityPlayer()->GetShownRangeX(), 0};
    CHECK(raid.level->Area().IsPositionInBattleArea(line));
    // A range that ended before the boss would lie within the field too, and yet be of no use.
    CHECK(line.x > raid.Boss().GetNode().WorldPosition().x);
    // Asked twenty times, since the place may differ from call to call.
    for (int i = 0; i < 20; ++i)
        CHECK((raid.level->Allies().GetMagicFlowerPos() - raid.Boss().GetNode().WorldPosition()).Flat().Length() <= 1);
}

TEST_CASE("What is cast in the moment in which a raid's boss comes counts") {
    constexpr int Yolanda = 107;
    // Made without data, so that the player's setting can be changed before the battle begins and
    // reads it.
    ModeBattle<RaidLevelControl> raid;
    GameInfo::Change([](GameInfoDto& game) { game.GuildRaidSkillAuto = true; });
    ProcedureData data = Against(1'000'000'000);
    data.FightTowerIdList = {Yolanda};
    raid.Enter(data);
    // There is no Run() between entering and this, so the boss's very first frames are still to
    // come.
    raid.HoldHero();
    const SkillCast& skill = *raid.level->Casts().GetSlimeSkillBtnItem(Yolanda);
    // Frame by frame, for two seconds at most, and no further than the first cast, so that Dealt()
    // is read in the very moment in which it strikes.
    for (int frame = 0; frame < 40 && skill.ReleaseCount() == 0; ++frame) raid.Run(0.05f);
    REQUIRE(skill.ReleaseCount() == 1);
    CHECK(raid.level->Dealt() > 0);
}

TEST_CASE("Hits that a boss's health is too large to show still count") {
    Raid raid(5'000'000'123);
    CHECK(raid.Boss().GetNode().WorldPosition().x == doctest::Approx(2.6f));
    const std::int64_t before = raid.level->Dealt();
    // Near 5'000'000'000 a float moves in steps of 512, so taking 10 from it changes nothing. The
    // 150 * 10 = 1500 have to be counted apart from the health.
    for (int i = 0; i < 150; ++i) raid.Strike(10);
    raid.Run(0.05f);
    CHECK(raid.level->Dealt() == before + 1500);
    // Long enough for the time to run out, so the result goes out once, with the boss still alive.
    raid.Run(60);
    REQUIRE(sent.size() == 1);
    CHECK(sent[0].currentDamage == raid.level->Dealt());
    CHECK(sent[0].killStatus == 0);
    CHECK(sent[0].bossIndex == 3);
    CHECK(sent[0].saveKey == 77);
    CHECK(sent[0].slimeId == "101");
    CHECK(GetUIForm(EnumUIForm::GuildRaidGameOverSuccess));
}

TEST_CASE("Who kills the boss has dealt all that it had left; without a network the same result is sent again") {
    Raid raid(1'000'000);
    refusals = 1;
    // Twice what the boss has left, yet only the 1'000'000 that were there may be reported.
    raid.Strike(2e6f);
    raid.Run(0.2f);
    REQUIRE(sent.size() == 1);
    CHECK(sent[0].currentDamage == 1'000'000);
    CHECK(sent[0].killStatus == 1);
    REQUIRE(GetUIForm(EnumUIForm::Disconnect));
    // Confirming sends the result again. The one refusal is used up by now, so this time it is
    // accepted.
    GetUIForm(EnumUIForm::Disconnect)->Find<engine::Button>("_btnConfirm")->Click();
    raid.Run(0.5f);
    REQUIRE(sent.size() == 2);
    CHECK(sent[1].saveKey == 77);
    CHECK(GetUIForm(EnumUIForm::GuildRaidGameOverSuccess));
}

TEST_CASE("A cast by hand that kills the boss doesn't stop the battle, so its fall is seen") {
    Raid raid(1'000'000);
    GameInfo::Change([](GameInfoDto& game) { game.SwitchSkillSlime = false; });
    OpenUIForm(raid.level->Screen(), engine::Ref<LevelControl>(*raid.level));
    raid.Run(0.1f);
    raid.Strike(2e6f);
    // Told straight after the deadly strike, with no frame between them, as if the cast had dealt
    // it.
    raid.level->Tell(SkillCastEventArgs{101, raid.level->Casts().GetSlimeSkillBtnItem(101)->SkillId});
    CHECK_FALSE(raid.level->Paused());
}

TEST_CASE("Why a result doesn't count is told by the battle, and what it has no words for by the guild") {
    // For 623 the battle opens its own form; 629 goes to the guild's refused() and no form is
    // shown.
    for (const auto& [code, byBattle] : {std::pair{623, true}, {629, false}}) {
        CAPTURE(code);
        Raid raid(1'000'000);
        refusals = 1;
        refusal = code;
        const std::int64_t before = raid.level->Dealt();
        // No frame runs between this strike and leaving, so the result has to take in damage that
        // no update has seen.
        raid.Strike(10);  // in the same moment
        raid.level->Leave();
        raid.Run(0.2f);
        REQUIRE(sent.size() == 1);
        CHECK(sent[0].currentDamage == before + 10);
        CHECK((GetUIForm(EnumUIForm::Disconnect) != nullptr) == byBattle);
        CHECK(told == (byBattle ? std::vector<int>{} : std::vector{code}));
    }
}
