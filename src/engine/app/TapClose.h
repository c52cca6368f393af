// What a key or gesture that closes does: it taps the cross of the window on top, or else the scene's way out, where a
// finger would reach it.
#pragma once

namespace kelvrax::engine {

class UIForm;

const UIForm* TopWindow();  // null: nothing lies over the scene
bool TapClose();            // false: nothing leads out of here

}  // namespace kelvrax::engine
