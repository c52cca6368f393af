/*
 * Keeps the handlers by type and id. One registered for a single id comes before its type's maker,
 * which is asked only when nothing is stored yet.
 */
#include "ui/home/SpecialUnlockHandler.h"

#include "data/player/Dots.h"

namespace kelvrax {
namespace {

using Handlers = engine::Registry<std::shared_ptr<SpecialUnlockHandler>>;

std::string KeyOf(std::string_view type, int bizId) {
    return fmt::format("{}/{}", type, bizId);
}

}  // namespace

std::optional<bool> SpecialUnlockHandler::IsDue() const {
    const std::string dot = DotName();
    return dot.empty() ? std::nullopt : std::optional(Dot::IsDue(dot));
}

SpecialUnlockHandler* SpecialUnlockHandler::Of(std::string_view type, int bizId) {
    if (const auto* found = Handlers::Find(KeyOf(type, bizId))) return found->get();
    const Maker* make = engine::Registry<Maker>::Find(type);
    if (!make) return nullptr;
    // Stored first, then found by the second lookup: "Gift" with 7 lies under "Gift/7" and isn't
    // made again.
    Register(type, bizId, (*make)(bizId));
    return Of(type, bizId);
}

bool SpecialUnlockHandler::Register(std::string_view type, int bizId, std::unique_ptr<SpecialUnlockHandler> handler) {
    return Handlers::Add(KeyOf(type, bizId), std::move(handler));
}

}  // namespace kelvrax
