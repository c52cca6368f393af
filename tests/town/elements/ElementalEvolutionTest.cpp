#include <doctest/doctest.h>

#include "data/player/rewards/Grant.h"
#include "data/player/town/ElementalEvolution.h"
#include "data/player/town/SlimeTown.h"
#include "heroes/SignedIn.h"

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
    Tap(EnumUIForm::ElementalEvolution, "btnActivate");
    CHECK(ElementalEvolutionController::Depth(Water) == 1);
    Tap(EnumUIForm::ElementalEvolution, "btnClose");
    CHECK_FALSE(HasUIForm(EnumUIForm::ElementalEvolution));
}
