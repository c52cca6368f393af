/*
 * Keeps one defending team for each player under a single key and tells others whether a member
 * has one and what it is. The handlers write it: one replaces the whole team, while the rest load
 * it, change a part and store it again. Members with ids from Neighbours::FirstId up have nothing
 * stored; their team is made from their card when it is asked for. Reads go through Has first, so
 * that a missing team is told as missing and not as a blank one.
 */
#include "server/guild/WarDefences.h"

#include "server/Serve.h"

namespace kelvrax::server {
namespace {

constexpr const char* Defence = "warDefence";

std::optional<GuildDefenderResp> OwnDefence(Caller& caller, const GuildWarAsk::Own&) {
    return WarDefences::Own(caller);
}
GuildWarApi::Done KeepDefence(Caller& caller, const GuildWarAsk::Defence& ask) {
    // The new team replaces the old one entirely; parts that the ask leaves out aren't carried
    // over.
    caller.Store(Defence, rec::FromJson<PresetAAllDataDto>(ask.presetDefender));
    return true;
}
GuildWarApi::Done KeepPower(Caller& caller, const GuildWarAsk::DefencePower& ask) {
    auto kept = caller.Load<PresetAAllDataDto>(Defence);
    kept.presetCombatPower = ask.presetCombatPower;
    caller.Store(Defence, kept);
    return true;
}
// The field is a template argument, so one body serves equipment, inscriptions and towers, and
// each instance still has the plain signature that the table needs.
template <auto Part>
GuildWarApi::Done KeepPart(Caller& caller, const GuildWarAsk::DefencePart& ask) {
    auto kept = caller.Load<PresetAAllDataDto>(Defence);
    kept.*Part = ask.dataStr;
    // An ask that brings no power leaves the stored one as it was.
    if (ask.presetCombatPower) kept.presetCombatPower = ask.presetCombatPower;
    caller.Store(Defence, kept);
    return true;
}

const Serve warDefences[] = {
    {GuildWarApi::GetGuildDefender, OwnDefence},
    {GuildWarApi::UpdatePresetDefender, KeepDefence},
    {GuildWarApi::UpdateDefenderPresetCombatPower, KeepPower},
    {GuildWarApi::UpdateDefenderEquip, KeepPart<&PresetAAllDataDto::presetEquipDefender>},
    {GuildWarApi::UpdateDefenderInscription, KeepPart<&PresetAAllDataDto::presetRuneDefender>},
    {GuildWarApi::UpdateDefenderTower, KeepPart<&PresetAAllDataDto::presetSlimeDefender>},
};

}  // namespace

// Neighbours count as defended by their id alone. For players it matters only that something is
// stored, not whether the team is complete.
bool WarDefences::Has(State& state, std::int64_t member) {
    return member >= Neighbours::FirstId || state.Has(member, Defence);
}

std::optional<PresetAAllDataDto> WarDefences::Of(const War& war, std::int64_t member) {
    State& state = war.caller.AllState();
    if (!Has(state, member)) return {};
    if (member >= Neighbours::FirstId) return war.guilds.People().Team(war.guilds.CardOf(member), 2);
    return state.Load<PresetAAllDataDto>(member, Defence);
}

// Nothing stored gives no answer at all. Once there is a team, parts never set are told as empty
// text or 0, because the answer's fields aren't optional.
std::optional<GuildDefenderResp> WarDefences::Own(Caller& caller) {
    if (!caller.Has(Defence)) return {};
    const auto kept = caller.Load<PresetAAllDataDto>(Defence);
    return GuildDefenderResp{.presetTalentDefender = kept.presetTalentDefender.value_or(""),
                             .presetEquipDefender = kept.presetEquipDefender.value_or(""),
                             .presetRuneDefender = kept.presetRuneDefender.value_or(""),
                             .presetSlimeDefender = kept.presetSlimeDefender.value_or(""),
                             .presetBuffDefender = kept.presetBuffDefender.value_or(""),
                             .presetSkillReleaseModeDefender = kept.presetSkillReleaseModeDefender.value_or(""),
                             .presetBonusValueDefender = kept.presetBonusValueDefender.value_or(0),
                             .presetCombatPower = kept.presetCombatPower};
}

}  // namespace kelvrax::server
