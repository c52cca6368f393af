/*
 * Turns the bags of a gift activity into numbered steps and hands them to the list. Both ways of
 * showing start from StepsOf and end in ShowSteps, and differ in how they reorder or trim in
 * between. ShowSteps scrolls only when the index of the next step has changed.
 */
#include "commerce/packs/PackChain.h"

#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

namespace kelvrax {
namespace {

std::vector<PackStep> StepsOf(const GiftActivityVo& activity) {
    const GiftBagVo* next = activity.Next();
    std::vector<PackStep> steps;
    for (const GiftBagVo& bag : activity.Bags) {
        const int index = static_cast<int>(steps.size()) + 1;
        // Compares addresses, so Next() has to point into these same Bags. While the activity is
        // not enabled, no step is Next.
        const bool isNext = &bag == next && activity.Enabled;
        steps.push_back({bag, index, isNext ? PackStep::Next : bag.Left() == 0 ? PackStep::Claimed : PackStep::Locked});
    }
    return steps;
}

}  // namespace

void PackChain::Show(const GiftActivityVo& activity, Way way) {
    std::vector<PackStep> steps = StepsOf(activity);
    // Steps 1 to 8 come out as 1 2, 4 3, 5 6, 8 7.
    if (way == Winding)
        for (std::size_t line = 2; line + 1 < steps.size(); line += 4) std::swap(steps[line], steps[line + 1]);
    ShowSteps(std::move(steps));
}

// At the end of the chain the last ones stay.
void PackChain::ShowSome(const GiftActivityVo& activity, int most) {
    std::vector<PackStep> steps = StepsOf(activity);
    const auto next = std::ranges::find(steps, PackStep::Next, &PackStep::Now) - steps.begin();
    // With 10 steps and most 4, a next one at position 2 gives 2 to 5, but one at 8 gives 6 to 9.
    // If none is next, the last four stay.
    const auto first = std::clamp<std::ptrdiff_t>(std::ssize(steps) - most, 0, next);
    steps.erase(steps.begin(), steps.begin() + first);
    if (std::ssize(steps) > most) steps.resize(static_cast<std::size_t>(most));
    ShowSteps(std::move(steps));
}

void PackChain::ShowSteps(std::vector<PackStep> steps) {
    if (!steps.empty()) steps.front().IsFirst = true;
    const int before = Next();
    List::Show(steps);
    if (Next() != before) ScrollToNext();
}

int PackChain::Next() const {
    for (const View* view : Views())
        if (RecordOf(*view).Now == PackStep::Next) return RecordOf(*view).Index;
    return 0;
}

// Not each time: the player may be looking at what comes later.
void PackChain::ScrollToNext() {
    auto* scroll = GetNode().GetInParents<engine::ScrollView>();
    if (!scroll) return;
    engine::Layout::RebuildNow(scroll->GetNode());
    for (const View* view : Views())
        if (RecordOf(*view).Now == PackStep::Next) scroll->Show(view->GetNode());
}

}  // namespace kelvrax
