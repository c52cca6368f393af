// "12/30": what the player has of a material, and what is needed; the first is coloured where it doesn't suffice.
#pragma once

#include <cstdint>
#include <string>

namespace kelvrax {

std::string HeldAndNeeded(int material, std::int64_t needed, const char* tooFew = "#ff8859");

}  // namespace kelvrax
