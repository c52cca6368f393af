// What the statistics service hears of who plays: their sign-in, that they are still there, and how they grow stronger.
#include <cmath>

#include "analytics/Properties.h"
#include "data/player/MemberInfo.h"
#include "data/player/analytics/ReportOn.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/talents/TalentController.h"
#include "engine/device/Preferences.h"
#include "framework/PlayerWork.h"
#include "framework/StartStep.h"
#include "framework/events/AppSeenEventArgs.h"
#include "framework/events/HeroEvents.h"
#include "framework/events/LoginEvents.h"

namespace kelvrax {
namespace {

void AfterSignIn(const LoginEventArgs& login) {
    if (!login.loginParam || login.loginParam->Result != "Success") return;
    const LoginParam& who = *login.loginParam;
    Statistics::AfterSignIn(who.UserId, who.Nickname);
    Statistics::SetCommon({{"server_id", who.gameZoneName}, {"user_id", who.MemberNo}, {"account_id", who.UserId}});
    const std::string told = "statistics_role_created_" + who.MemberNo;
    if (who.NewFlag == 1 && Statistics::Hears()) {
        if (!engine::Preferences::Get<bool>(told))
            Statistics::Track("$CreateRole",
                              {{"role_id", who.MemberNo}, {"role_name", who.Nickname}, {"roles_sum", 1}});
        engine::Preferences::Set(told, 1);
        Statistics::Track("$AppRegister", {});
    }
    Statistics::Track("$AppLogin", {});
}

// These two come before and after the time that a player's own reports are heard in.
struct Doors {
    engine::Subscription in = engine::Events::Subscribe<LoginEventArgs>(AfterSignIn);
    engine::Subscription out =
        engine::Events::Subscribe<LogoutEventArgs>([](const LogoutEventArgs&) { Statistics::Track("$AppLogout", {}); });
};
const Doors doors;

// ---- that the player is there

class Pulse : public engine::Singleton<Pulse> {
public:
    void Update(float real) {
        silence_ += real;
        if (!isSeen_ || silence_ < Interval) return;
        silence_ = 0;
        Statistics::Track("nline_pulse", {});  // so receivers know it
        Properties::Send();
    }

private:
    static constexpr float Interval = 60;
    float silence_ = Interval;  // the first one comes at once, also when the window is there again
    bool isSeen_ = true;
    engine::Subscription seen_ = engine::Events::Subscribe<AppSeenEventArgs>([this](const AppSeenEventArgs& window) {
        isSeen_ = window.isSeen;
        silence_ = Interval;
    });
};
const bool beating = PlayerWork::Add([](engine::FrameTime frame) { Pulse::Instance().Update(frame.real); });

// ---- strength

struct Power : engine::Singleton<Power> {
    std::int64_t known = Now();
    static std::int64_t Now() { return std::llrint(MemberInfo::Get().FightingCapacity); }
};

void TellPower(const StrengthenedEventArgs& change) {
    Power& power = Power::Instance();
    TalentController::InitFightingCapacity();
    const std::int64_t now = Power::Now(), before = std::exchange(power.known, now);
    if (now > before)
        Statistics::Track("power_up", {{"trigger_reason", change.reason},
                                       {"before_power", before},
                                       {"after_power", now},
                                       {"change_value", now - before}});
}
const StartStep strength(StartTurn::Loads, "the strength at the start", [] { Power::Instance().known = Power::Now(); });
const ReportOn<StrengthenedEventArgs> growth("growing strength", TellPower);
const ReportOn<PlayerFightingCapacityEventArgs> capacity("the strength", [](const PlayerFightingCapacityEventArgs&) {
    Power::Instance().known = Power::Now();
});

}  // namespace
}  // namespace kelvrax
