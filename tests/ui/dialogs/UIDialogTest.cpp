/*
 * Opens the dialog form directly with its parameters, without the questions' queue, and clicks its
 * buttons. What isn't given decides as much as what is: parts without a text or callback are
 * hidden, and the form refuses to open without parameters.
 */
#include "ui/dialogs/UIDialog.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

Node& Part(std::string_view id) {
    return *Markup::Find(GetUIForm(EnumUIForm::Disconnect)->GetNode(), id);
}

}  // namespace

TEST_CASE("a dialog shows what it is given, closes and then does what was chosen") {
    std::string chosen;
    CHECK_FALSE(OpenUIForm(EnumUIForm::Disconnect));
    // The callback looks for the form itself, so "yes" proves that the dialog closed before it
    // called.
    OpenUIForm(EnumUIForm::Disconnect,
               UIDialogPro{.CallConfirm = [&] { chosen = HasUIForm(EnumUIForm::Disconnect) ? "too early" : "yes"; },
                           .TextConfirm = "OK",
                           .TextContent = "Cancel Travel"});
    CHECK(Part("_textContent").Get<Label>()->Term() == "Popup/Cancel Travel");
    CHECK(Part("_textBtnConfirm").Get<Label>()->Term() == "Popup/OK");
    CHECK_FALSE(Part("_btnCancel").Active());
    CHECK_FALSE(Part("_textTip").Active());
    Part("_btnConfirm").Get<Button>()->Click();
    CHECK(chosen == "yes");

    engine::App::Frame(0.01f);  // the same dialog again, from its pool
    OpenUIForm(
        EnumUIForm::Disconnect,
        UIDialogPro{
            .CallConfirm = [] {}, .CallCancel = [&] { chosen = "no"; }, .TextContent = "一", .IsNoPrefix = true});
    // With IsNoPrefix the text appears as given instead of becoming a term under "Popup/".
    CHECK(Part("_textContent").Get<Label>()->Text() == "一");
    // No text is given for this button, so the default must replace the "OK" of the previous use.
    CHECK(Part("_textBtnConfirm").Get<Label>()->Term() == "Retry");
    Part("_btnCancel").Get<Button>()->Click();
    CHECK(chosen == "no");
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
}
