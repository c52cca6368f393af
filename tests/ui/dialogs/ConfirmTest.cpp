/*
 * Starts coroutines that ask or tell the player something, then answers through the buttons, the
 * closing key or by stopping the coroutine. Questions share one dialog form, so a second one waits
 * until the first is gone. The letters collected in answers tell who was answered, with what, and
 * in which order.
 */
#include "ui/dialogs/Confirm.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "engine/app/TapClose.h"
#include "heroes/SignedIn.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// The coroutines write here after a wait, so the string has to outlive them; each case that uses
// it clears it first.
std::string answers;

engine::Task<> Ask(char yes, char no) {
    const bool sure = co_await AskPlayer("Tips", "Shall Yana go?");
    answers += sure ? yes : no;
}
// Closing a form and opening the next question can take more than one frame, so a few are run.
void Frames() {
    for (int i = 0; i < 3; ++i) engine::App::Frame(0.02f);
}
Node& Part(std::string_view id) {
    auto* dialog = GetUIForm(EnumUIForm::Disconnect);
    REQUIRE(dialog);
    return *Markup::Find(dialog->GetNode(), id);
}

}  // namespace

TEST_CASE("questions wait for their turn, and one that is closed without an answer means no") {
    answers.clear();
    Ask('1', 'a').Start();
    Ask('2', 'b').Start();
    Ask('3', 'c').Start();
    Frames();
    CHECK(answers == "");
    Tap(EnumUIForm::Disconnect, "_btnConfirm");
    CHECK(answers == "1");
    Tap(EnumUIForm::Disconnect, "_btnCancel");
    CHECK(answers == "1b");
    CHECK(Part("_textContent").Get<Label>()->Text() == "Shall Yana go?");
    // Closing the form from outside resumes the third question with false, which adds 'c'.
    engine::UIForms::CloseAll();
    Frames();
    CHECK(answers == "1bc");
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
}

TEST_CASE("the key that closes says no, and leaves what was only told") {
    answers.clear();
    Ask('1', 'a').Start();
    Frames();
    CHECK(engine::TapClose());
    Frames();
    CHECK(answers == "a");
    TellPlayer("Tips", "Yana is home.").Start();
    Frames();
    CHECK(engine::TapClose());
    Frames();
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
}

TEST_CASE("a question goes with who asks it, also one that still waits") {
    answers.clear();
    engine::Routines first, second;
    first.Start(Ask('1', 'a'));
    second.Start(Ask('2', 'b'));
    Ask('3', 'c').Start();
    // Stopping the first coroutine takes its dialog away at once. The second question opens no
    // earlier than a later frame, so for now there is no form.
    first.StopAll();
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
    // The second is dropped while it still waits. The third must then get its turn, and neither of
    // the others may write a letter.
    second.StopAll();
    Frames();
    Tap(EnumUIForm::Disconnect, "_btnConfirm");
    CHECK(answers == "3");
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
}

TEST_CASE("a dialog has the buttons it needs, and is gone when the answer is heard") {
    // Being static, it can be used by the lambda without a capture. Captures of a coroutine lambda
    // live in the lambda object, not in the coroutine's frame.
    static std::string chosen;
    const auto tell = []() -> engine::Task<> {
        co_await TellPlayer("Notification", "Cancel Travel");
        chosen = HasUIForm(EnumUIForm::Disconnect) ? "too early" : "read";
    };
    tell().Start();
    CHECK(Part("_textTitle").Get<Label>()->Term() == "Popup/Notification");
    CHECK(Part("_textContent").Get<Label>()->Term() == "Popup/Cancel Travel");
    CHECK(Part("_textBtnConfirm").Get<Label>()->Term() == "Popup/OK");
    CHECK_FALSE(Part("_btnCancel").Active());
    Part("_btnConfirm").Get<Button>()->Click();
    // No frame runs after the click, so the coroutine must have resumed within it, with the form
    // already closed.
    CHECK(chosen == "read");
    Frames();
    Ask('1', 'a').Start();  // the same dialog again, from its pool
    // The message before had hidden this button, so a reused dialog must set it again.
    CHECK(Part("_btnCancel").Active());
    CHECK(Markup::IsOn(Part("speaker")));
    Tap(EnumUIForm::Disconnect, "_btnCancel");
    const auto retry = []() -> engine::Task<> { co_await AskToRetry("Please check your network and retry."); };
    retry().Start();
    CHECK_FALSE(Markup::IsOn(Part("speaker")));  // who cries for the lost connection
    Tap(EnumUIForm::Disconnect, "_btnConfirm");
}
