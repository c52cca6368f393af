/*
 * Spins the lucky wheel once through its real form and compares the prize under the pointer with
 * the one that the congratulation form shows. The spin takes many frames, so the test first checks
 * that nothing is shown early, then waits for the board to stop and only then reads the disc.
 */
#include <doctest/doctest.h>

#include "data/player/wheels/WheelController.h"
#include "data/tables/wheels/DataSettingWheel.h"
#include "engine/device/Preferences.h"
#include "engine/ui/Pointer.h"
#include "heroes/SignedIn.h"
#include "ui/params/RewardParams.h"
#include "ui/wheels/WheelBoard.h"

using namespace kelvrax;

namespace {

constexpr EnumUIForm Wheel = EnumUIForm::LuckyWheel;

// What lies on top of the disc, under its pointer.
const DRSettingWheelProbability& AtPointer(const engine::Node& disc) {
    // The slots turn with the disc, so a child's index doesn't tell where it is. The greatest
    // world y does; the disc needs at least one child.
    const engine::Node* top = &disc.Child(0);
    for (std::size_t slot = 1; slot < disc.ChildCount(); ++slot)
        if (disc.Child(slot).WorldPosition().y > top->WorldPosition().y) top = &disc.Child(slot);
    const auto& list = *top->Get<engine::List<WheelPrize>>();
    return *list.RecordOf(*list.Views().at(0));
}

}  // namespace

TEST_CASE("the lucky wheel stops at what was won, and shows it then") {
    const SignedIn player;
    // With the animation skipped there would be no turning to observe.
    engine::Preferences::Set("SkipWheelAnimation", 0);
    OpenUIForm(Wheel);
    SignedIn::Frames();
    CHECK(SignedIn::Part(Wheel, "freeBtn").Active());
    const engine::Node& disc = SignedIn::Part(Wheel, "zhuanpan");
    // The middle of the disc in world coordinates, where the tap is tried.
    const engine::Vec2 hub = disc.WorldMatrix() * disc.LocalRect().Center();
    const engine::PointerTarget* under = engine::Pointer(engine::App::Tree()).TargetUnder(hub);
    CHECK((under && under->GetNode().Name() != "btnMaskClose"));  // a tap on the wheel doesn't leave it
    Tap(Wheel, "freeBtn");
    SignedIn::Frames(20);
    CHECK_FALSE(HasUIForm(EnumUIForm::CongratulateCommon));
    // The wheel is still turning, so this tap must leave the form open; the parts read from it
    // below depend on that.
    Tap(Wheel, "btnClose");  // not before it stands still
    const auto* board = SignedIn::Part(Wheel, "zhuanpan").Get<WheelBoard>();
    REQUIRE(SignedIn::Comes([&] { return !board->IsRunning(); }));
    const DRSettingWheelProbability& won = AtPointer(board->GetNode());
    REQUIRE(SignedIn::Comes([] { return HasUIForm(EnumUIForm::CongratulateCommon); }));
    const auto* shown = GetUIForm(EnumUIForm::CongratulateCommon)->GetUserData().Get<UICongratulateCommonParam>();
    REQUIRE(shown);
    // The won record keeps its rewards as text, which has to begin with the code of the first
    // reward shown.
    CHECK(won.Rewards.starts_with(shown->RewardsDtos.at(0).PropCode));
    CHECK(SignedIn::Part(Wheel, "adBtn").Active());
    CHECK(SignedIn::Text(Wheel, "watchTime") == "1");
}
