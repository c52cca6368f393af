// The bar over a fighter's head: its hit points, and over them a second layer of extra ones. It shows while there is
// something to see.
#pragma once

#include "engine/draw/Bar.h"
#include "engine/scene/Node.h"

namespace kelvrax {

class EntityHPBar : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    void UpdateHealth(float share);
    void UpdateExtraHealth(float share);  // the bar below it is full
    void OnlyUpdateExtraHealth(float share);
    void ResetHealth(bool hasExtraHp);  // full, and hidden until the next blow
    void SetVisible(bool visible);

    void Init4Pvp(std::int64_t displayLevel);  // where players meet it tells the level, too

private:
    void OnCreate() override { GetNode().SetOrder(AboveFighters); }
    void ShowLevel(const std::string& text);

    static constexpr int AboveFighters = 5000;  // also those who stand nearer, but below walls and shots
    engine::Bar& bar_ = GetNode().GetOrAdd<engine::Bar>();
};

}  // namespace kelvrax
