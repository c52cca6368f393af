// A talent on the home's page: what it is worth now and a level higher, and what that costs. Holding the button goes on
// buying for as long as the gold lasts.
#pragma once

#include <optional>

#include "data/player/talents/TalentDtos.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct TalentItemData {
    MemberTalentDto talent;
    bool isRaisedByTown = false;  // by a buff for good
};

class TalentItem final : public ItemView<TalentItemData> {
public:
    void SetTalentItemData(TalentItemData data);  // whenever something may have changed
    void refreshCoinBtn();
    void Arrive();  // a new one
    int TalentId() const { return Data().talent.Talent->Id; }
    Node& BuyButton() const { return UpdateLevelOne.GetNode(); }

private:
    UI_NODE(Label, Name);
    UI_NODE(Node, imgIcon);
    UI_NODE(Node, content);
    UI_NODE(Node, permanentBuffNode);
    UI_NODE(Button, UpdateLevelOne);
    UI_NODE(Button, NoUpdateLevel);
    UI_NODE(Button, lookDetail1);
    UI_NODE(Button, lookDetail2);

    void OnInit() override;
    void OnShow() override;
    void Upgrade();
    void EndPurchase();
    void ShowTalentDetail();

    struct Purchase {  // by one tap, or one hold
        int level;
        std::int64_t coins;
    };
    std::optional<Purchase> purchase_;
    TalentItemData now_;
};

}  // namespace kelvrax
