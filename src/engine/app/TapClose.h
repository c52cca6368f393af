// What a key or gesture that closes does: it taps the cross of the window on top, where a finger would reach it.
#pragma once

namespace kelvrax::engine {

bool TapClose();  // false: there is no window, or it has no cross

}  // namespace kelvrax::engine
