// The page of an event that sells draws: its summons, the rewards for their number, and the ways to all else.
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/motion/Sequence.h"
#include "engine/scene/ShownWhile.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "events/summon/SummonForm.h"
#include "events/summon/SummonReports.h"
#include "events/summon/SummonReveal.h"
#include "framework/text/StringUtility.h"
#include "home/tabs/HomeBottomTab.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/home/DotView.h"
#include "ui/ladders/LadderList.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/rewards/Unseen.h"

namespace kelvrax {
namespace {

using engine::Tween;
using Drawn = Traded<ChristmasDrawRespDto>;

// Opening the page asks the server for the player's progress, and OnRefresh then fills in buttons,
// luck text and milestones from the event's data. A summon runs through DoSummon: it checks
// tickets and run, covers the page with maskNode, asks for the draws and hands the answer to
// ShowDrawn. There countsDraws decides whether the machine on this page rings (Ring) or a form of
// its own reveals the prizes (Forge). maskNode is the state they share: while it is active
// OnRefresh holds back luck and milestones, so DoSummon has to lift it before its last refresh.
constexpr float StepWidth = 220;  // of a milestone

class SummonMilestone final : public LadderItem {
    UI_NODE(Label, drawNumText);

    void OnShow() override {
        LadderItem::OnShow();
        std::string reached = std::to_string(Data().reached);
        // Coloured from the needed number on: with 10 needed, 9 stays plain and 10 or 12 are
        // coloured.
        if (Data().reached >= Data().step.need) reached = "<color=#6FCA7B>" + reached + "</color>";
        drawNumText.SetText(fmt::format("{}/{}", reached, Data().step.need));
    }
};
REGISTER_ITEM(SummonMilestone);

class SummonHome final : public SummonForm {
    UI_NODE(LadderList, milestoneRewards);
    UI_NODE(engine::ScrollView, milestoneScroll);
    UI_NODE(Button, btnLeft);
    UI_NODE(Button, btnRight);
    UI_NODE(Label, textLuckyValue);
    UI_NODE(Button, btnPass);
    UI_NODE(Button, btnExchangeShop);
    UI_NODE(DotView, taskTipsNode);
    UI_NODE(DotView, btnPassTip);
    UI_NODE(DotView, btnGiftTip);
    UI_NODE(Node, skipNode);
    UI_NODE(Node, maskNode);
    UI_NODE(Node, unSummonNode);
    UI_NODE(Node, luckyAnimation);
    UI_NODE(Node, summonAnimation);
    UI_NODE(Node, bottom);

    void OnInit() override {
        Count("txtTicket", "iconTicket", Summon().ticket);
        Count("txtCoin", "iconCoin", Summon().coin);
        // Bind is not reached for an event without a core, so its layout can do without these two
        // nodes.
        if (Summon().core) Count("txtCore", "iconCore", Summon().core);
        Click(Bind<Button>("btnSummonOne"), [this] { return DoSummon(1); });
        Click(Bind<Button>("btnSummonTen"), [this] { return DoSummon(10); });
        // The node's visibility is itself the setting: ShowDrawn and Forge read skipNode.Active()
        // to choose between animating and skipping. OnOpen doesn't touch it.
        ClickOnce(Bind<Button>("btnSkipAnimation"), [this] { skipNode.SetActive(!skipNode.Active()); });
        // FirstSeen rounds to the nearest milestone. From an offset of 500, which is 2.27 steps,
        // left leads to the one at index 1 and right to the one at index 3.
        Click(btnLeft, [this] { return TurnTo(FirstSeen() - 1); });
        Click(btnRight, [this] { return TurnTo(FirstSeen() + 1); });
        Click(Bind<Button>("btnRule"), [this] { OpenUIForm(Forms().rules); });
        Click(Bind<Button>("btnTask"), [this] { OpenUIForm(Forms().task); });
        Click(btnPass, [this] { OpenUIForm(Forms().pass); });
        Click(btnExchangeShop, [this] { OpenUIForm(Forms().shop); });
        // Packs open only while the run is Open; after that a tap merely tells so. The cast to
        // void gives both arms of the conditional the same type.
        Click(Bind<Button>("btnGiftShop"),
              [this] { IsOpen() ? void(OpenUIForm(Forms().packs)) : Forms().TellClosed("Gift Shop is closed."); });
        // The names must be put together just as SummonDots does it, the run's name and then the
        // suffix, or the views follow dots that nobody registers.
        const std::string dots = Summon().run;
        taskTipsNode.Follow(dots + ".quests");
        btnPassTip.Follow(dots + ".pass");
        btnGiftTip.Follow(dots + ".packs");
    }
    void Count(const char* text, const char* icon, int material) {
        Bind<MaterialCounter>(text).Count(material, Bind<Node>(icon));
    }

