// A team as it is stored and sent for a battle against another player: its slimes, and what strengthens them. The
// server's records carry each part as a text of JSON (PresetAAllDataDto). battle/duel/Preset.h makes it from a player,
// and fights with it.
#pragma once

#include "engine/record/Json.h"

namespace kelvrax {

NAMED_ENUM(PresetMode, Attack, Defense)

struct PresetArtifactDataDto {
    std::int32_t artifactId = 0, level = 0, starLevel = 0;
    FIELDS(artifactId, level, starLevel)
};
struct PresetAdditionalDataDto {  // raises a talent
    std::int32_t talentId = 0;
    std::string talentAddType;  // "AddValue", "AddScale"
    float value = 0;
    FIELDS(talentId, talentAddType, value)
};
struct PresetAElementDataDto {
    std::int32_t presetId = 0;
    std::optional<std::vector<std::int32_t>> elementalIds;
    FIELDS(presetId, elementalIds)
};
struct PresetTowerDataDto {
    std::int32_t socketId = 0;  // its place, from 0
    std::int32_t towerId = 0, level = 0, skinId = 0, starLevel = 0;
    std::int32_t towerState = 0;  // the form that it has
    std::optional<PresetArtifactDataDto> artifactData;
    std::optional<std::vector<PresetAdditionalDataDto>> slimeStarEntryDatas;
    std::optional<PresetAElementDataDto> elementData;
    FIELDS(socketId, towerId, level, skinId, starLevel, towerState, artifactData, slimeStarEntryDatas, elementData)
};
struct PresetTalentDataDto {
    std::int32_t talentId = 0, level = 0;
    FIELDS(talentId, level)
};
struct PresetRelicDataDto {
    std::int32_t relicId = 0, star = 0;
    FIELDS(relicId, star)
};
struct PresetEquipDataDto {
    std::int32_t equipId = 0, partId = 0, level = 0, equipmentQualityId = 0;
    FIELDS(equipId, partId, level, equipmentQualityId)
};
struct PresetEquipWrapperDto {
    std::int32_t presetId = 0;
    std::optional<std::vector<PresetEquipDataDto>> equipDatas;
    FIELDS(presetId, equipDatas)
};
struct PresetInscriptionDataDto {
    std::int32_t inscriptionId = 0, equipPartId = 0, equipSocketId = 0;
    FIELDS(inscriptionId, equipPartId, equipSocketId)
};
struct PresetInscriptionWrapperDto {
    std::int32_t presetId = 0;
    std::optional<std::vector<PresetInscriptionDataDto>> inscriptionDatas;
    FIELDS(presetId, inscriptionDatas)
};

struct PresetAAllDataDto {
    std::optional<std::string> presetTalentDefender;            // PresetTalentDataDto each
    std::optional<std::string> presetEquipDefender;             // PresetEquipWrapperDto
    std::optional<std::string> presetRuneDefender;              // PresetInscriptionWrapperDto
    std::optional<std::string> presetSlimeDefender;             // PresetTowerDataDto each
    std::optional<std::string> presetBuffDefender;              // PresetAdditionalDataDto each
    std::optional<std::string> presetSkillReleaseModeDefender;  // "Manual", "Range", "Counter"; no JSON
    std::optional<float> presetBonusValueDefender;
    std::optional<std::string> presetRelicDefender;  // PresetRelicDataDto each
    std::optional<std::int32_t> presetSlimeCount;
    std::optional<std::int64_t> presetCombatPower;
    FIELDS(presetTalentDefender, presetEquipDefender, presetRuneDefender, presetSlimeDefender, presetBuffDefender,
           presetSkillReleaseModeDefender, presetBonusValueDefender, presetRelicDefender, presetSlimeCount,
           presetCombatPower)
};

struct PresetDataDto {
    PresetMode presetMode{};
    std::vector<PresetTowerDataDto> presetSlimeDefender;
    float presetBonusValueDefender = 0;  // the share by which all owned slimes raise attack and health
    std::vector<PresetTalentDataDto> presetTalentDefender;
    PresetEquipWrapperDto presetEquipDefender;
    PresetInscriptionWrapperDto presetRuneDefender;
    std::vector<PresetAdditionalDataDto> presetBuffDefender;
    std::vector<PresetRelicDataDto> presetRelicDefender;
    std::string presetSkillReleaseModeDefender;  // as above
    std::int64_t presetCombatPower = 0;

    PresetAAllDataDto ToPresetAllDataDto() const;
    // What is missing or damaged is an empty part.
    static PresetDataDto From(const PresetAAllDataDto& sent, PresetMode mode);
};

}  // namespace kelvrax
