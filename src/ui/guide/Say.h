// Has the guide say a line, and goes on when the player has tapped it away:
//   const UIGuideParam welcome{.ModelEnum = "League0", .Text = "You have 24 hours …"};
//   co_await Say(welcome);                                  or as another guide: Say(line, EnumUIForm::SlimeTownGuide)
#pragma once

#include "engine/app/Scope.h"
#include "engine/motion/Task.h"
#include "ui/params/UIGuideParam.h"

namespace kelvrax {

engine::Task<> Say(UIGuideParam line);
engine::Task<> Say(UIGuideParam line, engine::RowId guide);

}  // namespace kelvrax
