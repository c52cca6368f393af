/*
 * Changes the player's name, its colour and the frame round the picture, and limits how often an
 * ad placement is reported. Colour and frame are stored in MemberInfo together with the second at
 * which they expire. The colour is worked out again at each start and by ResetNickColor, both
 * through SetNickColor.
 */
#include "data/player/profile/MemberController.h"

#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/pass/BattlePass.h"
#include "data/player/pass/PassTimeUtils.h"
#include "data/tables/catalogue/DataAvatarFrame.h"
#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/LoginEvents.h"

namespace kelvrax {
namespace {

constexpr int PassColor = 10;

struct AdReports : engine::Singleton<AdReports> {
    std::map<std::string, DateTime> last;  // by placement
};

// In seconds, as NickExpiredTime has it, while RemotePass counts milliseconds. The time given
// picks the cycle of an old pass and means nothing to a remote one.
std::int64_t PassEnds(bool passRemoteFlag, DateTime during) {
    if (passRemoteFlag) return RemotePass.Get().EndTime / 1000;
    return DateTimeUtility::TotalSecondsLong(PassTimeUtils::FindThisDay(during));
}

void SetNickColor(bool passRemoteFlag, bool orderPassUltimate, DateTime during) {
    const int color = orderPassUltimate ? PassColor : 0;
    const std::int64_t expires = orderPassUltimate ? PassEnds(passRemoteFlag, during) : 0;
    // Spares the file a change when colour and end are as they were.
    if (MemberInfo::Get().NickColor == color && MemberInfo::Get().NickExpiredTime == expires) return;
    MemberInfo::Change([=](MemberInfoDto& member) {
        member.NickColor = color;
        member.NickExpiredTime = expires;
    });
}

// The server may have moved the pass's end. A pass that ended since the last login doesn't colour the name any longer.
const StartStep nickColor(StartTurn::Member, "4 the colour of the player's name", [] {
    // Dates an old pass by the last login. If that was on 20 February 2024 and today is 5 March,
    // the colour ended on 1 March; today's date would stretch it to 22 March.
    DateTime lastLogin = ServerTimeComponent::GetServerTime();
    DateTimeUtility::TryParse(MemberInfo::Get().NewMemberLoginCurrentTime, lastLogin);
    SetNickColor(GameInfo::Get().PassRemoteFlag, GameInfo::Get().OrderPassUltimate, lastLogin);
});

}  // namespace

bool MemberController::reName(const std::string& name) {
    if (!GameInfo::Get().IsFirstChangeName) return false;
    MemberInfo::Change([&](MemberInfoDto& member) { member.Name = name; });
    return true;
}

// Only asks: the minute starts with RefreshMetricaAdWatchTime. A placement without a report passes
// at once.
bool MemberController::CheckAdWatchCd(const std::string& placement) {
    const auto& reports = AdReports::Instance().last;
    const auto last = reports.find(placement);
    return last == reports.end() || ServerTimeComponent::GetServerTime() - last->second >= std::chrono::minutes(1);
}

void MemberController::RefreshMetricaAdWatchTime(const std::string& placement) {
    AdReports::Instance().last[placement] = ServerTimeComponent::GetServerTime();
}

void MemberController::ReceiveAvatarFrame(int frameId) {
    const DRAvatarFrame* frame = GetData<DataAvatarFrame>().GetAvatarFrameById(frameId);
    // Thrown before anything is changed, so an unknown frame leaves the worn one alone.
    if (!frame) throw std::invalid_argument(fmt::format("There is no avatar frame {}", frameId));
    DBComponent::Together([=] {
        MemberInfo::Change([=](MemberInfoDto& member) {
            std::int64_t start = DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime());
            // Time left counts only for the same frame: 2 days left and 7 new ones make 9. An
            // expired frame starts from now, and a different one replaces the old along with its
            // remaining days.
            if (member.CurrentAvatarFrameId == frameId) start = std::max(start, member.CurrentAvatarFrameExpiredTime);
            member.CurrentAvatarFrameId = frameId;
            member.CurrentAvatarFrameExpiredTime = start + static_cast<std::int64_t>(frame->ExpirationTime) * 86400;
        });
        // Listeners hear of the frame only once the change has been committed.
        DBComponent::AfterCommit([=] { Fire(AvatarFrameChangedEventArgs{frameId}); });
    });
}

void MemberController::ResetNickColor(bool passRemoteFlag, bool orderPassUltimate) {
    SetNickColor(passRemoteFlag, orderPassUltimate, ServerTimeComponent::GetServerTime());
}

}  // namespace kelvrax
