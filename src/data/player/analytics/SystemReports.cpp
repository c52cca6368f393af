/*
 * Describes upgrades, draws, crafting, finished worlds and changes of goods to the statistics.
 * Callers first turn a price into parameters with Paid and hand these to the report that belongs
 * to it. Prizes pass through PrizeOf, which gathers name, quality and part from the tables of
 * their category. Reports that need many lookups ask Statistics::Hears first, so nothing is looked
 * up when nobody listens.
 */
#include "data/player/analytics/SystemReports.h"

#include <set>

#include "data/player/Worlds.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/equipment/RuneIdConvertDto.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "data/tables/equipment/DataSettingInscriptionLoader.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "engine/app/Events.h"

namespace kelvrax::SystemReports {
namespace {

bool IsCurrency(int material) {
    using namespace EnumMaterial;
    return material == gem || material == DailyGem || material == gold || material == silver;
}

std::string Numbered(const std::string& category, int id) {
    return fmt::format("{}_{}", ReportText::Name(category), id);
}

// Gems, gold and silver get fixed names before any lookup, so the short words of getPropNameStr,
// such as "hard" and "soft", don't show up here. Whatever remains without a name is reported by
// category and id: equipment 101 without a row becomes "equip_101".
std::string ItemOf(int id, const std::string& category) {
    using namespace EnumMaterial;
    std::string name;
    if (category == "Material") {
        if (id == gem || id == DailyGem) return "i_gem";
        // Gems have returned above, so what is left of the currencies is gold or silver.
        if (IsCurrency(id)) return id == gold ? "i_gold" : "i_silver";
        name = AppMetricaDataManager::getPropNameStr(id);
    } else if (category == "Equip") {
        name = AppMetricaDataManager::getEquipNameStr(id);
    }
    return name.empty() ? Numbered(category, id) : ReportText::Name(name);
}

// The first match decides, so the order of the tests matters: a source "task_level" is a quest,
// although it also contains "level". The search is by part of the text and minds upper and lower
// case. When nothing fits, the action itself is reported as the type.
std::string SourceType(const AppMetricaDataDto& from) {
    const auto has = [](const std::string& text, std::initializer_list<std::string_view> words) {
        return std::ranges::any_of(words, [&](auto word) { return text.find(word) != std::string::npos; });
    };
    if (has(from.Source, {"stage", "world", "chapter"})) return "stage_clear";
    if (has(from.Source, {"quest", "task"})) return "quest";
    if (has(from.Action, {"use"}) || has(from.Source, {"upgrade", "level"})) return "upgrade";
    return has(from.Source, {"shop", "buy", "purchase"}) ? "buy" : ReportText::Name(from.Action);
}

std::string RelicQuality(const RewardsDto& reward) {
    const auto& relics = GetData<DataRelicLoader>();
    // A reward of the category "Relic" carries the relic's own id. For other categories the id is
    // taken as that of a material belonging to a relic.
    const auto* relic = reward.PropCategory == "Relic" ? relics.GetRelicBaseConfigById(reward.Id())
                                                       : relics.GetRelicBaseConfigByMaterialId(reward.Id());
    return relic ? std::string(rec::NameOf(static_cast<RelicQualityEnum>(relic->Quality))) : "";
}

std::string ArtifactQuality(const RewardsDto& reward) {
    const ArtifactQualityEnum quality = ArtifactDataManager::FindQualityByRewardDto(reward);
    return quality == ArtifactQualityEnum::OTHER ? "" : std::string(rec::NameOf(quality));
}

// Picks the table by the reward's category and returns an empty text when no row is found, which
// PrizeOf turns into "common". Spelling is left as the tables and enums have it, because PrizeOf
// puts it in lower case.
std::string QualityOf(const RewardsDto& reward) {
    const auto rarity = [](const TowerData* slime) { return slime ? slime->RarityLevel : ""; };
    const std::string& kind = reward.PropCategory;
    if (kind == "Slime") return rarity(GetData<DataTower>().GetTowerData(reward.Id()));
    if (kind == "SlimeFragment") return rarity(GetData<DataTower>().GetTowerDataByMaterialId(reward.Id()));
    if (kind == "Equip") {
        const auto* piece = GetData<DataSettingEquipmentQuality>().FindDtoById(reward.Id());
        return piece ? piece->EquipmentQuality : "";
    }
    if (kind == "Inscription") {
        // An inscription's id holds both the rune and the part, and the row is found only by the
        // two together.
        const auto [rune, part] = RuneIdConvertDto::Of(reward.Id());
        const auto* row = GetData<DataSettingInscriptionLoader>().GetById(rune, static_cast<EquipPartEnum>(part));
        return row ? std::string(rec::NameOf(row->Quality)) : "";
    }
    // Other categories don't say whether they belong to an artifact or a relic, so the artifact is
    // tried first and the relic only when that gives nothing.
    const std::string artifact = ArtifactQuality(reward);
    return artifact.empty() ? RelicQuality(reward) : artifact;
}

std::string PartOf(const RewardsDto& reward) {
    if (reward.PropCategory == "Equip")
        return AppMetricaDataManager::GetEquipmentActionEquipType(reward.Id() / 100 % 100);
    if (reward.PropCategory != "Inscription") return "";
    return AppMetricaDataManager::GetEquipmentActionEquipType(RuneIdConvertDto::Of(reward.Id()).PartId);
}

// What a report can say of a price: one item and one currency. Left untouched, it describes
// something free, with empty names and counts of 0.
struct Slots {
    Price item, currency;
    std::string itemName;

