// What the results of duels share: both players, and their points as they change.
//   DuelScore score(*this, GuildWarPointUtil::Format);  score.Show("attacker", player);
//   score.Count("attacker", 12, 15, 3, true, 0.2f);
// The layout calls them attackerHead, attackerName, attackerScore, attackerAddScore; and the same of the defender.
#pragma once

#include <string>

#include "net/DuelRecords.h"
#include "ui/Widgets.h"

namespace kelvrax {

class DuelScore {
public:
    using Format = std::string (*)(double);
    DuelScore(View& view, Format format) : view_(view), format_(format) {}

    void Show(const std::string& side, const FightPlayerInfoDto& player) const;
    void ShowChange(const std::string& side, double change, bool won) const;  // its sign tells who won
    void Count(const std::string& side, double before, double after, double change, bool won, float seconds) const;

    static const FightPlayerInfoDto* Find(const std::vector<FightPlayerInfoDto>& players, PresetMode mode);

private:
    View& view_;
    const Format format_;
};

}  // namespace kelvrax
