#include "engine/draw/Sprite.h"

namespace kelvrax::engine {

const Sprite* Sprites::Find(std::string_view) { return nullptr; }
bool Sprites::Has(std::string_view) { return false; }

}  // namespace kelvrax::engine
