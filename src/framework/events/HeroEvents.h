// Heroes, equipment, artifacts and talents: the home's screens follow them, and the tabs check their red points.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace kelvrax {

struct MemberEquipDto;
struct MemberTalentDto;
struct Tower;
struct TowerDataDto;

// Equipment
struct PlayerEquipOrRemoveArgs {
    int EquipType = 0;  // 1 put on, 2 take off
    int PartId = 0;
    int EquipmentPackageAsset = 0;
    std::shared_ptr<const MemberEquipDto> memberEquipDto;
};
struct PlayerUpgradationEquipArgs {
    std::string BackId;  // of the worn item
    int EquipPartId = 0;
    int EquipLv = 0;
    int Lockin = 0;  // -1: not given
};
struct EquipItemSceneEventArgs {
    std::shared_ptr<const MemberEquipDto> memberEquipDto;
    int SelectType = 0;  // 1 select, 2 deselect
};
struct RefreshEquipMergeEventArgs {
    int UserData = 0;
};  // 1 looked at, 2 draw again, 3 clear the selection as well
struct RefreshPackEventArgs {
    int UserData = 0;  // 0 equipment changed, 1 list replaced, 2 a material's count changed, 3 merged
    std::string BackEquipId;
};
struct MergeSuccessEventArgs {
    std::function<void()> CallBack;
};
struct LevelDownSuccessEventArgs {};
struct EquipRedPointEventArgs {};
struct EquipHomeArtifactTipEventArgs {};
struct ArtifactBindEventArgs {};

// Slimes, talents and tips
struct RefreshHomeSlimeEventArgs {
    std::optional<int> TowerId;
};  // the slime just obtained
struct RefreshHomeSlimeChoiceSkinEventArgs {
    std::shared_ptr<const TowerDataDto> towerDataDto;
    const Tower* towerData = nullptr;  // its table row
};
struct SlimeRedPointEventArgs {};
struct DragonRedPointEventArgs {};
struct TalentChangeEventArgs {};
struct TalentUpdateEventArgs {
    bool isUpdateFightingCapacity = false;
};
struct TalentsExplained {};  // the guide on their page has ended
struct UnlockTalentAddArgs {
    std::vector<MemberTalentDto> MemberTalentDtosArgs;
};
struct ReSetTalentEventArgs {
    std::int64_t allCoins = 0;
};  // refunded
struct ReSetTalentRefreshUIEventArgs {};
struct PlayerFightingCapacityEventArgs {};
struct GamePediaTipEventArgs {};
struct SlimeTownElementTowerArgs {};
struct LibraryTipEventArgs {
    bool needTip = false;
};
struct LibraryMonsterTipEventArgs {
    bool needTip = false;
};

}  // namespace kelvrax
