/*
 * Moves the child icons of a node in three steps: Gather puts them on one point, Spread scatters
 * them and FlyTo sends them on. Gather must come first, as it sets `icons_` and `start_` for the
 * others. Spread and FlyTo only schedule tweens and return at once, so the caller has to wait
 * between them.
 */
#include "ui/rewards/Flock.h"

#include "engine/draw/Image.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Layout.h"

namespace kelvrax {

using engine::Node;
using engine::Tween;
using engine::Vec2;

void Flock::Gather(Vec2 pixels, int count, const std::string& sprite, float scale) {
    // Moves left from an earlier flight would otherwise pull the icons off the new point.
    tweens_.StopAll();
    engine::Layout::RebuildNow(GetNode());  // it may place them for the first time
    start_ = pixels;
    icons_.clear();
    for (int i = 0; i < Most(); ++i) {
        Node& icon = GetNode().Child(static_cast<std::size_t>(i));
        icon.SetActive(i < count);
        if (i >= count) continue;
        icon.GetOrAdd<engine::Image>().SetSprite(sprite);
        icon.SetWorldPosition(pixels);
        icon.SetScale(scale);
        icons_.push_back(&icon);
    }
}

void Flock::Spread(std::span<const Vec2> offsets, float seconds, float step) {
    // The shorter of the two lists sets the limit; an icon without an offset stays where it
    // gathered.
    for (std::size_t i = 0; i < icons_.size() && i < offsets.size(); ++i) {
        const auto move = [this, icon = icons_[i], to = start_ + offsets[i] * engine::Screen::PixelsPerUnit(),
                           seconds] { tweens_.Register(Tween::Move(*icon, to, seconds).SetRealTime()); };
        tweens_.DoDelay(step * static_cast<float>(i), move).SetRealTime();
    }
}

void Flock::FlyTo(std::function<Vec2()> pixels, float scale, std::function<void(int)> arrived) {
    for (std::size_t i = 0; i < icons_.size(); ++i) {
        const auto fly = [this, icon = icons_[i], pixels, scale, arrived, i] {
            tweens_.Register(Tween::Scale(*icon, scale, 8 * Frame).SetRealTime());
            // The target is asked for as each icon leaves, so later icons follow a counter that
            // has moved meanwhile.
            tweens_.Register(Tween::Move(*icon, pixels(), 8 * Frame).SetRealTime().OnDone([icon, arrived, i] {
                icon->SetActive(false);
                arrived(static_cast<int>(i));
            }));
        };
        // Icons leave 2 frames apart and fly for 8: the eleventh leaves at frame 20 and arrives at
        // 28.
        tweens_.DoDelay(2 * Frame * static_cast<float>(i), fly).SetRealTime();
    }
}

}  // namespace kelvrax
