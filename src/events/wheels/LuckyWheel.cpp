// The lucky wheel at home: a free spin, then tickets, an advert and gems. So many spins a week bring boxes on top.
#include "data/player/Dots.h"
#include "data/player/analytics/ReportCounters.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/wheels/WheelController.h"
#include "engine/device/Preferences.h"
#include "engine/draw/Bar.h"
#include "framework/storage/StoreNowOrLater.h"
#include "store/AppLovinUtility.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/ladders/LadderList.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/rewards/Unseen.h"
#include "ui/time/TimerWrapper.h"
#include "ui/wheels/WheelBoard.h"

namespace kelvrax {
namespace {

// Shows the wheel and turns a button press into a draw with its bookkeeping, reports and
// animation. Opening the form and every player change lead to Refresh, which sets buttons, prices
// and boxes anew from WheelController. The six spin buttons differ only in count and method and
// share one path through Spin. The prize is settled by LuckDraw before the wheel starts to turn,
// so Reveal merely displays a known result and can be skipped. The skip setting lives in the
// preferences, not in the form. A second form lists the odds of a wheel whose id it gets as its
// parameter.
constexpr int Event = 1;
constexpr const char* SkipWheelAnimation = "SkipWheelAnimation";

const Dot luckyWheel("luckyWheel", [] { return WheelController::HasFreeReward(Event); });

class LuckyWheelIcon final : public SpecialUnlockHandler {
    // The same name as the Dot above, whose condition is a waiting free reward; change both
    // together.
    std::string DotName() const override { return "luckyWheel"; }
};
REGISTER_HOME_ICON(LuckyWheelIcon, "Wheel", Event);

class WheelItem final : public ItemView<WheelPrize> {
    UI_NODE(List<WheelPrize>, rewardItem);
    void OnShow() override { rewardItem.Show(std::vector{Data()}); }
};
REGISTER_ITEM(WheelItem);

void Report(const LotteryReturnDto& drawn, const WheelSpins& spins, MaxAdRewardSuccessType advert, int price) {
    const bool forGems = spins.Method == ExtractionMethod::Diamond;
    // The order of these tests matters. An advert paid for with a token still has the method Ad,
    // so the token must be tested before Ad or the spin would count as "ad". Without an advert,
    // the caller passes the success type of a default MaxAdRewardDto.
    const std::string paid = forGems                                     ? "hard"
                             : advert == MaxAdRewardSuccessType::AdToken ? "ad_token"
                             : spins.Method == ExtractionMethod::Ticket  ? "ticket"
                             : spins.Method == ExtractionMethod::Ad      ? "ad"
                                                                         : "free";
    const std::string reward = MaterialDataManager::GetRewardStr(drawn.RewardsDtos);
    const int amount = forGems ? price : 1;
    ReportEvent("lucky_wheel",
                {{"spin_number", spins.Count}, {"open_type", paid}, {"value", amount}, {"reward", reward}});
    ReportEvent("chest_action", {{"action", "open"},
                                 {"chest_id", "lucky_wheel"},
                                 {"chest_type", "lucky_wheel"},
                                 {"open_type", paid},
                                 {"value", amount},
                                 {"reward", reward},
                                 {"source", "home"}});
    SystemReports::Draw("lucky_wheel_pool", spins.Count, SystemReports::Paid(paid, amount), drawn.RewardsDtos);
}

class LuckyWheel final : public Form<> {
    UI_NODE(WheelBoard, zhuanpan);
    UI_NODE(Button, freeBtn);
    UI_NODE(Button, ticketBtn);
    UI_NODE(Button, adBtn);
    UI_NODE(Button, diamondBtn);
    UI_NODE(Button, tenTicketBtn);
    UI_NODE(Button, tenDiamondBtn);
    UI_NODE(Label, adNum);
    UI_NODE(Label, diamondNum);
    UI_NODE(Label, tenDiamondNum);
    UI_NODE(Node, adIcon);
    UI_NODE(Node, adTicketIcon);
    UI_NODE(TimerWrapper, adTimesNode);
    UI_NODE(MaterialCounter, memberTicketNum);
    UI_NODE(Node, iconTicket);
    UI_NODE(Button, ruleBtn);
    UI_NODE(Button, skipAnimation);
    UI_NODE(Node, skipAnimationIcon);
    UI_NODE(LadderList, allBox);
    UI_NODE(Label, watchTime);
    UI_NODE(engine::Bar, boxSlider);
    UI_NODE(TimerWrapper, _time);
    UI_NODE(Node, startAnimation);
    UI_NODE(Node, lightAnimation);

