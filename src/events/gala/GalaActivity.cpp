// The pumpkin gala: quests of each day, a wheel for its tokens, an exchange for its coins, and packs. The exchange
// stays open a while longer.
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/events/EventRun.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/RewardProbability.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/tasks/QuestGate.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/wheels/WheelController.h"
#include "engine/base/While.h"
#include "engine/draw/Bar.h"
#include "engine/ui/ScrollView.h"
#include "events/EventBag.h"
#include "framework/CamertaUtil.h"
#include "home/tabs/HomeBottomTab.h"
#include "store/GiftBagController.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"
#include "ui/items/ShowQuest.h"
#include "ui/ladders/LadderList.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/rewards/Unseen.h"
#include "ui/wheels/WheelBoard.h"

namespace kelvrax {
namespace {

using Rewards = std::vector<RewardsDto>;

// Gala and Exchange are asked of GiftBagController and match the numbers inside the two run names
// below. Wheel is what WheelController is asked with, and it also goes along as the EventId of a
// spin.
constexpr int Gala = 43, Exchange = 44, Wheel = 10;
constexpr int WheelOdds = 1707;  // a form
constexpr const char *GalaRun = "gift.43", *ExchangeRun = "gift.44";
// The dot, the task list and the claim all ask with this one list, so they agree on which quests
// are meant.
const QuestList galaQuests{.category = "HalloweenActivity", .run = GalaRun};
const QuestGate galaGate("HalloweenActivity", GalaRun, QuestGate::EachDay);

// Asked anew at each use and never kept, because the gala can end while the form is open.
bool IsGalaOn() {
    return Runs::Find(GalaRun).IsOn();
}
const Dot questDot("gift.43.quests", [] { return QuestController::HasReward(galaQuests); });
const Dot wheelDot("gift.43.wheel", [] { return IsGalaOn() && WheelController::HasFreeChanceByAct(Gala); });
const Dot packDot("gift.43.packs", [] {
    const auto packs = GiftBagController::GetActivity(Gala);
    return IsGalaOn() && packs && packs->HasFree();
});
// This hangs on the exchange's run and not on the gala's, so coins left over still light it after
// the gala. 99 coins leave it dark, 100 light it.
const Dot exchangeDot("gift.44.coins", [] {
    constexpr int Worthwhile = 100;
    return Runs::Find(ExchangeRun).IsOn() &&
           MaterialDataManager::GetMaterialCount(EnumMaterial::HalloweenCoin) >= Worthwhile;
});

Task<> AskForCoins() {
    std::vector<int> coins{EnumMaterial::HalloweenCoin, EnumMaterial::HalloweenWheelToken};
    co_await MaterialSync::Instance().FetchRemoteMaterial(std::move(coins));
}

// The bag comes by value: a coroutine can outlive the caller's variable while it waits, and a
// reference would then dangle.
Task<std::optional<Rewards>> TakeBag(GiftBagVo bag, int count) {
    const GiftBagController::How how{.count = count, .popUp = false};
    Rewards given = co_await GiftBagController::Take(bag, how);
    // No rewards turn into nullopt, so whoever called can tell that nothing was given from a list
    // to show.
    if (given.empty()) co_return std::nullopt;
    co_return std::move(given);
}

class GalaActivity final : public EventForm<> {
public:
    // The claim button of any row ends up here, and the call covers the whole list, not just the
    // row that was tapped. An empty result means there was nothing left to take, as after a second
    // tap.
    void ClaimAllTasks() {
        const Rewards rewards = QuestController::ClaimAll(galaQuests);
        rewards.empty() ? ShowTip("Reward has been claimed!") : ShowRewards(rewards);
    }
    void Go(const QuestDto& quest) {
        Close();
        GoToQuest(quest);
    }

private:
    // OnOpen casts a plain number to this, so the order counts for whoever opens the form: 0 is
    // the tasks, 2 the exchange. Names has to keep the same order. Its words are also parts of
    // node names, such as "tabTaskBtn" and "TaskView", so changing one means changing the layout
    // too.
    enum Tab { TaskTab, WheelTab, ExchangeTab, PackageTab };
    static constexpr const char* Names[] = {"Task", "Wheel", "Exchange", "Package"};

