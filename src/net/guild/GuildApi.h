// What game and server tell each other of guilds: who is in them, who asks to join, donations, the guild's shop. The
// raid has GuildRaidApi.h, the week's quests GuildTaskApi.h.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "net/Endpoint.h"
#include "net/PlayerCard.h"

namespace kelvrax {

// The records below carry roles and ways to join as text in these very names, so renaming a value
// breaks the match with what the server sends.
NAMED_ENUM(GuildRoleEnum, leader, vice_leader, member)
NAMED_ENUM(GuildJoinType, free, apply)
NAMED_ENUM(GuildMaterialTypeEnum, GuildCoin)

// Why the server refuses.
namespace GuildCode {
// A plain enum inside a namespace: the values compare with an int code without a cast, yet need
// GuildCode:: before them. Each number is written out because the row has gaps, as from 604 to
// 607, and a new entry must not shift the others.
enum : int {
    SoldOut = 412,
    NameTaken = 601,
    InGuild = 602,
    NotFound = 603,
    Applied = 604,
    Full = 607,
    NotAllowed = 608,
    NoneFree = 610,
    MemberGone = 611,
    Processed = 616,
    Removed = 617,
    DonationsDone = 618,
    TooManyVice = 619,
    BadName = 620,
    BadBulletin = 621,
    NotInGuild = 622,
    Tomorrow = 623,
    RaidTomorrow = 624,
    Claimed = 625,
    RaidEnding = 626,
    NotRanked = 627,
    SignedUp = 628,
    RaidSettling = 629,
    RaidLocked = 630,
    BossFallen = 631,
    TakenBefore = 633,
    QuestsOver = 634,
    PeriodClaimed = 635,
    WarFirst = 734,
    WarGoesOn = 735,
    NotEnoughCoins = 755
};
}

// ---- a guild and its members

struct GuildMemberInfoDto {
    std::int64_t memberId = 0;
    std::string avatar, name, country;
    // Empty if the server sends no value, which differs from a power of 0; ToPlayerCard makes 0 of
    // both.
    std::optional<std::int64_t> fightingCapacity;
    std::string role;  // of GuildRoleEnum
    std::int64_t contribution = 0, totalContribution = 0;
    std::int32_t onlineState = 0;  // 1: online
    std::int64_t lastActive = 0;   // ms
    std::optional<std::int32_t> CurrentAvatarFrameId;
    std::optional<std::int64_t> CurrentAvatarFrameExpiredTime;
    std::optional<std::int32_t> nickColor;
    std::optional<std::int64_t> nickExpiredTime;
    std::int32_t memberStatus = 0;  // 1, 2: restricted; the profile of 2 stays closed
    // A member has to stand in this list as well to be part of the message; one that is only
    // declared keeps its default.
    FIELDS(memberId, avatar, name, country, fightingCapacity, role, contribution, totalContribution, onlineState,
           lastActive, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime, nickColor, nickExpiredTime, memberStatus)

