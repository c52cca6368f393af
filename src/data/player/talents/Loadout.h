// What a slime fights with: itself, its artifact, the worn pieces with their runes, the relics, the talents, and what
// else raises all of its owner's slimes. It is the player's own, or somebody's preset; rules about gear read nothing
// else, so they never take one player's things for another's.
//   Loadout chosen = Loadout::OfPlayer();      Loadout strongest{.slimeId = 108, .level = 200, .worn = {{11,
//   1151106}}};
#pragma once

#include <map>
#include <vector>

#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/talents/MemberFortressDto.h"
#include "data/tables/equipment/EquipEnums.h"

namespace kelvrax {

struct MemberGearPlanPresets;

struct Loadout {
    struct Rune {
        int id = 0;  // of SettingInscription
        int socket = 0;
    };
    struct Piece {
        int part = 0;       // EquipPartEnum
        int qualityId = 0;  // its row in SettingEquipmentQuality
        int level = 1;
        std::vector<Rune> runes = {};
    };
    struct Relic {
        int id = 0, star = 0;
    };

    int slimeId = 0, level = 1, stars = 0;
    int skinId = 0;                         // 0: the one that it came with
    std::vector<FortressRaise> gifts = {};  // that its stars brought
    ArtifactMemberDetailDto artifact = {};  // ArtifactId 0: none

    std::vector<Piece> worn = {};
    std::vector<Relic> relics = {};
    std::map<int, int> talents = {};  // their levels
    int elementPlan = 0;              // of the player's plans for its element, from 0
    std::vector<int> elements = {};   // and the talents in it, rows of TowerElementsTalents
    int grimoireBattles = 0;          // that the Nature Grimoire has seen
    double slimeBonus = 0;            // the share by which all owned slimes raise attack and health

    std::vector<FortressRaise> townBuffs = {};         // for good
    std::vector<FortressRaise> passingTownBuffs = {};  // that run now
    std::vector<FortressRaise> privileges = {};        // of guild and blessings; in battles

    static Loadout OfPlayer();             // for the chosen slime
    static Loadout OfPlayer(int slimeId);  // one that isn't owned has level 1
    // The player's plans in place of what is worn now. For a piece that is gone stands what is worn there, if anything
    // is; the socket of a rune that is gone stays empty.
    void Wear(const MemberGearPlanPresets& equipment, const MemberGearPlanPresets& runes);

    void FollowPlan(int elementPlan);  // of this player

    // Of the pieces that count for a set, which are those from EPIC on; the best first
    std::vector<EquipmentQualityEnum> QualitiesOf(int setId) const;
    int PiecesOf(int setId) const { return static_cast<int>(QualitiesOf(setId).size()); }
};

}  // namespace kelvrax
