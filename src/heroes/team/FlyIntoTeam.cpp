/*
 * Plays a slime's way from the list to its place as a chain of short tweens, each awaited before
 * the next. Four steps of 4/30 and one dip of 1/30 make 17/30, a little over half a second.
 */
#include "heroes/team/FlyIntoTeam.h"

namespace kelvrax {

Task<> FlyIntoTeam(engine::ViewBase& view, SlimeFlight parts, TowerDataDto slime, engine::Vec3 from, engine::Vec3 to) {
    constexpr float step = 4.0f / 30, dip = 1.0f / 30;
    // Registered with the view, which thereby knows the tweens that run on its nodes.
    const auto move = [&view](engine::Tween& tween) { view.Tweens().Register(tween); };
    const std::vector<TowerDataDto> shown{std::move(slime)};
    parts.card.Show(shown);
    parts.flying.SetActive(true);
    parts.flying.SetScale(1);
    parts.flying.SetWorldPosition(from);
    parts.flash.SetActive(false);
    move(engine::Tween::Fade(parts.cards, 0, step));
    co_await engine::Seconds(step);
    parts.cards.SetActive(false);
    move(engine::Tween::Scale(parts.flying, 1.2f, step));
    co_await engine::Seconds(step);
    move(engine::Tween::Move(parts.flying, to, step));
    co_await engine::Seconds(step);
    parts.flash.SetWorldPosition(to);
    parts.flash.SetAlpha(1);
    parts.flash.SetActive(true);
    // Pressed a little below full size on landing, then back to it while the flash fades.
    move(engine::Tween::Scale(parts.flying, 0.9f, dip));
    co_await engine::Seconds(dip);
    move(engine::Tween::Scale(parts.flying, 1, step));
    move(engine::Tween::Fade(parts.flash, 0, step));
    co_await engine::Seconds(step);
    parts.flash.SetActive(false);
    parts.flying.SetActive(false);
}

}  // namespace kelvrax
