// The quests of a game's day. One tap takes all that are done; in golf the guild's stand on a page of their own.
#include "data/player/tasks/QuestGate.h"
#include "minigames/hall/MiniGameForm.h"
#include "minigames/hall/MiniGameTaskController.h"
#include "social/guild/quests/GuildQuests.h"
#include "ui/ItemView.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/home/DotView.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// The page for a game's own quests, and the base of golf's page. The items below reach it as their
// owner, so both forms serve the same rows.
class MiniGameTasks : public MiniGameForm {
    UI_NODE(Node, timeNode);
    UI_NODE(Node, finishNode);
    UI_NODE(TimerWrapper, timerWrapper);

protected:
    // Virtual because the list hangs on another node in golf's layout, while OnRefresh() here
    // fills it for both.
    virtual List<QuestDto>& Quests() { return Bind<List<QuestDto>>("taskContent"); }
    void OnRefresh() override {
        // While quests count, the clock runs to the new day, when other quests come. Otherwise the
        // finish node replaces it and the timer loses its end.
        const bool counts = MayGo();
        timeNode.SetActive(counts);
        finishNode.SetActive(!counts);
        if (counts)
            timerWrapper.SetEndAtNewDay(TimerWrapper::ClockFormat);
        else
            timerWrapper.SetEndAt(std::nullopt);
        Quests().Show(MiniGameTaskController::GetMiniGameDailyTask(Game()));
    }

public:
    bool MayGo() const { return QuestGate::Of(Game().name).counts; }
    void DoClaimAllPersonalTaskRewards() { ShowRewards(QuestController::ClaimAll(Game().Quests())); }
    // Takes the task by value, as the row it was tapped on can be filled anew while the server is
    // asked.
    Task<> ReceiveGuildRewards(MiniGameGuildTaskResp task) {
        std::vector<RewardsDto> given;
        {
            // Lives in a block of its own, so that the wait is over before the rewards are shown.
            const NetWait wait;
            given = co_await MiniGameTaskController::ReceiveGuildRewards(Game(), std::move(task));
        }
        ShowRewards(given);
    }
};
REGISTER_FORM(MiniGameTasks);

// Adds the guild's quests to the personal ones. What it shows of them comes from the controller's
// singleton, so an answer fetched elsewhere, at start for one, can be on screen before its own
// request returns.
class GolfTask final : public MiniGameTasks {
    UI_NODE(List<MiniGameGuildTaskResp>, guildTaskParent);
    UI_NODE(Node, guildTaskTipNode);
    UI_NODE(Label, guildTaskTipText);
    UI_NODE(DotView, guildBtnTip);
    UI_NODE(DotView, personalBtnTip);

    List<QuestDto>& Quests() override { return Bind<List<QuestDto>>("personalTaskParent"); }
    void OnInit() override {
        Click(Bind<Button>("guildTaskTabBtn"), [this] { ShowPage(true); });
        Click(Bind<Button>("personalTaskTabBtn"), [this] { ShowPage(false); });
    }
    void OnOpen() override {
        // The base's opening has to be called by hand, as this override replaces it.
        MiniGameForm::OnOpen();
        guildBtnTip.Follow("golf.tasks.guild");
        personalBtnTip.Follow("golf.tasks.own");
        Run(LoadGuildTasks());
    }
    void OnRefresh() override {
        MiniGameTasks::OnRefresh();
        constexpr int NoGuild = 622;
        const auto& guild = MiniGameTaskController::Instance();
        // A code other than 0 wins over stored quests, which may be old then. 622 becomes the
        // status 1, no guild, and other codes become -1, a failed connection. With code 0 and
        // nothing stored yet, the guild's page is left as it is.
        if (guild.GuildTasksCode != 0)
            ShowGuildTasks({.guildStatus = guild.GuildTasksCode == NoGuild ? 1 : -1});
        else if (guild.GuildTasks)
            ShowGuildTasks(*guild.GuildTasks);
    }

    // Switches tab and content together: what belongs to one page is shown exactly when the
    // other's is hidden.
    void ShowPage(bool ofGuild) {
        for (const char* part : {"guildTaskTab", "guildTaskNode"}) Bind<Node>(part).SetActive(ofGuild);
        for (const char* part : {"personalTaskTab", "personalTaskNode"}) Bind<Node>(part).SetActive(!ofGuild);
    }
    Task<> LoadGuildTasks() { co_await MiniGameTaskController::RefreshGuildTaskInfo(Game()); }
    void ShowGuildTasks(const GolfTaskInfoResp& told) {
        // 0 means that the player has a guild. Otherwise the tip takes the place of the list, with
        // one text for the status 1 and another for the rest.
        const bool has = told.guildStatus == 0;
        guildTaskTipNode.SetActive(!has);
        guildTaskParent.GetNode().SetActive(has);
        if (!has)
            guildTaskTipText.SetTerm(told.guildStatus == 1 ? "Tip/You are not in any guild. Please join a guild first."
                                                           : "Home/Connection error.Please retry");
        // Also runs without a guild: the statuses made up in OnRefresh() carry no quests, so older
        // rows don't stay behind the tip.
        guildTaskParent.Show(told.guildTasks);
    }
};
REGISTER_FORM(GolfTask);

class PersonalTaskItem final : public ItemView<QuestDto> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);

    void OnInit() override {
        // The button sits on one quest but claims for the whole page, so the row's own data plays
        // no part.
        Click(claimBtn, [this] { Owner<MiniGameTasks>().DoClaimAllPersonalTaskRewards(); });
        Click(goNowBtn, [this] {
            GoToQuest(Data());
            Owner<MiniGameTasks>().Close("");
        });
    }
    // Asks the gate by the quest's kind, where the guild's rows ask for the game of the page.
    void OnShow() override { ShowQuest(*this, Data(), QuestGate::OfKind(Data().TaskEnum).counts); }
};
REGISTER_ITEM(PersonalTaskItem);

// A guild quest is turned into a QuestDto for showing and for going there, so both kinds of row
// share ShowQuest() and GoToQuest(). Claiming keeps the original, whose category and id the server
// needs.
class GuildTaskItem final : public ItemView<MiniGameGuildTaskResp> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);

    void OnInit() override {
        // Unlike the personal rows, this claims just the quest of its own row.
        Click(claimBtn, [this] { return Owner<MiniGameTasks>().ReceiveGuildRewards(Data()); });
        Click(goNowBtn, [this] {
            GoToQuest(GuildTaskController::ToQuest(Data()));
            Owner<MiniGameTasks>().Close("");
        });
    }
    void OnShow() override { ShowQuest(*this, GuildTaskController::ToQuest(Data()), Owner<MiniGameTasks>().MayGo()); }
};
REGISTER_ITEM(GuildTaskItem);

}  // namespace
}  // namespace kelvrax
