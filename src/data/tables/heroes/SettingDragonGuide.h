// The guide to the dragons: numbered segments of talk and tasks. Players stand behind the last one that they finished.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/TalentRows.h"

namespace kelvrax {

class SettingDragonGuide : public DataBase {
public:
    // What comes after so many rows of the segment behind `guideId`. Null: the segment is over, or there is none.
    const DRSettingDragonGuide* findNextGuide(int guideId, int stepNum) const {
        const DRSettingDragonGuide* first = nullptr;
        for (const DRSettingDragonGuide& row : rows_)
            if (row.Sequeue > guideId && (!first || row.Sequeue < first->Sequeue)) first = &row;
        if (!first) return nullptr;
        for (const DRSettingDragonGuide& row : rows_)
            if (row.Sequeue == first->Sequeue && row.GuideStep > stepNum) return &row;
        return nullptr;
    }

private:
    Table<DRSettingDragonGuide> rows_{*this};
};
REGISTER_DATA(SettingDragonGuide);

}  // namespace kelvrax
