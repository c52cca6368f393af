// Dismantling: pieces become fragments, of which new ones are forged, and runes.
#pragma once

#include <string>
#include <vector>

#include "data/player/equipment/MemberInscriptionDto.h"

namespace kelvrax {

struct EquipDismantleResult {
    int FragmentCount = 0;
    std::vector<MemberInscriptionDto> Inscriptions = {};
};

struct EquipDismantleEstimatedResult {
    int FragmentCount = 0;
    std::vector<InscriptionQualityEnum> InsPossibleQualities = {};  // that can be drawn, each once
};

class EquipDismantleController {
public:
    // By their ids in the pack. Those that the player doesn't have, or that can't be dismantled, give nothing.
    static EquipDismantleEstimatedResult Estimate4Dismantle(const std::vector<std::string>& backEquipIds);
    static EquipDismantleResult Dismantle(const std::vector<std::string>& backEquipIds);
};

}  // namespace kelvrax
