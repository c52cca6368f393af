// The talent trees of the elements, which the tower of elements opens: on each layer the player has one talent, and
// each tree has five plans that differ in them. A plan's shards come back when the player leaves it; its coins are paid
// once for each of its layers.
//     const bool grown = co_await ElementalEvolutionController::Activate(50012);
#pragma once

#include "data/player/Records.h"
#include "data/player/materials/Purchase.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/tables/heroes/DataTowerElementsTalents.h"

namespace kelvrax {

struct SlimeTownElementalsDto : StoredRecord {  // a talent that is active now
    static constexpr const char* Stored = "Vantor_SlimeTownElementalsDto";
    std::int32_t materialId = 0, towerElementsTalentsId = 0;
    FIELDS_AFTER(StoredRecord, materialId, towerElementsTalentsId)
};

struct SlimeTownElementalsPresetDto : StoredRecord {  // one of a plan
    static constexpr const char* Stored = "Vantor_SlimeTownElementalsPresetDto";
    std::int32_t materialId = 0, towerElementsTalentsId = 0;
    std::int32_t preSetId = 0;  // from 0
    FIELDS_AFTER(StoredRecord, materialId, towerElementsTalentsId, preSetId)
};

struct SlimeTownElementalsPresetGroupDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_SlimeTownElementalsPresetGroupDto";
    std::int32_t materialId = 0, preSetId = 0;
    std::string preSetName;
    std::int32_t paidLayers = 0;  // whose coins are paid
    FIELDS_AFTER(StoredRecord, materialId, preSetId, preSetName, paidLayers)
};

namespace ElementalEvolutionController {

inline constexpr int Tower = 102;  // the building
inline constexpr int Plans = 5;
inline constexpr int ReplacePrice = 50;  // gems

int GetMaxLayerNumByElementsTownLv(int towerLevel);  // 0: no tower
int OpensAt(int materialId);                         // the tower's level
bool IsOpen(int materialId);

enum class NodeState { Active, Next, Replaces, Locked };  // Replaces: another one of its layer is active
NodeState StateOf(const DRTowerElementsTalents& talent);
const DRTowerElementsTalents* ActiveOn(int materialId, int layer);  // none
int Depth(int materialId);                                          // how many layers have a talent
std::vector<int> ActiveTalents(int materialId);                     // what heroes of this element have
std::vector<Price> PriceOf(const DRTowerElementsTalents& talent);   // shards, and coins where they aren't paid yet
std::vector<RewardsDto> ReturnedByReset(int materialId);

// Each of them changes nothing when it answers false.
engine::Task<bool> Activate(int talentId);
engine::Task<bool> Replace(int talentId);
engine::Task<bool> SwitchPlan(int materialId, int preSetId);
void Reset(int materialId);

bool HasGift();  // of the day, for an advert
std::vector<RewardsDto> TakeGift();

int GetPreSetIdByMaterialId(int materialId);  // the plan in use, from 0
std::string GetDefaultPlanName(int plan);     // from 1
SlimeTownElementalsPresetGroupDto GetPresetGroupByMaterialId(int materialId, int preSetId);
std::vector<SlimeTownElementalsPresetGroupDto> GetPresetGroupListByMaterialId(int materialId);
std::vector<SlimeTownElementalsPresetDto> GetSlimeTownElementalsPreSetDateList(int materialId, int preSetId);
void ChangePlanName(const SlimeTownElementalsPresetGroupDto& plan);
bool CheckAllElementsHave90LayerPreset();

bool CanGrow(int materialId);               // its next talent can be paid
bool GetElementalEvolutionRedPointState();  // one of them can, or the day's gift is there
void FillTo(int layer);                     // for developers: all trees, with the tower

}  // namespace ElementalEvolutionController
}  // namespace kelvrax
