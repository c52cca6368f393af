// Who is playing: what the channel's sign-in and the game server have told. Empty again after a logout.
#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/app/Session.h"

namespace kelvrax {

class CurrentUserInfoManager : public engine::Singleton<CurrentUserInfoManager> {
public:
    std::string UserId;  // at the store channel
    std::string NickName;
    std::string Channel;
    std::string MemberNo;
    std::optional<std::int64_t> gameZoneId;
    std::string gameZoneName;

    // These four go with every request to the game server.
    std::int64_t MemberId = 0;
    std::string AccessToken;
    std::string AreaCode, AreaName;
};

// How the channel's last sign-in went, as it was reported.
class CurrentLoginUserInfoManager : public engine::Singleton<CurrentLoginUserInfoManager> {
public:
    std::string UserId;
    std::string OriginalUserId;
    std::string NickName;
    int LoginResult = 0;  // 0: signed in
    int CheckDataVersionResult = 0;
    int ChangeHuaweiPlayerIdResult = 0;
    std::string OriginalGoogleUserId;
};

}  // namespace kelvrax
