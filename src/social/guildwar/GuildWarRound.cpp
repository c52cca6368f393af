/*
 * Compares the borders of a round, in milliseconds, with the server's time. A period includes its
 * start and excludes its end, so two that adjoin don't overlap. Run turns the same borders into a
 * list of phases, while FreezeEnd looks through the battle days and is the base of both freeze
 * checks.
 */
#include "social/guildwar/GuildWarRound.h"

#include "framework/ServerTimeComponent.h"

namespace kelvrax {

std::int64_t GuildWarRound::Now() {
    return static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds()) * 1000;
}

EventRun GuildWarRound::Run() const {
    // A round made without times has 0 here and gives an empty run.
    if (times_.roundEnd == 0) return {};
    // A phase is written with its end; it starts where the one before it ends.
    EventRun run{std::to_string(Id()),
                 times_.roundStart,
                 {{SignUp, times_.signUpEnd}, {Preparation, times_.prepareFreezeStart}, {Deployed, times_.prepareEnd}}};
    // A battle day adds two phases: fighting until its freeze starts, then the freeze itself.
    for (const auto& [key, day] : times_.battleTimeInfo) {
        run.phases.push_back({Battle, day.freezeStart});
        run.phases.push_back({Freeze, day.freezeEnd});
    }
    run.phases.push_back({Settlement, times_.roundEnd});
    return run;
}

bool GuildWarRound::IsInPreparePeriodNotFrozen() const {
    // The first comparison rules out a round whose freeze doesn't begin after preparation does.
    return times_.prepareStart < times_.prepareFreezeStart && IsWithin(times_.prepareFreezeStart, times_.prepareEnd);
}

std::optional<std::int64_t> GuildWarRound::FreezeEnd(std::int64_t now) const {
    for (const auto& [key, day] : times_.battleTimeInfo)
        if (day.freezeStart <= now && now < day.freezeEnd) return day.freezeEnd;
    return {};
}

std::pair<bool, std::int64_t> GuildWarRound::IsInBattlePeriodFrozen(std::int64_t now) const {
    const bool fights = times_.battleStart <= now && now < times_.battleEnd;
    // A freeze counts only between the battle's start and end; otherwise the pair is false and 0.
    const auto end = fights ? FreezeEnd(now) : std::nullopt;
    return {end.has_value(), end.value_or(0)};
}

std::int64_t GuildWarRound::PhaseEnd() const {
    if (IsInSignUpPeriod()) return times_.signUpEnd;
    if (IsInPreparePeriod()) return times_.prepareEnd;
    // Gaps between the periods also fall through to the end of the round.
    return IsInBattlePeriod() ? times_.battleEnd : times_.roundEnd;
}

GuildWarTalentChargeTimeData GuildWarRound::GetGuildWarTalentChargeTimeData(std::int64_t now) const {
    if (now >= times_.roundEnd) return {};
    // Charging spans sign-up and preparation. Between the end of preparation and the start of
    // battle there is nothing to tell.
    if (times_.roundStart <= now && now < times_.prepareEnd) return {"Guild/Charge Period Ends In:", times_.prepareEnd};
    if (now >= times_.battleStart) return {"Guild/Next Charge Period In:", times_.roundEnd};
    return {};
}

}  // namespace kelvrax
