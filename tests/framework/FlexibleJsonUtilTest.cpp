/*
 * Checks that loosely typed JSON fills typed fields. A single value that doesn't fit becomes zero
 * or an empty optional, so one bad cell doesn't lose the whole record. A wrong overall shape is
 * logged and thrown instead.
 */
#include "framework/text/FlexibleJsonUtil.h"

#include <doctest/doctest.h>

using namespace kelvrax;

namespace {

struct Skill {
    std::int32_t Count = 0;
    std::int64_t Long = 0;
    float Rate = 0;
    std::optional<std::int32_t> Maybe;
    std::vector<std::int64_t> Grid;
    FIELDS(Count, Long, Rate, Maybe, Grid)
};

Skill Read(const std::string& json) {
    return FlexibleJsonUtil::Deserialize<Skill>(json);
}

}  // namespace

TEST_CASE("numbers are read in whatever form a table or a server has them") {
    // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4. A number too big for 32 bits
    // gives 0 and isn't cut down to its lower bits.
    const std::pair<const char*, int> numbers[] = {
        {R"("12")", 12}, {R"(" ")", 0},   {R"("abc")", 0},   {"true", 1},  {"2.5", 2},         {"3.5", 4},
        {"null", 0},     {R"("2.5")", 2}, {"3000000000", 0}, {"1e2", 100}, {R"({"a": 1})", 0}, {"[7]", 0}};
    for (const auto& [json, number] : numbers) {
        CAPTURE(std::string(json));
        // The key is "count" and the field Count, so names match without regard to case.
        CHECK(Read(fmt::format(R"({{"count": {}}})", json)).Count == number);
    }
    // This lies above 2^53, where a double can't hold each integer. Going through one would change
    // the last digit.
    CHECK(Read(R"({"Long": 12345678901234567})").Long == 12345678901234567);
    CHECK(Read(R"({"Long": "12345678901234567"})").Long == 12345678901234567);
    CHECK(Read(R"({"Rate": "0.25"})").Rate == 0.25f);
    CHECK(Read(R"({"Maybe": 7})").Maybe == 7);
    CHECK_FALSE(Read(R"({"Maybe": null})").Maybe);
    // A blank text leaves an optional empty, though it gives 0 in a plain number field.
    CHECK_FALSE(Read(R"({"Maybe": " "})").Maybe);
    // Unreadable elements become 0 and aren't dropped, so the others keep their positions: eight
    // go in and eight come out.
    CHECK(Read(R"({"Grid": [1, "2", "x", true, null, 2.5, {}, [3]]})").Grid ==
          std::vector<std::int64_t>{1, 2, 0, 1, 0, 2, 0, 0});
    CHECK(Read(R"({"Grid": null})").Grid.empty());
}

TEST_CASE("a text of another shape is logged and reaches the caller") {
    std::string logged;
    // Declared after "logged", so it is destroyed first and can't write into a string that is
    // gone.
    const engine::Log::Listening listening([&](engine::LogLevel, std::string_view line) { logged = line; });
    for (const char* json : {R"({"Grid": {"a": 1}})", R"({"Count": )", "[]"}) {
        CHECK_THROWS(Read(json));
        CHECK(logged.find(json) != std::string::npos);
        CHECK(logged.find("Skill") != std::string::npos);
    }
}
