// Shows what was bought, larger than other rewards.
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "data/tables/store/DataStore.h"
#include "ui/Form.h"

namespace kelvrax {

class Congratulate final : public Form<StoreData> {
    UI_NODE(Button, tabBtn);
    UI_NODE(List<RewardsDto>, objList);

    void OnInit() override {
        Click(tabBtn, [this] { OnCloseClick(); });
    }
    void OnOpen() override;
    void OnCloseClick() override;
};

}  // namespace kelvrax
