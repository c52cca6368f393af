// The last rankings and profiles of other players that the server sent, to show when it doesn't answer.
#pragma once

#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/equipment/MemberInscriptionDo.h"
#include "data/player/town/SlimeTownBuffDetail.h"
#include "engine/app/Session.h"
#include "net/PlayerCard.h"

namespace kelvrax {

// One player's row in a ranking. The same type serves the four rankings, so what the condition
// measures depends on the list that holds the row.
struct LeaderBoardDataItemDto {
    std::int32_t rankId = 0;  // from 1
    std::string memberId, avatar, country;
    double condition = 0;  // waves, coins, capacity or kills
    std::string name, CateGory, server, guildName, guildLogo;
    // Frame and colour travel with the time at which they expire; ToPlayerCard hands over both, so
    // that the card can be made for the present moment.
    std::optional<std::int32_t> CurrentAvatarFrameId;
    std::optional<std::int64_t> CurrentAvatarFrameExpiredTime;
    std::optional<std::int32_t> NickColor;
    std::optional<std::int64_t> NickExpiredTime;
    FIELDS(rankId, memberId, avatar, country, condition, name, CateGory, server, guildName, guildLogo,
           CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime, NickColor, NickExpiredTime)
    PlayerCard ToPlayerCard() const;
};

// One board with its four rankings. Each has a list and, apart from it, the player's own row.
struct LeaderBoardDataDto {
    std::vector<LeaderBoardDataItemDto> wave, getCoin, Capabilities, KillBoss;
    // Empty when the server gave no row for the player. Place then answers 0, and Compare sees no
    // change.
    std::optional<LeaderBoardDataItemDto> waveown, getCoinown, capabilitiesown, killBossown;  // the player's place
    FIELDS(wave, getCoin, Capabilities, KillBoss, waveown, getCoinown, capabilitiesown, killBossown)
};

// Both boards in a single record. A slot is empty until a board of its type has been stored, which
// is how the first one is told from later ones.
struct LeaderBoardTypeDataDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_LeaderBoardTypeDataDto";
    std::optional<LeaderBoardDataDto> worldLeaderBoardDataDto, localLeaderBoardDataDto;  // local: the player's country
    FIELDS_AFTER(StoredRecord, worldLeaderBoardDataDto, localLeaderBoardDataDto)
};

// A row of the boss ranking. Unlike in LeaderBoardDataItemDto, the member's id is a number here,
// so ids of the two need converting before they are compared.
struct BossRankDataItemDto {
    std::int32_t rankId = 0;
    std::int64_t bossId = 0;
    std::string avatar, region;
    std::int64_t memberId = 0;
    std::string name, guildName;
    // Each may be absent by itself, which differs from an id of 0.
    std::optional<std::int32_t> slimeId, slimeSkin, artifactId;
    std::string guildLogo, CateGory;
    std::optional<std::int32_t> CurrentAvatarFrameId;
    std::optional<std::int64_t> CurrentAvatarFrameExpiredTime;
    std::optional<std::int32_t> NickColor;
    std::optional<std::int64_t> NickExpiredTime;
    std::optional<double> killTime;
    FIELDS(rankId, bossId, avatar, region, memberId, name, guildName, slimeId, slimeSkin, artifactId, guildLogo,
           CateGory, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime, NickColor, NickExpiredTime, killTime)
};

struct BossRankDataDto {
    std::vector<BossRankDataItemDto> list;
    // The player's own row, kept apart from the list; its rankId is what NewTime and
    // getLocalBossRankDataRankId go by.
    std::optional<BossRankDataItemDto> own;
    std::string server;
    FIELDS(list, own, server)
};

// The counterpart of LeaderBoardTypeDataDto for the boss ranking, with the same rule: storing one
// board leaves the other as it was.
struct BossRankTypeDataDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_BossRankTypeDataDto";
    std::optional<BossRankDataDto> worldBossRankDataDto, localBossRankDataDto;
    FIELDS_AFTER(StoredRecord, worldBossRankDataDto, localBossRankDataDto)
};

// A row of the best kill times. The time is in record, not in condition, and the id is text again.
struct BossKillTimeItemDto {
    std::int32_t rankId = 0;
    std::string memberId, avatar, country;
    double condition = 0;
    std::string name, CateGory;
    double record = 0;  // the time
    std::string bossname;
    FIELDS(rankId, memberId, avatar, country, condition, name, CateGory, record, bossname)
};
struct BossKillTimeDto {
    std::vector<BossKillTimeItemDto> bestrecord;
    // Empty when the player has no record of their own.
    std::optional<BossKillTimeItemDto> bestrecordown;
    FIELDS(bestrecord, bestrecordown)
};

