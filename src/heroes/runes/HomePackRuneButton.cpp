/*
 * Shows the lock until runes are enabled and its opening has been played to the end; OnShow picks
 * the state, PlayRuneUnlock stores it.
 */
#include "heroes/runes/HomePackRuneButton.h"

#include "data/player/equipment/InscriptionController.h"
#include "engine/motion/Sequence.h"

namespace kelvrax {

void HomePackRuneButton::OnShow() {
    const bool open = InscriptionController::Enabled(), seen = seen_.Get();
    lockRune.SetActive(!open || !seen);
    // The animation leaves the lock faded out and its icon at 1.6, so both are reset first.
    lockRune.SetAlpha(1);
    lockIcon.SetScale(1);
    if (open && !seen) PlayRuneUnlock();
}

void HomePackRuneButton::PlayRuneUnlock() {
    using engine::Tween;
    auto& opens = engine::Sequence::New();
    for (const float size : {1.25f, 0.9f, 1.25f, 0.9f, 1.6f}) opens.Append(Tween::Scale(lockIcon, size, 0.12f));
    opens.Append(Tween::Fade(lockRune, 0, 0.2f));
    Tweens().Register(opens.SetRealTime().OnDone([this] {
        lockRune.SetActive(false);
        // Stored at the end, not at the start.
        seen_.Set(true);
    }));
}

}  // namespace kelvrax
