// What players do with their runes: merge and refine them, and set them into the sockets of what they wear.
#pragma once

#include "data/player/Value.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "engine/motion/Task.h"

namespace kelvrax {

inline const Value<bool> RunesUnlocked{"rune.unlock"};

class InscriptionController {
public:
    static bool Enabled();  // the blacksmith has opened once
    static void Enable();

    static std::vector<MemberInscriptionDto> FindAll();  // that aren't worn, the best first
    static std::vector<MemberInscriptionDto> FindAllIncludeEquip();

    // Enough loose runes of one part and quality become a better one each. What they become isn't merged again.
    struct Merged {
        std::vector<MemberInscriptionDto> made, used;
    };
    static std::vector<MemberInscriptionDto> Calc4MergeAuto();  // those that would be used up
    static bool CanAutoMerge() { return !Calc4MergeAuto().empty(); }
    static Merged MergeAuto();

    // Another rune of the same part and quality, for Mana Potions.
    static std::optional<int> RefineCost(const MemberInscriptionDto& rune);  // none: only the best can be refined
    static engine::Task<std::optional<MemberInscriptionDto>> RefineInscription(int id);  // none: nothing has changed

    // False: another socket of the part holds a rune that raises the same.
    static bool EmbedToEquip(const MemberInscriptionDto& rune, int socket);
    static void RemoveFromEquip(const MemberInscriptionDto& rune);
};

}  // namespace kelvrax
