#include "data/player/materials/MaterialDataManager.h"

#include <charconv>

#include "data/player/MemberCoins.h"
#include "data/player/Records.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialHisDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/CountEvents.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using Materials = Records<&MaterialDto::materialId>;
using Summaries = Records<&MtInAllDto::Mid>;

int Clamped(std::int64_t count) {
    return static_cast<int>(std::clamp<std::int64_t>(count, INT32_MIN, INT32_MAX));
}

std::int64_t Total(int material) {
    const MaterialDto& stored = Materials::Find(std::to_string(material));
    std::int64_t total = stored.count + MaterialSync::OpenChange(material);
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    for (const AssetExpireInfo& units : stored.ExpireInfo)
        if (units.expireAt > now) total += units.leftCount;
    return total;
}

// The events that screens know besides the general one.
void FireOwnEvents(int material, int total) {
    using namespace EnumMaterial;
    Fire(RefreshPackEventArgs{2});
    switch (material) {
        case GoldKey:
            Fire(PlayerGoldKeyRechargeEventArgs{total});
            break;
        case HeartofCrystal:
            Fire(RefreshSlimeTownMaterialEventArgs{});
            break;
        case ExpeditionMap:
            Fire(SlimeExpeditionMaterialChangeArgs{});
            break;
        case ExpressTicket:
        case LeaguePoint:
            Fire(ChangePointOrTicketEventArgs{});
            break;
        case ArtifactKey:
        case RelicScroll:
            Fire(ChangeArtifactKeyEventArgs{});
            break;
        case BossTicket:
        case BossTicketDayRefresh:
            Fire(BossChallengeTicketsChangeArgs{});
            break;
        case AdTicket:
        case AdTicketDaily:
            Fire(AdTicketEventArgs{CountChange::Subtract, total});
            break;
        default:
            break;
    }
    const bool forEquipment = material >= WQMaterial && material <= SPMaterial;
    if (material >= UpgradeCrystal && material <= StoneSpecial) Fire(SlimeRedPointEventArgs{});
    if (forEquipment) {
        Fire(EquipRedPointEventArgs{});
        Fire(PlayerEquipMaterialChangeEventArgs{});
    }
    if (forEquipment || material == UpgradeCrystal || material == StoneSpecial) Fire(DragonRedPointEventArgs{});
}

void FireChanged(int material) {
    const int total = MaterialDataManager::GetMaterialCount(material);
    FireOwnEvents(material, total);
    Fire(MaterialChangedEventArgs{material, total});
}

// The events follow the commit, one for each material.
void Tell(int material) {
    DBComponent::AfterCommit([material] { FireChanged(material); }, fmt::format("material {}", material));
}

// The device's own record, or the server's last word.
void ChangeStored(int material, std::int64_t count) {
    Materials::Change(std::to_string(material),
                      [count](MaterialDto& stored) { stored.count = Clamped(stored.count + count); });
    Tell(material);
}

void Book(int material, std::int64_t change, const AppMetricaDataDto& metrica) {
    const int total = MaterialDataManager::GetMaterialCount(material, true);
    const std::string key = std::to_string(material);
    const std::int64_t before = Summaries::Has(key) ? 0 : std::max<std::int64_t>(total - change, 0);
    Summaries::Change(key, [&](MtInAllDto& sum) {
        sum.All += before + std::max<std::int64_t>(change, 0);
        sum.Used += std::max<std::int64_t>(-change, 0);
        sum.Count = total;
    });
    if (material == EnumMaterial::gem) MemberDataManager::CountDiamonds(change);
    MaterialHisDataManager::Add(material, change, total, metrica);
    DBComponent::AfterCommit([=] { Fire(MaterialFlowEventArgs{material, change, total, metrica}); });
}

void Change(int material, std::int64_t change, const AppMetricaDataDto& metrica, const std::string& uniqCode) {
    if (change == 0) return;
    DBComponent::Together([&] {
        if (MaterialDataManager::IsRemote(material)) {
            MaterialSync::Queue(material, change, uniqCode.empty() ? NumberUtil::getUUID() : uniqCode);
            Tell(material);
        } else {
            ChangeStored(material, change);
        }
        Book(material, change, metrica);
    });
}

