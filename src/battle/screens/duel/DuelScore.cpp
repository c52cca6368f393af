#include "battle/screens/duel/DuelScore.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

std::string Colored(const char* color, const std::string& text) {
    return fmt::format("<color={}>{}</color>", color, text);
}
std::string ChangeText(DuelScore::Format format, double change, bool won) {
    const char* sign = change == 0 ? "" : won ? "+" : "-";
    return Colored(won ? "#61ff79" : "#FFA387", sign + format(std::abs(change)));
}

template <class Text>
void Roll(Label& label, double from, double to, float seconds, Text text) {
    engine::Tween::To([from] { return from; }, [&label, text](double value) { label.SetText(text(value)); }, to,
                      seconds)
        .SetTarget(label)
        .SetEase(engine::Ease::Linear)
        .SetRealTime();
}

}  // namespace

const FightPlayerInfoDto* DuelScore::Find(const std::vector<FightPlayerInfoDto>& players, PresetMode mode) {
    const auto player = std::ranges::find(players, mode, &FightPlayerInfoDto::presetMode);
    return player == players.end() ? nullptr : &*player;
}

void DuelScore::Show(const std::string& side, const FightPlayerInfoDto& player) const {
    ShowHead(view_.Bind<Node>(side + "Head"), player.Head());
    ShowName(view_.Bind<Label>(side + "Name"), player.name, player.NickColor);
    view_.Bind<Label>(side + "Score").SetText(format_(player.curPoint));
}
void DuelScore::ShowChange(const std::string& side, double change, bool won) const {
    view_.Bind<Label>(side + "AddScore").SetText(ChangeText(format_, change, won));
}
void DuelScore::Count(const std::string& side, double before, double after, double change, bool won,
                      float seconds) const {
    Roll(view_.Bind<Label>(side + "Score"), before, std::max(after, 0.0), seconds,
         [format = format_](double now) { return Colored("#FFF7DD", format(now)); });
    Roll(view_.Bind<Label>(side + "AddScore"), 0, change, seconds,
         [format = format_, won](double now) { return ChangeText(format, now, won); });
}

}  // namespace kelvrax
