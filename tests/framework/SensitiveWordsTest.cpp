/*
 * Checks two ways to mask forbidden words: a strict one for what is sent, which also finds them
 * inside longer words, and a milder one for what is shown. After small invented lists, the game's
 * own list is tried on forbidden phrases, and then on harmless texts that must come through
 * unchanged.
 */
#include <doctest/doctest.h>

#include <filesystem>
#include <fstream>

#include "framework/text/SensitiveWordService.h"
#include "framework/text/SensitiveWordUtil.h"

using namespace kelvrax;

TEST_CASE("forbidden words are masked in what is sent and in what is shown") {
    struct Case {
        std::vector<std::string> words;
        std::string_view text, sent, shown;
    };
    // Matching goes from left to right and takes the longest word at each place: "abc" with "ab"
    // and "bc" gives "**c", and "a" gives way to "abc". In what is shown, a purely Latin word must
    // stand alone, so "class" stays. Words with a space or a Chinese character are found inside
    // others too. Capitals count as different letters.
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
        // This comparison works because none of the texts contains the mask character itself.
        CHECK(sent.ContainsSensitiveWord(expected.text) == (expected.sent != expected.text));
        CHECK(shown.Mask(expected.text, '*') == expected.shown);
    }
}

TEST_CASE("the game's own list is read") {
    // One star per character, not per byte: three Chinese characters and eight letters make
    // eleven.
    CHECK(SensitiveWordService::Replace("他妈的bullshit") == "***********");
    CHECK(SensitiveWordUtil::Contains("你这个王八蛋"));
    CHECK(!SensitiveWordUtil::Contains("assist the class"));
    CHECK(!SensitiveWordUtil::Contains(""));
}

// They are found inside of others, in Chinese also where one word ends and the next begins.
TEST_CASE("no everyday word has a forbidden one in it, nor has anything that the game says itself") {
    const auto pass = [](const std::string& text) { CHECK(SensitiveWordService::Replace(text) == text); };
    pass("battle pass, Grassland, cocktail of grapes, Riddick, pussycat, therapist, Essex, heroine");
    pass("额外挂机，刷钻石，节约炮弹，机枪支援，冰毒双修，有毒品种，削弱智力，复杂种类，角色情况，大麻烦");
    pass("无私服务，微博彩蛋，三黄片，曹操你好，尼玛扎西，听你妈的话，去你妈妈家，我妈逼我睡觉，笑死全家");
    // Here the risk lies across a border: 一夜 followed by 情况 puts 一夜情 into a harmless sentence.
    pass("挂机一夜情况如何，这个时代充满机会");
    // The paths are relative, so the test has to run in the directory that holds "content".
    std::vector<std::filesystem::path> files{"content/server/neighbours.tsv"};
    for (const auto& file : std::filesystem::directory_iterator("content/texts")) files.push_back(file);
    for (const std::filesystem::path& path : files) {
        std::ifstream file(path);
        for (std::string line; std::getline(file, line);) pass(line);
    }
}
