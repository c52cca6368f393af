/*
 * Lets a slime live on the home screen: it idles, picks an action, plays it and starts again
 * without end. place_ is -1, 0 or 1 for left, middle or right, and way_ is the direction it faces.
 * OnShow resets both before it starts Live, and Walk and the turn keep them in step with the
 * picture.
 */
#include "ui/items/HomeSlimeItem.h"

#include "data/player/slimes/Slimes.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "framework/events/HeroEvents.h"

namespace kelvrax {
namespace {

constexpr float Step = 170;  // between two places; further out are buttons and icons

// The order counts: Live draws these by number, from a smaller range when the slime is at a side.
enum Action { Yawn, WalkSlowly, Hop, Jump, Idle, TurnRound };

}  // namespace

void HomeSlimeItem::OnShow() {
    place_ = 0;
    way_ = 1;
    imgIcon.SetFlipped(false);
    imgIcon.GetNode().SetPosition({});
    RefreshSkin();
    On<RefreshHomeSlimeChoiceSkinEventArgs>([this](const RefreshHomeSlimeChoiceSkinEventArgs& slime) {
        // The event may come without a slime or for another one; neither changes this picture.
        if (slime.towerDataDto && slime.towerDataDto->TowerId == Data().towerId) RefreshSkin();
    });
    Run(Live());
}

void HomeSlimeItem::RefreshSkin() {
    imgIcon.SetSprite(engine::Sprites::Find(PictureOfSlime(Data().towerId)));
}

// After it has walked to one side, it turns round before anything else.
Task<> HomeSlimeItem::Live() {
    bool walked = false;
    for (;;) {
        co_await Play("daiji", 1.333f);
        // From the middle, a hop to the right gives place_ 1 and x 170. The turn makes way_ -1,
        // the next walk returns to 0, and the one after goes to -170. A walk from a side leads to
        // the middle whichever way the slime faces, so without the turn it would go backwards.
        const bool mustTurn = place_ != 0 && walked;
        const int action = mustTurn ? TurnRound : engine::Random::Range(0, place_ == 0 ? 6 : 5);
        walked = action == WalkSlowly || action == Hop;
        if (walked) {
            co_await Walk(action == Hop);
        } else if (action == TurnRound) {
            co_await Play("fanzhuan", 1);
            way_ = -way_;
            imgIcon.SetFlipped(way_ < 0);
        } else if (action == Yawn) {
            co_await Play("dahaqian", 1.833f);
        } else if (action == Jump) {
            co_await Play("yuanditiao", 2.333f);
        } else {
            co_await Play("daiji", 1.333f);
        }
    }
}

Task<> HomeSlimeItem::Play(const char* animation, float seconds) {
    imgIcon.Play(animation);
    // The wait is the time passed in, not the animation's own end.
    co_await engine::Seconds(seconds);
}

Task<> HomeSlimeItem::Walk(bool hop) {
    // The target is set before the slime moves. With the hesitation, a hop takes 0.7 seconds and a
    // slow walk about 1.17.
    place_ = place_ == 0 ? way_ : 0;
    const float hesitation = hop ? 0.1333333f : 0.4f;
    co_await engine::Seconds(hesitation);
    imgIcon.Play(hop ? "youtiao" : "youhua", true);
    const float seconds = hop ? 0.5666667f : 0.7666667f;
    Tweens().Register(engine::Tween::MoveLocalX(imgIcon.GetNode(), Step * static_cast<float>(place_), seconds));
    co_await engine::Seconds(seconds);
}

}  // namespace kelvrax
