// The forms of all weeks of login rewards.
#include <cmath>

#include "data/player/events/EventRun.h"
#include "data/player/gifts/OptionalRewardBuilder.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/app/Registry.h"
#include "engine/ui/ScrollView.h"
#include "events/login/LoginWeek.h"
#include "framework/AppMetricaUtility.h"
#include "framework/ServerTimeComponent.h"
#include "framework/text/StringUtility.h"
#include "home/tabs/HomeBottomTab.h"
#include "store/MyIAPManager.h"
#include "ui/events/EventForm.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Draws a week of login rewards, claims its gifts and sells its pass, for whichever LoginWeek is
// registered under the name of the form's row. On a refresh the week's ladder becomes LoginDay
// records, which LoginDayItem draws and whose gifts go on to LoginGiftItem. Taps travel back from
// the item to Claim or Buy of the form that owns it. After a claim the form reads a new ladder and
// scrolls to the day that matters. A week that names a passForm sells through LoginPassForm, which
// gets a pointer to that week.
struct DayGift {
    RewardsDto reward;
    bool glows = false;
};

// Repeats today and hasPass in each record, so an item can draw itself and judge a tap without
// asking the form.
struct LoginDay {
    int day = 0, today = 0;
    bool hasPass = false;
    struct Side {
        std::vector<DayGift> gifts;
        bool isClaimed = false, isDue = false;
    } free, paid;
};

// Days that leave a choice are taken by a tap of their own, so nobody has to choose for the others.
std::vector<LadderStep> WithoutOtherChoices(std::vector<LadderStep> days, LoginWeek::Track track, int tapped) {
    // The tapped day stays even if it holds a choice. With a tap on day 5 and a choice on day 3 of
    // that track, days 1, 2, 4 and 5 remain, and day 3 waits for its own tap.
    std::erase_if(days, [&](const LadderStep& day) {
        return day.need != tapped &&
               std::ranges::any_of(RewardUtil::Read(day.rewards[track]), OptionalRewardBuilder::IsChoice);
    });
    return days;
}

class LoginWeekForm final : public EventForm<> {
public:
    // With that day all others of the track; where the week's own button sells the pass, of both.
    void Claim(LoginWeek::Track track, int day) {
        // A tap during a running claim is dropped, or the same gifts could be asked for twice.
        // Nothing here resets claiming_: it relies on the Ref turning empty when the routine ends.
        if (!claiming_) claiming_ = Run(Take(track, day));
    }
    void Buy() {
        if (!HasPassForm()) return MyIAPManager::Purchase(Week().pass().product);
        // This is the address of the registry's entry, not of something the form holds, so the
        // pass form can outlast this one.
        OpenUIForm(Week().passForm, &Week());
        ReportOffer("click_buy");
    }

private:
    UI_NODE(List<LoginDay>, dayItem);
    UI_NODE(engine::ScrollView, showScroll);
    UI_NODE(Button, btnPurchase);
    UI_NODE(Node, ActivatedBtnObj);
    UI_NODE(Label, priceText);
    UI_NODE(Label, oldPriceText);
    UI_NODE(TimerWrapper, endsInTimerWrapper);
    UI_NODE(TimerWrapper, nextRewardTimerWrapper);

    // The row's name is the key: it must equal the name under which the week was added, as the
    // result is dereferenced at once.
    const LoginWeek& Week() const { return *engine::Registry<LoginWeek>::Find(Row().name); }
    bool HasPassForm() const { return Week().passForm != EnumUIForm::None; }
    std::string Event() const override { return Week().event(); }

    void OnInit() override {
        Click(btnPurchase, [this] { Buy(); });
    }
    void OnOpen() override {
        // Comes before the base's OnOpen, so that a refresh from there doesn't report a pass owned
        // for long as just bought.
        hadPass_ = Week().rewards().owns(LoginWeek::Paid);
        EventForm::OnOpen();
        ShowPrice();
        Run(LookAtFirst());
        ReportOffer("show");
    }
    void OnClose() override {
        HomeBottomTab::CheckNextPop(Week().popup);
        ReportOffer("close");
    }

