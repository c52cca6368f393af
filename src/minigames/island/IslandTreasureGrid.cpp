/*
 * Shows one square: its ground, icon and number, and how it answers to the slime's steps. OnShow
 * sets the resting look from the data row; the DoJump methods then combine two means, Press for
 * sinking and Flash for lights that fade out by themselves.
 */
#include "minigames/island/IslandTreasureGrid.h"

#include "engine/motion/Sequence.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using engine::Tween;

struct IslandLook {
    const char *ground, *icon;
};
IslandLook LookOf(const DRIslandTreasureReward& row) {
    constexpr int Start = 1;
    constexpr IslandLook Looks[] = {
        {"btn.blue", "item.3020"},   {"btn.violet", "gem"},        {"btn.green", "item.3019"}, {"btn.red", "chest"},
        {"btn.orange", "item.3028"}, {"btn.orange", "item.50133"}, {"btn.orange", "module.85"}};
    // The first square has a look of its own, whatever its reward type.
    if (row.Id == Start) return {"btn.green", "module.48"};
    // Types outside 0 to 6 take the nearest look instead of reading past the table.
    return Looks[std::clamp(row.RewardType, 0, static_cast<int>(std::size(Looks)) - 1)];
}

}  // namespace

REGISTER_ITEM(IslandTreasureGrid);

void IslandTreasureGrid::OnShow() {
    const auto& [ground, icon] = LookOf(*Data());
    Markup::Set(gridImg1, "src", ground);
    Markup::Set(imgIcon, "src", icon);
    for (Node* light : {&guangshu, &liangAni, &yanAni}) light->SetActive(false);
    Press(false);
    SetRewardsNum(IslandTreasuretController::GetRewardMultiple());
}

// Takes the count for a single die from the row, so it can be called again with any multiple: 3 at
// multiple 5 shows 15. A count of 0 leaves the label empty.
void IslandTreasureGrid::SetRewardsNum(int multiple) {
    const int count = IslandTreasuretController::GetRewardNum(Data());
    numTmp.SetText(count == 0 ? "" : std::to_string(count * multiple));
}

void IslandTreasureGrid::Press(bool down) {
    constexpr float Depth = 10;
    gridImg1.SetActive(!down);
    gridImg2.SetActive(down);
    gridAni.GetFrame()->anchored.y = down ? -Depth : 0;
}

void IslandTreasureGrid::Flash(Node& light, float seconds) {
    light.SetActive(true);
    light.SetAlpha(1);
    // The node is switched off after the fade, and alpha is set to 1 at the start because the last
    // fade left it at 0.
    Tweens().Register(Tween::Fade(light, 0, seconds).OnDone([&light] { light.SetActive(false); }));
}

void IslandTreasureGrid::DoJumpDown(float pressed) {
    Press(true);
    Flash(liangAni, 0.25f);
    DoDelay(pressed, [this] { Press(false); });
}

void IslandTreasureGrid::DoJumpDownEnd() {
    DoJumpDown(1 / 6.0f);
    using enum EnumIslandRewardType;
    const auto type = static_cast<EnumIslandRewardType>(Data()->RewardType);
    // Only the two wheels get the beam of light on landing.
    if (type == Turntable1 || type == Turntable2) Flash(guangshu, 0.8f);
}

void IslandTreasureGrid::DoJumpDownSpecial() {
    constexpr float Swing = 12, Each = 0.07f;
    const auto to = [this](float x) -> Tween& { return Tween::MoveAnchored(gridAni, {x, 0}, Each); };
    // The swing moves at height 0, so the square must be up before it starts. It takes four steps
    // of 0.07 s, the third only half as wide, and ends in the middle.
    Press(false);
    Tweens().Register(
        engine::Sequence::New().Append(to(-Swing)).Append(to(Swing)).Append(to(-Swing / 2)).Append(to(0)));
}

void IslandTreasureGrid::DoJumpDownYanAni() {
    DoDelay(2 / 15.0f, [this] { Flash(yanAni, 0.3f); });
}

}  // namespace kelvrax
