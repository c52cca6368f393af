/*
 * Converts a team between typed records and the form in which most parts are JSON texts. Each part
 * is read on its own, so a damaged one comes out empty while the others are kept. The mode isn't
 * part of the sent form, which is why From takes it from its caller.
 */
#include "net/PresetRecords.h"

#include "net/PresetJsonHelper.h"

namespace kelvrax {
namespace {

// The converter accepts each item as it is. Null items are skipped, but an item that makes the
// reading throw empties the whole list.
template <class T>
std::vector<T> ListOf(const std::optional<std::string>& json) {
    return PresetJsonHelper::DeserializeList<T>(json.value_or(""), [](const T& one) { return std::optional(one); });
}
template <class T>
T PartOf(const std::optional<std::string>& json) {
    return PresetJsonHelper::DeserializeObject<T>(json.value_or(""), [](const T& part) { return std::optional(part); });
}

}  // namespace

// The slime count is derived from the list, so three slimes give 3. Initializers must stay in the
// order in which the struct declares its fields.
PresetAAllDataDto PresetDataDto::ToPresetAllDataDto() const {
    return {.presetTalentDefender = rec::ToJson(presetTalentDefender),
            .presetEquipDefender = rec::ToJson(presetEquipDefender),
            .presetRuneDefender = rec::ToJson(presetRuneDefender),
            .presetSlimeDefender = rec::ToJson(presetSlimeDefender),
            .presetBuffDefender = rec::ToJson(presetBuffDefender),
            .presetSkillReleaseModeDefender = presetSkillReleaseModeDefender,
            .presetBonusValueDefender = presetBonusValueDefender,
            .presetRelicDefender = rec::ToJson(presetRelicDefender),
            .presetSlimeCount = static_cast<std::int32_t>(presetSlimeDefender.size()),
            .presetCombatPower = presetCombatPower};
}

// The sent slime count is not read, as the list has its own size. The skill release mode is copied
// without parsing, just as it was written.
PresetDataDto PresetDataDto::From(const PresetAAllDataDto& sent, PresetMode mode) {
    return {.presetMode = mode,
            .presetSlimeDefender = ListOf<PresetTowerDataDto>(sent.presetSlimeDefender),
            .presetBonusValueDefender = sent.presetBonusValueDefender.value_or(0),
            .presetTalentDefender = ListOf<PresetTalentDataDto>(sent.presetTalentDefender),
            .presetEquipDefender = PartOf<PresetEquipWrapperDto>(sent.presetEquipDefender),
            .presetRuneDefender = PartOf<PresetInscriptionWrapperDto>(sent.presetRuneDefender),
            .presetBuffDefender = ListOf<PresetAdditionalDataDto>(sent.presetBuffDefender),
            .presetRelicDefender = ListOf<PresetRelicDataDto>(sent.presetRelicDefender),
            .presetSkillReleaseModeDefender = sent.presetSkillReleaseModeDefender.value_or(""),
            .presetCombatPower = sent.presetCombatPower.value_or(0)};
}

}  // namespace kelvrax
