// Asks whether slimes that are on an errand shall come back at once.
#pragma once

#include <functional>
#include <string>

namespace kelvrax {

// expired: what an errand of an earlier day says in place of the usual question.
void AskToCancelDispatch(std::function<void()> cancel, const std::string& expired = "");

}  // namespace kelvrax
