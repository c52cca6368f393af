#include "data/player/events/EventBaseDataManager.h"

#include "data/player/Records.h"
#include "data/player/Value.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

using Stored = Single<RemoteEventConfig>;

const Value<std::int64_t> UnlockedAt{"event.unlock.Info.time."};

template <class T>
const std::vector<T>& Find(const std::map<std::string, std::vector<T>>& lists, std::int64_t id) {
    static const std::vector<T> none;
    const auto found = lists.find(std::to_string(id));
    return found == lists.end() ? none : found->second;
}

// Its icon and its way home have to come once more.
void PresentAnew(const EventBaseDto& event) {
    const int module = GetData<DataSettingUnlockModel>().GetUnlockModelIdByName(event.eventCode);
    if (module >= 0 && UnlockedAt.Get(event.id) == 0) MemberDataManager::delUnlockRecord(std::to_string(module));
}

// The server tells of an event only once it has begun. Whoever stays at home sees it also when that answer was lost.
const bool askingAgain = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    constexpr float Interval = 300;  // s
    if ((waited += frame.real) < Interval) return;
    waited = 0;
    EventBaseDataManager::RefreshEventConfigs().Start();
});

}  // namespace

const EventBaseDto* EventBaseDataManager::GetRemoteEventConfig(std::string_view eventCode) {
    const auto& events = Stored::Get().validActiveEvents;
    const auto found = std::ranges::find(events, eventCode, &EventBaseDto::eventCode);
    return found == events.end() ? nullptr : &*found;
}

const std::vector<EventSettingPassDetailDto>& EventBaseDataManager::LayersOf(const EventBaseDto& event) {
    return Find(Stored::Get().passes, event.passId);
}
const std::vector<EventExchangeShopDetailDto>& EventBaseDataManager::GoodsOf(std::int64_t shopId) {
    return Find(Stored::Get().shops, shopId);
}

EventRun EventBaseDataManager::RunOf(std::string_view eventCode) {
    const EventBaseDto* event = GetRemoteEventConfig(eventCode);
    if (!event) return {};
    return EventRun::Of(std::to_string(event->id), event->startTime, event->endTime, event->delayCloseTime);
}

engine::Task<> EventBaseDataManager::RefreshEventConfigs() {
    const auto sent = co_await EventBaseApi::GetEventConfigs();
    if (sent)
        SetCachedEventConfigs(*sent);
    else
        engine::Log::Error("LoadRemoteEventInfo失败: {0}", sent.Code());
}

void EventBaseDataManager::SetCachedEventConfigs(RemoteEventConfig config) {
    std::erase_if(config.validActiveEvents, [](const EventBaseDto& event) { return event.id == 0; });
    config._id = Stored::Get()._id;
    if (rec::ToJson(config) == rec::ToJson(Stored::Get())) return;
    StoreToShow([&] {
        Stored::Change([&](RemoteEventConfig& stored) { stored = config; });
        for (const EventBaseDto& event : config.validActiveEvents) PresentAnew(event);
    });
}

void EventBaseDataManager::Begin(const EventBaseDto& event) {
    if (UnlockedAt.Get(event.id) == 0) UnlockedAt.Set(event.id, ServerTimeComponent::GetMillisecondTimestamp());
}
std::int64_t EventBaseDataManager::BegunAt(const EventBaseDto& event) {
    return UnlockedAt.Get(event.id);
}

}  // namespace kelvrax