    UI_NODE(MaterialCounter, txtGalaCoin);
    UI_NODE(Node, iconGalaCoin);
    UI_NODE(MaterialCounter, txtWheelToken);
    UI_NODE(Node, iconWheel);
    UI_NODE(TimerWrapper, endTimerWrapper);
    UI_NODE(Button, btnRuleIcon);
    UI_NODE(TimerWrapper, taskTimerWrapper);
    UI_NODE(List<QuestDto>, taskContent);
    UI_NODE(Node, zhuanpan);
    UI_NODE(WheelBoard, wheelBoard);
    UI_NODE(Button, wheelSpinOneBtn);
    UI_NODE(Button, wheelSpinTenBtn);
    UI_NODE(Button, infoBtn);
    UI_NODE(Label, wheelTimeText);
    UI_NODE(engine::ScrollView, boxesScroll);
    UI_NODE(LadderList, boxContainer);
    UI_NODE(engine::Bar, progressInScroll);
    UI_NODE(List<ExchangeOffer>, exchangeContainer);
    UI_NODE(List<EventBag>, bagContainer);

    std::string Event() const override { return ExchangeRun; }  // which begins with the gala and ends after it
    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
    void OnRefresh() override;
    void ChangeTab(Tab tab);
    void ShowWheel();
    void ShowPrices();
    void ShowExchange();
    Task<> Lottery(int count);

