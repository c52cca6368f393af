// Where players pick the slimes that fight together. It knows no mode: the handler that it is opened with says how many
// places there are, keeps who stands where, and starts.
#pragma once

#include <array>

#include "engine/ui/ScrollView.h"
#include "heroes/team/MultiSlimeShowItem.h"
#include "heroes/team/SlimeChoiceDataHandler.h"
#include "ui/Form.h"

namespace kelvrax {

class MultiSlimeChoice final : public Form<MultiStartData> {
public:
    void ChoiceTower(int towerId);  // into the open place; out of the team when it is in it

private:
    struct Place {
        Node& node;
        Button& add;
        Node& plus;
        Node& light;
        List<TowerDataDto>& card;
        Node& panel;
        Label &attack, &speed, &health;
    };
    UI_NODE(Node, descTmp0);
    UI_NODE(Node, descTmp1);
    UI_NODE(Node, chooseContentNode);
    UI_NODE(engine::ScrollView, scrollView);
    UI_NODE(List<SlimeToChoose>, contentNode);
    UI_NODE(Button, NodeHide);
    UI_NODE(Button, btnDetail);
    UI_NODE(Button, btnChampionDetail);
    UI_NODE(Button, btnStart);
    UI_NODE(Button, btnStartGrey);
    UI_NODE(Label, textStartBtn);
    UI_NODE(Label, textStartBtnGrey);
    UI_NODE(Node, _slimeAniNode);
    UI_NODE(List<TowerDataDto>, _slimeAniItem);
    UI_NODE(Node, maskNode);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
    Place MakePlace(int number);

    SlimeChoiceDataHandler& Handler() const { return *Param().Handler; }
    std::vector<MultiTowerSelectDataDto> Team() const;  // by their places, without slimes that are gone
    void ShowCards();
    void MarkCard(MultiSlimeShowItem& card);  // who can't be chosen here
    bool GoesAway() const { return Handler().IsFromTravel() || Handler().IsFromMining(); }
    void OpenPlace(int number);
    void ClosePlaces();
    void RefreshPlace(int number);
    void RefreshStart();
    void RefreshCard(int towerId, bool chosen);
    MultiSlimeShowItem* CardOf(int towerId) const;
    void Start();
    void SetFlying(bool flying);
    Task<> FlyIn(int towerId, int number);

    std::vector<Place> places_;
    int open_ = 0;  // the place that the next pick fills; 0: none
    int next_ = 0;  // the one tapped while a slime flies; it opens once that has landed
    bool flying_ = false;
};

}  // namespace kelvrax
