// All artifacts, owned or not: each shows how far the player is with it. Here they are made of their shards.
#pragma once

#include "data/player/artifacts/ArtifactViews.h"
#include "engine/ui/ScrollView.h"
#include "ui/Form.h"
#include "ui/ItemView.h"

namespace kelvrax {

class ArtifactItem final : public ItemView<ArtifactItemVo> {
public:
    void OnClickSelf();

private:
    UI_NODE(Button, itemBtn);
    UI_NODE(Button, craftableBtn);
    UI_NODE(Node, artifactIcon);
    UI_NODE(Node, unlockNode);
    UI_NODE(Label, levelText);
    UI_NODE(Node, fragmentFill);
    UI_NODE(Label, fragmentText);
    UI_NODE(Node, redTip);

    void OnInit() override;
    void OnShow() override;
    void ShowQuality();
    void ShowOwner();
    void ShowFragments();
};

class ArtifactAltar final : public Form<> {
public:
    void SortItems(bool needToScroll = false, int artifactId = 0);  // something has changed
    void Craft(int artifactId);

private:
    UI_NODE(engine::ScrollView, scrollView);
    UI_NODE(List<ArtifactItemVo>, artifactContent);
    UI_NODE(Node, handNode);
    UI_NODE(Node, BtnGuidObj);
    UI_NODE(Button, btnGuideItem);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
    void OnGuideItemClick();
    void ScrollToItem(int artifactId);
    Task<> CraftAndShow(int artifactId);
};

}  // namespace kelvrax