// Totals begin with what the player had. Old versions counted them wrongly.
void InitSumInfo() {
    KeyValueDataManager::ExecuteAndSetTrueWhenNot(Value<bool>{"init.material.sum"},
                                                  [] { Collection<MtInAllDto>::Replace({}); });
    DBComponent::Together([] {
        for (const auto& [material, count] : MaterialDataManager::GetAllMaterials()) {
            const std::string key = std::to_string(material);
            if (!Summaries::Has(key))
                Summaries::Change(key, [total = count](MtInAllDto& sum) { sum.All = sum.Count = total; });
        }
    });
}

}  // namespace

void MaterialDataManager::InitMaterial() {
    InitSumInfo();
    if (Materials::All().empty()) AddMaterialCount(EnumMaterial::SilverKey, 1);
    MaterialSync::Instance().OnTick();  // what the last run left open
}

int MaterialDataManager::GetMaterialCount(int material, bool isNegative) {
    const int total = Clamped(Total(material));
    return isNegative ? total : std::max(total, 0);
}

std::map<int, int> MaterialDataManager::GetAllMaterials() {
    std::map<int, int> balances;
    for (const auto& [id, stored] : Materials::All()) balances[std::atoi(stored.materialId.c_str())];
    for (const auto& [id, open] : Collection<AssetChangeHisDto>::All()) balances[open.material];
    balances.erase(0);
    for (auto& [material, count] : balances) count = GetMaterialCount(material);
    return balances;
}

void MaterialDataManager::AddMaterialCount(int material, std::int64_t count, const AppMetricaDataDto& metrica,
                                           const std::string& uniqCode) {
    Change(material, count, metrica, uniqCode);
}

int MaterialDataManager::SubtractMaterialCount(int material, std::int64_t count, const AppMetricaDataDto& metrica,
                                               const std::string& uniqCode) {
    // The server takes back more than there is, and so does the town's heart of crystal.
    const bool belowZero = IsRemote(material) || material == EnumMaterial::HeartofCrystal;
    const std::int64_t taken = belowZero ? count : std::min<std::int64_t>(count, GetMaterialCount(material));
    Change(material, -taken, metrica, uniqCode);
    return Clamped(count - taken);
}

void MaterialDataManager::SetMaterialCount(int material, int count) {
    Change(material, std::int64_t{count} - GetMaterialCount(material, true), {}, "");
}

void MaterialDataManager::SetMaterialCount(int material, const AssetInfoDto& assetInfo, bool checkVersion) {
    const std::string key = std::to_string(material);
    const MaterialDto known = Materials::Find(key);
    if (checkVersion && assetInfo.version && known.Version > *assetInfo.version) {
        return engine::Log::Warning("Ignore old data from service. Code:{}, Count:{}, Version:{}<{}",
                                    assetInfo.assetCode, assetInfo.leftCount, *assetInfo.version, known.Version);
    }
    const int count = Clamped(assetInfo.leftCount);
    const std::int64_t version = assetInfo.version.value_or(0);
    const bool isNews = known.count != count || known.Version != version || known.ExpireInfo != assetInfo.expireInfo;
    DBComponent::Together([&] {
        if (isNews) {
            Materials::Change(key, [&](MaterialDto& stored) {
                stored.count = count;
                stored.Version = version;
                stored.ExpireInfo = assetInfo.expireInfo;
            });
        }
        Tell(material);
    });
}

void MaterialDataManager::BookSpend(int material, std::int64_t count, const AppMetricaDataDto& metrica) {
    Book(material, -count, metrica);
}
void MaterialDataManager::Confirm(int material, std::int64_t change, const AssetInfoDto& balance) {
    if (balance.assetCode == AssetCode(material))
        SetMaterialCount(material, balance);
    else
        ChangeStored(material, change);
}

bool MaterialDataManager::IsRemote(int material) {
    const MaterialsData* row = GetData<DataMaterials>().GetMaterial(material);
    return row && row->FromRemote;
}

int MaterialDataManager::MaterialOf(const std::string& assetCode) {
    int material = 0;
    const std::string_view prefix = RemoteMaterialPrefix;
    if (assetCode.starts_with(prefix))
        std::from_chars(assetCode.data() + prefix.size(), assetCode.data() + assetCode.size(), material);
    return material;
}

}  // namespace kelvrax
