// The slime town: its buildings on their plots, two slimes of the player who wander about, and the way back home.
#pragma once

#include "town/TownSlime.h"
#include "town/buildings/TownBuilding.h"
#include "town/packs/TownPacks.h"
#include "ui/Form.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {

class SlimeTownView final : public Form<> {
public:
    static bool IsInFront();  // no page or window lies over it
    TownBuilding* FindBuilding(int buildingId) const;

    void CheckIsOtherShowToolBtn(const TownBuilding* building);  // hides the buttons of all others

    // The camera goes to a building and back.
    void ZoomAndFocusOnNode(const Node& node);
    void ResetBackground();

    // Makes sure of the server's clock. Without an answer the player tries again, or goes home: false.
    static Task<bool> CheckServerTime();
    static void GoHome();

private:
    UI_NODE(Node, ground);
    UI_NODE(Node, adjust);
    UI_NODE(Button, btnBg);
    UI_NODE(Button, CloseBtn);
    UI_NODE(Button, btnTree);
    UI_NODE(Button, btnLuPai);
    UI_NODE(Button, btnQiZhi);
    UI_NODE(Node, outputObj);
    UI_NODE(TownHomeModelIcon, packNode);
    UI_NODE(TownSlime, slime1Parent0);
    UI_NODE(TownSlime, slime1Parent1);
    UI_NODE(MaterialCounter, tmp_jinbi);
    UI_NODE(MaterialCounter, tmp_zuanshi);
    UI_NODE(MaterialCounter, tmp_shuijingzhixin);

    void OnInit() override;
    void OnOpen() override;
    void FitToScreen();
    Task<> Welcome();
    void OnAppFocus(bool focused) override;
    Task<> ResumeApplication();
    void MoveCamera(float zoom, engine::Vec2 to);
    void ShowSlimes();
    void ShowAllBuildingFocusNode(bool show);  // their names; they would stand beside the form
    void OnGoToPage(const std::string& page);

    std::vector<Ref<TownBuilding>> buildings_;
    Ref<engine::Routine> resuming_;
};

}  // namespace kelvrax
