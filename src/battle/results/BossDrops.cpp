#include "battle/results/BossDrops.h"

#include "battle/modes/BossLevelControl.h"
#include "battle/results/BossChallengeDropUtil.h"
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

namespace kelvrax {
namespace {

constexpr int Certain = 10000, GiantStone = 5005, GiantStones = 800;  // so many of these ever drop
const AppMetricaDataDto Source{"get", "boss_window", "boss_challenge", "boss_challenge_drop", "material"};

bool IsHourCoin(int material) {  // those for 10 and for 2 hours are kept as they are
    using namespace EnumMaterial;
    return (material >= HourCoin12m && material <= HourCoin6m) && material != HourCoin10h;
}

}  // namespace

BossDrops::BossDrops(LevelControl& level, int bossId)
    : level_(level), bossId_(bossId), luck_(MemberDataManager::GetLuckCount()) {}

std::vector<BossDrops::Box> BossDrops::PayUpTo(int bar, const std::vector<BossEnemyLevelData>& bars) {
    std::vector<Box> boxes;
    while (paid_ < bar) {
        const BossEnemyLevelData& broken = bars[paid_];
        Paid paid;
        if (!DBComponent::DoSaveInTrans([&] { paid = Pay(broken.Drops); })) break;
        ++paid_;
        Count(paid);
        boxes.push_back({broken.Stage.DropItems, std::move(paid.shown)});
    }
    if (boxes.empty()) return boxes;
    MemberDataManager::setBosschallengeMaxWaves(paid_);
    return boxes;
}
void BossDrops::Count(const Paid& paid) {
    level_.Purse().CoinChangeCallback(paid.gold);
    for (const auto& [material, count] : paid.won.Materials) level_.Won().Materials[material] += count;
    for (const DRSettingEquipmentQuality* piece : paid.won.Equips) level_.Won().Equips.push_back(piece);
    auto* challenge = dynamic_cast<BossLevelControl*>(&level_);
    if (!challenge) return;  // it is only tried out
    const int gems = challenge->DiamondNum += paid.gems;
    GigasBattle::Change([&](GigasBattleDto& battle) {
        battle.Rewards = fmt::format("soft:{}{}{}", level_.Purse().CoinNum,
                                     gems > 0 ? fmt::format("/hard:{}", gems) : "", LootReport(level_.Won()));
    });
}

BossDrops::Paid BossDrops::Pay(const EnemyDataDropItem* drops) {
    auto [certain, extra] = EnemyDataDropItem::SplitBossChallengeDropItem(drops);
    Paid paid;
    const std::vector<DropItem> candidates = Candidates(std::move(certain));
    if (const DropItem* item = Draw(candidates))
        Give(*item, paid);
    else
        engine::Log::Warning("A bar of the boss {} drops nothing", bossId_);
    GiveExtra(extra.MaterialsList, paid);
    return paid;
}

std::vector<DropItem> BossDrops::Candidates(EnemyDataDropItem drops) const {
    BossChallengeDropUtil::UpdateSlimeStone(drops.MaterialsList, BossChallengeDropUtil::GetBossStoneId(bossId_));
    BossChallengeDropUtil::ShiftByLuck(drops.CoinList, luck_);
    if (GameInfo::Get().WorldGameEnemyMaterialRefinedStoneDropCount >= GiantStones)
        std::erase_if(drops.MaterialsList, [](const DropItem& item) { return item.Id == GiantStone; });
    std::vector<DropItem> all = std::move(drops.CoinList);
    for (const auto& more : {drops.MaterialsList, drops.EquipsList}) all.insert(all.end(), more.begin(), more.end());
    return all;
}
const DropItem* BossDrops::Draw(const std::vector<DropItem>& items) const {
    int rest = FixedRandom::Take("boss.btl").Next(0, Certain);
    for (const DropItem& item : items) {
        rest -= std::max(item.Probability, 0);
        if (rest < 0) return &item;
    }
    return nullptr;
}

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
            if (chance.ends_with(".0")) chance.resize(chance.size() - 2);
            odds.push_back({material->Name, chance + "%"});
        }
    return odds;
}

void BossDrops::Give(const DropItem& item, Paid& paid) {
    if (RewardUtil::GetEquipmentQualityEnum(item.Id)) return GiveEquip(item.Id, paid);
    if (item.Id == EnumMaterial::gem) {
        paid.gems = item.Count;
        paid.shown = RewardUtil::GetMaterialReward(EnumMaterial::gem, item.Count);
    } else if (IsHourCoin(item.Id)) {
        paid.gold = static_cast<int>(HourCoinController::getHourCoinCountByItemId(item.Id, item.Count));
        paid.shown = RewardUtil::GetMaterialReward(EnumMaterial::gold, paid.gold);
    } else {
        const auto given = Claim({RewardUtil::GetMaterialReward(item.Id, item.Count)}, paid);
        if (given.empty()) return;
        paid.shown = given.front();
        if (item.Id == GiantStone)
            GameInfo::Change([](GameInfoDto& game) { ++game.WorldGameEnemyMaterialRefinedStoneDropCount; });
    }
}
void BossDrops::GiveEquip(int randomEquip, Paid& paid) {
    const DRSettingEquipmentQuality& piece = RewardUtil::FindRandomEquipByMaterialId(randomEquip);
    MemberDataManager::SetOneMemberOwnEquips(MemberDataManager::NewEquip(piece.EquipmentId, piece.Id), Source);
    paid.won.Equips.push_back(&piece);
    paid.shown.PropCode = std::to_string(piece.Id);
    paid.shown.PropCategory = "Equip";
    paid.shown.SetCount(1);
    RewardKind::Of(paid.shown).Complete(paid.shown);
}

// Each material takes its draw, also one that may not come today: those behind it stay as they are.
void BossDrops::GiveExtra(const std::vector<DropItem>& items, Paid& paid) {
    if (items.empty()) return;
    FixedRandom chance = FixedRandom::Take("boss.btl.exra", static_cast<int>(items.size()));
    std::vector<RewardsDto> drawn;
    for (const DropItem& item : items) {
        const bool comes = chance.Next(0, item.ProbabilityBase) < item.Probability;
        if (comes && MaterialDropDailyLimitHelper::ShouldShowRewardPreviewByAcquireLimit(std::to_string(item.Id)))
            drawn.push_back(RewardUtil::GetMaterialReward(item.Id, item.Count));
    }
    if (!drawn.empty()) Claim(std::move(drawn), paid);
}

std::vector<RewardsDto> BossDrops::Claim(std::vector<RewardsDto> materials, Paid& paid) {
    uniqCode_ = RewardUtil::GetUniqCode("boss.challenge.claim.c");
    MaterialDropDailyLimitHelper::ApplyDailyMaterialLimitsToRewards(materials, MaterialDailyLimitSource::BossChallenge);
    if (materials.empty()) return {};
    std::vector<RewardsDto> given = RewardUtil::ReviceReward(std::move(materials), Source, uniqCode_);
    for (const RewardsDto& reward : given) paid.won.Materials[reward.Id()] += reward.Num;
    return given;
}

}  // namespace kelvrax
