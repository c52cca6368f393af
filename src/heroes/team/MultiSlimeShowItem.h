// A slime to choose from, in every list where teams are made: ticked, busy elsewhere, or not allowed there. A tap picks
// it.
//   cards.Show(std::vector{SlimeToChoose{.slime = slime, .chosen = true, .pick = [this](int id) { ChoiceTower(id);
//   }}});
#pragma once

#include <functional>

#include "data/player/slimes/Slimes.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct SlimeToChoose {
    TowerDataDto slime;
    bool chosen = false;
    std::function<void(int towerId)> pick;
};

class MultiSlimeShowItem final : public ItemView<SlimeToChoose> {
public:
    enum class Busy { Otherwise, Traveling, OnExpedition, OnTransport };

    int TowerId() const { return Data().slime.TowerId; }
    void ResetEquipStatus(bool chosen);                        // it may be picked again, too
    void SetAsForbid();                                        // a tap does nothing
    void SetAsForbidWithTip(Busy busy, std::string tip = {});  // a tap tells why not; `tip` is for Otherwise
    bool SetAsBusy();                                          // if it is away; a tap tells where
    void SetAsOnlyMask();                                      // darkened without a mark, and not to be picked
    void ResetMask();
    bool GetIsOnMask() const { return mask.Active(); }
    bool GetIsOnChoose() const { return mask.Active() && gou.Active(); }

private:
    UI_NODE(Button, selectBtn);
    UI_NODE(Label, nameText);
    UI_NODE(Node, mask);
    UI_NODE(Node, gou);
    UI_NODE(Node, forbid);
    UI_NODE(Node, onExpedition);
    UI_NODE(Node, onTraveling);
    UI_NODE(Node, onMiningTransport);

    void OnInit() override;
    void OnShow() override;
    void Tap();

    bool forbidden_ = false;
    std::string tip_;
};

}  // namespace kelvrax
