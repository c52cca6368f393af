#include "ui/Form.h"
#include "ui/params/RewardParams.h"
#include "ui/rewards/Reveal.h"
#include "ui/rewards/Unseen.h"

namespace kelvrax {
namespace {

// What the player gets back because the game has changed.
class Notification final : public Form<CongratulateMoreParam> {
    UI_NODE(Button, tabBtn);
    UI_NODE(List<RewardsDto>, objList);

    void OnInit() override {
        Click(tabBtn, [this] { OnCloseClick(); });
    }
    void OnOpen() override {
        objList.Clear();
        Reveal(*this, [this] { objList.Show(Param().Rewards); });
        flying_ = Unseen(Param().Rewards);
    }
    void OnClose() override { flying_ = {}; }
    void OnCloseClick() override { CloseAndFly(*this, Param()); }

    Unseen flying_;
};
REGISTER_FORM(Notification);

}  // namespace
}  // namespace kelvrax
