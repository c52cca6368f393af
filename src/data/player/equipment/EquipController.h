// The player's equipment as screens use it: lists, wearing, locks. Levels belong to the part that a piece is worn on,
// and reach as far as the quality of the piece allows.
#pragma once

#include <optional>

#include "data/player/equipment/MemberEquipDto.h"
#include "data/player/rewards/RewardsDto.h"

namespace kelvrax {

using EquipList = std::vector<std::shared_ptr<MemberEquipDto>>;

enum class EquipSortByEnum { None, ByQualityLvPart = 100 };

struct EquipFindParam {  // what to take apart; what isn't set fits all
    std::vector<EquipmentQualityEnum> Qualities = {};
    std::vector<EquipSuperEnum> SuperLevels = {};
    kelvrax::EquipPartEnum EquipPartEnum = kelvrax::EquipPartEnum::None;
    std::optional<int> WearType = {};
    EquipSortByEnum SortBy = EquipSortByEnum::None;
    bool IncludeLocked = true;
    std::optional<EquipmentQualityEnum> BestQuality = {};
};

class EquipController {
public:
    static EquipList FindMemberEquipList();    // in the order in which they came
    static EquipList FindHomePackEquipList();  // that aren't worn
    // At the level of its part, or at another one.
    static MemberEquipDetailDto FindOneEquip(const MemberEquipDto& piece, std::optional<int> level = {});
    static EquipList FindEquips4Dismantle(const EquipFindParam& param);  // never the best kind

    // Screens hear of it.
    static void Equip(const MemberEquipDto& piece);  // in place of what is worn there
    static void ReMoveEquip(int partId);
    static bool UpdateEquipLockin(const std::string& backEquipId, bool locked);  // false: there is no such piece

    // Whether another player's piece can be shown: this version knows it, and it can have that level.
    static bool IsEquipValid4Access(int equipmentQualityId, int level);

    static int GetEquipPartevelByQuality(int partId, int equipmentQualityId);
    static void SaveEquipPartLevel(int partId, int level);
    // Pieces once had levels of their own. Takes them back, and gives what they had cost; nothing when there are none.
    static std::vector<RewardsDto> CheckRetrunEquipMaterialIteration33();
};

}  // namespace kelvrax
