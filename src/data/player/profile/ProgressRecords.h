// How far the player has come in modes that rank players, and the ads watched today. Each mode keeps its own; the
// server gets them with everything else that it knows of the player.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct MemberDungeonInfo : StoredRecord {
    static constexpr const char* Stored = "Vantor_MemberDungeonInfo";
    std::int32_t DungeonId = 0;
    std::string LastResetTime;                              // "yyyy-MM-dd"
    std::int32_t RemainingTimes = 0, RemainingAdTimes = 0;  // today
    std::int32_t MaxPassDifficulty = 0;
    std::int32_t ResetErrorNum = 0;  // 1: an old mistake in the difficulty is mended
    FIELDS_AFTER(StoredRecord, DungeonId, LastResetTime, RemainingTimes, RemainingAdTimes, MaxPassDifficulty,
                 ResetErrorNum)
};
using MemberDungeons = Records<&MemberDungeonInfo::DungeonId>;

struct OreDeepDto : StoredRecord {  // in the mine, in metres
    static constexpr const char* Stored = "GameMain_Scripts_MiningClickerGame_Do_OreDeepDto";
    std::int64_t CurrentLineDeep = 0;
    std::int64_t CurrentBoxDeep = 0;  // up to which boxes were claimed
    FIELDS_AFTER(StoredRecord, CurrentLineDeep, CurrentBoxDeep)
};

struct MemberAdRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_MemberAdRecord";
    std::string Date;  // "yyyy-MM-dd"
    std::int32_t WatchTime = 0, ADTokenNum = 0;
    FIELDS_AFTER(StoredRecord, Date, WatchTime, ADTokenNum)
};

}  // namespace kelvrax
