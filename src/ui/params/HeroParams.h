// What the forms of heroes, equipment, artifacts and relics are opened with.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"

namespace kelvrax {

class ArtifactAltar;
class ArtifactDetailPop;
class ElementalEvolutionTop;
class HomeSlimeLevel;
struct AdditionalAttributeDto;
struct EquipMergeNextDetail;
struct MemberEquipDto;
struct MemberInscriptionDo;
struct ReduceLevelDto;
struct Tower;
struct TowerDataDto;
struct UpgradeRelicSuccessDto;

struct UISlimeLevelParam {
    const Tower* TowerData = nullptr;
    std::shared_ptr<TowerDataDto> towerDataDto;
    engine::Ref<HomeSlimeLevel> homeSlimeLevel;
    bool IsOnlyShow = false;  // no upgrades
};

struct BreakThroughSuccessOpenParam {
    std::string SlimeName;
    int SlimeId = 0;
    int PropItemId = 0;
    int OldLevel = 0, NewLevel = 0;
    int StoneId = 0;  // the material spent
    std::vector<AdditionalAttributeDto> NewAbility;
};

struct EquipDetailOpenParam {
    std::vector<std::shared_ptr<MemberEquipDto>> MemberEquips;
    int setPieceNum = 0;  // pieces of its set that are worn
    std::vector<MemberInscriptionDo> MemberInscriptions;
    int ToSelectQualityId = 0;  // of the piece that is shown first; 0: any

    std::shared_ptr<MemberEquipDto> memberEquipDto() const {
        return MemberEquips.empty() ? nullptr : MemberEquips.front();
    }
    std::shared_ptr<MemberEquipDto> GetToSelect() const;
};

struct EquipLevelDownParam {
    std::shared_ptr<const ReduceLevelDto> reduceLevelDto;
    std::shared_ptr<MemberEquipDto> memberEquipDto;
};

struct MergeSuccessParam {
    std::shared_ptr<const EquipMergeNextDetail> MergeNextDetail;
    std::vector<std::shared_ptr<MemberEquipDto>> MemberEquipDtos;
    int MergeType = 1;
};

struct ArtifactDetailPopOpenParam {
    int ArtifactId = 0;
    engine::Ref<ArtifactAltar> artifactAltar;
};
struct ArtifactBgOpenParam {
    int ArtifactId = 0;
};
struct ArtifactDetailPro {  // of one that the player doesn't have
    int ArtifactId = 0;
    bool IsDetail = false;  // somebody asks what it is: no lock
};
struct ArtifactBreakthroughOpenParam {
    int ArtifactId = 0;
    engine::Ref<ArtifactDetailPop> artifactDetailPop;
};
struct ArtifactStarUpOpenParam {
    int ArtifactId = 0;
    int CurrentStarLevel = 0, CurrentLevel = 0;
    std::function<void()> CloseAction;
};

struct RelicDetailData {
    int RelicId = 0;
    bool IsPreview = false;               // it can't be raised here
    bool ForceUnacquiredPreview = false;  // as if the player didn't have it
};
struct RelicStarUpOpenParam {
    int RelicId = 0;
    std::shared_ptr<const UpgradeRelicSuccessDto> upgradeRelicSuccessDto;
};

struct OpenElementalEvolutionResetParam {
    int MaterialId = 0;
    std::function<void()> ReSetAction;
    engine::Ref<ElementalEvolutionTop> elementalEvolutionTop;
};

}  // namespace kelvrax
