/*
 * Reads a season's text properties, rounds fortress bonuses for a run's summary and makes two
 * values that requests carry. The season's questions go through one lookup, where a property that
 * isn't found reads as empty text, so it counts as one slime or a rule that is off.
 */
#include "net/ChampionApi.h"

#include <charconv>
#include <cmath>

#include "data/player/CurrentUserInfoManager.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {

std::string SeasonTimeInfoDto::Property(SchedulePropertyEnum property) const {
    for (const auto& [name, value] : propertyStats)
        if (rec::FromName<SchedulePropertyEnum>(name) == property) return value;
    return "";
}

int SeasonTimeInfoDto::GetSlimeCount() const {
    const std::string text = Property(SchedulePropertyEnum::SlimeCount);
    int count = 1;
    const char* end = text.data() + text.size();
    // The number must fill the whole text: "3" gives 3, "3x" stops early and gives 1. Empty or
    // overflowing text passes this test but leaves count at its initial 1.
    const bool isNumber = std::from_chars(text.data(), end, count).ptr == end;
    return isNumber ? std::max(count, 1) : 1;
}

bool SeasonTimeInfoDto::PropertyEnabled(SchedulePropertyEnum property) const {
    return Property(property) == "1";
}

bool SeasonTimeInfoDto::HasRules() const {
    using enum SchedulePropertyEnum;
    return GetSlimeCount() > 1 || PropertyEnabled(DisableHolyTmpBuff) || PropertyEnabled(DisableHolyPermBuff) ||
           (effects && effects->HasEnabledEffect());
}

TalentSummary::TalentSummary(const MemberFortressDto& fortress) : MemberFortressDto(fortress) {
    // The cast needs each listed field to be a double.
    for (const rec::Field& field : rec::TypeOf<TalentSummary>().fields) {
        double& value = *static_cast<double*>(field.In(this));
        value = Round(value);
    }
}

double TalentSummary::Round(double value) {
    // 0.0625 becomes 62.5, then 62, then 0.062.
    return std::nearbyint(value * 1000) / 1000;
}

std::optional<std::string> ChampionRemoteApi::Channel() {
    const std::string& channel = CurrentUserInfoManager::Instance().Channel;
    return channel.empty() ? std::nullopt : std::optional(channel);
}

std::string ChampionRemoteApi::FileTime() {
    constexpr std::int64_t SinceThen = 11'644'473'600'000, Steps = 10'000;  // until 1970; each ms
    return std::to_string((ServerTimeComponent::GetServerTimeTotalMilliSeconds() + SinceThen) * Steps);
}

}  // namespace kelvrax
