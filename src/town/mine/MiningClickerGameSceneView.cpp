// The mine as the player sees it: the field, the tools below it, and the ways to all else that belongs to it.
#include "data/EnumMaterial.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/Dots.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/mine/MiningClickerControl.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimePacks.h"
#include "data/player/store/PrivilegeCard.h"
#include "engine/device/Device.h"
#include "engine/motion/Sequence.h"
#include "engine/scene/ShownWhile.h"
#include "engine/ui/Layout.h"
#include "framework/ConfigComponent.h"
#include "framework/events/NavigationEvents.h"
#include "framework/events/PurchaseEvents.h"
#include "net/MiningApi.h"
#include "town/mine/MiningQuickPage.h"
#include "town/mine/MiningToolItem.h"
#include "town/mine/OreBoard.h"
#include "ui/Ask.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/guide/Say.h"
#include "ui/home/DotView.h"
#include "ui/home/Entrance.h"
#include "ui/home/HomeLink.h"
#include "ui/params/RewardParams.h"
#include "ui/rewards/RewardFly.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/rewards/Unseen.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

using Place = MineField::Place;
using Dug = MiningClickerGameControl::Dug;
using engine::Tween;

// Shows the mine and turns touches into digging. A touch on the board goes to the control with the
// chosen tool; the control has stored the outcome by the time it returns, and the form then plays
// it back while aniMaskClick is up, so that depth and counters change only when the player sees
// why. Quick mining is paid for on its own page and comes back here just to be shown. On a first
// visit a guide leads through a field of its own, which is then exchanged for the real one behind
// a black screen.
constexpr int Scene = 830;

// Shared by the home link and the entrance. The scene changes from within the transition's
// callback, not before the transition has begun.
void EnterMine() {
    CATransition::ShowMiningClickerGame(
        [] { engine::Fire(ChangeSceneEventArgs{.SceneId = Scene, .CurrentWorldId = 1}); });
}
REGISTER_HOME_LINK(Mine, "Mine", EnterMine);
REGISTER_ENTRANCE(Mine, {.module = "MiningEvent",
                         .dot = "mine",
                         .scene = "bg.mine",
                         .icon = "item.50139",
                         .rewards =
                             [] {
                                 std::vector<RewardsDto> found;
                                 for (const int material : {1001, 50140, 50141, 4001})
                                     found.push_back(RewardUtil::GetMaterialReward(material, 0));
                                 return found;
                             },
                         .open = EnterMine});

class MiningClickerGameSceneView final : public Form<> {
    UI_NODE(OreBoard, board);
    UI_NODE(List<MiningToolData>, tools);
    UI_NODE(Button, CloseBtn);
    UI_NODE(Button, ruleBtn);
    UI_NODE(Button, rankBtn);
    UI_NODE(Button, shopBtn);
    UI_NODE(Button, slimeBtn);
    UI_NODE(Button, monthCardBtn);
    UI_NODE(Button, leftAdBtn);
    UI_NODE(Button, rightResearchBtn);
    UI_NODE(Button, deepBoxBtn);
    UI_NODE(MaterialCounter, goldTmp);
    UI_NODE(MaterialCounter, gemTmp);
    UI_NODE(Label, lineDeepTmp);
    UI_NODE(Label, deepBoxTmp);
    UI_NODE(Node, deepBoxAnim);
    UI_NODE(Node, slimeObj);
    UI_NODE(DotView, rightResearchTip);
    UI_NODE(DotView, monthCardTipObj);
    UI_NODE(Node, monthCardText);
    UI_NODE(Node, monthCardNode);
    UI_NODE(TimerWrapper, monthCardTimer);
    UI_NODE(Node, aniMaskClick);
    UI_NODE(Node, blackGuideMaskObject);
    UI_NODE(Node, quickMiningObj);
    UI_NODE(Node, quickMiningBoomObj);
    UI_NODE(Label, versionText);

