/*
 * Pays for and records a fight against a single giant. The giant reports its broken bars to
 * BreakBars, which pays their boxes at once and ends the battle with the last bar. Settle then
 * writes the record, adds the gold that gear brings and pays what couldn't be stored during the
 * fight. It relies on XuetiaoNum, bars_ and drops_ as the last BreakBars left them.
 */
#include "battle/modes/BossLevelControl.h"

#include "battle/bosses/EntityBossEnemy.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/results/BossChallengeDropUtil.h"
#include "battle/results/BossRecords.h"
#include "battle/results/ResultReport.h"
#include "battle/waves/WorldWaveControl.h"
#include "framework/storage/StoreNowOrLater.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

constexpr float Entrance = 1.4f;                                       // of the giant, for which clock and slime wait
// 3.6 seconds, so that entrance and wait together make 5.
constexpr float FirstCast = 5 - Entrance;                              // by itself
constexpr float AfterKill = 1.83f, AfterFall = 0.67f, AtOnce = 0.03f;  // seconds until the result

}  // namespace

REGISTER_MODE_LEVEL(BossLevelControl, GameMode::BossChallenge);

// drops_ is built from boss_, which therefore has to be declared first.
BossLevelControl::BossLevelControl(const ProcedureData& data)
    : ModeLevel(data, GameMode::BossChallenge, 90), boss_(BossRecords::Chosen()), drops_(boss_) {}

void BossLevelControl::Begin() {
    startType = BossRecords::Begin(boss_, allTime);
    // Until the clock runs TeamWaits is true, so the entrance costs none of the 90 seconds.
    BeginAfter(Entrance, [this] { Clock().Begin(); });
    Casts().CastHere(FirstCast);
}

int BossLevelControl::Bars() const {
    return static_cast<int>(GetData<BossDataEnemyLevel>().GetDicBossEnemyLevelData(boss_).size());
}
std::int64_t BossLevelControl::KillTime() const {
    // In milliseconds: a kill after 42.5 seconds gives 42500.
    return XuetiaoNum >= Bars() ? static_cast<std::int64_t>(Clock().GetGameSecond() * 1000) : 0;
}

void BossLevelControl::OnSecond(int left) {
    // Stored before the giant is looked up, so Remember has the right time even when there is
    // none.
    allTime = left;
    auto* giant = dynamic_cast<EntityBossEnemy*>(Waves().CurrentWaveEnemyControl().GetBoss());
    if (!giant) return;
    // Exact matches, so each whole second must be reported; a skipped 60 would skip its display.
    if (left == 70) giant->showKuangvbao70();
    if (left == 60) giant->showKuangvbao60();
    if (left == 30) giant->showKuangvbao30();
}

// ---- what the giant tells

std::vector<BossDrops::Box> BossLevelControl::BreakBars(int upTo, std::vector<BossEnemyLevelData> bars) {
    if (IsGameOver()) return {};  // by a blow that fells the slime, too: all is paid
    // A running total, not the bars of this blow: going from 2 to 4 passes 4.
    XuetiaoNum = upTo;
    // Has to come before the move, which leaves bars without its content.
    BossChallengeDropUtil::SetBossDropBoxsData(bars);
    bars_ = std::move(bars);
    std::vector<BossDrops::Box> boxes = drops_.PayUpTo(upTo, bars_);
    // Counted before Gameover below, whose settlement reads these sums.
    for (const BossDrops::Box& box : boxes) Count(box);
    if (upTo == static_cast<int>(bars_.size())) Gameover(EnumGameOverType::Success, false);
    return boxes;
}
void BossLevelControl::Count(const BossDrops::Box& box) {
    Purse().CoinChangeCallback(box.gold);
    DiamondNum += box.gems;
    for (const auto& [material, count] : box.won.Materials) Won().Materials[material] += count;
    for (const DRSettingEquipmentQuality* piece : box.won.Equips) Won().Equips.push_back(piece);
}
std::string BossLevelControl::RewardText() const {
    // With 300 gold, 5 gems and no other loot the text is "soft:300/hard:5"; with gold alone it is
    // "soft:300/".
    const std::string more = (DiamondNum > 0 ? fmt::format("/hard:{}", DiamondNum) : "") + LootReport(Won());
    return fmt::format("soft:{}{}", Purse().CoinNum, more.empty() ? "/" : more);
}
void BossLevelControl::Remember(double damage) {
    // The highest value stays, so a lower report can't reduce it.
    damage_ = std::max(damage_, damage);
    BossRecords::Remember({.damage = static_cast<std::int64_t>(damage_),
                           .bars = XuetiaoNum,
                           .secondsLeft = allTime,
                           .casts = Report().SkillCount,
                           .shots = Report().AttackCount,
                           .rewards = RewardText()});
}
void BossLevelControl::CountGiantAttack() const {
    BossRecords::CountGiantAttack();
}

// ---- its end

// Boxes that still lie there don't wait any longer.
void BossLevelControl::Gameover(EnumGameOverType how, bool pause) {
    if (!IsGameOver()) engine::FireNow(BossBoxFlyFastArgs{});
    ModeLevel::Gameover(how, pause);
}
void BossLevelControl::Settle(EnumGameOverType how) {
    Remember(damage_);
    if (XuetiaoNum == 0) return;
    // Only the difference is still owed: with 500 already counted and 560 with gear, 60 are paid
    // and CoinNum becomes 560.
    const int more = GoldWithGear() - Purse().CoinNum;
    Purse().CoinNum += more;
    // Copies of drops and bars, as this may run when the battle is gone.
    StoreNowOrLater([more, drops = drops_, upTo = XuetiaoNum, bars = bars_] {
        drops.PayRest(upTo, bars);  // that couldn't be stored in the fight
        BossRecords::Pay(more, 0);
    });
    if (how != EnumGameOverType::Success) return;
    // Time and loadout are read now, so the record shows the slime as it fought.
    StoreNowOrLater([boss = boss_, time = KillTime(), with = Owner().LoadoutOf(Team().MainTowerId())] {
        BossRecords::RecordKill(boss, time, with);
    });
}
EnumUIForm BossLevelControl::Result(EnumGameOverType how) const {
    if (how == EnumGameOverType::Success) return EnumUIForm::BossGameOverSuccess;
    return XuetiaoNum > 0 ? EnumUIForm::BossGameOverDefeat : EnumUIForm::BossGameOverFail;
}
float BossLevelControl::Farewell(EnumGameOverType how) const {
    if (how == EnumGameOverType::Success) return AfterKill;
    // If the slime still stands there is no fall to watch, and the result comes almost
    // immediately.
    return Towers().HaveActiveTower() ? AtOnce : AfterFall;
}

}  // namespace kelvrax
