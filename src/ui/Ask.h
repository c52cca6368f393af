// Asks the game server while the screen is covered, and tells the player when that fails:
//   const auto answer = co_await Ask(GuildApi::IgnoreInvitation(ask), GuildControl::OnRefusal);
//   if (!answer) co_return;
#pragma once

#include <functional>

#include "net/Endpoint.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

// `refused` gets the server's code; a lost connection has a tip of its own.
template <class T>
Task<Reply<T>> Ask(Completion<Reply<T>> request, std::function<void(int code)> refused = {}) {
    const NetWait wait;
    const Reply<T> reply = co_await request;
    if (reply.Code() == Reply<T>::NoAnswer)
        ShowNoAnswer();
    else if (!reply && refused)
        refused(reply.Code());
    co_return reply;
}

}  // namespace kelvrax
