// Bags of which only the next one can be taken. It scrolls there, and the views of the others show that they are taken
// or locked.
//   UI_NODE(PackChain, itemContainer);   itemContainer.Show(activity);       each an ItemView<PackStep>
#pragma once

#include "data/player/gifts/GiftActivityVo.h"
#include "ui/Widgets.h"

namespace kelvrax {

struct PackStep {
    enum State { Claimed, Next, Locked };
    GiftBagVo Bag;
    int Index = 0;  // from 1
    State Now = Next;
    bool IsFirst = false;  // of those that are shown
};

class PackChain final : public List<PackStep> {
public:
    enum Way { Straight, Winding };  // winding: two columns, every second line goes back
    void Show(const GiftActivityVo& activity, Way way = Straight);
    void ShowSome(const GiftActivityVo& activity, int most);  // the next one and those that follow it

private:
    void ShowSteps(std::vector<PackStep> steps);
    int Next() const;  // 0: none is shown
    void ScrollToNext();
};

}  // namespace kelvrax
