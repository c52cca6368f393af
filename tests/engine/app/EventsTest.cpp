/*
 * Checks how events reach their handlers: Fire queues an event until Events::Dispatch, while
 * FireNow calls the handlers at once. A handler stays for as long as its Subscription is held, so
 * the cases keep these in local variables. The queue is shared by all cases, and one that fires
 * must leave it empty.
 */
#include "engine/app/Events.h"

#include <doctest/doctest.h>

#include <string>
#include <thread>

#include "engine/base/Log.h"

using namespace kelvrax::engine;

namespace {

struct Said {
    std::string word;
};
struct Counted {
    int number = 0;
};

}  // namespace

TEST_CASE("queued events arrive in the order fired, across types and threads, and so do those that handlers fire") {
    std::string log;
    const Subscription said = Events::Subscribe<Said>([&](const Said& event) { log += event.word + " "; });
    const Subscription counted = Events::Subscribe<Counted>([&](const Counted& event) {
        log += std::to_string(event.number) + " ";
        // Goes to the end of the queue, so 1 comes after the event from the thread, which was
        // already waiting.
        if (event.number > 0) Fire(Counted{event.number - 1});
    });
    Fire(Said{"first"});
    Fire(Counted{2});
    // Joining before going on fixes the event's place in the queue, behind Counted{2}.
    std::thread([] { Fire(Said{"thread"}); }).join();
    CHECK(log.empty());
    FireNow(Said{"now"});
    Events::Dispatch();
    CHECK(log == "now first 2 thread 1 0 ");
}

TEST_CASE("handlers may end each other's subscriptions, their own, and begin new ones while an event is handed out") {
    std::string log;
    // Declared before the handlers, which hold references to them and use them only once an event
    // is fired.
    Subscription late, second, third;
    const Subscription first = Events::Subscribe<Said>([&](const Said&) {
        log += "1";
        // Ends the third handler before its turn in the same event, so "3" is never logged.
        third.Unsubscribe();
        late = Events::Subscribe<Said>([&](const Said&) { log += "L"; });
    });
    const auto alive = std::make_shared<int>(2);
    // The handler's own copy of the pointer shows how long the handler lives. It is still read
    // after the handler has ended its subscription, so the handler must outlast its own call and
    // be gone afterwards.
    second = Events::Subscribe<Said>([&, alive](const Said&) {
        second.Unsubscribe();
        log += std::to_string(*alive);
    });
    third = Events::Subscribe<Said>([&](const Said&) { log += "3"; });
    FireNow(Said{});
    CHECK(log == "12");
    CHECK(alive.use_count() == 1);
    // The second is gone by now. The first replaces late, which ends the old handler before its
    // turn, and the new one doesn't hear the event under way: only "1" is added.
    FireNow(Said{});
    CHECK(log == "121");
}

TEST_CASE("a handler that throws is logged and holds nobody up; a missing one is refused") {
    std::string errors;
    const Log::Listening listening([&](LogLevel, std::string_view line) { errors += line; });
    int calls = 0;
    const Subscription bad = Events::Subscribe<Said>([](const Said&) { throw std::runtime_error("no ears"); });
    const Subscription good = Events::Subscribe<Said>([&](const Said&) { ++calls; });
    FireNow(Said{});
    CHECK(calls == 1);
    CHECK(errors.find("no ears") != std::string::npos);
    CHECK_THROWS_WITH((void)Events::Subscribe<Said>(std::function<void(const Said&)>()), "Event handler is invalid.");
}

TEST_CASE("events that fire each other for ever don't stop the frame") {
    const Log::Listening listening([](LogLevel, std::string_view) {});
    int calls = 0;
    Subscription endless = Events::Subscribe<Said>([&](const Said& event) {
        ++calls;
        Fire(event);
    });
    // Empties the queue before the counting starts.
    Events::Dispatch();
    Fire(Said{});
    Events::Dispatch();
    // Each call queues the next event, yet Dispatch has returned: it gives up at some point, but
    // not before 100 calls.
    CHECK(calls >= 100);
    // Without its handler the event still queued fires nothing new, and the last Dispatch can
    // drain it.
    endless.Unsubscribe();
    Events::Dispatch();
}
