// In which phase a round of the guild war is, by the server's clock.
//   if (GuildWarDataManage::Instance().Round().IsInSignUpPeriod()) …
#pragma once

#include "data/player/events/EventRun.h"
#include "net/guild/GuildWarApi.h"

namespace kelvrax {

// How long members can charge the tree of talents, or when they can again.
struct GuildWarTalentChargeTimeData {
    std::string displayTerm;  // empty: there is nothing to tell
    std::int64_t endTime = 0;
    bool IsValid() const { return !displayTerm.empty(); }
};

class GuildWarRound {
public:
    // Names of the run's phases: what members can do now.
    static constexpr std::string_view SignUp = "SignUp", Preparation = "Preparation", Deployed = "Deployed",
                                      Battle = "Battle", Freeze = "Freeze", Settlement = "Settlement";

    GuildWarRound() = default;  // none: no phase is on, and it has ended
    explicit GuildWarRound(GuildWarRoundTimeInfo times) : times_(std::move(times)) {}

    const GuildWarRoundTimeInfo& Times() const { return times_; }
    std::int64_t Id() const { return times_.seasonId * 100 + times_.roundNum; }  // of all seasons
    EventRun Run() const;

    bool IsInSignUpPeriod() const { return IsWithin(times_.roundStart, times_.signUpEnd); }
    bool IsInPreparePeriod() const { return IsWithin(times_.prepareStart, times_.prepareEnd); }
    bool IsInPreparePeriodNotFrozen() const;  // in spite of its name: its end, when nobody can be deployed any more
    bool IsInSignUpOrPreparePeriod() const { return IsInSignUpPeriod() || IsInPreparePeriod(); }
    bool IsInBattlePeriod() const { return IsWithin(times_.battleStart, times_.battleEnd); }
    bool IsInBattlePeriodNotFrozen() const { return IsInBattlePeriod() && !IsInFreezePeriod(); }
    bool IsInFreezePeriod() const { return FreezeEnd(Now()).has_value(); }
    std::pair<bool, std::int64_t> IsInBattlePeriodFrozen(std::int64_t now) const;  // and until when
    bool IsInSettlementPeriod() const { return IsWithin(times_.settlementStart, times_.roundEnd); }
    bool IsEnded() const { return Now() >= times_.roundEnd; }
    std::int64_t PhaseEnd() const;  // of these periods, battles counted as one

    GuildWarTalentChargeTimeData GetGuildWarTalentChargeTimeData() const {
        return GetGuildWarTalentChargeTimeData(Now());
    }
    GuildWarTalentChargeTimeData GetGuildWarTalentChargeTimeData(std::int64_t now) const;

private:
    static std::int64_t Now();  // ms, of whole seconds
    static bool IsWithin(std::int64_t from, std::int64_t to) { return from <= Now() && Now() < to; }
    std::optional<std::int64_t> FreezeEnd(std::int64_t now) const;

    GuildWarRoundTimeInfo times_;
};

}  // namespace kelvrax
