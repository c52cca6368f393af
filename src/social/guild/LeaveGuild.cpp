/*
 * Takes the player out of the guild in three steps: the server is asked whether and on what terms,
 * the player confirms, and the guild is quit or disbanded. LeaveGuild decides which it is, and Go
 * carries it out. A refusal or a "no" ends the task with the guild unchanged.
 */
#include "social/guild/LeaveGuild.h"

#include "framework/text/DateTimeUtility.h"
#include "framework/text/StringUtility.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "social/guild/GuildReports.h"
#include "ui/Ask.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {
namespace {

Task<> Go(bool disbands) {
    const GuildAsk::Own ask = GuildControl::Asked<GuildAsk::Own>();
    if (disbands) {
        const auto answer = co_await Ask(GuildApi::DisbandGuild(ask), GuildControl::OnRefusal);
        if (!answer) co_return;
    } else {
        const auto answer = co_await Ask(GuildApi::QuitGuild(ask), GuildControl::OnRefusal);
        if (!answer) co_return;
        // Told before the event below, whose listeners clear the guild that the report describes.
        // Disbanding makes no such report.
        GuildReports::clan_action(GuildActionEnum::Leave);
    }
    // Reached only when the server has agreed.
    FireNow(LeaveGuildEventArgs{});
}

}  // namespace

// The last one turns off the light.
Task<> LeaveGuild() {
    const auto limit =
        co_await Ask(GuildApi::CheckQuitGuild(GuildControl::Asked<GuildAsk::Own>()), GuildControl::OnRefusal);
    if (!limit || !GuildControl::Instance().GuildDetail) co_return;  // it may be gone meanwhile
    const bool leads = GuildControl::MemberRole() == GuildRoleEnum::leader,
               isLast = GuildControl::Instance().GuildDetail->currentMembers <= 1;
    std::string question = isLast ? "Are you sure you want to disband the Guild?" : "Confirm to leave the guild?";
    // Anyone but the leader is told how long this guild stays closed to them. The limit is in
    // milliseconds: 86400000 becomes 86400 seconds.
    if (!leads) {
        question = Texts::Get("Tip/Are you sure you want to leave? You won't be able to rejoin for #Time#!");
        StringUtility::Replace(question, "#Time#",
                               DateTimeUtility::doFormatDateStr(limit->sameGuildJoinLimitTime / 1000));
    }
    const bool sure = co_await AskPlayer("Tips", question);
    // Only a leader who is alone disbands. A leader with members left goes the way of quitting,
    // where the server may refuse.
    if (sure) co_await Go(leads && isLast);
}

}  // namespace kelvrax
