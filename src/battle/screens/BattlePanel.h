// A panel of a battle's screen. The screen is opened with its battle: OpenUIForm(…, Ref<LevelControl>(level)).
#pragma once

#include "battle/LevelControl.h"
#include "framework/text/NumberUtil.h"
#include "ui/ItemView.h"

namespace kelvrax {

inline constexpr float ValuesEvery = 0.1f;  // seconds: how often what helps or hinders a slime is read anew

// On a hero's bar. While it has a shield that is the shield's number, in a tint of its bar's colour.
inline std::string HealthText(double hp, double shield) {
    return shield > 0 ? "<color=#c4ecff>" + NumberUtil::Short(shield) + "</color>" : NumberUtil::Short(hp);
}

class BattlePanel : public Panel {
protected:
    LevelControl* Level() const {  // none: the battle is over, and the screen about to go
        const auto* level = Owner<View>().GetUserData().Get<Ref<LevelControl>>();
        return level ? level->Get() : nullptr;
    }
    // What the battle tells: Hear<WaveInfoUpdateEventArgs>([this](const auto& now) { … });
    template <class E, class F>
    void Hear(F handler) {
        if (const LevelControl* level = Level()) kelvrax::Hear<E>(*this, *level, std::move(handler));
    }
};

}  // namespace kelvrax
