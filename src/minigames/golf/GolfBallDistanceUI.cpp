#include "minigames/golf/GolfBallDistanceUI.h"

#include <algorithm>

#include "minigames/golf/GolfFlight.h"
#include "minigames/hall/MiniGame.h"

namespace kelvrax {

void GolfBallDistanceUI::InitUI() {
    const int best = MiniGame::Golf::Get().maxDistance;
    historyUI.SetActive(best > 0);
    historyDistanceText.SetText(std::to_string(best));
    slider.SetValue(0);
    lastBallPosX_ = -1;
    SetCurDistance(0);
    ChangeHoleDistance(1);
}

void GolfBallDistanceUI::ChangeHoleDistance(int hole) {
    hole_ = hole;
    holeDistanceText.SetText(std::to_string(GolfCourse::YardsOfHole(hole)));
}

void GolfBallDistanceUI::SetCurDistance(int yards) {
    curDistanceText.SetText(fmt::format("{}{}", yards, Texts::Get(" yd")));
}

// A hole counts as passed when the ball is well behind it, and as ahead again when it has rolled back beyond the one
// before.
void GolfBallDistanceUI::RefreshUI(float ballPosX, const std::vector<float>& holes) {
    constexpr float Behind = 5;
    if (holes.empty()) return;
    const auto at = [&holes](int hole) { return holes[static_cast<std::size_t>(hole) - 1]; };
    const bool forward = ballPosX > std::exchange(lastBallPosX_, ballPosX);
    if (forward && hole_ < std::ssize(holes) && ballPosX > at(hole_) + Behind)
        ChangeHoleDistance(hole_ + 1);
    else if (!forward && hole_ > 1 && ballPosX < at(hole_ - 1))
        ChangeHoleDistance(hole_ - 1);
    slider.SetValue(std::clamp(ballPosX / at(hole_), 0.0f, 1.0f));
}

}  // namespace kelvrax
