// What a talent does, in the book of talents.
#pragma once

#include "data/player/talents/TalentDtos.h"
#include "ui/ItemView.h"

namespace kelvrax {

class GamePediaItem final : public ItemView<MemberTalentDto> {
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, talentName);
    UI_NODE(Label, Effect);
    UI_NODE(Label, Detail);

    void OnShow() override;
};

}  // namespace kelvrax
