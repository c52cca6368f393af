// What a battle earns: gold, which is the player's with the end of each wave, and silver, which buys power until the
// battle is over. Whoever earns here also tells the screen.
#pragma once

#include "framework/events/BattleEvents.h"

namespace kelvrax {

class LevelControl;
struct IncomeAttribute;

class Purse {
public:
    static constexpr int StartSilver = 50;
    explicit Purse(LevelControl& level) : level_(level) {}

    int CoinNum = 0, WaveCoinNum = 0, MonthlyCardCoinNum = 0;
    float AddedGold = 0;  // by privileges, which is often less than a coin for each enemy: what is still to be dropped
    int SilverNum = StartSilver;
    int SilverWaveIncomeNum = 0, SilverWaveSpendNum = 0;  // in this wave
    int KillEnemyCount = 0, KillBossEnemyCount = 0;

    void CoinChangeCallback(int coin);      // a drop was collected
    void SilverChangeCallback(int silver);  // likewise
    void AddWaveIncome(const IncomeAttribute& income);
    void AddKillEnemyIncome(const IncomeAttribute& income);
    void AddKillBossIncome(const IncomeAttribute& income);
    bool SubtrackSilver(int silver);  // false: there isn't as much
    void ResetSilver();
    void SaveWaveCoinNum();  // gold since the last time, with what heroes and cards add, goes to the player
    void BeginWave() { SilverWaveIncomeNum = SilverWaveSpendNum = 0; }

private:
    void Earn(int coin, EnumWaveCoinTip tip);
    void EarnSilver(int silver, EnumWaveCoinTip tip);
    LevelControl& level_;
};

}  // namespace kelvrax
