#include "social/guild/LeaveGuild.h"

#include "framework/text/DateTimeUtility.h"
#include "framework/text/StringUtility.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "social/guild/GuildReports.h"
#include "ui/Ask.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UIDialog.h"

namespace kelvrax {
namespace {

Task<> Go(bool disbands) {
    const GuildAsk::Own ask = GuildControl::Asked<GuildAsk::Own>();
    if (disbands) {
        const auto answer = co_await Ask(GuildApi::DisbandGuild(ask), GuildControl::TellRefusal);
        if (!answer) co_return;
    } else {
        const auto answer = co_await Ask(GuildApi::QuitGuild(ask), GuildControl::TellRefusal);
        if (!answer) co_return;
        GuildReports::clan_action(GuildActionEnum::Leave);
    }
    FireNow(LeaveGuildEventArgs{});
}

}  // namespace

// The last one turns off the light.
Task<> LeaveGuild() {
    const auto limit =
        co_await Ask(GuildApi::CheckQuitGuild(GuildControl::Asked<GuildAsk::Own>()), GuildControl::TellRefusal);
    if (!limit) co_return;
    const bool leads = GuildControl::MemberRole() == GuildRoleEnum::leader,
               isLast = GuildControl::Instance().GuildDetail->currentMembers <= 1;
    UIDialogPro question{.CallConfirm = [disbands = leads && isLast] { Go(disbands).Start(); },
                         .CallCancel = [] {},
                         .TextConfirm = "Confirm",
                         .TextCancel = "Cancel",
                         .IsConnectionError = false};
    if (leads) {
        question.TextContent = isLast ? "Are you sure you want to disband the Guild?" : "Confirm to leave the guild?";
    } else {
        std::string warning = Texts::Get("Tip/Are you sure you want to leave? You won't be able to rejoin for #Time#!");
        StringUtility::Replace(warning, "#Time#",
                               DateTimeUtility::doFormatDateStr(limit->sameGuildJoinLimitTime / 1000));
        question.TextContent = warning;
        question.IsNoPrefix = true;
    }
    OpenUIForm(EnumUIForm::Disconnect, question);
}

}  // namespace kelvrax
