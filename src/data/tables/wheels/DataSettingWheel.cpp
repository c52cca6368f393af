/*
 * Lays the server's wheel settings over the table's own. OnLoad copies the rows as loaded, and
 * LoadRemoteConfig writes each listed column anew from what was sent or, failing that, from the
 * copy. So a value that the server no longer sends falls back to the table's, whatever an earlier
 * call wrote.
 */
#include "data/tables/wheels/DataSettingWheel.h"

namespace kelvrax {
namespace {

void Set(DataTable& table, int id, std::string_view column, const auto& sent, const auto& own) {
    table.Set(id, column, fmt::format("{}", sent ? *sent : own));
}

std::optional<std::int64_t> Seconds(std::optional<std::int64_t> ms) {
    // Whole seconds, with the rest cut off: 1999 ms become 1. An unset time stays unset, so that
    // Set takes the table's own.
    return ms ? std::optional(*ms / 1000) : std::nullopt;
}

// Of several for the same wheel, one that opens it counts.
WheelRemoteDto SentFor(int wheelId, const std::vector<WheelRemoteDto>& wheels) {
    // The highest status wins and the first of equals stays; an unset status ranks below any set
    // one.
    const WheelRemoteDto* best = nullptr;
    for (const WheelRemoteDto& wheel : wheels)
        if (wheel.wheelId == wheelId && (!best || wheel.status > best->status)) best = &wheel;
    return best ? *best : WheelRemoteDto();
}

}  // namespace

void DataSettingWheel::OnLoad() {
    // These must be copies, taken before the first remote write, or the table's own values would
    // be lost.
    ownWheels_ = wheels_.GetAllDataRows();
    ownPrizes_ = prizeRows_.GetAllDataRows();
}

void DataSettingWheel::LoadRemoteConfig(const std::vector<WheelRemoteDto>& wheels,
                                        const std::vector<WheelProbabilityRemoteDto>& prizes) {
    for (const DRSettingWheel& own : ownWheels_) {
        const WheelRemoteDto sent = SentFor(own.Id, wheels);
        Set(wheels_, own.Id, "Status", sent.status, own.Status);
        Set(wheels_, own.Id, "WheelOneClickDiamond", sent.gemOne, own.WheelOneClickDiamond);
        Set(wheels_, own.Id, "WheelTenClickDiamond", sent.gemTen, own.WheelTenClickDiamond);
        Set(wheels_, own.Id, "StartSec", Seconds(sent.startMs), own.StartSec);
        Set(wheels_, own.Id, "EndSec", Seconds(sent.endMs), own.EndSec);
    }
    for (const DRSettingWheelProbability& own : ownPrizes_) {
        // The first entry with this id counts. Without one, an empty entry lets the columns below
        // return to their own values.
        const auto found = std::ranges::find(prizes, own.Id, &WheelProbabilityRemoteDto::id);
        const WheelProbabilityRemoteDto sent = found == prizes.end() ? WheelProbabilityRemoteDto() : *found;
        Set(prizeRows_, own.Id, "Rewards", sent.rewards, own.Rewards);
        Set(prizeRows_, own.Id, "Probability", sent.probability, own.Probability);
        Set(prizeRows_, own.Id, "Sequence", sent.sequence, own.Sequence);
        Set(prizeRows_, own.Id, "RandomRewards", sent.randomRewards, own.RandomRewards);
        Set(prizeRows_, own.Id, "LuckyMulti", sent.luckyMulti, own.LuckyMulti);
    }
}

std::vector<int> DataSettingWheel::FindEventsByActId(int actId) const {
    std::vector<int> events;
    // An event with several rows is listed once, at the place of its first match.
    for (const DRSettingWheelEvent& row : eventRows_)
        if (row.BindActId == actId && std::ranges::find(events, row.EventId) == events.end())
            events.push_back(row.EventId);
    return events;
}

}  // namespace kelvrax
