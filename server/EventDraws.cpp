// Draws of seasonal events. An event's prizes and their chances stand in its configuration, the best one first;
// content/server/draws.json has the rules around them.
#include <random>

#include "data/EnumMaterial.h"
#include "engine/device/SafeFile.h"
#include "net/EventBaseApi.h"
#include "server/Assets.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

struct Prize {
    std::string reward;
    std::int32_t probability = 0;  // the event's add up to any number
    FIELDS(reward, probability)
};
struct Event {
    std::int64_t id = 0;
    std::string eventCode;
    std::vector<Prize> drawConfigs;
    FIELDS(id, eventCode, drawConfigs)
};
struct Events {
    std::vector<Event> validActiveEvents;
    FIELDS(validActiveEvents)
};

struct Rules {
    std::vector<std::int32_t> bless;  // the fewest and the most points that a draw brings
    std::int32_t pity = 0;            // draws after which the best prize is certain
    FIELDS(bless, pity)
};
struct AllRules {
    Rules relicDraw;
    FIELDS(relicDraw)
};

struct Progress {
    std::int32_t draws = 0, bless = 0;
    std::int32_t withoutBest = 0;  // draws since the best prize came
    FIELDS(draws, bless, withoutBest)
};

int Between(int least, int most) {
    thread_local std::mt19937 chance{std::random_device{}()};
    return std::uniform_int_distribution(least, most)(chance);
}

std::size_t Roll(const std::vector<Prize>& prizes) {
    int all = 0;
    for (const Prize& prize : prizes) all += prize.probability;
    int rest = Between(1, all);
    std::size_t place = 0;
    while (place + 1 < prizes.size() && (rest -= prizes[place].probability) > 0) ++place;
    return place;
}

Event OpenEvent(const Caller& caller, std::int64_t id) {
    const auto events = caller.Configured<Events>("eventBase.getEventConfigs");
    for (const Event& event : events.validActiveEvents)
        if (event.id == id && event.eventCode == "RelicSummon" && !event.drawConfigs.empty()) return event;
    throw Refusal(404, "This event isn't open");
}

ChristmasDrawRespDto DrawRelics(Caller& caller, const ChristmasDrawReqDto& ask) {
    if (ask.drawCount != 1 && ask.drawCount != 10) throw Refusal(400, "One draw, or ten");
    static const Rules rules = rec::FromJson<AllRules>(engine::SafeFile::Read("content/server/draws.json")).relicDraw;
    const Event event = OpenEvent(caller, ask.eventId);
    const std::string key = std::to_string(event.id);
    auto progress = caller.Load<Progress>("relicDraw", key);

    AssetChangeHisDto hammers;
    hammers.assetCode = fmt::format("mt.{}", static_cast<int>(EnumMaterial::StarForgeHammer));
    hammers.uniqueCode = fmt::format("relicDraw.{}.{}", key, progress.draws);
    hammers.changedCount = -ask.drawCount;
    ChristmasDrawRespDto drawn;
    drawn.assets.push_back(Assets::Change(caller, hammers));
    for (int i = 0; i < ask.drawCount; ++i) {
        const std::size_t prize = ++progress.withoutBest >= rules.pity ? 0 : Roll(event.drawConfigs);
        if (prize == 0) progress.withoutBest = 0;
        drawn.rewards.push_back(event.drawConfigs[prize].reward);
        drawn.addBless.push_back(Between(rules.bless.at(0), rules.bless.at(1)));
        progress.bless += drawn.addBless.back();
    }
    progress.draws += ask.drawCount;
    caller.Store("relicDraw", progress, key);
    drawn.currentBless = progress.bless;
    drawn.drawCount = progress.draws;
    drawn.remainingPityDraws = rules.pity - progress.withoutBest;
    return drawn;
}

const Serve drawRelics(EventBaseApi::RelicDraw, DrawRelics);

}  // namespace
}  // namespace kelvrax::server
