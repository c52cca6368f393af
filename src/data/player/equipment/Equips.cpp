#include "data/player/equipment/Equips.h"

#include "data/player/equipment/EquipController.h"
#include "data/player/talents/FortressSource.h"
#include "engine/app/Events.h"
#include "framework/StartStep.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using Pack = Collection<MemberOwnEquip>;

const StartStep worn(StartTurn::Repairs, "the worn equipment", MemberEquipDataManager::UpMemberWearEquip);

void Change(const std::function<void()>& work) {
    DBComponent::Together([&] {
        work();
        DBComponent::AfterCommit([] { Fire(EquipRedPointEventArgs{}); }, "equips");
        TellOfStrength();
    });
}

}  // namespace

int MemberWearEquip::GetEquipPartLv() const {
    const int part = std::atoi(Key.c_str());
    return part == 0 ? EquipLv : EquipController::GetEquipPartevelByQuality(part, EquipmentQualityId);
}

namespace MemberDataManager {

MemberOwnEquip NewEquip(int equipId, int equipmentQualityId, bool locked) {
    return {{}, NumberUtil::getUUID(), equipId, 1, equipmentQualityId, 0, locked ? 1 : 0};
}

void SetBatchMemberOwnEquips(const std::vector<MemberOwnEquip>& equips, const AppMetricaDataDto& metrica) {
    Change([&] {
        std::map<int, int> counts;
        for (const MemberOwnEquip& equip : equips) {
            Pack::Add(equip);
            ++counts[equip.EquipId];
        }
        for (const auto& [id, count] : counts) {
            EquipGainedEventArgs gained{id, count, metrica};
            gained.Metrica.Type = "equip";
            DBComponent::AfterCommit([gained] { Fire(gained); });
        }
    });
}

void SetMemberOwnEquips(const std::vector<MemberOwnEquip>& equips) {
    Change([&] {
        Pack::Replace(equips);
        DBComponent::AfterCommit([] { Fire(RefreshPackEventArgs{1}); }, "all equips");
    });
}

int DeleteMemberOwnEquip(const std::vector<std::string>& backEquipIds) {
    int deleted = 0;
    Change([&] {
        deleted = Pack::RemoveIf([&](const MemberOwnEquip& equip) {
            return std::ranges::find(backEquipIds, equip.BackEquipId) != backEquipIds.end();
        });
    });
    return deleted;
}

bool UpdateEquip(const std::string& backEquipId, const std::function<void(MemberOwnEquip&)>& change) {
    if (!Equips::Has(backEquipId)) return false;
    Change([&] { Equips::Change(backEquipId, change); });
    return true;
}

bool Update321Equips(const std::string& backEquipId, const std::vector<std::string>& consumeEquipIds, int maxLevel,
                     int equipmentQualityId) {
    const auto spare = [&](const std::string& id) { return id != backEquipId && Equips::Has(id); };
    if (!Equips::Has(backEquipId) || !std::ranges::all_of(consumeEquipIds, spare)) return false;
    DBComponent::Together([&] {
        DeleteMemberOwnEquip(consumeEquipIds);
        UpdateEquip(backEquipId, [=](MemberOwnEquip& equip) {
            equip.EquipLv = maxLevel;
            equip.EquipmentQualityId = equipmentQualityId;
        });
    });
    return true;
}

}  // namespace MemberDataManager

const MemberWearEquip* MemberEquipDataManager::Find(const std::string& backEquipId) {
    for (const auto& [id, worn] : Worn::All())
        if (worn.BackEquipId == backEquipId) return &worn;
    return nullptr;
}

void MemberEquipDataManager::SetMemberWearEquips(const std::vector<MemberWearEquip>& equips) {
    std::vector<MemberWearEquip> worn = equips;
    for (MemberWearEquip& piece : worn) piece.EquipLv = piece.GetEquipPartLv();
    Change([&] { Collection<MemberWearEquip>::Replace(worn); });
}

void MemberEquipDataManager::UpMemberWearEquip() {
    for (const auto& [id, worn] : Worn::All()) {
        const MemberOwnEquip* piece = MemberDataManager::Equips::Get(worn.BackEquipId);
        if (piece && piece->EquipmentQualityId != worn.EquipmentQualityId)
            TryUpdateWearEquip(worn.BackEquipId, piece->EquipmentQualityId);
    }
}

bool MemberEquipDataManager::TryUpdateWearEquip(const std::string& backEquipId, int qualityId, int level) {
    const MemberWearEquip* worn = Find(backEquipId);
    if (!worn) return false;
    Change([&] {
        Worn::Change(worn->Key, [=](MemberWearEquip& changed) {
            changed.EquipmentQualityId = qualityId;
            if (level > 0) changed.EquipLv = level;
        });
    });
    return true;
}

}  // namespace kelvrax
