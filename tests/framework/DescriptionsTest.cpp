/*
 * Checks how placeholders in descriptions are filled, first from a JSON object by name, then from
 * a fixed set of parameters or a list. A placeholder without a usable value stays in the text, so
 * a gap remains visible, whereas broken JSON throws.
 */
#include <doctest/doctest.h>

#include "engine/text/Texts.h"
#include "framework/text/I2LocalizeController.h"
#include "framework/text/TextTemplateUtil.h"

using namespace kelvrax;

TEST_CASE("descriptions take their values from JSON") {
    struct Case {
        std::string_view text, json, filled;
    };
    // A number right before a percent sign is multiplied by 100 and rounded to two decimals:
    // 0.12345 becomes 12.35%. A text value in that place swallows the sign, so "#a#%" with 'x'
    // gives "x".
    const Case cases[] = {
        {"Deal #damage#% damage to #number# foes", "{'damage':0.25,'number':3}", "Deal 25% damage to 3 foes"},
        {"#a#% and #a#", "{'a':'x'}", "x and x"},
        {"#a# #b# #c#%", "{'a':2.5,'b':3.0,'c':0.12345}", "2.5 3 12.35%"},
        {"#a# of #b#", "{'c':1,'a':''}", "#a# of #b#"},
        {"#a#", "{'a':9000000000}", "9000000000"},
        {"#a#", "", "#a#"},
    };
    for (const Case& expected : cases)
        CHECK(TextTemplateUtil::FormatByJson(expected.text, expected.json, 100) == expected.filled);
    CHECK_THROWS(TextTemplateUtil::FormatByJson("#a#", "{'a':", 100));

    engine::Texts::Set("Relic/Test", "Chinese", "伤害提高#a#%");
    CHECK(TextTemplateUtil::FormatLocalizedByJson("Test", "{'a':0.5}", 100) == "伤害提高50%");
    CHECK(TextTemplateUtil::FormatLocalizedByJson4Talent("+#a#", "{'a':5}", 1) == "+5");
}

TEST_CASE("descriptions take named values") {
    const I2ParamDto values{.ParamStr1 = "7", .ParamStr4 = "25%", .ParamStr5 = "3"};
    // "#param1#%" is a placeholder of its own and takes ParamStr4, so it must be replaced before
    // the plain "#param1#", or the result would be "7%". "#seconds#" is filled only the first time
    // it occurs.
    CHECK(I2LocalizeController::ReplaceSetParam("#param1#% / #param1# / #seconds# / #seconds#", values) ==
          "25% / 7 / 3 / #seconds#");
    const std::string list[] = {"a", "b"};
    CHECK(I2LocalizeController::ReplaceDesc("^param2^^param1^^param2^", list) == "bab");
}
