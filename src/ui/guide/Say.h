// Has the guide say a line, and goes on when the player has tapped it away:
//   const UIGuideParam welcome{.ModelEnum = "League0", .Text = "You have 24 hours …"};
//   co_await Say(welcome);
#pragma once

#include "engine/motion/Task.h"
#include "ui/params/UIGuideParam.h"

namespace kelvrax {

engine::Task<> Say(UIGuideParam line);

}  // namespace kelvrax
