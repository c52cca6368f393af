/*
 * Holds the stored difficulty of one dungeon to at most 180 at the start, and leads the player to
 * a page when a battle is left. The page number is set beforehand through SetGameToHomeNode() and
 * stays until it is set again.
 */
#include "modes/dungeons/DungeonsController.h"

#include "data/player/profile/ProgressRecords.h"
#include "engine/app/Events.h"
#include "framework/StartStep.h"
#include "framework/events/NavigationEvents.h"
#include "net/RankApi.h"
#include "ui/CATransition.h"

namespace kelvrax {
namespace {

// An old version counted more than there is. The ranking has to hear of it; until it has, each start tells it again.
engine::Task<> CheckFbmData() {
    constexpr int DragonLair = 1, Most = 180;
    const MemberDungeonInfo lair = MemberDungeons::Find(DragonLair);
    // Nothing to do for a player without a record of this dungeon, or once the mark has been set.
    if (lair.DungeonId == 0 || lair.ResetErrorNum != 0) co_return;
    bool mended = true;
    if (lair.MaxPassDifficulty > Most) {
        MemberDungeons::Change(DragonLair, [](MemberDungeonInfo& capped) { capped.MaxPassDifficulty = Most; });
        const DungeonRankAsk ask{Most};
        const auto answer = co_await ResetErrorDungeonsRankData(ask);
        mended = static_cast<bool>(answer);
    }
    if (mended) MemberDungeons::Change(DragonLair, [](MemberDungeonInfo& told) { told.ResetErrorNum = 1; });
}
const StartStep difficulty(StartTurn::Loads, "the difficulty of the first dungeon", CheckFbmData);

}  // namespace

// Any number besides Equip and Talents leads to the dungeons among the daily events. The screen
// stays covered until the page reports that it is complete.
void DungeonsController::HandleToHomeNode() const {
    QuestGoToPagesEventArgs page{.PageType = "DailyEvent", .OnComplete = [] { CATransition::Hide(); }};
    if (toHomeNode_ == Equip)
        page.PageType = "Equip";
    else if (toHomeNode_ == Talents)
        page.PageType = "Talents";
    else
        page.SecondPageType = EnumSecondPageType::Dungeon;
    engine::Fire(page);
}

}  // namespace kelvrax
