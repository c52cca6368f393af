/*
 * Hands one slime to whichever of the four panel lists a page has, passing over the places that it
 * lacks.
 */
#include "heroes/slimes/SlimePanel.h"

#include "data/player/materials/Wallet.h"

namespace kelvrax {

void ShowSlimePanels(View& page, const TowerDataDto& slime, bool isOnlyShow) {
    for (const char* place : {"skillBar", "pageStar", "pageCore", "pageSkins"})
        if (auto* panel = page.Find<List<SlimeOnPanel>>(place))
            panel->Show(std::array{SlimeOnPanel{slime, isOnlyShow}});
}

}  // namespace kelvrax