    Tab tab_ = TaskTab;
    int boxesTaken_ = -1;      // when the row of boxes was scrolled to the next one
    bool isSpinning_ = false;  // from the tap until the wheel stands still: nothing else can be tapped
};
REGISTER_FORM(GalaActivity);

void GalaActivity::OnInit() {
    txtGalaCoin.Count(EnumMaterial::HalloweenCoin, iconGalaCoin);
    txtWheelToken.Count(EnumMaterial::HalloweenWheelToken, iconWheel);
    for (const Tab tab : {TaskTab, WheelTab, ExchangeTab, PackageTab}) {
        // Indexed by tab, so it follows the order of the enum like Names does.
        constexpr const char* Dots[] = {"gift.43.quests", "gift.43.wheel", "gift.44", "gift.43.packs"};
        const std::string name = std::string("tab") + Names[tab];
        Bind<DotView>(name + "Tip").Follow(Dots[tab]);
        // The tab is captured by value, since the loop variable is gone by the time of a tap.
        Click(Bind<Button>(name + "Btn"), [this, tab] { ChangeTab(tab); });
    }
    Click(btnRuleIcon, [this] {
        if (!isSpinning_) OpenUIForm(EnumUIForm::GalaActivityRules);
    });
    Click(infoBtn, [this] {
        if (!isSpinning_) OpenUIForm(WheelOdds);
    });
    boxesScroll.SetAxes(true, false);
    Click(wheelSpinOneBtn, [this] { return Lottery(1); });
    Click(wheelSpinTenBtn, [this] { return Lottery(10); });
}

// Who comes for the exchange, from a slime's page, sees it first.
void GalaActivity::OnOpen() {
    // Without user data this is null and the tasks come first. A given number has to be from 0 to
    // 3, one of the tabs.
    const auto* asked = GetUserData().Get<int>();
    // A form that opens again still holds its old fields. This one has to be false before
    // ChangeTab below, which does nothing during a spin.
    isSpinning_ = false;
    // No real count is -1, so the first ShowWheel after opening sees a change and scrolls the row.
    boxesTaken_ = -1;
    const bool isLow = CamertaUtil::ipadFlag() || CamertaUtil::isBigWidthFlag();
    zhuanpan.SetScale(isLow ? 0.85f : 1);  // between the boxes and the buttons
    WheelController::KeepGalaWheel();
    // Lottery sends the WheelId from the same Info with each draw, and SlotOf then looks on this
    // board for what was won. Both have to speak of the same wheel.
    wheelBoard.Show(WheelController::Info(Wheel).WheelId);
    EventForm::OnOpen();
    // Neither this nor the coins are waited for; the form goes on opening with what is known
    // already.
    if (IsGalaOn()) Run(GiftBagController::SyncActUnlocked(Gala));
    Run(AskForCoins());
    // The end of the gala outweighs the tab that was asked for. With 1 asked and the gala over,
    // the exchange opens; passing 1 on would only bring the tip from ChangeTab and switch nothing.
    ChangeTab(!IsGalaOn() ? ExchangeTab : asked ? static_cast<Tab>(*asked) : TaskTab);
}

void GalaActivity::OnCloseClick() {
    // Closing has to wait for the wheel, as Lottery still uses the form's nodes after it stops.
    if (isSpinning_) return;
    HomeBottomTab::CheckNextPop("HalloweenActivity");
    Close();
    const bool ownsArtifacts = !Collection<MemberArtifactInfo>::All().empty();
    if (ownsArtifacts && !MemberDataManager::IsUnlocked("Artifacts"))  // the first may be from the exchange
        HomeBottomTab::DecideUnlockModel(false, false, false, false);
}

// Both taps and OnRefresh come through here. The exchange is exempt from the check of the gala,
// which is what lets OnRefresh move the player there once the gala is over.
void GalaActivity::ChangeTab(Tab chosen) {
    if (isSpinning_) return;
    if (chosen != ExchangeTab && !IsGalaOn()) return ShowTip("The event has ended.");
    tab_ = chosen;
    // All four tabs are set each time, so just one view stays visible whatever was shown before.
    // Choosing the wheel turns on "tabWheelSelect" and "WheelView", and for the tasks it turns on
    // "tabTaskUnselect" and hides "TaskView".
    for (const Tab tab : {TaskTab, WheelTab, ExchangeTab, PackageTab}) {
        const std::string name = Names[tab];
        Bind<Node>("tab" + name + "Select").SetActive(tab == chosen);
        Bind<Node>("tab" + name + "Unselect").SetActive(tab != chosen);
        Bind<Node>(name + "View").SetActive(tab == chosen);
    }
}

// When the gala ends, its exchange is still there.
void GalaActivity::OnRefresh() {
    // The timer counts down to the end of the gala first, and from then on to that of the
    // exchange.
    endTimerWrapper.SetEndAt(Runs::Find(IsGalaOn() ? GalaRun : ExchangeRun).EndsAt());
    taskTimerWrapper.SetEndAtNewDay(TimerWrapper::ClockFormat);
    taskContent.Show(QuestController::Find(galaQuests));
    // A refresh during a spin would move the progress and the boxes before the wheel has shown its
    // result. Lottery refreshes again when it stands still.
    if (!isSpinning_) ShowWheel();
    ShowPrices();
    ShowExchange();
    bagContainer.Show(EventBag::Of(Gala));
    // This catches a gala that ends while another tab is open. During a spin ChangeTab refuses,
    // and the refresh at the end of Lottery makes the move instead.
    if (tab_ != ExchangeTab && !IsGalaOn()) ChangeTab(ExchangeTab);
}

void GalaActivity::ShowWheel() {
    const Ladder boxes = WheelController::Boxes(Wheel);
    boxContainer.Show(boxes, {.stays = true});
    progressInScroll.SetValue(boxes.Filled());
    wheelTimeText.SetText(std::to_string(boxes.reached()));
    const int taken = static_cast<int>(boxes.claimed().size());
    // The new count is stored and compared with the old one in a single step. From -1 to 0 on
    // opening it scrolls, from 0 to 0 it returns, from 0 to 1 it scrolls again. Without this each
    // refresh would pull the row away from where the player had moved it.
    if (std::exchange(boxesTaken_, taken) == taken) return;
    if (const View* next = boxContainer.FirstDue())
        boxesScroll.ShowFirst(next->GetNode());
    else
        boxesScroll.SetPosition({1, 1});
}

void GalaActivity::ShowPrices() {
    const int tokens = MaterialDataManager::GetMaterialCount(EnumMaterial::HalloweenWheelToken);
    // One token pays for one spin, so the price equals the count. With 7 tokens "One" is shown as
    // normal and "Ten" in red. This only colours the labels; paying is left to the draw.
    for (const auto& [spins, price] : {std::pair("One", 1), {"Ten", 10}}) {
        Bind<Node>(std::string("redNum") + spins).SetActive(tokens < price);
        Bind<Node>(std::string("normalNum") + spins).SetActive(tokens >= price);
    }
}

void GalaActivity::ShowExchange() {
    std::vector<ExchangeOffer> offers;
    const auto shop = GiftBagController::GetActivity(Exchange, true);
    // A missing shop gives an empty list, which also clears offers shown earlier. The bags are
    // copied because they are sorted next.
    auto bags = shop ? shop->Bags : std::vector<GiftBagVo>();
    // False sorts before true, so bags with nothing left go to the end, and within both groups the
    // lower id is first. Ids 3 (sold out), 5 and 4 come out as 4, 5, 3.
    std::ranges::stable_sort(bags, {}, [](const GiftBagVo& bag) { return std::pair(bag.Left() == 0, bag.Id); });
    // Each bag needs at least one reward, as front() is taken. The Exchange function keeps a copy
    // of its bag, because this vector is gone long before the player buys.
    for (const GiftBagVo& bag : bags)
        offers.push_back({.Goods = bag.Rewards.front(),
                          .Voucher = GiftBagController::MaterialOf(bag),
                          .Price = bag.Price,
                          .Most = bag.Left(),
                          .Limit = bag.CanPurchaseCount,
                          .IsShortAtOnce = true,
                          .Exchange = [bag](int count) { return TakeBag(bag, count); },
                          .Confirm = EnumUIForm::GalaConfirmPurchase});
    exchangeContainer.Show(offers);
}

Task<> GalaActivity::Lottery(int count) {
    if (isSpinning_) co_return;
    // Asked here too, since the gala may have ended while the wheel's tab stayed open.
    if (!IsGalaOn()) co_return ShowTip("The event has ended.");
    engine::While spinning(isSpinning_);
    const WheelSpins spins{.WheelId = WheelController::Info(Wheel).WheelId, .EventId = Wheel, .Count = count};
    const LotteryReturnDto drawn = co_await WheelController::LuckDraw(spins);
    if (drawn) {
        // It lives just to the end of this block, so it is gone by the time the refresh and the
        // rewards come.
        const Unseen won(drawn.RewardsDtos);
        // Ten draws turn the wheel once as well: a single id decides where it stops, and the whole
        // list of rewards is shown afterwards.
        co_await wheelBoard.SpinTo(wheelBoard.SlotOf(drawn.WheelProbabilityId));
    } else {
        // Missing names the material that ran short; zero means that the draw failed in some other
        // way.
        drawn.Missing ? TellMissing(drawn.Missing) : ShowNoAnswer();
    }
    // This has to come before OnRefresh, which leaves the wheel's part alone while the flag is
    // set.
    spinning.End();
    OnRefresh();
    ShowRewards(drawn.RewardsDtos);
}

class GalaWheelOdds final : public Form<> {
    UI_NODE(List<RewardProbItemVo>, container);
    void OnOpen() override {
        // Rows are added one by one, so without this a second opening would list them twice.
        container.Clear();
        for (const WheelProbabilityDto& slot : WheelController::Info(Wheel).WheelItems) {
            const Rewards rewards = RewardUtil::Read(slot.Row->Rewards);
            // The table holds fractions: 0.05 becomes 5 percent. A slot shows its first reward
            // only, and one without rewards gets no row.
            if (!rewards.empty()) container.Add({static_cast<float>(slot.Probability * 100), rewards.front()});
        }
    }
};
REGISTER_FORM(GalaWheelOdds);

class GalaActivityRules final : public EventForm<> {
    // Tied to the longer run, so the rules stay readable with the exchange.
    std::string Event() const override { return ExchangeRun; }
};
REGISTER_FORM(GalaActivityRules);

// Its buttons ask for a GalaActivity as owner, so this item belongs in a list of that form and no
// other.
class GalaActivityQuestItem final : public ItemView<QuestDto> {
    UI_NODE(Button, claimBtn);
    UI_NODE(Button, goNowBtn);

    void OnInit() override {
        Click(claimBtn, [this] { Owner<GalaActivity>().ClaimAllTasks(); });
        // Go closes the form before it uses the quest, and this row's data might not last that
        // long, so it gets a copy.
        Click(goNowBtn, [this] { Owner<GalaActivity>().Go(QuestDto(Data())); });
    }
    void OnShow() override { ShowQuest(*this, Data(), IsGalaOn()); }
};
REGISTER_ITEM(GalaActivityQuestItem);

}  // namespace
}  // namespace kelvrax
