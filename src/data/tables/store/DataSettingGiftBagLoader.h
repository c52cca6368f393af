// The packs and events that are offered for a time, and the bags that each of them sells.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/GiftRows.h"

namespace kelvrax {

class DataSettingGiftBagLoader : public DataBase {
public:
    using Bags = Groups<&DRSettingGiftBag::ActivityId>::Group;

    const std::vector<DRSettingGiftActivity>& GiftActivities() const { return activities_.GetAllDataRows(); }
    const DRSettingGiftActivity* GetActivityById(int id) const { return activities_.GetDataRow(id); }
    const auto& FindByForm(int formId) const { return byForm_[formId]; }
    const auto& FindByStoreId(int storeId) const { return byStore_[storeId]; }  // those that are sold as a whole
    // Activities that stand in for each other; one without a group is alone.
    std::vector<const DRSettingGiftActivity*> ListGroupByActId(int id) const {
        const DRSettingGiftActivity* row = GetActivityById(id);
        if (!row) return {};
        return row->GroupId > 0 ? byGroup_[row->GroupId] : std::vector{row};
    }

    const DRSettingGiftBag* GetBagById(int id) const { return bags_.GetDataRow(id); }
    const Bags& GetBagsByActivity(int activityId) const { return bagsOf_[activityId]; }
    const Bags& GetBagsByStoreId(int storeId) const { return bagsByStore_[storeId]; }  // chains can share their goods
    // What a letter brings under the name of this material; null: just that.
    const DRSettingGiftBag* FindByMail(const std::string& material) const {
        const auto stands = [&](const DRSettingGiftBag& bag) {
            return bag.MailEnabled && (bag.MaterialId == material || bag.PrimaryMaterial == material);
        };
        const auto found = std::ranges::find_if(bags_, stands);
        return found == bags_.end() ? nullptr : &*found;
    }

private:
    Table<DRSettingGiftActivity> activities_{*this};
    Table<DRSettingGiftBag> bags_{*this};
    Groups<&DRSettingGiftActivity::FormId> byForm_{activities_};
    Groups<&DRSettingGiftActivity::StoreId> byStore_{activities_};
    Groups<&DRSettingGiftActivity::GroupId> byGroup_{activities_};
    Groups<&DRSettingGiftBag::ActivityId> bagsOf_{bags_};
    Groups<&DRSettingGiftBag::StoreId> bagsByStore_{bags_};
};
REGISTER_DATA(DataSettingGiftBagLoader);

}  // namespace kelvrax