    PlayerCard ToPlayerCard() const {
        // The initializers must keep the order in which PlayerCard declares its members, or this
        // doesn't compile. memberStatus isn't passed on, so who has to respect a restriction must
        // read it from this record and not from the card.
        return {.memberId = memberId,
                .name = name,
                .countryCode = country,
                .head = HeadOf(avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime),
                .nickColor = nickColor.value_or(0),
                .power = static_cast<double>(fightingCapacity.value_or(0)),
                .online = onlineState == 1};
    }
};

// The same record describes the player's own guild, the guilds of a search and the one in an
// invitation. Check the optional members before use, whichever answer it came with.
struct GuildDetailDto {  // with how the player stands in it
    std::int64_t id = 0;
    std::string uid, name;
    std::string logo;  // pattern, design and colour, joined by "_"
    std::string announcement;
    std::int32_t level = 0;
    std::optional<std::int64_t> maxLevel, experience, maxExperience;
    std::int32_t currentMembers = 0, maxMembers = 0;
    std::string joinType;       // of GuildJoinType
    // Belongs together with joinLimitChapter: the number says nothing without the mode it is
    // counted in, so change both at once.
    std::string joinLimitMode;  // of GameMode: the world that joiners must have reached there
    std::int32_t joinLimitChapter = 0;
    std::string language;
    std::string role;  // the player's
    std::optional<std::int32_t> todayDonationCount;
    std::optional<std::int64_t> fightingCapacity;
    std::vector<GuildMemberInfoDto> guildMembers;
    // A span and not a date: 3600000 means an hour ago at the time of the answer. It gets out of
    // date while the record is kept, so add the time since then before comparing it with a waiting
    // time.
    std::optional<std::int64_t> lastExitGuildTime;  // ms since the player left a guild
    std::optional<std::int32_t> raidTotalCount;
    std::optional<std::int64_t> raidTotalDamage, remainRaidCount, firstRaidStartTime;
    std::optional<std::int32_t> signRaidStatus, guildWarSignUp, guildWarCharge, guildWarBattle, guildQuestTask;
    std::int32_t isApply = 0;  // 1: the player has applied
    std::optional<std::int64_t> guildCoins;
    std::optional<std::int32_t> etherStatus;  // 1: raid rewards may hold ether
    std::string rankGuildWarEnum, rankGuildWarName;
    FIELDS(id, uid, name, logo, announcement, level, maxLevel, experience, maxExperience, currentMembers, maxMembers,
           joinType, joinLimitMode, joinLimitChapter, language, role, todayDonationCount, fightingCapacity,
           guildMembers, lastExitGuildTime, raidTotalCount, raidTotalDamage, remainRaidCount, firstRaidStartTime,
           signRaidStatus, guildWarSignUp, guildWarCharge, guildWarBattle, guildQuestTask, isApply, guildCoins,
           etherStatus, rankGuildWarEnum, rankGuildWarName)
};

// FIELDS gets nothing but the members' names, so these are the keys of the message, and changing
// one, even in its capitals, changes what is sent. Only DataVersionKey can be absent: an
// Announcement left empty can't be told from one that was emptied on purpose, so an update should
// start from the guild's present values.
struct GuildReqDto {  // a new guild, or one as it shall be
    std::int64_t Id = 0;
    std::string Name, Logo, Announcement, JoinType, JoinLimitMode;
    std::int32_t JoinLimitChapter = 0;
    std::string Language;
    std::optional<std::string> DataVersionKey;
    FIELDS(Id, Name, Logo, Announcement, JoinType, JoinLimitMode, JoinLimitChapter, Language, DataVersionKey)
};

// Can be passed on wherever a GuildDetailDto is wanted, but copying it into one loses gems.
// FIELDS_AFTER takes over the base's list, so a field added there arrives here too.
struct FoundedGuildDto : GuildDetailDto {
    std::optional<AssetInfoDto> gems;  // that are left
    FIELDS_AFTER(GuildDetailDto, gems)
};

struct GuildDetailRespDto {
    std::optional<GuildDetailDto> guildDetail;  // none: the player is in no guild
    std::int64_t memberId = 0;
    std::int32_t pendingInvitationCount = 0;
    FIELDS(guildDetail, memberId, pendingInvitationCount)
};

// T needs a FIELDS list of its own, as its records are nested in this one. list holds one page, so
// its size isn't the number of all entries.
template <class T>
struct GuildPage {  // as the server sends long lists
    std::int32_t total = 0;
    std::vector<T> list;
    std::int32_t pageNum = 0, pageSize = 0, pages = 0;
    FIELDS(total, list, pageNum, pageSize, pages)
};
using GetAllGuildsRespDto = GuildPage<GuildDetailDto>;

struct GuildApplicationDto {
    // id is the application's number and memberId the applicant's. GuildAsk::Application wants the
    // first, and since both have the same type, a mix-up compiles.
    std::int64_t id = 0, memberId = 0;
    std::string avatar;
    std::optional<std::int32_t> CurrentAvatarFrameId;
    std::optional<std::int64_t> CurrentAvatarFrameExpiredTime;
    std::string name, country;
    std::optional<std::int64_t> fightingCapacity;
    std::int64_t createTime = 0;
    std::int32_t memberStatus = 0;
    FIELDS(id, memberId, avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime, name, country, fightingCapacity,
           createTime, memberStatus)

