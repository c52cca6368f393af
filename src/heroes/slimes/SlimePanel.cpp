#include "heroes/slimes/SlimePanel.h"

#include "data/player/materials/Wallet.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

void ShowSlimePanels(View& page, const TowerDataDto& slime, bool isOnlyShow) {
    for (const char* place : {"skillBar", "pageStar", "pageCore"})
        if (auto* panel = page.Find<List<SlimeOnPanel>>(place))
            panel->Show(std::array{SlimeOnPanel{slime, isOnlyShow}});
}

std::string HeldAndNeeded(int material, std::int64_t needed) {
    const std::string held = NumberUtil::coverNegativeNumber(static_cast<double>(Wallet::Balance(material)));
    const std::string price = "/" + NumberUtil::cover(static_cast<double>(needed));
    return Wallet::Covers(material, needed) ? held + price : "<color=#ff8859>" + held + "</color>" + price;
}

}  // namespace kelvrax
