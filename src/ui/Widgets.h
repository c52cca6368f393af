// The engine's words that forms and item views are written with.
#pragma once

#include "engine/motion/Completion.h"
#include "engine/motion/Waits.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"

namespace kelvrax {

using engine::Button;
using engine::Completion;
using engine::Label;
using engine::Node;
using engine::Ref;
using engine::Task;
using engine::UserData;

}  // namespace kelvrax
