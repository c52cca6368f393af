// Which slimes the random SS shards can be of: the server names some, and others after a while. The game asks at each
// start, and each day. Who sells such shards, or hands them out, makes sure before:
//   if (!co_await TowerShardApi::CheckHasRemoteSsTowerShard())
//       co_return ShowTip("Failed to claim rewards. Please try again.");
#pragma once

#include "engine/motion/Task.h"

namespace kelvrax {

class TowerShardApi {
public:
    static engine::Task<bool> InitRandomSsTowerShard();      // asks the server; false: nobody knows them now
    static engine::Task<bool> CheckHasRemoteSsTowerShard();  // asks only if they aren't known
};

}  // namespace kelvrax
