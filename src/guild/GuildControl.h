// What the player's guild is and how the player stands in it, as the server told it last; and the rules that all guild
// screens share.
#pragma once

#include "data/player/Value.h"
#include "engine/app/Session.h"
#include "engine/motion/Task.h"
#include "net/guild/GuildApi.h"
#include "net/guild/GuildRaidApi.h"

namespace kelvrax {

inline constexpr Value<std::vector<std::int32_t>> RaidTasksTaken{"guild.raid.task.get.reward"};  // in this week

NAMED_ENUM(GuildRaidLevel, Novice = 1, Vanguard, Elite, Expert, Master, Hero, Legend, Immortal)

struct GuildEmblemData {  // each counted from 1
    int patternId = 1, designId = 1, colorId = 1;
};

class GuildControl : public engine::Singleton<GuildControl> {
public:
    std::optional<GuildDetailDto> GuildDetail;  // none: in no guild, or not known yet
    std::vector<GuildApplicationDto> GuildApplicationDtoList;
    std::int64_t MemberId = 0;
    int PendingInvitationCount = 0;
    std::optional<MemberNotification> Notification;  // the player was removed while away
    std::optional<GuildRaidDetailDto> RaidDetail;
    std::int64_t SaveKey = 0;    // of the raid battle under way
    bool IgnoreTmpBuff = false;  // the next raid begins without the fountain's blessings
    int NeedOpenForm = 0;        // of EnumUIForm; the guild's home shows it first; 0: the guild itself

    static std::int64_t GuildId();
    static int GuildLevel();  // 0 without a guild
    static GuildPrices Prices();
    static int DonationsToday();
    static void KeepDonations(std::int64_t day, int count);
    static GuildRoleEnum MemberRole();

    // Requests say whose they are, and what the server sent last.
    template <class T>
    static T Asked(T ask = {}) {
        ask.channel = Channel();
        if constexpr (requires { ask.dataVersionKey; }) ask.dataVersionKey = DataVersionKey();
        return ask;
    }
    static std::optional<std::string> DataVersionKey();
    static void KeepDataVersionKey(const std::string& key);

    // Both: whether the server has answered. Without an answer the guild stays what it was: its screens are open and
    // its privileges count.
    static engine::Task<bool> GetMemberGuildDetail();
    static engine::Task<> Renew();  // the same, and all pages hear of it; also who has found or lost a guild meanwhile
    static engine::Task<bool> GetGuildRaidDetail();
    static void Enter(const GuildDetailDto& guild);  // the player has joined it or knows more of it
    static void Leave();                             // everything that was known of the guild is forgotten

    static bool CanInvite();  // the player leads a guild, or helps to
    static bool CanInvite(std::int64_t memberId, const std::string& guildName);  // and they aren't in it
    static void InviteToGuild(std::int64_t memberId);  // once the player has confirmed it; tells how it went

    // Tells why the server refuses; who is in a guild by now, or in none any more, also sees so. Ask takes it.
    static void OnRefusal(int code);
    static void Tell(const std::map<int, const char*>& tips, int code);  // the one for that code; none: nothing
    static bool IsNameLegal(const std::string& name);                    // else tells why
    static GuildEmblemData GetEmblemData(const std::string& logo);
    static std::string GetGuildRoleName(GuildRoleEnum role);          // "<color=…>[Vice Leader]</color>"
    static std::string GetLanguageName(const std::string& language);  // as its speakers call it

    static bool HasApprovalList();
    static bool HasUnusedRaidCount();
    static bool HasUnclaimedTaskReward();  // of the raid
    static bool HasPlayedUnlockGuildRaidGuide();
    static bool CanUnlockGuildRaid();

private:
    static std::string Channel();
    static void TellRefusal(int code);
};

// The raid's leagues, "Elite League"; levels beyond the last ones count as these.
class GuildDefinitions {
public:
    static constexpr int MinRank = 1, MaxRank = 8;
    static int GetRankIcon(int raidLevel) { return std::clamp(raidLevel, MinRank, MaxRank); }
    static std::string GetLevelNameByLevel(int raidLevel);
    static std::string GetNameByLevel(int raidLevel);
};

}  // namespace kelvrax
