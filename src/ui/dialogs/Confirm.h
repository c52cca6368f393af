// Asks the player, or tells something, and waits. Where another dialog is open it waits for its turn; one that is
// closed without an answer, as by a change of scene, means no.
//   const bool sure = co_await AskPlayer("Reset Prize Pool", "Do you want to reset the prize pool?");
//   if (!sure) co_return;
#pragma once

#include <string>

#include "engine/motion/Task.h"

namespace kelvrax {

// Terms under "Popup/"; a text that is none is shown as it stands.
engine::Task<bool> AskPlayer(std::string title, std::string text, std::string yes = "Confirm",
                             std::string no = "Cancel");
engine::Task<> TellPlayer(std::string title, std::string text, std::string yes = "OK");
engine::Task<bool> AskToRetry(std::string no = "Back");  // there is no connection, and the statistics count it

}  // namespace kelvrax
