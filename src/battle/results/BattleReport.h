// What the statistics hear of a battle in the chapters. Its record stands in the player's file as one that was broken
// off; when the game is closed, the next start reports it so.
#pragma once

#include "data/player/analytics/BattleReports.h"
#include "framework/AppMetricaUtility.h"

namespace kelvrax {

class LevelControl;

class BattleReport {
public:
    explicit BattleReport(LevelControl& level) : level_(level) {}

    // Counted while it goes on; the level's, and of those the wave's
    int TalentUpCount = 0, TalentUpWaveCount = 0;
    int SkillCount = 0, SkillWaveCount = 0;
    int ThreeMultipleSpeed = 0;
    int AttackCount = 0;  // of all heroes
    void AddTalentUp() {
        ++TalentUpCount;
        ++TalentUpWaveCount;
    }
    void AddCast() {
        ++SkillCount;
        ++SkillWaveCount;
    }
    void AddHurt(float damage);  // of a slime

    void Begin(int gamesInWorld, int bestWave);
    void WaveBegins(int waveIndex);
    void WaveEnds(int next);
    void End(const char* result);  // "win", "lose" or "leave"

private:
    using Parameters = AppMetricaUtility::Parameters;
    bool Tells() const;  // other modes have reports of their own
    void Store(const std::function<void(LevelFinishDto&)>& change);
    Parameters Team() const;
    Parameters Where(int wave) const;
    Parameters Spent(int seconds, int casts) const;
    void TellStage(int wave, const char* result);
    std::string Rewards() const;

    LevelControl& level_;
    int games_ = 0, best_ = 0, waveGames_ = 0;
    std::int64_t levelHurt_ = 0, waveHurt_ = 0;
};

}  // namespace kelvrax
