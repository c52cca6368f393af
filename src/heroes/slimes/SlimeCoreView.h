// The cores of a slime, a row for each socket. The player activates what its stars have opened, locks what is to stay,
// and has the rest drawn again.
#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "heroes/slimes/SlimePanel.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct DRSettingSlimeStarUpConfig;
struct MemberSlimeStarUpEntryDto;

struct SlimeSocket {
    int slimeId = 0;
    const DRSettingSlimeStarUpConfig* star = nullptr;  // that opens it
};

class SlimeCoreItem final : public ItemView<SlimeSocket> {
public:
    void RefreshUI();

private:
    UI_NODE(Node, lockBg);  // of the player's own slimes
    UI_NODE(Node, lockIcon);
    UI_NODE(Node, WaitUnlockBg);
    UI_NODE(Button, UnlockButton);
    UI_NODE(Node, iconParent);
    UI_NODE(Node, imgCore);
    UI_NODE(Label, desText);
    UI_NODE(engine::Toggle, lockToggle);

    void OnInit() override;
    void OnShow() override;
    void ShowCore(const MemberSlimeStarUpEntryDto& core);

    std::pair<int, double> shown_;  // the core and its value
};

class SlimeCoreView final : public ItemView<SlimeOnPanel> {
public:
    void RefreshCost();

private:
    UI_NODE(engine::ScrollView, coreScroll);
    UI_NODE(List<SlimeSocket>, slimeCoreItems);
    UI_NODE(Node, coreBottom);
    UI_NODE(Label, coinText);
    UI_NODE(Label, stoneText);
    UI_NODE(Button, refineBtn);
    UI_NODE(Node, CoreTest);
    UI_NODE(engine::TextInput, idInput);
    UI_NODE(engine::TextInput, valueInput);
    UI_NODE(Button, saveButton);

    void OnInit() override;
    void OnShow() override;
    void Refresh();
    Task<> OnRefineClick();
    Task<> Refine();
    void TryCore();
};

}  // namespace kelvrax
