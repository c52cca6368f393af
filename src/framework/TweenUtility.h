// Runs something a few seconds later, for whoever has no Scope of its own. All of it pauses with the battle and ends
// with the scene. A key keeps the delays of one screen or fight together, so that they can be stopped apart from the
// others.
#pragma once

#include <functional>

namespace kelvrax {

enum class CustomTweenKey {
    ClickPolicy = 0,
    LeaderBoard = 1,
    SlimeTownToolBtn = 2,
    Boss3Attack3 = 3,
    WaveEnemyControl12 = 4,
    GuildShop = 5,
    GuildRank = 6,
    GuildWarRank = 7,
    GuildRaidBoss = 8,
};

class TweenUtility {
public:
    // The action runs at the end of each loop (0 and 1: once, -1: for ever), onComplete after the last.
    static void DoDelay(float delay, std::function<void()> action, int loopTimes = 0,
                        std::function<void()> onComplete = {});
    static void DoDelayIgnoreSpeed(float delay, std::function<void()> action, int loopTimes = 0,
                                   std::function<void()> onComplete = {});
    static void DoCustomDelay(CustomTweenKey key, float delay, std::function<void()> action, int loopTimes = 0,
                              std::function<void()> onComplete = {});

    // Stopped ones run neither their action nor onComplete.
    static void StopCustomTweens(CustomTweenKey key);
    static void StopAll();
    static void Pause();
    static void Resume();
};

}  // namespace kelvrax
