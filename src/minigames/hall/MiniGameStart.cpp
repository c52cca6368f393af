// How the player gets to a game: its tile among the daily events, and the dialog that invites once for each run.
#include <list>
#include <set>

#include "data/player/Dots.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/Session.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/DateTimeUtility.h"
#include "home/popups/UnlockModelController.h"
#include "minigames/hall/MiniGameController.h"
#include "ui/home/Entrance.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

// Keyed by the run and not by the game, so a new run of the same game invites again.
const Value<bool> Invited{"uiForm.island.start.show."};  // by the run's id
// Bridges the time until the stored flag is written. Without it, a home check made in between
// would find the same dialog due again.
struct JustInvited : engine::Singleton<JustInvited> {
    std::set<std::string> runs;  // also while nothing can be stored
};

// 0 stands for no season, both without a config and with a config that names none. The dialog
// hides its season label on it.
int Season(const MiniGame& game) {
    const MiniGameDetailInfoResp* config = game.Config();
    return config ? config->baseInfo.seasonIndex.value_or(0) : 0;
}

// ---- the tiles

std::vector<RewardsDto> Prizes(const MiniGame& game) {
    const MiniGameDetailInfoResp* config = game.Config();
    if (!config) return {};
    std::vector<RewardsDto> prizes = RewardUtil::Read(config->entranceReward, false);
    // The tile shows kinds of prizes, so the amounts read from the config are dropped here.
    for (RewardsDto& prize : prizes) prize.SetCount(0);  // what the game is known for, however much of it
    return prizes;
}

// Due while the game is open and the player still holds a ticket for it. The lambdas keep a
// reference to the game, so the objects behind MiniGame::All() have to outlive this list.
const std::list<Dot> tickets = [] {
    std::list<Dot> all;
    for (const MiniGame& game : MiniGame::All())
        all.emplace_back(game.DotName("tickets"), [&game] {
            return game.Run().Now() == EventRun::Open && MaterialDataManager::GetMaterialCount(game.ticket) > 0;
        });
    return all;
}();

const Dot wheelTokens("golf.wheel", [] {
    return MiniGame::Get("golf").Run().Now() == EventRun::Open &&
           MaterialDataManager::GetMaterialCount(EnumMaterial::GolfWheelToken) > 0;
});

// While the nest closes late its tile is silent, and dragon balls can wait.
const Dot nest("nest", [] {
    // Due as soon as one of the five dots of the dragon game is. Another dot of that game reaches
    // the tile when its name is added to this array.
    const MiniGame& dragon = MiniGame::Get("dragon");
    return dragon.Run().Now() == EventRun::Open &&
           std::ranges::any_of(std::array{"tickets", "tasks", "shop", "points", "pass"},
                               [&](const char* of) { return Dot::IsDue(dragon.DotName(of)); });
});

// Takes the id by value, so that the coroutine has its own copy while it waits. Whether the player
// really got in is dropped, as the tile has nothing to close.
Task<> EnterFromTile(std::string run) {
    co_await MiniGameController::Enter(std::move(run));
}
// Runs once while the program starts; the bool exists just to have the loop run then. The dragon's
// tile follows the dot "nest" above, the others the dot named like their run.
const bool tiles = [] {
    for (const MiniGame& game : MiniGame::All())
        Entrances::Add(game.name, {.module = game.name,
                                   .run = game.run,
                                   .dot = std::string_view(game.run) == "dragon" ? "nest" : game.run,
                                   .scene = game.look,
                                   .rewards = [&game] { return Prizes(game); },
                                   .season = [&game] { return Season(game); },
                                   .open = [&game] { EnterFromTile(game.run).Start(); }});
    return true;
}();

// ---- the dialogs

class MiniGameStart final : public Form<> {
    UI_NODE(Button, startBtn);
    UI_NODE(Button, headImgBtn);
    UI_NODE(Label, seasonText);
    UI_NODE(Label, limitDateText);

    void OnInit() override {
        Click(headImgBtn, [this] { Close(); });
        Click(startBtn, &MiniGameStart::Start);
    }

