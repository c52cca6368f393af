/*
 * Fits the scroll view to the number of rewards, fills its grid when Reveal calls for it, and
 * hands the closing to CloseAndFly.
 */
#include "ui/rewards/CongratulateMore.h"

#include "ui/rewards/Reveal.h"

namespace kelvrax {

REGISTER_FORM(CongratulateMore);

void CongratulateMore::OnOpen() {
    container.ReleaseAll();
    FitToRewards(showScroll, container.GetNode(), std::ssize(Param().Rewards));
    Reveal(*this, [this] { container.SetData(Param().Rewards); });
    if (Param().IsAni) flying_ = Unseen(Param().Rewards);
}

void CongratulateMore::OnCloseClick() {
    CloseAndFly(*this, Param());
}

}  // namespace kelvrax
