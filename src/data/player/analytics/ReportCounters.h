// What the statistics count over seasons or the player's life.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

// Held as a Single, so there is one record for the player and not one per season. Each field is
// named again in FIELDS_AFTER, so a new field has to go in both places.
struct ChampionshipMetricaInfoDto : StoredRecord {  // the season that the player last took part in
    static constexpr const char* Stored = "Vantor_ChampionshipMetricaInfoDto";
    std::string ChampionshipId, RankName;
    bool SendEndFlag = false, SendRewardReadyFlag = false;  // reported
    std::string Rank, MaxWave, QueueIndex;
    std::int64_t ArrayId = 0;
    std::string RoomId;
    // Both are in seconds. GetChampionCountDown compares EndAtSec with the server's time, and an
    // end of 0 gives a countdown of 0.
    std::int64_t StartAtSec = 0, EndAtSec = 0;
    std::int32_t Players = 0, LeagueNum = 1;
    FIELDS_AFTER(StoredRecord, ChampionshipId, RankName, SendEndFlag, SendRewardReadyFlag, Rank, MaxWave, QueueIndex,
                 ArrayId, RoomId, StartAtSec, EndAtSec, Players, LeagueNum)

    std::int64_t GetChampionCountDown() const;  // minutes, rounded up
    // Reads nothing from the record, so the result changes with the server's date even while
    // ChampionshipId stays the same.
    static std::string GetTournamentId();       // what reports call the tournament: the day, not the season
};
using ChampionshipMetricaInfo = Single<ChampionshipMetricaInfoDto>;

// One record per difficulty, keyed by its name. AppMetricaDataManager::UpdateChapterInfoDto moves
// ChapterNumber only upwards and sets LastWave back to 0 whenever it does.
struct ChapterInfoDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_ChapterInfoDto";
    std::string DifficultyMode;
    std::int32_t ChapterNumber = 0, LastWave = 0;  // the highest one
    FIELDS_AFTER(StoredRecord, DifficultyMode, ChapterNumber, LastWave)
};
using ChapterInfos = Records<&ChapterInfoDto::DifficultyMode>;

// Keyed by Type, so each type has a Count of its own.
struct VillageTowerBlacksmithDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_VillageTowerBlacksmithDto";
    std::string Type;
    std::int32_t Count = 0;
    FIELDS_AFTER(StoredRecord, Type, Count)
};
using BlacksmithUses = Records<&VillageTowerBlacksmithDto::Type>;

// How many games came how far
struct GameWorldWaveDto : StoredRecord {
    // Entries of worlds 701 to 703 are removed at the start, so those ids can't be used again for
    // new worlds without changing that step.
    static constexpr const char* Stored = "Vantor_GameWorldWaveDto";
    std::int32_t WorldId = 0, Wave = 0, GameCount = 0;
    FIELDS_AFTER(StoredRecord, WorldId, Wave, GameCount)
};
struct DungeonDifficultyDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_DungeonDifficultyDto";
    // Difficulty starts at 1, unlike the other numbers here, which start at 0.
    std::int32_t DungeonId = 0, Difficulty = 1, GameCount = 0;
    FIELDS_AFTER(StoredRecord, DungeonId, Difficulty, GameCount)
};
struct LeagueWorldDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_LeagueWorldDto";
    std::int32_t Rank = 0, GameCount = 0;
    FIELDS_AFTER(StoredRecord, Rank, GameCount)
};
// Counts by rank and wave together, where LeagueWorldDto counts by rank alone.
struct LeagueWorldWaveDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_LeagueWorldWaveDto";
    std::int32_t Rank = 0, Wave = 0, GameCount = 0;
    FIELDS_AFTER(StoredRecord, Rank, Wave, GameCount)
};

struct LuckyWheelDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_LuckyWheelDto";
    std::int32_t SpinNumber = 0, SpinNumberCurrent = 0, WheelNum = 0;
    FIELDS_AFTER(StoredRecord, SpinNumber, SpinNumberCurrent, WheelNum)
};
using LuckyWheelSpins = Single<LuckyWheelDto>;

struct MineTreasureDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_MineTreasureDto";
    std::int32_t MineNumber = 0;
    FIELDS_AFTER(StoredRecord, MineNumber)
};
using MineTreasures = Single<MineTreasureDto>;

// Keyed by OfferId, so a record found for an offer means that its appearance needs no second
// report.
struct OfferActionDto : StoredRecord {  // that it appeared was reported
    static constexpr const char* Stored = "Vantor_OfferActionDto";
    std::string OfferId, UnlockTime;
    FIELDS_AFTER(StoredRecord, OfferId, UnlockTime)
};
using ReportedOffers = Records<&OfferActionDto::OfferId>;

struct SevenDayDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_SevenDayDto";
    std::int32_t EventNumber = 0;
    FIELDS_AFTER(StoredRecord, EventNumber)
};
using SevenDayEvents = Single<SevenDayDto>;

}  // namespace kelvrax
