/*
 * Drives the form of elemental evolution through its nodes, as a player would, and compares it
 * with what ElementalEvolutionController reports. Before the form opens, each test stores the
 * tower as an unlocked town building, and the two tests that take talents also commit a Grant to
 * pay for them. The tests cover the tapping of Activate, the card after the last open layer, and
 * the scrolling that follows a change of plan.
 */
#include <doctest/doctest.h>

#include "data/player/rewards/Grant.h"
#include "data/player/town/ElementalEvolution.h"
#include "data/player/town/SlimeTown.h"
#include "engine/ui/VirtualList.h"
#include "heroes/SignedIn.h"
#include "town/elements/ElementTree.h"
#include "ui/items/DropDown.h"

using namespace kelvrax;

TEST_CASE("a double tap on Activate takes one talent of a tree, and who goes back right after it is let out") {
    const SignedIn player;
    MemberDataManager::SetOneSlimeTown(
        {.SlimeTownId = ElementalEvolutionController::Tower, .TownLv = 3, .TownStatus = SlimeTownStatusEnum::UNLOCK});
    Grant gift({});
    gift.Add(EnumMaterial::ElementalShard, 100);
    gift.Add(EnumMaterial::gold, 100'000);
    gift.Commit();
    constexpr int Water = 4005;
    OpenUIForm(EnumUIForm::ElementalEvolution);
    SignedIn::Frames();
    Tap(EnumUIForm::ElementalEvolution, "btnActivate");
    // Shards and gold are granted in plenty, so that the depth of 1 comes from the second tap
    // being ignored.
    Tap(EnumUIForm::ElementalEvolution, "btnActivate");
    CHECK(ElementalEvolutionController::Depth(Water) == 1);
    Tap(EnumUIForm::ElementalEvolution, "btnClose");
    CHECK_FALSE(HasUIForm(EnumUIForm::ElementalEvolution));
}

TEST_CASE("once all layers that the tower opens are taken, the card shows the last one's talent, without a price") {
    const SignedIn player;
    MemberDataManager::SetOneSlimeTown(
        {.SlimeTownId = ElementalEvolutionController::Tower, .TownLv = 1, .TownStatus = SlimeTownStatusEnum::UNLOCK});
    Grant gift({});
    gift.Add(EnumMaterial::ElementalShard, 1000);
    gift.Add(EnumMaterial::gold, 1'000'000);
    gift.Commit();
    constexpr int Last = 50101;  // of the water: attack on all layers, but regeneration on the second one
    engine::Scope scope;
    const auto activate = [](int talent) -> engine::Task<> { co_await ElementalEvolutionController::Activate(talent); };
    // Steps of ten from 50011 to 50101 make ten talents, one a layer, and 50023 takes the place of
    // 50021 on the second. That is the depth of 10 required below.
    for (int talent = 50011; talent <= Last; talent += 10) scope.Run(activate(talent == 50021 ? 50023 : talent));
    REQUIRE(ElementalEvolutionController::Depth(4005) == 10);
    OpenUIForm(EnumUIForm::ElementalEvolution);
    const ElementTalent last{.row = GetData<DataTowerElementsTalents>().GetDRTowerElementsTalents(Last)};
    CHECK(SignedIn::Text(EnumUIForm::ElementalEvolution, "txtTalent") == last.Name());
    CHECK_FALSE(SignedIn::Part(EnumUIForm::ElementalEvolution, "price").Active());
}

TEST_CASE("who changes to another plan sees the layer that comes next there") {
    const SignedIn player;
    MemberDataManager::SetOneSlimeTown(
        {.SlimeTownId = ElementalEvolutionController::Tower, .TownLv = 1, .TownStatus = SlimeTownStatusEnum::UNLOCK});
    OpenUIForm(EnumUIForm::ElementalEvolution);
    SignedIn::Frames();
    auto& layers = *SignedIn::Part(EnumUIForm::ElementalEvolution, "layers").Get<engine::VirtualList>();
    const int first = layers.Count() - 1;  // the lowest one
    // Moves the wanted layer out of sight first; otherwise the last check would hold even if the
    // change of plan scrolled nothing.
    layers.ScrollTo(0);
    SignedIn::Frames();
    REQUIRE_FALSE(layers.ViewOf(first));
    SignedIn::Part(EnumUIForm::ElementalEvolution, "ddPlan").Get<DropDown>()->onChosen(1);
    SignedIn::Frames();
    CHECK(layers.ViewOf(first));
}