    void OnOpen() override {
        const EventRun run = MiniGame::Of(*this).Run();
        // Noted when the dialog opens, not when Invitations() lists it, so an invitation that was
        // listed but didn't open stays due. The set comes before the store, which may happen
        // later.
        JustInvited::Instance().runs.insert(run.id);
        StoreNowOrLater([id = run.id] { Invited.Set(id, true); });
        // The date below reads phases.front(), which is undefined on an empty list, so a run
        // without phases has to leave here. It leaves after it was noted, and so doesn't come back
        // at the next check.
        if (run.phases.empty()) return Close("");
        const auto day = [](std::int64_t ms) {
            return DateTimeUtility::Format(DateTime(std::chrono::milliseconds(ms)), "yyyy-MM-dd HH:mm:ss");
        };
        // Ends with the first phase, not with the last: later phases are not part of the time
        // shown. Both values are milliseconds since the epoch.
        limitDateText.SetText(fmt::format("{}-{}(UTC+0)", day(run.start), day(run.phases.front().end)));
        const int season = Season(MiniGame::Of(*this));
        seasonText.GetNode().SetActive(season > 0);
        seasonText.SetTerm("dailyhub.season", season);
        // The run can end while the dialog is up, and then the invitation goes with it.
        On<RunEventArgs>([this](const RunEventArgs&) {
            if (MiniGame::Of(*this).Run().Now() != EventRun::Open) Close("");
        });
    }

    // On the way to the game it stays, so that home has no time for its next dialog.
    Task<> Start() {
        const MiniGame& game = MiniGame::Of(*this);
        // Asked again at the tap, since the run may have left its open phase since the dialog came
        // up.
        if (game.Run().Now() != EventRun::Open) co_return Close("");
        const bool enters = co_await MiniGameController::Enter(game.run);
        if (!enters) Close("");
    }
};
REGISTER_FORM(MiniGameStart);

// A game is due when it can be played now, its module is there and unlocked, and neither the
// stored flag nor this session's set knows the run. The dialog to open goes out as the form id of
// game.forms.start.
std::vector<UnlockModelDto> Invitations(const std::vector<UnlockModelDto>& modules) {
    std::vector<UnlockModelDto> due;
    for (const MiniGame& game : MiniGame::All()) {
        const bool isOpen = MiniGameController::CheckInCycleAndVip(game) && !Invited.Get(game.Run().id);
        const UnlockModelDto* module = UnlockModelController::Find(modules, game.name);
        if (!isOpen || !module || !module->Unlock || JustInvited::Instance().runs.contains(game.Run().id)) continue;
        due.push_back({.ModelEnum = std::string("Dialog").append(game.name).append("Start"),
                       .Unlock = true,
                       .PlaySpine = true,
                       .IsForcePop = 1,
                       .FormId = static_cast<int>(MiniGame::Id(game.forms.start))});
    }
    return due;
}
// Home gets the function, not a list, so what is due can be worked out anew at a later call.
const bool invitations = engine::Registry<HomeDialogs>::Add("mini-games", {Invitations});

// ---- their modules

// Except golf they unlock only while they can be played.
class MiniGameUnlock final : public SpecialUnlockHandler {
public:
    explicit MiniGameUnlock(const char* run) : run_(run) {}

private:
    // Answers false to hold the module back while the game can't be played. Otherwise it returns
    // nullopt, which is no verdict of its own and not the same as true.
    std::optional<bool> CanUnlock() override {
        if (MiniGameController::CheckInCycleAndVip(MiniGame::Get(run_))) return std::nullopt;
        return false;
    }
    // Not a copy: the text must outlive the handler, as the string literals below do.
    const char* const run_;
};
const bool modules = [] {
    for (const auto& [module, run] : {std::pair(48, "island"), {70, "bingo"}, {84, "dragon"}})
        SpecialUnlockHandler::Register("Common", module, std::make_unique<MiniGameUnlock>(run));
    return true;
}();

}  // namespace
}  // namespace kelvrax
