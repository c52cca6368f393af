// What a buff or a status is asked for with. Most name it and its values:
//   enemy.AddBuff({.BuffName = "RiderMoveSpeed", .Value1 = 30, .Duration = 3}, &tower);
//   enemy.AddStatus({.Name = "Vertigo", .Seconds = 2}, &tower);
#pragma once

#include <functional>
#include <optional>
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
    std::string Benefit;       // "2": it harms
    bool TakesHealth = false;  // where it lowers the full health, what is above that is gone
};

struct StatusRequest {
    std::string Name;
    float Value = 0;               // "变动数值" in the rows of its effects
    std::optional<float> Seconds;  // none: until it is removed; 0: the target shakes it off at once
    int CustomStackCount = 0;      // 0: as the row says
};

}  // namespace kelvrax
