#include "ui/dialogs/TellMissing.h"

#include "data/EnumMaterial.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

void TellMissing(int material) {
    ShowTip(material == EnumMaterial::gold  ? "Not Enough Gold. You can use Gems to exchange."
            : material == EnumMaterial::gem ? "Not Enough Gems"
                                            : "Not Enough Materials");
}

}  // namespace kelvrax
