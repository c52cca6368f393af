/*
 * Keeps what is known of the player's guild and answers from it what screens, dots and privileges
 * ask. At the start Load calls Renew, which fetches the guild through GetMemberGuildDetail; Enter
 * or Leave then changes the state shared through the instance, and events announce it. Refusals go
 * through OnRefusal, which corrects that state when the code shows it to be out of date.
 */
#include "guild/GuildControl.h"

#include <sstream>

#include "data/EnumMaterial.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Dots.h"
#include "data/player/boosts/PrivilegeSource.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "data/tables/catalogue/DataGameConfig.h"
#include "data/tables/tasks/DataSettingTask.h"
#include "engine/base/Utf8.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "guild/GuildEvents.h"
#include "net/chat/ChatWebSocketHelper.h"
#include "net/login/GuestFeatureGuard.h"
#include "ui/Ask.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {
namespace {

constexpr Value<std::string> VersionKey{"guild.data.version.key"};
constexpr const char* RaidGuide = "58";

// By the day. The server inside the game counts them, too, but a crash can take the end of its file.
constexpr PerSeason<int> Donations{"guild.donations"};

// Who is in no guild yet is asked, too: neighbours may have let them in, or invite them. False: there was no answer.
Task<bool> Load() {
    // Registered before the checks below, so that a new day also renews a guild joined after a
    // start without one.
    CrossDayComponent::Instance().AddCrossDayAction("guild", [] {  // there are new donations
        if (GuildControl::Instance().GuildDetail) GuildControl::Renew().Start();
    });
    if (!MemberDataManager::IsUnlocked("Guild") || KeyValueDataManager::IsVipPlus() ||
        GuestFeatureGuard::IsCurrentGuest())
        co_return true;
    co_await GuildControl::Renew();  // its quests hear of it, too, should it be known only later
    // Renew does not return whether it was answered. MemberId starts at 0 and an answer sets it,
    // so 0 means there was none.
    if (GuildControl::Instance().MemberId == 0) co_return false;
    GuildAsk::Search ask = GuildControl::Asked<GuildAsk::Search>();
    const auto notices = co_await GuildApi::GetMemberNotifications(ask);
    for (const MemberNotification& notice : notices->list) {
        if (notice.type != MemberNotification::RemovedAsInactive) continue;
        GuildControl::Instance().Notification = notice;
        break;
    }
    co_return true;
}
const StartStep load(StartTurn::Settling, "the guild", Load);  // its quests and its war load after it

const PrivilegeSource privileges("GuildPrivilege", [](const DRSettingPrivilege& row) {
    // At least 1, even where the condition is no number and atoi gives 0: otherwise a player
    // without a guild, at level 0, would have the privilege.
    return GuildControl::GuildLevel() >= std::max(std::atoi(row.EffectiveCondition.c_str()), 1);
});

const Dot applications("guild.applications", GuildControl::HasApprovalList);
const Dot raids("guild.raid.fights", GuildControl::HasUnusedRaidCount);
const Dot raidTasks("guild.raid.tasks", GuildControl::HasUnclaimedTaskReward);

// Whose raid the player may enter; null: none, as on the first day after leaving another guild.
const GuildDetailDto* RaidingGuild() {
    constexpr std::int64_t Day = 86'400'000;  // ms
    const auto& guild = GuildControl::Instance().GuildDetail;
    // lastExitGuildTime is compared as a span, not as a date: 3'600'000, an hour, still bars the
    // player, and so does exactly one day. A missing value counts as long enough.
    const bool mayEnter =
        guild && GuildControl::HasPlayedUnlockGuildRaidGuide() && guild->lastExitGuildTime.value_or(Day + 1) > Day;
    // Points into the shared GuildDetail, which Leave empties, so it must not be kept across a
    // wait.
    return mayEnter ? &*guild : nullptr;
}

Task<> TellRemoval() {
    co_await TellPlayer("Tips", "You have been removed from the guild by the leader.", "Confirm");
    // After Renew the guild is already gone here; after a refused request it stays known until the
    // dialog is over.
    GuildControl::Leave();
    FireNow(LeaveGuildEventArgs{});
}

// Takes its request by value, because the routine outlives the call that starts it with a
// temporary.
Task<> SendInvitation(GuildAsk::Invite ask) {
    const bool sure = co_await AskPlayer("Tips", "您确定要邀请该玩家加入公会吗？");
    if (!sure) co_return;
    const auto refused = [](int code) {
        // Here the code speaks of the invited player. OnRefusal would take it for this one and
        // renew the guild.
        if (code == GuildCode::InGuild) return ShowTip("该玩家已有公会，无法邀请。");
        GuildControl::OnRefusal(code);
    };
    const auto answer = co_await Ask(GuildApi::InviteToGuild(ask), refused);
    if (answer) ShowTip("邀请发送成功");
}

}  // namespace

