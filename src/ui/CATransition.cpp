/*
 * Covers the whole screen with a tip while something changes behind it. The Show functions fade
 * the one shared cover in and run `covered` when it is opaque; Hide fades it out and runs
 * `uncovered` at the end. A cover stays for a minimum time, so a Hide that comes early is only
 * noted, and OnRealTick carries it out later.
 */
#include "ui/CATransition.h"

#include "engine/app/App.h"
#include "engine/base/Random.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PointerTarget.h"
#include "framework/TweenUtility.h"
#include "ui/Widgets.h"

namespace kelvrax {
namespace {

// LeastShown counts from the start of the fade-in, which takes about 0.27 of its 0.77 seconds;
// about half a second remains with the cover opaque.
constexpr float FadeSeconds = 8.0f / 30, LeastShown = 0.77f;
constexpr int AboveForms = 1'000'000;

constexpr std::string_view General[] = {"Come back every day to claim free rewards.",
                                        "Press and hold to upgrade faster in Talents.",
                                        "Slime with powerful skills can help you to defeat enemies easier.",
                                        "Three identical equipment can be merged into higher quality equipment.",
                                        "Upgrade slime and equipment will greatly improve your abilities."};
constexpr std::string_view SlimeTown[] = {
    "Tower of the Wise is the heart of Slime Village. Upgrade it first!",
    "Tower of Elements can evolve the abilities of different elemental slimes!",
    "If you fail, craft a powerful buff from Fountain of Wishes and try again!",
    "If materials are insufficient, exchange them at the Crystal Shop!",
    "The more ads you watch, the better items you can exchange at the Slime's Canteen!"};
constexpr std::string_view Island[] = {"The dice are almost ready, get your luck ready!"};
constexpr std::string_view Golf[] = {"The golf are almost ready, get your luck ready!"};
constexpr std::string_view Bingo[] = {"Out of hammers? Try completing tasks to earn more!"};
constexpr std::string_view DragonNest[] = {"Out of Magic Orbs? Try completing tasks to earn more!"};
constexpr std::string_view SlimeExpedition[] = {"Dispatch your slimes on expeditions to claim bountiful rewards!"};

}  // namespace

void CATransition::Show(Action covered) {
    Show(General, false, std::move(covered));
}
void CATransition::ShowSlimeTown(Action covered) {
    Show(SlimeTown, true, std::move(covered));
}
void CATransition::ShowIsLand(Action covered) {
    Show(Island, false, std::move(covered));
}
void CATransition::ShowGolf(Action covered) {
    Show(Golf, false, std::move(covered));
}
void CATransition::ShowBingo(Action covered) {
    Show(Bingo, false, std::move(covered));
}
void CATransition::ShowDragonNest(Action covered) {
    Show(DragonNest, false, std::move(covered));
}
void CATransition::ShowSlimeExpedition(Action covered) {
    Show(SlimeExpedition, false, std::move(covered));
}
void CATransition::Hide(Action uncovered) {
    Get().HideDes(std::move(uncovered));
}

CATransition& CATransition::Get() {
    // One cover for all callers. The Ref turns empty when the node is destroyed, and the next call
    // then makes a new one.
    static Ref<CATransition> cover;
    if (!cover) {
        Node& node = engine::Canvas::Of(engine::App::Tree()).Add(Markup::Game().Make("CATransition"));
        node.Add<engine::PointerEvents>();  // touches end here
        node.SetOrder(AboveForms);
        cover = node.Add<CATransition>();
        // Has to come after `cover` is set, because ForceHide calls Get itself and would otherwise
        // make covers without end.
        ForceHide();
    }
    return *cover;
}

void CATransition::Show(std::span<const std::string_view> tips, bool green, Action covered) {
    TweenUtility::StopAll();
    CATransition& cover = Get();
    Markup::Find(cover.GetNode(), "greenBg")->SetActive(green);
    Markup::Find(cover.GetNode(), "normalBg")->SetActive(!green);
    // A new cover starts only if none is up or the present one is already due to leave. Otherwise
    // the old tip stays.
    if (!cover.isShown_ || cover.needHide_)
        cover.Cover(tips[static_cast<std::size_t>(engine::Random::Range(0, static_cast<int>(tips.size())))],
                    std::move(covered));
}

void CATransition::Cover(std::string_view tip, Action covered) {
    // The exchange empties the member before the call, so the action runs once even if it shows or
    // hides the cover itself.
    if (const Action uncovered = std::exchange(uncovered_, {})) uncovered();  // its cover was just fading out
    isShown_ = true;
    needHide_ = false;
    shownFor_ = 0;
    GetNode().SetActive(true);
    Markup::Find(GetNode(), "Text")->Get<Label>()->SetTerm("Game/" + std::string(tip));
    FadeTo(1, std::move(covered));
}

// Takes the cover away at once, without a fade, and discards a waiting `uncovered` without running
// it.
void CATransition::ForceHide() {
    CATransition& cover = Get();
    if (cover.fade_) cover.fade_->Kill();
    cover.uncovered_ = {};
    cover.isShown_ = false;
    cover.GetNode().SetAlpha(0);
    cover.GetNode().SetActive(false);
}

void CATransition::HideDes(Action uncovered) {
    if (!GetNode().Active()) return;
    if (uncovered) uncovered_ = std::move(uncovered);
    if (!isShown_ || std::exchange(needHide_, true)) return;
    if (shownFor_ >= LeastShown) Uncover();
}

void CATransition::OnRealTick(float dt) {
    if (!isShown_) return;
    shownFor_ += dt;
    if (needHide_ && shownFor_ >= LeastShown) Uncover();
}

void CATransition::Uncover() {
    // Set before the fade, so that OnRealTick doesn't start it again and a new Show can take over.
    isShown_ = false;
    FadeTo(0, [this] {
        // Switched off before the action runs, so that a Show from within the action isn't undone
        // here.
        GetNode().SetActive(false);
        if (const Action uncovered = std::exchange(uncovered_, {})) uncovered();
    });
}

void CATransition::FadeTo(float alpha, Action done) {
    // Only one fade may work on the alpha, or one in and one out would pull against each other.
    if (fade_) fade_->Kill();
    fade_ = engine::Tween::Fade(GetNode(), alpha, FadeSeconds).SetRealTime().SetTarget(*this).OnDone(std::move(done));
}

}  // namespace kelvrax
