#include "battle/level/Purse.h"

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/records/FortressAttribute.h"
#include "battle/records/Loot.h"
#include "data/player/MemberCoins.h"
#include "data/player/offers/MonthlyCards.h"
#include "engine/app/Events.h"

namespace kelvrax {
namespace {

constexpr int KillsForSilver = 50, KillsForGold = 100;

}  // namespace

void Purse::Earn(int coin, EnumWaveCoinTip tip) {
    if (coin <= 0) return;
    CoinNum += coin;
    WaveCoinNum += coin;
    Fire(PlayerWaveCoinTipEventArgs{tip, coin});
}
void Purse::EarnSilver(int silver, EnumWaveCoinTip tip) {
    if (silver <= 0) return;
    SilverNum += silver;
    SilverWaveIncomeNum += silver;
    FireNow(PlayerSilverChangeEventArgs{CountChange::Add, SilverNum});
    Fire(PlayerWaveCoinTipEventArgs{tip, silver});
}

void Purse::CoinChangeCallback(int coin) {
    CoinNum += coin;
    WaveCoinNum += coin;
}
void Purse::SilverChangeCallback(int silver) {
    SilverNum += silver;
    SilverWaveIncomeNum += silver;
    FireNow(PlayerSilverChangeEventArgs{CountChange::Add, SilverNum});
}
void Purse::AddWaveIncome(const IncomeAttribute& income) {
    EarnSilver(static_cast<int>(income.coinBonuseachWave), EnumWaveCoinTip::Silver);
    Earn(static_cast<int>(income.goldBonuseachWave), EnumWaveCoinTip::Gold);
}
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

bool Purse::SubtrackSilver(int silver) {
    if (silver > SilverNum) return false;
    SilverNum -= silver;
    SilverWaveSpendNum += silver;
    FireNow(PlayerSilverChangeEventArgs{CountChange::Subtract, SilverNum});
    return true;
}
void Purse::SaveWaveCoinNum() {
    if (WaveCoinNum <= 0) return;
    Loot wave{.gold = WaveCoinNum};
    level_.Towers().Tell(nullptr, [&](Perk& perk) { perk.OnLoot(nullptr, wave); });
    CoinNum += wave.gold - WaveCoinNum;
    const int added = MemberDataManager::doGameCoinAddition(wave.gold);
    MonthlyCardCoinNum += added;
    WaveCoinNum = 0;
    MemberDataManager::AddMemberCoin(wave.gold + added, level_.Source(added > 0 ? "monthly_card" : "game"));
}
void Purse::ResetSilver() {
    SilverNum = StartSilver;
    FireNow(PlayerSilverChangeEventArgs{CountChange::Subtract, SilverNum});
}

}  // namespace kelvrax
