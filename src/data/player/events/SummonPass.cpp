// The pass of a summoning event: a free reward for each of its days, and another one for who has bought it.
#include "data/player/Collection.h"
#include "data/player/Value.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/events/SummonEvent.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/tasks/Deeds.h"
#include "data/tables/store/DataStore.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

constexpr int Paid = 1;  // the second track

// ---- Its days, as they were when the run began: what is changed later is for the next one.

struct EventPassRewardRecord : StoredRecord {
    static constexpr const char* Stored = "Vantor_EventPassRewardRecord";
    std::string eventCode;
    std::int32_t unlockDay = 0;  // of the run, 20260504
    std::int64_t passId = 0;
    std::int32_t layerNum = 0;
    std::string freeReward, premiumReward;
    std::int32_t claimStatus1 = 0, claimStatus2 = 0;  // 1: it is taken
    FIELDS_AFTER(StoredRecord, eventCode, unlockDay, passId, layerNum, freeReward, premiumReward, claimStatus1,
                 claimStatus2)

    std::int32_t& Status(int track) { return track == Paid ? claimStatus2 : claimStatus1; }
};
using Layer = EventPassRewardRecord;
using Layers = Collection<Layer>;
// KeepPass moves the days it takes out of Layers in here, claims included, so that a run that
// comes back finds what was taken in it.
constexpr Value<std::map<std::int32_t, std::vector<Layer>>> OtherRuns{"event.pass.others"};  // by their first days

// Together with passId this number tells the runs of a pass apart. If a start moves to another UTC
// day, StoredLayers no longer finds the days that were stored under the old one.
int FirstDay(const EventBaseDto& event) {
    return DateTimeUtility::GetUtcYearMonthDay(DateTime(std::chrono::milliseconds(event.startTime)));
}

// Gives copies, sorted by layerNum whatever order the collection has them in. Empty means that
// KeepPass hasn't stored this run yet.
std::vector<Layer> StoredLayers(const EventBaseDto& event) {
    std::vector<Layer> layers;
    for (const auto& [id, layer] : Layers::All())
        if (layer.passId == event.passId && layer.unlockDay == FirstDay(event)) layers.push_back(layer);
    std::ranges::sort(layers, {}, &Layer::layerNum);
    return layers;
}

// Builds the days from the settings and fills in the claims noted under the pass's key with
// ".claims". These layers exist only in memory, so SetStatus has no record to change until
// KeepPass has stored them.
std::vector<Layer> ConfiguredLayers(const SummonEvent& event, const EventBaseDto& config) {
    const Ladder before{.key = std::string(event.passCard.Key()) + ".claims",
                        .run = event.run};  // where claims stood once
    std::vector<Layer> layers;
    for (const EventSettingPassDetailDto& day : EventBaseDataManager::LayersOf(config)) {
        Layer& layer = layers.emplace_back();
        layer.eventCode = config.eventCode;
        layer.unlockDay = FirstDay(config);
        layer.passId = config.passId;
        layer.layerNum = day.layerNum;
        layer.freeReward = day.freeReward;
        layer.premiumReward = day.premiumReward;
        for (const int track : {0, Paid}) layer.Status(track) = before.IsClaimed({day.layerNum, track});
    }
    return layers;
}

// Stored days win over the settings, so a change of the settings in the middle of a run doesn't
// reach it. Without a config there are no days.
std::vector<Layer> LayersOf(const SummonEvent& event) {
    const EventBaseDto* config = event.Config();
    if (!config) return {};
    const std::vector<Layer> stored = StoredLayers(*config);
    return stored.empty() ? ConfiguredLayers(event, *config) : stored;
}

// Finds the record by _id, so the layer has to come from the collection and not from
// ConfiguredLayers.
void SetStatus(const Layer& layer, int track, int status) {
    Layers::Change(layer._id, [&](Layer& stored) { stored.Status(track) = status; });
}

}  // namespace

const SummonEvent* SummonEvent::OfPass(int storeId) {
    const auto found = std::ranges::find(All, storeId, &SummonEvent::passInStore);
    return found == All.end() ? nullptr : *found;
}

// A payment may become certain only after the event. What LeavePass has no days for is the pass of the next one.
void SummonEvent::Begin() const {
    if (const EventBaseDto* config = Config()) EventBaseDataManager::Begin(*config);
    Did(Deed::Login);  // today counts at once
    EventPassCardDto card = passCard.Get();
    // Nothing to settle: no pass was bought, or it already belongs to this run. That makes it
    // harmless to begin the same run twice.
    if (card.ChristmasBuy == 0 || card.Run == Run().id) return;
    // A pass bought without a run is tied to the first run that begins after it.
    if (card.Run.empty()) {
        card.Run = Run().id;
    } else {
        // The pass was for another run and ends here. Run keeps that run's id, because HasPass
        // needs it to recognise the pass if the clock goes back.
        card.ChristmasBuy = 0;
        card.ChristmasResetDate = ServerTimeComponent::GetServerDateStr();
    }
    passCard.Set(card);
}

void SummonEvent::KeepPass() const {
    const EventBaseDto* config = Config();
    // Once a run has its days this does nothing, so it can be called before each claim.
    if (!config || !StoredLayers(*config).empty()) return;
    const std::vector<Layer> layers = ConfiguredLayers(*this, *config);
    if (layers.empty()) return;
    // Copied before RemoveIf deletes them. None is of the present run, as StoredLayers has just
    // found nothing for it.
    std::vector<Layer> before;
    for (const auto& [id, layer] : Layers::All())
        if (layer.passId == config->passId) before.push_back(layer);
    DBComponent::Together([&] {
        ChangeRun(OtherRuns, before.empty() ? 0 : before.front().unlockDay, FirstDay(*config), [&](auto& days) {
            Layers::RemoveIf([config](const Layer& old) { return old.passId == config->passId; });
            // Days that were set aside for this run go back in with their claims; only a run
            // without any starts from the settings. The days that had to give way are then left in
            // their place.
            for (const Layer& layer : days.empty() ? layers : days) Layers::Add(layer);
            days = before;
        });
    });
}