std::string GuildControl::Channel() {
    return CurrentUserInfoManager::Instance().Channel;
}

std::optional<std::string> GuildControl::DataVersionKey() {
    return VersionKey.Find();
}
void GuildControl::KeepDataVersionKey(const std::string& key) {
    VersionKey.Set(key);
}

std::int64_t GuildControl::GuildId() {
    return Instance().GuildDetail ? Instance().GuildDetail->id : 0;
}
int GuildControl::GuildLevel() {
    return Instance().GuildDetail ? Instance().GuildDetail->level : 0;
}
GuildPrices GuildControl::Prices() {
    return GetData<DataGameConfig>().Get<GuildPrices>("GuildPrices").value();
}
int GuildControl::DonationsToday() {
    // Without a guild the day's limit counts as used up, so no donation is left.
    if (!Instance().GuildDetail) return Prices().donate.perDay;
    const auto today = std::chrono::floor<std::chrono::days>(ServerTimeComponent::GetServerTime());
    // Either count may lag behind, so the larger one holds: 1 from the server and 2 kept here make
    // 2.
    return std::max(Instance().GuildDetail->todayDonationCount.value_or(0),
                    Donations.Get(today.time_since_epoch().count()));
}
// The day must be counted from the epoch of the server time, since DonationsToday looks it up that
// way.
void GuildControl::KeepDonations(std::int64_t day, int count) {
    Donations.Set(day, count);
}

GuildRoleEnum GuildControl::MemberRole() {
    const auto& guild = Instance().GuildDetail;
    // A role name that the enum does not know counts as a plain member, who may not invite.
    return guild ? rec::FromName<GuildRoleEnum>(guild->role).value_or(GuildRoleEnum::member) : GuildRoleEnum::member;
}

Task<bool> GuildControl::GetMemberGuildDetail() {
    const auto answer = co_await GuildApi::GetMemberGuildDetail(Asked<GuildAsk::Own>());
    if (!answer) co_return false;
    // Leave comes before the new values and Enter after them: Enter hands MemberId to the chat and
    // sets the pending invitations to 0. Without an answer none of this is touched.
    if (!answer->guildDetail) Leave();
    Instance().MemberId = answer->memberId;
    Instance().PendingInvitationCount = answer->pendingInvitationCount;
    if (answer->guildDetail) Enter(*answer->guildDetail);
    co_return true;
}

Task<> GuildControl::Renew() {
    // Must be read before the request, which itself changes GuildDetail: comparing both states
    // tells an update from joining and from a removal. For a player who was and is in no guild,
    // none of the three cases applies.
    const bool wasIn = Instance().GuildDetail.has_value();
    const bool isKnown = co_await GetMemberGuildDetail();
    const auto& guild = Instance().GuildDetail;
    if (!isKnown) co_return;
    if (guild && wasIn)
        FireNow(UpdateGuildInfoEventArgs{*guild});
    else if (guild)
        FireNow(JoinGuildEventArgs{*guild});
    else if (wasIn)
        OnRefusal(GuildCode::Removed);
}

Task<bool> GuildControl::GetGuildRaidDetail() {
    const GuildRaidAsk::Own ask{Channel()};
    const auto answer = co_await Ask(GuildRaidApi::GetMemberGuildRaidDetail(ask));
    // Unlike the guild, the raid is not kept without an answer: the old one is dropped either way,
    // though only once the request is over.
    Instance().RaidDetail.reset();
    if (answer) Instance().RaidDetail = *answer;
    co_return static_cast<bool>(answer);
}

// MemberId must be set before, since the chat gets it here. The events come last, so that
// listeners find the new guild.
void GuildControl::Enter(const GuildDetailDto& guild) {
    Instance().GuildDetail = guild;
    Instance().PendingInvitationCount = 0;
    ChatWebSocketHelper::SetGuildMember(Instance().MemberId);
    Fire(GuildRedPointEventArgs{});
    Fire(DotsChanged{});
}

// Also runs for a player who was in no guild, so it must bear repetition. MemberId and
// PendingInvitationCount stay as they are; only the chat is given 0.
void GuildControl::Leave() {
    Instance().GuildDetail.reset();
    Instance().GuildApplicationDtoList.clear();
    Instance().RaidDetail.reset();
    FireNow(GuildLeft{});
    ChatWebSocketHelper::SetGuildMember(0);
    Fire(GuildRedPointEventArgs{});
    Fire(DotsChanged{});
}

bool GuildControl::CanInvite() {
    return Instance().GuildDetail && MemberRole() != GuildRoleEnum::member;
}

