/*
 * Checks what a label shows for terms with values, for players' own words and for countdowns.
 * Terms, language and clock are global and shared by the cases, which begin in Chinese; a case
 * that changes the language or the clock puts it back at its end. Text() gives the label's string,
 * Layout() the letters that come out of it.
 */
#include "engine/text/Label.h"

#include <doctest/doctest.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Node.h"
#include "engine/text/Texts.h"

using namespace kelvrax::engine;

TEST_CASE("a label shows its term in the current language, with its values") {
    Texts::Set("Test/Wave", "English", "Wave {0} of {1}{2}");
    Texts::Set("Test/Wave", "Chinese", "第{0}波，共{1}波{2}");
    Node node;
    Label& label = node.Add<Label>();
    // The value for {0} looks like a placeholder itself and must not be filled with 30 in turn;
    // {2} gets no value and stays.
    label.SetTerm("Test/Wave", {"{1}", "30"});
    CHECK(label.Text() == "第{1}波，共30波{2}");
    // The term has no Thai text, so the English one is shown.
    Texts::SetLanguage("Thai");
    CHECK(label.Text() == "Wave {1} of 30{2}");
    // Traditional Chinese has no text here either, but falls back to Chinese. Chinese comes last,
    // as the later cases begin in it.
    for (const char* language : {"TraditionalChinese", "Chinese"}) {
        Texts::SetLanguage(language);
        CHECK(label.Text() == "第{1}波，共30波{2}");
    }
    label.SetTerm("Home/Daily limit:", 3);
    CHECK(label.Text() == "每日限购：3");
    label.SetText("已售罄");
    CHECK(label.Text() == "已售罄");

    int warnings = 0;
    const Log::Listening listening([&](LogLevel, std::string_view) { ++warnings; });
    label.SetTerm("Popup/No such thing", {});
    CHECK(label.Text() == "No such thing");
    CHECK(Texts::Get("Popup/No such thing") == "No such thing");
    CHECK(warnings == 1);
}

TEST_CASE("what players write shows as it stands, alone and within a term") {
    Texts::Set("Test/Joined", "English", "<color=#12ab34>{0}</color> is here");
    Texts::SetLanguage("English");
    Node node;
    Label& label = node.Add<Label>();
    const auto shown = [&label] {
        std::u32string letters;
        for (const auto& letter : label.Layout().Letters()) letters += letter.code;
        return Utf8::Encode(letters);
    };
    for (const std::string name :
         {"<size=90>Ann</size>", "<color=#ffffff>", "</color>", "A\\nB", "<", "\\", "<<size=9>", "{0}"}) {
        CAPTURE(name);
        label.SetPlain(name);
        CHECK(shown() == name);
        // Bytes equal letters only because these names are plain ASCII.
        CHECK(label.LetterCount() == static_cast<int>(name.size()));
        label.SetTerm("Test/Joined", Texts::Plain(name));
        CHECK(shown() == name + " is here");
        CHECK(label.Layout().Letters()[0].color == Color::Hex(0x12ab34));
        CHECK(!label.Layout().Letters().back().color);
    }
    label.SetText("<size=90>Ann</size>");
    CHECK(shown() == "Ann");
    Texts::SetLanguage("Chinese");
}

TEST_CASE("a countdown runs in real time and ends at zero") {
    Clock::Reset();
    Clock::SetSpeed(0);
    Node node;
    Label& label = node.Add<Label>();
    label.SetSeconds(86400 + 3661);
    CHECK(label.Text() == "1天 01:01:01");
    label.SetText("{0}后刷新");
    label.SetSeconds(86400 + 3661);
    Clock::Advance(86400);
    CHECK(label.Text() == "01:01:01后刷新");
    // 3661 seconds were left, so without a stop at zero this would come to -339.
    Clock::Advance(4000);
    CHECK(label.Text() == "00:00:00后刷新");
    Clock::Reset();
}
