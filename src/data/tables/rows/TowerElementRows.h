// The elements' talent trees and what their nodes grant.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

struct DRTowerElementsAdditionalAttribute {
    int Id = 0;
    std::string Name, Describe;
    int AttributeType = 0;
    std::string Variable;
    FIELDS(Id, Name, Describe, AttributeType, Variable)
};

// The ElementName is text, and the level has its own column, TowerElementsLevel, beside Id.
struct DRTowerElementsLevel {
    int Id = 0, TowerElementsLevel = 0;
    std::string MaterialIds, ElementName;
    int MaxTalentLayerNum = 0, SpineItemAssestId = 0;
    FIELDS(Id, TowerElementsLevel, MaterialIds, ElementName, MaxTalentLayerNum, SpineItemAssestId)
};

// Repeats seven columns of DRTower, from ProjectileEntityId to ShootSound, under the same names
// and types. Code that reads them can be a template over both rows, as long as the names stay in
// step. Each effect is a pair, the int and its type, and should be taken from the same row.
struct DRTowerElementsProjectile {
    int Id = 0, TowerId = 0, ProjectileEntityId = 0;
    std::string ProjectileType;
    int ShotEffect = 0;
    std::string ShotEffectType;
    int HitEffect = 0;
    std::string HitEffectType;
    int ShootSound = 0, AttributeType = 0;
    FIELDS(Id, TowerId, ProjectileEntityId, ProjectileType, ShotEffect, ShotEffectType, HitEffect, HitEffectType,
           ShootSound, AttributeType)
};

// AdditionalAllAttributeIds sounds like a list but is a single int, while PreviousLayerIds and
// ConsumeMaterialIds are text. LayerNum and LayerIndex are separate columns, so both are needed to
// place a node.
struct DRTowerElementsTalents {
    int Id = 0, MaterialId = 0;
    std::string PreviousLayerIds;
    int LayerNum = 0, LayerIndex = 0, AdditionalAllAttributeIds = 0, AdditionalType = 0, CanReplace = 0;
    std::string ConsumeMaterialIds;
    int ItemAssesId = 0;
    FIELDS(Id, MaterialId, PreviousLayerIds, LayerNum, LayerIndex, AdditionalAllAttributeIds, AdditionalType,
           CanReplace, ConsumeMaterialIds, ItemAssesId)
};

}  // namespace kelvrax
