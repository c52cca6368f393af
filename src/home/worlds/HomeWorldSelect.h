// The castle with the worlds of a difficulty to choose from: how far the player has come, the chests on the way, and
// the way into the battle.
#pragma once

#include "data/tables/worlds/DataGameWorld.h"
#include "home/worlds/SlimeTreasure.h"
#include "ui/Form.h"
#include "ui/home/DotView.h"
#include "ui/rewards/LevelBoxItem.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

class HomeWorldSelect final : public Form<> {
public:
    static HomeWorldSelect* Instance();  // none: the player isn't at home

    static void OnUnlockNewWorld(int worldId, bool unlocked);  // shows that world; plays its unlocking
    static void ScrollToIndex(int index);
    static void RememberWorld();  // the home shows it again when the player is back

    static std::string LandOf(int chapter);  // in which the castle stands then

    int GetSelectedWorldId() const { return Shown().Id; }
    Node& ModeButton() const { return btnModeChange.GetNode(); }  // to the league and the arena
    Node& DifficultyButton() const { return btnDifficulty.GetNode(); }
    void ShowModeButton();  // both, once there is something to choose

private:
    UI_NODE(Node, woldSelect);
    UI_NODE(Node, selectRect);
    UI_NODE(Label, worldName);
    UI_NODE(Label, bestWave);
    UI_NODE(Button, btnPrev);
    UI_NODE(Button, btnNext);
    UI_NODE(Node, prevTip);
    UI_NODE(Node, nextTip);
    UI_NODE(Button, btn_play);
    UI_NODE(SlimeTreasure, slimeTreasure);
    UI_NODE(Button, btnModeChange);
    UI_NODE(Button, btnDifficulty);
    UI_NODE(DotView, leagueTip);
    UI_NODE(Button, btnWorldDrop);
    UI_NODE(List<LevelBoxItemData>, levelBoxs);
    UI_NODE(TimerWrapper, speedTime);

    void OnInit() override;
    void OnOpen() override;
    const std::string& Mode() const;
    const GameWorldData& Shown() const;
    int Unlocked() const;  // worlds
    void Turn(int by);
    void Refresh();
    void ShowBoxes();
    bool HasBoxes(int from, int end) const;  // to take, in the worlds with these indices
    void ShowSpeedTime();
    void TakeBox(const LevelBoxDto& box, const std::function<void()>& showContent);
    void Play() const;
    Task<> Unlock();

    int index_ = 0;
};

}  // namespace kelvrax
