/*
 * Sends the arena's requests to the server and books what comes back. A challenge runs in two
 * halves: an entry is taken and its answer stored in Paid, then the battle is built from what is
 * stored, so one that was interrupted can be picked up by the next call. Rewards for reached
 * arenas follow the same pattern, with Promised stored before the claim is sent. Counts, points
 * and levels go into ArenaSeason, and events tell the screens to redraw. Monsters and reward
 * tables are kept in Told, so that repeated visits need no new request.
 */
#include "modes/arena/PvpController.h"

#include "data/player/Dots.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/device/Device.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/ArenaEvents.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "modes/arena/ArenaReports.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/ArenaTeams.h"
#include "modes/arena/PayBattle.h"
#include "ui/Ask.h"
#include "ui/CATransition.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax::PvpController {
namespace {

// Used in two places: when the server refuses with IsOld, and when its answer names a tower that
// the local tables don't have.
constexpr const char* IsOutdated = "Your client version is outdated. Please update to continue.";

// Stays the same for a day, or for as long as the player is signed in.
struct Told : engine::Singleton<Told> {
    // Empty counts as not yet loaded, so an empty answer is asked for again at the next call.
    std::vector<MonsterCategoryAttributeDto> monsters;
    std::string monstersOf;  // the day and the arena
    // One answer fills the lists for the world and for the group. It has no day beside it, unlike
    // the monsters.
    AllTypePvpRewardConfigDto rewards;
};

// ---- a challenge

FightPlayerInfoDto Attacker(std::int64_t power) {
    const ArenaSeason& arena = ArenaSeason::Instance();
    // The team's part comes from ArenaTeams; the points and the record power are the season's and
    // are added here.
    FightPlayerInfoDto player = ArenaTeams::Attacker(power);
    player.curPoint = static_cast<double>(arena.CurrentPoints());
    player.historicalMaxCombatPower = arena.HighestCambatPower();
    return player;
}

FightPlayerInfoDto Defender(const MatchablePlayerInfo& player) {
    return {.presetMode = PresetMode::Defense,
            .name = player.nickname,
            .avatar = player.avatar,
            .CurrentAvatarFrameId = player.currentAvatarFrameId,
            .CurrentAvatarFrameExpiredTime = player.currentAvatarFrameExpiredTime,
            .NickColor = player.nickColor,
            .NickExpiredTime = player.nickExpiredTime,
            .curPoint = static_cast<double>(player.currentPoints),
            .combat = player.cambatPower,
            .historicalMaxCombatPower = player.historicalMaxCombatPower};
}

// Serves as the refusal handler for challenges and for both lists of opponents, so it has to cope
// with codes from each of them.
void TellWhyNot(int code) {
    using enum PvpGameApi::Refused;
    if (code == IsOld) ShowTip(IsOutdated);
    if (code == IsOver) ShowTip("The current arena has ended and is now being settled.");
    if (code == NoTicket) ShowTip("Not Enough Arena Tickets.");
    // PvpHome listens for this event: it closes the opponent list and the team choice and loads
    // the season anew.
    if (code == HasChanged) FireNow(RefreshPvpDataEventArgs{});
    // Both remaining codes show that no free battle is left. If the client still counted 1 and the
    // server says NoFreeBattle, the count becomes 0 and the next Challenge asks with a ticket
    // instead.
    if (code != NoTicket && code != NoFreeBattle) return;
    ArenaSeason::Instance().SetRemainingFreeBattleCount(0);
    Fire(DotsChanged{});
}

// An empty list is still an answer and is returned as one, but it doesn't replace the remembered
// ids. Without an answer the result is empty and nothing is changed.
std::optional<Players> Remembered(const Reply<Players>& answer) {
    if (!answer) return {};
    std::vector<std::int64_t> members;
    for (const MatchablePlayerInfo& player : *answer) members.push_back(player.memberId);
    if (!members.empty()) ArenaSeason::Instance().SetMatchablePlayersId(members);
    return *answer;
}

// Of a season; until it begins. The answer that brings it may come late, or after a restart: in the next season, or
// before the game knows of any.
const PerSeason<ChallengeResp> Paid{"pvp.challenge.paid"};

// The server has taken the entry already.
void BookEntry(const PvpGameApi::ChallengeReq&, const ChallengeResp& answer, Grant& grant) {
    // The answer is copied into the lambda, which therefore doesn't depend on how long the
    // reference lives.
    grant.With([answer] {
        // Challenge looks under the current arena's id. An answer that belongs to arena 7 but
        // arrives during arena 8 is filed under 7, not as a battle of 8.
        Paid.Set(answer.arenaId.value_or(ArenaSeason::Instance().ArenaId()), answer);
        // A count of 0 means that no ticket was taken, so nothing is booked against the tickets.
        if (answer.subtractTicketCount > 0)
            ServerTook(EnumMaterial::ArenaTicket, answer.subtractTicketCount, answer.tickets,
                       {.Source = "pvp", .Type = "material"});
        // ArenaSeason is changed after the commit, so that it doesn't run ahead of what is stored.
        DBComponent::AfterCommit(
            [free = answer.remainingFreeBattleCount, season = answer.arenaId, points = answer.points] {
                ArenaSeason::Instance().SetRemainingFreeBattleCount(free);
                // Points belong to one season and must not overwrite another's. Without an arenaId
                // in the answer this comparison is false and the points stay as they are, although
                // Paid falls back to the current arena.
                if (points && season == ArenaSeason::Instance().ArenaId())
                    ArenaSeason::Instance().SetCurrentPoints(*points);
                Fire(DotsChanged{});
            });
    });
}
const Trade challenge(PvpGameApi::Challenge, BookEntry);

// True for an empty list as well.
bool KnowsAll(const std::vector<PresetTowerDataDto>& slimes) {
    return std::ranges::all_of(slimes, [](const PresetTowerDataDto& slime) {
        return GetData<DataTower>().GetTowerById(slime.towerId) != nullptr;
    });
}

void Enter(std::shared_ptr<PvpGameConfig> battle) {
    constexpr int ArenaBattle = 901;
    // The lambda shares ownership of the battle, which keeps it alive until the transition fires
    // the event.
    CATransition::Show([battle = std::move(battle)] {
        Fire(ChangeSceneEventArgs{.SceneId = ArenaBattle, .gameMode = GameMode::Pvp, .pvpGameConfig = battle});
    });
}

// ---- rewards for arenas that were reached

// The server only names the arenas. What was promised for them is kept until its answer is here, which may be after a
// restart.
const Value<std::vector<PointsRewardsItem>> Promised{"pvp.rank.rewards"};

// The server answers with a range of levels, and the rewards come from Promised. With a range from
// 3 to 5, levels 3, 4 and 5 are given, while a promised 2 or 6 is passed over.
void GiveRankRewards(const PvpGameApi::Season& ask, const BatchClaimPointsRewardsResp& claimed, Grant& grant) {
    for (const PointsRewardsItem& arena : Promised.Get()) {
        if (arena.rankLevel < claimed.claimRankLevelStart || arena.rankLevel > claimed.claimRankLevelEnd) continue;
        // The code depends on nothing but arena and level, so the same reward gets the same code
        // again. Arena 12 and level 4 give pvp_rank_level_reward_arenaId_12_rankLevel_4.
        const std::string code =
            fmt::format("pvp_rank_level_reward_arenaId_{}_rankLevel_{}", ask.arenaId, arena.rankLevel);
        // A level that was booked before is skipped, so overlapping ranges or a repeated answer
        // don't give it twice.
        if (!grant.IsFirst(code)) continue;
        auto rewards = RewardUtil::Read(arena.rewards);
        RewardUtil::AssignUniqCode(rewards, code);
        grant.Add(std::move(rewards));
    }
    grant.With([arena = ask.arenaId, level = claimed.claimRankLevelEnd] {
        DBComponent::AfterCommit([arena, level] {
            // A late answer for an earlier arena still gives its rewards, but its level must not
            // become the claimed level of the current one.
            if (arena != ArenaSeason::Instance().ArenaId()) return;
            ArenaSeason::Instance().SetHighestClaimedRankLevel(level);
            Fire(DotsChanged{});
        });
    });
}
const Trade claimRanks(PvpGameApi::BatchClaimPointsRewards, GiveRankRewards,
                       {.Source = "pvpReqClaimRankReward", .Type = "material"});

}  // namespace

