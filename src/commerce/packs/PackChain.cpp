#include "commerce/packs/PackChain.h"

#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

namespace kelvrax {

void PackChain::Show(const GiftActivityVo& activity, Way way) {
    const GiftBagVo* next = activity.Next();
    std::vector<PackStep> steps;
    for (const GiftBagVo& bag : activity.Bags) {
        const int index = static_cast<int>(steps.size()) + 1;
        const bool isNext = &bag == next && activity.Enabled;
        steps.push_back({bag, index, isNext ? PackStep::Next : bag.Left() == 0 ? PackStep::Claimed : PackStep::Locked});
    }
    if (way == Winding)
        for (std::size_t line = 2; line + 1 < steps.size(); line += 4) std::swap(steps[line], steps[line + 1]);
    List::Show(steps);
    ScrollToNext();
}

void PackChain::ScrollToNext() {
    auto* scroll = GetNode().GetInParents<engine::ScrollView>();
    if (!scroll) return;
    engine::Layout::RebuildNow(scroll->GetNode());
    for (const View* view : Views())
        if (RecordOf(*view).Now == PackStep::Next) scroll->Show(view->GetNode());
}

}  // namespace kelvrax
