#include <doctest/doctest.h>

#include "TapTwice.h"
#include "battle/duel/Duel.h"
#include "data/player/GameInfo.h"
#include "heroes/SignedIn.h"

using namespace kelvrax;

TEST_CASE("A double tap on the sound or the music of a duel's pause turns it off") {
    const SignedIn player;
    OpenUIForm(EnumUIForm::PVPGameSetting, Ref<Duel>());
    SignedIn::Frames();
    for (const char* id : {"buttonSound", "buttonMusic"}) TapTwice(SignedIn::Part(EnumUIForm::PVPGameSetting, id));
    CHECK_FALSE(GameInfo::Get().SoundController);
    CHECK_FALSE(GameInfo::Get().MusicController);
}
