// A die of the island: it is thrown up, turns, and comes to rest with the face that the server rolled.
#pragma once

#include "ui/ItemView.h"

namespace kelvrax {

class IslandTreasureDiceRoller final : public Panel {
public:
    static constexpr float RollTime = 0.8f;
    void RollDie(int face);

private:
    void OnShow() override;
    void Fly(float part);  // 0 to 1
    void ShowFace(int face);

    int result_ = 6, shown_ = 0;
};

}  // namespace kelvrax
