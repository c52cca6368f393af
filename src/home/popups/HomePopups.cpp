/*
 * Decides what the player sees on coming home and shows it piece by piece. Decide reads the
 * modules, locks the tabs and fills waiting_; Present then runs as a routine that waits for
 * IsFree, opens the front of the queue and fits in one guide on the way. At most one Present runs
 * at a time, held in presenting_, and it reads waiting_ afresh at each turn, so Decide, PutFirst
 * and Forget may change the queue under it.
 */
#include "home/popups/HomePopups.h"

#include <algorithm>

#include "data/player/MemberInfo.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/base/Log.h"
#include "home/icons/HomeModelIcon.h"
#include "home/tabs/HomeBottomTab.h"
#include "net/RemoteConfiguration.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

// Modules that own a tab, under the names they have in the unlock table. ShowLocks sets all of
// these tabs, ReflashIconStatus opens a single one.
constexpr std::pair<std::string_view, HomeTab> LockedTabs[] = {{"Talents", HomeTab::Talents},
                                                               {"Shop", HomeTab::Shop},
                                                               {"Equip", HomeTab::Equipment},
                                                               {"Slime", HomeTab::Slimes},
                                                               {"DailyEvent", HomeTab::DailyEvents}};

Ref<engine::Routine> shownByOthers;

// What the server has changed while the player fought.
Task<> LoadRemoteCommonConfig() {
    co_await engine::Seconds(1);
    try {
        // A failure is only logged; the player goes on with the configuration already loaded.
        co_await RemoteConfiguration::Instance().Renew();
    } catch (const std::exception& error) {
        engine::Log::Warning("更新远程通用配置失败.{0}", error.what());
    }
}

}  // namespace

bool HomePopups::IsFree() {
    if (shownByOthers || CATransition::IsShown()) return false;  // whoever is leaving would miss what comes now
    // The tab is asked first, because the instance is used without a check right after.
    if (!HomeBottomTab::IsAtHomeTab() || !HomeBottomTab::Instance()->Popups().Guides().IsOver()) return false;
    return std::ranges::none_of(engine::UIForms::All(), [](const engine::UIForm* form) {
        const std::string& group = form->Row().group;
        // Flying rewards don't count as a form in the way here; Present and HandleShowdomClick ask
        // for them separately.
        const bool isInTheWay = form->Row().id != static_cast<int>(EnumUIForm::RewardFly);
        return isInTheWay && (group == "page" || group == "window" || group == "Pop");
    });
}

void HomePopups::WaitFor(Ref<engine::Routine> others) {
    shownByOthers = std::move(others);
}

void HomePopups::Decide(Arrival arrival) {
    modules_ = UnlockModelController::FindAndRefreshUnlockModelDto();
    ShowLocks(modules_);
    // What was put first stays in front and isn't queued twice: with first_ holding A, and B and A
    // due, waiting_ becomes A, B.
    waiting_ = first_;
    for (const UnlockModelDto& module : modules_)
        if (module.PlaySpine && std::ranges::find(first_, module.ModelEnum) == first_.end())
            waiting_.push_back(module.ModelEnum);
    // A Present that still runs picks up the new queue by itself; the new arrival isn't handed to
    // it.
    if (presenting_)
        Shade(true);  // it waited for the player to come back
    else
        presenting_ = tabs_.Run(Present(arrival));
    if (arrival.fromGame && waiting_.empty()) LoadRemoteCommonConfig().Start();
}

void HomePopups::ShowLocks(const UnlockModelController::Modules& modules) {
    for (const auto& [name, tab] : LockedTabs) {
        const UnlockModelDto* module = UnlockModelController::Find(modules, name);
        // A module still to be presented keeps its tab locked, although it has unlocked;
        // ReflashIconStatus opens it after the presentation.
        tabs_.SetLocked(tab, !module || !module->Unlock || module->PlaySpine);
    }
    if (HomeModelIcon* home = HomeModelIcon::Instance()) home->ReFreshEntrances();
}

