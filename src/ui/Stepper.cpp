/*
 * Each button and Start go through Set, which clamps the value and, only if it changed, updates
 * the label, the grey buttons and the listener.
 */
#include "ui/Stepper.h"

#include <algorithm>

#include "engine/scene/Node.h"
#include "ui/BtnPress.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

void Stepper::OnCreate() {
    label_ = GetNode().GetInChildren<engine::Label>(true);
    buttons_ = GetNode().GetAllInChildren<engine::Button>(true);
    for (std::size_t i = 0; i < buttons_.size(); ++i) {
        const auto step = [this, i] {
            const int before = value_;
            Set(i == 2 ? most_ : value_ + (i == 0 ? -1 : 1));
            if (value_ != before) PlaySound(EnumSound::tf_click);
        };
        buttons_[i]->AddClick(step);
        if (i < 2) buttons_[i]->GetNode().Add<BtnPress>().onPress = step;
    }
}

void Stepper::Start(int value, int least, int most) {
    least_ = least;
    most_ = std::max(least, most);
    // One below the least is a value that the clamp can't give, so Set doesn't return early: with
    // Start(3, 1, 5) it is 0, and label and listener get 3 even if 3 was shown before.
    value_ = least_ - 1;
    Set(value);
}

void Stepper::Set(int value) {
    value = std::clamp(value, least_, most_);
    if (value == value_) return;
    value_ = value;
    label_->SetText(std::to_string(value_));
    for (std::size_t i = 0; i < buttons_.size(); ++i)
        buttons_[i]->GetNode().SetGrey(value_ == (i == 0 ? least_ : most_));
    if (listener_) listener_(value_);
}

}  // namespace kelvrax
