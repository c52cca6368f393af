/*
 * Keeps which profile pictures are unlocked, as one record for each avatar. The public unlock
 * calls all lead to Unlock, which finds the avatars of a slime, skin or wave in the table.
 * UnlockReached goes through the same calls at the start to catch up on what was missed.
 */
#include "data/player/profile/MemberService.h"

#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/catalogue/DataAvatar.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

using Unlocked = Records<&MemberAvatarUnlockedDto::AvatarId>;

const StartStep reached(StartTurn::Repairs, "the avatars", MemberService::UnlockReached);

}  // namespace

std::vector<MemberAvatarDto> MemberService::getMemberAvatarDtos() {
    std::vector<MemberAvatarDto> avatars;
    for (const DRAvatar& avatar : GetData<DataAvatar>().GetAllData())
        avatars.push_back({&avatar, IsAvatarUnlocked(avatar.Id)});
    return avatars;
}

void MemberService::Unlock(const char* type, int entityId) {
    DBComponent::Together([=] {
        // The record itself is the unlock, so there is nothing to fill in. Avatars that have one
        // are passed over, and a repeated call writes nothing.
        for (const DRAvatar* avatar : GetData<DataAvatar>().GeteDRAvatars(type, entityId))
            if (!IsAvatarUnlocked(avatar->Id)) Unlocked::Change(avatar->Id, [](MemberAvatarUnlockedDto&) {});
    });
}

void MemberService::UnlockReached() {
    DBComponent::Together([] {
        // Has to be asked before the slimes add their records: afterwards, a file with an unlocked
        // slime could look as if its waves had been dealt with.
        const bool none = Unlocked::All().empty();
        for (const TowerDataDto* slime : MemberDataManager::GetAllTowerInfo())
            if (slime->Unlock) UnlockTowerAvatar(slime->TowerId);
        if (!none) return;  // waves have unlocked theirs as they were reached
        for (const auto& [id, world] : Records<&GameWorldDto::WorldId>::All()) {
            if (!world.UnLocket) continue;
            for (const DRWorldLevel* wave :
                 GetData<DataWorldLevel>().getWorldLevelByCondition(world.WorldId, world.MaxWave))
                UnlockEnemyAvatar(wave->Id);
        }
    });
}

void MemberService::RefoundTowerAvatar(int slimeId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(slimeId);
    // The slime must be locked before this is called, or its avatars stay.
    if (slime && slime->Unlock) return;
    DBComponent::Together([=] {
        for (const DRAvatar* avatar : GetData<DataAvatar>().GeteDRAvatars("tower", slimeId)) {
            Unlocked::Remove(avatar->Id);
            // A worn picture goes with its unlock, and the player falls back to that of Arp. Skin
            // avatars aren't looked for here.
            if (MemberInfo::Get().Avatar == avatar->Id)
                MemberInfo::Change([](MemberInfoDto& member) { member.Avatar = SlimeIdEnum::Arp; });
        }
    });
}

}  // namespace kelvrax
