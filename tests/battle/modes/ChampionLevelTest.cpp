// A run of the league: how it begins, goes on after an interruption, and ends.
#include "modes/league/ChampionLevelControl.h"

#include <doctest/doctest.h>

#include "LeagueGroup.h"
#include "ModeBattle.h"
#include "battle/results/ResultReport.h"
#include "battle/talents/GameTalentControl.h"
#include "data/player/slimes/Slimes.h"
#include "engine/base/Log.h"
#include "engine/sound/Sound.h"
#include "modes/league/ChampionController.h"
#include "ui/SoundExtension.h"
#include "ui/params/BattleParams.h"

using namespace kelvrax;
using Mode = ChampionStartModeEnum;

namespace {

ProcedureData Start(Mode mode, int wave, std::int64_t silver = 0) {
    return {.NextSceneId = 701,
            .FightTowerIdList = {101},
            .ChampionGameConfig = std::make_shared<ChampionGameConfigDto>(LeagueGroup()),
            .StartMode = static_cast<int>(mode),
            .StartWave = wave,
            .BestWave = 20,
            .SilverCoins = silver};
}
struct LeagueRun : ModeBattle<ChampionLevelControl> {
    explicit LeagueRun(const ProcedureData& data) : ModeBattle(data) { HoldHero(); }
    void Slay() {
        for (EntityEnemy* enemy : level->Waves().CurrentWaveEnemyControl().GetAliveEnemies()) {
            enemy->Combat().Attributes()->DeathResistance().SetBase(0);
            Hero().Hit(*enemy, 1e15f);
        }
    }
    void Win() {  // the wave
        const int wave = level->CurrentWaveIndex();
        while (level->CurrentWaveIndex() == wave) {
            Slay();
            Run(0.5f);
        }
        Run(1);
    }
};

}  // namespace

TEST_CASE("In the league slimes have the skills of the chapters, without what acts between players alone") {
    LoadGameTables();
    for (const auto& [id, slime] : GetData<DataTower>().GetAllTowerDatas())
        CHECK(GetData<DataTower>().GetSkills(id, SkillType::Passive, GameMode::Champion) ==
              GetData<DataTower>().GetSkills(id, SkillType::Passive, GameMode::Normal));
}

TEST_CASE("The league's first wave waits for the countdown, at any speed of the game") {
    LeagueRun run(Start(Mode::Free, 1));
    engine::Clock::SetSpeed(5);
    run.Run(3);
    CHECK(run.level->Waves().CurrentWaveEnemyControl().Enemies().empty());
    engine::Clock::SetSpeed(1);
    run.Run(2);
    CHECK(run.level->HasCutDown);
    CHECK(run.level->Waves().CurrentWaveEnemyControl().Enemies().size() > 0);
    CHECK(run.level->CurRankEnum() == RankEnum::Gold);
}

TEST_CASE("The league has music of its own, and its settings open at once") {
    LeagueRun run(Start(Mode::Free, 1));
    SoundExtension::AddGroups();
    engine::UIForm& screen = *OpenUIForm(EnumUIForm::GameSceneView, Ref<LevelControl>(*run.level));
    const auto plays = SoundExtension::ResumeMusic();
    REQUIRE(plays);
    CHECK(SoundExtension::PlayMusic(EnumSound::bgmusic_jbs) == plays);
    screen.Find<engine::Button>("popSetBtn")->Click();
    run.Run(0.1f);
    CHECK(HasUIForm(EnumUIForm::GameSetting));
    engine::Sound::Close();
}

TEST_CASE("A league battle without a result doesn't speak for the next one") {
    {
        LeagueRun run(Start(Mode::Free, 1));
        run.Run(5);
        REQUIRE(toldAtTheEnd);
        CHECK(toldAtTheEnd->chapter == 903);
        CHECK(toldAtTheEnd->waveGames == 1);
    }
    CHECK(!toldAtTheEnd);
}

TEST_CASE("An express start has the silver of the waves before, and waits for the player") {
    LeagueRun run(Start(Mode::Quick, 11));
    CHECK(run.level->CurrentWaveIndex() == 10);
    // 30 enemies in each wave and one boss, 5 silver from each
    CHECK(run.level->Purse().SilverNum >= 50 + 301 * 5);
    CHECK(run.level->Purse().KillEnemyCount == 301);
    run.Run(6);
    CHECK_FALSE(run.level->HasCutDown);
    engine::Scope screen;  // opens with the countdown
    int bonus = 0;
    Hear<PlayerWaveCoinTipEventArgs>(screen, *run.level, [&](const auto& told) {
        if (told.Tip == EnumWaveCoinTip::ExpressBonus) bonus += told.CurrentCoin;
    });
    GetUIForm(EnumUIForm::LeagueGameStartCountDown)->Find<engine::Button>("btnStart")->Click();
    run.Run(5);
    CHECK(run.level->HasCutDown);
    CHECK(bonus >= 301 * 5);
}

