// Small refreshes of the feature modes: mining, expedition, golf, wheel, login events, travel.
#pragma once

namespace kelvrax {

struct MiningClickerChangeArgs {
    bool needTip = false;
};
struct MiningTransportChangeArgs {
    bool needTip = false, IsEnterNextDay = false;
};
struct MiningEventChangeArgs {
    bool isRedPoint = false, showRedPoint = false;
};
struct SlimeExpeditionChangeArgs {};
struct SlimeExpeditionRedPointChangeArgs {};
struct PlayerGolfReStartGameEventArgs {};
struct WheelRefreshEventArgs {};
struct LordReturnLoginResetEventArgs {};
struct SevenDayEventResetEventArgs {};
struct TravelIconRefreshEventArgs {};

}  // namespace kelvrax
