// Takes what the game tells of its player.
#include "engine/base/Log.h"
#include "net/MemberDataApi.h"
#include "server/ChatLog.h"
#include "server/Members.h"
#include "server/Serve.h"
#include "server/guild/Guilds.h"
#include "server/league/LeagueGroup.h"
#include "server/people/Snapshots.h"

namespace kelvrax::server {
namespace {

// Kept whole: each ranking and each profile reads the part that it shows.
void KeepSnapshot(Caller& caller, const std::string& json) {
    const auto world = [&caller] {
        const auto now = Snapshots::Of(caller.AllState(), caller.Member().id);
        return now ? now->PlayerInfoDto.World : 0;
    };
    const int before = world();
    Snapshots::Keep(caller, json);
    if (before > 0 && world() > before) ChatLog::Congratulate(caller);
}

Nothing KeepFightingCapacity(Caller& caller, const UpdateFightingCapacityDto& ask) {
    Snapshots::NotePower(caller, ask.FightingCapacity);
    return {};
}

Nothing DeleteMember(Caller& caller, const DeleteMemberAsk& ask) {
    if (ask.googleId != caller.Member().userId) throw Refusal(403, "The account is somebody else's");
    const std::int64_t id = caller.Member().id;
    if (Guilds::Of(caller.AllState(), id) != 0) Guilds(caller).Quit();
    LeagueGroup::Forget(caller.AllState(), id);
    Members(caller.AllState()).Remove(id);
    return {};
}

Nothing TakeReport(Caller& caller, const ExceptionReportAsk& ask) {
    engine::Log::Info("Member {} reports {}: {}", caller.Member().id, ask.type, ask.content.substr(0, 1000));
    return {};
}

const Serve keepSnapshot(MemberDataApi::ToData, KeepSnapshot),
    keepCapacity(MemberDataApi::ReportFightingCapacity, KeepFightingCapacity),
    deleteMember(MemberDataApi::DeleteAccount, DeleteMember),
    takeReport(MemberDataApi::ExceptionReport, TakeReport, For::Everybody);  // also who has no account any more

}  // namespace
}  // namespace kelvrax::server
