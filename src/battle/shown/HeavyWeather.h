// Some enemies bring a storm that lasts as long as they live. For the background "bg.w04" it is an
// <entity name="storm.bg.w04">; where there is none, the weather stays.
#pragma once

#include "engine/scene/Node.h"

namespace kelvrax {

class HeavyWeather {
public:
    void Set(bool heavy);

private:
    engine::Ref<engine::Node> storm_;  // goes with its place
};

}  // namespace kelvrax