Task<> HomePopups::Present(Arrival arrival) {
    constexpr float WorldUnlocks = 1.533f;
    struct Shadow {
        HomePopups& popups;
        explicit Shadow(HomePopups& over) : popups(over) { popups.Shade(true); }
        ~Shadow() { popups.Shade(false); }
    };
    {
        // Its destructor lifts the shade however the block is left, by the break as well as by the
        // co_return for a guide.
        const Shadow shadow(*this);
        worldUnlocks_ = arrival.newWorld;
        if (worldUnlocks_) co_await engine::Seconds(WorldUnlocks);
        worldUnlocks_ = false;
        bool guided = false;
        for (;;) {
            co_await engine::Until(IsFree);
            // The guide is asked for once per run, after the modules that wait for a tap and
            // before the first that opens at once. With Shop and then a forced dialog waiting, the
            // order is Shop, guide, dialog. If a guide begins, the rest is left for the next
            // Decide.
            if (!guided && (waiting_.empty() || OpensAtOnce(waiting_.front()))) {
                guided = true;
                if (guides_.StartNext()) co_return;
            }
            if (waiting_.empty()) break;
            if (!HasUIForm(EnumUIForm::RewardFly)) ShowNext();  // what was given arrives first
        }
    }
    if (HomeModelIcon* home = HomeModelIcon::Instance()) home->ShowFirst();
    if (arrival.newWorld && MemberInfo::Get().EvaluateNew == 0) OpenUIForm(EnumUIForm::GoodReputation);  // once
    engine::Events::Fire(PopHomeDailyEventArgs{arrival.fromLogin ? "ProcedureLogin" : "ProcedureScene"});
}

bool HomePopups::OpensAtOnce(const std::string& name) const {
    const UnlockModelDto* module = UnlockModelController::Find(modules_, name);
    // PutFirst accepts names that aren't in modules_; for those the table answers.
    return module ? module->IsForcePop == 1 : GetData<DataSettingUnlockModel>().GetIsForcePopByName(name);
}

void HomePopups::ShowNext() {
    showdomClickCount_ = 0;
    // A copy, since Forget erases the element it comes from. The queue must not be empty here.
    const std::string name = waiting_.front();
    Forget(name);
    const UnlockModelDto* module = UnlockModelController::Find(modules_, name);
    // A module with a form of its own opens that; the others share UnlockModule.
    if (module && module->FormId != 0) return void(OpenUIForm(module->FormId));
    OpenUIForm(EnumUIForm::UnlockModule, UnlockUIFormParam{.UnlockEnum = name,
                                                           .ForcePopup = OpensAtOnce(name),
                                                           .UserData = module ? module->UserData : UserData()});
}

// What comes while the player is on a page waits until they are back: the shade covers the tabs, too. But never what a
// guide points at.
void HomePopups::Shade(bool shaded) {
    if (Node* shade = tabs_.Find<Node>("showdom"))
        shade->SetActive(shaded && tabs_.Current() == HomeTab::Castle && guides_.IsOver());
}

void HomePopups::HandleShowdomClick() {
    if (worldUnlocks_ || HasUIForm(EnumUIForm::RewardFly)) return;  // that ends by itself
    // Two taps only count. The third goes on without asking IsFree, and ShowNext starts the count
    // again.
    if (++showdomClickCount_ < 3) return;
    if (waiting_.empty()) {
        engine::Log::Error("底部遮罩未正常隐藏");
        return Shade(false);
    }
    engine::Log::Error("解锁模块[{}]未正常处理解锁结束通知，请立即修复", waiting_.front());
    ShowNext();
}

void HomePopups::Skip() {
    Shade(false);
    ShowLocks(UnlockModelController::FindAndRefreshUnlockModelDto());
}

// A running Present isn't stopped: it finds nothing waiting at its next turn and leaves the loop.
void HomePopups::Reset() {
    waiting_.clear();
    first_.clear();
}

// Erased from both lists, or the next Decide would bring it back from first_.
void HomePopups::Forget(const std::string& name) {
    std::erase(waiting_, name);
    std::erase(first_, name);
}

void HomePopups::ReflashIconStatus(const std::string& module) {
    for (const auto& [name, tab] : LockedTabs)
        if (name == module) tabs_.SetLocked(tab, false);
    if (HomeModelIcon* home = HomeModelIcon::Instance()) home->ReFreshEntrances();
}

void HomePopups::PutFirst(const std::vector<std::string>& names) {
    // Forgotten first, so that no name stands twice: putting A, B before C, B gives A, B, C.
    for (const std::string& name : names) Forget(name);
    waiting_.insert(waiting_.begin(), names.begin(), names.end());
    first_.insert(first_.begin(), names.begin(), names.end());
    if (!presenting_) presenting_ = tabs_.Run(Present({}));
}

}  // namespace kelvrax