    PlayerCard ToPlayerCard() const {
        // The record knows neither the colour of the name nor whether the applicant is online, so
        // both keep PlayerCard's defaults.
        return {.memberId = memberId,
                .name = name,
                .countryCode = country,
                .head = HeadOf(avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime),
                .power = static_cast<double>(fightingCapacity.value_or(0))};
    }
};

struct GuildInvitationDto {
    std::int64_t invitationId = 0, createTime = 0;
    // The whole guild comes with each invitation, so it can be shown without asking for its
    // details.
    GuildDetailDto guildDetail;
    FIELDS(invitationId, createTime, guildDetail)
};

// Joining too soon comes back as an ordinary answer and not as a GuildCode, so look at joinStatus
// before guildDetail. For instance, -1 with a remainTime of 7200000 means that the player has to
// wait two hours before joining any guild, while 1 concerns this guild only.
struct JionGuildRespDto {
    std::int32_t joinStatus = 0;             // 0: done; -1: too soon after the last guild; 1: too soon for this one
    std::optional<std::int64_t> remainTime;  // ms
    std::optional<GuildDetailDto> guildDetail;
    FIELDS(joinStatus, remainTime, guildDetail)
};

struct CheckQuitGuildRespDto {
    // Concerns the guild that is being left; the wait before joining others is told by
    // JionGuildRespDto.
    std::int64_t sameGuildJoinLimitTime = 0;  // ms until the player may come back
    FIELDS(sameGuildJoinLimitTime)
};

struct MemberNotification {
    static constexpr std::int32_t RemovedAsInactive = 3;