    void OnInit() override {
        Click(CloseBtn, [] {
            CATransition::Show([] {
                const int home = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene());
                engine::Fire(ChangeSceneEventArgs{.SceneId = home, .CurrentWorldId = 1});
            });
        });
        Click(ruleBtn, [] { OpenUIForm(EnumUIForm::MiningDetail); });
        Click(shopBtn, [] { OpenUIForm(EnumUIForm::MiningPackage); });
        Click(slimeBtn, [] { OpenUIForm(EnumUIForm::MiningSlimeSpecialPackage); });
        Click(monthCardBtn, [] { OpenUIForm(EnumUIForm::MiningPrivilegeCard); });
        Click(rightResearchBtn, [] { OpenUIForm(EnumUIForm::MiningDispatch); });
        Click(leftAdBtn, [this] {
            if (!mine_) return;  // of a damaged file there is none
            // The page calls this later, when the mine may have been closed, so the form is held
            // by a Ref and tested before use.
            const auto show = [form = Ref<MiningClickerGameSceneView>(*this)](const Dug& dug) {
                if (form) form->Run(form->ShowQuickDig(dug));
            };
            OpenUIForm(EnumUIForm::MiningQuickPage, OreQuickMiningData{*mine_, show});
        });
        Click(rankBtn, &MiningClickerGameSceneView::ShowRanks);
        Click(deepBoxBtn, &MiningClickerGameSceneView::OpenChest);
        goldTmp.Count(EnumMaterial::gold, goldTmp.GetNode());
        gemTmp.Count(EnumMaterial::gem, gemTmp.GetNode());
        rightResearchTip.Follow("mine.transport");
        monthCardTipObj.Follow("mine.card");
        board.dig = [this](Place place) { Run(Dig(place)); };
    }

    void OnOpen() override {
        PlayMusic();
        // The handler for player changes below asks whether aniMaskClick is active, so a cover
        // left on would keep the screen from refreshing.
        for (Node* part : {&aniMaskClick, &blackGuideMaskObject, &quickMiningObj, &quickMiningBoomObj})
            part->SetActive(false);
        versionText.GetNode().SetActive(engine::Device::DevelopmentBuild());
        versionText.SetText("V " + std::string(engine::Device::Version()));
        // Tools, board and Refresh all read mine_, so it is made before them. BeginGuide must also
        // come before the board is shown, or the board would draw the wrong field.
        mine_ = std::make_unique<MiningClickerGameControl>();
        const bool isNew = mine_->GetNeedGuide();
        if (isNew) mine_->BeginGuide();
        ShowTools();
        // Filling the tool list changes the layout. It is settled here, before the board is filled
        // and before the guide asks for the place of a cell.
        engine::Layout::RebuildNow(GetNode());
        board.Show(*mine_);
        Refresh();
        // Changes that come while the cover is up are dropped, not queued; Show and ShowQuickDig
        // call Refresh themselves when the new depth may be seen.
        On<PlayerChangedEventArgs>([this](const auto&) {
            if (!aniMaskClick.Active()) Refresh();  // else it follows what is seen
        });
        if (isNew) Run(Guide());
    }
    // The form can close while the guide waits for a touch, before the guide takes its own mask
    // away.
    void OnClose() override { GuideMaskNode::CloseGuideMask(); }
    static void PlayMusic() { SoundExtension::PlayMusic(EnumSound::tf_minemusic); }

    void ShowTools() {
        std::vector<MiningToolData> all;
        // The items keep no choice of their own. Each gets one function that chooses its tool and
        // one that asks tool_ whether it is the chosen one.
        for (const auto tool : {MiningToolEnum::IronPickaxe, MiningToolEnum::SuperDrill, MiningToolEnum::SuperBomb})
            all.push_back({tool, [this, tool] { Choose(tool); }, [this, tool] { return tool_ == tool; }});
        tools.Show(all);
        Choose(MiningToolEnum::IronPickaxe);
    }
    // tool_ has to change before the items refresh, as they ask for it while drawing. The list
    // must have been shown by then, or there are no views to redraw.
    void Choose(MiningToolEnum tool) {
        tool_ = tool;
        board.SetTool(tool);
        for (engine::View* view : tools.Views()) static_cast<MiningToolItem*>(view)->Refresh();
    }

    void Refresh() {
        lineDeepTmp.SetText(fmt::format("{}m", mine_->Field().Line()));
        const OreDeepDto* depth = mine_->IsGuiding() ? nullptr : MineDepth();
        // The label names the next chest, one step below the last opened: with steps of 100, an
        // opened chest at 300 gives "400m". During the guide, or without a stored depth, the count
        // starts from 0.
        const std::int64_t opened = depth ? depth->CurrentBoxDeep : 0;
        deepBoxTmp.SetText(fmt::format("{}m", opened + MiningClickerControl::DeepBoxAddLayer));
        Shake(!mine_->IsGuiding() && MiningClickerControl::CheckCanClaimDeepBox());
        slimeObj.SetActive(!SlimePacks::HasOrBought(SlimeIdEnum::Veinley));
        ShowCard();
    }
    void ShowCard() {
        // No card and a card of another type both give null here and count as not running.
        const auto* card =
            dynamic_cast<const PrivilegeCard*>(Card::Find(static_cast<int>(EnumStore::MiningMonthlyCard)));
        const bool runs = card && card->Runs();
        monthCardText.SetActive(!runs);
        monthCardNode.SetActive(runs);
        if (runs) monthCardTimer.SetEndAt(card->ExpiresAt());
    }
    // The chest can't wait to be opened.
    void Shake(bool isReady) {
        // Refresh comes often; without this test every player change would start the shake from
        // the beginning. shaking_ is never cleared by hand, so the code counts on the Ref turning
        // empty when the sequence ends.
        if (isReady == bool(shaking_)) return;
        if (shaking_) shaking_->Kill();
        // A killed shake stops at whatever tilt it had reached, so the chest is set upright again.
        deepBoxAnim.SetAngle(0);
        if (!isReady) return;
        // One round lasts 0.08 + 0.16 + 0.08 + 0.7 = 1.02 seconds. The middle swing takes twice as
        // long because it covers 24 degrees, not 12.
        shaking_ = engine::Sequence::New()
                       .Append(Tween::Rotate(deepBoxAnim, 12, 0.08f))
                       .Append(Tween::Rotate(deepBoxAnim, -12, 0.16f))
                       .Append(Tween::Rotate(deepBoxAnim, 0, 0.08f))
                       .Interval(0.7f)
                       .SetLoops(-1);
    }

    // ---- digging

    Task<> Dig(Place place) {
        // The guide is handled first, so its digs never ask how many tools the player has.
        if (mine_->IsGuiding()) {
            co_await DigGuided(guided_.value_or(place));  // touches can only begin there; a finger may slide off
            co_return;
        }
        // Kept in a local because Choose below changes tool_, while Show still needs the tool that
        // was used.
        const MiningToolEnum tool = tool_;
        if (!mine_->CanUseDaoju(tool)) co_return TellMissing(MiningTool::Of(tool).material);
        const std::optional<Dug> dug = mine_->Dig(tool, place);
        if (!dug) co_return;
        // A drill or bomb is good for one touch: the choice falls back to the pickaxe before the
        // show starts, so that the next touch doesn't spend another by accident.
        if (tool != MiningToolEnum::IronPickaxe) Choose(MiningToolEnum::IronPickaxe);
        co_await Show(tool, place, *dug);
    }

    // It is stored by now; the counters follow what is seen.
    Task<> Show(MiningToolEnum tool, Place place, Dug dug) {
        // Lasts until the coroutine ends, so the cover also stays up through the sinking and the
        // last Refresh.
        const engine::ShownWhile cover(aniMaskClick);
        // Holds the finds back from the counters. Assigning an empty one lets them go, which each
        // branch does just before its rewards appear.
        Unseen found(dug.rewards);
        co_await board.Strike(tool, place, dug.places);
        if (tool != MiningToolEnum::IronPickaxe) {
            found = {};
            ShowRewards(dug.rewards);
        } else if (!dug.rewards.empty()) {
            // With the pickaxe only the first reward is revealed and flown; the other tools list
            // all of theirs in a dialog.
            board.Reveal(dug.rewards.front(), place);
            co_await engine::Seconds(0.3f);
            found = {};
            FlyFrom(place, dug.rewards.front());
        }
        // Sinking comes last, because the strike, the reveal and the flight all look for cells
        // where they were when the player touched them.
        if (dug.rows > 0) co_await board.Sink(dug.rows);
        Refresh();
    }
    void FlyFrom(Place place, const RewardsDto& reward) {
        const Node* cell = board.CellOf(place);
        // Without a cell there is no starting point, so only the flight is left out; the reward
        // itself is stored already.
        if (!cell) return;
        const engine::Vec2 from = cell->WorldMatrix() * cell->LocalRect().Center();
        // Tools are told from other finds by a range with both ends included, so the ids between
        // pickaxe and bomb must stay reserved for tools.
        const bool isTool = reward.Id() >= EnumMaterial::OreIronPickaxe && reward.Id() <= EnumMaterial::OreSuperBomb;
        PlaySound(isTool ? EnumSound::tf_mineprocess1 : EnumSound::tf_addcoin);
        OpenUIForm(EnumUIForm::RewardFly, UIFlyMaterialParam{.RewardsDtos = reward, .BeginPos = from});
    }

    Task<> ShowQuickDig(Dug dug) {
        const engine::ShownWhile cover(aniMaskClick);
        Unseen found(dug.rewards);
        quickMiningObj.SetActive(true);
        // Rounds of the animation, always four, whatever dug.rows says. With the blast of 0.4 and
        // the pause of 0.5 seconds, the rewards appear after 4.9 seconds.
        constexpr int Rows = 4;
        for (int row = 1; row <= Rows; ++row) {
            PlaySound(EnumSound::tf_mineslimemining1);
            co_await engine::Seconds(1);
            PlaySound(row < Rows ? EnumSound::tf_QuickMiningBomb : EnumSound::tf_QuickMiningSkip);
        }
        quickMiningObj.SetActive(false);
        quickMiningBoomObj.SetActive(true);
        quickMiningBoomObj.SetScale(0.2f);
        Tween::Scale(quickMiningBoomObj, 1.6f, 0.4f);
        co_await engine::Seconds(0.4f);
        quickMiningBoomObj.SetActive(false);
        // The board is drawn anew instead of struck and sunk; this happens after the blast, when
        // the new field may be seen.
        board.Show(*mine_);
        Refresh();
        co_await engine::Seconds(0.5f);
        found = {};
        ShowRewards(dug.rewards);
    }

    // ---- the first visit

    static UIGuideParam Line(std::string text) {
        return {.ModelEnum = "MiningClicker",
                .Text = std::move(text),
                .SlimeExpression = 10,
                .TextWidthEnum = "MiningClickerGuide",
                .TEXT_WIDTH = 850};
    }
    static Task<> Tell(std::string text) { return Say(Line(std::move(text)), EnumUIForm::SlimeMiningClickerGuide); }

    Task<> Guide() {
        constexpr int shaft = 1, coins = 8, gems = 11;
        co_await Tell("Rich rewards lie buried in the mine veins below!");
        co_await Tell("Use the Pickaxe to dig straight down!");
        // Four digs in column 1, at rows 8, 9, 10 and 11. Each must be finished before the next
        // rock is shown.
        for (std::int64_t row = coins; row <= gems; ++row) {
            const Place next{row, shaft};
            guided_ = next;
            GuideMaskNode::CreateRectangleMask(board.CellOf(next));
            // The rock is gone from the field as soon as it is dug, while the strike still plays.
            // Waiting for the cover as well keeps the next mask from opening in the middle of it.
            const auto isDug = [this, next] { return !mine_->Field().IsSolid(next) && !aniMaskClick.Active(); };
            co_await engine::Until(isDug);
            GuideMaskNode::CloseGuideMask();
            if (row == coins) co_await Tell("The more you dig, the more treasures you'll find!");
        }
        co_await Tell("Rare treasures are often hidden deep underground!");
        co_await Tell("Use Custom Super Drills or Super Gunpowder to unearth greater rewards!");
        blackGuideMaskObject.SetActive(true);
        blackGuideMaskObject.SetAlpha(0.1f);
        Tween::Fade(blackGuideMaskObject, 1, 0.5f);
        // A little longer than the fade of 0.5 seconds, so the screen is fully black when the
        // guide's field is exchanged for the real one.
        co_await engine::Seconds(0.6f);
        mine_->DoGuideOver();
        Choose(MiningToolEnum::IronPickaxe);
        board.Show(*mine_);
        Refresh();
        co_await engine::Seconds(0.9f);
        Tween::Fade(blackGuideMaskObject, 0, 0.5f);
        co_await engine::Seconds(0.5f);
        blackGuideMaskObject.SetActive(false);
    }

    Task<> DigGuided(Place place) {
        // While the guide talks between two rocks, guided_ still names the one just broken; a
        // touch then ends here.
        if (!mine_->Field().IsSolid(place)) co_return;
        const Dug dug = mine_->DoPickaxeMiningGuide(place);
        co_await Show(MiningToolEnum::IronPickaxe, place, dug);
    }

    // ---- what the server knows

    Task<> ShowRanks() {
        const MiningRankAsk ask{CurrentUserInfoManager::Instance().Channel};
        const auto answer = co_await kelvrax::Ask(GetMiningRank(ask));
        // Without an answer the page opens all the same, with an empty ranking.
        OpenUIForm(EnumUIForm::MiningRank, answer ? *answer : MiningRankDto{});
    }

    Task<> OpenChest() {
        // The button can be pressed at any time, shaking or not, so the conditions are tested
        // again here.
        if (!mine_ || mine_->IsGuiding() || !MiningClickerControl::CheckCanClaimDeepBox()) co_return;
        MiningClickerGameControl::Claim claim;
        {
            // The block ends the wait before any tip or chest is shown.
            const NetWait wait;
            claim = co_await MiningClickerGameControl::DoClaimDeepBox();
        }
        if (claim.code == claim.Claimed) ShowTip("This reward was claimed on another device.");
        if (claim.code == Reply<Nothing>::NoAnswer) ShowNoAnswer();
        // Runs whatever the outcome, and before the chest is shown, so the next depth and the end
        // of the shaking are in place behind it.
        Refresh();
        if (claim.chest) co_await StarChest::Show(claim.chest);
    }

    // Made anew at each opening. It can be null, so buttons that need it test it first.
    std::unique_ptr<MiningClickerGameControl> mine_;
    MiningToolEnum tool_ = MiningToolEnum::IronPickaxe;
    Ref<Tween> shaking_;
    std::optional<Place> guided_;  // the rock that the guide shows
};
REGISTER_FORM(MiningClickerGameSceneView);

}  // namespace
}  // namespace kelvrax
