#include "battle/screens/WaveBar.h"

namespace kelvrax {

REGISTER_ITEM(WaveBarItem);
REGISTER_ITEM(WaveBar);

void WaveBarItem::OnShow() {
    using enum WaveMark::Kind;
    beginNode.SetActive(Data().kind == Begin);
    midNode.SetActive(Data().kind == Mid);
    bossNode.SetActive(Data().kind == Boss);
    Set(State::Ahead);
}

void WaveBarItem::Set(State state) {
    const bool reached = state != State::Ahead, fought = state == State::Current || state == State::Firing;
    for (Node* fill : {&beginEnabled, &midEnabled, &bossEnabled}) {
        fill->SetActive(reached);
        fill->SetAlpha(state == State::Current ? 0.5f : 1);
    }
    midActivated.SetActive(fought);
    bossActivated.SetActive(fought);
}

void WaveBar::SetWaveCount(int waves) {
    std::vector<WaveMark> marks(std::max(waves, 0));
    if (waves > 1) marks.back().kind = WaveMark::Kind::Boss;
    if (waves > 0) marks.front().kind = WaveMark::Kind::Begin;
    waveList.Show(marks);
    current_ = 0;
    firing_ = false;
    Draw();
}
void WaveBar::SetCurrentWave(int wave) {
    if (std::exchange(current_, wave) == wave) return;
    firing_ = false;
    Draw();
}
void WaveBar::SetCurrentWaveCombat() {
    if (!std::exchange(firing_, true)) Draw();
}

void WaveBar::Draw() {
    using enum WaveBarItem::State;
    int index = 0;
    for (View* view : waveList.Views()) {
        const auto now = index < current_ ? Passed : index > current_ ? Ahead : firing_ ? Firing : Current;
        static_cast<WaveBarItem*>(view)->Set(now);
        ++index;
    }
}

}  // namespace kelvrax
