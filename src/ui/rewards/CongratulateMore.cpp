#include "ui/rewards/CongratulateMore.h"

#include "ui/rewards/Reveal.h"

namespace kelvrax {

REGISTER_FORM(CongratulateMore);

void CongratulateMore::OnOpen() {
    container.Clear();
    FitToRewards(showScroll, container.GetNode(), std::ssize(Param().Rewards));
    Reveal(*this, [this] { container.Show(Param().Rewards); });
}

void CongratulateMore::OnCloseClick() {
    const CongratulateMoreParam param = Param();
    const auto countable = Countable(param.Rewards);
    const RewardRow row(*this, std::ssize(countable));
    Close();
    CallSafely(param.Action);
    if (param.IsAni) FlyToCounters(countable, row);
}

}  // namespace kelvrax
