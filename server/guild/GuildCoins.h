// Guild coins are the server's own affair. The rest of a reward the player's game gives.
#pragma once

#include "server/Caller.h"

namespace kelvrax::server {

// Those among rewards as the tables write them: "3024&50#50303&10"
void PayGuildCoins(Caller& caller, std::string_view rewards, const std::string& uniqueCode);

}  // namespace kelvrax::server
