#include "data/player/events/SummonEvent.h"

#include "data/player/Value.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/tasks/QuestGate.h"
#include "engine/app/Session.h"

namespace kelvrax {
namespace {

using Draws = SummonEvent::DrawTrade;

struct SummonProgress : engine::Singleton<SummonProgress> {
    std::map<std::int64_t, RemoteEventData> ofEvent;  // by its id
};

// The prizes stay in the order in which they were drawn; random shards of one draw are all of one relic.
void TakeDrawn(const ChristmasDrawReqDto& ask, const ChristmasDrawRespDto& drawn, Grant& grant) {
    for (const std::string& prize : drawn.rewards) grant.Add(RewardUtil::Read(prize, true, true));
    grant.With([&ask, &drawn] {
        for (const AssetInfoDto& left : drawn.assets)
            ServerTook(MaterialDataManager::MaterialOf(left.assetCode), ask.drawCount, left,
                       {.Action = "use", .Source = "summon"});
        RemoteEventData& progress = SummonProgress::Instance().ofEvent[ask.eventId];
        if (drawn.drawCount < progress.drawCount) return;  // an earlier one, told late
        progress.bless = drawn.currentBless;
        progress.drawCount = drawn.drawCount;
        progress.remainingPityDraws = drawn.remainingPityDraws;
    });
}
const AppMetricaDataDto drawSource{
    .Action = "get", .Screen = "home_window", .Source = "event_reward", .Type = "material"};
const Draws christmasDraws(EventBaseApi::ChristmasDraw, TakeDrawn, drawSource),
    relicDraws(EventBaseApi::RelicDraw, TakeDrawn, drawSource);

const Value<std::vector<int>> ClaimedMilestones{"event.claim.MaxMilestone."};

engine::Task<> AskFor(const SummonEvent* event) {
    co_await EventBaseDataManager::RefreshEventConfigs();
    co_await event->Renew();
}
RunSource SourceOf(const SummonEvent& event) {
    return RunSource(
        event.run, [code = event.code] { return EventBaseDataManager::RunOf(code); },
        [&event] { return AskFor(&event); });
}

}  // namespace

const SummonEvent SummonEvent::Christmas{.code = "Christmas2025",
                                         .run = "snow",
                                         .type = "Christmas",
                                         .ticket = EnumMaterial::ChristmasBell,
                                         .coin = EnumMaterial::ChristmasHat,
                                         .core = EnumMaterial::ChristmasDemonCore,
                                         .packs = {49, 50},
                                         .passInStore = 540,
                                         .passMaterial = EnumMaterial::ChristmasPass,
                                         .passCard = Value<EventPassCardDto>{"event.pass"},
                                         .countsDraws = true,
                                         .draw = christmasDraws};
const SummonEvent SummonEvent::Relics{.code = "RelicSummon",
                                      .run = "relics",
                                      .type = "RelicSummon",
                                      .ticket = EnumMaterial::StarForgeHammer,
                                      .coin = EnumMaterial::SpiritGoldIngot,
                                      .core = 0,
                                      .packs = {56, 57},
                                      .passInStore = 557,
                                      .passMaterial = EnumMaterial::RelicSummonPass,
                                      .passCard = Value<EventPassCardDto>{"event.passRelicSummonPass"},
                                      .countsDraws = false,
                                      .draw = relicDraws};
const std::vector<const SummonEvent*> SummonEvent::All{&Christmas, &Relics};

namespace {

const RunSource snow = SourceOf(SummonEvent::Christmas), relics = SourceOf(SummonEvent::Relics);

// Nothing counts before the player has been shown that the event is on.
QuestGate GateOf(const SummonEvent& event) {
    return QuestGate(event.code, event.run, QuestGate::EachRun, 0, [&event] {
        const EventBaseDto* config = event.Config();
        return config && EventBaseDataManager::BegunAt(*config) > 0;
    });
}
const QuestGate christmasQuests = GateOf(SummonEvent::Christmas), relicQuests = GateOf(SummonEvent::Relics);

}  // namespace

const RemoteEventData& SummonEvent::Data() const {
    const EventBaseDto* config = Config();
    return SummonProgress::Instance().ofEvent[config ? config->id : 0];
}

engine::Task<bool> SummonEvent::Renew() const {
    const EventBaseDto* config = Config();
    if (!config) co_return false;
    KeepPass();
    GetEventDataReqDto ask{.eventId = config->id, .unlockTime = EventBaseDataManager::BegunAt(*config)};
    for (const int material :  // of any event: the server knows what others count
         {EnumMaterial::ChristmasBell, EnumMaterial::ChristmasHat, EnumMaterial::ChristmasDemonCore})
        ask.materialCodes.push_back(MaterialDataManager::AssetCode(material));
    const auto data = co_await EventBaseApi::GetEventData(ask);
    if (data) SummonProgress::Instance().ofEvent[ask.eventId] = *data;
    co_return bool(data);
}

SummonEvent::DrawTrade::Result SummonEvent::Draw(int count) const {
    const EventBaseDto* config = Config();
    return draw({.eventId = config ? config->id : 0, .drawCount = count});
}

QuestList SummonEvent::Quests() const {
    return {.category = code,
            .run = run,
            .source = {"get", "home_window", std::string("quest_") + type, "", "material"},
            .code = "achieve"};
}

// Each is known by what it takes.
Ladder SummonEvent::Milestones() const {
    const std::string name = ReportText::Lower(code);
    return {.key = "event.milestone",
            .run = run,
            .source = {"claim", "home_window", name + "_window", name + "_mileStone", "material"},
            .steps =
                [this] {
                    std::vector<LadderStep> steps;
                    if (const EventBaseDto* config = Config())
                        for (const MilestoneConfigDto& each : config->milestoneConfigs)
                            steps.push_back({each.drawCount, each.drawCount, {each.reward}});
                    std::ranges::sort(steps, {}, &LadderStep::need);
                    return steps;
                },
            .reached = [this]() -> std::int64_t { return countsDraws ? Data().drawCount : Data().bless; },
            .claimed =
                [this] {
                    std::vector<Ladder::Claim> claims;
                    for (const int need : ClaimedMilestones.Get(Run().id)) claims.push_back({need});
                    return claims;
                },
            .record =
                [this](const Ladder::Claim& claim) {
                    const std::string id = Run().id;
                    std::vector<int> claimed = ClaimedMilestones.Get(id);
                    claimed.push_back(claim.id);
                    ClaimedMilestones.Set(id, claimed);
                },
            .code =
                [this](const Ladder::Claim& claim) {
                    return fmt::format("event.{}.{}.milestone.{}", code, Run().id, claim.id);
                }};
}

}  // namespace kelvrax
