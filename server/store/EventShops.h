// Which runs of events have a shop, for the server that sells there:
//   REGISTER_EVENT_SHOP(pvp, ArenaShop)         std::optional<EventShopRun> ArenaShop(Caller& caller); none: it is
//   closed
#pragma once

#include "engine/app/Registry.h"
#include "server/Caller.h"

namespace kelvrax::server {

struct EventShopRun {
    std::int64_t shopId = 0, cycleId = 0;
    std::int64_t start = 0, end = 0;  // ms
};
using EventShopSource = std::optional<EventShopRun> (*)(Caller&);

#define REGISTER_EVENT_SHOP(type, source) \
    const bool type##EventShop = kelvrax::engine::Registry<EventShopSource>::Add(#type, source)

}  // namespace kelvrax::server
