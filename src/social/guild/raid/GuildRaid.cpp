/*
 * Takes a raid attempt from its announcement to the battle and back. GetCanStart leaves a key in
 * GuildControl, StartGame installs the host and changes the scene, and the battle then takes the
 * key and saves its result through that host. CancelStartRaid withdraws an attempt under the same
 * key. The week's claims and the ranks last seen are stored alongside.
 */
#include "social/guild/raid/GuildRaid.h"

#include "battle/modes/RaidLevelControl.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/enemies/DataSettingGuildRaid.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "social/guild/GuildReports.h"
#include "ui/Ask.h"
#include "ui/CATransition.h"

namespace kelvrax {
namespace {

using Ranks = Collection<GuildRaidRankListInfo>;

// The battle asks for its key once, and sends the result under it until there is an answer.
Task<Reply<SaveRaidInfoRespDto>> SaveRaidInfo(SaveRaidInfoReqDto result) {
    const NetWait wait;
    const auto answer = co_await GuildRaidApi::SaveRaidInfo(result);
    if (answer) GuildReports::guild_raid_finish(*answer);
    co_return answer;
}
// Taking the key leaves 0 behind, so one announced attempt yields its key only once.
const RaidHost host{.takeKey = [] { return std::exchange(GuildControl::Instance().SaveKey, 0); },
                    .save = SaveRaidInfo,
                    .refused = GuildControl::OnRefusal};

std::int64_t ServerSeconds() {
    return static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
}

// Null: the fountain has never given any.
std::optional<std::vector<GuildRaidBuffHis>> GetTmpBuff() {
    if (SlimeTownBuffs::Get().DicSlimeTownBuff.empty()) return {};
    std::vector<GuildRaidBuffHis> buffs;
    // Buffs with a blank id are left out. The end is in milliseconds: at second 1000, a buff with
    // 5 minutes left ends at (1000 + 5 * 60) * 1000 = 1300000.
    for (const SlimeTownBuffDetail& buff : MemberDataManager::GetRunningSlimeTownBuffs())
        if (buff.BuffUid.find_first_not_of(" \t\r\n") != buff.BuffUid.npos)
            buffs.push_back({buff.BuffUid, buff.BuffDesc, (ServerSeconds() + buff.BuffDuration * 60) * 1000});
    return buffs;
}

std::string GetStartExtraInfo() {
    if (GuildControl::Instance().IgnoreTmpBuff) return "{}";
    return rec::ToJson(GuildRaidStartExtDto{GetTmpBuff()});
}

}  // namespace

void GuildRaid::BeginWeek(std::int32_t week) {
    // Repeated calls within a week must not wipe what was already taken.
    if (Week.Get() == week) return;
    StoreNowOrLater([week] {
        Week.Set(week);
        RaidTasksTaken.Remove();
        BoxesTaken.Remove();
    });
}

Task<Reply<GuildRaidStartInfoDto>> GuildRaid::GetCanStart() {
    GuildRaidAsk::Start ask = GuildControl::Asked<GuildRaidAsk::Start>();
    // The same key is sent and kept, because the cancellation and the result have to name this
    // attempt.
    ask.saveKey = GuildControl::Instance().SaveKey = ServerSeconds() * 1000;
    ask.extra = GetStartExtraInfo();
    const auto answer = co_await Ask(GuildRaidApi::GetCanStart(ask), GuildControl::OnRefusal);
    co_return answer;
}

Task<> GuildRaid::CancelStartRaid() {
    GuildRaidAsk::Start ask = GuildControl::Asked<GuildRaidAsk::Start>();
    ask.saveKey = GuildControl::Instance().SaveKey;
    co_await Ask(GuildRaidApi::CancelStartRaid(ask), GuildControl::OnRefusal);
}

void GuildRaid::StartGame(const GuildRaidBossDto& boss, std::int64_t hp) {
    Did(Deed::GuildRaid);
    // The boss and its health are copied, since the callback can outlive this call.
    CATransition::Show([boss, hp] {
        constexpr int RaidScene = 801;
        RaidHost::Current = &host;
        const auto* row = GetData<DataSettingGuildRaid>().GetEnemyByEnemyId(static_cast<int>(boss.bossId));
        auto config =
            std::make_shared<RaidGameConfig>(RaidGameConfig{row, boss, hp, GuildControl::Instance().IgnoreTmpBuff});
        const std::vector<int> team{MemberDataManager::GetEquipSlime()->TowerId};
        GuildReports::guild_raid_start(*config, team);
        Fire(ChangeSceneEventArgs{
            .SceneId = RaidScene, .CurrentWorldId = 1, .FightTowerIdList = team, .raidGameConfig = std::move(config)});
    });
}

void GuildRaid::CompareRanks(GuildRaidRankDto& ranks) {
    const auto& seen = Ranks::All();
    // Ranks of different weeks aren't compared; after a change of week the list keeps the deltas
    // it came with.
    if (!seen.empty() && seen.begin()->second.YearWeekNum == ranks.yearWeekNum) {
        for (const GuildRaidRankItemDto& before : seen.begin()->second.GuildRaidRankList) {
            const auto now = std::ranges::find(ranks.guildRaidRankList, before.guildId, &GuildRaidRankItemDto::guildId);
            if (now == ranks.guildRaidRankList.end()) continue;
            // Climbing is positive: from rank 5 to 3 gives 2. A guild whose rank is unchanged
            // keeps its earlier delta, so its last move stays visible.
            now->rankDelta = now->rank == before.rank ? before.rankDelta.value_or(0) : before.rank - now->rank;
        }
    }
    GuildRaidRankListInfo last;
    last.YearWeekNum = ranks.yearWeekNum;
    // Copied after the deltas are set, as the next comparison falls back on them.
    last.GuildRaidRankList = ranks.guildRaidRankList;
    StoreNowOrLater([last] { Ranks::Replace({last}); });
}

}  // namespace kelvrax
