// What a battle in a dungeon ends with. Both lead home, the lost one also to where a player grows stronger.
#include "battle/modes/FbmLevelControl.h"
#include "battle/results/DungeonsController.h"
#include "battle/results/ResultForm.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

// The page must be set before leaving, since HandleToHomeNode() reads it when the way home is
// taken.
void ToHome(int page) {
    DungeonsController::Instance().SetGameToHomeNode(page);
    LeaveForHome(1, false);
}

class DungeonsGameOverFail final : public Form<ModeResult> {
    UI_NODE(Button, btnClose);
    UI_NODE(Button, tapBtn);
    UI_NODE(Button, equipBtn);
    UI_NODE(Button, talentsBtn);

    void OnInit() override {
        for (Button* leave : {&btnClose, &tapBtn}) Click(*leave, [this] { Leave(DungeonsController::Dungeons); });
        Click(talentsBtn, [this] { Leave(DungeonsController::Talents); });
        Click(equipBtn, [this] { Leave(DungeonsController::Equip); });
    }
    void OnOpen() override {
        engine::Clock::SetSpeed(1);
        PlaySound(EnumSound::tf_defeat);
        // Closing waits until the reveal reaches "tapBtn", whose step switches the button on
        // again. OnCloseClick() asks the same button, so no other way of closing gets past it.
        btnClose.SetInteractable(false);
        RevealInSteps(*this, {{1, "Title"},
                              {25, "textNode"},
                              {30, "equipBtn"},
                              {35, "talentsBtn"},
                              {50, "tapBtn", [this] { btnClose.SetInteractable(true); }},
                              {50, "tapHint"}});
    }
    void OnCloseClick() override {
        if (btnClose.Interactable()) Leave(DungeonsController::Dungeons);
    }
    // Every button of the lost battle comes through here and differs only in the page it names.
    void Leave(int page) {
        Close();
        ToHome(page);
    }
};
REGISTER_FORM(DungeonsGameOverFail);

class DungeonsGameOverSuccess final : public Form<ModeResult> {
    UI_NODE(List<RewardsDto>, rewardList);
    UI_NODE(Button, ClaimNode);
    UI_NODE(Button, tapBtn);

    void OnInit() override {
        // Both buttons share the way of the close click, so the rewards need no separate step to
        // be claimed here.
        for (Button* claim : {&ClaimNode, &tapBtn}) Click(*claim, &DungeonsGameOverSuccess::OnCloseClick);
    }
    void OnOpen() override {
        engine::Clock::SetSpeed(1);
        PlaySound(EnumSound::tf_victory);
        // The list may still hold the loot of an earlier victory, and ShowLoot() only adds.
        rewardList.Clear();
        RevealInSteps(*this, {{1, "Title"}, {30, "RewardsText"}, {60, "tapBtn"}, {60, "tapHint"}, {60, "ClaimNode"}});
        // Only a dungeon's level knows its loot. With any other level, or none, the list stays
        // empty.
        if (const auto* lair = dynamic_cast<const FbmLevelControl*>(Param().level.Get()))
            Run(ShowLoot(lair->Rewards()));
    }
    // Takes the loot by value because it is read across many waits. The first reward comes after
    // 40 frames, about 1.3 s, and the others 3 frames apart, so the fifth appears at frame 40 + 4
    // * 3 = 52.
    Task<> ShowLoot(std::vector<RewardsDto> loot) {
        constexpr float Frame = 1.f / 30;
        co_await engine::Seconds(40 * Frame);
        for (const RewardsDto& reward : loot) {
            PlaySound(EnumSound::tf_reward);
            rewardList.Add(reward);
            co_await engine::Seconds(3 * Frame);
        }
    }
    void OnCloseClick() override {
        Close();
        ToHome(DungeonsController::Dungeons);
    }
};
REGISTER_FORM(DungeonsGameOverSuccess);

}  // namespace
}  // namespace kelvrax
