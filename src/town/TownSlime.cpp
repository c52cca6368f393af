/*
 * Picks slimes of the player at random and lets each live on its spot in an endless loop. Wander
 * puts the slime at its starting point and starts Live, which rests, draws an action and hands
 * hops to HopTo. The field height_ holds where the slime stands, and each hop is chosen by it.
 */
#include "town/TownSlime.h"

#include "data/player/slimes/Slimes.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/Tween.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

using engine::Random;

constexpr float HopTime = 2, YawnTime = 2;  // seconds
constexpr float LeastRest = 5, MostRest = 10;

}  // namespace

std::vector<int> TownSlime::Choose(std::size_t count) {
    std::vector<int> owned, chosen;
    for (const TowerDataDto* slime : MemberDataManager::GetAllTowerInfo())
        if (slime->Unlock) owned.push_back(slime->TowerId);
    // Each one drawn leaves the list, so none comes twice; with fewer owned than wanted, all of
    // them are returned. Range must leave out its upper bound, or `any` could point past the end.
    while (chosen.size() < count && !owned.empty()) {
        const auto any = owned.begin() + Random::Range(0, static_cast<int>(owned.size()));
        chosen.push_back(*any);
        owned.erase(any);
    }
    return chosen;
}

void TownSlime::Wander(int towerId, float up, float down) {
    GetNode().SetActive(true);
    GetNode().Get<engine::Puppet>()->SetSprite(engine::Sprites::Find(PictureOfSlime(towerId)));
    // Position and height_ are reset together, since HopTo relies on them agreeing.
    GetNode().MakeFrame().anchored = {};
    height_ = 0;
    Run(Live(up, down));
}

Task<> TownSlime::Live(float up, float down) {
    auto& figure = *GetNode().Get<engine::Puppet>();
    for (;;) {
        // Between 5 and 10 seconds: a draw of 0.4 gives 7.
        const float rest = LeastRest + (MostRest - LeastRest) * Random::Value();
        co_await engine::Seconds(rest);
        const float action = Random::Value();
        // Half of the draws hop, a quarter sleep and a quarter yawn. Sleep goes on through the
        // next rest, as nothing here ends it.
        if (action < 0.5f) {
            // Away from the start it always returns there first, so it only ever stands at up, 0
            // or -down.
            const float to = height_ != 0 ? 0 : Random::Value() < 0.5f ? up : -down;
            co_await HopTo(to);
        } else if (action < 0.75f) {
            figure.Play("daiji1sleep", true);
        } else {
            figure.Play("daijifrontdahaqian");
            co_await engine::Seconds(YawnTime);
            figure.Play("daiji1front", true);
        }
    }
}

Task<> TownSlime::HopTo(float height) {
    auto& figure = *GetNode().Get<engine::Puppet>();
    // The direction must be judged before height_ takes the new value.
    figure.Play(height > height_ ? "tiao2back" : "tiao1front", true);
    height_ = height;
    Tweens().Register(engine::Tween::MoveAnchored(GetNode(), {0, height}, HopTime).SetEase(engine::Ease::Linear));
    co_await engine::Seconds(HopTime);
    figure.Play("daiji1front", true);
}

}  // namespace kelvrax
