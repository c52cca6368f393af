// The waves of a dungeon as a row of marks: those behind the player, the one that is fought, and the boss at the end.
#pragma once

#include "ui/ItemView.h"

namespace kelvrax {

struct WaveMark {
    enum class Kind { Begin, Mid, Boss } kind = Kind::Mid;
};

class WaveBarItem final : public ItemView<WaveMark> {
public:
    enum class State { Ahead, Current, Firing, Passed };
    void Set(State state);

private:
    UI_NODE(Node, beginNode);
    UI_NODE(Node, beginEnabled);
    UI_NODE(Node, midNode);
    UI_NODE(Node, midEnabled);
    UI_NODE(Node, midActivated);
    UI_NODE(Node, bossNode);
    UI_NODE(Node, bossEnabled);
    UI_NODE(Node, bossActivated);
    void OnShow() override;
};

class WaveBar final : public ItemView<> {
public:
    void SetWaveCount(int waves);
    void SetCurrentWave(int wave);  // from 0
    void SetCurrentWaveCombat();    // its enemies are there

private:
    UI_NODE(List<WaveMark>, waveList);
    void Draw();

    int current_ = 0;
    bool firing_ = false;
};

}  // namespace kelvrax
