#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

// Events that the server starts: for who comes back after a long time, and for who buys gems. None does yet.
struct NoEvent final : SpecialUnlockHandler {
    std::optional<bool> CanUnlock() override { return false; }
    bool IsShown() override { return false; }
};
const bool hidden[] = {SpecialUnlockHandler::Register("Common", 2002, std::make_unique<NoEvent>()),
                       SpecialUnlockHandler::Register("Common", 2004, std::make_unique<NoEvent>())};

}  // namespace
}  // namespace kelvrax