    Parameters Written() const {
        return {{"cost_item_id", itemName},
                {"cost_item_count", item.count},
                {"cost_currency_id", currency.count ? ItemOf(currency.material, "Material") : ""},
                {"cost_currency_count", currency.count}};
    }
};

Parameters About(const Target& target) {
    return {{"target_type", target.type}, {"target_id", target.id}, {"target_sub_type", ""}};
}

}  // namespace

// Sorts each price into the currency or the item slot. Zero prices are skipped so that they can't
// displace a real one. There is one slot of each kind, so of two prices of the same kind the later
// one is reported.
Parameters Paid(const std::vector<Price>& prices) {
    Slots slots;
    for (const Price& price : prices) {
        if (price.count == 0) continue;
        (IsCurrency(price.material) ? slots.currency : slots.item) = price;
        if (!IsCurrency(price.material)) slots.itemName = ItemOf(price.material, "Material");
    }
    return slots.Written();
}

// For payments known by a word instead of a material. "free" gives empty slots whatever the
// numbers are, and "diamond" or "hard" counts as gems and leaves the coins out. Any other word is
// itself the item's name, with the coins as gold beside it.
Parameters Paid(const std::string& means, std::int64_t count, std::int64_t coins) {
    if (means == "free") return Slots().Written();
    if (means == "diamond" || means == "hard") return Paid({{EnumMaterial::gem, count}});
    // The material 0 is only a filler, since Written takes the item's name from itemName.
    return Slots{.item = {0, count}, .currency = {EnumMaterial::gold, coins}, .itemName = means}.Written();
}

void Upgrade(const Target& target, int before, int now, const Parameters& paid) {
    Statistics::Track("system_upgrade", About(target) + Parameters{{"old_level", before}, {"new_level", now}} + paid);
}

void StarUp(const Target& target, int star, const Parameters& paid) {
    // Takes the star just reached and assumes a single step: 4 is reported as going from 3 to 4.
    Statistics::Track("system_star_up", About(target) + Parameters{{"old_star", star - 1}, {"new_star", star}} + paid);
}

void Breakthrough(const Target& target, int capBefore, int cap, const Parameters& paid) {
    Statistics::Track("system_breakthrough",
                      About(target) + Parameters{{"old_level_limit", capBefore}, {"new_level_limit", cap}} + paid);
}

void PowerUp(const char* reason) {
    // The event is fired only while the statistics listen, so game logic must not rely on
    // receiving it.
    if (Statistics::Hears()) Fire(StrengthenedEventArgs{reason});
}

Prize PrizeOf(const RewardsDto& reward) {
    const std::string quality = ReportText::Lower(QualityOf(reward));
    return {.item = ItemOf(reward.Id(), reward.PropCategory),
            .quality = quality.empty() ? "common" : quality,
            .part = PartOf(reward),
            .count = reward.GetCount()};
}

// Sends one "gacha_draw" for the whole draw and then a "gacha_reward" for each prize. The cost is
// only in the first, so adding up costs over draws doesn't count it once per prize.
void Draw(const std::string& pool, int times, const Parameters& paid, const std::vector<Prize>& prizes,
          bool isGuaranteed) {
    Statistics::Track("gacha_draw",
                      Parameters{{"gacha_times", times}, {"gacha_type", pool}, {"is_guaranteed", isGuaranteed}} + paid);
    for (const Prize& prize : prizes)
        Statistics::Track("gacha_reward", {{"gacha_type", pool},
                                           {"reward_item_id", prize.item},
                                           {"reward_item_quality", prize.quality},
                                           {"reward_item_cnt", prize.count}});
}

void Draw(const std::string& pool, int times, const Parameters& paid, const std::vector<RewardsDto>& prizes) {
    // Asked before the prizes are described, because PrizeOf searches several tables for each of
    // them.
    if (!Statistics::Hears()) return;
    std::vector<Prize> described;
    std::ranges::transform(prizes, std::back_inserter(described), PrizeOf);
    Draw(pool, times, paid, described);
}

void Compose(int equipmentQualityId, const std::vector<int>& used) {
    if (!Statistics::Hears()) return;
    const Prize made = PrizeOf({.PropCode = std::to_string(equipmentQualityId), .PropCategory = "Equip"});
    Parameters about{
        {"compose_equip_id", made.item}, {"compose_equip_type", made.part}, {"compose_equip_quality", made.quality}};
    // At least two slots are written, so the keys are there even when fewer pieces were used: with
    // one piece, "cost_material_2_id" is empty and its count 0. A third piece adds a third slot.
    // Equal pieces are not merged; each takes its own slot with a count of 1.
    for (std::size_t i = 0; i < std::max<std::size_t>(used.size(), 2); ++i) {
        const std::string slot = fmt::format("cost_material_{}_", i + 1);
        const bool isUsed = i < used.size();
        about.emplace_back(slot + "id", isUsed ? ItemOf(used[i], "Equip") : "");
        about.emplace_back(slot + "count", isUsed ? 1 : 0);
    }
    Statistics::Track("equip_compose", about + Parameters{{"cost_currency_id", ""}, {"cost_currency_count", 0}});
}

void CompleteSection(int worldId) {
    const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(worldId);
    // A world without a row has no name or mode to report, so nothing is sent.
    if (!world) return;
    Statistics::Track("$CompleteSection", {{"$main_section_no", worldId},
                                           {"$section_id", worldId},
                                           {"$section_name", ReportText::Name(world->WorldName)},
                                           {"$section_sum", MemberDataManager::GetPassWorldCount()},
                                           {"$section_type", ReportText::Name(world->Row.GameMode)},
                                           {"$section_value", 0}});
}

// Sorts the goods into "currency", "material" or "item", where everything outside the category
// "Material" is an item, and passes the described change on to the overload that sends it.
void Goods(int id, const std::string& category, std::int64_t change, const AppMetricaDataDto& from) {
    if (!Statistics::Hears()) return;
    const bool isMaterial = category == "Material";
    Goods(isMaterial && IsCurrency(id) ? "currency"
          : isMaterial                 ? "material"
                                       : "item",
          ItemOf(id, category), change, SourceType(from), ReportText::Name(from.Source));
}

void Goods(const std::string& type, const std::string& item, std::int64_t change, const std::string& sourceType,
           const std::string& sourceId) {
    // The sign chooses the event and the count is sent without it: -5 becomes "item_cost" with 5.
    // A change of 0 also goes out as "item_cost".
    Statistics::Track(change > 0 ? "item_get" : "item_cost", {{"item_id", item},
                                                              {"item_type", type},
                                                              {"count", std::abs(change)},
                                                              {"source_type", sourceType},
                                                              {"source_id", sourceId}});
}

}  // namespace kelvrax::SystemReports