    std::int32_t id = 0;
    std::int64_t memberId = 0;
    std::string title, content;
    std::int32_t type = 0, status = 0;
    std::optional<std::int64_t> createTime, readTime;
    FIELDS(id, memberId, title, content, type, status, createTime, readTime)
};
using MemberNotificationsRespDto = GuildPage<MemberNotification>;

// ---- donations, coins, the ranking, the shop

struct GuildPrices {         // a row of GameConfig.tsv, for the game and the server
    std::int32_t found = 0;  // gems
    struct Donations {
        // Say perDay is 3, gems 20 and brings 50: the three donations of a day cost 0 + 20 + 20 =
        // 40 gems and bring 150 each of experience, coins and contribution.
        std::int32_t perDay = 0, gems = 0;  // the first of a day costs none
        std::int32_t brings = 0;            // as much experience, coins and contribution
        FIELDS(perDay, gems, brings)
    } donate;
    FIELDS(found, donate)
};

struct GuildDonateRespDto {
    // These three are gains, while guildExp, memberGuildCoins and the member's contributions
    // further down are amounts owned. Take over the amounts as they are; adding the gains to them
    // would count the donation twice.
    std::int32_t experience = 0, coins = 0, contribution = 0;  // gained by this donation
    std::int64_t donationsDate = 0;
    std::int32_t donationsCount = 0, remainDonationsCount = 0;  // today
    std::int64_t memberContribution = 0, memberTotalContribution = 0;
    std::int32_t guildLevel = 0, guildMaxLevel = 0;
    std::int64_t guildExp = 0, guildMaxExp = 0, memberGuildCoins = 0;
    std::int32_t maxMembers = 0;
    std::string dataVersionKey;
    // Empty after a day's free donation, so an empty value means unchanged gems and not 0.
    std::optional<AssetInfoDto> gems;  // that are left, where some were taken
    FIELDS(experience, coins, contribution, donationsDate, donationsCount, remainDonationsCount, memberContribution,
           memberTotalContribution, guildLevel, guildMaxLevel, guildExp, guildMaxExp, memberGuildCoins, maxMembers,
           dataVersionKey, gems)
};

struct AddMemberGuildCoinDto {
    std::string AddKey;
    std::int32_t AddNum = 0;
    // A material with the id 12 is written "mt.12"; the prefix tells it from the guild's coins,
    // which have no id.
    std::string AddType;  // "GuildCoin", or "mt." and a material's id
    FIELDS(AddKey, AddNum, AddType)
};

struct AddGuildMaterialRespDto {
    // guildCoins already includes getCoins: with 100 owned and 30 added they are 130 and 30.
    std::int64_t getCoins = 0, guildCoins = 0;  // added; owned now
    std::string dataVersionKey;
    FIELDS(getCoins, guildCoins, dataVersionKey)
};

struct GuildRankItemDto {
    std::int32_t rank = 0;
    std::int64_t guildId = 0;
    std::string name, logo;
    std::optional<std::int64_t> fightingCapacity;
    FIELDS(rank, guildId, name, logo, fightingCapacity)
};

struct GuildRankDto {
    std::vector<GuildRankItemDto> rankList;
    // Comes apart from rankList, so the player's guild needn't be looked for there; it may be
    // empty and has to be checked.
    std::optional<GuildRankItemDto> myGuildRank;
    FIELDS(rankList, myGuildRank)
};

struct GuildShopInfoDto {
    std::int64_t id = 0;
    std::int32_t materialId = 0;
    // Multiply it by the number of purchases for what the player gets: 10 of a material bought 3
    // times makes 30.
    std::int64_t materialNum = 0;  // of one purchase
    std::int32_t price = 0, purchaseCount = 0, limitNum = 0;
    std::int32_t unlockLevel = 0;  // of the guild
    std::int32_t sequence = 0;
    FIELDS(id, materialId, materialNum, price, purchaseCount, limitNum, unlockLevel, sequence)
};

struct GuildShopConfigResp {
    std::int64_t nextResetTime = 0;
    std::vector<GuildShopInfoDto> shopList;
    FIELDS(nextResetTime, shopList)
};

struct GuildShopReqDto {
    std::int64_t ShopId = 0;
    // Starts at 0, so it has to be set even for a single purchase, whereas Discount starts at 1.
    std::int32_t PurchaseCount = 0;
    double Discount = 1;
    std::optional<std::string> DataVersionKey;
    FIELDS(ShopId, PurchaseCount, Discount, DataVersionKey)
};

struct GuildShopPurchaseResp {
    std::int64_t guildCoins = 0;  // left
    std::int32_t shopId = 0, materialId = 0;
    std::int64_t materialNum = 0;
    std::int32_t price = 0, purchaseCount = 0, limitNum = 0;
    std::string dataVersionKey;
    // Both give one balance in two forms: take over either of them, never their sum.
    std::optional<AssetInfoDto> coins;  // the same as guildCoins, as the server keeps them
    FIELDS(guildCoins, shopId, materialId, materialNum, price, purchaseCount, limitNum, dataVersionKey, coins)
};

// ---- requests

namespace GuildAsk {
// Holds neither a member's nor a guild's number, so it fits only requests that the player makes
// for themselves or their own guild. The key is optional because there is none before the server's
// first answer.
struct Own {
    std::string channel;
    std::optional<std::string> dataVersionKey;  // as the server sent it last
    FIELDS(channel, dataVersionKey)
};
// Guild and Id both carry a guild's number, but under the keys guildId and id. Each endpoint is
// bound to one of them, and they can't be exchanged though they look alike.
struct Guild {
    std::string channel;
    std::int64_t guildId = 0;
    std::optional<std::string> dataVersionKey;
    FIELDS(channel, guildId, dataVersionKey)
};
struct Id {
    std::string channel;
    std::int64_t id = 0;
    FIELDS(channel, id)
};
// Finds guilds and also pages through notifications, which is why even keyWords may be left out.
struct Search {
    std::string channel;
    std::optional<std::string> keyWords;
    std::optional<std::int32_t> page, rows;
    FIELDS(channel, keyWords, page, rows)
};
struct Invite {
    std::string channel;
    std::int64_t invitedMemberId = 0;
    FIELDS(channel, invitedMemberId)
};
struct Invitation {
    std::string channel;
    std::int64_t invitationId = 0;
    std::optional<std::string> dataVersionKey;
    FIELDS(channel, invitationId, dataVersionKey)
};
struct Application {
    std::string channel;
    std::int64_t applicationId = 0;
    // Starts as a refusal: a request in which it is forgotten turns the applicant down.
    bool approve = false;
    FIELDS(channel, applicationId, approve)
};
// Names no application, so one decision holds for the whole batch; to treat applicants
// differently, send an Application for each.
struct Applications {
    std::string channel;
    bool approve = false;
    FIELDS(channel, approve)
};
struct Role {
    std::string channel;
    std::int64_t memberId = 0;
    // Text, so the compiler doesn't check it: it has to be spelled like a value of GuildRoleEnum.
    std::string role;
    FIELDS(channel, memberId, role)
};
struct Kick {
    std::string channel;
    std::int64_t kickedMemberId = 0;
    FIELDS(channel, kickedMemberId)
};
struct Donation {
    // Several donations can go in one request, so it has to be set, and it must fit into what is
    // left of the day's donations.
    std::int32_t donateNum = 0;
    std::string donationsKey, channel;
    std::optional<std::string> dataVersionKey;
    FIELDS(donateNum, donationsKey, channel, dataVersionKey)
};
struct Notification {
    std::string channel;
    std::int32_t notificationId = 0;
    FIELDS(channel, notificationId)
};
}  // namespace GuildAsk

namespace GuildApi {

// The first type is what is sent and the second what comes back, so a wrong record fails to
// compile. An endpoint with only one type brings no record back, and its caller learns no new
// state from it.
inline constexpr Endpoint<GuildReqDto, FoundedGuildDto> CreateGuild{"/guildController/createGuild", Encrypted};
inline constexpr Endpoint<GuildReqDto, GuildDetailDto> UpdateGuild{"/guildController/updateGuild", Encrypted};
inline constexpr Endpoint<GuildAsk::Search, GetAllGuildsRespDto> GetGuilds{"/guildMember/getAllGuilds"};
inline constexpr Endpoint<GuildAsk::Invite> InviteToGuild{"/guildMember/inviteToGuild"};
inline constexpr Endpoint<GuildAsk::Own, std::vector<GuildInvitationDto>> GetGuildInvitations{
    "/guildMember/getGuildInvitations"};
inline constexpr Endpoint<GuildAsk::Invitation, JionGuildRespDto> AcceptGuildInvitation{
    "/guildMember/acceptGuildInvitation"};
inline constexpr Endpoint<GuildAsk::Invitation> IgnoreGuildInvitation{"/guildMember/ignoreGuildInvitation"};
inline constexpr Endpoint<GuildAsk::Own, GuildDetailRespDto> GetMemberGuildDetail{
    "/guildController/getMemberGuildDetail"};
inline constexpr Endpoint<GuildAsk::Guild, JionGuildRespDto> ApplyToJoinGuild{"/guildMember/applyToJoinGuild"};
// Has the same types as ApplyToJoinGuild, so the compiler doesn't notice if one is used for the
// other.
inline constexpr Endpoint<GuildAsk::Guild, JionGuildRespDto> JoinGuild{"/guildMember/joinGuild"};
inline constexpr Endpoint<GuildAsk::Own, JionGuildRespDto> RandomJoinGuild{"/guildMember/randomJoinGuild"};
inline constexpr Endpoint<GuildAsk::Own, std::vector<GuildApplicationDto>> GetApplicationList{
    "/guildController/getApplicationList"};
// Answers with the guild as a whole, so the caller can replace its copy and needn't work out how
// the members changed.
inline constexpr Endpoint<GuildAsk::Application, GuildDetailDto> ProcessApplication{
    "/guildController/processApplication"};
inline constexpr Endpoint<GuildAsk::Applications, GuildDetailDto> BatchProcessApplications{
    "/guildController/batchProcessApplications"};
inline constexpr Endpoint<GuildAsk::Role, GuildDetailDto> SetMemberRole{"/guildController/setMemberRole"};
inline constexpr Endpoint<GuildAsk::Own> QuitGuild{"/guildController/quitGuild"};
// Ask this before QuitGuild, which returns no record: only here does the player learn how long the
// way back will be closed.
inline constexpr Endpoint<GuildAsk::Own, CheckQuitGuildRespDto> CheckQuitGuild{"/guildController/checkQuitGuild"};
inline constexpr Endpoint<GuildAsk::Own, GuildDetailDto> DisbandGuild{"/guildController/disbandGuild"};
inline constexpr Endpoint<GuildAsk::Id, GuildDetailDto> GetGuildDetailByGuildId{"/guildController/getGuildDetail"};
inline constexpr Endpoint<GuildAsk::Own, GuildRankDto> GetGuildRank{"/guildController/getFightingCapacityRank"};
inline constexpr Endpoint<GuildAsk::Donation, GuildDonateRespDto> DonateToGuild{"/guildController/donateManyToGuild"};
// The only request here that is a bare list and not a record with fields, so several additions
// travel together and nothing else can be sent beside them.
inline constexpr Endpoint<std::vector<AddMemberGuildCoinDto>, AddGuildMaterialRespDto> AddGuildMaterials{
    "/guildAC/addGuildMaterials", Encrypted};
inline constexpr Endpoint<GuildAsk::Own, GuildShopConfigResp> GetShopConfigsWithPurchaseCount{
    "/guildShop/getShopConfigsWithPurchaseCount"};
inline constexpr Endpoint<GuildShopReqDto, GuildShopPurchaseResp> PurchaseShopItem{"/guildShop/purchaseShopItem",
                                                                                   Encrypted};
inline constexpr Endpoint<GuildAsk::Kick> KickMember{"/guildController/kickMember"};
inline constexpr Endpoint<GuildAsk::Search, MemberNotificationsRespDto> GetMemberNotifications{
    "/guildNotifications/getMemberNotifications"};
// Gives back the same kind of page as GetMemberNotifications, so one handler can take both
// answers.
inline constexpr Endpoint<GuildAsk::Notification, MemberNotificationsRespDto> ReadGuildNotifications{
    "/guildNotifications/readGuildNotifications"};
// Brings the members without their guild, in the same records as GuildDetailDto::guildMembers.
inline constexpr Endpoint<GuildAsk::Guild, std::vector<GuildMemberInfoDto>> GetGuildMembers{
    "/guildController/getGuildMembers"};

}  // namespace GuildApi

}  // namespace kelvrax
