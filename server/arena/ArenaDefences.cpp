/*
 * Stores one defending team for each player, replaced as a whole or changed part by part as the
 * game sends it, and hands it to the code that needs a rival's team or the player's own.
 * Neighbours have nothing stored: their team is made when it is asked for, so callers get both
 * kinds through the same methods.
 */
#include "server/arena/ArenaDefences.h"

#include "server/Serve.h"

namespace kelvrax::server {
namespace {

constexpr const char* DefenceRecord = "arenaDefence";

struct StoredDefence {
    PresetAAllDataDto preset;
    FIELDS(preset)
};

// Without a stored team the change starts from an empty one, and storing it makes Has true even
// when just one part has come.
void ChangeDefence(Caller& caller, const std::function<void(PresetAAllDataDto&)>& change) {
    auto defence = caller.Load<StoredDefence>(DefenceRecord);
    change(defence.preset);
    caller.Store(DefenceRecord, defence);
}

Nothing KeepDefence(Caller& caller, const PvpGameApi::Defence& ask) {
    caller.Store(DefenceRecord, StoredDefence{ask.presetDefender});
    return {};
}
Nothing KeepPower(Caller& caller, const PvpGameApi::DefencePower& ask) {
    ChangeDefence(caller, [&](PresetAAllDataDto& preset) { preset.presetCombatPower = ask.presetCombatPower; });
    return {};
}
template <auto Part>
Nothing KeepPart(Caller& caller, const PvpGameApi::DefencePart& ask) {
    ChangeDefence(caller, [&](PresetAAllDataDto& preset) {
        // emplace makes a new value first, so nothing of the old part stays where the text leaves
        // a field out.
        rec::SetText(rec::TypeOf<typename std::remove_reference_t<decltype(preset.*Part)>::value_type>(),
                     &(preset.*Part).emplace(), ask.dataStr);
        // Without a power in the request the stored one stays.
        if (ask.presetCombatPower) preset.presetCombatPower = ask.presetCombatPower;
    });
    return {};
}
const Serve keepDefence(PvpGameApi::UpdatePresetDefender, KeepDefence),
    keepPower(PvpGameApi::UpdateDefenderPresetCombatPower, KeepPower),
    keepBonus(PvpGameApi::UpdateDefenderBonusValue, KeepPart<&PresetAAllDataDto::presetBonusValueDefender>),
    keepRelics(PvpGameApi::UpdateDefenderRelic, KeepPart<&PresetAAllDataDto::presetRelicDefender>),
    keepBuffs(PvpGameApi::UpdateDefenderBuff, KeepPart<&PresetAAllDataDto::presetBuffDefender>),
    keepEquip(PvpGameApi::UpdateDefenderEquip, KeepPart<&PresetAAllDataDto::presetEquipDefender>),
    keepRunes(PvpGameApi::UpdateDefenderInscription, KeepPart<&PresetAAllDataDto::presetRuneDefender>),
    keepTalents(PvpGameApi::UpdateDefenderTalent, KeepPart<&PresetAAllDataDto::presetTalentDefender>),
    keepTowers(PvpGameApi::UpdateDefenderTower, KeepPart<&PresetAAllDataDto::presetSlimeDefender>);

}  // namespace

bool ArenaDefences::Has(State& state, const PlayerCard& who) {
    return Neighbours::IsMadeUp(who) || state.Has(who.memberId, DefenceRecord);
}

std::optional<PresetAAllDataDto> ArenaDefences::Of(State& state, const ArenaPlaces& arena, const PlayerCard& who) {
    if (!Has(state, who)) return {};
    if (!Neighbours::IsMadeUp(who)) return state.Load<StoredDefence>(who.memberId, DefenceRecord).preset;
    // The number of slimes follows the rank of the player who asks, not that of the neighbour.
    return arena.People().Team(who, arena.RankOf(arena.PointsOf(arena.People().Me())).deployableSlimeCount);
}

PresetAAllDataDto ArenaDefences::Own(Caller& caller) {
    return caller.Load<StoredDefence>(DefenceRecord).preset;
}

}  // namespace kelvrax::server
