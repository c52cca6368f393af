// The pass of a summoning event: a free reward for each of its days, and another one for who has bought it.
#include "data/player/Value.h"
#include "data/player/events/SummonEvent.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/store/DataStore.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

constexpr int Paid = 1;  // the second track

struct EventPassCardDto {
    std::int32_t ChristmasBuy = 0;  // 1: it is bought
    std::string ChristmasDate, ChristmasCancelDate;
    std::string Run;  // the id of the run that it belongs to; none: that which comes next
    FIELDS(ChristmasBuy, ChristmasDate, ChristmasCancelDate, Run)
};

EventPassCardDto CardOf(const SummonEvent& event) {
    return Value<EventPassCardDto>(event.passKey).Get();
}
void Store(const SummonEvent& event, const EventPassCardDto& card) {
    Value<EventPassCardDto>(event.passKey).Set(card);
}

}  // namespace

const SummonEvent* SummonEvent::OfPass(int storeId) {
    const auto found = std::ranges::find(All, storeId, &SummonEvent::passInStore);
    return found == All.end() ? nullptr : *found;
}

// A payment may become certain only after the event: then the pass is that of the next one.
void SummonEvent::Begin() const {
    if (const EventBaseDto* config = Config()) EventBaseDataManager::Begin(*config);
    EventPassCardDto card = CardOf(*this);
    if (card.ChristmasBuy == 0 || !card.Run.empty()) return;
    card.Run = Run().id;
    Store(*this, card);
}

bool SummonEvent::HasPass() const {
    const EventPassCardDto card = CardOf(*this);
    return card.ChristmasBuy == 1 && (card.Run.empty() || card.Run == Run().id);
}

void SummonEvent::BuyPass() const {
    if (!HasPass())
        Store(*this, {.ChristmasBuy = 1, .ChristmasDate = ServerTimeComponent::GetServerDateStr(), .Run = Run().id});
}

void SummonEvent::TakeBackPass() const {
    EventPassCardDto card = CardOf(*this);
    if (card.ChristmasBuy == 0) return;
    if (HasPass()) Pass().Forget(Paid);
    card.ChristmasBuy = 0;
    card.ChristmasCancelDate = ServerTimeComponent::GetServerDateStr();
    Store(*this, card);
}

Ladder SummonEvent::Pass() const {
    return {
        .key = std::string(passKey) + ".claims",
        .run = run,
        .source = {.Action = "get",
                   .Screen = std::string(run) + "_window",
                   .Source = "event_" + std::string(run) + "_pass",
                   .Type = "material"},
        .steps =
            [this] {
                std::vector<LadderStep> steps;
                const EventBaseDto* config = Config();
                if (!config) return steps;
                for (const EventSettingPassDetailDto& day : EventBaseDataManager::LayersOf(*config))
                    steps.push_back({day.layerNum, day.layerNum, {day.freeReward, day.premiumReward}});
                return steps;
            },
        .reached = [this]() -> std::int64_t { return Run().Day(); },
        .owns = [this](int track) { return track != Paid || HasPass(); },
        .order =
            [this](int) { return OrderDataManager::IdOfLast(GetData<DataStore>().GetData(passInStore)->ProductId); }};
}

}  // namespace kelvrax
