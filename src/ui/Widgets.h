// The engine's words that forms and item views are written with.
#pragma once

#include "engine/app/List.h"
#include "engine/app/Panel.h"
#include "engine/app/ViewAreaLoadGrid.h"
#include "engine/motion/Completion.h"
#include "engine/motion/Waits.h"
#include "engine/text/Label.h"
#include "engine/text/Texts.h"

namespace kelvrax {

using engine::Button;
using engine::Completion;
using engine::FrameTime;
using engine::Label;
using engine::List;
using engine::Markup;
using engine::Node;
using engine::Panel;
using engine::Ref;
using engine::Task;
using engine::Texts;
using engine::UserData;
using engine::View;
using engine::ViewAreaLoadGrid;

}  // namespace kelvrax