    void OnRefresh() override {
        const Ladder rewards = Week().rewards();
        const bool hasPass = rewards.owns(LoginWeek::Paid);
        // The exchange is reached only with a pass and then sets hadPass_, so a purchase is
        // reported and scrolled to once per opening, however many refreshes follow.
        if (hasPass && !std::exchange(hadPass_, hasPass)) {
            ReportOffer("buy");
            Run(LookAtFirst());
        }
        btnPurchase.GetNode().SetActive(!hasPass);
        ActivatedBtnObj.SetActive(hasPass);
        ShowTime();
        std::vector<LoginDay> days;
        for (const LadderStep& step : rewards.steps()) days.push_back(DayOf(rewards, step, hasPass));
        dayItem.Show(days);
    }

    // Until the next gift; on the last day until the end, which whoever has the pass needn't fear.
    void ShowTime() {
        // On day 3 of an open run the timer to the next day goes and the other is cleared; on day
        // 7 it is the reverse; in any phase but Open both are cleared.
        const EventRun run = ThisRun();
        const bool hasNext = run.Now() == EventRun::Open && run.Day() < 7,
                   ends = run.Now() == EventRun::Open && !hasNext;
        // A new day changes what is due, so the end of this timer draws the whole form again.
        hasNext ? nextRewardTimerWrapper.SetEndAtNewDay(Week().timeFormat, [this] { OnRefresh(); })
                : nextRewardTimerWrapper.SetEndAt({});
        endsInTimerWrapper.SetEndAt(ends ? std::optional(run.EndsAt()) : std::nullopt, {}, Week().timeFormat);
    }

    void ShowPrice() {
        const LoginWeek::Pass pass = Week().pass();
        const IAPSkuItem* product = MyIAPManager::GetProduct(pass.product);
        // Without product data the labels stay as they are.
        if (!product) return;
        // The worth is in percent, so the product is in hundredths and is rounded there: a price
        // of 4.99 with a worth of 300 gives 1497, then 14.97. The factor below then reads 3X, and
        // 2.5X for a worth of 250.
        const double old = std::round(std::atof(product->price.c_str()) * pass.worth) / 100;
        priceText.SetText(product->formatPrice);
        oldPriceText.SetText(MyIAPManager::AssemblyPrice(product->priceCurrencyCode, MyIAPManager::PriceText(old)));
        // Looked up by name and checked, since not every layout needs to have this label.
        if (auto* factor = Find<Label>("discountText")) factor->SetText(fmt::format("{:g}X", pass.worth / 100));
    }

    Task<> Take(LoginWeek::Track track, int day) {
        Ladder rewards = Week().rewards();
        // Captures the old function by value before the new one replaces it; calling rewards.steps
        // from inside would call itself without end. Only this copy of the ladder is changed.
        rewards.steps = [track, day, steps = rewards.steps] { return WithoutOtherChoices(steps(), track, day); };
        // Where the pass has a form of its own, the other track is made to look unowned, so that
        // the claim keeps to the tapped one.
        if (HasPassForm()) rewards.owns = [track, owns = rewards.owns](int any) { return any == track && owns(any); };
        const std::vector<RewardsDto> given = co_await rewards.ClaimAll();
        // With nothing given there is nothing to report or show, and the cards still hold.
        if (given.empty()) co_return;
        ReportTaken(track, given);
        ShowRewards(given);
        // Reads the ladder anew, because the local one has been narrowed to this claim.
        OnRefresh();
        co_await LookAtFirst();
    }

    Task<> LookAtFirst() {
        // The list may have been filled in this same frame; its views need their places before one
        // can be scrolled to.
        co_await engine::FrameEnd();
        showScroll.SetPosition({0, 1});
        // Whoever could still buy the pass in its own form keeps the view at the position just
        // set.
        if (HasPassForm() && !Week().rewards().owns(LoginWeek::Paid)) co_return;
        for (View* view : dayItem.Views()) {
            const LoginDay& day = dayItem.RecordOf(*view);
            // Stops at the first day with something due, or at today. With today 5 and day 3 still
            // due it is day 3; with all taken it is day 5.
            if (!day.free.isDue && !day.paid.isDue && day.day != day.today) continue;
            showScroll.Show(view->GetNode());
            co_return;
        }
    }

