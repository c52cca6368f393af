/*
 * Checks that avatars follow what the player owns: they are taken away with a refunded slime, and
 * given afterwards for progress made before.
 */
#include "data/player/profile/MemberService.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/GameTables.h"
#include "data/tables/catalogue/DataAvatar.h"

using namespace kelvrax;

TEST_CASE("a refunded slime takes its avatar with it, also off the player") {
    const Player player;
    const int slime = 102;
    const int avatar = GetData<DataAvatar>().GeteDRAvatars("tower", slime).at(0)->Id;
    MemberDataManager::BoughtSlime(slime);
    MemberInfo::Change([&](MemberInfoDto& member) { member.Avatar = avatar; });
    // The slime is still unlocked here, so the call must leave the avatar alone. Only after Unlock
    // is set to false does the same call take it back, so a refund has to lock the slime first.
    MemberService::RefoundTowerAvatar(slime);
    CHECK(MemberService::IsAvatarUnlocked(avatar));

    MemberDataManager::SetTowerInfoById(slime, [](TowerDataDto& refunded) { refunded.Unlock = false; });
    MemberService::RefoundTowerAvatar(slime);
    CHECK_FALSE(MemberService::IsAvatarUnlocked(avatar));
    // The player was wearing the avatar that is now locked, so the worn one falls back to 101.
    CHECK(MemberInfo::Get().Avatar == 101);
}

TEST_CASE("avatars of what was reached before there were any are given later") {
    const Player player;
    MemberDataManager::UnLockWorld(1);
    MemberDataManager::SetMaxMave(1, 10);
    // The world and its waves were recorded first, and this call then looks at the stored progress
    // to unlock the avatars that belong to it.
    MemberService::UnlockReached();
    const auto unlocked = [](const char* type) {
        return std::ranges::count_if(MemberService::getMemberAvatarDtos(), [=](const MemberAvatarDto& avatar) {
            return avatar.Unlocked && avatar.Avatar->Type == type;
        });
    };
    CHECK(unlocked("tower") == 1);
    CHECK(unlocked("enemy") > 0);
}
