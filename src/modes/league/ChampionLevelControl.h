// The league: the player's team against waves that grow stronger without end, until it falls. The wave it has reached
// is what counts. Nobody revives, and nobody moves before the countdown is over.
#pragma once

#include "battle/modes/ChampionWaves.h"
#include "battle/modes/ModeLevel.h"

namespace kelvrax {

class ChampionLevelControl final : public ModeLevel {
public:
    explicit ChampionLevelControl(const ProcedureData& data);
    ~ChampionLevelControl() override;

    void Update(engine::FrameTime frame) override;
    EnumUIForm Screen() const override { return EnumUIForm::GameSceneView; }
    bool Counts(FortressLayer layer) const override;

    ChampionStartModeEnum StartMode() const { return startMode_; }
    RankEnum CurRankEnum() const { return season_.Rank(); }
    int BestWave() const { return bestWave_; }  // of the season, before this run
    const ChampionGameConfigDto& GetGameConfig() const { return season_.Config(); }

    bool HasCutDown = false;                         // the countdown is over
    bool HasTimeOut() const { return hasTimeOut_; }  // the season ended meanwhile: the run isn't ranked

private:
    void Begin() override;
    int WaveCount() const override { return Endless; }
    Spawns Wave(int index) override;
    void OnWaveWon(int waveIndex) override;
    engine::Task<> AskToGoOn();
    void Settle(EnumGameOverType how) override;
    EnumUIForm Result(EnumGameOverType) const override { return EnumUIForm::LeagueGameOver; }

    void Record(int index);
    void AddSkipWaveSilver();
    void GoOn();
    void SetSilver(std::int64_t silver);

    static constexpr int Endless = 1'000'000;
    const ChampionWaves season_;
    const ChampionStartModeEnum startMode_;
    const int first_, bestWave_;
    const std::int64_t silver_;  // of an interrupted run
    bool hasTimeOut_ = false;
    int skipped_ = 0;  // silver of the waves before an express start, of which the player is still to read
};

}  // namespace kelvrax
