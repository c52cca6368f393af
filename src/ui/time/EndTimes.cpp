#include "ui/time/EndTimes.h"

#include "data/player/store/AutoBattleCards.h"

namespace kelvrax {

void AutoBattleLeftTime::OnEnable() {
    std::optional<DateTime> end;
    for (const AutoBattleCardDto& card : AutoBattleCardDataManager::CardInfo())
        if (card.Status > 0 && card.EndTime && (!end || *card.EndTime < *end)) end = card.EndTime;
    if (end) SetEndAt(end->time_since_epoch().count());
}

}  // namespace kelvrax
