// Looks after errands while a player is signed in: each minute, and when a day begins.
//   const ErrandWork transports("transports", [] { MiningTransportController::CheckAndRefreshTodayTasks(); });
// Dots are asked again after it.
#pragma once

#include <functional>
#include <string>

namespace kelvrax {

class ErrandWork {
public:
    ErrandWork(std::string name, std::function<void()> look);
    ErrandWork(const ErrandWork&) = delete;
    ErrandWork& operator=(const ErrandWork&) = delete;

    void Look() const;

private:
    const std::string name_;
    const std::function<void()> look_;
};

}  // namespace kelvrax
