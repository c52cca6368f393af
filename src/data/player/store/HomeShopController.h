// The pieces that the player wishes the epic chest to hold. The game server keeps the list; a saved one stays for two
// hours.
#pragma once

#include <vector>

#include "data/player/equipment/Equips.h"
#include "engine/app/Session.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct WishAsk {
    std::string googleUserId, channel;
    FIELDS(googleUserId, channel)
};
struct SaveWishAsk : WishAsk {
    std::string wishInfo;  // a JSON list of MemberWishEquip
    FIELDS_AFTER(WishAsk, wishInfo)
};
struct WishInfoDto {
    std::string wishInfo;
    float remainingTime = 0;  // ms, until another list can be saved
    FIELDS(wishInfo, remainingTime)
};
inline constexpr Endpoint<WishAsk, WishInfoDto> getMemberWishInfo{"/memberWish/getMemberWishInfo", AsForm, 5};
inline constexpr Endpoint<SaveWishAsk, WishInfoDto> saveMemberWishInfo{"/memberWish/saveMemberWishInfo", AsForm, 5};

class HomeShopController : public engine::Singleton<HomeShopController> {
public:
    static constexpr std::size_t Wishes = 8;

    bool Known() const { return known_; }  // the server has answered once
    const std::vector<MemberWishEquip>& WishInfo() const { return wishes_; }
    bool IsWished(int equipmentQualityId) const;
    bool IsComplete() const { return wishes_.size() == Wishes; }  // else none of them counts
    double RemainingTime() const;                                 // ms, until another list can be saved
    std::string WishRandomSceneStr() const;                       // the same wishes have the same row of draws

    // False: the list that was known stays.
    static engine::Task<bool> GetMemberWishInfo();
    static engine::Task<bool> SaveMemberWishInfo(std::vector<MemberWishEquip> wishes);

private:
    void Set(const WishInfoDto& answer);

    bool known_ = false;
    std::vector<MemberWishEquip> wishes_;
    double savableAt_ = 0;  // s, by the server's clock, which also counts while the device sleeps
};

}  // namespace kelvrax
