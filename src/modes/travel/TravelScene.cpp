/*
 * Plays an endless loop in which the chosen slimes walk over scrolling ground, meet a foe each,
 * strike and see it vanish in smoke. Walk fills walking_ with pointers into the three fixed places
 * and starts the March routine, which drives figures and tweens by waiting between steps. OnUpdate
 * moves the ground as long as passes_ is set. Rest stops all that but keeps the team, and Camp
 * also empties it, so Walk can begin from there.
 */
#include "modes/travel/TravelScene.h"

#include <algorithm>

#include "data/player/slimes/HakuForm.h"
#include "data/tables/enemies/DataEnemy.h"
#include "engine/draw/Sprite.h"
#include "engine/motion/Tween.h"
#include "framework/RandomUtils.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

using engine::Tween;

constexpr int Chapters = 20;                                            // that have a ground of their own
constexpr float Alone = 2, Comes = 1.3f, Fights = 0.6f, Smokes = 0.7f;  // seconds
constexpr float Size = 0.95f, SmallSize = 0.72f;                        // of figures, and of those in a team
constexpr float Outside = 420, Near = -300;                             // from where the layout has a foe

// Haku goes on as he fought last.
const engine::Sprite* LookOf(int slime) {
    // Without a .ninjutsu picture the usual one is taken, so a slime with no such picture needs no
    // special case.
    const std::string usual = PictureOfSlime(slime), other = usual + ".ninjutsu";
    return engine::Sprites::Find(HakuForm.Get() != 0 && engine::Sprites::Has(other) ? other : usual);
}

// One of the three that every chapter begins with
const engine::Sprite* AnyFoe(int chapter) {
    const EnemyData* foe = GetData<DataEnemy>().GetEnemyData(chapter * 100 + 1 + RandomUtils::Next(3));
    return foe ? engine::Sprites::Find("foe." + foe->NameId) : nullptr;
}

}  // namespace

TravelScene::Place TravelScene::MakePlace(int number) {
    const std::string n = std::to_string(number);
    return {Bind<engine::Puppet>("slime" + n), Bind<engine::Puppet>("foe" + n), Bind<Node>("smoke" + n)};
}

void TravelScene::SetWorld(int chapter) {
    chapter_ = chapter;
    // Chapter 7 gives w07; from 21 on the ground is w01. chapter_ keeps the real number, since the
    // foes are still chosen by it.
    const std::string land = fmt::format("w{:02}", chapter <= Chapters ? chapter : 1);
    far_.ResetBgImage("bg." + land);
    near_.ResetBgImage("strip." + land);
}

// One walks in the middle, two beside each other, three as a wedge with the second below.
void TravelScene::Walk(const std::vector<int>& slimes) {
    Camp();
    if (slimes.empty()) return;
    camp.SetActive(false);
    for (std::size_t i = 0; i < std::min(slimes.size(), std::size(all_)); ++i) {
        // Place 0 is the middle one. Two slimes take places 1 and 2; three take 0, 2 and 1, from
        // (3 - i) % 3; a single one takes 0.
        Place& place = all_[slimes.size() == 2 ? i + 1 : (3 - i) % 3];
        place.slime.SetSprite(LookOf(slimes[i]));
        for (engine::Puppet* figure : {&place.slime, &place.foe}) figure->SetSize(slimes.size() > 1 ? SmallSize : Size);
        place.slime.GetNode().SetActive(true);
        walking_.push_back(&place);
    }
    march_ = Run(March());
}

void TravelScene::Rest() {
    if (march_) march_->Stop();
    Tweens().StopAll();
    passes_ = false;
    // The stopped tweens may leave a foe on its way or a puff half faded, so both are hidden here
    // by hand.
    for (const Place& place : all_)
        for (Node* gone : {&place.foe.GetNode(), &place.smoke}) gone->SetActive(false);
    for (const Place* place : walking_) place->slime.Play("idle", true);
}
void TravelScene::Camp() {
    Rest();
    walking_.clear();
    for (const Place& place : all_) place.slime.GetNode().SetActive(false);
    camp.SetActive(true);
}

void TravelScene::OnUpdate(FrameTime frame) {
    if (!passes_) return;
    far_.Advance(frame.dt);
    near_.Advance(frame.dt);
}

Task<> TravelScene::March() {
    for (;;) {
        // A round takes 2 + 1.3 + 0.6 + 0.7 = 4.6 seconds, and the ground moves for the first 3.3
        // of them.
        passes_ = true;
        for (const Place* place : walking_) place->slime.Play("walk", true);
        co_await engine::Seconds(Alone);
        SendFoes();
        co_await engine::Seconds(Comes);
        passes_ = false;
        for (const Place* place : walking_) {
            place->foe.Play("attack");
            place->slime.Play("attack");
        }
        co_await engine::Seconds(Fights);
        for (const Place* place : walking_) Vanish(*place);
        co_await engine::Seconds(Smokes);
    }
}

void TravelScene::SendFoes() {
    for (const Place* place : walking_) {
        Node& foe = place->foe.GetNode();
        place->foe.SetSprite(AnyFoe(chapter_));
        foe.SetActive(true);
        // Set anew each round, as the last one left the foe at Near; from 420 to -300 it covers
        // 720 in 1.3 seconds.
        foe.MakeFrame().anchored = {Outside, 0};
        place->foe.Play("walk", true);
        Tweens().Register(Tween::MoveAnchored(foe, {Near, 0}, Comes).SetEase(engine::Ease::Linear));
    }
}

void TravelScene::Vanish(const Place& place) {
    place.foe.GetNode().SetActive(false);
    place.smoke.SetActive(true);
    place.smoke.SetAlpha(1);
    place.smoke.SetScale(0.4f);
    Tweens().Register(Tween::Scale(place.smoke, 1.2f, Smokes).SetEase(engine::Ease::OutCubic));
    Tweens().Register(Tween::Fade(place.smoke, 0, Smokes).OnDone([&smoke = place.smoke] { smoke.SetActive(false); }));
}

}  // namespace kelvrax
