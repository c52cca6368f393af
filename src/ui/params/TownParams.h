// What the forms of the slime town are opened with.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"

namespace kelvrax {

class HolySpringBlessing;
class SlimeTownControl;
class TowerItem;
struct DRMaterials;
struct DRSlimeTownStore;
struct GiftBagVo;
struct SlimeTownBuffDetail;
struct StorePropDetailDto;

struct CrystalStoreOpenParam {
    engine::Ref<SlimeTownControl> slimeTownControl;
};

struct MaterialsDetailInfoOpenParam {  // a good of the town's store, or a bag of the gala's
    const DRSlimeTownStore* ItemData = nullptr;
    std::shared_ptr<const GiftBagVo> GalaBag;
    std::string CurrencyType;
    std::function<void()> OnGalaSuccess;
    int StarLevel = 0;  // of the bag

    bool IsGalaIsland() const { return GalaBag != nullptr; }
    bool IsStarChest() const { return StarLevel > 0; }
};

struct RoyalExchangeDetailOpenParam {
    std::shared_ptr<const StorePropDetailDto> storePropDetailDto;
    const DRMaterials* materialsData = nullptr;
    const DRSlimeTownStore* DrSlimeTownStore = nullptr;
};

struct OpenBuffRewardParam {
    std::string BuffDesc;
    int IconItemId = 0;
    int BuffDuration = 0;
    std::string BuffQuality;
    int CurrentBuffIndex = 0;
    std::function<void()> ConfirmAction;
};
struct OpenTenBuffRewardParam {
    engine::Ref<HolySpringBlessing> holySpringBlessing;
    int CurrentBuffIndex = 0;
    std::vector<SlimeTownBuffDetail> BuffDetails;
};

struct BlacksmithGuideParam {
    bool IsGuiding = false;
    engine::Ref<TowerItem> towerItem;
};

}  // namespace kelvrax
