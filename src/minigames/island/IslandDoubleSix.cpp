/*
 * Plays the show for extra dice: a title fades in, one or two dice rise to the middle and fly on
 * to the counter, and all fades or is hidden again. Play sets the pace with fixed waits while Fly
 * runs beside it, so their times have to fit together.
 */
#include "minigames/island/IslandDoubleSix.h"

#include "data/EnumMaterial.h"
#include "engine/motion/Sequence.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {

using engine::Seconds;
using engine::Tween;

void IslandDoubleSix::HideAll() {
    for (Node* part : {&sixAni, &sixFlyDice1, &sixFlyDice2, &sixX1Obj, &sixX2Obj, &sixDouble6Obj})
        part->SetActive(false);
}

Task<> IslandDoubleSix::Play(int dice) {
    constexpr float Fading = 4 / 15.0f;
    const bool areTwo = dice == 2;
    PlaySound(EnumSound::tf_DFWdouble6);
    sixAni.SetActive(true);
    sixDouble6Obj.SetActive(true);
    sixDouble6Obj.SetAlpha(0);
    Tweens().Register(Tween::Fade(sixDouble6Obj, 1, Fading));
    co_await Seconds(2 * Fading);

    (areTwo ? sixX2Obj : sixX1Obj).SetActive(true);
    Fly(sixFlyDice1, sixMidPos1);
    if (areTwo) Fly(sixFlyDice2, sixMidPos2);
    co_await Seconds(7 / 15.0f);
    for (Node* label : {&sixX1Obj, &sixX2Obj}) label->SetActive(false);
    PlaySound(EnumSound::tf_addcoin);
    // Both waits make about 1.13 s since Fly was called. A die needs 0.4 + 0.2 + 0.27 = 0.87 s, so
    // it has arrived before it is hidden below.
    co_await Seconds(2 / 3.0f);
    Tweens().Register(Tween::Fade(sixDouble6Obj, 0, Fading));
    for (Node* die : {&sixAni, &sixFlyDice1, &sixFlyDice2}) die->SetActive(false);
}

void IslandDoubleSix::Fly(Node& die, const Node& over) {
    const auto counter = MaterialCounter::Find(EnumMaterial::IslandTreasureDice);
    constexpr float Way = 4 / 15.0f;
    die.SetActive(true);
    // An earlier flight left the die small and at the counter, so size and place are reset.
    die.SetScale(1);
    die.GetFrame()->anchored = {};
    DoDelay(0.4f, [this, &die, &over, counter] {
        auto& flight = engine::Sequence::New().Append(Tween::Move(die, over.WorldPosition(), 0.2f));
        // Without a counter on the screen the die just stops at its middle place.
        if (counter) flight.Append(Tween::Move(die, counter->Place(), Way)).Join(Tween::Scale(die, 0.56f, Way));
        Tweens().Register(flight);
    });
}

}  // namespace kelvrax
