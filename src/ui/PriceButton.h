// A button that names its price. It is grey and the number red as long as the player can't pay it.
//   UI_NODE(PriceButton, btnBuy);   <price id="btnBuy" icon="gem"/>
//   btnBuy.Set(EnumMaterial::gem, 300);
#pragma once

#include <cstdint>

#include "engine/ui/Button.h"

namespace kelvrax {

class PriceButton : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    void Set(int material, std::int64_t amount);
    void Need(int material, std::int64_t amount);  // what it says is set elsewhere
    operator engine::Button&() const { return *GetNode().Get<engine::Button>(); }

    void OnUpdate(engine::FrameTime) override;

private:
    int material_ = 0;
    std::int64_t amount_ = 0;
};

}  // namespace kelvrax