    // Counts to the end of the first phase, not of the whole run, so it turns negative once a
    // later phase has begun. Without phases it is 0.
    std::int64_t SecondsLeft() const {
        const EventRun run = ThisRun();
        return run.phases.empty() ? 0
                                  : (run.phases.front().end - ServerTimeComponent::GetMillisecondTimestamp()) / 1000;
    }
    void ReportOffer(const char* action) const {
        if (!HasPassForm()) return;
        ReportEvent("offer_action", {{"action", action},
                                     {"offer_id", StringUtility::CamelCaseSpaceToSnakeCase(Row().name)},
                                     {"offer_time", SecondsLeft()}});
    }
    // The blanks belong to the names that receivers know.
    void ReportTaken(LoginWeek::Track track, const std::vector<RewardsDto>& rewards) const {
        if (!HasPassForm()) return;
        const Ladder week = Week().rewards();
        // The day is reported from 0: a claim on day 3 sends 2.
        ReportEvent(StringUtility::CamelCaseSpaceToSnakeCase(Row().name),
                    {{"action", "take_reward"},
                     {"day_num", week.reached() - 1},
                     {"reward ", MaterialDataManager::GetRewardStr(rewards)},
                     {"reward_type", track == LoginWeek::Free ? "free " : "ultra "},
                     {"has_ultra", week.owns(LoginWeek::Paid) ? 1 : 0},
                     {"end_time", SecondsLeft()}});
    }

    LoginDay DayOf(const Ladder& rewards, const LadderStep& step, bool hasPass) const {
        LoginDay day{
            .day = static_cast<int>(step.need), .today = static_cast<int>(rewards.reached()), .hasPass = hasPass};
        const std::vector<Ladder::Claim> due = rewards.Due();
        for (const auto track : {LoginWeek::Free, LoginWeek::Paid}) {
            LoginDay::Side& side = track == LoginWeek::Free ? day.free : day.paid;
            // Claims are matched by the step's id, while the day shown comes from its need; the
            // two may differ.
            side.isClaimed = rewards.IsClaimed({step.id, track});
            side.isDue = std::ranges::count(due, Ladder::Claim{step.id, track}) > 0;
            // With tempts set, a gift of a day already reached glows until it is claimed, even if
            // it isn't due for lack of the pass: on day 4 that includes the paid gifts of day 2.
            const bool glows = side.isDue || (Week().tempts && !side.isClaimed && day.day <= day.today);
            for (RewardsDto& reward : RewardUtil::Read(step.rewards[track]))
                side.gifts.push_back({std::move(reward), glows});
        }
        return day;
    }

    bool hadPass_ = false;
    Ref<engine::Routine> claiming_;
};
REGISTER_FORM(LoginWeekForm);

class LoginDayItem final : public ItemView<LoginDay> {
    UI_NODE(Label, txtDay);
    UI_NODE(Label, txtDayBig);
    UI_NODE(Node, maskNode);
    UI_NODE(Node, lineNode);
    UI_NODE(Node, dayBigObj);
    UI_NODE(Node, unlock);
    UI_NODE(List<DayGift>, rewardNormalNode);
    UI_NODE(List<RewardsDto>, rewardNormalPair);  // as there is room for one
    UI_NODE(Button, btnReceiveFree);
    UI_NODE(Node, finishFree);
    UI_NODE(Node, bg3Grey);
    UI_NODE(List<DayGift>, rewardPurchaseNode2);
    UI_NODE(Button, btnClaim);
    UI_NODE(Node, btnClaimGrey);
    UI_NODE(Node, finishPurchase);
    UI_NODE(Node, gou1Obj);
    UI_NODE(Node, gou2Obj);
    UI_NODE(Node, bg1Grey);