TEST_CASE("Whoever brings more coins brings silver in the league, and no gold, which it doesn't pay") {
    ProcedureData data = Start(Mode::Free, 1);
    LeagueRun run(data);
    MemberDataManager::SetTowerInfoById(103, [](TowerDataDto& willer) {
        willer.Unlock = true;
        willer.CurrentLevel = 200;
    });
    data.FightTowerIdList = {103};
    run.Enter(data);
    run.HoldHero();
    run.Run(5);
    run.Hero().doSkill({});  // the golden guard
    const int silver = run.level->Purse().SilverNum;
    run.Win();
    CHECK(run.level->Purse().SilverNum > silver + 30 * 5);
    CHECK(run.level->Purse().CoinNum == 0);
}

TEST_CASE("Whoever comes back into a run has its silver and what that had bought; its end settles it") {
    LeagueRun run(Start(Mode::Free, 1));
    run.Run(5);
    REQUIRE(ChampionController::GetRecordData());  // a run that was paid isn't lost in its first wave
    CHECK(ChampionController::GetRecordData()->StartWave == 1);
    run.level->Purse().SilverNum = 1000;
    REQUIRE(run.level->Talents().UpgradeTalent(1001));
    run.Win();
    const ChampionRecordDo* left = ChampionController::GetRecordData();
    REQUIRE(left);
    CHECK(left->StartWave == 2);
    CHECK(left->SlimeIds == std::vector{101});
    const auto attack = run.level->Talents().Shop().GetGameTalentDto(101, 1001)->talentLv;
    const std::int64_t silver = left->SilverCount;

    run.Enter(Start(Mode::ResumeAfterCrash, left->StartWave, silver));
    CHECK(run.level->CurrentWaveIndex() == 1);
    CHECK(run.level->Purse().SilverNum == silver);
    CHECK(run.level->Talents().Shop().GetGameTalentDto(101, 1001)->talentLv == attack);
    run.Run(5);
    run.level->Leave();
    CHECK(ChampionController::GetRecordData()->IsSettled);
    run.Run(0.2f);
    CHECK(GetUIForm(EnumUIForm::LeagueGameOver));
}

TEST_CASE("No crash comes between what a run costs and the record that lets it go on") {
    LeagueRun run(Start(Mode::Test, 1));
    ChampionDataManager::AddNew({}, 0, false);
    const auto stepsOf = [&run](Mode mode) {
        const int before = DBComponent::GetDataVersion();
        run.Enter(Start(mode, 1));
        return DBComponent::GetDataVersion() - before;
    };
    const int ofAnyBattle = stepsOf(Mode::Test);
    CHECK(stepsOf(Mode::Free) == ofAnyBattle + 1);
    CHECK(ChampionDataManager::Last()->PlayTotalCount == 1);
    CHECK(ChampionController::GetRecordData());
}

TEST_CASE("The group counts the waves that are won, also when the run ends before the next one") {
    LeagueRun run(Start(Mode::Free, 1));
    ChampionDataManager::AddNew({}, 0, false);
    run.Enter(Start(Mode::Free, 1));
    run.Run(5);
    CHECK(ChampionDataManager::Last()->PlayTotalCount == 1);
    CHECK(ChampionDataManager::Last()->CurrentWave == 0);
    while (run.level->CurrentWaveIndex() == 0) {
        run.Slay();
        run.Run(0.1f);
    }
    CHECK(ChampionDataManager::Last()->CurrentWave == 1);
}

TEST_CASE("A battle goes on as ever when its season ends and the group is gone") {
    LeagueRun run(Start(Mode::Free, 1));
    run.Run(5);
    std::string errors;
    const engine::Log::Listening listening([&](engine::LogLevel level, std::string_view text) {
        if (level >= engine::LogLevel::Error) errors += text;
    });
    run.Win();
    CHECK(errors == "");
}

TEST_CASE("The next run raises talents by as many levels at once as the last one did") {
    LeagueRun run(Start(Mode::Free, 1));
    const auto price = [&run] { return run.level->Talents().Shop().GetGameTalentDto(101, 1001)->unlockSliver; };
    const auto open = [&run] { return OpenUIForm(run.level->Screen(), engine::Ref<LevelControl>(*run.level)); };
    const int one = price();
    open()->Find<engine::Button>("ToggleX10")->Click();
    const int ten = price();
    CHECK(ten > one);
    run.Enter(Start(Mode::Free, 1));
    CHECK(price() == one);
    open();
    CHECK(price() == ten);
}
