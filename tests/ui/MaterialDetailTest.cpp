#include "ui/items/MaterialDetail.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/GameTables.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("a material tells what it is and where it comes from; it is used up where its owner allows that") {
    const PlayerFile file;
    LoadGameTables();
    const auto open = [](int material, bool canUse) {
        OpenUIForm(EnumUIForm::MaterialsDetail, CommonItemData{.MaterialId = material, .CanUse = canUse});
        return GetUIForm(EnumUIForm::MaterialsDetail);
    };
    const engine::UIForm* gold = open(EnumMaterial::gold, false);
    REQUIRE(gold);
    CHECK(gold->Find<Label>("materialName")->Text() == "金币");
    CHECK(gold->Find<Node>("sourceContent")->ChildCount() == 3);
    CHECK(Markup::Find(gold->Find<Node>("materialItem")->Child(0), "txtNum")->Get<Label>()->Text() == "x1");
    CHECK_FALSE(gold->Find<Node>("useBtn")->Active());
    engine::UIForms::CloseAll();

    constexpr int card = EnumMaterial::X5SpeedOneDay;
    const engine::UIForm* speed = open(card, true);
    CHECK_FALSE(Markup::Find(speed->Find<Node>("materialItem")->Child(0), "txtNum")->Active());
    speed->Find<Button>("useBtn")->Click();
    CHECK(HasUIForm(EnumUIForm::MaterialsDetail));  // the player has none
    MaterialDataManager::AddMaterialCount(card, 1);
    speed->Find<Button>("useBtn")->Click();
    CHECK_FALSE(HasUIForm(EnumUIForm::MaterialsDetail));
    CHECK(MaterialDataManager::GetMaterialCount(card) == 0);

    CHECK_FALSE(open(99999999, false));
}
