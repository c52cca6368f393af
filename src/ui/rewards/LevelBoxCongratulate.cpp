/*
 * Brings in rewards one by one on a timetable worked out from their index. RewardAppears gives the
 * frame, OnOpen turns it into a delay in seconds, and AddEquipItem adds the reward and lights each
 * new line. The delays must rise with the index, because AddEquipItem takes the index as the
 * position in the list.
 */
#include "ui/rewards/LevelBoxCongratulate.h"

#include "engine/ui/Layout.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

// Rewards come in lines of four; the first two lines take their time. All in thirtieths of a second.
constexpr int Columns = 4, VisibleLines = 4;
constexpr float FirstLine = 18, Burst = 9;

float LineAppears(int line) {
    return FirstLine + static_cast<float>(line < 2 ? 13 * line + 2 : 9 * line + 6);
}
float RewardAppears(int index) {
    constexpr float slow[Columns] = {1, 3, 7, 9}, quick[Columns] = {1, 3, 5, 7};
    const int line = index / Columns;
    const float inLine = LineAppears(line) + (line < 2 ? slow : quick)[index % Columns];
    // Keeps rewards 3 frames apart on average where the quick lines would crowd them: index 16
    // would come at 61 by its line, but waits until 66.
    return std::max(inLine, FirstLine + 3 * static_cast<float>(index));
}

}  // namespace

REGISTER_FORM(LevelBoxCongratulate);

void LevelBoxCongratulate::OnOpen() {
    objContent.Clear();
    lineAnim.SetAlpha(0);
    const int count = static_cast<int>(Param().levelBoxDto.rewards.size());
    FitToRewards(scrollRect, objContent.GetNode(), count);
    for (int i = 0; i < count; ++i) DoDelay(RewardAppears(i) / 30, [this, i] { AddEquipItem(i); }).SetRealTime();
    // An empty box is timed like a single reward, which gives frame 29 for the tap.
    const int last = std::max(count - 1, 0);
    // Either can be the later one: with 20 rewards the last line's burst ends at 69, but the last
    // reward comes at 75.
    const float all = std::max(LineAppears(last / Columns) + Burst, RewardAppears(last));
    Reveal(*this, {}, {.tap = all});
    RevealInSteps(*this, {{all, "burst"}});
}

void LevelBoxCongratulate::AddEquipItem(int index) {
    const Ref<View> reward = objContent.Add(Param().levelBoxDto.rewards[static_cast<std::size_t>(index)]);
    PlaySound(EnumSound::tf_reward2);
    if (!reward || index % Columns > 0) return;
    // The new cell has to be laid out before its position is read for the light.
    engine::Layout::RebuildNow(scrollRect.GetNode());
    // From the fifth line on the view scrolls, and a second layout brings the cell to its final
    // height.
    if (index >= VisibleLines * Columns) {
        scrollRect.SetPosition({0, 0});
        engine::Layout::RebuildNow(scrollRect.GetNode());
    }
    LightLine(reward->GetNode().WorldPosition().y);
}

void LevelBoxCongratulate::LightLine(float y) {
    lineAnim.SetWorldPosition({lineAnim.WorldPosition().x, y});
    lineAnim.SetAlpha(0.7f);
    Tweens().Register(engine::Tween::Fade(lineAnim, 0, 9.0f / 30).SetRealTime());
}

}  // namespace kelvrax
