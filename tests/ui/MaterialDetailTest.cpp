/*
 * Opens the detail form of a material and checks its name, sources, count and use button. The form
 * is opened with and without a count, over the home profile, and for a code that isn't known. The
 * card is used through the form's own button, so the bag and the closing of the form are checked
 * together.
 */
#include "ui/items/MaterialDetail.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("a material tells what it is and where it comes from; it is used up from the bag") {
    const PlayerFile file;
    LoadGameTables();
    // The returned pointer is good only while the form is open; after CloseAll the form has to be
    // opened anew.
    const auto open = [](int material, int count = 0) {
        OpenUIForm(EnumUIForm::MaterialsDetail, RewardUtil::GetMaterialReward(material, count));
        return GetUIForm(EnumUIForm::MaterialsDetail);
    };
    const auto numberIn = [](const engine::UIForm& detail) {
        return Markup::Find(detail.Find<Node>("materialItem")->Child(0), "txtNum");
    };
    const engine::UIForm* gold = open(EnumMaterial::gold, 260);
    REQUIRE(gold);
    CHECK(gold->Find<Label>("materialName")->Text() == "金币");
    CHECK(gold->Find<Node>("sourceContent")->ChildCount() == 3);
    CHECK(numberIn(*gold)->Get<Label>()->Text() == "x260");
    engine::UIForms::CloseAll();

    constexpr int card = EnumMaterial::X5SpeedOneDay;
    CHECK_FALSE(open(card)->Find<Node>("useBtn")->Active());  // it is only on offer
    engine::UIForms::CloseAll();
    OpenUIForm(EnumUIForm::HomeProfile);
    const engine::UIForm* speed = open(card);
    // The count was left at 0, which hides the number instead of showing "x0".
    CHECK_FALSE(numberIn(*speed)->Active());
    speed->Find<Button>("useBtn")->Click();
    CHECK(HasUIForm(EnumUIForm::MaterialsDetail));  // the player has none
    MaterialDataManager::AddMaterialCount(card, 1);
    // The bag is looked at when the button is tapped, so the form needn't be reopened to find the
    // new card.
    speed->Find<Button>("useBtn")->Click();
    CHECK_FALSE(HasUIForm(EnumUIForm::MaterialsDetail));
    CHECK(MaterialDataManager::GetMaterialCount(card) == 0);

    RewardsDto unknown;
    unknown.PropCode = "99999999";
    CHECK_FALSE(OpenUIForm(EnumUIForm::MaterialsDetail, unknown));
    engine::UIForms::CloseAll();
}
