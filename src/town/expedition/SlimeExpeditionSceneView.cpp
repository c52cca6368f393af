// The map of the expeditions, with a marker for each task of today and for each that is still out.
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/GuideSpines.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/base/While.h"
#include "engine/device/Device.h"
#include "framework/ConfigComponent.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/ModeEvents.h"
#include "framework/events/NavigationEvents.h"
#include "framework/events/ShopEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/AppLovinUtility.h"
#include "town/expedition/ExpeditionBox.h"
#include "town/expedition/ExpeditionForms.h"
#include "town/expedition/ExpeditionMarker.h"
#include "town/expedition/ExpeditionReports.h"
#include "town/expedition/SlimeExpeditionController.h"
#include "ui/CATransition.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/guide/PointAt.h"
#include "ui/guide/Say.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/rewards/Unseen.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// The day's tasks are read from Expeditions at each Refresh, while the guide's task lives only in
// guide_. Every change must therefore end in a Refresh, or the markers keep showing, and handing
// on, the old state.
class SlimeExpeditionSceneView final : public Form<> {
    UI_NODE(MaterialCounter, textGold);
    UI_NODE(MaterialCounter, textDiamond);
    UI_NODE(Node, iconGold);
    UI_NODE(Node, iconZuanshi);
    UI_NODE(Button, CloseBtn);
    UI_NODE(Button, buildBtn);
    UI_NODE(Label, buldLevelTmp);
    UI_NODE(Node, upgradeParticle);
    UI_NODE(ExpeditionBox, rightboxBtn);
    UI_NODE(Node, boxOpen);
    UI_NODE(Button, freeRefreshBtn);
    UI_NODE(Node, freeGreyBtn);
    UI_NODE(Label, freeRefreshTimesTmp);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Node, adIcon);
    UI_NODE(Node, adTicketIcon);
    UI_NODE(Label, expeditionTimesTmp);
    UI_NODE(Button, monthCardBtn);
    UI_NODE(Button, debugTestBtn);
    UI_NODE(Button, btnRule);
    UI_NODE(Button, btnRuleClose);

    void OnInit() override {
        // The position in this vector is the TaskPosIndex of a task: taskItem0 to taskItem19 stand
        // for 0 to 19.
        for (int i = 0; i < 20; ++i) places_.push_back(&Bind<List<ExpeditionMarker>>("taskItem" + std::to_string(i)));
        textGold.Count(EnumMaterial::gold, iconGold);
        textDiamond.Count(EnumMaterial::gem, iconZuanshi);
        // The flag is read at the tap, not here, so one set of handlers serves during the guide
        // and after it.
        const auto unlessGuided = [this](auto action) {
            return [this, action] {
                if (!isGuiding_) action();
            };
        };
        Click(CloseBtn, unlessGuided([] {
                  CATransition::Show([] {
                      Fire(ChangeSceneEventArgs{.SceneId =
                                                    ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene())});
                  });
              }));
        Click(buildBtn, unlessGuided([] { OpenUIForm(EnumUIForm::ExpeditionVillage); }));
        Click(btnRule, unlessGuided([this] { btnRuleClose.GetNode().SetActive(true); }));
        for (const char* away : {"btnRuleClose", "btnRuleMask"})
            Click(Bind<Button>(away), [this] { btnRuleClose.GetNode().SetActive(false); });
        Click(monthCardBtn, [] { OpenUIForm(EnumUIForm::ExpeditionPrivilegeCard); });
        Click(debugTestBtn, [] { OpenUIForm(EnumUIForm::SlimeExpeditionDebugTest); });
        Click(rightboxBtn.GetButton(), &SlimeExpeditionSceneView::OpenBox);
        ClickOnce(freeRefreshBtn, &SlimeExpeditionSceneView::RefreshForAdvert);
    }

    void OnOpen() override {
        SoundExtension::PlayMusic(EnumSound::tf_minemusic);
        // The form can be opened again, so what the last visit left is dropped first. Level 0
        // makes ShowHeader write the level anew.
        guide_.reset();
        shownLevel_ = 0;
        boxOpen.SetActive(false);
        upgradeParticle.SetActive(false);
        btnRuleClose.GetNode().SetActive(false);
        debugTestBtn.GetNode().SetActive(engine::Device::DevelopmentBuild());
        // The event is fired only after the commit, so that those who listen read what has been
        // stored. The direct Refresh further down draws the first picture without waiting for it.
        StoreNowOrLater([] {
            SlimeExpeditionController::CheckAndResetSlimeExpedition();
            DBComponent::AfterCommit([] { Fire(SlimeExpeditionChangeArgs{}); });
        });
        const auto guides = MemberDataManager::GetMemberGuideAnimRecord();
        // An entry in the record means that the guide is still to come. It has to be read before
        // Guide runs, which removes it.
        isGuiding_ = std::ranges::find(guides, "SlimeExpedition") != guides.end();
        if (isGuiding_) Run(Guide());
        Refresh();
        On<SlimeExpeditionChangeArgs>([this](const auto&) { Refresh(); });
        On<SlimeExpeditionRedPointChangeArgs>([this](const auto&) { Refresh(); });  // somebody may be back
        On<NewDayEventArgs>([this](const auto&) { Refresh(); });
        On<RefreshMothlyCardEventArgs>([this](const auto&) {  // the super card brings more of them, and slimes earlier
            SlimeExpeditionController::CheckAndResetSlimeExpedition();
            Refresh();
        });
        On<PlayerChangedEventArgs>([this](const auto&) { ShowHeader(); });
        DoDelay(
            1, [this] { LookAfterGuide(); }, -1);
    }

    // ---- what is shown

    void Refresh() {
        // All places are emptied first, since a task may have gone or moved. During the guide his
        // marker is the only one, and Guide relies on that when it takes the first view of the
        // place.
        for (auto* place : places_) place->Clear();
        if (guide_) ShowMarker(*guide_);
        if (!isGuiding_)
            for (const SlimeExpeditionTaskDto& task : Expeditions::Open()) ShowMarker(task);
        ShowHeader();
    }

    View* ShowMarker(const SlimeExpeditionTaskDto& task) {
        // A position outside the twenty places throws here instead of reaching past the vector.
        auto& place = *places_.at(static_cast<std::size_t>(task.TaskPosIndex));
        // The handler holds a copy of the task as it was when drawn; a tap opens that state, not a
        // newer one.
        return place.Add({task, [this, task] { OpenTask(task); }});
    }

    void ShowHeader() {
        const SlimeExpeditionDayInfoDto& today = SlimeExpeditionController::Today();
        const int refreshes = SlimeExpeditionController::FreeRefreshCount;
        // Never below zero: with 2 refreshes and 1 used the label says 1/2, and with 2 or more
        // used it says 0/2, the grey button takes over and the time to the new day is shown.
        const int left = std::max(refreshes - today.FreeRefreshUsedCount, 0);
        freeRefreshTimesTmp.SetText(fmt::format("{}/{}", left, refreshes));
        freeRefreshBtn.GetNode().SetActive(left > 0);
        freeGreyBtn.SetActive(left == 0);
        if (left == 0) timerWrapper.SetEndAtNewDay(TimerWrapper::ClockFormat);
        adTicketIcon.SetActive(MaterialDataManager::HasAdTicketMaterial());
        // Exactly one of the two icons is visible: the ticket if the player has one, else the
        // advert.
        adIcon.SetActive(!adTicketIcon.Active());
        expeditionTimesTmp.SetTerm("Expedition/Daily Finished Quests:",
                                   fmt::format("{}/{}", today.CompletedTaskCount,
                                               SlimeExpeditionController::GetAllTaskCountByExpeditionLevel()));
        // Only the first time after opening. A level gained later is left alone here, so that the
        // Refresh in Claim doesn't give it away before OfferLevelUp has announced it.
        if (shownLevel_ == 0) ShowLevel();
        rightboxBtn.Refresh();
    }
    void ShowLevel() {
        shownLevel_ = SlimeExpeditionInfo.Get().ExpeditionLevel;
        buldLevelTmp.SetTerm("Jelly Bastion Lv.", shownLevel_);
    }

    // Does for guide_ what is done elsewhere for stored tasks: once its end is reached it goes
    // from Away to Back, here with a fixed Good result.
    void LookAfterGuide() {  // all other expeditions are looked after wherever the player is
        if (!guide_ || guide_->TaskState != Expeditions::Away || ErrandNow() < ExpeditionErrand::EndsAt(*guide_))
            return;
        guide_->TaskState = Expeditions::Back;
        guide_->SuccessType = SlimeExpeditionTaskDto::Good;
        Refresh();
    }

    // ---- tasks

    void OpenTask(const SlimeExpeditionTaskDto& task) {
        // The forms opened here may call back after this view is gone, so their callbacks hold a
        // Ref and test it before they touch anything.
        const Ref<SlimeExpeditionSceneView> self = this;
        // A task that is back opens the form for claiming, any other its details. The guide's task
        // is the exception: while it is away a tap does nothing.
        if (task.TaskState == Expeditions::Back) {
            const auto claim = [self, task] {
                if (self) task.IsGuideTask ? self->ClaimGuide() : self->Claim(task);
            };
            OpenUIForm(EnumUIForm::ExpeditionTaskDetailReturn, ExpeditionTaskDetailReturnData{task, claim});
        } else if (!task.IsGuideTask || task.TaskState == Expeditions::Waiting) {
            // The guide's new state exists nowhere else, so it has to be taken from the callback.
            // Other tasks are simply read again by Refresh.
            const auto changed = [self](const SlimeExpeditionTaskDto& now) {
                if (!self) return;
                if (now.IsGuideTask) self->guide_ = now;
                self->Refresh();
            };
            OpenUIForm(EnumUIForm::ExpeditionTaskDetail, ExpeditionTaskParam{task, changed});
        }
    }

    void Claim(const SlimeExpeditionTaskDto& task) {
        const auto claimed = SlimeExpeditionController::DoTaskItemClaimReward(task._id);
        // The box is told of the rewards before Refresh, because ShowHeader redraws the box as
        // well.
        rightboxBtn.Expect(claimed.rewards);
        Refresh();
        // Nothing was claimed, for instance on a second tap with an old copy of the task. The
        // markers are up to date by now, and there is nothing to report or show.
        if (claimed.rewards.empty()) return;
        ExpeditionReports::expedition_finish(task, claimed.rewards);
        const Ref<SlimeExpeditionSceneView> self = this;
        // The steps follow each other: the success form closes, the rewards fly to the box, and
        // only then a new level is offered. The rewards are copied, as the local result is gone by
        // that time.
        const auto closed = [self, rewards = claimed.rewards](engine::Vec2 from) {
            if (self) self->rightboxBtn.Fly(rewards, from, [self] { self->OfferLevelUp(); });
        };
        OpenUIForm(EnumUIForm::ExpeditionSuccess,
                   SlimeExpeditionCongratulationsData{claimed.rewards, claimed.successType, closed});
    }

    void OfferLevelUp() {
        const auto& levels = GetData<DataSlimeExpedition>();
        // Compares the level on the label with the stored one. If the label says 2 and 4 is
        // stored, a single form shows the step from 2 to 4. The same row means no new level, and a
        // level without a row offers nothing.
        const auto* before = levels.GetSlimeExpeditionLevelData(shownLevel_);
        const auto* now = levels.GetSlimeExpeditionLevelData(SlimeExpeditionInfo.Get().ExpeditionLevel);
        if (!before || !now || before == now) return;
        const Ref<SlimeExpeditionSceneView> self = this;
        // The label catches up only in this callback; until then shownLevel_ keeps the old level,
        // and a later claim would offer the step again.
        const auto seen = [self] {
            if (!self) return;
            PlaySound(EnumSound::tf_unlockslimequality);
            self->upgradeParticle.SetActive(true);
            self->DoDelay(1, [self] { self->upgradeParticle.SetActive(false); });
            self->ShowLevel();
        };
        OpenUIForm(EnumUIForm::ExpeditionVillageLevelUp, SlimeExpeditionUpgradeSuccessData{before, now, seen});
    }

    Task<> RefreshForAdvert() {
        if (isGuiding_) co_return;
        // Asked before the advert, so that nobody watches one when no task could be replaced.
        if (!SlimeExpeditionController::HasCanDispatchTask())
            co_return ShowTip("In-progress/Completed Task limit reached. No tasks available to refresh.");
        const AppMetricaDataDto metrica{.Screen = "slime_expedition_window", .Source = "slime_expedition"};
        const bool earned = co_await AppLovinUtility::PlayRewardAds("SlimeExpedition", metrica);
        // Without an earned reward the tasks and the count of used refreshes stay as they are.
        if (!earned) co_return;
        SlimeExpeditionController::DoADRefreshTaskData();
        Refresh();
        // Saved at once, as the advert has already been watched for it.
        BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
    }

    Task<> OpenBox() {
        if (isGuiding_) co_return;
        // With 5 maps of the 6 needed the player is told what is missing, and no request is made.
        if (MaterialDataManager::GetMaterialCount(EnumMaterial::ExpeditionMap) <
            SlimeExpeditionController::OpenBoxMaterialCount)
            co_return TellMissing(EnumMaterial::ExpeditionMap);
        std::vector<RewardsDto> rewards;
        {
            // Lives only to the end of this block, so the waiting is over before a message or the
            // opening box appears.
            const NetWait wait;
            rewards = co_await SlimeExpeditionController::DoOpenBoxClaimReward();
        }
        if (rewards.empty()) co_return ShowNoAnswer();
        ExpeditionReports::chest_action(SlimeExpeditionController::OpenBoxMaterialCount, rewards);
        // Lives until the coroutine ends, thus through the pause for the open box and past the
        // call of ShowRewards.
        const Unseen won(rewards);
        PlaySound(EnumSound::tf_opentreasure);
        boxOpen.SetActive(true);
        co_await engine::Seconds(2.5f);
        boxOpen.SetActive(false);
        ShowRewards(rewards);
    }

    // ---- the first visit: a short task that the guide has made, and nothing else to do

    Task<> Guide() {
        // While isGuiding_ is set, closing, building, rules, refreshing and the box ignore taps,
        // and Refresh leaves out the day's tasks.
        engine::While guiding(isGuiding_);  // who can't be guided on, as with a full disk, may leave
        guide_ = SlimeExpeditionController::MakeGuideTask();
        Refresh();
        // Removed at the start and not at the end: a guide that is broken off doesn't begin again
        // at the next opening.
        MemberDataManager::RemoveMemberGuideAnimRecord("SlimeExpedition");
        SlimeExpeditionController::SetGuideState();
        const UIGuideParam welcome = Line(
            "The Slime Expedition Team is about to set out-join in and claim your share of "
            "the rewards!");
        co_await Say(welcome, EnumUIForm::SlimeExpeditionGuide);
        // The pointer waits while a form covers the map or the slimes are away. No guide_ means
        // that the task has been claimed, which lets the loop end.
        const auto canGoOn = [this] {
            return !HasUIForm(EnumUIForm::ExpeditionTaskDetail) && !HasUIForm(EnumUIForm::ExpeditionTaskDetailReturn) &&
                   (!guide_ || guide_->TaskState != Expeditions::Away);
        };
        // Usually two rounds: the first points at the waiting task until it has been sent and is
        // back, the second at the returned one until ClaimGuide resets guide_. Who closes the
        // details without sending anybody gets the pointer again.
        while (guide_) {
            // Fetched anew in each round, because every Refresh clears the places and makes new
            // views.
            const auto markers = places_.at(static_cast<std::size_t>(guide_->TaskPosIndex))->Views();
            co_await PointAt(static_cast<SlimeExpeditionTaskItem*>(markers.at(0))->itemBtn);
            co_await engine::Until(canGoOn);
        }
        const auto isSeen = [] { return !HasUIForm(EnumUIForm::ExpeditionSuccess); };
        // ClaimGuide may have opened the success form; the praise comes after it is closed. If
        // there were no rewards there is no such form, and this passes at once.
        co_await engine::Until(isSeen);
        const UIGuideParam praise = Line(
            "A successful expedition! Our teamwork was great - we're sure to achieve even "
            "greater results in the future!");
        co_await Say(praise, EnumUIForm::SlimeExpeditionGuide);
        const auto rewards = SlimeExpeditionController::DoClaimGuidieCompletedRewardsDtos();
        // Ended before Refresh, which draws the day's tasks only when isGuiding_ is false.
        guiding.End();
        Refresh();
        ShowRewards(rewards);
    }
    static UIGuideParam Line(std::string text) {
        return {.ModelEnum = "SlimeExpedition", .Text = std::move(text), .TextWidthEnum = "SlimeExpeditionGuide1"};
    }

    void ClaimGuide() {
        // A second claim finds no task and pays nothing.
        if (!guide_) return;
        const auto rewards = SlimeExpeditionController::DoTaskItemClaimRewardGuidie(*guide_);
        // Reported before the reset, since the report still needs the task. Unlike Claim, nothing
        // flies to the box here and no level is offered.
        ExpeditionReports::expedition_finish(*guide_, rewards);
        guide_.reset();
        Refresh();
        if (!rewards.empty())
            OpenUIForm(EnumUIForm::ExpeditionSuccess, SlimeExpeditionCongratulationsData{.RewardsList = rewards});
    }

    std::vector<List<ExpeditionMarker>*> places_;
    std::optional<SlimeExpeditionTaskDto> guide_;  // his task, while it isn't claimed
    bool isGuiding_ = false;
    // The level on the label, which may lag behind the stored one; 0 until it is first shown.
    int shownLevel_ = 0;
};
REGISTER_FORM(SlimeExpeditionSceneView);

}  // namespace
}  // namespace kelvrax