// Another run has reset it. Only a clock that was ahead comes back from there.
bool SummonEvent::HasPass() const {
    const EventPassCardDto card = passCard.Get();
    // A pass that ended in Begin has ChristmasBuy 0, a reset date and a run, and counts only while
    // that same run is on. One that was taken back has no reset date, so it falls to the other
    // branch and is refused there.
    const bool isReset = card.ChristmasBuy == 0 && !card.ChristmasResetDate.empty() && !card.Run.empty();
    return isReset ? card.Run == Run().id : card.ChristmasBuy == 1 && (card.Run.empty() || card.Run == Run().id);
}

void SummonEvent::BuyPass() const {
    if (!HasPass())
        passCard.Set({.ChristmasBuy = 1, .ChristmasDate = ServerTimeComponent::GetServerDateStr(), .Run = Run().id});
}

// The next event may be a year away. The days of the last one have all come, so they are given at once; but who had its
// pass by then has paid for the next one.
bool SummonEvent::LeavePass(const std::string& order) const {
    // A pass that is already tied to a run stops this at once; one without a run doesn't.
    const EventPassCardDto card = passCard.Get();
    if (card.ChristmasBuy == 1 && !card.Run.empty()) return false;
    // Collects the paid rewards not yet taken, by the first day of their run. With 20250504 and
    // 20260504 in the map, rbegin gives those of 20260504, the latest run.
    std::map<int, Ladder::Rewards> byRun;
    for (const auto& [id, layer] : Layers::All())
        if (layer.eventCode == code && layer.claimStatus2 == 0)
            std::ranges::move(RewardUtil::Read(layer.premiumReward), std::back_inserter(byRun[layer.unlockDay]));
    // False means that nothing was left for the order: it has no id, no reward is open, or the run
    // is still on and its days can be claimed as usual.
    if (order.empty() || byRun.empty() || Run().IsOn()) return false;
    BoughtPass::Leave(passCard.Key(), order, byRun.rbegin()->second);
    return true;
}

// What was taken with it goes back with the order.
void SummonEvent::TakeBackPass() const {
    EventPassCardDto card = passCard.Get();
    // A pass reset by another run has ChristmasBuy 0 but may still count, so HasPass is asked as
    // well.
    if (card.ChristmasBuy == 0 && !HasPass()) return;
    // Comes first, since SetStatus needs stored records. HasPass has to be asked before the card
    // is changed below, and a card of another run leaves this run's claims alone.
    KeepPass();
    if (HasPass())
        for (const Layer& layer : LayersOf(*this)) SetStatus(layer, Paid, 0);
    card.ChristmasBuy = 0;
    // Were the date left, HasPass would take the card for one that was merely reset and go on
    // granting the pass in its run.
    card.ChristmasResetDate.clear();
    card.ChristmasCancelDate = ServerTimeComponent::GetServerDateStr();
    passCard.Set(card);
}

// The functions below keep this and read the card, the days and the clock when they are called, so
// the event has to outlive the ladder.
Ladder SummonEvent::Pass() const {
    const std::string name = ReportText::Lower(code);
    return {
        .key = passCard.Key(),
        .run = run,
        .source = {"get", name + "_window", "event_" + name + "_pass", "", "material"},
        .steps =
            [this] {
                std::vector<LadderStep> steps;
                for (const Layer& day : LayersOf(*this))
                    steps.push_back({day.layerNum, day.layerNum, {day.freeReward, day.premiumReward}});
                return steps;
            },
        .reached = [this]() -> std::int64_t {
            // Counts calendar days in UTC, not spans of 24 hours: a run that starts at 23:00 has
            // reached day 2 an hour later. Before the start it stays at 1.
            constexpr std::int64_t Day = 86'400'000;
            const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
            return std::max<std::int64_t>(now / Day - Run().start / Day, 0) + 1;
        },
        .areDays = true,
        .owns = [this](int track) { return track != Paid || HasPass(); },
        .order =
            [this](int) { return OrderDataManager::IdOfLast(GetData<DataStore>().GetData(passInStore)->ProductId); },
        .claimed =
            [this] {
                // A day gives up to two claims, one for each track whose status isn't 0.
                std::vector<Ladder::Claim> claims;
                for (Layer& day : LayersOf(*this))
                    for (const int track : {0, Paid})
                        if (day.Status(track)) claims.push_back({day.layerNum, track});
                return claims;
            },
        .record =
            [this](const Ladder::Claim& claim) {
                // The first claim of a run stores its days. They are read again afterwards,
                // because only then do they have the records that SetStatus changes.
                KeepPass();
                for (const Layer& day : LayersOf(*this))
                    if (day.layerNum == claim.id) SetStatus(day, claim.track, 1);
            },
        .code =
            [this](const Ladder::Claim& claim) {
                // Ends with the run's id, so the same day and track have a new code in the next
                // run.
                return fmt::format("event.{}.pass.{}.{}.{}.{}", code, Config()->passId,
                                   claim.track == Paid ? "premium" : "free", claim.id, Run().id);
            }};
}

}  // namespace kelvrax
