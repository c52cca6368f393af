/*
 * Turns broken bars into rewards. In a fight, PayUpTo stores bar after bar, and PayNext draws one
 * certain box and the extras and gives them at once; Sweep instead draws for several attempts into
 * one merged list and gives it together with the tickets it takes. Both roll over the list from
 * Candidates, which adjusts copies of the table's rows. The bars need their Drops filled in by
 * SetBossDropBoxsData before any of this.
 */
#include "battle/results/BossDrops.h"

#include "battle/modes/BossLevelControl.h"
#include "battle/results/BossChallengeDropUtil.h"
#include "battle/results/BossRecords.h"
#include "battle/results/ResultReport.h"
#include "data/EnumMaterial.h"
#include "data/player/FixedRandom.h"
#include "data/player/GameInfo.h"
#include "data/player/analytics/BattleReports.h"
#include "data/player/boss/BossChallenge.h"
#include "data/player/equipment/Equips.h"
#include "data/player/materials/MaterialDropDailyLimitHelper.h"
#include "data/player/rewards/HourCoinController.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "engine/base/Log.h"
#include "framework/PlayerWork.h"

namespace kelvrax {
namespace {

constexpr int Certain = 10000, GiantStone = 5005, GiantStones = 800;  // so many of these ever drop
const AppMetricaDataDto Source{"get", "boss_window", "boss_challenge", "boss_challenge_drop", "material"};

bool IsHourCoin(int material) {  // those for 10 and for 2 hours are kept as they are
    using namespace EnumMaterial;
    return (material >= HourCoin12m && material <= HourCoin6m) && material != HourCoin10h;
}

}  // namespace

BossDrops::BossDrops(int bossId) : bossId_(bossId), luck_(MemberDataManager::GetLuckCount()) {}

// With paid_ at 1 and bar at 3, this pays the bars at index 1 and 2, each in a transaction of its
// own. A bar that can't be stored ends the loop without moving paid_, so the next call starts with
// that same bar, while those stored before it stay paid. The returned boxes are only those of this
// call.
std::vector<BossDrops::Box> BossDrops::PayUpTo(int bar, const std::vector<BossEnemyLevelData>& bars) {
    std::vector<Box> boxes;
    while (paid_ < bar) {
        Box paid;
        bool isStored = false;  // else it is tried again
        PlayerWork::GoOn([&] { isStored = DBComponent::DoSaveInTrans([&] { paid = PayNext(bars); }); });
        if (!isStored) break;
        ++paid_;
        boxes.push_back(std::move(paid));
    }
    return boxes;
}
// Works on a copy, so paid_ of this object stays where it was: a second call would pay the same
// bars again. No transaction is opened here, unlike in PayUpTo; the caller's must hold all the
// bars together.
void BossDrops::PayRest(int bar, const std::vector<BossEnemyLevelData>& bars) const {
    for (BossDrops rest = *this; rest.paid_ < bar; ++rest.paid_) rest.PayNext(bars);
}
// Expects paid_ to be a valid index into bars. Everything here writes to the player's data, from
// the wave record to coins, equipment and materials, so it has to run inside one transaction, or a
// failure halfway would leave a bar partly paid.
BossDrops::Box BossDrops::PayNext(const std::vector<BossEnemyLevelData>& bars) {
    const BossEnemyLevelData& broken = bars[paid_];
    const auto [certain, extra] = EnemyDataDropItem::SplitBossChallengeDropItem(broken.Drops);
    MemberDataManager::setBosschallengeMaxWaves(paid_ + 1);
    Box paid{.kind = broken.Stage.DropItems};
    FixedRandom chance = FixedRandom::Take("boss.btl");
    if (const std::optional<RewardsDto> box = Draw(certain, chance)) Give(*box, paid);
    // Give has only noted gold and gems in the box; this is where they reach the player. Amounts
    // of 0 are skipped there, so no check is needed here.
    BossRecords::Pay(paid.gold, paid.gems);
    if (extra.MaterialsList.empty()) return paid;
    FixedRandom more = FixedRandom::Take("boss.btl.exra", static_cast<int>(extra.MaterialsList.size()));
    if (auto drawn = DrawExtra(extra.MaterialsList, more); !drawn.empty()) Claim(std::move(drawn), paid);
    return paid;
}

// Takes the row by value because it rewrites it. The order of coins, materials and equipment
// matters: Draw walks the list from the front, so another order would turn the same roll into
// another reward.
std::vector<DropItem> BossDrops::Candidates(EnemyDataDropItem drops) const {
    BossChallengeDropUtil::UpdateSlimeStone(drops.MaterialsList, BossChallengeDropUtil::GetBossStoneId(bossId_));
    BossChallengeDropUtil::ShiftByLuck(drops.CoinList, luck_);
    if (GameInfo::Get().WorldGameEnemyMaterialRefinedStoneDropCount >= GiantStones)
        std::erase_if(drops.MaterialsList, [](const DropItem& item) { return item.Id == GiantStone; });
    std::vector<DropItem> all = std::move(drops.CoinList);
    for (const auto& more : {drops.MaterialsList, drops.EquipsList}) all.insert(all.end(), more.begin(), more.end());
    return all;
}
// One roll picks one item by using up the probabilities in turn. With entries of 3000, 5000 and
// 2000, a roll of 7999 leaves 4999 and then -1, which picks the second; 8000 leaves 0 after the
// second and picks the third. If the entries add up to less than the roll needs, nothing is drawn.
std::optional<RewardsDto> BossDrops::Draw(const EnemyDataDropItem& drops, FixedRandom& chance) const {
    int rest = chance.Next(0, Certain);
    for (const DropItem& item : Candidates(drops)) {
        // Luck may push a gold entry below zero. Counted as it is, it would add to the rest and
        // shift the chances of all entries behind it.
        rest -= std::max(item.Probability, 0);
        if (rest < 0) return RewardOf(item);
    }
    engine::Log::Warning("A bar of the boss {} drops nothing", bossId_);
    return {};
}
// Each material takes its draw, also one that may not come today: those behind it stay as they are.
std::vector<RewardsDto> BossDrops::DrawExtra(const std::vector<DropItem>& items, FixedRandom& chance) {
    std::vector<RewardsDto> drawn;
    for (const DropItem& item : items) {
        // Each item is rolled against its own base, so several may come or none. With 25 of 100,
        // the rolls 0 to 24 bring it.
        const bool comes = chance.Next(0, item.ProbabilityBase) < item.Probability;
        if (comes && MaterialDropDailyLimitHelper::ShouldShowRewardPreviewByAcquireLimit(std::to_string(item.Id)))
            drawn.push_back(RewardUtil::GetMaterialReward(item.Id, item.Count));
    }
    return drawn;
}
// Makes the reward for a drawn entry: an equipment quality becomes a concrete piece, and most hour
// coins become the gold they are worth. It isn't a mere lookup, since a giant stone raises the
// stored count that Candidates checks. Call it once for each item drawn, in the transaction that
// gives it.
RewardsDto BossDrops::RewardOf(const DropItem& item) {
    if (RewardUtil::GetEquipmentQualityEnum(item.Id)) {
        RewardsDto piece;
        piece.PropCode = std::to_string(RewardUtil::FindRandomEquipByMaterialId(item.Id).Id);
        piece.PropCategory = "Equip";
        piece.SetCount(1);
        RewardKind::Of(piece).Complete(piece);
        return piece;
    }
    if (IsHourCoin(item.Id))
        return RewardUtil::GetMaterialReward(EnumMaterial::gold,
                                             HourCoinController::getHourCoinCountByItemId(item.Id, item.Count));
    if (item.Id == GiantStone)
        GameInfo::Change([](GameInfoDto& game) { ++game.WorldGameEnemyMaterialRefinedStoneDropCount; });
    return RewardUtil::GetMaterialReward(item.Id, item.Count);
}

// Lists names and chances for display, with the same stones and luck as a real draw. What may not
// come today is removed before the shift by luck, so if no gems are left, gold keeps its full
// chance. An unknown box gives an empty list.
std::vector<BossChallengeBoxDetial> BossDrops::Odds(int bossId, int box) {
    const auto* drops =
        GetData<DataEnemyDropItem>().GetEnemyDataDropItem(BossChallengeDropUtil::GetRealDropItemId(box));
    if (!drops) return {};
    EnemyDataDropItem all = *drops;
    const auto barred = [](const DropItem& item) {
        return !MaterialDropDailyLimitHelper::ShouldShowRewardPreviewByAcquireLimit(std::to_string(item.Id));
    };
    std::erase_if(all.CoinList, barred);
    std::erase_if(all.MaterialsList, barred);
    BossChallengeDropUtil::UpdateSlimeStone(all.MaterialsList, BossChallengeDropUtil::GetBossStoneId(bossId));
    BossChallengeDropUtil::ShiftByLuck(all.CoinList, MemberDataManager::GetLuckCount());
    std::vector<BossChallengeBoxDetial> odds;
    for (const auto& list : {all.CoinList, all.MaterialsList, all.EquipsList})
        for (const DropItem& item : list) {
            const MaterialsData* material = GetData<DataMaterials>().GetMaterial(item.Id);
            if (!material || item.ProbabilityBase <= 0) continue;
            std::string chance = fmt::format(
                "{:.1f}", 100.f * static_cast<float>(item.Probability) / static_cast<float>(item.ProbabilityBase));
            // 1250 of 10000 is shown as 12.5%, and 500 of 10000 as 5% rather than 5.0%.
            if (chance.ends_with(".0")) chance.resize(chance.size() - 2);
            odds.push_back({material->Name, chance + "%"});
        }
    return odds;
}

// Equipment is stored right here and materials go through Claim, but gold and gems are only
// written into the box for PayNext to pay.
void BossDrops::Give(const RewardsDto& box, Box& paid) {
    paid.reward = box;
    if (box.PropCategory == "Equip") {
        const auto* piece = GetData<DataSettingEquipmentQuality>().FindDtoById(box.Id());
        MemberDataManager::SetOneMemberOwnEquips(MemberDataManager::NewEquip(piece->EquipmentId, piece->Id), Source);
        paid.won.Equips.push_back(piece);
    } else if (box.Id() == EnumMaterial::gem) {
        paid.gems = static_cast<int>(box.GetCount());
    } else if (box.Id() == EnumMaterial::gold) {
        paid.gold = static_cast<int>(box.GetCount());
    } else {
        const auto given = Claim({box}, paid);
        // The daily limit may have removed the material altogether. The box then gets a reward
        // without an id, which stands for an empty one.
        paid.reward = given.empty() ? RewardsDto() : given.front();
    }
}

// The limit edits the list in place, so what remains may be less than what was drawn. The return
// value is what was really given, which Give shows as the content of the box.
std::vector<RewardsDto> BossDrops::Claim(std::vector<RewardsDto> materials, Box& paid) {
    uniqCode_ = RewardUtil::GetUniqCode("boss.challenge.claim.c");
    MaterialDropDailyLimitHelper::ApplyDailyMaterialLimitsToRewards(materials, MaterialDailyLimitSource::BossChallenge);
    if (materials.empty()) return {};
    // Has to come before the return, which moves the list away.
    for (const RewardsDto& reward : materials) paid.won.Materials[reward.Id()] += reward.Num;  // a rune may be any
    return RewardUtil::ReviceReward(std::move(materials), Source, uniqCode_);
}

// ---- without a fight

// The bars of all these giants at once: one list, given together with the attempts that it takes.
std::vector<RewardsDto> BossDrops::Sweep(int bossId, int times) {
    auto bars = GetData<BossDataEnemyLevel>().GetDicBossEnemyLevelData(bossId);
    // Nothing has been taken at this point, so an unknown boss, a count below 1 or too few tickets
    // cost the player nothing.
    if (bars.empty() || times < 1 || MemberDataManager::getBosschallengeTicketsAll() < times) return {};
    BossChallengeDropUtil::SetBossDropBoxsData(bars);
    const BossDrops drops(bossId);
    std::vector<RewardsDto> given;
    DBComponent::Transaction([&] {
        MemberDataManager::ReduceBosschallengeTicketsBySweep(times);
        std::vector<RewardsDto> all = drops.Draw(bars, times);
        MaterialDropDailyLimitHelper::ApplyDailyMaterialLimitsToRewards(all, MaterialDailyLimitSource::BossChallenge);
        // Gold and gems are in this list too and are given with the rest, not through
        // BossRecords::Pay as in a fight.
        given = RewardUtil::ReviceReward(std::move(all), Source, RewardUtil::GetUniqCode("boss.challenge.claim.c"));
    });
    return given;
}
// Takes one roll for each bar and attempt in advance: 5 bars and 3 attempts make 15. The extras
// have rolls of their own, one for each item and attempt of a bar. Rewards with the same code and
// category are merged into one entry, so the daily limit sees the total.
std::vector<RewardsDto> BossDrops::Draw(const std::vector<BossEnemyLevelData>& bars, int times) const {
    FixedRandom chance = FixedRandom::Take(fmt::format("boss.sd.{}", bossId_), static_cast<int>(bars.size()) * times);
    std::vector<RewardsDto> all;
    const auto add = [&all](RewardsDto drawn) {
        const auto known = std::ranges::find_if(all, [&](const RewardsDto& one) {
            return one.PropCode == drawn.PropCode && one.PropCategory == drawn.PropCategory;
        });
        known == all.end() ? all.push_back(std::move(drawn)) : known->SetCount(known->GetCount() + drawn.GetCount());
    };
    for (const BossEnemyLevelData& bar : bars) {
        const auto [certain, extra] = EnemyDataDropItem::SplitBossChallengeDropItem(bar.Drops);
        const int extras = static_cast<int>(extra.MaterialsList.size()) * times;
        std::optional<FixedRandom> more;
        if (extras > 0) more = FixedRandom::Take("boss.btl.exra", extras);
        for (int i = 0; i < times; ++i) {
            if (auto box = Draw(certain, chance)) add(std::move(*box));
            if (!more) continue;
            for (RewardsDto& reward : DrawExtra(extra.MaterialsList, *more)) add(std::move(reward));
        }
    }
    return all;
}

}  // namespace kelvrax
