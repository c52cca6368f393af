// The two times of the newcomers' pack, of which one is seen: until its offer ends, and until its next daily reward.
#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace kelvrax {

class NewBiePackEndTime : public engine::Component {
public:
    static constexpr bool MadeByClass = true;
    void SetNewBiePackTimeEnInText(std::string text);
    void SetNewBiePackTimeNextRewardText(std::string text);
    void SetNewBiePackTimeEnInActive(bool active);
    void SetNewBiePackTimeNextRewardActive(bool active);

protected:
    void OnEnable() override;
};

}  // namespace kelvrax
