// The pictures that the player may wear. Slimes, their skins and the enemies of reached waves unlock them.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

struct DRAvatar;

struct MemberAvatarUnlockedDto : StoredRecord {
    static constexpr const char* Stored = "GameMain_Scripts_Member_dto_MemberAvatarUnlockedDto";
    std::int32_t AvatarId = 0, Status = 1;
    FIELDS_AFTER(StoredRecord, AvatarId, Status)
};

struct MemberAvatarDto {
    const DRAvatar* Avatar = nullptr;
    bool Unlocked = false;
};

class MemberService {
public:
    static bool IsAvatarUnlocked(int avatarId) { return Records<&MemberAvatarUnlockedDto::AvatarId>::Has(avatarId); }
    static std::vector<MemberAvatarDto> getMemberAvatarDtos();  // every one that there is

    static void UnlockTowerAvatar(int towerId) { Unlock("tower", towerId); }
    static void UnlockTowerSkinAvatar(int skinId) { Unlock("towerSkin", skinId); }
    static void UnlockEnemyAvatar(int worldLevelId) { Unlock("enemy", worldLevelId); }
    static void UnlockReached();                  // what the player's slimes and waves have unlocked, if it was missed
    static void RefoundTowerAvatar(int slimeId);  // takes back those of a slime that was refunded

private:
    static void Unlock(const char* type, int entityId);
};

}  // namespace kelvrax
