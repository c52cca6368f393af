/*
 * Plays guide lines by running frames and clicking the bubble, and listens to what the guide
 * reports to the statistics. A line is typed over time, so what a click does depends on how many
 * frames came before it. The callback for a finished step may hand the same guide another line,
 * which keeps the form open.
 */
#include "ui/guide/UIGuide.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "engine/text/Texts.h"
#include "framework/AppMetricaUtility.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

void Run(float seconds) {
    for (float t = 0; t < seconds; t += 0.1f) engine::App::Frame(0.1f);
}

}  // namespace

TEST_CASE("a guide types its line; a tap shows all of it, the next one ends the step") {
    int steps = 0;
    UIGuideParam line{.ModelEnum = "Shop", .Text = "Press and hold to upgrade faster in Talents.", .NextStep = 3};
    // The follow-up line is the ended one without its callback. When that line ends too, nothing
    // continues the guide, so it closes and steps stays at 1.
    line.Finished = [&](UIGuide& guide, const UIGuideParam& ended) {
        ++steps;
        UIGuideParam next = ended;
        next.Finished = {};
        guide.RunTypewriter(next);
    };
    // The Ref turns empty when the form closes, which is how the checks below see the end of the
    // guide.
    const Ref<UIGuide> guide = static_cast<UIGuide*>(OpenUIForm(EnumUIForm::Guide, line).Get());
    REQUIRE(guide);
    engine::Button& bubble = *guide->Find<engine::Button>("guideCloseBtn");
    bubble.Click();  // there is no line yet
    Run(1);
    const Label& text = *guide->Find<Label>("desrWords");
    CHECK(text.Text() == "在天赋界面长按，升级更快。");
    bubble.Click();
    CHECK(steps == 0);
    bubble.Click();
    CHECK(steps == 1);
    Run(1);
    bubble.Click();
    CHECK(guide);
    Run(3);
    bubble.Click();
    CHECK_FALSE(guide);
    CHECK(steps == 1);
    CHECK(UIGuide::getWidth("GameOneEnglish") == 782.916f);
    CHECK(UIGuide::getWidth("GameOneChinese") == 888);
}

TEST_CASE("the statistics hear when new players pass a milestone of the guide") {
    std::string reports;
    AppMetricaUtility::SetReceiver([&](const std::string& name, const auto& parameters, bool) {
        // Here parameters has a deduced type, so the word template is needed for Get to parse as a
        // template call.
        if (name == "tutorial") reports += *parameters[0].second.template Get<std::string>() + " ";
    });
    const std::string language = engine::Texts::Language();
    engine::Texts::SetLanguage("English");
    const std::string slime = "It's time to teach you the real way to become stronger. Follow me!";
    // Both guides get the same text, yet one report is expected: ModelEnum decides it, not the
    // line.
    for (const char* guide : {"Slime", "Shop"}) {
        OpenUIForm(EnumUIForm::Guide, UIGuideParam{.ModelEnum = guide, .Text = slime});
        Run(3);
        GetUIForm(EnumUIForm::Guide)->Find<engine::Button>("allClose")->Click();
    }
    engine::Texts::SetLanguage(language);
    // The receiver refers to the local string reports, so it must be removed before the case ends.
    AppMetricaUtility::SetReceiver({});
    CHECK(reports == "20_slime_window ");
}