// A record id of 0 stands for no battle.
bool HasPaidBattle() {
    return Paid.Get(ArenaSeason::Instance().ArenaId()).battleRecordId != 0;
}
// Until this runs, Challenge keeps returning to the stored battle. Removing it before the scene is
// there would lose the entry if the scene never came.
void UsePaidBattle() {
    StoreNowOrLater([] { Paid.Remove(); });
}

engine::Task<> Challenge(std::vector<int> slimes, std::int64_t member) {
    // Needed on both paths: a new entry sends this team to the server, and a battle left from
    // before is built with it too.
    const PresetDataDto team = ArenaTeams::Attack(slimes);
    if (!HasPaidBattle()) {
        using Request = PvpGameApi::ChallengeReq;
        const bool isFree = ArenaSeason::Instance().RemainingFreeBattleCount() > 0;
        const Request ask{.defenderMemberId = member,
                          .entryType = isFree ? Request::Free : Request::Ticket,
                          .attackerClientVersion = std::string(engine::Device::Version()),
                          .presetAttacker = team.ToPresetAllDataDto()};
        // Ticket gains are sent ahead of the entry, because the server checks its own count and
        // could otherwise refuse with NoTicket.
        if (!isFree) co_await MaterialSync::Instance().SendGains(EnumMaterial::ArenaTicket);
        co_await PayBattle(challenge, HasPaidBattle, ask, TellWhyNot);
    }
    // Success is read from what was stored, so a fresh entry and one left over continue through
    // the same code.
    if (!HasPaidBattle()) co_return;
    const ChallengeResp answer = Paid.Get(ArenaSeason::Instance().ArenaId());
    if (answer.currentWeather) ArenaSeason::Instance().SetWeather(*answer.currentWeather);
    ArenaSeason::Instance().SetEliteMonsterImmuneControl(answer.eliteMonsterImmuneControl);
    const MatchablePlayerInfo rival = answer.matchablePlayerDto.value_or(MatchablePlayerInfo{});
    const std::vector players{Attacker(team.presetCombatPower), Defender(rival)};
    const auto battle = std::make_shared<PvpGameConfig>(answer.ToPvpGameConfig(team, players));
    // Paid is left in place here, so the battle can still be begun once the tables know its
    // towers.
    if (!KnowsAll(battle->presetDefender.presetSlimeDefender)) co_return ShowTip(IsOutdated);
    // The stored battle may be against somebody else: if member 42 was tapped and the stored rival
    // is 17, the player is told before 17 comes up.
    if (rival.memberId != member) co_await TellPlayer("Tips", ComesFirst);
    Enter(battle);
    ArenaReports::arena_battle_start(*battle, rival);
}

