/*
 * Picks the tip for a payment that fell short. Some materials have a text of their own; for the
 * others it is put together from the name and the sources in the material's row. Gold goes that
 * way too while the shop is locked.
 */
#include "ui/dialogs/TellMissing.h"

#include "data/EnumMaterial.h"
#include "data/player/materials/Wallet.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/text/Texts.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

void TellMissing(int material) {
    if (material == EnumMaterial::gold && MemberDataManager::IsUnlocked("Shop"))  // which sells it
        return ShowTip("Not Enough Gold. You can use Gems to exchange.");
    if (material == EnumMaterial::gem) return ShowTip("Not Enough Gems");
    if (material == EnumMaterial::GuildCoin) return ShowTip("Insufficient guild coins.");
    const MaterialsData* row = GetData<DataMaterials>().GetMaterial(material);
    if (!row) return ShowTip("Not Enough Materials");
    std::string places;
    // Two sources are joined as "A · B"; with none, places stays empty and tip.few is taken
    // instead of tip.missing.
    for (const std::string& source : row->Sources())
        places += (places.empty() ? "" : " · ") + engine::Texts::Get("Common/" + source);
    const std::string values[] = {engine::Texts::Get("Home/" + row->Name), places};
    const std::string text =
        engine::Texts::Fill(engine::Texts::Get(places.empty() ? "tip.few" : "tip.missing"), values);
    ShowTipText(text);
}

void TellUnpaid(const Payment& payment, std::string noAnswer) {
    payment.Missing() ? TellMissing(payment.Missing()) : ShowNoAnswer(std::move(noAnswer));
}

}  // namespace kelvrax
