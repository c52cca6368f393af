// What the forms of the slime town are opened with.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"

namespace kelvrax {

class HolySpringBlessing;
struct SlimeTownBuffDetail;

struct OpenBuffRewardParam {
    std::string BuffDesc;
    int IconItemId = 0;
    int BuffDuration = 0;
    std::string BuffQuality;
    int CurrentBuffIndex = 0;
    std::function<void()> ConfirmAction;
};
struct OpenTenBuffRewardParam {
    engine::Ref<HolySpringBlessing> holySpringBlessing;
    int CurrentBuffIndex = 0;
    std::vector<SlimeTownBuffDetail> BuffDetails;
};

}  // namespace kelvrax