bool GuildControl::CanInvite(std::int64_t memberId, const std::string& guildName) {
    if (!CanInvite() || memberId <= 0) return false;
    const GuildDetailDto& guild = *Instance().GuildDetail;
    // An empty name of the own guild is not compared, as it would equal the empty guildName of a
    // player without one; the list of members then decides alone.
    return (guild.name.empty() || guild.name != guildName) &&
           !std::ranges::count(guild.guildMembers, memberId, &GuildMemberInfoDto::memberId);
}

void GuildControl::InviteToGuild(std::int64_t memberId) {
    SendInvitation({Channel(), memberId}).Start();
}

void GuildControl::TellRefusal(int code) {
    static const std::map<int, const char*> tips{
        {GuildCode::SoldOut, "Cannot purchase this product any more."},
        {GuildCode::NameTaken, "Guild name is duplicate!"},
        {GuildCode::InGuild, "You are already in the guild. No further application needed."},
        {GuildCode::NotFound, "Guild not found!"},
        {GuildCode::Applied, "Guild join request sent. You cannot apply again"},
        {GuildCode::Full, "Member limit reached and cannot be joined."},
        {GuildCode::NotAllowed, "Insufficient permissions to perform this action."},
        {GuildCode::DonationsDone, "The daily donation limit for the guild has been reached."},
        {GuildCode::TooManyVice, "The number of vice leaders has reached the limit."},
        {GuildCode::BadName, "The guild name contains illegal content, please modify and try again"},
        {GuildCode::BadBulletin, "The guild bulletin contains illegal content, please modify and try again"},
        {GuildCode::NotInGuild, "You have been removed from the guild!"},
        {GuildCode::Tomorrow, "Come back tomorrow"},
        {GuildCode::RaidTomorrow, "Can challenge 1 day after changing guild"},
        {GuildCode::Claimed, "The reward has been claimed."},
        {GuildCode::RaidEnding, "The current Guild Raid is ending soon. Entrance is closed now. "},
        {GuildCode::NotRanked, "Not ranked yet."},
        {GuildCode::SignedUp, "Successfully Sign Up"},
        {GuildCode::RaidSettling, "The current guild raid has ended and is now being settled!"},
        {GuildCode::RaidLocked, "The guild raid is currently locked and unavailable to play!"},
        {GuildCode::BossFallen, "This boss has been defeated by another player."},
        {GuildCode::TakenBefore, "Reward has been claimed!"},
        {GuildCode::QuestsOver, "The task status is outdated, please recheck it."},
        {GuildCode::PeriodClaimed,
         "You have already claimed the reward for this period. Please claim again in the next period."},
        {GuildCode::WarFirst, "Please complete the current Guild War first."},
        {GuildCode::WarGoesOn, "The guild has joined the Guild War and cannot be disbanded."},
        {GuildCode::NotEnoughCoins, "Insufficient guild coins."},
    };
    // A missing answer is no refusal by the server and has its own notice. A code without a tip
    // shows nothing.
    if (code == Reply<Nothing>::NoAnswer) return ShowNoAnswer();
    Tell(tips, code);
}

void GuildControl::OnRefusal(int code) {
    if (code == GuildCode::InGuild) Renew().Start();  // the answer that said so was lost
    // Here the guild is forgotten at once, and TellRefusal still shows its tip. Removed brings a
    // dialog instead.
    if (code == GuildCode::NotInGuild) {
        Leave();
        FireNow(LeaveGuildEventArgs{});
    }
    if (code != GuildCode::Removed) return TellRefusal(code);
    static engine::Ref<engine::Routine> telling;  // several answers may say so at once
    if (!telling) telling = TellRemoval().Start();
}

void GuildControl::Tell(const std::map<int, const char*>& tips, int code) {
    if (const auto tip = tips.find(code); tip != tips.end()) ShowTip(tip->second);
}

bool GuildControl::IsNameLegal(const std::string& name) {
    constexpr std::size_t Shortest = 2, Longest = 18;
    const std::u32string letters = engine::Utf8::Decode(name);
    // Counts UTF-16 units: a letter beyond 0xFFFF, such as an emoji, takes two, so nine of them
    // reach the limit of 18.
    const auto length =
        letters.size() + std::ranges::count_if(letters, [](char32_t letter) { return letter > 0xFFFF; });
    // Looking at bytes is enough, as UTF-8 uses those below 128 for ASCII alone. Taken as signed,
    // the others could be negative and pass for control characters.
    const bool hasControl =
        std::ranges::any_of(name, [](unsigned char letter) { return letter < ' ' || letter == 127; });
    const char* wrong = nullptr;
    // The empty name is sorted out first, because front and back need a letter.
    if (name.empty())
        wrong = "Guild name cannot be empty!";
    else if (length < Shortest || length > Longest)
        wrong = "You can enter 2 to 18 characters.";
    else if (hasControl || name.front() == ' ' || name.back() == ' ')
        wrong = "Guild name contains invalid characters.";
    if (wrong) ShowTip(wrong);
    return !wrong;
}

