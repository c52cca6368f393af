// Draws of the events that sell them, and their shops. An event's prizes and their chances stand in its configuration,
// the best one first; content/server/draws.json has the rules around them.

#include "data/EnumMaterial.h"
#include "data/player/events/EventBaseApi.h"
#include "engine/device/SafeFile.h"
#include "server/Assets.h"
#include "server/Chance.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/store/EventShops.h"

namespace kelvrax::server {
namespace {

const Restored relics("relicDraw"), bells("christmasDraw");  // what is certain after so many draws

struct Rules {
    // Two entries are needed: Draw reads both with at(), which throws if one is absent.
    std::vector<std::int32_t> bless;  // the fewest and the most points that a draw brings
    std::int32_t pity = 0;            // draws after which the best prize is certain,
    // If this is above 0 it decides alone, and pity has no part in when the best prize is due.
    std::int32_t full = 0;            // or the points that are worth it
    FIELDS(bless, pity, full)
};
struct AllRules {
    Rules relicDraw, christmasDraw;
    FIELDS(relicDraw, christmasDraw)
};
// Read at the first call and kept until the program ends. Each Drawing holds a reference into it,
// which therefore stays valid.
const AllRules& DrawRules() {
    static const auto rules = rec::FromJson<AllRules>(engine::SafeFile::Read("content/server/draws.json"));
    return rules;
}

// Stored by the event's id, so another event with the same code but a new id starts from zero.
struct Progress {
    std::int32_t draws = 0, bless = 0;
    std::int32_t withoutBest = 0;  // draws since the best prize came
    FIELDS(draws, bless, withoutBest)