    void OnOpen() override {
        // Whatever an earlier summon left behind, the page starts uncovered, with its bottom bar
        // and the machine at rest. A mask still active would make OnRefresh stop halfway.
        maskNode.SetActive(false);
        bottom.SetActive(true);
        ShowMachine(true);
        // No number of claimed milestones equals -1, so the first full refresh after opening moves
        // the strip even if nothing was claimed since last time.
        claimed_ = -1;
        EventForm::OnOpen();
        Run(AskForProgress());
    }
    void OnClose() override { HomeBottomTab::CheckNextPop(Summon().code); }
    // Without an answer nobody knows how many draws there were.
    Task<> AskForProgress() {
        const NetWait wait(0.5f);
        const bool isKnown = co_await Summon().Renew();
        if (isKnown) co_return OnRefresh();
        // If the run is over by now, the missing answer is not told, and the page is not closed
        // from here.
        if (!ThisRun().IsOn()) co_return;
        ShowNoAnswer();
        Close("");
    }
    // The two buttons follow the config at each refresh, and without a config both are hidden.
    // Everything after the mask check waits; claimed_ keeps its old value meanwhile, so a change
    // in the claimed milestones is still noticed by the refresh that follows.
    void OnRefresh() override {
        const EventBaseDto* config = Summon().Config();
        btnPass.GetNode().SetActive(config && config->passId > 0);
        btnExchangeShop.GetNode().SetActive(config && config->shopId > 0);
        if (maskNode.Active()) return;  // what a summon brings is seen after it
        ShowLuck();
        const Ladder milestones = Summon().Milestones();
        milestoneRewards.Show(milestones);
        const int claimed = static_cast<int>(milestones.claimed().size());
        // std::exchange stores the new number and yields the old one. The strip thus moves only
        // when the number has changed, and other refreshes don't pull it away from where the
        // player scrolled.
        if (std::exchange(claimed_, claimed) != claimed) LookAtNext(milestones);
    }
    void ShowLuck() {
        const RemoteEventData& data = Summon().Data();
        // Events that count draws show the blessing gathered out of 400; the others show how many
        // draws are left until the sure prize.
        if (Summon().countsDraws) {
            constexpr int Full = 400;
            return textLuckyValue.SetText(fmt::format("<color=#FFF477>{}</color>/{}", data.bless, Full));
        }
        constexpr int Most = 500;
        // The number goes in after the lookup, so the key keeps its bare #num# and stays the same
        // for each count. Without a count in the data the text says 500.
        std::string text = Texts::Get("Home/#num# draws left until guaranteed SSS Slime");
        StringUtility::Replace(text, "#num#", std::to_string(data.remainingPityDraws.value_or(Most)));
        textLuckyValue.SetText(text);
    }

    // ---- The milestones

    int FirstSeen() const { return static_cast<int>(std::lround(milestoneScroll.Offset().x / StepWidth)); }
    // The first that isn't taken, with one that is before it.
    void LookAtNext(const Ladder& milestones) {
        const std::vector<LadderStep> steps = milestones.steps();
        const auto next =
            std::ranges::find_if(steps, [&](const LadderStep& step) { return !milestones.IsClaimed({step.id}); });
        // The milestones were only just shown; the strip must be laid out before an offset can be
        // set and held within its range.
        engine::Layout::RebuildNow(GetNode());
        // With the first three claimed, next is at index 3 and the offset is 2 steps, 440, so the
        // third still shows before it. If the very first is open, max turns -1 into 0. If all are
        // claimed, next is the end, the offset aims at the last one and StayInRange takes back
        // what is too far.
        milestoneScroll.SetOffset({StepWidth * static_cast<float>(std::max<long>(next - steps.begin() - 1, 0)), 0});
        milestoneScroll.StayInRange();
    }
    Task<> TurnTo(int first) {
        constexpr float Step = 0.4f;
        // At the ends the arrows may ask for an index before the first or behind the last
        // milestone; the clamp turns that into the edge of the strip.
        const float end = std::clamp(static_cast<float>(first) * StepWidth, 0.0f, milestoneScroll.Range().x);
        Tweens().Register(Tween::To([this] { return milestoneScroll.Offset().x; },
                                    [this](float x) {
                                        milestoneScroll.SetOffset({x, 0});
                                    },
                                    end, Step));
        // Registering the tween doesn't wait for it. The task lasts equally long, so it ends when
        // the strip stands still.
        co_await engine::Seconds(Step);
    }
    void OnUpdate(FrameTime) override {
        const float at = milestoneScroll.Offset().x, end = milestoneScroll.Range().x;
        // One unit of tolerance at either end hides the arrow even if the strip stops a fraction
        // short. If everything fits, the range is 0 and both arrows are hidden.
        btnLeft.GetNode().SetActive(at > 1);
        btnRight.GetNode().SetActive(at < end - 1);
    }

    // ---- The summons

