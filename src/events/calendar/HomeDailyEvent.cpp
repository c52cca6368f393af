// The page of daily events: a wide tile for each that is there.
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Dots.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/events/EventRun.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "framework/events/NavigationEvents.h"
#include "net/DailyEventApi.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/home/DotView.h"
#include "ui/home/Entrance.h"
#include "ui/home/HomeTab.h"
#include "ui/home/TellLock.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

using Tile = const Entrance*;

// Null if the tables have no such module; callers have to check.
const DRSettingUnlockModel* ModuleOf(Tile tile) {
    return GetData<DataSettingUnlockModel>().GetUnlockModelByName(tile->module);
}

// Events are there while they are on, for those who have reached them; everything else tells how to get there.
bool IsThere(Tile tile) {
    // Entrances without a run are permanent and are listed even while locked, so the tile can tell
    // how to unlock them. The unlock and IsVip checks concern events alone.
    if (tile->run.empty()) return true;
    return Runs::Find(tile->run).IsOn() && MemberDataManager::IsUnlocked(tile->module) && !KeyValueDataManager::IsVip();
}

// The tiles point to the entries of Entrances::All() and copy nothing, so they hold just as long
// as those entries stay where they are. The loop has to bind by reference for the same reason.
std::vector<Tile> Tiles() {
    std::vector<Tile> tiles;
    for (const auto& [name, entrance] : Entrances::All())
        if (IsThere(&entrance)) tiles.push_back(&entrance);
    // Entries without a module go last; equal ones keep the order in which All() lists them.
    std::ranges::stable_sort(tiles, {}, [](Tile tile) {
        const DRSettingUnlockModel* module = ModuleOf(tile);
        return module ? module->Sequence : INT32_MAX;
    });
    return tiles;
}

class HomeDailyEntrance final : public ItemView<Tile> {
    UI_NODE(Button, btnSelf);
    UI_NODE(Node, imgScene);
    UI_NODE(Node, imgIcon);
    UI_NODE(Node, bg0);
    UI_NODE(Node, bg1);
    UI_NODE(Label, txtName);
    UI_NODE(Label, lockedText);
    UI_NODE(List<RewardsDto>, rewardsNode);
    UI_NODE(Label, difficultText);
    UI_NODE(Node, attemptNode);
    UI_NODE(Node, attemptIcon);
    UI_NODE(Label, attemptText);
    UI_NODE(Node, timeNode);
    UI_NODE(TimerWrapper, timerText);
    UI_NODE(Node, finishNode);
    UI_NODE(TimerWrapper, finishText);
    UI_NODE(Node, seasonObj);
    UI_NODE(Label, seasonText);
    UI_NODE(DotView, redTip);

    void OnInit() override {
        // Otherwise a tap on a reward would not reach the tile's button.
        rewardsNode.GetNode().SetTouchable(false);  // they lie in the middle of the tile
        Click(btnSelf, [this] {
            // Read at the tap, not kept from OnInit, so it is the tile shown at that time. The
            // lock is checked then as well, as it may have changed since OnShow.
            const Tile tile = Data();
            if (!MemberDataManager::IsUnlocked(tile->module)) return TellLock(tile->module);
            tile->open();
            return true;
        });
    }

    void OnShow() override {
        const Tile tile = Data();
        const DRSettingUnlockModel* module = ModuleOf(tile);
        const bool isOpen = MemberDataManager::IsUnlocked(tile->module);
        if (!tile->scene.empty()) Markup::Set(imgScene, "src", tile->scene);
        // What the entrance brings itself wins over the module's picture; with neither, the empty
        // value is set. The name below follows the same rule.
        Markup::Set(imgIcon, "src", !tile->icon.empty() || !module ? tile->icon : module->UnlockImage);
        txtName.SetTerm(!tile->name.empty() || !module ? tile->name : module->Title);
        bg0.SetActive(isOpen);
        bg1.SetActive(!isOpen);
        if (!isOpen && module) lockedText.SetText(GetData<DataSettingUnlockModel>().findDesc(module->Id).value_or(""));
        // An entrance without rewards shows an empty list, which also clears what the item showed
        // before.
        rewardsNode.Show(tile->rewards ? tile->rewards() : std::vector<RewardsDto>());
        difficultText.GetNode().SetActive(tile->level != nullptr);
        if (tile->level) difficultText.SetText(tile->level());
        ShowAttempts(*tile);
        ShowRun(*tile);
        redTip.Follow(isOpen ? tile->dot : "");
    }

