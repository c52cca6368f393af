#include "ui/rewards/StepGift.h"

#include "ui/ItemView.h"

namespace kelvrax {
namespace {

class StepGiftItem final : public ItemView<StepGift> {
    UI_NODE(Node, canClaimIcon);
    UI_NODE(List<RewardsDto>, itemContainer);
    UI_NODE(Node, lockedMask);
    UI_NODE(Node, finishIcon);
    UI_NODE(Button, claimBtn);

    void OnInit() override {
        Click(claimBtn, [this] { Data().claim(); });
        lockedMask.SetTouchable(false);  // what it covers still tells what it is
    }
    void OnShow() override {
        const StepGift& gift = Data();
        const bool isDue = !gift.isLocked && !gift.isClaimed;
        itemContainer.Show(std::vector{gift.reward});
        for (Node* node : {&canClaimIcon, &claimBtn.GetNode()}) node->SetActive(isDue);
        lockedMask.SetActive(gift.isLocked);
        finishIcon.SetActive(gift.isClaimed);
    }
};
REGISTER_ITEM(StepGiftItem);

}  // namespace
}  // namespace kelvrax
