// Materials, avatars and their frames, countries, daily rewards, and settings by name.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "data/tables/rows/Numbered.h"
#include "engine/record/Record.h"

namespace kelvrax {

struct DRAvatar {
    int Id = 0;
    std::string Name;
    int AvatarItem = 0;
    std::string Type, EntityId, ObjectName;
    int Sequence = 0;
    FIELDS(Id, Name, AvatarItem, Type, EntityId, ObjectName, Sequence)
};

struct DRAvatarFrame {
    int Id = 0;
    std::string Name;
    int MaterialId = 0, ItemId = 0, Type = 0;
    double ExpirationTime = 0;
    int Sequence = 0;
    FIELDS(Id, Name, MaterialId, ItemId, Type, ExpirationTime, Sequence)
};

struct DRMaterials {
    int Id = 0;
    std::string Name, Type;
    bool Overlay = false;
    std::string FallAssetId, PackAssetId, Child;
    int EnemyFallAssetId = 0, IconAssetId = 0, RewardItemAssestId = 0, TaskItemAssesId = 0, SpineItemAssestId = 0,
        SequenceNumber = 0;
    std::string Describe;
    int WheelAssetId = 0, NoBgIconAssertId = 0;
    std::string Source;
    bool FromRemote = false;
    int NoBgIconAssetIdV2 = 0;
    FIELDS(Id, Name, Type, Overlay, FallAssetId, PackAssetId, Child, EnemyFallAssetId, IconAssetId, RewardItemAssestId,
           TaskItemAssesId, SpineItemAssestId, SequenceNumber, Describe, WheelAssetId, NoBgIconAssertId, Source,
           FromRemote, NoBgIconAssetIdV2)
    NUMBERED(NoBgIconAssetIdV, NoBgIconAssetIdV2)

    // What the cells say; DataMaterials.cpp reads them.
    std::vector<std::string> Sources() const;  // where it can be got
    bool ContainsSlime() const { return Child.find("Slime") != Child.npos; }
    bool ContainsSlimeSkin() const { return Child.find("TowerSkin") != Child.npos; }
    int GetSlimeId() const;  // of the one slime in it; throws when there is another number of them
};

struct DRCountry {
    int Id = 0;
    std::string CountryCode, Name;
    FIELDS(Id, CountryCode, Name)
};

struct DRDaily {
    int Id = 0;
    std::string Rewards, AdRewards;
    FIELDS(Id, Rewards, AdRewards)
};

struct DRGameConfig {
    int Id = 0;
    std::string ConfigKey, ConfigValue;
    FIELDS(Id, ConfigKey, ConfigValue)
};

struct DRSettingCommon {
    int Id = 0;
    std::string Key, Value;
    FIELDS(Id, Key, Value)
};

struct DRRestrictedModule {
    int Id = 0;
    std::string ModuleName;
    FIELDS(Id, ModuleName)
};

struct DRTaskEnums {
    int Id = 0;
    std::string TaskEnum, TaskEnumName, TaskEnumDesr;
    FIELDS(Id, TaskEnum, TaskEnumName, TaskEnumDesr)
};

}  // namespace kelvrax
