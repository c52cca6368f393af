#include "ui/dialogs/Confirm.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "heroes/SignedIn.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

std::string answers;

engine::Task<> Ask(char yes, char no) {
    const bool sure = co_await AskPlayer("Tips", "Shall Yana go?");
    answers += sure ? yes : no;
}
void Frames() {
    for (int i = 0; i < 3; ++i) engine::App::Frame(0.02f);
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
    auto& text = *Markup::Find(GetUIForm(EnumUIForm::Disconnect)->GetNode(), "_textContent")->Get<engine::Label>();
    CHECK(text.Text() == "Shall Yana go?");
    engine::UIForms::CloseAll();
    Frames();
    CHECK(answers == "1bc");
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
}

TEST_CASE("a question goes with who asks it, also one that still waits") {
    answers.clear();
    engine::Routines first, second;
    first.Start(Ask('1', 'a'));
    second.Start(Ask('2', 'b'));
    Ask('3', 'c').Start();
    first.StopAll();
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
    second.StopAll();
    Frames();
    Tap("_btnConfirm");
    CHECK(answers == "3");
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
}
