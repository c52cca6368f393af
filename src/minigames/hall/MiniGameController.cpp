/*
 * Keeps the configs of the mini-games up to date and takes the player into a game and home again.
 * The configs are fetched at start and again by RunRenewal, merged with what is already known, and
 * stored; RunOf then turns them into runs. Enter loads the player's standing, lets the game
 * prepare itself and changes the scene behind a transition. A refusal or the end of a run leads to
 * one shared question about going home, and isStaying remembers a refusal of it for TellEnd.
 */
#include "minigames/hall/MiniGameController.h"

#include <list>

#include "data/player/Dots.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/store/DataStore.h"
#include "engine/base/Log.h"
#include "framework/ConfigComponent.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "minigames/hall/MiniGameReports.h"
#include "minigames/hall/MiniGameTaskController.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using engine::Task;
using Config = MiniGameDetailInfoResp;

// Without a config, or with its cycle, start or end missing, the run is empty.
EventRun RunOf(const MiniGame& game) {
    const Config* config = game.Config();
    if (!config) return {};
    const MiniGameBaseInfo& base = config->baseInfo;
    if (!base.cycleId || !base.startTime || !base.endTime) return {};
    // The last argument is how long the game stays late: an end at 1000 and a close at 1600 give
    // 600. Without a close time it is 0.
    return EventRun::Of(std::to_string(*base.cycleId), *base.startTime, *base.endTime,
                        base.closeTime.value_or(*base.endTime) - *base.endTime);
}

bool isStaying = false;  // until they go home

Task<> AskToGoHome() {
    const bool sure = co_await AskPlayer("Tips", MiniGameController::CycleEnded, "Return", "No");
    isStaying = !sure;
    if (sure) MiniGameController::GoHome();
}

Task<> AskForRuns() {
    co_await MiniGameController::InitMiniGameBaseInfo();
}

// The sources keep references to rows of the table, which lives as long as the program.
const std::list<RunSource> runs = [] {
    std::list<RunSource> all;
    for (const MiniGame& game : MiniGame::All())
        all.emplace_back(
            game.run, [&game] { return RunOf(game); }, AskForRuns);
    return all;
}();
const StartStep loading(StartTurn::Loads, "the mini-games", AskForRuns);

// Runs that nobody knows of, or that were over when they were first looked at, can't say that another one has begun.
class RunRenewal {
public:
    void operator()(engine::FrameTime frame) {
        constexpr float Second = 1, Pause = 120;
        sinceLook_ += frame.real;
        sinceAsk_ += frame.real;
        if (sinceLook_ < Second) return;
        sinceLook_ = 0;
        // Only a request resets sinceAsk_, so after a long quiet time a run that ends is noticed
        // within about a second, while repeated requests stay 120 seconds apart.
        if (sinceAsk_ < Pause || !std::ranges::any_of(MiniGame::All(), IsOld)) return;
        sinceAsk_ = 0;
        AskForRuns().Start();
    }

private:
    // A late run isn't old yet, so it causes no request.
    static bool IsOld(const MiniGame& game) {
        const std::string_view now = RunOf(game).Now();
        return now == EventRun::Unknown || now == EventRun::Over;
    }
    // Starts beyond the pause, so the first look may ask at once.
    float sinceLook_ = 0, sinceAsk_ = 1000;
};
const bool renewing = PlayerWork::Add(RunRenewal());

std::string PaidDuring(const MiniGameBaseInfo& run, int pass) {
    std::string paid = "0";
    // Order times are multiplied by 1000 to compare with the run's milliseconds. The start counts,
    // the close doesn't, and the late phase lies within. Of several matching orders the last one
    // stays; "0" means none. If the run has no close time, no order matches.
    for (const OrderRecord* order : OrderDataManager::GetStanding(GetData<DataStore>().GetData(pass)->ProductId))
        if (order->RechargeTime * 1000 >= run.startTime && order->RechargeTime * 1000 < run.closeTime)
            paid = order->TransactionID;
    return paid;
}

// Within one run the player's pass is what this device knows of it. When a clock that was ahead has brought another run
// in between, the orders tell.
void KeepPass(Config& told) {
    const MiniGame* game = MiniGame::Find(told.miniGameEnum);
    if (!game) return;
    const Config* known = game->Config();
    // Must run before the new configs are stored, because the known one is read from that same
    // store. For an unchanged cycle the pass is copied over, or the replacement would lose it.
    if (!known || known->baseInfo.cycleId != told.baseInfo.cycleId) {
        told.PassPremiumOrderId = PaidDuring(told.baseInfo, game->passes[0]);
        told.PassUltimateOrderId = PaidDuring(told.baseInfo, game->passes[1]);
        told.PassForceUpdateTime = "0";
        return;
    }
    told.PassPremiumOrderId = known->PassPremiumOrderId;
    told.PassUltimateOrderId = known->PassUltimateOrderId;
    told.PassForceUpdateTime = known->PassForceUpdateTime;
}

