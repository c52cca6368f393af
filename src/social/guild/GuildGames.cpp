/*
 * Shows which guild games are open, marks a newly opened one once, and leads into them. Refresh
 * does the showing: it may open one unlock form through Unlock, whose completion can call Refresh
 * again, and it then sets both buttons. EnterRaid and EnterWar serve clicks and quest links alike
 * and go by the lock state that the last Refresh left in the buttons, so Refresh has to run before
 * they can let anyone in.
 */
#include "social/guild/GuildGames.h"

#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "guild/GuildControl.h"
#include "social/guildwar/GuildWarControl.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {

void GuildGameButton::Show(engine::Scope& page, bool unlocked) {
    unlocked_ = unlocked;
    parts_.open.SetActive(unlocked);
    parts_.lock.SetActive(!unlocked);
    // A locked game leaves the mark alone, so the light still comes on at the first showing after
    // it opens.
    if (!unlocked || parts_.seen.Get()) return;
    StoreNowOrLater([seen = parts_.seen] { seen.Set(true); });
    parts_.light.SetActive(true);
    // The light may be gone before the delay is over, hence the Ref.
    page.DoDelay(1, [light = Ref<Node>(parts_.light)] {
        if (light) light->SetActive(false);
    });
}

void GuildGames::OnInit() {
    Click(btnActivity, &GuildGames::EnterRaid);
    Click(btnTournament, &GuildGames::EnterWar);
    raidTabTip.Follow("guild.raid");
    warTabTip.Follow("guild.war");
}

void GuildGames::OnShow() {
    On<QuestGoToPagesEventArgs>([this](const QuestGoToPagesEventArgs& to) {
        if (to.PageType == "GuildRaidHome") Run(EnterRaid());
        if (to.PageType == "GuildWar") Run(EnterWar());
    });
    Run(LearnOfWar());
}

void GuildGames::Refresh() {
    const bool isRaidOpen = GuildControl::CanUnlockGuildRaid(), isWarOpen = GuildWarControl::CanUnlockGuildWar();
    if (isRaidOpen && !GuildControl::HasPlayedUnlockGuildRaidGuide())
        Unlock("GuildRaid");
    else if (isWarOpen && !MemberDataManager::IsUnlocked("GuildWar"))
        Unlock("GuildWar");
    raid_.Show(*this, isRaidOpen);
    // The button goes by IsOpen; isWarOpen only decides on the unlock form above.
    war_.Show(*this, GuildWarControl::IsOpen());
}

// One after the other: its end asks for the next one. What can't be stored now comes again with the guild's next
// change.
void GuildGames::Unlock(const char* module) {
    if (unlock_) return;
    const auto goOn = [view = Ref<GuildGames>(*this), module] {
        if (!view) return;
        // Must be empty before Refresh, or Unlock would return at its first line and the next game
        // would have to wait.
        view->unlock_ = nullptr;
        if (GuildControl::Instance().GuildDetail && MemberDataManager::IsUnlocked(module)) view->Refresh();
    };
    unlock_ = OpenUIForm(EnumUIForm::UnlockModule,
                         UnlockUIFormParam{.UnlockEnum = module, .SkipFlyIcon = true, .OnCompleted = goOn});
}

// Who has joined a guild after the start hears of its war here.
Task<> GuildGames::LearnOfWar() {
    if (GuildWarDataManage::Instance().CurrentSeasonInfo) co_return;
    co_await GuildWarDataManage::Load();
    // The guild may be gone after the wait, so it is checked here.
    if (GuildWarDataManage::Instance().CurrentSeasonInfo && GuildControl::Instance().GuildDetail) Refresh();
}

Task<> GuildGames::EnterRaid() {
    if (!raid_.IsUnlocked()) co_return ShowTip("Guild Level 3 to Unlock Guild Raid");
    const bool answered = co_await GuildControl::GetGuildRaidDetail();
    if (!answered) co_return;
    const GuildRaidDetailDto& raid = *GuildControl::Instance().RaidDetail;
    // The same flag makes Enter drop the raid page without a word.
    if (raid.exitGuildsFlag == 1) co_return ShowTip("Can challenge 1 day after changing guild");
    OpenUIForm(EnumUIForm::GuildRaidHome, raid);
}

Task<> GuildGames::EnterWar() {
    if (!war_.IsUnlocked())
        co_return ShowTip(GuildControl::Instance().GuildDetail->level < 3 ? "Guild Level 3 to Unlock Guild War"
                                                                          : "This feature is not available yet.");
    const bool goesOn = co_await GuildWarDataManage::GetMyGuildWarInfo();
    if (goesOn) OpenUIForm(EnumUIForm::GuildWarHome);
}

}  // namespace kelvrax
