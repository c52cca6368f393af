#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

// An event that the server starts, for who buys gems. It doesn't yet.
struct NoEvent final : SpecialUnlockHandler {
    std::optional<bool> CanUnlock() override { return false; }
    bool IsShown() override { return false; }
};
const bool hidden = SpecialUnlockHandler::Register("Common", 2004, std::make_unique<NoEvent>());

}  // namespace
}  // namespace kelvrax
