/*
 * Keeps a list of the living HomeTabDot objects, which enter and leave it by constructor and
 * destructor, and asks them whether a tab has something to do.
 */
#include "ui/home/HomeTab.h"

#include <algorithm>
#include <vector>

#include "data/player/Dots.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

// A static inside the function exists before the first dot enters, even if that is a global of
// another file, and is destroyed after such dots.
std::vector<const HomeTabDot*>& All() {
    static std::vector<const HomeTabDot*> all;
    return all;
}

}  // namespace

HomeTabDot::HomeTabDot(HomeTab tab, std::string name, std::function<bool()> isDue)
    : tab_(tab), name_(std::move(name)), isDue_(std::move(isDue)) {
    All().push_back(this);
}

HomeTabDot::HomeTabDot(HomeTab tab, const std::string& dot) : HomeTabDot(tab, dot, [dot] { return Dot::IsDue(dot); }) {}

HomeTabDot::~HomeTabDot() {
    std::erase(All(), this);
}

bool HomeTabDot::IsDue(HomeTab tab, std::string_view name) {
    return std::ranges::any_of(All(), [=](const HomeTabDot* dot) {
        if (dot->tab_ != tab || (!name.empty() && dot->name_ != name)) return false;
        try {
            return dot->isDue_();
        } catch (const std::exception& error) {  // the others go on
            engine::Log::Exception("Can't tell whether there are " + dot->name_, error);
            return false;
        }
    });
}

}  // namespace kelvrax
