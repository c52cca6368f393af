/*
 * Plays a guide's line in three steps: an arrival, the typed text with a talking loop, then a
 * waiting loop. OnOpen takes the line from the form's parameter and calls RunTypewriter after the
 * arrival; others can call that again on the open form for a further line. isComplete_ decides
 * what a tap does: finish the typing, or run the line's Finished callback, or close the form if
 * there is none.
 */
#include "ui/guide/UIGuide.h"

#include "engine/text/Texts.h"
#include "framework/AppMetricaUtility.h"
#include "ui/guide/Typewriter.h"

namespace kelvrax {
namespace {

constexpr float Arriving = 13.0f / 30, CommonWidth = 888;

// The guides differ in how they come, talk and wait.
struct Manner {
    int expression;
    std::string_view arrive, talk, wait;
};
constexpr Manner Usual{0, "chuxian1", "slmshuohua1", "slmdaiji1_xh"};
constexpr Manner Others[] = {
    {1, "chuxian2", "slmshuohua2", "slmdaiji2_xh"},
    {2, "chuxian3", "slmshuohua3", "slmdaiji3_xh"},
    {10, "chuxian1", "shuohua1", "daiji1"},
};

// Expression 2 gets the set with "chuxian3"; 0, or a number without a row such as 5, gets Usual.
const Manner& MannerOf(const UIGuideParam& line) {
    const auto* found = std::ranges::find(Others, line.SlimeExpression, &Manner::expression);
    return found == std::end(Others) ? Usual : *found;
}

std::string TextOf(const UIGuideParam& line) {
    return line.IsNeedPrefix ? engine::Texts::Get("Common/" + line.Text) : line.Text;
}

// How far new players come. The statistics know these lines as they are read in English.
struct Milestone {
    // The line is compared whole with the text as shown, so a reworded or translated text reports
    // nothing.
    std::string_view guide, line, name;
    int number;
};
constexpr Milestone Milestones[] = {
    {"Shop", "It seems that you have acquired an excellent equipment. Lets try it on!", "15_equip_window", 15},
    {"Slime", "It's time to teach you the real way to become stronger. Follow me!", "20_slime_window", 20},
};

void ReportMilestone(const UIGuideParam& line) {
    for (const Milestone& step : Milestones)
        if (line.ModelEnum == step.guide && TextOf(line) == step.line)
            ReportEvent("tutorial", {{"step_name", std::string(step.name)}, {"step_number", step.number}});
}

}  // namespace

void UIGuide::OnInit() {
    Click(allClose, [this] { OnCloseClick(); });
    Click(guideCloseBtn, [this] { OnCloseClick(); });
}

void UIGuide::OnOpen() {
    line_ = Param();
    isComplete_ = false;
    desrWords.SetText("");
    guide1.SetActive(true);
    guideAnim.Play(MannerOf(line_).arrive);
    DoDelay(Arriving, [this] { RunTypewriter(line_); });
}

void UIGuide::RunTypewriter(const UIGuideParam& line) {
    line_ = line;
    isComplete_ = false;
    // Otherwise the former tween would go on setting the letters of the new text, and its end
    // would call Complete() too early.
    if (typing_) typing_->Kill();
    // The text must be in place before TypeOut, which reads its letter count at once.
    desrWords.SetText(TextOf(line_));
    Node& box = desrWords.GetNode();
    // "GameOne" with "English" appended finds 782.916; a name that has no entry gets 888. Only the
    // width changes, the height stays.
    box.SetSize(
        {line_.TextWidthEnum.empty() ? line_.TEXT_WIDTH : getWidth(line_.TextWidthEnum + engine::Texts::Language()),
         box.Size().y});
    guideAnim.Play(MannerOf(line_).talk, true);
    typing_ = TypeOut(Tweens(), desrWords, [this] { Complete(); });
}

void UIGuide::Complete() {
    isComplete_ = true;
    guideAnim.Play(MannerOf(line_).wait, true);
}

void UIGuide::OnCloseClick() {
    // This tap is used up by the typing. Only after Complete() has set the flag can another tap
    // end the step.
    if (!isComplete_) {
        if (typing_) typing_->Complete();
        return;
    }
    const UIGuideParam line = line_;  // what follows may begin the next one
    if (line.Finished)
        line.Finished(*this, line);
    else
        Close();
    ReportMilestone(line);
}

float UIGuide::getWidth(std::string_view name) {
    static constexpr std::pair<std::string_view, float> widths[] = {
        {"GameOneEnglish", 782.916f}, {"GameTwoEnglish", 866.006f},  {"GameThreeEnglish", 805},
        {"ShopOneEnglish", 756.035f}, {"TalentsZoreEnglish", 725},   {"LeagueOneEnglish", 837},
        {"LeagueOneRussian", 751},    {"DragonGuide32Russian", 673}, {"SlimeExpeditionGuide1", 850},
        {"BlacksmithGuide1", 850},    {"BlacksmithGuide2", 850},     {"BlacksmithGuide3", 850},
        {"MiningClickerGuide", 850}};
    const auto* found = std::ranges::find(widths, name, &std::pair<std::string_view, float>::first);
    return found == std::end(widths) ? CommonWidth : found->second;
}

REGISTER_FORM(UIGuide);

}  // namespace kelvrax
