// The lucky wheels: what a spin costs, the prizes with their chances, when one of them is certain, and the boxes that
// many spins bring.
#pragma once

#include "data/CommonConfig.h"
#include "data/tables/DataComponent.h"
#include "data/tables/rows/WheelRows.h"

namespace kelvrax {

class DataSettingWheel : public DataBase {
public:
    // What the server says of days, prices and prizes holds in place of the table, until it says something else.
    void LoadRemoteConfig(const std::vector<WheelRemoteDto>& wheels,
                          const std::vector<WheelProbabilityRemoteDto>& prizes);

    const auto& FindEvents(int eventId) const { return events_[eventId]; }  // the first that suits the player counts
    const DRSettingWheel* FindSettingByWheelId(int wheelId) const { return wheels_.GetDataRow(wheelId); }
    const auto& FindAllSettingByWheelId(int wheelId) const { return prizes_[wheelId]; }  // the rarest first
    const auto& FindGuarantees(int wheelId) const { return guarantees_[wheelId]; }       // the least important first
    const auto& FindWheelBoxes(int eventId) const { return boxes_[eventId]; }
    std::vector<int> FindEventsByActId(int actId) const;  // of a gift activity

private:
    void OnLoad() override;

    Table<DRSettingWheel> wheels_{*this};
    Table<DRSettingWheelEvent> eventRows_{*this};
    Table<DRSettingWheelProbability> prizeRows_{*this};
    Table<DRSettingWheelGuarantee> guaranteeRows_{*this};
    Table<DRSettingWheelBox> boxRows_{*this};
    std::vector<DRSettingWheel> ownWheels_;  // as they are without the server
    std::vector<DRSettingWheelProbability> ownPrizes_;
    Groups<&DRSettingWheelEvent::EventId, &DRSettingWheelEvent::Priority> events_{eventRows_};
    Groups<&DRSettingWheelProbability::WheelId, &DRSettingWheelProbability::Sequence> prizes_{prizeRows_};
    Groups<&DRSettingWheelGuarantee::WheelId, &DRSettingWheelGuarantee::GuaranteeId> guarantees_{guaranteeRows_};
    Groups<&DRSettingWheelBox::EventId> boxes_{boxRows_};
};
REGISTER_DATA(DataSettingWheel);

}  // namespace kelvrax
