/*
 * Hands delays to providers: one for everything without a key, and one for each key in use.
 * StopAll, Pause and Resume go over both kinds.
 */
#include "framework/TweenUtility.h"

#include "framework/GlissaProvider.h"

namespace kelvrax {
namespace {

struct Groups {
    GlissaProvider plain;
    std::map<CustomTweenKey, GlissaProvider> custom;
};

Groups& AllGroups() {
    // Never deleted, so that no destructor runs at exit while other static objects may still use
    // the groups.
    static auto& groups = *new Groups;
    return groups;
}

}  // namespace

void TweenUtility::DoDelay(float delay, std::function<void()> action, int loopTimes, std::function<void()> onComplete) {
    AllGroups().plain.DoDelay(delay, std::move(action), loopTimes, std::move(onComplete));
}

void TweenUtility::DoDelayIgnoreSpeed(float delay, std::function<void()> action, int loopTimes,
                                      std::function<void()> onComplete) {
    // Differs from DoDelay only in the last argument; it shares the plain group and so is paused
    // and stopped with it.
    AllGroups().plain.DoDelay(delay, std::move(action), loopTimes, std::move(onComplete), true);
}

void TweenUtility::DoCustomDelay(CustomTweenKey key, float delay, std::function<void()> action, int loopTimes,
                                 std::function<void()> onComplete) {
    // The first delay under a key creates its group, also after StopCustomTweens has erased it.
    AllGroups().custom[key].DoDelay(delay, std::move(action), loopTimes, std::move(onComplete));
}

void TweenUtility::StopCustomTweens(CustomTweenKey key) {
    AllGroups().custom.erase(key);
}

void TweenUtility::StopAll() {
    AllGroups().plain.StopAll();
    AllGroups().custom.clear();
}

void TweenUtility::Pause() {
    AllGroups().plain.Pause();
    for (auto& [key, group] : AllGroups().custom) group.Pause();
}

void TweenUtility::Resume() {
    AllGroups().plain.Resume();
    for (auto& [key, group] : AllGroups().custom) group.Resume();
}

}  // namespace kelvrax
