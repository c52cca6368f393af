// The forms by id: their layout, and the group that says how high they lie.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/assets/Referred.h"
#include "data/tables/rows/AssetRows.h"

namespace kelvrax {

// Joins each form's row to its layout path and its group, and finds forms by id or by path. UIData
// refers to the rows instead of copying them, so it is valid only while they stay in place.
struct UIData {
    explicit UIData(const DRUIForm& row);
    int Id;
    const DRUIForm& UIForm;
    const std::string& AssetPath;
    const DRUIGroup* UIGroupData;
};

class DataUI : public DataBase {
public:
    const UIData* GetUIData(int id) const { return forms_.Find(id); }
    const UIData* GetUIDataByAssetsPath(const std::string& assetName) const;
    std::vector<const DRUIGroup*> GetAllUIGroupData() const { return Referred(forms_.All(), &UIData::UIGroupData); }

private:
    friend struct UIData;
    Table<DRUIForm> rows_{*this};
    Table<DRUIGroup> groups_{*this};
    // Where several forms share an asset, the lookup by path gives the first.
    Index<&DRUIForm::AssetId> byAsset_{rows_, Repeated::FirstCounts};
    Views<DRUIForm, UIData> forms_{rows_};
};
REGISTER_DATA(DataUI);

}  // namespace kelvrax
