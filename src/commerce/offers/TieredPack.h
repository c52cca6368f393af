// Base of the forms with three packs around one slime or piece, and all of them together for less. Who has bought one
// can't have the cheaper whole any more, and the other way round.
#pragma once

#include "commerce/packs/PackForm.h"
#include "commerce/packs/RewardChoice.h"

namespace kelvrax {

struct Tier {
    GiftBagVo bag;
    std::vector<RewardChoice> rewards;
    bool isShut = false;  // by what was bought before
};

class TieredPack : public PackForm {
protected:
    void OnInit() override;
    void OnClose() override;
    void ShowTiers(const GiftActivityVo& pack, int wholeId, bool canChoose);
    void ShowSlime(int slime);
    void ShowElement(int material);  // 0: it has none

    UI_NODE(Node, slmParent);
    UI_NODE(Label, slmNameTmp);

private:
    UI_NODE(List<Tier>, itemListParent);
    UI_NODE(List<Tier>, buyAllItem);
    UI_NODE(Button, btnRule);
    UI_NODE(Button, btnRuleMask);
};

}  // namespace kelvrax