GuildEmblemData GuildControl::GetEmblemData(const std::string& logo) {
    std::vector<int> parts;
    std::istringstream ids(logo);
    for (std::string part; std::getline(ids, part, '_');)
        if (!part.empty()) parts.push_back(std::atoi(part.c_str()));
    // "2_5_3" gives 2, 5 and 3; empty parts are skipped and those after the third ignored. Fewer
    // than three give the default emblem, 1 in each field.
    if (parts.size() < 3) return {};
    return {parts[0], parts[1], parts[2]};
}

std::string GuildControl::GetGuildRoleName(GuildRoleEnum role) {
    switch (role) {
        case GuildRoleEnum::leader:
            return "<color=#ff8380>[Leader]</color>";
        case GuildRoleEnum::vice_leader:
            return "<color=#FFCB66>[Vice Leader]</color>";
        case GuildRoleEnum::member:
            return "<color=#FFEEC0>[Member]</color>";
    }
    return "";
}

std::string GuildControl::GetLanguageName(const std::string& language) {
    static const std::map<std::string, std::string> names{
        {"English", "English"},       {"en", "English"},
        {"Chinese", "简体中文"},      {"TraditionalChinese", "繁體中文"},
        {"Japanese", "日本語"},       {"Korean", "한국어"},
        {"Russian", "Русский"},       {"Thai", "Thai"},
        {"Vietnamese", "Tiếng Việt"}, {"Indonesian", "Bahasa Indonesia"},
        {"Turkish", "Türkçe"},        {"Polish", "Polski"},
        {"Romanian", "Limba Română"}};
    const auto name = names.find(language);
    return name == names.end() ? language : name->second;
}

bool GuildControl::HasApprovalList() {
    return !Instance().GuildApplicationDtoList.empty();
}

bool GuildControl::HasUnusedRaidCount() {
    const GuildDetailDto* guild = RaidingGuild();
    return guild && guild->remainRaidCount.value_or(0) > 0;
}

bool GuildControl::HasUnclaimedTaskReward() {
    const GuildDetailDto* guild = RaidingGuild();
    if (!guild) return false;
    const std::vector<std::int32_t> claimed = RaidTasksTaken.Get();
    const bool hasEther = guild->etherStatus == 1;
    const auto givesEther = [](const DRSettingTask& task) {
        const auto rewards = RewardUtil::Read(task.TaskReward);
        return std::ranges::count(rewards, static_cast<int>(EnumMaterial::EtherEssence), &RewardsDto::Id) > 0;
    };
    return std::ranges::any_of(GetData<DataSettingTask>().FindAllTaskByCategory("GuildRaid"), [&](const auto* task) {
        // A missing total counts as reached. With a condition of 5000, a total of 4999 does not.
        const bool reached = guild->raidTotalDamage.value_or(task->TaskCondition) >= task->TaskCondition;
        // Tasks whose rewards include EtherEssence count only while etherStatus is 1.
        return reached && (hasEther || !givesEther(*task)) && !std::ranges::count(claimed, task->Id);
    });
}

bool GuildControl::HasPlayedUnlockGuildRaidGuide() {
    return !MemberUnlockModelRecord::Find(RaidGuide).UnlockModelId.empty();
}

bool GuildControl::CanUnlockGuildRaid() {
    const auto& guild = Instance().GuildDetail;
    // The start of the first raid must be known and past, compared in milliseconds, and the guild
    // at level 3 or higher.
    return guild && !KeyValueDataManager::IsVipPlus() && RestrictedModuleReleaseController::IsRelease("GuildRaid") &&
           guild->firstRaidStartTime && *guild->firstRaidStartTime < ServerTimeComponent::GetMillisecondTimestamp() &&
           guild->level > 2;
}

std::string GuildDefinitions::GetLevelNameByLevel(int raidLevel) {
    // The clamp to 1 to 8 keeps the cast within the named values of the enum: 0 gives "Novice", 3
    // "Elite" and 12 "Immortal".
    return std::string(rec::NameOf(static_cast<GuildRaidLevel>(GetRankIcon(raidLevel))));
}
std::string GuildDefinitions::GetNameByLevel(int raidLevel) {
    return GetLevelNameByLevel(raidLevel) + " League";
}

}  // namespace kelvrax
