/*
 * Takes the player from home into the guild's scene, on a chosen page if one is asked for.
 * EnterGuild is the way in for the icon and the home links alike; it turns some players away early
 * and then starts Enter, which fetches the guild, tells of a removal for absence if there was one,
 * and checks whether the page can be opened. The page travels to the next scene in GuildControl's
 * NeedOpenForm, which GuildMainView takes out when it is shown.
 */
#include "social/guild/GuildEntry.h"

#include "data/player/KeyValueDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/events/NavigationEvents.h"
#include "guild/GuildControl.h"
#include "net/login/GuestFeatureGuard.h"
#include "social/guild/quests/GuildQuests.h"
#include "social/guildwar/GuildWarControl.h"
#include "ui/Ask.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/home/HomeLink.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/home/TellLock.h"

namespace kelvrax {
namespace {

constexpr const char* Module = "Guild";

// Who was away for so long that the guild went on without them learns it first.
Task<> TellAbsence(MemberNotification notice) {
    co_await TellPlayer("Tips", "Inactive for 20 days, You've been removed from the guild. Come back soon!", "Confirm");
    // Cleared before the request goes out, so a failed request doesn't bring the same message up
    // again. notice is a copy and outlives the reset.
    GuildControl::Instance().Notification.reset();
    GuildAsk::Notification ask = GuildControl::Asked<GuildAsk::Notification>();
    ask.notificationId = notice.id;
    co_await GuildApi::ReadGuildNotifications(ask);
}

Task<> Enter(EnumUIForm page) {
    {
        // The wait ends with this block, before TellAbsence asks for a tap.
        const NetWait wait;
        const bool answered = co_await GuildControl::GetMemberGuildDetail();
        if (!answered) co_return ShowNoAnswer();
        // Who was let in meanwhile has quests from now on.
        const bool isNew = GuildControl::GuildId() > 0 && !GuildTaskController::Instance().panel;
        if (isNew) co_await GuildTaskController::GetGuildQuestPanel();
    }
    if (const auto notice = GuildControl::Instance().Notification) co_await TellAbsence(*notice);
    if (page == EnumUIForm::GuildRaidHome) {  // it opens with what the server says of it
        const bool isOpen = GuildControl::CanUnlockGuildRaid();
        if (isOpen) co_await GuildControl::GetGuildRaidDetail();
        const auto& raid = GuildControl::Instance().RaidDetail;
        // Without access, without an answer, or with exitGuildsFlag at 1, the hall still opens,
        // just with no raid page.
        if (!isOpen || !raid || raid->exitGuildsFlag == 1) page = EnumUIForm::None;
    }
    if (page == EnumUIForm::GuildWarHome) {
        if (GuildControl::Instance().GuildDetail) co_await GuildWarDataManage::GetMyGuildWarInfo();
        if (!GuildWarControl::CanUnlockGuildWar()) page = EnumUIForm::None;
    }
    if (!GuildControl::Instance().GuildDetail) page = EnumUIForm::None;
    // Has to be set before the scene changes; without a guild it is None by now.
    GuildControl::Instance().NeedOpenForm = static_cast<int>(page);
    CATransition::Show([] {
        constexpr int GuildHall = 800;
        Fire(ChangeSceneEventArgs{.SceneId = GuildHall, .CurrentWorldId = 1});
    });
}

class GuildIcon final : public SpecialUnlockHandler {
    std::string DotName() const override { return "guild"; }
    bool PreOpenForm(HomeIconButton&, bool) override {
        EnterGuild();
        return false;
    }
};
REGISTER_HOME_ICON(GuildIcon, "Common", 51);
REGISTER_HOME_LINK(Guild, "Guild", [] { EnterGuild(); });
REGISTER_HOME_LINK(GuildDonate, "GuildDonate", [] { EnterGuild(EnumUIForm::GuildDonation); });
REGISTER_HOME_LINK(GuildRaid, "GuildRaid", [] { EnterGuild(EnumUIForm::GuildRaidHome); });
REGISTER_HOME_LINK(GuildWar, "GuildWar", [] { EnterGuild(EnumUIForm::GuildWarHome); });

}  // namespace

void EnterGuild(EnumUIForm page) {
    if (!MemberDataManager::IsUnlocked(Module)) return void(TellLock(Module));
    if (KeyValueDataManager::IsVipPlus())
        return ShowTip("You are an unauthorized user. Access to this module is prohibited.");
    // TryBlock is true for a guest who is kept out. Nobody waits for Enter once it has started.
    if (!GuestFeatureGuard::TryBlock(GuestRestrictedFeature::Guild)) Enter(page).Start();
}

}  // namespace kelvrax
