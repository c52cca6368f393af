// Asks the player, or tells something, and waits. Where another question is open it waits for its turn. It goes with
// the task that asks; one that is closed without an answer, as by a change of scene, means no.
//   const bool sure = co_await AskPlayer("Reset Prize Pool", "Do you want to reset the prize pool?");
//   if (!sure) co_return;
#pragma once

#include <string>

#include "engine/motion/Task.h"
#include "ui/EnumUIForm.h"

namespace kelvrax {

// Terms under "Popup/"; a text that is none is shown as it stands. Without a `no` there is only one button. The form is
// any whose layout names the class UIDialog.
engine::Task<bool> AskPlayer(std::string title, std::string text, std::string yes = "Confirm",
                             std::string no = "Cancel", EnumUIForm form = EnumUIForm::Disconnect);
// The same for what comes by itself, but only a tap answers: what a "no" gives up is gone, and no key shall say it, nor
// a finger that hasn't seen the question yet.
engine::Task<bool> AskForTap(std::string title, std::string text, std::string yes, std::string no, EnumUIForm form);
engine::Task<> TellPlayer(std::string title, std::string text, std::string yes = "OK");

// There is no connection, and the player may try again or go back. What says so in its own words holds something up,
// which a "no" gives up, and the statistics count it. Where the disk is full instead, the player reads that.
engine::Task<bool> AskToRetry();
engine::Task<bool> AskToRetry(std::string text, std::string no = "", std::string yes = "Retry");

}  // namespace kelvrax
