#include "data/player/equipment/UnlockedEquips.h"

#include "data/player/equipment/Equips.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

enum ExtractState { OnceOwned, Always, Never };

using Unlocked = Collection<UnlockedEquipDO>;

const StartStep owned(StartTurn::Member, "the kinds of equipment", [] {
    std::vector<int> kinds;
    for (const auto& [id, equip] : Collection<MemberOwnEquip>::All()) kinds.push_back(equip.EquipId);
    UnlockedEquips::RecordUnlockEquip(kinds);
});

}  // namespace

void UnlockedEquips::RecordUnlockEquip(const std::vector<int>& equipIds) {
    DBComponent::Together([&] {
        const int today = DateTimeUtility::GetUtcYearMonthDay(ServerTimeComponent::GetServerTime());
        for (const int id : equipIds)
            if (!Unlocked::All().contains(id)) Unlocked::Add({{id}, today});
    });
}

bool UnlockedEquips::isUnlocked(const DRSettingEquipmentQuality& equip) {
    return equip.ExtractState == OnceOwned ? Unlocked::All().contains(equip.EquipmentId) : equip.ExtractState != Never;
}

std::vector<const DRSettingEquipmentQuality*> UnlockedEquips::FindEquips(
    const DataSettingEquipmentQuality::Filter& filter) {
    auto pieces = GetData<DataSettingEquipmentQuality>().FindEquips(filter);
    std::erase_if(pieces, [](const auto* piece) { return !isUnlocked(*piece); });
    return pieces;
}

}  // namespace kelvrax
