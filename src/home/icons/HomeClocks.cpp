/*
 * Keeps the home page in step with time and greets the player after login. Start hangs timers and
 * event handlers on the home form, which lead to the boss tickets, the entrances and the daily
 * greeting. The greeting is either the quest form or, if nothing waits there, the check for the
 * diamond notice.
 */
#include "home/icons/HomeClocks.h"

#include <algorithm>
#include <array>

#include "data/player/GuideSpines.h"
#include "data/player/MemberInfo.h"
#include "data/player/boss/BossChallenge.h"
#include "data/player/daily/DailyController.h"
#include "data/player/daily/SignIn.h"
#include "data/player/store/ShopPurchases.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/LoginEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "home/icons/HomeModelIcon.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

constexpr int Quests = 6, DailyGifts = 20;
constexpr const char* BossChallenge = "23";

// True as soon as one recorded guide is not in this list. A record with only "League" gives false,
// and so does an empty one.
bool IsGuided() {
    constexpr std::array<std::string_view, 6> elsewhere{"Idle Reward", "SlimeExpedition", "Slime Village",
                                                        "Blacksmith",  "League",          "SlimeHard_Enter"};
    return std::ranges::any_of(MemberDataManager::GetMemberGuideAnimRecord(), [&](const std::string& guide) {
        return std::ranges::find(elsewhere, guide) == elsewhere.end();
    });
}

}  // namespace

void HomeClocks::Start() {
    constexpr float Minute = 60, HalfMinute = 30;
    // Done once at once, as the timer first fires after a minute.
    RefreshBosschallengeTimeLeft();
    home_.DoDelay(
        Minute, [] { RefreshBosschallengeTimeLeft(); }, -1);
    home_.DoDelay(
        HalfMinute, [this] { home_.ReFreshEntrances(); }, -1);
    home_.On<PopHomeDailyEventArgs>([this](const PopHomeDailyEventArgs& from) { Refresh(from); });
    home_.On<SyncGameInfoUnlockModelEventArgs>([](const auto&) { RefreshBosschallengeTimeLeft(); });
    home_.On<NewDayEventArgs>([](const NewDayEventArgs&) {
        RefreshBosschallengeTimeLeft();
        engine::Events::Fire(RefreshHomeModelIconsEventArg::Create4Unlock(DailyGifts));
    });
}

void HomeClocks::RefreshBosschallengeTimeLeft() {
    const DailyEventDto& daily = DailyEvent::Get();
    // Someone without the unlock record still counts if they have a challenge on record.
    if (!MemberUnlockModelRecord::Has(BossChallenge) && daily.BossChallengeTimes < 1) return;
    // Dates are compared for being different, not for being later.
    if (daily.LastBossChallengeResetTime != ServerTimeComponent::GetServerDateStr())
        StoreNowOrLater(MemberDataManager::reSetBosschallengeTickets);
}

void HomeClocks::Refresh(const PopHomeDailyEventArgs& from) {
    HomeIconButton* quests = home_.FindUnlockModuleButton(Quests);
    // Without a quest button on the page there is no greeting either.
    if (!quests) return;
    quests->Refresh();
    if (from.lastSceneName != "ProcedureLogin" || IsGuided()) return;
    // The notice about diamonds gets its turn only when there is neither a sign-in nor a reward to
    // collect.
    if (!SignIn::CanSign() && !DailyController::HasReward()) return refreshResetGemTime();
    home_.DoDelay(from.delayTime, [] {
        // The time is read when the form opens, not when the delay began.
        OpenUIForm(EnumUIForm::HomeQuest, OpenQuestUIParam{.ServerTime = static_cast<std::int64_t>(
                                                               ServerTimeComponent::GetServerTimeTotalSeconds())});
    });
}

// Times are stored as text. An empty last time means there was no earlier cycle and is passed on
// as such; an empty current one ends the matter.
void HomeClocks::refreshResetGemTime() {
    const auto number = [](const std::string& text) { return std::atoll(text.c_str()); };
    const ResetGemDto& cycles = Single<ResetGemDto>::Get();
    std::optional<std::int64_t> last;
    if (!cycles.LastResetTime.empty()) last = number(cycles.LastResetTime);
    if (!cycles.CurrentResetTime.empty()) checkIsShowResetTip(last, number(cycles.CurrentResetTime));
}

void HomeClocks::checkIsShowResetTip(std::optional<std::int64_t> lastResetTime, std::int64_t currentResetTime) {
    const std::string& told = MemberInfo::Get().ResetGemTipTimeStr;
    // Told at 1000 and a cycle from 1000: silent. Once the cycle starts at 2000, the checks go on.
    if (!told.empty() && std::atoll(told.c_str()) >= currentResetTime) return;
    const auto before = MemberDataManager::GetOrderDiamondRecordInCycle(lastResetTime, currentResetTime);
    const bool bought = before.contains("8") || before.contains("9") || before.contains("10");
    // Needs one of the three purchases in the cycle before and none since the reset.
    if (!bought || !MemberDataManager::GetOrderDiamondRecordAfterResetTime(currentResetTime).empty()) return;
    TellPlayer("Notification", "Exciting News! The Double Diamond Bonus is Back in the Store!").Start();
    // Noted as soon as the dialog is started, without waiting for an answer, so it counts as told
    // for this cycle however the player closes it.
    MemberInfo::Change([&](MemberInfoDto& member) { member.ResetGemTipTimeStr = std::to_string(currentResetTime); });
}

}  // namespace kelvrax
