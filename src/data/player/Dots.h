// The red dots that tell of something to do. A feature says when there is, under a name; a name before a full stop
// stands for all that is below it. Whoever shows one follows a name (ui/home/DotView.h):
//   const Dot quests("guild.quests", [] { return QuestController::HasReward(guildQuests); });
//   Dot::IsDue("guild")
// They are asked again after rewards, payments, new phases of events and new days, and when somebody says so:
//   Fire(DotsChanged{});
// Screens that show what such things change hear of it, too, once a frame at most: On<PlayerChangedEventArgs>.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace kelvrax {

struct DotsChanged {};
struct PlayerChangedEventArgs {};

class Dot {
public:
    Dot(std::string name, std::function<bool()> isDue);
    ~Dot();
    Dot(const Dot&) = delete;
    Dot& operator=(const Dot&) = delete;

    static bool IsDue(std::string_view name);  // that one, or any below it
    static void Watch();                       // from now on changes are heard

private:
    bool Ask() const;

    const std::string name_;
    const std::function<bool()> isDue_;
    mutable std::int64_t asked_ = -1;  // after so many changes
    mutable bool due_ = false;
};

}  // namespace kelvrax
