// What the server says of seasonal events: when they run, and what is drawn and earned there. It is stored, so the last
// word holds where there is no answer.
//   const EventBaseDto* event = EventBaseDataManager::GetRemoteEventConfig("Christmas2025");
#pragma once

#include "data/player/events/EventBaseApi.h"
#include "data/player/events/EventRun.h"

namespace kelvrax {

class EventBaseDataManager {
public:
    static const EventBaseDto* GetRemoteEventConfig(std::string_view eventCode);  // none: there is none now
    static const std::vector<EventSettingPassDetailDto>& LayersOf(const EventBaseDto& event);
    static const std::vector<EventExchangeShopDetailDto>& GoodsOf(std::int64_t shopId);
    static EventRun RunOf(std::string_view eventCode);

    static engine::Task<> RefreshEventConfigs();
    static void SetCachedEventConfigs(RemoteEventConfig config);

    // Each run is presented to the player anew, and begins for him then.
    static void Begin(const EventBaseDto& event);
    static std::int64_t BegunAt(const EventBaseDto& event);  // ms; 0: not yet
};

}  // namespace kelvrax
