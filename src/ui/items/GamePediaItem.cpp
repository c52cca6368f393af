#include "ui/items/GamePediaItem.h"

namespace kelvrax {

REGISTER_ITEM(GamePediaItem);

void GamePediaItem::OnShow() {
    if (!Data().Talent) return Hide();
    const DRTalents& talent = *Data().Talent;
    Markup::Set(imgIcon, "src", "talent." + std::to_string(talent.Id));
    const std::pair<Label*, const std::string*> lines[] = {
        {&talentName, &talent.TalentName}, {&Effect, &talent.Effect}, {&Detail, &talent.Detail}};
    for (const auto& [label, term] : lines) {
        if (term->empty())
            label->SetText("");
        else
            label->SetTerm("Talent/" + *term);
    }
}

}  // namespace kelvrax
