// The parts that pages about a slime share: its skills, its stars, its cores, its skins. They follow the slime by
// themselves.
//   <row id="skillBar" item="SlimeHomeSkillBar"/>   <row id="pageStar" item="SlimeStarUpView"/>
//   ShowSlimePanels(*this, slime);                  whenever the page shows another slime
#pragma once

#include "data/player/slimes/Slimes.h"
#include "ui/Widgets.h"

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

void ShowSlimePanels(View& page, const TowerDataDto& slime, bool isOnlyShow = false);

}  // namespace kelvrax
