// What the engine needs to know of each scene, sound, form, item view and battle entity: its asset, its group and how
// the group pools it.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// The other rows name an asset by number in AssetId, so a path is written once here and can change
// without touching them.
struct DRAssetPath {
    int Id = 0;
    std::string AssetPath;
    FIELDS(Id, AssetPath)
};

struct DRScene {
    int Id = 0, AssetId = 0;
    std::string Procedure;
    int WorldId = 0;
    FIELDS(Id, AssetId, Procedure, WorldId)
};

// Draws on three other tables: the asset, the group and the play settings. Several sounds can
// share one DRSoundPlayParam row, and a change there reaches them all.
struct DRSound {
    int Id = 0;
    std::string Name;
    // MinIntervalTime is an int, unlike the float times in DRSoundPlayParam, so it cannot hold a
    // fraction.
    int AssetId = 0, SoundGroupId = 0, SoundPlayParamId = 0, MinIntervalTime = 0;
    FIELDS(Id, Name, AssetId, SoundGroupId, SoundPlayParamId, MinIntervalTime)
};

struct DRSoundGroup {
    int Id = 0;
    std::string Name;
    int SoundAgentCount = 0;
    // Mute is also a member of DRSoundPlayParam, as is Volume: here they belong to the group,
    // there to one set of play settings.
    bool AvoidBeingReplacedBySamePriority = false, Mute = false;
    float Volume = 0;
    FIELDS(Id, Name, SoundAgentCount, AvoidBeingReplacedBySamePriority, Mute, Volume)
};

struct DRSoundPlayParam {
    int Id = 0;
    float Time = 0;
    bool Mute = false, Loop = false;
    int Priority = 0;
    // A row made in code starts with Volume and Pitch at 0, not 1, until they are set.
    float Volume = 0, FadeInSeconds = 0, Pitch = 0, PanStereo = 0, SpatialBlend = 0, MaxDistance = 0, DopplerLevel = 0;
    FIELDS(Id, Time, Mute, Loop, Priority, Volume, FadeInSeconds, Pitch, PanStereo, SpatialBlend, MaxDistance,
           DopplerLevel)
};

// Entity groups and item groups both lead here through PoolParamId, so changing one row can change
// the pooling of several groups.
struct DRPoolParam {
    int Id = 0;
    std::string GroupName;
    float InstanceAutoReleaseInterval = 0;
    int InstanceCapacity = 0;
    float InstanceExpireTime = 0;
    int InstancePriority = 0;
    FIELDS(Id, GroupName, InstanceAutoReleaseInterval, InstanceCapacity, InstanceExpireTime, InstancePriority)
};

// The pool settings are two steps away: EntityGroupId leads to a DREntityGroup, and its
// PoolParamId to a DRPoolParam.
struct DREntity {
    int Id = 0;
    std::string Name;
    int AssetId = 0, EntityGroupId = 0;
    FIELDS(Id, Name, AssetId, EntityGroupId)
};

struct DREntityGroup {
    int Id = 0;
    std::string Name;
    int PoolParamId = 0;
    FIELDS(Id, Name, PoolParamId)
};

// Has the shape of DREntity but groups of its own, so an ItemGroupId and an EntityGroupId with the
// same value have nothing to do with each other.
struct DRItem {
    int Id = 0;
    std::string Name;
    int AssetId = 0, ItemGroupId = 0;
    FIELDS(Id, Name, AssetId, ItemGroupId)
};

struct DRItemGroup {
    int Id = 0;
    std::string Name;
    int PoolParamId = 0;
    FIELDS(Id, Name, PoolParamId)
};

struct DRUIForm {
    int Id = 0;
    std::string Name;
    int UIGroupId = 0, AssetId = 0;
    bool AllowMultiInstance = false, PauseCoveredUIForm = false;
    FIELDS(Id, Name, UIGroupId, AssetId, AllowMultiInstance, PauseCoveredUIForm)
};

// Unlike the entity and item groups, this one has no PoolParamId. It carries a Depth instead.
struct DRUIGroup {
    int Id = 0;
    std::string Name;
    int Depth = 0;
    FIELDS(Id, Name, Depth)
};

}  // namespace kelvrax
