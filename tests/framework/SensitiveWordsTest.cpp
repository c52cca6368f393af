#include <doctest/doctest.h>

#include "framework/text/SensitiveWordService.h"
#include "framework/text/SensitiveWordUtil.h"

using namespace kelvrax;

TEST_CASE("forbidden words are masked in what is sent and in what is shown") {
    struct Case {
        std::vector<std::string> words;
        std::string_view text, sent, shown;
    };
    const Case cases[] = {
        {{"ab", "bc"}, "abc", "**c", "abc"},
        {{"a", "abc"}, "abcd", "***d", "abcd"},
        {{"ass"}, "an ass! class assist", "an ***! cl*** ***ist", "an ***! class assist"},
        {{"bad word"}, "xbad wordx", "x********x", "x********x"},
        {{"bad"}, "BAD", "BAD", "BAD"},
        {{"坏蛋", "坏"}, "大坏蛋x坏", "大**x*", "大**x*"},
        {{"坏ab", "坏"}, "坏abc", "***c", "***c"},
        {{"ab坏", "ab"}, "ab坏 ab", "*** **", "*** **"},
        {{"a"}, "", "", ""},
    };
    for (const Case& expected : cases) {
        CAPTURE(expected.text);
        SensitiveWordFilter sent;
        SensitiveWordUtil shown;
        for (const std::string& word : expected.words) {
            sent.AddWord(word);
            shown.AddWord(word);
        }
        CHECK(sent.Replace(expected.text, '*') == expected.sent);
        CHECK(sent.ContainsSensitiveWord(expected.text) == (expected.sent != expected.text));
        CHECK(shown.Mask(expected.text, '*') == expected.shown);
    }
}

TEST_CASE("the game's own list is read") {
    CHECK(SensitiveWordService::Replace("他妈的bullshit") == "***********");
    CHECK(SensitiveWordUtil::Contains("你这个王八蛋"));
    CHECK(!SensitiveWordUtil::Contains("assist the class"));
    CHECK(!SensitiveWordUtil::Contains(""));
}
