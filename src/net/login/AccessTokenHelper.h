// Tells players that they can't go on: their login has expired, or their account is closed. The game ends then.
#pragma once

#include <cstdint>

namespace kelvrax {

class AccessTokenHelper {
public:
    static constexpr int Restricted = 517, Banned = 518;  // the server's codes

    static void ShowDialog();                                            // the login has expired
    static void ShowUserUnableLog(int errorCode, std::int64_t endTime);  // ms; of a restriction
};

}  // namespace kelvrax
