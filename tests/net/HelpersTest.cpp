/*
 * Checks two helpers without a server: a gate that lets many callers share one request, and a
 * reader of stored JSON that falls back to a given value.
 */
#include <doctest/doctest.h>

#include "net/LoginAnnouncementRequestGate.h"
#include "net/PresetJsonHelper.h"

using namespace kelvrax;

TEST_CASE("Everybody who asks during a request gets its outcome once") {
    LoginAnnouncementRequestGate<int> gate;
    std::string told;
    const auto ask = [&](const char* name) {
        return gate.Enqueue([&told, name](int value) { told += fmt::format("{}{} ", name, value); },
                            [&told, name](int code) { told += fmt::format("{}!{} ", name, code); });
    };
    // True tells the caller to send the request; those who get false only wait for its outcome.
    CHECK(ask("a"));
    // A callback that throws must not keep the outcome from those behind it, and a missing failure
    // callback is allowed.
    CHECK_FALSE(gate.Enqueue([](int) { throw std::runtime_error("broken"); }, nullptr));
    // The gate is open again while it still hands out the outcome, so asking here begins a new
    // request. It gets the later failure 7, not the 5.
    CHECK_FALSE(gate.Enqueue([&](int) { CHECK(ask("again")); }, nullptr));
    CHECK_FALSE(ask("b"));
    gate.CompleteSuccess(5);
    CHECK(told == "a5 b5 ");
    gate.CompleteFailure(7);
    CHECK(told == "a5 b5 again!7 ");
    CHECK(ask("c"));
}

TEST_CASE("Stored JSON of no use gives the fallback") {
    struct Box {
        std::int32_t id = 0;
        FIELDS(id)
    };
    // Gives nothing for even numbers, so that the list below drops 2 as well as the null and keeps
    // 3.
    const auto odd = [](const Box& box) { return box.id % 2 ? std::optional(box.id) : std::nullopt; };
    using Ids = std::vector<std::int32_t>;
    CHECK(PresetJsonHelper::DeserializeList<Box>(R"([{"id":2},null,{"id":3}])", odd) == Ids{3});
    // An empty list is a valid answer and does not call for the fallback.
    CHECK(PresetJsonHelper::DeserializeList<Box>("[]", odd, Ids{9}) == Ids{});
    CHECK(PresetJsonHelper::DeserializeObject<Box>(R"({"id":3})", odd, 9) == 3);
    for (const char* useless : {"", " ", "null", "nonsense", "[7]", "{\"id\":{}}"}) {
        CAPTURE(useless);
        CHECK(PresetJsonHelper::DeserializeList<Box>(useless, odd, Ids{9}) == Ids{9});
        CHECK(PresetJsonHelper::DeserializeObject<Box>(useless, odd, 9) == 9);
    }
    // The JSON is sound, but the selector turns down the even 2, and a single object then gives
    // the fallback.
    CHECK(PresetJsonHelper::DeserializeObject<Box>(R"({"id":2})", odd, 9) == 9);
}