    bool IsBestDue(const Rules& rules) const {
        // Draw counts the current draw before it asks. With a pity of 50, the fiftieth draw after
        // the last best prize is therefore the certain one.
        return rules.full > 0 ? bless >= rules.full : withoutBest >= rules.pity;
    }
};

struct Drawing {
    std::string code;    // the event's
    // Also the start of the unique code under which the tickets are taken.
    std::string stored;  // its Progress
    int ticket = 0;
    const Rules& rules;
};
Drawing OfRelics() {
    return {"RelicSummon", "relicDraw", EnumMaterial::StarForgeHammer, DrawRules().relicDraw};
}
Drawing OfChristmas() {
    return {"Christmas2025", "christmasDraw", EnumMaterial::ChristmasBell, DrawRules().christmasDraw};
}

// Also while it closes late. None: it is over, or still to come.
std::optional<EventBaseDto> FindEvent(const Caller& caller, std::string_view code) {
    // The list is a local copy, so the event is returned by value and not as a pointer into it.
    const auto events = caller.Configured<RemoteEventConfig>("eventBase.getEventConfigs").validActiveEvents;
    const auto found = std::ranges::find(events, code, &EventBaseDto::eventCode);
    if (found == events.end()) return std::nullopt;
    return *found;
}

// Refuses an event that isn't listed, one whose id differs from the client's, and one past its
// end. FindEvent still finds an event that closes late, so the check of the time is what ends the
// draws while its shop goes on.
EventBaseDto OpenEvent(const Caller& caller, const std::string& code, std::int64_t id) {
    const auto event = FindEvent(caller, code);
    if (!event || event->id != id || caller.Milliseconds() > event->endTime)
        throw Refusal(EventBaseApi::IsOver, "This event isn't open");
    return *event;
}

ChristmasDrawRespDto Draw(Caller& caller, const ChristmasDrawReqDto& ask, const Drawing& drawing) {
    // This also keeps out zero and negative counts. The count is negated below, so a negative one
    // would add tickets.
    if (ask.drawCount != 1 && ask.drawCount != 10) throw Refusal(400, "One draw, or ten");
    const EventBaseDto event = OpenEvent(caller, drawing.code, ask.eventId);
    const Rules& rules = drawing.rules;
    const std::string key = std::to_string(event.id);
    auto progress = caller.Load<Progress>(drawing.stored, key);

    ChristmasDrawRespDto drawn;
    AssetChangeHisDto tickets;
    tickets.assetCode = fmt::format("mt.{}", drawing.ticket);
    // Made from the draws before this request, and that number grows with each one stored. After
    // 30 draws the code ends in 30, and after ten more the next ends in 40.
    tickets.uniqueCode = fmt::format("{}.{}.{}", drawing.stored, key, progress.draws);
    tickets.changedCount = -ask.drawCount;
    drawn.assets.push_back(Assets::Change(caller, tickets));
    for (int i = 0; i < ask.drawCount; ++i) {
        drawn.addBless.push_back(Chance::Between(rules.bless.at(0), rules.bless.at(1)));
        progress.bless += drawn.addBless.back();
        ++progress.withoutBest;
        // Asked after this draw's points and its count have been added, so a draw that reaches the
        // limit gets the best prize itself.
        const bool isSure = progress.IsBestDue(rules);
        // Place 0 is the best prize. Otherwise chance picks by the configured probabilities, and
        // that can be place 0 too.
        const std::size_t prize = isSure ? 0 : Chance::Place(event.drawConfigs, &DrawConfigDto::probability);
        // What is over the limit carries on: with a limit of 1000 and 1004 points, 4 remain. A
        // best prize that came by chance costs no points, and where full is 0 this takes nothing.
        if (isSure) progress.bless -= rules.full;
        // A lucky best prize starts the count again just as a certain one does.
        if (prize == 0) progress.withoutBest = 0;
        drawn.rewards.push_back(event.drawConfigs.at(prize).reward);
    }
    progress.draws += ask.drawCount;
    // Stored once for the whole request, after the last of its draws.
    caller.Store(drawing.stored, progress, key);
    drawn.currentBless = progress.bless;
    drawn.drawCount = progress.draws;
    // With a pity of 50 and 12 draws since the best prize, 38 remain. Where full is 0 this is at
    // least 1, because reaching the pity has set the count back.
    if (rules.pity > 0) drawn.remainingPityDraws = rules.pity - progress.withoutBest;
    return drawn;
}

ChristmasDrawRespDto DrawRelics(Caller& caller, const ChristmasDrawReqDto& ask) {
    return Draw(caller, ask, OfRelics());
}
const Serve drawRelics(EventBaseApi::RelicDraw, DrawRelics);

ChristmasDrawRespDto DrawChristmas(Caller& caller, const ChristmasDrawReqDto& ask) {
    return Draw(caller, ask, OfChristmas());
}
const Serve drawChristmas(EventBaseApi::ChristmasDraw, DrawChristmas);

// The client names an event only by its id, so both drawings are tried until one has an event with
// it. The end of the draws isn't checked here, so progress can be seen while the event closes
// late.
RemoteEventData TellProgress(Caller& caller, const GetEventDataReqDto& ask) {
    for (const Drawing& drawing : {OfRelics(), OfChristmas()}) {
        const auto event = FindEvent(caller, drawing.code);
        if (!event || event->id != ask.eventId) continue;
        auto data = caller.Configured<RemoteEventData>("eventBase.getEventData", {},
                                                       {{"eventId", std::to_string(ask.eventId)}});
        // The same record and key that Draw stores under.
        const auto progress = caller.Load<Progress>(drawing.stored, std::to_string(ask.eventId));
        data.unlockTime = ask.unlockTime;
        data.bless = progress.bless;
        data.drawCount = progress.draws;
        if (drawing.rules.pity > 0) data.remainingPityDraws = drawing.rules.pity - progress.withoutBest;
        std::vector<std::string> codes = ask.materialCodes;
        // For this event the client's list is replaced by these two codes.
        if (drawing.code == "RelicSummon") codes = {"mt.50149", "mt.50150"};
        for (const std::string& code : codes) data.assets.push_back({code, Assets::Get(caller, code).leftInTime});
        return data;
    }
    throw Refusal(EventBaseApi::IsOver, "This event isn't open");
}
const Serve tellProgress(EventBaseApi::GetEventData, TellProgress);

// What was earned can be spent until the event closes.
std::optional<EventShopRun> ShopOf(const Caller& caller, std::string_view code) {
    const auto event = FindEvent(caller, code);
    // A shop id of 0 means that the event has no shop.
    if (!event || event->shopId == 0) return std::nullopt;
    return EventShopRun{event->shopId, event->id, event->startTime, event->endTime + event->delayCloseTime};
}
std::optional<EventShopRun> ChristmasShop(Caller& caller) {
    return ShopOf(caller, "Christmas2025");
}
REGISTER_EVENT_SHOP(Christmas, ChristmasShop);
std::optional<EventShopRun> RelicShop(Caller& caller) {
    return ShopOf(caller, "RelicSummon");
}
REGISTER_EVENT_SHOP(RelicSummon, RelicShop);

}  // namespace
}  // namespace kelvrax::server
