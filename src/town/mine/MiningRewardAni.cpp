// What was found in an ore rises from it.
#include "data/player/rewards/HourCoinController.h"
#include "data/player/rewards/RewardsDto.h"
#include "engine/motion/Sequence.h"
#include "framework/text/NumberUtil.h"
#include "ui/ItemView.h"

namespace kelvrax {
namespace {

using engine::Tween;

class MiningRewardAni final : public ItemView<RewardsDto> {
    UI_NODE(Node, objCanvasGroup);
    UI_NODE(Node, iconObj);
    UI_NODE(Label, text);

    void OnShow() override {
        // Icon and number both come from this converted reward, not from Data() itself.
        const RewardsDto found = HourCoinController::GetHourCoin(Data());
        Markup::Set(iconObj, "src", "item." + found.PropCode);
        text.SetText("+" + NumberUtil::coverNegativeNumber(static_cast<double>(found.GetCount())));
        // Alpha and height are set back first, since a finished run leaves them at 0 and 70.
        objCanvasGroup.SetAlpha(0);
        objCanvasGroup.SetPosition({0, 0, 0});
        // Runs beside the sequence below: the rise takes 0.6 s, the fading 0.1 + 0.4 + 0.2 = 0.7
        // s.
        Tween::MoveLocalY(objCanvasGroup, 70, 0.6f).SetEase(engine::Ease::OutCubic);
        engine::Sequence::New()
            .Append(Tween::Fade(objCanvasGroup, 1, 0.1f))
            .Interval(0.4f)
            .Append(Tween::Fade(objCanvasGroup, 0, 0.2f));
        // Slightly longer than the 0.7 s of the sequence, so that the fade-out isn't cut off.
        DoDelay(0.75f, [this] { Hide(); });
    }
};
REGISTER_ITEM(MiningRewardAni);

}  // namespace
}  // namespace kelvrax
