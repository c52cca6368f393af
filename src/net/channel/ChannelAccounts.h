// The accounts of this device. Each has an id and a password of its own, which the game server knows it by; they are
// kept encrypted in the save folder.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/record/Record.h"

namespace kelvrax {

struct ChannelAccount {
    std::string uid, userName;
    std::string token;     // the password
    std::string memberNo;  // the player's number in the game; empty until they have been there
    FIELDS(uid, userName, token, memberNo)
};

class ChannelAccounts {
public:
    static std::vector<ChannelAccount> All();                    // the one used last stands first
    static void Add(const ChannelAccount& account);              // unless it is there
    static ChannelAccount Create(const std::string& name = "");  // empty: one like "Player 2"
    static ChannelAccount Named(const std::string& name);        // made when there is none
    static void Use(std::string_view uid, const std::string& memberNo = "");
    static void Leave();  // then the player chooses, also after a new start
    static bool HasLeft();
};

}  // namespace kelvrax
