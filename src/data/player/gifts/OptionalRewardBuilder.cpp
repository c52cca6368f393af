/*
 * Turns a material that stands for goods of the player's choice into the list of those goods, and
 * a bag with such materials into what is handed over. OptionsOf picks the list by the material's
 * id; an empty one means that it is no choice. ChoicesOf lines up the choices of a bag, Settle
 * pairs them by position with what was chosen, and GoodsOf joins the result with the bag's fixed
 * rewards. Picks therefore have to come in the order of ChoicesOf.
 */
#include "data/player/gifts/OptionalRewardBuilder.h"

#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/equipment/RuneIdConvertDto.h"
#include "data/player/equipment/UnlockedEquips.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingInscriptionLoader.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/relics/DataRelicLoader.h"

namespace kelvrax {
namespace {

using Options = std::vector<RewardsDto>;

RewardsDto One(int id, std::string_view category) {
    return RewardUtil::Read(fmt::format("{}&1&{}", id, category)).front();
}

// id goes through std::invoke, so a pointer to a member does as well as a lambda. Rows hold
// pointers, none of them null.
template <class Rows, class Id>
Options Each(const Rows& rows, std::string_view category, Id id) {
    Options options;
    for (const auto* row : rows) options.push_back(One(std::invoke(id, *row), category));
    return options;
}

struct EquipOption {
    EquipmentQualityEnum quality;
    EquipSuperEnum superLevel;
    int series = 0;  // 0: any
};

const EquipOption* EquipOptionOf(int material) {
    using enum EquipmentQualityEnum;
    using enum EquipSuperEnum;
    // Built once and never changed, so the pointers handed out stay valid. 5016 gives MYTH pieces
    // of level SS from series 115; 5011 names no series and takes all.
    static const std::map<int, EquipOption> all = {
        {5011, {MYTH, S}},         {5016, {MYTH, SS, 115}},   {5017, {EPIC, S}},       {5018, {EPIC, SS, 115}},
        {5019, {LEGEND, S}},       {5020, {LEGEND, SS, 115}}, {5022, {MYTH, SS, 116}}, {5023, {EPIC, SS, 116}},
        {5024, {LEGEND, SS, 116}}, {5026, {EPIC, S, 114}},    {5030, {EPIC, SS, 116}}, {5031, {LEGEND, S, 110}},
        {5032, {LEGEND, S, 107}},  {5033, {LEGEND, S, 114}},  {70004, {EPIC, SS}}};
    const auto found = all.find(material);
    return found == all.end() ? nullptr : &found->second;
}

// Of the rarest kind also pieces that the player has never had.
Options Equipment(const EquipOption& option) {
    const DataSettingEquipmentQuality::Filter filter{option.quality, option.superLevel, EquipPartEnum::None,
                                                     option.series};
    auto rows = option.superLevel == EquipSuperEnum::SS ? GetData<DataSettingEquipmentQuality>().FindEquips(filter)
                                                        : UnlockedEquips::FindEquips(filter);
    // Settle falls back on a place in the list, so the order has to be the same whenever it is
    // built.
    std::ranges::sort(rows, {}, &DRSettingEquipmentQuality::Id);
    return Each(rows, "Equip", &DRSettingEquipmentQuality::Id);
}

Options Relics(RelicQualityEnum quality) {
    auto rows = GetData<DataRelicLoader>().ListCanRandomByQuality(static_cast<int>(quality));
    std::ranges::sort(rows, {}, &DRRelicBaseConfig::Sequence);
    return Each(rows, "Relic", &DRRelicBaseConfig::RelicId);
}

Options Runes(InscriptionQualityEnum quality) {
    return Each(GetData<DataSettingInscriptionLoader>().ListByQuality(quality), "Inscription",
                [](const SettingInscriptionDto& rune) {
                    // Inscription and part together make the code that serves as the reward's id.
                    return RuneIdConvertDto{rune.InscriptionId, static_cast<int>(rune.EquipPart)}.Code();
                });
}

Options Shards() {
    Options options;
    for (const int slime : OptionalRewardBuilder::GetStarUpPackSlimeIds(true))
        options.push_back(RewardUtil::GetMaterialReward(GetData<DataTower>().GetTowerData(slime)->ShardMaterialId, 1));
    return options;
}

Options Slimes() {
    Options options;
    for (const int slime : OptionalRewardBuilder::GetStarUpPackSlimeIds(true)) options.push_back(One(slime, "Slime"));
    return options;
}

Options OptionsOf(int material) {
    // Looked up first, so a case for one of these ids in the switch below would never be reached.
    if (const EquipOption* equipment = EquipOptionOf(material)) return Equipment(*equipment);
    switch (material) {
        case 5010:
            return Runes(InscriptionQualityEnum::Myth);
        case 5014:
            return Runes(InscriptionQualityEnum::Legend);
        case 5015:
            return Each(GetData<DataArtifactLoader>().ListSettingByQuality(static_cast<int>(ArtifactQualityEnum::MYTH)),
                        "Artifact", &DRSettingArtifact::ArtifactId);
        case 5025:
            return Slimes();
        case 5027:
            return Relics(RelicQualityEnum::EPIC);
        case 5028:
            return Relics(RelicQualityEnum::LEGEND);
        case 5029:
            return Relics(RelicQualityEnum::MYTH);
        case EnumMaterial::ChooseSlimeSSFragment:
            return Shards();
        default: {
            const MaterialsData* row = GetData<DataMaterials>().GetMaterial(material);
            // Here the goods stand in Child as a reward text. An unknown id or another Type gives
            // an empty list.
            return row && row->Type == "Optional" ? RewardUtil::Read(row->Child) : Options();
        }
    }
}

constexpr int AnyMaterial = 5012, TwoMaterials = 5021;

void AddChoice(std::vector<OptionalReward>& choices, const RewardsDto& reward, const Options& own = {}) {
    // The bag's own list goes before the usual one, but for these two ids alone. Its counts stay
    // as they are, whereas BuildOptionalChooseList multiplies by the reward's count.
    const bool isOwn = !own.empty() && (reward.Id() == AnyMaterial || reward.Id() == TwoMaterials);
    OptionalReward choice{reward,
                          isOwn ? own : OptionalRewardBuilder::BuildOptionalChooseList(reward.Id(), reward.GetCount())};
    // An ordinary material takes no place in the order.
    if (choice.Options.empty()) return;
    // Two equal entries make two picks. The copy has to come before the move below empties choice.
    if (reward.Id() == TwoMaterials) choices.push_back(choice);
    choices.push_back(std::move(choice));
}

}  // namespace

std::vector<RewardsDto> OptionalRewardBuilder::BuildOptionalChooseList(int materialId, std::int64_t rewardNum) {
    Options options = OptionsOf(materialId);
    // A rewardNum below 1 is taken as 1: an option of 10 becomes 30 for 3 and stays 10 for 0.
    for (RewardsDto& option : options) option.SetCount(option.GetCount() * std::max<std::int64_t>(rewardNum, 1));
    return options;
}

// Of the highest rarity.
std::vector<int> OptionalRewardBuilder::GetStarUpPackSlimeIds(bool slimeShardServer) {
    const std::vector<int> excluded = RewardUtil::GetExcludeShardSlimeIds();
    std::vector<int> slimes;
    for (const TowerDataDto* slime : MemberDataManager::GetAllTowerInfo()) {
        const TowerData* tower = GetData<DataTower>().GetTowerData(slime->TowerId);
        const bool fits = tower && slime->Unlock && tower->RarityLevel == "SS" &&
                          std::ranges::find(excluded, slime->TowerId) == excluded.end();
        if (fits) slimes.push_back(slime->TowerId);
    }
    if (!slimeShardServer) return slimes;
    // These come by material id and are led back to their slime. Neither rarity, unlocking nor the
    // excluded list is asked here; a slime already listed isn't added again.
    for (const int shard : GameInfo::Get().SlimeShardIds) {
        const TowerData* tower = GetData<DataTower>().GetTowerDataByMaterialId(shard);
        if (tower && std::ranges::find(slimes, tower->Id) == slimes.end()) slimes.push_back(tower->Id);
    }
    return slimes;
}

std::vector<OptionalReward> OptionalRewardBuilder::ChoicesOf(const GiftBagVo& bag) {
    std::vector<OptionalReward> choices;
    for (const RewardsDto& reward : bag.Rewards)
        if (reward.PropCategory == "Material") AddChoice(choices, reward);
    std::string ids = bag.Optional;
    std::ranges::replace(ids, '#', ' ');
    std::istringstream list(ids);
    // Reading stops at the first piece that is no number: 5010#5014 gives two ids, 5010#x#5014
    // just the first.
    for (int id; list >> id;) AddChoice(choices, RewardUtil::GetMaterialReward(id, 1), bag.SelectableRewards);
    // Without ids the bag gets SelectableCount equal choices from its own list. Their Reward stays
    // empty, as no material stands for them.
    for (int i = 0; bag.Optional.empty() && i < bag.SelectableCount; ++i)
        choices.push_back({{}, bag.SelectableRewards});
    return choices;
}

std::vector<RewardsDto> OptionalRewardBuilder::Settle(const GiftBagVo& bag, const std::vector<RewardsDto>& chosen) {
    std::vector<RewardsDto> settled;
    const std::vector<OptionalReward> choices = ChoicesOf(bag);
    for (std::size_t i = 0; i < choices.size(); ++i) {
        const Options& options = choices[i].Options;
        // Code and category decide, and the option itself is taken, so the count is the bag's and
        // not the one passed in.
        const auto wanted = std::ranges::find_if(options, [&](const RewardsDto& option) {
            return i < chosen.size() && option.PropCode == chosen[i].PropCode &&
                   option.PropCategory == chosen[i].PropCategory;
        });
        // Without a match the place of the choice decides: the fifth one (i = 4) with three
        // options gets options[1]. A choice without options gives nothing but still uses up its
        // place in chosen.
        if (!options.empty()) settled.push_back(wanted == options.end() ? options[i % options.size()] : *wanted);
    }
    return settled;
}

bool OptionalRewardBuilder::IsChoice(const RewardsDto& reward) {
    return reward.PropCategory == "Material" && !OptionsOf(reward.Id()).empty();
}

std::vector<RewardsDto> OptionalRewardBuilder::GoodsOf(const GiftBagVo& bag, const std::vector<RewardsDto>& chosen) {
    std::vector<RewardsDto> goods = bag.Rewards;
    // IsChoice asks the same OptionsOf as ChoicesOf does for these rewards, so what is removed
    // here is what Settle replaces.
    std::erase_if(goods, IsChoice);
    std::ranges::move(Settle(bag, chosen), std::back_inserter(goods));
    return goods;
}

}  // namespace kelvrax
