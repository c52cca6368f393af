/*
 * Plays the flight of one reward from its starting point to a counter, and tells the caller how it
 * goes. OnOpen picks coins or points by the material and settles the number of icons. Fly then
 * gathers and spreads them, waits, calls PlayBegin and sends them off. Each arrival reports
 * through PlayEach, and the last one closes the form before PlayEnd is called.
 */
#include "ui/rewards/FlyReward.h"

#include "data/EnumMaterial.h"
#include "data/player/rewards/HourCoinController.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

using engine::RealSeconds;
using engine::Vec2;

// Coins pop out at once, points roll out one by one.
constexpr Vec2 Coins[] = {{-7, 4},  {38, -39}, {-42, -29}, {-27, -4}, {-32, -74}, {19, -81},
                          {44, 26}, {30, -65}, {50, 40},   {60, 50},  {20, 30}};
constexpr Vec2 Points[] = {{-97, 4}, {-100, 29}, {-65, 80},   {-38, -39}, {-82, -60}, {19, 81},
                           {84, 26}, {30, -65},  {100, -110}, {60, -160}, {100, -110}};

constexpr int FlyAsCoins[] = {EnumMaterial::gem, EnumMaterial::gold, 3019, 50124};
constexpr int FlyAsPoints[] = {1004, 3020, 50125, 50139, 50140, 50141, 50157, 50160, 50163, 50300, 50303};
constexpr int OneIconEach[] = {50139, 50140, 50141, 50300};  // as many as there are, not always all

template <std::size_t N>
bool IsOneOf(int material, const int (&materials)[N]) {
    return std::ranges::find(materials, material) != std::end(materials);
}

}  // namespace

void FlyReward::OnInit() {
    mask.Get<engine::Button>()->AddClick([] {});  // a tap beside it ends nothing
}

void FlyReward::OnOpen() {
    const RewardsDto reward = HourCoinController::GetHourCoin(Param().Reward);
    const int material = reward.Id();
    const bool coins = IsOneOf(material, FlyAsCoins);
    // A material in neither list closes the form again, without sound or flight.
    if (!coins && !IsOneOf(material, FlyAsPoints)) return Close();
    PlaySound(Param().mEnumSound);
    mask.SetActive(!Param().IsHideMask);
    const std::int64_t most = showNodeList.Most();
    // For these materials a count of 3 shows 3 icons, and a count of 0 is raised to 1, which also
    // keeps the division in Fly off zero. Others use every icon there is.
    const auto count =
        static_cast<int>(IsOneOf(material, OneIconEach) ? std::clamp<std::int64_t>(reward.GetCount(), 1, most) : most);
    Run(Fly(reward, count, coins));
}

Task<> FlyReward::Fly(RewardsDto reward, int count, bool coins) {
    showNodeList.Gather(Param().BeginPos, count, "item." + reward.PropCode, Param().StartScale);
    const float step = (coins ? 2 : 3) * Flock::Frame, seconds = (coins ? 4 : 7) * Flock::Frame;
    showNodeList.Spread(coins ? Coins : Points, seconds, step);
    // Waits until the last icon has spread, and one frame more: 11 coins take 10 steps of 2
    // frames, 4 for the move and 1 to spare, 25 in all.
    co_await RealSeconds(step * static_cast<float>(count - 1) + seconds + Flock::Frame);
    const auto begin = Param().PlayBegin;
    if (begin) begin();
    // A reward of 110 on 11 icons is 10 each, so PlayEach hears 100, 90 and so on down to 0.
    const std::int64_t share = (reward.GetCount() + count - 1) / count;
    const auto arrived = [this, share, count](int icon) {
        const int left = count - 1 - icon;
        const auto each = Param().PlayEach;
        // Copied before any callback runs and before Close, so that calling it doesn't depend on
        // the form's data afterwards.
        const auto end = Param().PlayEnd;
        if (each) each(share * left);
        // Relies on the icons arriving in order of their index, which holds because they leave one
        // after the other and fly equally long.
        if (left > 0) return;
        Close();
        if (end) end();
    };
    showNodeList.FlyTo([this] { return Param().EndPos; }, Param().EndScale, arrived);
}

REGISTER_FORM(FlyReward);

}  // namespace kelvrax
