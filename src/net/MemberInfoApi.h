// What the server says to a name that a player would like to have.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct UserNameAsk {
    std::string channel, nickName;
    FIELDS(channel, nickName)
};

namespace MemberInfoApi {

inline constexpr int NameIsEmpty = 520, NameExists = 521, NameIsForbidden = 522;
// The name is kept for who asked; it becomes theirs with the next snapshot.
inline constexpr Endpoint<UserNameAsk> CheckUserName{"/memberInfo/checkUserName"};

}  // namespace MemberInfoApi
}  // namespace kelvrax
