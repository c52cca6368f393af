// How often something that was won before shall be won again, without a fight. Layouts with the template "sweeppage"
// are one; the sweep itself gives everything and shows it:
//   OpenUIForm(EnumUIForm::BossChallengeSweepPage, SweepOffer{EnumMaterial::BossTicket, attempts, &Sweep});
#pragma once

#include <functional>

namespace kelvrax {

struct SweepOffer {
    static constexpr int AtOnce = 10;  // never more

    int ticket = 0;    // the material that is shown as the price, one each
    int attempts = 0;  // that are left
    std::function<void(int times)> sweep;
};

}  // namespace kelvrax
