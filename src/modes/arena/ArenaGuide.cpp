/*
 * Picks at most one guide for a visit to the arena. Where one more slime can be placed, it
 * explains that and points at the preset button; otherwise a newcomer gets the welcome, which
 * points at the challenge button. The welcome is remembered with a stored flag, while the other
 * guide stops by itself once the place is filled.
 */
#include "modes/arena/ArenaGuide.h"

#include "data/player/GuideSpines.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/Value.h"
#include "data/player/slimes/Slimes.h"
#include "modes/arena/ArenaSeason.h"
#include "ui/guide/PointAt.h"
#include "ui/guide/Say.h"

namespace kelvrax {
namespace {

const Value<bool> KnowsArena{"pvp.unlock.record.guide"};

UIGuideParam Line(std::string guide, std::string text, std::string width) {
    return {
        .ModelEnum = std::move(guide), .Text = std::move(text), .TextWidthEnum = std::move(width), .TEXT_WIDTH = 750};
}

Task<> Welcome(Ref<Button> challenge) {
    UIGuideParam welcome = Line("ArenaGameGuide", "Welcome to the Slime Arena!", "ArenaGameGuideOne");
    UIGuideParam heroes = Line("ArenaGameGuide",
                               "Here, you will battle against countless heroes until you rise to become the strongest "
                               "of them all.",
                               "ArenaGameGuideTwo");
    co_await Say(std::move(welcome));
    co_await Say(std::move(heroes));
    // If the button is gone after the talk, the guide ends without setting the flag, and the
    // welcome comes again with the next visit. The flag is set only after the pointing.
    if (!challenge) co_return;
    co_await PointAt(*challenge);
    KnowsArena.Set(true);
}

Task<> TellOfPlace(int slimes, Ref<Button> preset) {
    // Any number other than 3 gets the texts for two slimes. The second line's width key is the
    // same for both.
    const bool isThird = slimes == 3;
    const std::string guide = isThird ? "ArenaThreeSlimeGuide" : "ArenaTwoSlimeGuide";
    UIGuideParam opened = Line(guide,
                               isThird ? "Congratulations! You've earned permanent access to the legendary arena!"
                                       : "Congratulations! You've earned permanent access to the advanced arena!",
                               isThird ? "ArenaThreeSlimeGuideTwo" : "ArenaTwoSlimeGuideOne");
    UIGuideParam more =
        Line(guide, "Here, you'll deploy more slimes and face even stronger opponents.", "ArenaTwoSlimeGuideTwo");
    co_await Say(std::move(opened));
    co_await Say(std::move(more));
    if (preset) co_await PointAt(*preset);
}

}  // namespace

Task<> GuideThroughArena(Button& challenge, Button& preset) {
    // Stands before all the returns, so the record goes even if no guide is shown.
    MemberDataManager::RemoveMemberGuideAnimRecord("Arena");  // whichever way led here
    const ArenaSeason& arena = ArenaSeason::Instance();
    const int slimes = arena.DeployableSlimeCount();
    const auto defending = static_cast<int>(arena.Defence().presetSlimeDefender.size());
    const auto owned = static_cast<int>(MemberDataManager::SortObtainedTower().size());
    if (KeyValueDataManager::IsVipPlus()) co_return;
    // Exactly one place must be empty, and the player must own a slime for it. With 3 places, 2
    // defenders and 4 slimes the guide comes; with 3 defenders it no longer does. If only 1 of 3
    // is placed, this is skipped and the welcome gets its turn.
    if (slimes > 1 && defending == slimes - 1 && owned > defending)  // else it would come again with each visit
        co_await TellOfPlace(slimes, preset);
    else if (!KnowsArena.Get())
        co_await Welcome(challenge);
}

}  // namespace kelvrax
