// The events that sell draws for tickets of their own: Christmas, and the summoning of relics. They are one event with
// two rows of data; whatever they have, from milestones to the pass, is the same for both.
//   const SummonEvent& event = SummonEvent::Relics;
//   const auto drawn = co_await event.Draw(10);
#pragma once

#include "data/player/Value.h"
#include "data/player/events/EventBaseDataManager.h"
#include "data/player/ladders/Ladder.h"
#include "data/player/rewards/Trade.h"
#include "data/player/tasks/QuestController.h"

namespace kelvrax {

struct EventPassCardDto {
    std::int32_t ChristmasBuy = 0;  // 1: it is bought
    std::string ChristmasDate, ChristmasCancelDate, ChristmasResetDate;
    std::string Run;  // the id of the run that it belongs to; none: that which comes next
    FIELDS(ChristmasBuy, ChristmasDate, ChristmasCancelDate, ChristmasResetDate, Run)
};

struct SummonEvent {
    using DrawTrade = Trade<ChristmasDrawReqDto, ChristmasDrawRespDto>;

    const char* code;        // of its configuration, its quests and its module
    const char* run;         // as the calendar calls it; its dots lie below that name
    const char* type;        // "Christmas": the server's name of its shop
    int ticket, coin;        // materials: what a draw costs, and what the shop takes
    int core;                // rare, and dearer goods of the shop take it; 0: there is none
    std::vector<int> packs;  // gift activities, those of the day first
    int passInStore, passMaterial;
    Value<EventPassCardDto> passCard;
    bool countsDraws;  // its milestones; else blessings
    const DrawTrade& draw;

    static const SummonEvent Christmas, Relics;
    static const std::vector<const SummonEvent*> All;
    static const SummonEvent* OfPass(int storeId);

    const EventBaseDto* Config() const { return EventBaseDataManager::GetRemoteEventConfig(code); }
    EventRun Run() const { return Runs::Find(run); }
    void Begin() const;  // the player has been shown that it is on

    // How far the player is, as the server said last.
    const RemoteEventData& Data() const;
    engine::Task<bool> Renew() const;  // false: it gave no answer
    DrawTrade::Result Draw(int count) const;

    Ladder Milestones() const;
    Ladder Pass() const;  // a free and a paid reward each day
    QuestList Quests() const;

    void KeepPass() const;  // its days stay as they are now, for this run
    bool HasPass() const;
    void BuyPass() const;
    bool LeavePass(const std::string& order) const;  // of the event that is over; false: there is nothing to give
    void TakeBackPass() const;
};

}  // namespace kelvrax
