// Experiments with groups of players. The makers' service says which groups the player is in, and which cells of the
// data tables these replace; both stay stored, for the starts at which it doesn't answer.
#pragma once

#include "data/tables/RemoteConfigDataManager.h"

namespace kelvrax {

// From the service; none has been chosen yet, so nobody fires it.
struct LoadRemoteConfigSuccessEventArgs {
    RemoteConfigDataManager::Texts Config;
};

struct AbGroup {
    std::string test_name, group, value;  // "Unlock", "d", "Unlock_d"
};

class AppHandleRemoteConfig {
public:
    using Texts = RemoteConfigDataManager::Texts;

    // What is in force now: the groups below, and the cells in TableOverrides. Not loaded: the service was silent, and
    // the stored groups stay.
    static void GetRemoteDataTableList(const Texts& config, bool loaded);
    static inline std::vector<AbGroup> AbGroupList;

    // Those that the game server puts the player into, to try adverts between battles.
    static void SetAbGroup(const std::string& testName, const std::string& group);
    static inline std::vector<AbGroup> AdGroups;

    // Stores which groups of this type the player has joined or left, and reports it.
    static void ab_group(AbGroupType type = AbGroupType::RemoteConfig);
    static std::string GetAbGroupNameList();  // "Unlock:d/Speed:a"; "default": none

private:
    static void UpdateRemoteConfigTableDto(const Texts& config);
    static std::vector<AbGroup> ActiveGroups();
};

}  // namespace kelvrax
