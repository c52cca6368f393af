// Looks after errands while a player is signed in: each minute, when a day begins, and as soon as one of them is due,
// like a slime that is back.
//   const ErrandWork transports("transports", MiningTransportController::CheckAndRefreshTodayTasks, IsDue);
// Dots are asked again after it.
#pragma once

#include <functional>
#include <string>

namespace kelvrax {

class ErrandWork {
public:
    ErrandWork(std::string name, std::function<void()> look, std::function<bool()> isDue);
    ErrandWork(const ErrandWork&) = delete;
    ErrandWork& operator=(const ErrandWork&) = delete;

    void Look() const;
    bool IsDue() const { return isDue_(); }  // asked each second

private:
    const std::string name_;
    const std::function<void()> look_;
    const std::function<bool()> isDue_;
};

}  // namespace kelvrax
