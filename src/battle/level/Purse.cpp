/*
 * Counts a battle's gold and silver and reports changes through the level. New gold goes into both
 * CoinNum, the total, and WaveCoinNum, the part not yet paid out; SaveWaveCoinNum hands that part
 * to the owner and empties it. Silver events carry the new balance, not the difference.
 */
#include "battle/level/Purse.h"

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/records/FortressAttribute.h"
#include "battle/records/Loot.h"

namespace kelvrax {
namespace {

constexpr int KillsForSilver = 50, KillsForGold = 100;

}  // namespace

// The league pays no gold.
void Purse::Earn(int coin, EnumWaveCoinTip tip) {
    if (coin <= 0 || level_.GetGameMode() == GameMode::Champion) return;
    CoinNum += coin;
    WaveCoinNum += coin;
    level_.Tell(PlayerWaveCoinTipEventArgs{tip, coin});
}
void Purse::EarnSilver(int silver, EnumWaveCoinTip tip) {
    if (silver <= 0) return;
    SilverNum += silver;
    SilverWaveIncomeNum += silver;
    level_.Tell(PlayerSilverChangeEventArgs{CountChange::Add, SilverNum});
    level_.Tell(PlayerWaveCoinTipEventArgs{tip, silver});
}

void Purse::CoinChangeCallback(int coin) {
    CoinNum += coin;
    WaveCoinNum += coin;
}
void Purse::SilverChangeCallback(int silver) {
    SilverNum += silver;
    SilverWaveIncomeNum += silver;
    level_.Tell(PlayerSilverChangeEventArgs{CountChange::Add, SilverNum});
}
void Purse::AddWaveIncome(const IncomeAttribute& income) {
    EarnSilver(static_cast<int>(income.coinBonuseachWave), EnumWaveCoinTip::Silver);
    Earn(static_cast<int>(income.goldBonuseachWave), EnumWaveCoinTip::Gold);
}
// The count runs through the whole battle: kill 50 pays silver, kill 100 pays silver and gold.
void Purse::AddKillEnemyIncome(const IncomeAttribute& income) {
    ++KillEnemyCount;
    if (KillEnemyCount % KillsForSilver == 0)
        EarnSilver(static_cast<int>(income.coinBonuseach50kills), EnumWaveCoinTip::Fifty);
    if (KillEnemyCount % KillsForGold == 0)
        Earn(static_cast<int>(income.goldBonuseach100kills), EnumWaveCoinTip::Hundred);
}
void Purse::AddKillBossIncome(const IncomeAttribute& income) {
    ++KillBossEnemyCount;
    Earn(static_cast<int>(income.goldBonusafterBossKilled), EnumWaveCoinTip::Boss);
}

// Spending the exact balance is allowed and leaves 0. A refusal changes nothing.
bool Purse::SubtrackSilver(int silver) {
    if (silver > SilverNum) return false;
    SilverNum -= silver;
    SilverWaveSpendNum += silver;
    level_.Tell(PlayerSilverChangeEventArgs{CountChange::Subtract, SilverNum});
    return true;
}
void Purse::SaveWaveCoinNum() {
    if (WaveCoinNum <= 0) return;
    Loot wave{.gold = WaveCoinNum};
    // Perks may change the sum before it is paid. If 100 gold becomes 120, CoinNum gets the 20 it
    // lacks; if the owner then receives 150, the other 30 count as MonthlyCardCoinNum.
    level_.Towers().Tell(nullptr, [&](Perk& perk) { perk.OnLoot(nullptr, wave); });
    CoinNum += wave.gold - WaveCoinNum;
    // Emptied once perks have had their say, so a second call pays nothing twice.
    WaveCoinNum = 0;
    const auto paid = static_cast<int>(level_.Owner().Won({.CoinNum = wave.gold}).CoinNum);
    MonthlyCardCoinNum += std::max(paid - wave.gold, 0);
}
void Purse::ResetSilver() {
    SilverNum = StartSilver;
    level_.Tell(PlayerSilverChangeEventArgs{CountChange::Subtract, SilverNum});
}

}  // namespace kelvrax
