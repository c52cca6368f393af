// Who of the guild has charged most in this round: the first three and the player's own place. A tap shows all.
//   UI_NODE(GuildWarChargeRank, homeRank);   Run(homeRank.Load());
#pragma once

#include "ui/Widgets.h"

namespace kelvrax {

class GuildWarChargeRank final : public Panel {
public:
    Task<> Load();

private:
    static constexpr int Shown = 3;
    UI_NODE(Button, rankBtn);
    UI_NODE(Label, rankSelfText);

    void OnInit() override;
    Task<> ShowAll();
};

}  // namespace kelvrax
