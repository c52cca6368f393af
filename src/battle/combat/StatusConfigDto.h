// What a buff or a status is asked for with. Most name a buff and its values:
//   enemy.AddBuff({.BuffName = "RiderMoveSpeed", .Value1 = 30, .Duration = 3}, &tower);
#pragma once

#include <functional>
#include <string>

namespace kelvrax {

struct StatusConfigDto {
    std::string BuffName;
    float Value1 = 0;
    float Duration = 0;        // seconds; 0: until it is removed
    int CustomStackCount = 0;  // 0: as the row says
    float Value2 = 0, Value3 = 0;
    float Interval1 = 0, Interval2 = 0, Interval3 = 0;  // seconds between ticks
    bool IsSkillEffect1 = false, IsSkillEffect2 = false, IsSkillEffect3 = false;
    bool IsCrit1 = false, IsCrit2 = false, IsCrit3 = false;
    std::function<float()> ValueCalculateAction1, ValueCalculateAction2, ValueCalculateAction3;
    std::string Benefit;  // "2": it harms

    // Of a status that adds another: "状态类型=" and its id, "持续时间=" and seconds
    std::string KV1, KV2, KV3;
    std::string Param1, Param2, Param3;  // key=value, for the formulas of its effects
};

}  // namespace kelvrax
