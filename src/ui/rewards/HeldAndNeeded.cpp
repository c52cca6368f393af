/*
 * Formats a balance against a price; Wallet::Covers decides on the colour from the amounts
 * themselves, not from the formatted texts.
 */
#include "ui/rewards/HeldAndNeeded.h"

#include "data/player/materials/Wallet.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

std::string HeldAndNeeded(int material, std::int64_t needed, const char* tooFew) {
    const std::string held = NumberUtil::coverNegativeNumber(static_cast<double>(Wallet::Balance(material)));
    const std::string price = NumberUtil::Short(static_cast<double>(needed));
    // Only the held part is coloured: for 12 of 30 that is the 12.
    return Wallet::Covers(material, needed) ? fmt::format("{}/{}", held, price)
                                            : fmt::format("<color={}>{}</color>/{}", tooFew, held, price);
}

}  // namespace kelvrax