// An answer with a gap ends no game, and takes nobody's pass.
void KeepUntold(std::vector<Config>& told) {
    for (const MiniGame& game : MiniGame::All()) {
        const Config* known = game.Config();
        // Only games absent from the answer are added, so no game gets a second config.
        if (!known || std::ranges::count(told, game.name, &Config::miniGameEnum) > 0) continue;
        told.push_back(*known);
        told.back()._id = 0;
    }
}

}  // namespace

Task<bool> MiniGameController::InitMiniGameBaseInfo() {
    const auto answer = co_await MiniGameApi::GetMiniGameConfigs();
    // A failed request is logged only if no configs are stored. Either way false is returned and
    // the stored ones stay.
    if (answer ? answer->empty() : Collection<Config>::All().empty()) engine::Log::Error("小游戏配置信息未配置");
    if (!answer || answer->empty()) co_return false;
    std::vector<Config> configs = *answer;
    for (Config& config : configs) {
        KeepPass(config);
        // Offers with an equal sequence keep the server's order.
        std::ranges::stable_sort(config.exchangeShops, {}, &ExchangeShopInfoDto::sequence);
    }
    KeepUntold(configs);
    StoreToShow([&configs] { Collection<Config>::Replace(configs); });
    // Comes after the storing, because game.Config() reads what is stored.
    for (const MiniGame& game : MiniGame::All())
        if (const Config* config = game.Config(); config && !config->baseInfo.cycleId) UpdateSeasonData(game, nullptr);
    Fire(DotsChanged{});
    co_return true;
}

Task<bool> MiniGameController::Load(const MiniGame& game) {
    const int code = co_await game.load();
    if (code != 0) co_return false;
    UpdateSeasonData(game, &game.info());
    const Config* config = game.Config();
    // Configs are fetched again if there is none, if the standing belongs to another cycle, or if
    // the seasons differ. The outcome isn't checked, so Load can return true while Info is still
    // null; callers have to test it, as Enter does.
    const bool isOld = !config || !game.Info() || config->baseInfo.seasonIndex != game.Info()->seasonIndex;
    if (isOld) co_await InitMiniGameBaseInfo();
    // The fetch takes its list by move, and the table's own must stay intact.
    std::vector<int> materials = game.kept;
    co_await MaterialSync::Instance().FetchRemoteMaterial(std::move(materials));
    MiniGameTaskController::Begin(game);
    Fire(DotsChanged{});
    co_return true;
}

// The run is taken by value, as the coroutine may still need it after the caller's string is gone.
Task<bool> MiniGameController::Enter(std::string run) {
    const MiniGame& game = MiniGame::Get(run);
    if (KeyValueDataManager::IsVip()) {
        ShowTip("You are an unauthorized user. Access to this module is prohibited.");
        co_return false;
    }
    {
        // The wait ends with this block, before the transition begins, and also on each early
        // return inside.
        const NetWait wait;
        const bool known = co_await Load(game);
        if (!known || !game.Info()) {
            ShowNoAnswer();
            co_return false;
        }
        // A game without an entry needs no preparation. If an entry's prepare returns false, the
        // player stays here and nothing more is said.
        if (const MiniGameEntry* entry = engine::Registry<MiniGameEntry>::Find(run)) {
            const bool ready = co_await entry->prepare();
            if (!ready) co_return false;
        }
    }
    ReportWindow(game, "monopoly");
    game.cover([scene = game.scene] { Fire(ChangeSceneEventArgs{.SceneId = scene, .CurrentWorldId = 1}); });
    co_return true;
}

void MiniGameController::SetPoints(const MiniGame& game, std::int64_t points) {
    game.setPoints(points);
    // Listeners are told after the commit, so that they read the new points.
    DBComponent::AfterCommit([] { Fire(DotsChanged{}); });
}

bool MiniGameController::CheckInCycleAndVip(const MiniGame& game) {
    return game.Run().Now() == EventRun::Open && !KeyValueDataManager::IsVip();
}

// Not the opposite of CheckInCycleAndVip: before a run opens, both are false.
bool MiniGameController::CheckInDelayClose(const MiniGame& game) {
    const std::string_view now = game.Run().Now();
    return now == EventRun::Late || now == EventRun::Over;
}

// A code that isn't listed here brings no message.
void MiniGameController::TellRefusal(const MiniGame& game, int code) {
    if (code == MiniGameApi::GoHome) DoBackHome();
    if (code == MiniGameApi::IsOver) ShowTip(game.over);
    if (code == MiniGameApi::NotEnough) TellMissing(game.ticket);
    if (code == Reply<Nothing>::NoAnswer) ShowNoAnswer();
}

void MiniGameController::DoBackHome() {
    static Ref<engine::Routine> asking;  // several answers may say so at once
    if (!asking) asking = AskToGoHome().Start();
}

void MiniGameController::TellEnd(const MiniGame& game) {
    // Silent only while the run is late and the player chose to stay. Once it is over, the
    // question comes again.
    if (!isStaying || game.Run().Now() != EventRun::Late) DoBackHome();
}

void MiniGameController::GoHome() {
    // The choice to stay holds for one visit, so the next one may ask again.
    isStaying = false;
    CATransition::Show([] {
        Fire(ChangeSceneEventArgs{.SceneId = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene()),
                                  .CurrentWorldId = 1});
    });
}

}  // namespace kelvrax
