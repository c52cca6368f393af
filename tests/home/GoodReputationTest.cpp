/*
 * Answers the rating question by closing it, with one star and with five, and checks what is
 * stored after each click.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/MemberInfo.h"
#include "ui/OpenUIForm.h"
#include "ui/Widgets.h"

using namespace kelvrax;

TEST_CASE("every answer about the game is kept, and closes the question") {
    Player file;
    for (const auto& [button, stars] : {std::pair{"btnClose", -1}, {"btnStar1", 1}, {"btnStar5", 5}}) {
        CAPTURE(std::string(button));
        OpenUIForm(EnumUIForm::GoodReputation);
        // Opening has to reset the stored answer: the round with one star leaves 1, and the next
        // must begin at -1.
        CHECK(MemberInfo::Get().EvaluateNew == -1);
        GetUIForm(EnumUIForm::GoodReputation)->Bind<Button>(button).Click();
        CHECK_FALSE(HasUIForm(EnumUIForm::GoodReputation));
        CHECK(MemberInfo::Get().EvaluateNew == stars);
    }
}
