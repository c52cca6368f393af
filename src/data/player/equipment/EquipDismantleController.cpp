#include "data/player/equipment/EquipDismantleController.h"

#include <algorithm>

#include "data/EnumMaterial.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

struct Selection {
    std::vector<std::string> pieces = {};  // that can be dismantled
    std::vector<const SettingEquipDismantleDto*> settings = {};

    int Fragments() const {
        int sum = 0;
        for (const auto* setting : settings) sum += setting->FragmentCount;
        return sum;
    }
};

Selection Select(const std::vector<std::string>& backEquipIds) {
    Selection selection;
    for (const auto& [id, piece] : MemberDataManager::Equips::All()) {
        if (std::ranges::find(backEquipIds, piece.BackEquipId) == backEquipIds.end()) continue;
        const auto* row = GetData<DataSettingEquipmentQuality>().FindDtoById(piece.EquipmentQualityId);
        const auto quality = row ? rec::FromName<EquipmentQualityEnum>(row->EquipmentQuality) : std::nullopt;
        const auto* setting = quality ? GetData<DataSettingEquipDismantleLoader>().GetSettingByQuality(
                                            *quality, static_cast<EquipSuperEnum>(row->SuperLevel))
                                      : nullptr;
        if (!setting) continue;
        selection.pieces.push_back(piece.BackEquipId);
        selection.settings.push_back(setting);
    }
    if (selection.pieces.size() != backEquipIds.size())
        engine::Log::Error("{} equipments are selected for dismantling, but only {} are found.", backEquipIds.size(),
                           selection.pieces.size());
    return selection;
}

std::vector<const SettingInscriptionDto*> DrawRunes(const Selection& selection) {
    std::vector<InscriptionGenPoolDto> pools;
    std::vector<InscriptionQualityEnum> fixed;
    auto best = EquipmentQualityEnum::COMMON;
    for (const auto* setting : selection.settings) {
        std::ranges::copy(setting->InsPools, std::back_inserter(pools));
        if (setting->FixReturn) fixed.push_back(*setting->FixReturn);
        best = std::max(best, setting->EquipmentQuality);
    }
    return InscriptionService::GenFromPool(pools, std::move(fixed), best);
}

}  // namespace

EquipDismantleEstimatedResult EquipDismantleController::Estimate4Dismantle(
    const std::vector<std::string>& backEquipIds) {
    const Selection selection = Select(backEquipIds);
    EquipDismantleEstimatedResult estimate{selection.Fragments()};
    auto& qualities = estimate.InsPossibleQualities;
    for (const auto* setting : selection.settings)
        for (const InscriptionGenPoolDto& pool : setting->InsPools)
            for (const auto& [quality, rate] : pool.Rates)
                if (std::ranges::find(qualities, quality) == qualities.end()) qualities.push_back(quality);
    return estimate;
}

EquipDismantleResult EquipDismantleController::Dismantle(const std::vector<std::string>& backEquipIds) {
    const Selection selection = Select(backEquipIds);
    EquipDismantleResult result;
    if (selection.pieces.empty()) return result;
    DBComponent::Transaction([&] {
        MemberDataManager::DeleteMemberOwnEquip(selection.pieces);
        result.FragmentCount = selection.Fragments();
        MaterialDataManager::AddMaterialCount(EnumMaterial::EquipPiece, result.FragmentCount);
        result.Inscriptions = InscriptionDataManager::AddAll(DrawRunes(selection));
    });
    return result;
}

}  // namespace kelvrax
