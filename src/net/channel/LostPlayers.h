// Players whose file lies on this device while none of its accounts leads to them: the list of accounts was lost, or
// the file came from elsewhere. Each player's file knows its account, so they can go on.
#pragma once

#include "net/channel/ChannelAccounts.h"

namespace kelvrax {

class LostPlayers {
public:
    static std::vector<ChannelAccount> Find();
};

}  // namespace kelvrax
