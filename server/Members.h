// Who has ever signed in, and by which access token the server knows them.
#pragma once

#include "server/Caller.h"

namespace kelvrax::server {

inline constexpr const char* ZoneName = "S1";  // of this server, for players

std::string NewToken();  // that nobody can guess

class Members {
public:
    explicit Members(State& state);

    Member Find(const std::string& accessToken);  // id 0: nobody
    Member Find(std::int64_t id);
    Member First();  // who has played here before all others

    struct Access {
        Member member;
        std::string token;
        bool isNew = false;
    };
    // The channel's token is the password: the first one of a user counts, another one is refused.
    Access SignIn(const Member& user, const std::string& channelToken);

    void Remove(std::int64_t id);  // with everything of theirs

private:
    std::int64_t FreeId(const Member& user);
    Member FindBy(std::string_view condition, std::initializer_list<engine::SqlValue> values);
    State& state_;
    engine::SqlDatabase& database_;
};

}  // namespace kelvrax::server
