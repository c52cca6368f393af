#include "data/player/equipment/UnlockedEquips.h"

#include "data/tables/rows/EquipmentRows.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

enum ExtractState { OnceOwned, Always, Never };

using Unlocked = Collection<UnlockedEquipDO>;

} // namespace

void UnlockedEquips::RecordUnlockEquip(const std::vector<int> &equipIds) {
  DBComponent::Together([&] {
    const int today = DateTimeUtility::GetUtcYearMonthDay(
        ServerTimeComponent::GetServerTime());
    for (const int id : equipIds)
      if (!Unlocked::All().contains(id))
        Unlocked::Add({{id}, today});
  });
}

bool UnlockedEquips::isUnlocked(const DRSettingEquipmentQuality &equip) {
  return equip.ExtractState == OnceOwned
             ? Unlocked::All().contains(equip.EquipmentId)
             : equip.ExtractState != Never;
}

} // namespace kelvrax
