/*
 * Fills a row of the talent book from the talent's terms, and hides the row if there is no talent.
 */
#include "ui/items/GamePediaItem.h"

namespace kelvrax {

REGISTER_ITEM(GamePediaItem);

void GamePediaItem::OnShow() {
    if (!Data().Talent) return Hide();
    const DRTalents& talent = *Data().Talent;
    Markup::Set(imgIcon, "src", "talent." + std::to_string(talent.Id));
    // An empty term stays empty without a lookup, which lets the detail's empty brackets be hidden
    // below.
    const auto text = [](const std::string& term) { return term.empty() ? "" : Texts::Get("Talent/" + term); };
    talentName.SetText(text(talent.TalentName));
    Effect.SetText(text(talent.Effect));
    const std::string detail = text(talent.Detail);
    Detail.SetText("(" + detail + ")");
    Detail.GetNode().SetActive(!detail.empty());
}

}  // namespace kelvrax