    void OnInit() override {
        using enum ExtractionMethod;
        memberTicketNum.Count(EnumMaterial::LuckyRaffleTicket, iconTicket);
        const auto spin = [this](Button& button, int count, ExtractionMethod method) {
            // WheelId stays unset here, because the buttons are bound once while the current wheel
            // may change; Spin fills it in.
            const WheelSpins spins{.EventId = Event, .Count = count, .Method = method};
            Click(button, [this, spins] { return Spin(spins); });
        };
        spin(freeBtn, 1, Free);
        spin(ticketBtn, 1, Ticket);
        spin(adBtn, 1, Ad);
        spin(diamondBtn, 1, Diamond);
        spin(tenTicketBtn, 10, Ticket);
        spin(tenDiamondBtn, 10, Diamond);
        for (Button* paid : {&diamondBtn, &tenDiamondBtn}) paid->SetCosts();
        Click(ruleBtn, [] { OpenUIForm(EnumUIForm::WheelOfFortune, WheelController::Info(Event).WheelId); });
        ClickOnce(skipAnimation, [this] {
            engine::Preferences::Set(SkipWheelAnimation, IsSkipped() ? 0 : 1);
            skipAnimationIcon.SetActive(IsSkipped());
        });
    }
    void OnOpen() override {
        // Reveal lights these nodes across a wait, so opening starts them dark whatever the last
        // showing left behind.
        Shine(false);
        skipAnimationIcon.SetActive(IsSkipped());
        zhuanpan.Show(WheelController::Info(Event).WheelId);
        Refresh();
        On<PlayerChangedEventArgs>([this](const auto&) { Refresh(); });
    }

    static bool IsSkipped() { return engine::Preferences::Get<int>(SkipWheelAnimation) != 0; }

    // ---- what the player can do, and has done

    void Refresh() {
        ShowPrices();
        ShowBoxes();
    }

    // Of the spins for one the cheapest.
    void ShowPrices() {
        using enum ExtractionMethod;
        const WheelFullInfoDto wheel = WheelController::Info(Event);
        // One method is chosen for the single spin, so at most one of the four buttons below is
        // visible.
        const ExtractionMethod next = wheel.NextMethod();
        for (const auto& [button, method] : std::initializer_list<std::pair<Button&, ExtractionMethod>>{
                 {freeBtn, Free}, {ticketBtn, Ticket}, {adBtn, Ad}, {diamondBtn, Diamond}})
            button.GetNode().SetActive(method == next);
        // The two buttons for ten spins exclude each other: with 9 tickets the gem button shows,
        // with 10 the ticket button.
        const bool hasTen = wheel.WheelTicket >= 10, hasAdTicket = MaterialDataManager::HasAdTicketMaterial();
        tenTicketBtn.GetNode().SetActive(hasTen);
        tenDiamondBtn.GetNode().SetActive(!hasTen);
        adIcon.SetActive(!hasAdTicket);
        adTicketIcon.SetActive(hasAdTicket);
        adNum.SetText(fmt::format("AD({}/{})", wheel.ADTime, wheel.MostAds));
        diamondNum.SetText(std::to_string(wheel.Gem4One));
        tenDiamondNum.SetText(std::to_string(wheel.Gem4Ten));
        // The countdown to the new day is set only once ADTime is down to 0; before that the timer
        // gets an empty end.
        if (wheel.ADTime > 0)
            adTimesNode.SetEndAt({});
        else
            adTimesNode.SetEndAtNewDay();
    }

    void ShowBoxes() {
        constexpr std::int64_t Most = 100;  // that the label has room for
        const Ladder boxes = WheelController::Boxes(Event);
        allBox.Show(boxes, {.stays = true});
        boxSlider.SetValue(boxes.Filled());
        // Only the text is capped: 130 reached reads "100", while the boxes and the bar still work
        // with the full ladder.
        watchTime.SetText(std::to_string(std::min(boxes.reached(), Most)));
        _time.SetEndAt(WheelController::BoxesEndAt(Event));
    }

    // ---- a spin