engine::Task<std::optional<Players>> ReqMatchablePlayers() {
    const PvpGameApi::Known last{ArenaSeason::Instance().MatchablePlayersId(), std::string(engine::Device::Version())};
    const auto answer = co_await Ask(PvpGameApi::GetMatchablePlayers(last), TellWhyNot);
    co_return Remembered(answer);
}

engine::Task<std::optional<Players>> ReqRefreshMatchablePlayers() {
    // Unlike the request above, this one names the ids to leave out rather than those offered
    // last.
    const PvpGameApi::Known known{ArenaSeason::Instance().GetExcludedPlayerIds(),
                                  std::string(engine::Device::Version())};
    const auto answer = co_await Ask(PvpGameApi::RefreshMatchablePlayers(known), TellWhyNot);
    co_return Remembered(answer);
}

engine::Task<> ReqWeather() {
    const auto answer = co_await PvpGameApi::GetCurrentDayWeather();
    // The first test is for a reply at all, the second for weather inside it.
    if (!answer || !*answer) co_return;
    ArenaSeason::Instance().SetWeather(**answer);
    Fire(RefreshWeatherEventArgs{GameMode::Pvp});
}

engine::Task<std::optional<std::vector<MonsterCategoryAttributeDto>>> GetCurrentDayMonster() {
    // Both parts matter: a new day or a move to another arena changes the text and makes the kept
    // monsters stale.
    const std::string today = ServerTimeComponent::GetServerDateStr() + ArenaSeason::Instance().CurrentRankArenaName();
    if (Told::Instance().monsters.empty() || Told::Instance().monstersOf != today) {
        const auto answer = co_await Ask(PvpGameApi::GetCurrentDayMonster());
        if (!answer) co_return std::nullopt;
        Told::Instance().monsters = *answer;
        Told::Instance().monstersOf = today;
    }
    co_return Told::Instance().monsters;
}

engine::Task<std::optional<std::vector<PvpRewardDto>>> GetPvpRankRewards(bool ofWorld) {
    // Returns a reference into Told, so calling it again after the answer reads the list that was
    // just stored. Without the written return type it would hand out a copy.
    const auto rewards = [ofWorld]() -> std::vector<PvpRewardDto>& {
        AllTypePvpRewardConfigDto& all = Told::Instance().rewards;
        return ofWorld ? all.WorldRankRewards : all.GroupRankRewards;
    };
    if (rewards().empty()) {
        const auto answer = co_await Ask(PvpGameApi::GetPvpRankRewards());
        if (!answer) co_return std::nullopt;
        Told::Instance().rewards = *answer;
    }
    co_return rewards();
}

engine::Task<> ReqClaimRankReward() {
    const NetWait wait;
    const PvpGameApi::Season ask{ArenaSeason::Instance().ArenaId()};
    // Has to come before the request, since GiveRankRewards reads this list when the answer is
    // booked.
    Promised.Set(ArenaSeason::Instance().RankRewardsItems());
    const auto claimed = co_await claimRanks(ask);
    if (claimed.Code() == claimed.NoAnswer) ShowNoAnswer("Not connected to internet! Please connect and retry!");
    if (claimed) ShowRewards(claimed.Rewards);
}

}  // namespace kelvrax::PvpController
