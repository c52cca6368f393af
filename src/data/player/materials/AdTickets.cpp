#include "data/player/boosts/AdventurePrivilege.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/heroes/SlimeLevelControl.h"

namespace kelvrax {
namespace {

using namespace EnumMaterial;

bool IsWithoutAds() {
    return SlimeLevelControl::IsNewServer() && GetEnumAdventurePrivilege() >= EnumAdventurePrivilege::Medium;
}

}  // namespace

int MaterialDataManager::GetAllAdTicketMaterialCount() {
    return GetMaterialCount(AdTicket) + GetMaterialCount(AdTicketDaily);
}

std::string MaterialDataManager::GetAllAdTicketMaterialCountStr() {
    return IsWithoutAds() ? "<size=50>∞</size>" : std::to_string(GetAllAdTicketMaterialCount());
}

bool MaterialDataManager::HasAdTicketMaterial() {
    return IsWithoutAds() || GetAllAdTicketMaterialCount() > 0;
}

void MaterialDataManager::SubtractOneAdTicketMaterialCount(const AppMetricaDataDto& metrica) {
    SubtractMaterialCount(GetMaterialCount(AdTicketDaily) > 0 ? AdTicketDaily : AdTicket, 1, metrica);
}

}  // namespace kelvrax
