/*
 * Shows icons on the overlay in three ways: as a CommonItem with data, without data, and from a
 * listed layout with the plain View class. Picture, count and the effect of a tap are compared.
 * The scope owns the views for the length of the test.
 */
#include "ui/items/CommonItem.h"

#include <doctest/doctest.h>

#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/app/Stage.h"
#include "engine/draw/Image.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

const std::string& PictureOf(const View& view) {
    return Markup::Find(view.GetNode(), "imgIcon")->Get<engine::Image>()->GetSprite()->name;
}
const std::string& CountOf(const View& view) {
    return Markup::Find(view.GetNode(), "txtNum")->Get<Label>()->Text();
}

}  // namespace

TEST_CASE("an icon shows its material and count wherever it stands, and a tap tells what it is") {
    LoadGameTables();
    engine::Scope owner;
    Node& screen = engine::App::Tree().Overlay();
    const Ref<CommonItem> gems = owner.ShowItem<CommonItem>(1402, screen, CommonItemData{1001, true, 12500, true});
    REQUIRE(gems);
    CHECK(PictureOf(*gems) == "item.1001");
    CHECK(CountOf(*gems) == "x12.5k");
    gems->ResetRewardNum(10);
    // The factor applies to the base of 10 and not to the last result: 14.5 is shown as 15, and
    // 1.1 then gives 11 instead of something near 17.
    for (const auto& [factor, count] : {std::pair{1.45f, "x15"}, {1.1f, "x11"}}) {
        gems->RefreshRewardNum(factor);
        CHECK(CountOf(*gems) == count);
    }
    const Ref<View> picture = owner.ShowItem(1402, screen);  // nothing but that
    REQUIRE(picture);
    CHECK(PictureOf(*picture) == "item.1001");
    CHECK(CountOf(*picture) == "");

    const engine::Stage::Row listed{"item/Goods", "View"};
    // The class here is a plain View, yet the data must still reach the layout: the picture is
    // that of 1002, and as no count is given, the node for it is switched off.
    View* gold =
        engine::Stage::Items().Show(listed, engine::ViewType::Of<View>(), screen, CommonItemData{1002}, &owner);
    REQUIRE(gold);
    CHECK(PictureOf(*gold) == "item.1002");
    CHECK_FALSE(Markup::Find(gold->GetNode(), "txtNum")->Active());
    // This icon is tapped first, because the form that the other one opens would make the next
    // check meaningless.
    gold->GetNode().Get<Button>()->Click();
    CHECK_FALSE(HasUIForm(EnumUIForm::MaterialsDetail));
    gems->GetNode().Get<Button>()->Click();
    CHECK(GetUIForm(EnumUIForm::MaterialsDetail)->GetUserData().Get<CommonItemData>()->MaterialId == 1001);
    engine::UIForms::CloseAll();
}