struct ChampionMemberDetailDto {
    std::int32_t MemberChampionLevel = 0, BestLevel = 0;
    FIELDS(MemberChampionLevel, BestLevel)
};

// What is shown of another player. There is one record for each memberId, and a newer profile
// replaces it as a whole.
struct LeaderBoardProfileDataDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_LeaderBoardProfileDataDto";
    // The key of the record: two profiles with the same id overwrite each other.
    std::string memberId;
    std::int32_t chapterNum = 0, waveNum = 0, hardChapterNum = 0, hardWaveNum = 0, hellChapterNum = 0, hellWaveNum = 0;
    std::int64_t battleTimesNum = 0, wavePassedNum = 0, goldEarnedNum = 0, gemEarnedNum = 0;
    std::int32_t equipmentNumbersNum = 0;
    std::int64_t enemiesDestoryedNum = 0, bossesDestoryedNum = 0;
    std::int32_t slimeId = 0, slimeLv = 0, slimeStarLv = 0, slimeSkin = 0;
    std::int32_t wuQiId = 0, wuQiLv = 0, yiFuId = 0, yiFuLv = 0, touKuiId = 0, touKuiLv = 0, huFuId = 0, huFuLv = 0;
    std::map<std::int32_t, std::vector<MemberInscriptionDo>> Inscription;  // by the part that wears them
    double atk = 0, hp = 0;
    std::vector<SlimeTownBuffDetail> slimeTownBuffDetails;
    std::string server;
    // This and the artifact may be missing, so check them before reading.
    std::optional<ChampionMemberDetailDto> championMemberDetailDto;
    std::optional<ArtifactMemberDetailDto> artifact;
    std::int64_t fightingCapacity = 0;
    std::optional<std::int64_t> fbmDifficulty;
    std::string guildName, guildLogo, country;
    PlayerCard player;  // name and looks; those of older versions have none
    FIELDS_AFTER(StoredRecord, memberId, chapterNum, waveNum, hardChapterNum, hardWaveNum, hellChapterNum, hellWaveNum,
                 battleTimesNum, wavePassedNum, goldEarnedNum, gemEarnedNum, equipmentNumbersNum, enemiesDestoryedNum,
                 bossesDestoryedNum, slimeId, slimeLv, slimeStarLv, slimeSkin, wuQiId, wuQiLv, yiFuId, yiFuLv, touKuiId,
                 touKuiLv, huFuId, huFuLv, Inscription, atk, hp, slimeTownBuffDetails, server, championMemberDetailDto,
                 artifact, fightingCapacity, fbmDifficulty, guildName, guildLogo, country, player)
};

// In which rankings the player stands elsewhere than when they were last shown.
struct NewPlaces : engine::Singleton<NewPlaces> {
    // Each is raised when the rank in the new board differs from the stored one, say 12 after 15,
    // but also 15 after 12. An unchanged rank later on doesn't lower it.
    bool newWave = false, newCoin = false, newCapabilities = false, newBoss = false;
    bool NewTime = false;                                   // of the boss ranking
    // Read by getLocalLeaderBoardDataRankId, which trusts it only for places beyond the hundredth.
    std::optional<LeaderBoardDataItemDto> capabilitiesown;  // as the sign-in reported it
};

// The type is "World" or "Local"; none: the world. Places beyond the first hundred count as 101, no place as 0.
namespace MemberDataManager {

// Gives a copy, so changing it doesn't touch the file. Empty if no board of that type was stored;
// any text but "World" or none means the local one.
std::optional<LeaderBoardDataDto> getLocalLeaderBoardData(std::string_view type);
// Replaces the board of that type completely: rows and own places missing from the new one are
// gone. Marks moved places in NewPlaces on the way.
void UpsertLocalLeaderBoardData(std::string_view type, const LeaderBoardDataDto& board);
// The player's place by capabilities in the world, never in the local board.
int getLocalLeaderBoardDataRankId();

// A copy as well; empty for a player whose profile was never stored.
std::optional<LeaderBoardProfileDataDto> getLocalLeaderBoardProfileDataDto(const std::string& memberId);
// Adds the profile or overwrites the one with the same memberId; the two aren't merged.
void UpsertLocalLeaderBoardProfileDataDto(const LeaderBoardProfileDataDto& profile);

// Follows the same rules for the type and for a missing board as getLocalLeaderBoardData.
std::optional<BossRankDataDto> getLocalBossRankData(std::string_view type);
// Raises NewTime if the player's rank differs from the stored board's, and lowers it when there
// was no such board.
void UpsetLocalBossRankData(std::string_view type, const BossRankDataDto& board);
// Goes by the stored world board alone, as no sign-in report is kept for this ranking.
int getLocalBossRankDataRankId();

}  // namespace MemberDataManager
}  // namespace kelvrax
