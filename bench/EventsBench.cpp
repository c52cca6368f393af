// Firing 100,000 queued events to three handlers, against a bare loop that does the same with a locked queue.
#include <deque>
#include <mutex>

#include "Compare.h"
#include "engine/app/Events.h"

using namespace kelvrax::engine;

namespace {

// Compares the event system with the least code that could replace it. Both sides queue the same
// numbers first and deliver them afterwards, each to three small handlers that change the shared
// sum, so the handlers' work is equal and the ratio shows what the queue and the delivery cost.
constexpr int Count = 100000;

struct Hit {
    int damage = 0;
};

}  // namespace

int main() {
    long sum = 0;
    // The subscriptions are held until the end of main, so that the handlers stay in place through
    // all turns.
    const Subscription subscriptions[] = {Events::Subscribe<Hit>([&](const Hit& hit) { sum += hit.damage; }),
                                          Events::Subscribe<Hit>([&](const Hit& hit) { sum -= hit.damage; }),
                                          Events::Subscribe<Hit>([&](const Hit& hit) { sum ^= hit.damage; })};
    const auto events = [] {
        for (int i = 0; i < Count; ++i) Fire(Hit{i});
        // Delivery belongs to the measured time, and it starts each turn with an emptied queue.
        Events::Dispatch();
    };
    const auto bare = [&] {
        std::mutex mutex;
        std::deque<Hit> queue;
        const std::function<void(const Hit&)> handlers[] = {[&](const Hit& hit) { sum += hit.damage; },
                                                            [&](const Hit& hit) { sum -= hit.damage; },
                                                            [&](const Hit& hit) { sum ^= hit.damage; }};
        for (int i = 0; i < Count; ++i) {
            // Locked anew for each event, as a queue must be that takes events one by one from
            // several threads.
            const std::lock_guard lock(mutex);
            queue.push_back({i});
        }
        while (!queue.empty()) {
            // Copied before the pop, which ends the life of the element at the front.
            const Hit hit = queue.front();
            queue.pop_front();
            for (const auto& handler : handlers) handler(hit);
        }
    };
    Compare("Firing 100,000 events to 3 handlers", 3, events, bare);
}
