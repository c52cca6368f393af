// What the store channel tells the game: who has signed in, and whether they agreed to its terms.
// Always on the main thread, and never within the call that asked for it.
#pragma once

#include <string>

#include "engine/record/Record.h"

namespace kelvrax {

struct ChannelError {
    std::string errMsg;
    FIELDS(errMsg)
};

struct ChannelUser : ChannelError {
    std::string uid, userName;
    std::string token;  // the account's password at the game server; never logged
    FIELDS_AFTER(ChannelError, uid, userName, token)
};

class ChannelListener {
public:
    virtual ~ChannelListener() = default;

    virtual void onInitSuccess() = 0;
    virtual void onInitFailed(const ChannelError& error) = 0;
    virtual void onLoginSuccess(const ChannelUser& user) = 0;
    virtual void onLoginFailed(const ChannelError& error) = 0;
    virtual void onSwitchAccountSuccess(const ChannelUser& user) = 0;
    virtual void onLogoutSuccess() = 0;
    virtual void onPrivaceAgree() = 0;
    virtual void onPrivaceRefuse() = 0;
    virtual void onExitSuccess() = 0;
};

}  // namespace kelvrax
