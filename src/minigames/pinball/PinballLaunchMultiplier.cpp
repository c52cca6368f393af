/*
 * Keeps the index of the chosen multiplier in memory and in storage, and checks it against the
 * orbs owned. Load has to run before the stored choice counts; until then index 0 holds. Changes
 * go through Select, which keeps both copies equal.
 */
#include "minigames/pinball/PinballLaunchMultiplier.h"

#include <algorithm>

#include "data/player/Value.h"

namespace kelvrax {
namespace {

constexpr struct {
    int multiplier, orbs;  // that one has to own
} Options[] = {{1, 0}, {2, 120}, {3, 240}, {5, 360}, {10, 600}, {20, 1200}};
constexpr int Count = std::size(Options);

constexpr Value<int> Selected{"pinball.multiplier.selectedIndex"};

}  // namespace

void PinballLaunchMultiplier::Load() {
    const int stored = Selected.Get();
    // A stored index outside the table falls back to 0, as Current reads Options without a check.
    currentIndex_ = stored >= 0 && stored < Count ? stored : 0;
}

int PinballLaunchMultiplier::Current() {
    return Options[currentIndex_].multiplier;
}

bool PinballLaunchMultiplier::IsUnlocked(int multiplier, std::int64_t ownedOrbs) {
    return std::ranges::any_of(
        Options, [=](const auto& option) { return option.multiplier == multiplier && ownedOrbs >= option.orbs; });
}

bool PinballLaunchMultiplier::CanSelect(int multiplier, std::int64_t ownedOrbs) {
    // The second test decides only for 1, which is unlocked at 0 orbs but still costs one.
    return IsUnlocked(multiplier, ownedOrbs) && ownedOrbs >= multiplier;
}

bool PinballLaunchMultiplier::CycleNext(std::int64_t ownedOrbs) {
    for (int i = 1; i < Count; ++i) {
        // From index 1 with 130 orbs, 3 to 20 are locked, so it wraps to index 0.
        const int next = (currentIndex_ + i) % Count;
        if (!CanSelect(Options[next].multiplier, ownedOrbs)) continue;
        Select(next);
        return true;
    }
    return false;
}

bool PinballLaunchMultiplier::SanitizeSelectedIndex(std::int64_t ownedOrbs) {
    // Being able to pay is enough here: a chosen 10 stays at 50 orbs, though unlocking it takes
    // 600.
    if (currentIndex_ == 0 || ownedOrbs >= Current()) return false;
    Select(0);
    return true;
}

void PinballLaunchMultiplier::Select(int index) {
    currentIndex_ = index;
    Selected.Set(index);
}

PinballMultiplierVisualState PinballLaunchMultiplier::GetButtonVisualState(std::int64_t ownedOrbs) {
    if (ownedOrbs > Current()) return PinballMultiplierVisualState::Green;
    const bool isShort = ownedOrbs < Current() && Current() <= 2;
    return isShort ? PinballMultiplierVisualState::Gray : PinballMultiplierVisualState::Purple;
}

}  // namespace kelvrax
