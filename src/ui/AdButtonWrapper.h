// The button of what a watched ad pays for. It shows how many tickets the player has that spare him ads. Once the gift
// is claimed the button goes, or is only covered.
//   UI_NODE(AdButtonWrapper, adBtn);   Click(adBtn, &GiftBag::WatchAd);   adBtn.SetClaimed(left == 0);
#pragma once

#include "engine/ui/Button.h"

namespace kelvrax {

class AdButtonWrapper final : public engine::Component {
public:
    static constexpr bool MadeByClass = true;
    operator engine::Button&() const { return *GetNode().Get<engine::Button>(); }

    bool hideForAllBuy = true;
    void SetClaimed(bool claimed);
    void ShowTickets(bool shown);  // they may stand beside the button, which doesn't take them along when it hides
    bool Claimed() const { return claimed_; }

private:
    engine::Node* Find(const char* id) const;
    void Show(const char* id, bool shown);
    bool claimed_ = false;
};

}  // namespace kelvrax
