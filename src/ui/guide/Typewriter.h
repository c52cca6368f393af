// Lets a text appear letter by letter: TypeOut(Tweens(), desrWords, [this] { ... });
#pragma once

#include <functional>
#include <memory>

#include "engine/motion/TweenGroup.h"
#include "engine/text/Label.h"

namespace kelvrax {

// Tweens a letter count from 0 to LetterCount() in two seconds, whatever the length: 40 letters
// come at 20 a second. Set the text before the call, and keep the label alive while the tween
// runs, as the callbacks hold it by reference.
inline engine::Tween& TypeOut(engine::TweenGroup& tweens, engine::Label& text, std::function<void()> done) {
    constexpr float Seconds = 2;
    text.SetVisibleLetters(0);
    auto letters = std::make_shared<float>(0.0f);
    return tweens.DoTo([letters] { return *letters; },
                       [&text, letters](float count) { text.SetVisibleLetters(static_cast<int>(*letters = count)); },
                       static_cast<float>(text.LetterCount()), Seconds, engine::Ease::Linear,
                       [&text, done = std::move(done)] {
                           // Lifts the limit before done runs, instead of leaving it at the last
                           // count.
                           text.SetVisibleLetters({});
                           done();
                       });
}

}  // namespace kelvrax
