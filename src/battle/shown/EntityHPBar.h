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
    void Init4Pvp(const std::string& presetMode, std::int64_t displayLevel);  // in arenas it tells the level, too

private:
    engine::Bar& bar_ = GetNode().GetOrAdd<engine::Bar>();
};

}  // namespace kelvrax