    Task<> Spin(WheelSpins spins) {
        MaxAdRewardDto seen;
        if (spins.Method == ExtractionMethod::Ad) {
            const AppMetricaDataDto from{.Screen = "ad_window", .Source = "Wheel", .ItemId = "Wheel"};
            seen = co_await AppLovinUtility::PlayRewardAds("Wheel", from);
            // Without a completed advert the spin ends here, before anything is drawn, counted or
            // reported.
            if (!seen) co_return;
        }
        // Read after the advert, which may take a while, so the draw names the wheel that is
        // current then. This copy is also made before the draw, so the report below uses the price
        // that held when the player paid, not one changed by the result.
        const WheelFullInfoDto wheel = WheelController::Info(Event);
        spins.WheelId = wheel.WheelId;
        const LotteryReturnDto drawn = co_await WheelController::LuckDraw(spins);
        if (!drawn) co_return TellWhyNot(drawn);
        // Deeds, counts and reports come only after a successful draw. They and the refresh
        // precede the animation, so they don't depend on the player staying to watch it.
        Did(Deed::LuckyWheel, spins.Count);
        CountSpins(spins.Count);
        Report(drawn, spins, seen.SuccessType, spins.Count > 1 ? wheel.Gem4Ten : wheel.Gem4One);
        Refresh();
        co_await Reveal(drawn);
    }

    void TellWhyNot(const LotteryReturnDto& drawn) {
        // A refusal may mean that the form shows outdated tickets or prices, so these are renewed
        // before the message appears.
        Refresh();
        drawn.Missing ? TellMissing(drawn.Missing) : ShowNoAnswer();
    }

    static void CountSpins(int count) {
        // The count is captured by value because the change may run after this call has returned.
        StoreNowOrLater([count] {
            LuckyWheelSpins::Change([=](LuckyWheelDto& spins) {
                // SpinNumber counts draws and WheelNum counts single spins. From zero, a draw of
                // ten gives 1 and 10, and a single spin after it gives 2 and 11. The old value is
                // tested before the increment, so SpinNumberCurrent is set by the first draw
                // alone.
                if (spins.SpinNumber++ == 0) spins.SpinNumberCurrent = 1;
                spins.WheelNum += count;
            });
        });
    }

    Task<> Reveal(LotteryReturnDto drawn) {
        if (!IsSkipped()) {
            // Lives to the end of this block, so it spans the turning and the lights and is gone
            // before ShowRewards runs. Moving it out of the block would change that order.
            const Unseen won(drawn.RewardsDtos);
            // The wheel stops at a single slot, that of WheelProbabilityId, even when ten spins
            // were drawn; the full list appears afterwards.
            co_await zhuanpan.SpinTo(zhuanpan.SlotOf(drawn.WheelProbabilityId), EnumSound::tf_LuckyWheelSpin2);
            Shine(true);
            co_await engine::Seconds(1);
            Shine(false);
        }
        // Several spins can bring the same reward, so the list is merged for display. This also
        // runs when the animation is skipped.
        ShowRewards(RewardUtil::MergeRewards(drawn.RewardsDtos));
        zhuanpan.SpinToDefault();
    }

    void Shine(bool on) {
        startAnimation.SetActive(on);
        lightAnimation.SetActive(on);
    }
};
REGISTER_FORM(LuckyWheel);

// ---- what it may bring

class WheelProbabilityItem final : public ItemView<WheelProbabilityDto> {
    UI_NODE(Label, rewardName);
    UI_NODE(Label, probability);

    void OnShow() override {
        rewardName.SetTerm("Home/" + Data().Row->Describe);
        // Rounds to two decimals of a percent: 0.12344 becomes 1234.4, then 1234, then 12.34. The
        // plain format drops trailing zeros, so 0.125 reads "12.5%".
        const double percent = std::round(Data().Probability * 10'000) / 100;
        probability.SetText(fmt::format("{}%", percent));
    }
};
REGISTER_ITEM(WheelProbabilityItem);

class WheelOfFortune final : public Form<int> {
    UI_NODE(List<WheelProbabilityDto>, probabilityItem);
    // The parameter is the WheelId that the rule button passes when it opens this form.
    void OnOpen() override { probabilityItem.Show(WheelController::GetWheelProbability(Param())); }
};
REGISTER_FORM(WheelOfFortune);

}  // namespace
}  // namespace kelvrax
