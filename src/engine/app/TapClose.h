// What a key or gesture that closes does: it taps the cross of the window on top, where a finger would reach it.
#pragma once

#include <string>

namespace kelvrax::engine {

bool TapClose();  // false: there is no window, or it has no cross

// Whether layouts call the button that closes a form so: btnClose, _btnClose, closeBtn, OnClose, btnMask, btnMaskClose
// …
bool ClosesForm(const std::string& id);

}  // namespace kelvrax::engine
