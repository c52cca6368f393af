// Blessings of the town's fountain as players read them: one that was drawn, and the list of all kinds that last for
// good, where those are grey that somebody doesn't have.
//   UI_NODE(List<LastingBlessing>, buffList);   buffList.Show(AllLastingBlessings(owned));
#pragma once

#include "data/player/town/SlimeTownBuffDetail.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct DRSlimeTownBuff;

struct BlessingText {
    explicit BlessingText(const std::string& description);  // "Attack+12%"
    std::string term;                                       // "Talent/Attack"
    std::string amount;                                     // "+12%"
};
std::string QualityOfBlessing(const std::string& code);  // "EPIC", the name of its frame and colour

struct LastingBlessing {
    const DRSlimeTownBuff* buff = nullptr;
    float value = 0;  // 0: it isn't owned
};
std::vector<LastingBlessing> AllLastingBlessings(const std::vector<SlimeTownBuffDetail>& owned);

}  // namespace kelvrax
