#include "data/player/profile/MemberService.h"

#include "data/player/MemberInfo.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/catalogue/DataAvatar.h"

namespace kelvrax {
namespace {

using Unlocked = Records<&MemberAvatarUnlockedDto::AvatarId>;

}  // namespace

std::vector<MemberAvatarDto> MemberService::getMemberAvatarDtos() {
    std::vector<MemberAvatarDto> avatars;
    for (const DRAvatar& avatar : GetData<DataAvatar>().GetAllData())
        avatars.push_back({&avatar, IsAvatarUnlocked(avatar.Id)});
    return avatars;
}

void MemberService::Unlock(const char* type, int entityId) {
    DBComponent::Together([=] {
        for (const DRAvatar* avatar : GetData<DataAvatar>().GeteDRAvatars(type, entityId))
            if (!IsAvatarUnlocked(avatar->Id)) Unlocked::Change(avatar->Id, [](MemberAvatarUnlockedDto&) {});
    });
}

void MemberService::RefoundTowerAvatar(int slimeId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(slimeId);
    if (slime && slime->Unlock) return;
    DBComponent::Together([=] {
        for (const DRAvatar* avatar : GetData<DataAvatar>().GeteDRAvatars("tower", slimeId)) {
            Unlocked::Remove(avatar->Id);
            if (MemberInfo::Get().Avatar == avatar->Id)
                MemberInfo::Change([](MemberInfoDto& member) { member.Avatar = SlimeIdEnum::Arp; });
        }
    });
}

}  // namespace kelvrax
