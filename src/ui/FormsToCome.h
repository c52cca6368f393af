// Opens what a tab, an icon or a link leads to.
#pragma once

#include "ui/OpenUIForm.h"

namespace kelvrax {

// A form that the game doesn't have yet says so, and ends the guide that led to it.
engine::Ref<engine::UIForm> OpenOrTell(engine::RowId form, engine::UserData data = {});
bool TellIfToCome(engine::RowId form);  // for scenes, by the form that they show

}  // namespace kelvrax
