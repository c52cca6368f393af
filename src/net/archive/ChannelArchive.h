// The copy of the player's file that the game server keeps for a store channel, one for each of them.
#pragma once

#include <optional>

#include "engine/motion/Task.h"
#include "net/archive/OriginalGameData.h"

namespace kelvrax {

NAMED_ENUM(ChannelEnum, Orrin, Google, Mi, Huawei, Amazon, OneStore, IOS, Android, Samsung, CNS)

struct ChannelCopy {
    bool known = false;                    // false: the server gave none, or none that can be read
    std::optional<OriginalGameData> file;  // none: there is no copy yet
};

class ChannelArchive {
public:
    static engine::Task<ChannelCopy> PullGameMetaData(ChannelEnum channel);
    // The recovery archive gets it as well.
    static engine::Task<bool> PushGameMetaData(ChannelEnum channel, std::string fileName, OriginalGameData file);
    static engine::Task<bool> DeleteGameMetaData(ChannelEnum channel);
};

}  // namespace kelvrax
