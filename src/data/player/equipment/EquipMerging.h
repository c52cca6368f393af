// Merging equipment: one piece takes up others like it and moves up a quality. Up to legendary pieces these must be
// copies; from mythical ones on any of the same part and quality will do.
#pragma once

#include <array>
#include <optional>

#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/MergeManyPopupVO.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct EquipMergeNextDetail {  // what a merge makes of a piece
    std::shared_ptr<MemberEquipDto> Merged;
    MemberEquipDetailDto Before, After;
    std::string Entry;  // that it gains, a term behind "Entry/"; empty: none
};

struct MergeCandidate {
    std::shared_ptr<MemberEquipDto> Piece;
    bool CanMerge = false;  // there are enough like it
};

class EquipMerging {
public:
    static int GetRequiredMaterialCount(const MemberEquipDto& piece);  // how many others it takes up
    static int UpQualityCost(const MemberEquipDto& piece);             // in ether essence
    static int GetMergeKey(const MemberEquipDto& piece);               // pieces with the same one are listed together

    // All that may take part, best first, those that can merge now before the others.
    static std::vector<MergeCandidate> SelectEquips4Merge();
    static bool CanMerge();      // some of them
    static bool CanAutoMerge();  // and without asking which

    static std::shared_ptr<const EquipMergeNextDetail> FindNextEquipmentQualityDto(
        const MemberEquipDto& piece);  // none: it is the best

    // By the ids of pieces in the pack. False: these don't make one.
    static bool CheckCanMerge(const std::string& backEquipId, const std::vector<std::string>& consumed);
    // The merged piece; none: nothing has changed.
    static engine::Task<std::shared_ptr<MemberEquipDto>> MergeEquip(std::string backEquipId,
                                                                    std::vector<std::string> consumed);
    // Merges all copies below the mythical qualities, and what comes out of them again. None: there were too few.
    static std::optional<MergeManyPopupVO> OneClickSynthesis();
};

}  // namespace kelvrax
