/*
 * Lets a coroutine wait in Ask for a reply made by hand, and checks the loading form, the tip and
 * what the caller hears after an answer, a refusal and silence.
 */
#include "ui/Ask.h"

#include <doctest/doctest.h>

#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

Task<> Join(Completion<Reply<int>> request, std::string* story) {
    const auto refused = [story](int code) { *story += "refused " + std::to_string(code); };
    const auto answer = co_await Ask(request, refused);
    if (answer) *story += "joined " + std::to_string(*answer);
}

std::string After(const Reply<int>& reply) {
    std::string story;
    const Completion<Reply<int>> request;
    Join(request, &story).Start();
    CHECK(HasUIForm(EnumUIForm::NetLoading));
    // Join holds its own copy of the request, yet Set has to resume it before returning: the next
    // line already expects the loading form to be gone.
    request.Set(reply);
    CHECK_FALSE(HasUIForm(EnumUIForm::NetLoading));
    return story;
}

}  // namespace

TEST_CASE("a question to the server covers the screen until the answer, and the player hears of a failure") {
    CHECK(After({0, 7}) == "joined 7");
    CHECK(After({601, 0}) == "refused 601");
    CHECK_FALSE(HasUIForm(EnumUIForm::UITip));
    CHECK(After({Reply<int>::NoAnswer, 0}) == "");
    CHECK(HasUIForm(EnumUIForm::UITip));
    engine::UIForms::CloseAll();
}
