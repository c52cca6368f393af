// Which features the player has reached. Nearly every one of them asks before it shows itself; what must happen when a
// module unlocks follows SyncGameInfoUnlockModelEventArgs.
#pragma once

#include <string>
#include <string_view>

namespace kelvrax::MemberDataManager {

bool IsUnlocked(std::string_view name);  // by the module's ModelEnum, "SlimeHard"
bool boolUnlockModelByActivityId(int activityId);
void AddMemberUnlockModelRecord(const std::string& record);  // the module's id, or a word like "Game"
void delUnlockRecord(const std::string& id);                 // it can unlock anew

bool IsGameGuideCompleted();
void SetGameGuideCompleted();

}  // namespace kelvrax::MemberDataManager