    void OnInit() override {
        Click(btnReceiveFree, [this] { Owner<LoginWeekForm>().Claim(LoginWeek::Free, Data().day); });
        // Without the pass this button sells it, whatever the day. With the pass it claims if
        // something is due, and otherwise does nothing.
        Click(btnClaim, [this] {
            auto& form = Owner<LoginWeekForm>();
            if (!Data().hasPass) return form.Buy();
            if (Data().paid.isDue) form.Claim(LoginWeek::Paid, Data().day);
        });
        maskNode.SetTouchable(false);  // what comes later can be looked at, and the pass bought there
    }

    void OnShow() override {
        // Binds by position, so the names must keep the order of LoginDay's fields. Swapping day
        // and today there would still compile.
        const auto& [day, today, hasPass, free, paid] = Data();
        for (Label* name : {&txtDay, &txtDayBig}) name->SetText(std::to_string(day));
        maskNode.SetActive(day > today);
        lineNode.SetActive(day == today);
        dayBigObj.SetActive(day == today);
        unlock.SetActive(!hasPass);

        // Both lists are filled, but one is seen: up to one gift uses rewardNormalNode, two or
        // more use the pair, which gets bare rewards and so no glow.
        rewardNormalNode.Show(free.gifts);
        rewardNormalPair.Show(free.gifts | std::views::transform(&DayGift::reward));
        rewardNormalNode.GetNode().SetActive(free.gifts.size() < 2);
        rewardNormalPair.GetNode().SetActive(free.gifts.size() > 1);
        btnReceiveFree.GetNode().SetActive(free.isDue);
        finishFree.SetActive(free.isClaimed);
        bg3Grey.SetActive(free.isClaimed);

        rewardPurchaseNode2.Show(paid.gifts);
        // With the pass and today at 4, an unclaimed day 6 keeps the button though a tap does
        // nothing yet. It gives way to the grey one when the day is claimed, or when a reached day
        // isn't due despite the pass.
        const bool mayTap = !paid.isClaimed && (!hasPass || paid.isDue || day > today);
        btnClaim.GetNode().SetActive(mayTap);
        Markup::SetOn(btnClaim.GetNode(), !hasPass);  // it sells
        btnClaimGrey.SetActive(!mayTap);
        finishPurchase.SetActive(paid.isClaimed);
        gou1Obj.SetActive(paid.gifts.size() < 2);
        gou2Obj.SetActive(paid.gifts.size() > 1);
        bg1Grey.SetActive(paid.isClaimed);
    }
};
REGISTER_ITEM(LoginDayItem);

class LoginGiftItem final : public ItemView<DayGift> {
    UI_NODE(Node, guangObj);
    UI_NODE(List<RewardsDto>, rewardNode);

    void OnShow() override {
        guangObj.SetActive(Data().glows);
        // The node is a list, so the single reward is wrapped in one of length one.
        rewardNode.Show(std::vector{Data().reward});
    }
};
REGISTER_ITEM(LoginGiftItem);

// Sells the pass, and is gone once it was bought.
class LoginPassForm final : public EventForm<const LoginWeek*> {
    UI_NODE(Button, btnPurchase);
    UI_NODE(Label, priceText);
    UI_NODE(TimerWrapper, timeText);

    std::string Event() const override { return Param()->event(); }
    void OnInit() override {
        Click(btnPurchase, [this] { MyIAPManager::Purchase(Param()->pass().product); });
    }
    void OnRefresh() override {
        // The purchase itself closes nothing; the form goes when a refresh finds the paid track
        // owned.
        if (Param()->rewards().owns(LoginWeek::Paid)) return Close();
        timeText.SetEndAt(ThisRun().EndsAt(), {}, Param()->timeFormat);
        if (const IAPSkuItem* product = MyIAPManager::GetProduct(Param()->pass().product))
            priceText.SetText(product->formatPrice);
    }
};
REGISTER_FORM(LoginPassForm);

}  // namespace
}  // namespace kelvrax
