// The boss challenge: its tickets, of which each day fills up a few, and how far the player has come with its bosses.
// What is just read or written stands in DailyEventDto.
#pragma once

#include <optional>

#include "data/player/AppMetricaDataDto.h"
#include "data/player/Attempts.h"
#include "data/player/GameInfo.h"

namespace kelvrax {

struct PlayerBossRecord : StoredRecord {  // the best kills, with whom, and as whom others see the player
    static constexpr const char* Stored = "Vantor_PlayerBossRecord";
    std::string GoogleUserId;
    std::int32_t Avatar = 0;
    std::string Channel, Name, CountryCode;
    std::int64_t BossId1 = 0, BossId2 = 0, BossId3 = 0, BossId4 = 0, BossId5 = 0;
    std::int64_t Boss1KillTime = 0, Boss2KillTime = 0, Boss3KillTime = 0, Boss4KillTime = 0, Boss5KillTime = 0;  // ms
    std::int32_t Boss1TowerId = 0, Boss2TowerId = 0, Boss3TowerId = 0, Boss4TowerId = 0, Boss5TowerId = 0;
    std::string Boss1ArtifactId, Boss2ArtifactId, Boss3ArtifactId, Boss4ArtifactId, Boss5ArtifactId;
    FIELDS_AFTER(StoredRecord, GoogleUserId, Avatar, Channel, Name, CountryCode, BossId1, BossId2, BossId3, BossId4,
                 BossId5, Boss1KillTime, Boss2KillTime, Boss3KillTime, Boss4KillTime, Boss5KillTime, Boss1TowerId,
                 Boss2TowerId, Boss3TowerId, Boss4TowerId, Boss5TowerId, Boss1ArtifactId, Boss2ArtifactId,
                 Boss3ArtifactId, Boss4ArtifactId, Boss5ArtifactId)
};

using BossKills = Single<PlayerBossRecord>;

namespace MemberDataManager {

int GetBossChallengeDailyFreeAttemptLimit();
void reSetBosschallengeTickets();                     // on each new day
void GrantSuperMonthlyCardBossChallengeAttempt();     // today's, for a card that was bought in the course of the day
void TakeBackSuperMonthlyCardBossChallengeAttempt();  // with the card, after a refund
Attempts BossAttempts();
int getBosschallengeTicketsAll();
bool getBosschallengeCanPlay();

// How the attempt was paid: "free", "pass", "ad"; empty: there was nothing left to pay it with.
std::string reduceBosschallengeTicketsAndTimesAdd();
void ReduceBosschallengeTicketsBySweep(int reduceNum);
void reduceBossStartAdRemainingTimes();
void addBosschallengeTicketsOther(int count, const AppMetricaDataDto& metrica);

void setBosschallengeMaxWaves(int wave);
int getChooseBossEnemyId();
bool EarnBossAttempt();                                     // by an advert; false: today's are used up
void setBossKillRecord(std::int64_t killTime, int bossId);  // in ms; only a better one counts
std::int64_t getBossKillRecord(int bossId);
// With whom is noted each time, the time only when it is the best one.
void RecordBossKill(int bossId, std::int64_t killTime, int towerId, const std::string& artifactId);

}  // namespace MemberDataManager
}  // namespace kelvrax
