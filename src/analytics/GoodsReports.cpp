// What the statistics hear of everything that players gain and spend. Features report none of it: they say with each
// change where it comes from.
#include <set>

#include "data/player/MemberInfo.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/ReportOn.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/equipment/Equips.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/store/DataSlimeTownStore.h"
#include "modes/league/LeagueReports.h"

namespace kelvrax {
namespace {

std::string CategoryOf(int material, const AppMetricaDataDto& metrica) {
    using namespace EnumMaterial;
    if (material >= StoneFire && material <= RandomStone) return "stone";
    if (material == SilverKey || material == GoldKey) return "key";
    if (material == SlimeSkinShard) return "slime_skin";
    if (material == MiniGameTicket) return "island_coin";
    return metrica.Type.empty() ? "material" : metrica.Type;
}

bool IsOfTown(int material) {
    using namespace EnumMaterial;
    static const std::set<int> currencies = {HeartofCrystal, WaterOfSacrifice, EmeraldWaterEssence, TearOfTheGoddess,
                                             MagicCrystal,   AdToken,          ElementalShard};
    return currencies.contains(material) ||
           std::ranges::any_of(GetData<DataSlimeTownStore>().OfStore("CrystalStore"),
                               [=](const DRSlimeTownStore* row) { return row->MaterialId == material; });
}

// Lists of goods have marks in them.
bool IsName(const std::string& itemId) {
    return itemId.find_first_not_of(" \t\n") != std::string::npos && itemId.find_first_of(":/") == std::string::npos;
}
std::string ItemOf(int material, const AppMetricaDataDto& metrica) {
    if (IsName(metrica.ItemId)) return ReportText::Name(metrica.ItemId);
    const std::string name = AppMetricaDataManager::getPropNameStr(material);
    return IsName(name) ? ReportText::Name(name) : fmt::format("material_{}", material);
}

// Coins of events go by what they were paid for, or what has brought them.
bool IsEventCoin(int material, const AppMetricaDataDto& metrica) {
    return material == EnumMaterial::MiniGameTicket || metrica.Type.ends_with("_coin");
}

void TellCurrency(const char* event, const MaterialFlowEventArgs& flow, const std::string& item,
                  const Parameters& totals) {
    ReportEvent(event, Parameters{{"category", flow.Metrica.Source}, {"item_id", item}, {"value", flow.ChangedCount}} +
                           totals + Parameters{{"screen", flow.Metrica.Screen}});
}

void TellItem(const std::string& category, const std::string& item, std::int64_t change, std::int64_t balance,
              const AppMetricaDataDto& metrica) {
    ReportEvent("item_flow", {{"category", category},
                              {"item_id", item},
                              {"source", metrica.Source},
                              {"value", change},
                              {"screen", metrica.Screen},
                              {"action", metrica.Action},
                              {"item_balance", balance}});
}

void TellOfTown(const MaterialFlowEventArgs& flow) {
    const MaterialsData* row = GetData<DataMaterials>().GetMaterial(flow.MaterialId);
    const std::string name = row ? ReportText::Name(row->Name) : "";
    ReportEvent("village_currency", {{"currency_id", name},
                                     {"category", flow.Metrica.Screen},
                                     {"value", flow.ChangedCount},
                                     {"item_id", flow.Metrica.ItemId == "slime_town" ? name : flow.Metrica.ItemId},
                                     {"currency_balance", flow.TotalCount}});
}

std::int64_t Earned(const char* quest) {  // since ever, as the quests count it
    const TaskConditionDto* counted = MemberTaskDataManager::GetMemberTaskConditionRecord(quest);
    return counted ? counted->conditionRes : 0;
}

void TellSink(const MaterialFlowEventArgs& flow) {
    using namespace EnumMaterial;
    const MemberInfoDto& member = MemberInfo::Get();
    const std::string item = ItemOf(flow.MaterialId, flow.Metrica);
    if (flow.Metrica.Source == "slime_town" && IsOfTown(flow.MaterialId)) return TellOfTown(flow);
    switch (flow.MaterialId) {
        case gem:
            return TellCurrency("hard_currency", flow, ReportText::Name(flow.Metrica.ItemId),
                                {{"gem_earned", Earned("NBGetGems")}, {"gem_spend", member.GemConsumeRes}});
        case gold:
            return TellCurrency("soft_currency", flow, item,
                                {{"soft_earned", Earned("NBGetGold")}, {"soft_spend", member.GoldConsumeRes}});
        case UpgradeCrystal:
            return TellCurrency("shard_currency", flow, item, {{"shard_b", flow.TotalCount}});
        default: {
            const bool isCoin = IsEventCoin(flow.MaterialId, flow.Metrica) && !flow.Metrica.ItemId.empty();
            const std::string name =
                isCoin ? flow.Metrica.ItemId : AppMetricaDataManager::getPropNameStr(flow.MaterialId);
            TellItem(CategoryOf(flow.MaterialId, flow.Metrica), isCoin || IsName(name) ? ReportText::Name(name) : item,
                     flow.ChangedCount, AppMetricaDataManager::getPropCount(flow.MaterialId, flow.TotalCount),
                     flow.Metrica);
        }
    }
}

// Corrections that no feature has made say nothing of where they come from.
bool IsKnown(const AppMetricaDataDto& from) {
    return !(from.Source + from.Action + from.Screen + from.ItemId).empty();
}

void TellFlow(const MaterialFlowEventArgs& flow) {
    const AppMetricaDataDto& from = flow.Metrica;
    const bool isGivenBack = flow.MaterialId == EnumMaterial::gold && flow.ChangedCount > 0 &&
                             from.Source == "reset_talent";  // the player never earned it
    if (flow.ChangedCount == 0 || !IsKnown(from) || isGivenBack) return;
    SystemReports::Goods(flow.MaterialId, "Material", flow.ChangedCount, from);
    const bool isToldByItsFeature = flow.MaterialId == EnumMaterial::GuildCoin || LeagueReports::IsLeagueFlow(flow);
    if (from.Action != "refund" && !isToldByItsFeature) TellSink(flow);
}

void TellEquips(const EquipGainedEventArgs& gained) {
    if (!IsKnown(gained.Metrica)) return;
    SystemReports::Goods(gained.EquipId, "Equip", gained.Count, gained.Metrica);
    if (gained.Metrica.Action == "refund") return;
    const auto balance = std::ranges::count_if(
        MemberDataManager::Equips::All(), [&](const auto& piece) { return piece.second.EquipId == gained.EquipId; });
    TellItem("equip", ReportText::Name(AppMetricaDataManager::getEquipNameStr(gained.EquipId)), gained.Count, balance,
             gained.Metrica);
}

const ReportOn<MaterialFlowEventArgs> goods("goods", TellFlow);
const ReportOn<EquipGainedEventArgs> newEquips("new equipment", TellEquips);

}  // namespace
}  // namespace kelvrax
