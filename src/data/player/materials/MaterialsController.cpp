/*
 * Uses things from the bag by way of the registered MaterialUse instances. UseMaterial looks for
 * one that takes the material, lets it act and subtracts one piece if it did.
 */
#include "data/player/materials/MaterialsController.h"

#include "data/player/materials/MaterialDataManager.h"
#include "engine/app/Events.h"
#include "framework/events/CountEvents.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

// The first instance that takes the material wins; null if none does.
const MaterialUse* UseOf(int materialId) {
    for (const auto& use : InstanceManager::GetAll<MaterialUse>())
        if (use->Takes(materialId)) return use.get();
    return nullptr;
}

}  // namespace

bool MaterialsController::CanUseMaterial(int materialId) {
    return UseOf(materialId) != nullptr;
}

bool MaterialsController::UseMaterial(int materialId, const AppMetricaDataDto& metricaDataDto) {
    const MaterialUse* use = UseOf(materialId);
    if (!use || MaterialDataManager::GetMaterialCount(materialId) < 1) return false;
    bool used = false;
    DBComponent::Together([&] {
        used = use->Use(materialId, metricaDataDto);
        if (used) MaterialDataManager::SubtractMaterialCount(materialId, 1, metricaDataDto);
    });
    // Fired after the subtraction, so listeners read the count that is left.
    if (used) engine::Fire(BackPackMaterialUseEventArgs{materialId});
    return used;
}

}  // namespace kelvrax
