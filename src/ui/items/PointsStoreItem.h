// A good that the arena's store gives for league points, a number of times.
#pragma once

#include "data/tables/rows/SlimeTownRows.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct RewardsDto;

struct PointsStoreItemData {
    const DRSlimeTownStore* DrSlimeTownStore = nullptr;
};

class PointsStoreItem final : public ItemView<PointsStoreItemData> {
    UI_NODE(Button, btnBuy);
    UI_NODE(Button, btnSoldOut);
    UI_NODE(Label, tmpCiShu);
    UI_NODE(Label, price);
    UI_NODE(Label, redPrice);
    UI_NODE(List<RewardsDto>, materialParent);

    void OnInit() override;
    void OnShow() override;
    void RefreshBtn();
};

}  // namespace kelvrax
