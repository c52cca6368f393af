/*
 * Keeps the player's league season, the places last seen, a battle that was left and the guide's
 * steps as stored records. A new season replaces the old record whole; later changes go through
 * ChangeLast, which needs one to be there. A run counts itself with AddPlayCount and notes its
 * waves with RecordCurrentWave, then UpdateLast4Sync raises the season's best and marks it until
 * SetSyncSucceeded. UpdateLocalData goes by that mark when it merges what the server knows.
 */
#include "modes/league/ChampionDataManager.h"

#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

using Seasons = Collection<MemberChampionDO>;
using Steps = Collection<LeagueGuideSteps>;

// Without a season nothing is written: the log gets an error and false comes back, so a caller
// that ignores the result loses its change.
template <class F>
bool ChangeLast(F change) {
    const MemberChampionDO* last = ChampionDataManager::Last();
    if (!last) {
        engine::Log::Error("There is no season of the league to change.");
        return false;
    }
    Seasons::Change(last->_id, change);
    return true;
}

// Of these records there is one, and it is worth something in its own season only.
template <class T>
const T* OfSeason(std::int64_t season) {
    const auto& records = Collection<T>::All();
    if (records.empty()) return nullptr;
    if (records.begin()->second.ChampionId == season) return &records.begin()->second;
    // Merely asking for another season clears the stored record, so a lookup with the wrong id
    // loses it.
    StoreNowOrLater([] { Collection<T>::Replace({}); });
    return nullptr;
}

}  // namespace

ChampionUserVO::ChampionUserVO(const ChampionUserInfoDto& user, RankEnum level)
    : MemberId(user.memberId),
      Avatar(user.avatar),
      Nick(user.nickname),
      Region(user.region),
      RankInGroup(user.RankInGroup()),
      RankLevel(level),
      MaxWave(user.maxWave.value_or(0)),
      UserType(user.memberStatus.value_or(UserBlockType::Normal)),
      UpgradeResult(user.upgradeResult.value_or(UpgradeResultEnum::Keep)),
      PlayCount(user.playCount.value_or(0)),
      ClaimReward(user.claimReward),
      GuildName(user.guildName),
      GuildLogo(user.guildLogo) {
    if (!user.rewards.empty()) Rewards = RewardUtil::Read(user.rewards, false);
}

PlayerCard ChampionUserVO::ToPlayerCard() const {
    return {.memberId = std::atoll(MemberId.c_str()),
            .name = Nick,
            .countryCode = Region,
            .guildName = GuildName,
            .guildLogo = GuildLogo,
            .head = HeadOf(Avatar, {}, {})};
}

// ---- the season

const MemberChampionDO* ChampionDataManager::Last() {
    // The highest key counts as the last one. AddNew leaves a single record, so this is the season
    // it stored.
    const auto& seasons = Seasons::All();
    return seasons.empty() ? nullptr : &seasons.rbegin()->second;
}

void ChampionDataManager::AddNew(const ChampionGroupDto& group, int playCount, bool gotRewards) {
    MemberChampionDO season;
    season._id = static_cast<int>(DateTimeUtility::TotalSecondsLong(ServerTimeComponent::GetServerTime()));
    season.Token = group.token;
    season.RankLevel = group.Level();
    season.ChampionId = group.championId;
    season.GroupId = group.groupId;
    season.ArrayId = group.arrayId;
    season.PlayTotalCount = playCount;
    season.GotRewards = gotRewards;
    Seasons::Replace({season});
}

void ChampionDataManager::AddPlayCount(int wavesBefore) {
    ChangeLast([=](MemberChampionDO& season) {
        // A run starts from the waves it skips, so this may fall below what the previous run
        // reached, while MaxWave stays.
        season.CurrentWave = wavesBefore;
        ++season.PlayTotalCount;
    });
}

bool ChampionDataManager::RecordCurrentWave(int wave) {
    // MaxWave is only compared here; UpdateLast4Sync raises it. With a best of 12, wave 12 gives
    // false and 13 gives true. Without a season the && stops before Last() is read through null.
    return ChangeLast([=](MemberChampionDO& season) { season.CurrentWave = wave; }) && Last()->MaxWave < wave;
}

void ChampionDataManager::SaveDetail(ChampionSummaryDto detail) {
    ChangeLast([&](MemberChampionDO& season) { season.MaxWaveDetail = std::move(detail); });
}

bool ChampionDataManager::UpdateLast4Sync() {
    // A best as high as the current wave counts as success, and a ToSync still pending stays set.
    // With 12 stored and 15 reached, the lines below make it 15 and note when and in which run.
    if (Last() && Last()->MaxWave >= Last()->CurrentWave) return true;
    return ChangeLast([](MemberChampionDO& season) {
        season.MaxWave = season.CurrentWave;
        season.MaxWaveTs = ServerTimeComponent::GetMillisecondTimestamp();
        season.MaxWavePlayCount = season.PlayTotalCount;
        season.ToSync = true;
    });
}

void ChampionDataManager::SetSyncSucceeded() {
    ChangeLast([](MemberChampionDO& season) { season.ToSync = false; });
}

