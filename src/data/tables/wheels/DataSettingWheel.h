// The lucky wheels: what a spin costs, the prizes with their chances, and when one of them is certain.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/WheelRows.h"

namespace kelvrax {

class DataSettingWheel : public DataBase {
public:
    const DRSettingWheel* FindSettingByWheelId(int wheelId) const { return wheels_.GetDataRow(wheelId); }
    const auto& FindAllSettingByWheelId(int wheelId) const { return prizes_[wheelId]; }  // the rarest first
    const auto& FindGuarantees(int wheelId) const { return guarantees_[wheelId]; }       // the least important first

private:
    Table<DRSettingWheel> wheels_{*this};
    Table<DRSettingWheelProbability> prizeRows_{*this};
    Table<DRSettingWheelGuarantee> guaranteeRows_{*this};
    Groups<&DRSettingWheelProbability::WheelId, &DRSettingWheelProbability::Sequence> prizes_{prizeRows_};
    Groups<&DRSettingWheelGuarantee::WheelId, &DRSettingWheelGuarantee::GuaranteeId> guarantees_{guaranteeRows_};
};
REGISTER_DATA(DataSettingWheel);

}  // namespace kelvrax
