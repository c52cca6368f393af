/*
 * Checks the texts of the equipment detail: filling the variables of a set's description, then
 * opening the form with one piece and with two and reading its labels back through the markup ids.
 */
#include "heroes/equipment/EquipSkillInfo.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/equipment/MemberInscriptionDo.h"
#include "engine/app/App.h"
#include "ui/OpenUIForm.h"
#include "ui/params/HeroParams.h"

using namespace kelvrax;

// A variable that has a % behind it anywhere in the text is scaled by 100 in all its places, so a
// boss of 0.2 reads 20 in both halves of "#boss# or #boss#%", while a time of 2.5 stays 2.5. A
// single # and a text without variables pass unchanged.
TEST_CASE("what a set does is told in its own numbers") {
    const struct {
        const char *text, *variables, *told;
    } cases[] = {
        {"#damage#% of #damage#%", R"({"damage":0.155})", "15.5% of 15.5%"},
        {"every #time# s, #number# times", R"({"time":2.5,"number":3})", "every 2.5 s, 3 times"},
        {"#boss# or #boss#%", R"({"boss":0.2})", "20 or 20%"},
        {"No. #1", R"({"damage":1})", "No. #1"},
        {"#damage#", "", "#damage#"},
    };
    for (const auto& [text, variables, told] : cases)
        CHECK(EquipSkillInfo::ReplaceSetVariable(text, variables) == told);
}

TEST_CASE("a piece that is only shown tells all about itself, and tabs choose among several") {
    Player file;
    const auto weapon = MemberEquipDto::Sample(1011105), armour = MemberEquipDto::Sample(1011203);
    const auto text = [](const char* id) {
        return Markup::Find(GetUIForm(EnumUIForm::BackGameEquipDetail)->GetNode(), id)->Get<Label>()->Text();
    };
    OpenUIForm(EnumUIForm::BackGameEquipDetail, EquipDetailOpenParam{.MemberEquips = {weapon}});
    CHECK(text("setTitle") == "猎人套装 (0/4 史诗+)");
    CHECK(text("setPiece2") == "2件套：装备提供的攻击力和生命值提高10%。");
    engine::UIForms::CloseAll();

    engine::App::Frame(0.02f);
    // ToSelectQualityId names the second piece, so the form must start on that one and not on the
    // first tab.
    auto form = OpenUIForm(EnumUIForm::BackGameEquipDetail,
                           EquipDetailOpenParam{.MemberEquips = {weapon, armour}, .ToSelectQualityId = 1011203});
    CHECK(text("QualityName") == Texts::Get("Common/RARE"));
    engine::App::Frame(0.2f);  // the tabs have their sizes
    form->Bind<engine::ViewList>("tabCheckBar").Views()[0]->GetNode().Get<Button>()->Click();
    CHECK(text("QualityName") == Texts::Get("Common/LEGEND"));
    engine::UIForms::CloseAll();
}