void ChampionDataManager::SetRewardClaimed() {
    ChangeLast([](MemberChampionDO& season) { season.GotRewards = true; });
}

// A better wave that the server hasn't heard of stays the better one.
void ChampionDataManager::UpdateLocalData(const ChampionGroupDto& group) {
    const auto& own = group.playerOwnInfo;
    const bool claimed = own && own->claimReward == ChampionUserInfoDto::Claimed;
    if (!Last() || Last()->ChampionId != group.championId) {
        // The one play stays when the group says nothing of the player; otherwise the server's
        // count replaces it below.
        AddNew(group, 1, claimed);
        if (!own) return;
    }
    ChangeLast([&](MemberChampionDO& season) {
        season.Token = group.token;
        season.RankLevel = group.Level();
        season.GroupId = group.groupId;
        season.ArrayId = group.arrayId;
        if (!own) return;
        // An absent claim leaves GotRewards alone, so what SetRewardClaimed noted isn't undone.
        if (own->claimReward) season.GotRewards = claimed;
        // If the server says 15 and 18 is stored, 18 stays while ToSync is set; without the mark
        // 15 wins, though it is lower.
        season.MaxWave = std::max(own->maxWave.value_or(0), season.ToSync ? season.MaxWave : 0);
        season.PlayTotalCount = own->playCount.value_or(0);
    });
}

void ChampionDataManager::ClearLatestData() {
    Seasons::Replace({});
}

// ---- the places

const RankInfoDo* ChampionDataManager::GetRankInfo(std::int64_t season) {
    return OfSeason<RankInfoDo>(season);
}

// Who moved keeps the mark until the next move.
RankInfoDo ChampionDataManager::RankInfoOf(const ChampionGroupDto& group) {
    const RankInfoDo* before = GetRankInfo(group.championId);
    std::vector<ChampionUserVO> users;
    for (const ChampionUserInfoDto& user : group.groupPlayers) {
        ChampionUserVO& row = users.emplace_back(user, group.Level());
        // Blocked players, newcomers and those without a place then or now still get their row,
        // with RankDelta at 0.
        if (!before || user.IsBlocked()) continue;
        const auto old = std::ranges::find(before->RankInfo, row.MemberId, &ChampionUserVO::MemberId);
        if (old == before->RankInfo.end() || !old->RankInGroup || !row.RankInGroup) continue;
        // A smaller place is better: from 8 to 5 gives 3, from 5 to 8 gives -3.
        const int gained = *old->RankInGroup - *row.RankInGroup;
        row.RankDelta = gained != 0 ? gained : old->RankDelta;
    }
    const int mine = group.playerOwnInfo ? group.playerOwnInfo->RankInGroup().value_or(0) : 0;
    return {{}, group.championId, std::move(users), mine};
}

void ChampionDataManager::SaveRankInfo(const ChampionGroupDto& group) {
    // The rows are worked out before Replace runs, while the old places are still there to compare
    // with.
    Collection<RankInfoDo>::Replace({RankInfoOf(group)});
}

// ---- the guide

std::vector<std::string> ChampionDataManager::GetLeagueGuideStepRecord() {
    std::vector<std::string> steps;
    for (const auto& [id, step] : Steps::All()) steps.push_back(step.LeagueGuideStep);
    return steps;
}

// Of equal steps the first stays, which UpdateMemberGuideStepRecord relies on.
void ChampionDataManager::SetMemberGuideStepRecord(const std::vector<std::string>& steps) {
    std::vector<LeagueGuideSteps> records;
    for (const std::string& step : steps)
        if (std::ranges::find(records, step, &LeagueGuideSteps::LeagueGuideStep) == records.end())
            records.push_back({{}, step});
    Steps::Replace(records);
}

void ChampionDataManager::RemoveMemberGuideStepRecord(const std::string& step) {
    Steps::RemoveIf([&](const LeagueGuideSteps& each) { return each.LeagueGuideStep == step; });
}

// With A, B, C stored, B as before and C as now, the list becomes C, A, C and is stored as C, A.
// If before isn't found, now still goes in front.
void ChampionDataManager::UpdateMemberGuideStepRecord(const std::string& before, const std::string& now) {
    std::vector<std::string> steps = GetLeagueGuideStepRecord();
    if (const auto old = std::ranges::find(steps, before); old != steps.end()) steps.erase(old);
    steps.insert(steps.begin(), now);
    SetMemberGuideStepRecord(steps);
}

// ---- a battle that was left

void ChampionRecordDataManager::RecordGameData(ChampionRecordDo run) {
    Collection<ChampionRecordDo>::Replace({std::move(run)});
}

void ChampionRecordDataManager::DeleteGameData() {
    Collection<ChampionRecordDo>::Replace({});
}

void ChampionRecordDataManager::SetSettled() {
    // ChampionId stays 0 here, so GetRecordData for any other season finds no battle and drops
    // this record.
    ChampionRecordDo settled;
    settled.IsSettled = true;
    Collection<ChampionRecordDo>::Replace({settled});
}

const ChampionRecordDo* ChampionRecordDataManager::GetRecordData(std::int64_t season) {
    return OfSeason<ChampionRecordDo>(season);
}

}  // namespace kelvrax
