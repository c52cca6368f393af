// Tells who is interested that a new day has begun, by the server's clock, a few seconds after midnight: by then every
// server has the new day too. Nothing is missed while the game sleeps or changes the scene.
#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/app/Session.h"

namespace kelvrax {

struct NewDayEventArgs {};  // for screens: On<NewDayEventArgs>([this](auto&) { ShowOffers(); });

class CrossDayComponent : public engine::Singleton<CrossDayComponent> {
public:
    void AddCrossDayAction(const std::string& name,
                           std::function<void()> action);  // a name that is there keeps its own
    void RemoveCrossDayAction(const std::string& name);

    void Update();  // once a frame

private:
    void InitData() override { day_ = Today(); }
    static std::int64_t Today();

    std::int64_t day_ = 0;
    std::vector<std::pair<std::string, std::function<void()>>> actions_;
};

}  // namespace kelvrax
