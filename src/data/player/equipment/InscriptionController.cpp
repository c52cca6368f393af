#include "data/player/equipment/InscriptionController.h"

#include "data/player/Value.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/player/town/SlimeTown.h"

namespace kelvrax {
namespace {

const Value<bool> Unlocked{"rune.unlock"};
constexpr int Blacksmith = 106;

}  // namespace

bool InscriptionController::Enabled() {
    if (Unlocked.Get()) return true;
    const SlimeTownInfoDto* blacksmith = MemberDataManager::GetSlimeTownById(Blacksmith);
    if (!blacksmith || blacksmith->TownStatus != SlimeTownStatusEnum::UNLOCK) return false;
    Unlocked.Set(true);
    return true;
}

bool InscriptionController::CanAutoMerge() {
    std::map<std::pair<int, InscriptionQualityEnum>, int> counts;
    for (const auto& [id, stored] : Collection<MemberInscriptionDo>::All()) {
        const auto rune =
            stored.Locked || stored.IsEquipped ? std::nullopt : InscriptionDataManager::ToMemberInscriptionDto(stored);
        if (!rune) continue;
        const int cost = InscriptionService::MergeInsCosts(rune->InscriptionQuality);
        if (cost > 0 && ++counts[{stored.EquipPartId, rune->InscriptionQuality}] >= cost) return true;
    }
    return false;
}

}  // namespace kelvrax
