/*
 * Keeps the subscribers of each event type in a topic and hands events to them. Fired events wait
 * in one queue behind a mutex until Dispatch takes them; FireNow goes straight to Deliver. Topics
 * themselves have no lock, so subscribing, leaving and delivering belong on the main thread.
 */
#include "engine/app/Events.h"

#include <unordered_map>

#include "engine/base/Log.h"

namespace kelvrax::engine {
namespace {

constexpr int MaxRounds = 1000;

}  // namespace

struct Events::Topic {
    std::string_view name;
    std::vector<std::unique_ptr<Slot>> slots;
    int deliveries = 0;  // under way; no slot is freed meanwhile, since its handler may be the one that runs
    bool gaps = false;
};

std::mutex Events::mutex_;
std::vector<std::unique_ptr<Events::Queued>> Events::queue_;

// Ids are hashes of type names, so two types could share one. The name kept with the topic reveals
// that and throws, before a handler could read an event as the wrong type.
Events::Topic& Events::Open(std::int32_t id, std::string_view name) {
    static auto& topics = *new std::unordered_map<std::int32_t, Topic>;  // never freed: subscriptions may end at exit
    Topic& topic = topics[id];
    if (!topic.name.empty() && topic.name != name) {
        throw std::logic_error(fmt::format("Events {} and {} have the same id {}.", topic.name, name, id));
    }
    topic.name = name;
    return topic;
}

Events::Slot& Events::Join(Topic& topic, std::function<void(const void*)> handler) {
    // Each slot has its own allocation, because a Subscription keeps its address while the vector
    // grows.
    topic.slots.push_back(std::make_unique<Slot>(Slot{&topic, std::move(handler)}));
    return *topic.slots.back();
}

// During a delivery the slot is only marked, so the loop's indexes stay valid; the last Deliver to
// finish sweeps it.
void Events::Leave(Slot& slot) {
    slot.alive = false;
    slot.topic->gaps = true;
    if (slot.topic->deliveries == 0) Sweep(*slot.topic);
}

void Events::Sweep(Topic& topic) {
    std::vector<std::unique_ptr<Slot>> dead;  // freed last: what a handler holds may end further subscriptions
    for (auto& slot : topic.slots)
        if (!slot->alive) dead.push_back(std::move(slot));
    std::erase(topic.slots, nullptr);
    topic.gaps = false;
}

void Events::Deliver(Topic& topic, const void* event) {
    const std::size_t count = topic.slots.size();  // who subscribes meanwhile gets the next event
    ++topic.deliveries;
    for (std::size_t i = 0; i < count; ++i) {
        Slot& slot = *topic.slots[i];
        if (!slot.alive) continue;
        try {
            slot.handler(event);
        } catch (const std::exception& error) {
            Log::Exception(fmt::format("A handler of {} failed", topic.name), error);
        }
    }
    // A handler may fire the same type at once, which nests deliveries. Only the outermost brings
    // the count to 0 and may free slots.
    if (--topic.deliveries == 0 && topic.gaps) Sweep(topic);
}

void Events::Enqueue(std::unique_ptr<Queued> event) {
    const std::lock_guard lock(mutex_);
    queue_.push_back(std::move(event));
}

// Works in rounds: if a handler of A fires B, B goes out in the second round. After MaxRounds the
// rest stays queued, so handlers that keep firing cannot hang the frame.
void Events::Dispatch() {
    std::vector<std::unique_ptr<Queued>> events;
    for (int round = 0; round < MaxRounds; ++round) {
        events.clear();
        {
            // The lock covers only the swap. Handlers run without it, since Fire locks the same
            // mutex and would block forever.
            const std::lock_guard lock(mutex_);
            events.swap(queue_);
        }
        if (events.empty()) return;
        for (const auto& event : events) event->Deliver();
    }
    Log::Error("Events keep firing further events; the rest waits for the next frame.");
}

}  // namespace kelvrax::engine
