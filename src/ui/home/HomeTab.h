// The tabs of the home, and the dots that tell of something to do behind them. Each feature says when its tab has one:
//   const HomeTabDot starUps(HomeTab::Slimes, "star ups", [] { return SlimeStars::CanAny(); });
//   const HomeTabDot chests(HomeTab::Shop, "chests");     follows the dots of that name (data/player/Dots.h)
#pragma once

#include <functional>
#include <string>

namespace kelvrax {

enum class HomeTab { Shop, Talents, Castle, Slimes, Equipment, DailyEvents };

class HomeTabDot {
public:
    HomeTabDot(HomeTab tab, std::string name, std::function<bool()> isDue);
    HomeTabDot(HomeTab tab, const std::string& dot);
    ~HomeTabDot();
    HomeTabDot(const HomeTabDot&) = delete;
    HomeTabDot& operator=(const HomeTabDot&) = delete;

    // For one of the tab's features: for that of this name, or for any.
    static bool IsDue(HomeTab tab, std::string_view name = {});

private:
    const HomeTab tab_;
    const std::string name_;
    const std::function<bool()> isDue_;
};

// The player has turned to another tab of the home.
struct HomeTabEventArgs {
    HomeTab tab = HomeTab::Castle;
};

}  // namespace kelvrax
