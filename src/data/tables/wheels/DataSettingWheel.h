// The lucky wheels: what a spin costs, the prizes with their chances, and when one of them is certain.
#pragma once

#include "data/CommonConfig.h"
#include "data/tables/DataComponent.h"
#include "data/tables/rows/WheelRows.h"

namespace kelvrax {

class DataSettingWheel : public DataBase {
public:
    // What the server says of days, prices and prizes holds in place of the table.
    void LoadRemoteConfig(const std::vector<WheelRemoteDto>& wheels,
                          const std::vector<WheelProbabilityRemoteDto>& prizes);

    const auto& FindEvents(int eventId) const { return events_[eventId]; }  // the first that suits the player counts
    const DRSettingWheel* FindSettingByWheelId(int wheelId) const { return wheels_.GetDataRow(wheelId); }
    const auto& FindAllSettingByWheelId(int wheelId) const { return prizes_[wheelId]; }  // the rarest first
    const auto& FindGuarantees(int wheelId) const { return guarantees_[wheelId]; }       // the least important first

private:
    Table<DRSettingWheel> wheels_{*this};
    Table<DRSettingWheelEvent> eventRows_{*this};
    Table<DRSettingWheelProbability> prizeRows_{*this};
    Table<DRSettingWheelGuarantee> guaranteeRows_{*this};
    Groups<&DRSettingWheelEvent::EventId, &DRSettingWheelEvent::Priority> events_{eventRows_};
    Groups<&DRSettingWheelProbability::WheelId, &DRSettingWheelProbability::Sequence> prizes_{prizeRows_};
    Groups<&DRSettingWheelGuarantee::WheelId, &DRSettingWheelGuarantee::GuaranteeId> guarantees_{guaranteeRows_};
};
REGISTER_DATA(DataSettingWheel);

}  // namespace kelvrax
