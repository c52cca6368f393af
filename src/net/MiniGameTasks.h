// Quests that a guild does together, and what the server keeps of a player's things for games: guilds show and claim
// both, and so do the games.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

namespace QuestStatus {
enum : std::int32_t { Going = 10, Reached = 20, Claimed = 30 };
}

struct MiniGameGuildTaskResp {
    std::int64_t settingTaskId = 0;
    std::string taskCategory, taskName, taskDesr;
    std::int64_t condition = 0, taskCondition = 0;  // done, of so many
    std::string taskReward;
    std::int32_t sequence = 0, status = QuestStatus::Going;
    std::int64_t extraReward = 0;  // points for the chests above the quests
    std::string goNowCategory;
    FIELDS(settingTaskId, taskCategory, taskName, taskDesr, condition, taskCondition, taskReward, sequence, status,
           extraReward, goNowCategory)
};

struct MiniGameMaterialReq {
    std::string editKey;
    std::int64_t editNum = 0;  // below 0: taken
    std::string assetCode, miniGameEnum;
    FIELDS(editKey, editNum, assetCode, miniGameEnum)
};

struct MiniGameMaterialResp {
    std::string assetCode;
    std::int64_t leftCount = 0;
    std::optional<std::int64_t> launchSeq;
    FIELDS(assetCode, leftCount, launchSeq)
};

}  // namespace kelvrax
