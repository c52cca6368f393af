// The quests that a guild's members do in a week. The server counts them; what happens here is stored until it has
// heard, so that nothing is lost without a connection, and each step counts once.
#pragma once

#include "data/player/tasks/QuestController.h"
#include "engine/app/Session.h"
#include "engine/motion/Task.h"
#include "framework/storage/StoredRecord.h"
#include "net/guild/GuildTaskApi.h"

namespace kelvrax {

struct RemoteTaskRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_GuildQuest_Dto_RemoteTaskRecord";
    std::int64_t WeekCycleId = 0;
    std::string TaskCategory, TaskEnumName;
    std::int64_t AddProgress = 0;
    std::int32_t Count = 0;       // of its kind, from 1
    std::int64_t CreateTime = 0;  // ms
    FIELDS_AFTER(StoredRecord, WeekCycleId, TaskCategory, TaskEnumName, AddProgress, Count, CreateTime)
};

class GuildTaskController : public engine::Singleton<GuildTaskController> {
public:
    static constexpr const char* Category = "GuildQuest";

    std::optional<GuildQuestPanelResp> panel;  // as the server sent it last, what can be taken first

    static engine::Task<int> GetGuildQuestPanel();  // the answer's code
    static void UpdateGuildQuestPanelResp(GuildQuestPanelResp panel);
    static std::int64_t GetCycleId();

    static void ReportGuildQuestProgress(const std::string& taskEnumName, std::int64_t addProgress);
    static void ReportDeepRetry();  // all that the server hasn't confirmed

    static bool CanReceiveRewardsTaskByGuild();
    static QuestDto ToQuest(const MiniGameGuildTaskResp& task);

private:
    static engine::Task<> SendReports();
    bool sending_ = false;
};

}  // namespace kelvrax
