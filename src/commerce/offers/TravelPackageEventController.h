// The travel package: some days after it was offered, its packs can be taken one after the other, some for an advert.
// Each player belongs to a group of packs; one of them lets the player choose equipment.
//   itemContainer.Show(TravelPackageEventController::GetActivity());       a PackChain
#pragma once

#include "data/player/gifts/GiftActivityVo.h"
#include "data/tables/DataComponent.h"
#include "data/tables/rows/PackRows.h"

namespace kelvrax {

class TravelPackageData : public DataBase {
public:
    const auto& OfGroup(int group) const { return byGroup_[byGroup_[group].empty() ? 1 : group]; }
    const auto& OfStore(int storeId) const { return byStore_[storeId]; }

private:
    Table<DRTravelPackage> packs_{*this};
    Groups<&DRTravelPackage::GroupId> byGroup_{packs_};
    Groups<&DRTravelPackage::ProductId> byStore_{packs_};
};
REGISTER_DATA(TravelPackageData);

class TravelPackageEventController {
public:
    static constexpr int EquipmentGroup = 6;

    static void Update();                 // begins it for who has unlocked it, and ends it after its days
    static GiftActivityVo GetActivity();  // it has no row among them, but the same shape
    static std::int64_t EndsAt();         // ms
    static bool IsOn();
    static bool CheckHomeBtnHasRedPonit();  // the next one costs nothing

    // Part of the transaction that gives the pack.
    static void DoSaveTravelPackageRewardRecord(int packId);
};

}  // namespace kelvrax
