// Firing queued events to three handlers, against a bare loop that does the same with a locked queue.
#include <chrono>
#include <cstdio>
#include <deque>
#include <functional>
#include <mutex>

#include "engine/app/Events.h"

using namespace kelvrax::engine;

namespace {

constexpr int Count = 100000;

struct Hit {
    int damage = 0;
};

template <class F>
double Seconds(F work) {
    double best = 1e9;
    for (int run = 0; run < 15; ++run) {
        const auto start = std::chrono::steady_clock::now();
        work();
        best = std::min(best, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
    return best;
}

}  // namespace

int main() {
    long sum = 0;
    const double bare = Seconds([&] {
        std::mutex mutex;
        std::deque<Hit> queue;
        const std::function<void(const Hit&)> handlers[] = {[&](const Hit& hit) { sum += hit.damage; },
                                                            [&](const Hit& hit) { sum -= hit.damage; },
                                                            [&](const Hit& hit) { sum ^= hit.damage; }};
        for (int i = 0; i < Count; ++i) {
            const std::lock_guard lock(mutex);
            queue.push_back({i});
        }
        while (!queue.empty()) {
            const Hit hit = queue.front();
            queue.pop_front();
            for (const auto& handler : handlers) handler(hit);
        }
    });
    const Subscription subscriptions[] = {Events::Subscribe<Hit>([&](const Hit& hit) { sum += hit.damage; }),
                                          Events::Subscribe<Hit>([&](const Hit& hit) { sum -= hit.damage; }),
                                          Events::Subscribe<Hit>([&](const Hit& hit) { sum ^= hit.damage; })};
    const double ours = Seconds([&] {
        for (int i = 0; i < Count; ++i) Fire(Hit{i});
        Events::Dispatch();
    });
    std::printf("bare %.2f ms, events %.2f ms, ratio %.2f (at most 3)\n", bare * 1e3, ours * 1e3, ours / bare);
    return sum == 1 ? 1 : 0;  // the handlers' work must not be optimised away
}