    void ShowAttempts(const Entrance& tile) {
        attemptNode.SetActive(tile.attempts != nullptr);
        // The function is optional and must not be called when it isn't set.
        if (!tile.attempts) return;
        const Entrance::Attempts attempts = tile.attempts();
        Markup::Set(attemptIcon, "src", attempts.icon);
        attemptText.SetText(fmt::format("{}/{}", attempts.left, attempts.most));
    }

    void ShowRun(const Entrance& tile) {
        // An entrance without a run gets a default one, so the lines below need no case of their
        // own for it.
        const EventRun run = tile.run.empty() ? EventRun() : Runs::Find(tile.run);
        const bool isLate = run.Now() == EventRun::Late;
        // A run that is on shows its time left, one that is late shows the finish clock instead,
        // and one that is neither shows no clock. Daily entrances keep the first clock in each
        // case.
        timeNode.SetActive(tile.isDaily || (run.IsOn() && !isLate));
        finishNode.SetActive(isLate);
        for (TimerWrapper* time : {&timerText, &finishText})
            time->SetEndAt(
                run.EndsAt(), [] { return false; }, TimerWrapper::ClockFormat);
        // Has to come after the loop, which has just set this clock to the end of the run; a daily
        // entrance counts down to the new day instead.
        if (tile.isDaily) timerText.SetEndAtNewDay(TimerWrapper::ClockFormat);
        const int season = tile.season ? tile.season() : 0;
        seasonObj.SetActive(season > 0);
        seasonText.SetTerm("dailyhub.season", season);
    }
};
REGISTER_ITEM(HomeDailyEntrance);

class HomeDailyEvent final : public Form<QuestGoToPagesEventArgs> {
    UI_NODE(Button, btnEventShop);
    UI_NODE(Button, btnEventCalendar);
    UI_NODE(List<Tile>, bossContent);

    void OnInit() override {
        Click(btnEventShop, [] { OpenUIForm(EnumUIForm::IslandExchangeShop); });
        Click(btnEventCalendar, &HomeDailyEvent::ShowCalendar);
    }
    void OnOpen() override {
        bossContent.Show(Tiles());
        // Both signals build the list from scratch, because a run that starts or ends and a module
        // that unlocks can add or remove tiles, not just change them.
        On<RunEventArgs>([this](const RunEventArgs&) { bossContent.Show(Tiles()); });
        On<PlayerChangedEventArgs>([this](const auto&) { bossContent.Show(Tiles()); });  // attempts, difficulties
    }

    // Asks until there is an answer or the player declines to retry. The request data is made once
    // and lives in the coroutine across all rounds.
    Task<> ShowCalendar() {
        const CurrentUserInfoManager& user = CurrentUserInfoManager::Instance();
        const EventCalendarAsk ask{user.Channel, user.UserId};
        for (bool again = true; again;) {
            auto wait = std::make_unique<NetWait>();
            const auto calendar = co_await GetEventCalendarInfo(ask);
            // Takes the waiting screen away before the calendar or the question opens, so that it
            // doesn't lie over them; the next round makes a new one.
            wait.reset();
            // The cast drops the form that OpenUIForm returns, as this task has no result.
            if (calendar) co_return void(OpenUIForm(EnumUIForm::EventCalendar, *calendar));
            again = co_await AskToRetry();
        }
    }
};
REGISTER_FORM(HomeDailyEvent);

// Those that no event of their own tells of.
const HomeTabDot tiles(HomeTab::DailyEvents, "tiles", [] {
    // Works from a fresh list at each call, so it doesn't need the page to be open. The unlock
    // check is for the permanent tiles, which are listed while locked; for events IsThere has made
    // it already.
    return std::ranges::any_of(Tiles(), [](Tile tile) {
        return !tile->dot.empty() && MemberDataManager::IsUnlocked(tile->module) && Dot::IsDue(tile->dot);
    });
});

}  // namespace
}  // namespace kelvrax
