// What the smith's forms have in common. What was forged or came out of dismantled pieces is shown by
// EnumUIForm::ForgeCongratulate, which is opened with the rewards in their order.
#pragma once

#include <cstdint>
#include <string>

namespace kelvrax::SmithText {

std::string HeldAndNeeded(int material, std::int64_t needed);  // "320/50", red where it doesn't suffice

}  // namespace kelvrax::SmithText
