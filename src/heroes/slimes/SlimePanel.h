// What the parts of a slime's pages are shown with: its stars, its cores, its skills. A page has a place for each:
//   UI_NODE(List<SlimeOnPanel>, pageStar);
//   pageStar.Show("SlimeStarUpView", std::array{SlimeOnPanel{slime, isOnlyShow}});
#pragma once

#include "data/player/materials/Wallet.h"
#include "data/player/slimes/Slimes.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

struct SlimeOnPanel {
    TowerDataDto slime;
    bool isOnlyShow = false;  // it may be another player's, and nothing can be done with it

    TowerDataDto Now() const {
        const TowerDataDto* own = isOnlyShow ? nullptr : MemberDataManager::GetTowerInfoById(slime.TowerId);
        return own ? *own : slime;
    }
    bool CanGrow() const { return !isOnlyShow && Now().Unlock; }
};

// "12/30": what the player has of it, and what is needed; red where it doesn't suffice.
inline std::string HeldAndNeeded(int material, std::int64_t needed) {
    const std::string held = NumberUtil::coverNegativeNumber(static_cast<double>(Wallet::Balance(material)));
    const std::string price = "/" + NumberUtil::cover(static_cast<double>(needed));
    return Wallet::Covers(material, needed) ? held + price : "<color=#ff8859>" + held + "</color>" + price;
}

}  // namespace kelvrax
