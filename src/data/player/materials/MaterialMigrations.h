// Balances that the device kept under ids of old versions go over to the game server, once for each player. What the
// server hasn't answered is tried again at the next start; until then nothing is taken away.
#pragma once

#include "engine/motion/Task.h"

namespace kelvrax::MaterialMigrations {

engine::Task<> SyncMaterialLocalToRemote();
// Materials and goods that the game no longer has; the server decides what the player gets for them.
engine::Task<> SyncCheckMiningRewardTransfer();
engine::Task<> SyncMagicCrystalRemovalCompensation();

}  // namespace kelvrax::MaterialMigrations
