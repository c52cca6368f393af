// The slimes' skills, rarities and stars.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// IsActive() matches "Active" exactly, case included, so an empty or differently written SkillType
// counts as not active. SkillId and Id are separate columns.
struct DRSettingSkill {
    int Id = 0, SkillIconId = 0;
    std::string SkillName, SkillDesc, UnlockSkillDesc, SkillType;
    int SkillId = 0;
    float SkillCoolingTime = 0, SkillDuration = 0;
    std::string SkillValueId;
    float SkillAttackRange = 0;
    int SkillUnlockLevel = 0, SkillUnlockStarLevel = 0;
    std::string SkillFrom;
    FIELDS(Id, SkillIconId, SkillName, SkillDesc, UnlockSkillDesc, SkillType, SkillId, SkillCoolingTime, SkillDuration,
           SkillValueId, SkillAttackRange, SkillUnlockLevel, SkillUnlockStarLevel, SkillFrom)

    bool IsActive() const { return SkillType == "Active"; }
    // The row holds the two unlock levels but not the state of a slime, so the caller passes that
    // in.
    bool IsSkillUnlocked(int slimeLevel, int starLevel, bool isSlimeUnlocked) const;  // heroes/DataTowerSkills.cpp
};

struct DRSettingSkillDisable {
    int Id = 0;
    std::string GameMode, Slime, Artifact, ShowIcon;
    FIELDS(Id, GameMode, Slime, Artifact, ShowIcon)
};

// Variable is text, so a number in it must be converted before use.
struct DRSettingSlimeAdditionalAttribute {
    int Id = 0;
    std::string Describe;
    int SlimeTalentIconId = 0;
    std::string Variable;
    FIELDS(Id, Describe, SlimeTalentIconId, Variable)
};

// RarityLevel is text, so rarities can be matched by equality, but comparing them with < would
// sort them by letters and not by rank.
struct DRSettingSlimeRarityBonus {
    int Id = 0;
    std::string RarityLevel;
    double InitBonus = 0, LevelBonus = 0;
    FIELDS(Id, RarityLevel, InitBonus, LevelBonus)
};

// Five Bonus columns and six Entry columns, told apart by words instead of numbers. NUMBERED can't
// index them, so the caller maps a rarity or quality to its column, and a new one needs a new
// branch there.
struct DRSettingSlimeStarUpConfig {
    int Id = 0, SlimeCost = 0;
    std::string RewardType;
    int SocketId = 0;
    double BonusB = 0, BonusA = 0, BonusS = 0, BonusSS = 0, BonusSSS = 0, EntryCommon = 0, EntryGood = 0, EntryRare = 0,
           EntryEpic = 0, EntryLegend = 0, EntryMyth = 0;
    FIELDS(Id, SlimeCost, RewardType, SocketId, BonusB, BonusA, BonusS, BonusSS, BonusSSS, EntryCommon, EntryGood,
           EntryRare, EntryEpic, EntryLegend, EntryMyth)
};

// Min, Max and Digits are held just as they are; the row neither orders the two bounds nor rounds
// anything to Digits.
struct DRSettingSlimeStarUpEntry {
    int Id = 0;
    std::string Quality;
    int TalentId = 0;
    std::string AddType;
    double Min = 0, Max = 0;
    int Digits = 0;
    std::string Describe, Comments;
    FIELDS(Id, Quality, TalentId, AddType, Min, Max, Digits, Describe, Comments)
};

}  // namespace kelvrax