    Task<> DoSummon(int count) {
        // A draw costs one ticket, so ten draws need ten. Tickets are checked before the run: a
        // player without them hears of the tickets, even when the event is closed.
        if (!Wallet::Covers(Summon().ticket, count)) co_return TellMissing(Summon().ticket);
        if (!IsOpen()) co_return TellOver();
        // Kept in an optional so that the cover can be lifted before the refresh at the end, not
        // only when the method is left.
        std::optional<engine::ShownWhile> cover(maskNode);
        const Drawn drawn = co_await AskForDraws(count);
        if (drawn)
            co_await ShowDrawn(drawn);
        else if (drawn.Code() == EventBaseApi::IsOver)
            TellOver();
        else if (drawn.Code() == Drawn::NoAnswer)
            ShowNoAnswer();
        // The order matters: with the mask still active, OnRefresh would return before it shows
        // the new luck and milestones.
        cover.reset();
        OnRefresh();
    }
    void TellOver() { Forms().TellClosed("You can't perform summons anymore!"); }
    Task<Drawn> AskForDraws(int count) {
        // Lives only in this method, so the wait is over before the prizes are shown.
        const NetWait wait;
        // Awaited before the draw that spends the tickets; otherwise the server might be asked for
        // draws with tickets it hasn't heard of.
        co_await MaterialSync::Instance().SendGains(Summon().ticket);
        const Drawn drawn = co_await Summon().Draw(count);
        co_return drawn;
    }

    // The answer is taken by value, because a coroutine goes on after its awaits and a reference
    // could be gone by then. Ring and Forge take their lists by value for the same reason.
    Task<> ShowDrawn(Drawn drawn) {
        const std::vector<RewardsDto>& prizes = drawn.Given;  // one a draw; relics that are there already are shards
        // Reported before the animations, so the statistics don't depend on how long the player
        // watches. The count is that of the rewards in the answer, not the number asked for.
        SummonReports::gacha_action(Summon(), static_cast<int>(drawn->rewards.size()), prizes);
        // Must stay a named local: it then lasts across the awaits below until the prizes have
        // been handed on.
        const Unseen won(prizes);
        if (!Summon().countsDraws) {
            co_await Forge(prizes, drawn->addBless);
            co_return;
        }
        if (!skipNode.Active()) co_await Ring(prizes);
        ShowRewards(prizes);
    }

    // The best prize is heard at once.
    Task<> Ring(std::vector<RewardsDto> prizes) {
        constexpr float Swing = 0.14f, Pause = 0.3f;
        const bool hasCore =
            std::ranges::any_of(prizes, [core = Summon().core](const RewardsDto& prize) { return prize.Id() == core; });
        PlaySound(EnumSound::tf_ChristmasGacha);
        ShowMachine(false);
        summonAnimation.SetScale(0.4f);
        // The machine grows from 0.4 to its full size, or to 1.25 if a core is among the prizes,
        // which hints at it before the rewards are shown.
        Tweens().Register(Tween::Scale(summonAnimation, hasCore ? 1.25f : 1, Pause).SetEase(engine::Ease::OutBack));
        co_await engine::Seconds(Pause);
        auto& ringing = engine::Sequence::New();
        // The wait below counts these turns as 6: 6 * 0.14 + 0.3 makes 1.14 seconds. An angle
        // added here has to be added there too. The last one, 0, leaves the machine upright.
        for (const float degrees : {-22.0f, 22.0f, -22.0f, 22.0f, -14.0f, 0.0f})
            ringing.Append(Tween::Rotate(summonAnimation, degrees, Swing));
        Tweens().Register(ringing);
        co_await engine::Seconds(6 * Swing + Pause);
        ShowMachine(true);
    }
    // The machine at rest and the ringing one exclude each other, so the three nodes are switched
    // only together.
    void ShowMachine(bool shown) {
        luckyAnimation.SetActive(shown);
        unSummonNode.SetActive(shown);
        summonAnimation.SetActive(!shown);
    }

    Task<> Forge(std::vector<RewardsDto> prizes, std::vector<int> bless) {
        // Several skipped prizes go straight to the reward window. A single one still gets the
        // form, which receives IsSkip and shows it without the hammer.
        if (skipNode.Active() && prizes.size() > 1)
            co_return ShowRewards(RewardUtil::BuildRelicSummonRewardsWithBless(bless, prizes));
        for (Node* behind : {&luckyAnimation, &bottom}) behind->SetActive(false);
        const engine::Completion<> seen;
        OpenUIForm(EnumUIForm::RelicLimitedSummonUI,
                   RelicLimitedSummonUIOneOpenParam{.IsSkip = skipNode.Active(),
                                                    .AddBless = std::move(bless),
                                                    .RewardsDtos = std::move(prizes),
                                                    .OnClosed = [seen] { seen.Set(); }});
        // Goes on only when the form calls OnClosed. Until then the nodes behind stay hidden and
        // the mask of DoSummon stays up.
        co_await seen;
        for (Node* behind : {&luckyAnimation, &bottom}) behind->SetActive(true);
    }

    int claimed_ = -1;  // when the strip was last moved
};
REGISTER_FORM(SummonHome);

}  // namespace
}  // namespace kelvrax
