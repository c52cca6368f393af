/*
 * Pays for, refills and counts attempts at the bosses, and keeps the best kill times. An attempt
 * is paid with a free ticket, else a pass, else one of the day's adverts; the daily reset fills up
 * the free tickets and the adverts. The monthly card raises the free limit by one, and reset,
 * grant and take-back share CardAttemptDate to tell whether today's extra ticket has been dealt
 * with. Kill times stand in two places: the day's record for the first four bosses,
 * PlayerBossRecord for all five.
 */
#include "data/player/boss/BossChallenge.h"

#include <algorithm>

#include "data/TaskEnums.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/CountEvents.h"

namespace kelvrax::MemberDataManager {
namespace {

using EnumMaterial::BossTicket;
using EnumMaterial::BossTicketDayRefresh;

// A boss's id less FirstBoss is its index in the two tables below: 1'000'003 gives 2. The ids must
// therefore follow each other without a gap, in the order of the rows.
constexpr int FreeAttempts = 2, AdAttempts = 2, FirstBoss = 1'000'001;
// Four columns against the five rows of Giants: index 4 has no place here, so an index has to be
// checked against the size of the table it is used on.
constexpr std::int64_t DailyEventDto::*KillRecords[] = {&DailyEventDto::BossKillRecord, &DailyEventDto::BossKillRecord2,
                                                        &DailyEventDto::BossKillRecord3,
                                                        &DailyEventDto::BossKillRecord4};

// Pointers to members let one index pick all the columns of a boss, so RecordBossKill needs no
// branch for each of them.
struct Giant {  // its members in the record of the best kills
    std::int64_t PlayerBossRecord::*id;
    std::int64_t PlayerBossRecord::*time;
    std::int32_t PlayerBossRecord::*slime;
    std::string PlayerBossRecord::*artifact;
};
constexpr Giant Giants[] = {{&PlayerBossRecord::BossId1, &PlayerBossRecord::Boss1KillTime,
                             &PlayerBossRecord::Boss1TowerId, &PlayerBossRecord::Boss1ArtifactId},
                            {&PlayerBossRecord::BossId2, &PlayerBossRecord::Boss2KillTime,
                             &PlayerBossRecord::Boss2TowerId, &PlayerBossRecord::Boss2ArtifactId},
                            {&PlayerBossRecord::BossId3, &PlayerBossRecord::Boss3KillTime,
                             &PlayerBossRecord::Boss3TowerId, &PlayerBossRecord::Boss3ArtifactId},
                            {&PlayerBossRecord::BossId4, &PlayerBossRecord::Boss4KillTime,
                             &PlayerBossRecord::Boss4TowerId, &PlayerBossRecord::Boss4ArtifactId},
                            {&PlayerBossRecord::BossId5, &PlayerBossRecord::Boss5KillTime,
                             &PlayerBossRecord::Boss5TowerId, &PlayerBossRecord::Boss5ArtifactId}};

// The server date on which the card's extra attempt was last settled. It is compared as text with
// <, which works as long as the date strings sort like the dates.
const Value<std::string> CardAttemptDate{"super.monthly.card.boss.attempt.date"};
const AppMetricaDataDto Refill{"get", "home_window", "boss_challenge", "boss_challenge", "material"};
const AppMetricaDataDto CardAttempt{"get", "home_window", "boss_challenge", "monthly_card", "material"};
const AppMetricaDataDto Attempt{"use", "boss_window", "boss_challenge", "boss_challenge_level", "material"};

int Count(int ticket) {
    return MaterialDataManager::GetMaterialCount(ticket);
}

// Takes the first means that is there, in the order free, pass, ad. With 0 free tickets and 3
// passes it leaves 2 passes and returns "pass"; the adverts are touched only when both tickets are
// out.
std::string PayAttempt() {
    for (const auto& [ticket, name] : {std::pair(BossTicketDayRefresh, "free"), std::pair(BossTicket, "pass")}) {
        if (Count(ticket) < 1) continue;
        MaterialDataManager::SubtractMaterialCount(ticket, 1, Attempt);
        return name;
    }
    if (DailyEvent::Get().BossStartAdRemainingTimes < 1) return "";
    reduceBossStartAdRemainingTimes();
    return "ad";
}

// This count also keeps the challenge open in getBosschallengeCanPlay and feeds the quest's start
// step below.
void CountAttempts(int count) {
    DailyEvent::Change([count](DailyEventDto& daily) { daily.BossChallengeTimes += count; });
}

const AppMetricaDataDto MovedFree{"get", "login_window", "boss_challenge", "boss_challenge_every_day", "material"};
const AppMetricaDataDto MovedOther{"get", "login_window", "boss_challenge", "boss_challenge_other", "material"};

const StartStep moved(StartTurn::Repairs, "boss tickets that old versions kept elsewhere", [] {
    // A copy, not a reference: the old counts are set to 0 first and still have to be read
    // afterwards. Emptying them in the same transaction keeps the next start from adding them
    // again.
    const DailyEventDto daily = DailyEvent::Get();
    if (daily.BossChallengeTickets < 1 && daily.BossChallengeTicketsOther < 1) return;
    DBComponent::Transaction([&] {
        DailyEvent::Change(
            [](DailyEventDto& emptied) { emptied.BossChallengeTickets = emptied.BossChallengeTicketsOther = 0; });
        // Old free tickets fill up to the plain limit of 2 and no further: with 1 in stock and 3
        // old ones, room is 1 and one is added. The other kind moves over in full.
        const int room = std::max(0, FreeAttempts - Count(BossTicketDayRefresh));
        MaterialDataManager::AddMaterialCount(BossTicketDayRefresh, std::clamp(daily.BossChallengeTickets, 0, room),
                                              MovedFree);
        MaterialDataManager::AddMaterialCount(BossTicket, std::max(0, daily.BossChallengeTicketsOther), MovedOther);
    });
});

// The quest came later than the bosses.
const StartStep quest(StartTurn::Repairs, "the quest for bosses", [] {
    // Hands the attempts fought so far to the quest in one event. A condition that already has a
    // result is left alone, or the same fights would count twice.
    const TaskConditionDto* counted = MemberTaskDataManager::GetMemberTaskConditionRecord("TotalBossChallenge");
    const int fought = DailyEvent::Get().BossChallengeTimes;
    if (fought == 0 || (counted && counted->conditionRes != 0)) return;
    engine::Events::FireNow(TaskRenewEventArgs{.FireTaskConditionDtos = {{fought, TaskEnums::TotalBossChallenge}}});
});

}  // namespace

int GetBossChallengeDailyFreeAttemptLimit() {
    return FreeAttempts + (HasSuperMonthlyCard() ? 1 : 0);
}

void reSetBosschallengeTickets() {
    DBComponent::Together([] {
        const std::string today = ServerTimeComponent::GetServerDateStr();
        // A stored date later than today gets just the date put right, without a refill. A date
        // equal to today does not stop the refill, so the caller has to see to it that a new day
        // has come.
        if (DailyEvent::Get().LastBossChallengeResetTime > today)  // the clock was ahead, and had its attempts
            return DailyEvent::Change([&](DailyEventDto& daily) { daily.LastBossChallengeResetTime = today; });
        // Fills up to the limit instead of adding a fixed number: with the card and 1 ticket left,
        // 2 are added. A stock above the limit, from adverts, stays as it is.
        const int missing = GetBossChallengeDailyFreeAttemptLimit() - Count(BossTicketDayRefresh);
        if (missing > 0) MaterialDataManager::AddMaterialCount(BossTicketDayRefresh, missing, Refill);
        // The limit above already held the card's extra ticket, so the day is marked as settled;
        // otherwise the grant could add it again.
        if (HasSuperMonthlyCard()) CardAttemptDate.Set(today);
        DailyEvent::Change([&](DailyEventDto& daily) {
            daily.LastBossChallengeResetTime = today;
            daily.BossStartAdRemainingTimes = AdAttempts;
        });
        DBComponent::AfterCommit([] { engine::Fire(BossChallengeTicketsChangeArgs{}); });  // for those with an ad
    });
}

void GrantSuperMonthlyCardBossChallengeAttempt() {
    const std::string today = ServerTimeComponent::GetServerDateStr();
    const std::string last = CardAttemptDate.Get();
    if (!HasSuperMonthlyCard() || last == today) return;
    DBComponent::Together([&] {
        // Adverts may have lifted the stock above the limit through EarnBossAttempt, so those used
        // today widen the bound. With the card and one advert used it is 1 + 3 = 4: a stock of 3
        // gets the ticket, a stock of 4 does not.
        const int adsUsed = std::max(0, AdAttempts - DailyEvent::Get().BossStartAdRemainingTimes);
        if (last < today && adsUsed + GetBossChallengeDailyFreeAttemptLimit() > Count(BossTicketDayRefresh))
            MaterialDataManager::AddMaterialCount(BossTicketDayRefresh, 1, CardAttempt);
        // Set even when no ticket was added, so the question is settled for today.
        CardAttemptDate.Set(today);
    });
}

// Call it once the card is gone, as it does nothing while the card is still held. If today's free
// tickets are already spent, no pass is taken in their place.
void TakeBackSuperMonthlyCardBossChallengeAttempt() {
    if (HasSuperMonthlyCard() || CardAttemptDate.Get() != ServerTimeComponent::GetServerDateStr()) return;
    if (Count(BossTicketDayRefresh) > 0) MaterialDataManager::SubtractMaterialCount(BossTicketDayRefresh, 1);
    CardAttemptDate.Remove();  // who buys the card again has it again
}

Attempts BossAttempts() {
    return {.left = getBosschallengeTicketsAll(),
            .free = GetBossChallengeDailyFreeAttemptLimit(),
            .adverts = DailyEvent::Get().BossStartAdRemainingTimes,
            .advertsADay = AdAttempts};
}
int getBosschallengeTicketsAll() {
    return Count(BossTicketDayRefresh) + Count(BossTicket);
}

// Whoever has a counted attempt gets in even if the unlock says no. Adverts count as means to play
// here, though getBosschallengeTicketsAll leaves them out.
bool getBosschallengeCanPlay() {
    const DailyEventDto& daily = DailyEvent::Get();
    const bool isOpen = daily.BossChallengeTimes > 0 || IsUnlocked("BossChallenge");
    return isOpen && getBosschallengeTicketsAll() + daily.BossStartAdRemainingTimes > 0;
}

std::string reduceBosschallengeTicketsAndTimesAdd() {
    std::string paid;
    DBComponent::Together([&] {
        paid = PayAttempt();
        CountAttempts(1);
    });
    return paid;
}

// Free tickets go first, passes pay the rest: a sweep of 3 with 2 free takes 2 and 1. Adverts
// don't pay for sweeps, so reduceNum should lie between 0 and getBosschallengeTicketsAll; a
// negative one would also break the bounds of std::clamp.
void ReduceBosschallengeTicketsBySweep(int reduceNum) {
    DBComponent::Together([reduceNum] {
        const int free = std::clamp(Count(BossTicketDayRefresh), 0, reduceNum);
        if (free > 0) MaterialDataManager::SubtractMaterialCount(BossTicketDayRefresh, free, Attempt);
        if (free < reduceNum) MaterialDataManager::SubtractMaterialCount(BossTicket, reduceNum - free, Attempt);
        CountAttempts(reduceNum);
    });
}

void reduceBossStartAdRemainingTimes() {
    DailyEvent::Change([](DailyEventDto& daily) {
        daily.BossStartAdRemainingTimes = std::max(0, daily.BossStartAdRemainingTimes - 1);
    });
}

// Turns one of the day's adverts into a free ticket, which may lift the stock above the daily
// limit. PayAttempt uses up the same allowance, but for an attempt at once.
bool EarnBossAttempt() {
    if (DailyEvent::Get().BossStartAdRemainingTimes < 1) return false;
    DBComponent::Together([] {
        reduceBossStartAdRemainingTimes();
        MaterialDataManager::AddMaterialCount(BossTicketDayRefresh, 1, Refill);
    });
    return true;
}

void addBosschallengeTicketsOther(int count, const AppMetricaDataDto& metrica) {
    MaterialDataManager::AddMaterialCount(BossTicket, count, metrica);
}

void setBosschallengeMaxWaves(int wave) {
    if (wave <= DailyEvent::Get().BossChallengeMaxWaves) return;
    DailyEvent::Change([wave](DailyEventDto& daily) { daily.BossChallengeMaxWaves = wave; });
}

// 0 stands for no choice yet and gives the first boss.
int getChooseBossEnemyId() {
    const int chosen = DailyEvent::Get().ChooseBossEnemyId;
    return chosen == 0 ? FirstBoss : chosen;
}

// A stored 0 means no kill so far, so it gives way to any time. The fifth boss has no column in
// the day's record and is passed over here.
void setBossKillRecord(std::int64_t killTime, int bossId) {
    const int boss = bossId - FirstBoss;
    if (boss < 0 || boss >= static_cast<int>(std::size(KillRecords))) return;
    const std::int64_t best = DailyEvent::Get().*KillRecords[boss];
    if (best != 0 && killTime >= best) return;
    DailyEvent::Change([=](DailyEventDto& daily) { daily.*KillRecords[boss] = killTime; });
}

// Older versions knew no fifth giant, and kept the others' times only in the day's record.
std::int64_t getBossKillRecord(int bossId) {
    const int boss = bossId - FirstBoss;
    if (boss < 0 || boss >= static_cast<int>(std::size(Giants))) return 0;
    const std::int64_t best = BossKills::Get().*Giants[boss].time;
    // A 0 in the lasting record falls back to the day's record, but just for the first four; for
    // index 4 the size check comes first and keeps the read inside KillRecords.
    return best != 0 || boss >= static_cast<int>(std::size(KillRecords)) ? best : DailyEvent::Get().*KillRecords[boss];
}

void RecordBossKill(int bossId, std::int64_t killTime, int towerId, const std::string& artifactId) {
    const int boss = bossId - FirstBoss;
    if (boss < 0 || boss >= static_cast<int>(std::size(Giants))) return;
    const Giant& giant = Giants[boss];
    DBComponent::Together([&] {
        const std::int64_t best = getBossKillRecord(bossId);
        setBossKillRecord(killTime, bossId);
        BossKills::Change([&](PlayerBossRecord& kills) {
            kills.*giant.id = bossId;
            kills.*giant.slime = towerId;
            kills.*giant.artifact = artifactId;
            // The best time may come from the day's record alone: with 5000 there and a new kill
            // of 6000, 5000 is stored here, while tower and artifact are those of the new kill.
            kills.*giant.time = best == 0 ? killTime : std::min(best, killTime);
            const auto& user = CurrentUserInfoManager::Instance();
            const MemberInfoDto& member = MemberInfo::Get();
            kills.GoogleUserId = user.UserId;
            kills.Channel = user.Channel;
            kills.Name = member.Name;
            kills.Avatar = member.Avatar;
            kills.CountryCode = member.CountryCode;
        });
    });
}

}  // namespace kelvrax::MemberDataManager
