// One artifact of the player's: its next level or star, what its skills do, and the slime that carries it.
#pragma once

#include "data/player/artifacts/ArtifactViews.h"
#include "data/player/materials/Purchase.h"
#include "ui/BtnPress.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {

struct BindSlime {
    int towerId = 0;
    bool isBound = false;  // to any artifact
};

class BindSlimeItem final : public ItemView<BindSlime> {
    UI_NODE(Button, selectBtn);
    UI_NODE(Node, selectedNode);

    void OnInit() override;
    void OnShow() override;
};

class ArtifactDetailPop final : public Form<ArtifactDetailPopOpenParam> {
public:
    void BreakThroughCallBack();   // it has broken through, and the player has seen what that brought
    void Choose(BindSlime slime);  // binds a free one, frees a bound one

private:
    UI_NODE(Label, levelText);
    UI_NODE(Node, levelUpIcon);
    UI_NODE(Label, nextLevelText);
    UI_NODE(Label, atkText);
    UI_NODE(Label, atkAddText);
    UI_NODE(Label, hpText);
    UI_NODE(Label, hpAddText);
    UI_NODE(Button, btnLevelSelected);
    UI_NODE(Button, btnStarSelected);
    UI_NODE(Node, levelUpSelectedNode);
    UI_NODE(Node, starUpSelectedNode);
    UI_NODE(Node, levelUpSelectedTip);
    UI_NODE(Node, starUpSelectedTip);
    UI_NODE(Node, materialShowNode);
    UI_NODE(Label, coinNum);
    UI_NODE(Node, materialNode);
    UI_NODE(Node, levelBtnNode);
    UI_NODE(Button, levelUpBtn);
    BtnPress& levelUpBtnPress = Bind<BtnPress>("levelUpBtn");  // held down, it goes on
    UI_NODE(Button, breakthroughBtn);
    UI_NODE(Button, starUpBtn);
    UI_NODE(Label, reachedText);
    UI_NODE(Label, needUpText);
    UI_NODE(Button, btnArtifactBg);
    UI_NODE(Node, bindSlime);
    UI_NODE(Node, bindTipNode);
    UI_NODE(Node, bindNobody);
    UI_NODE(Button, chooseNodeBtn);
    UI_NODE(Node, chooseNode);
    UI_NODE(Button, chooseBgMaskBtn);
    UI_NODE(Node, chooseNoSlime);
    UI_NODE(Node, handNode);
    UI_NODE(Button, btnGuideItem);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
    void ShowGuide(bool shown);
    void OnGuideItemClick();
    void ResetArtifact();

    int Id() const { return Param().ArtifactId; }
    void SelectNode(bool level);
    void RefreshLevelUI();
    void ShowGain(int nextStar, int nextLevel);
    void RefreshMaterialInfo();
    void RefreshMaxLevelTip();
    void PlayBaseAttributeAnimation();

    bool MayPay(const std::vector<Price>& costs) const;  // else the player reads why not
    Task<> LevelUp();
    Task<> StarUp();
    void OnBreakthroughClick();

    void ShowSlimes();
    void RefreshBindSlime();

    bool showsLevel_ = true;  // else its stars
    bool canCloseForm_ = true;
    ArtifactItemVo artifact_;
};

}  // namespace kelvrax
