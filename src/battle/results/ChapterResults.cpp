// What a battle of the chapters ends with, in all difficulties. The player goes home, with half of the coins once more
// for an advert; an auto battle goes on by itself.
#include "battle/LevelControl.h"
#include "battle/results/AutoBattle.h"
#include "battle/results/BattleLoot.h"
#include "battle/results/ResultForm.h"
#include "battle/results/ResultReport.h"
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberCoins.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/pass/BattlePass.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "framework/storage/StoreNowOrLater.h"
#include "store/AppLovinUtility.h"
#include "store/AutoBattleCardController.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

using engine::Seconds;
using engine::Tween;

// The tall board is used when the loot needs a second line, and for every auto battle however
// little was found. Only the height changes; the width stays as the layout has it.
constexpr float Board = 1690, LowBoard = 1480;  // of the layout, and with room for one line of loot
constexpr std::size_t LineOfLoot = 4;

// In the order in which they come: what the pass learns, then what was found, then what came on top.
std::vector<RewardsDto> LootOf(const UIGameOverFormOpenParam& result) {
    // A part that brought nothing leaves no entry, so a battle lost at once can give an empty
    // list. The length of this list decides in OnOpen how tall the board is, so an entry added
    // here can change the layout too.
    std::vector<RewardsDto> loot;
    if (!GameInfo::Get().PassRemoteFlag && result.StarCount > 0)  // the pass counts before anybody has seen it
        loot.push_back(
            RewardUtil::GetMaterialReward(EnumMaterial::PassExp, result.StarCount * MemberDataManager::GetWaveExp()));
    if (result.CoinNum > 0) loot.push_back(RewardUtil::GetMaterialReward(EnumMaterial::gold, result.CoinNum));
    if (result.MonthlyCardCoinNum > 0) {
        loot.push_back(RewardUtil::GetMaterialReward(EnumMaterial::gold, result.MonthlyCardCoinNum));
        // Tells this entry from the gold of the battle itself just before it. The two stay
        // separate and are not summed.
        loot.back().ExtraReward = 1;
    }
    if (result.levelControl) std::ranges::copy(ToRewards(result.levelControl->Won()), std::back_inserter(loot));
    if (!result.ExtraReward) return loot;
    for (RewardsDto& more : ToRewards(*result.ExtraReward)) {
        // FillBox goes by this mark: only rows that carry it fly into the box, the others stay
        // where they are.
        more.BonusReward = true;
        loot.push_back(std::move(more));
    }
    return loot;
}

class ChapterResult : public ResultForm<UIGameOverFormOpenParam> {
protected:
    // Everything in which Defeat and Victory differ apart from their texts. They fill it by
    // position, so the order of the fields must match the lists in their constructors.
    struct Look {
        const char* name;  // of the result, for the statistics
        const char* source;
        EnumSound fanfare;
        bool tellsHome;              // the statistics hear also of those who want no more coins
        float home, box, countdown;  // frames: until the way home opens; from the last loot on
    };
    explicit ChapterResult(const Look& look) : look_(look) {}
    virtual void Enter() = 0;  // title and texts

    // A world that the table doesn't know counts as "Normal", so the texts and the check in Double
    // work for it as well.
    std::string Mode() const {
        const GameWorldData* world = GetData<DataGameWorld>().getGameWorldData(Param().WorldId);
        return world ? world->Row.GameMode : "Normal";
    }
    // For "Normal" this is "Game/Chapter"; a mode called "Hard" would give "Game/Hard Chapter".
    std::string ChapterTerm() const { return Mode() == "Normal" ? "Game/Chapter" : "Game/" + Mode() + " Chapter"; }

private:
    UI_NODE(Node, board);
    UI_NODE(Node, buttonNode);
    UI_NODE(Node, confirmNode);
    UI_NODE(Node, watchNode);
    UI_NODE(Button, btnHome);
    UI_NODE(Button, btnDouble);
    UI_NODE(Node, adVideo);
    UI_NODE(Node, adTicket);
    UI_NODE(Node, autoFightNode);
    UI_NODE(Node, permanentCard);
    UI_NODE(Node, limitedCard);
    UI_NODE(Label, autoFightCardNum);
    UI_NODE(Node, countDownNode);
    UI_NODE(Label, countDownTimeText);
    UI_NODE(Node, boxNode);

    void OnInit() override {
        Click(btnHome, [this] {
            if (look_.tellsHome) Tell("none");
            GoHome();
        });
        Click(btnDouble, &ChapterResult::Double);
    }
    // Chooses between the two ways this form can end. By hand, the buttons are shown and the
    // player's click leads on; in an auto battle the buttons stay hidden and GoOn closes the form
    // by itself.
    void OnOpen() override {
        Begin(look_.fanfare);
        if (Param().levelControl) ShowTeam(*this, Param().levelControl->Team().TowerIdList());
        Enter();
        const bool goesOn = Param().AutoBattle;
        const std::vector<RewardsDto> loot = LootOf(Param());
        board.SetSize({board.Size().x, goesOn || loot.size() > LineOfLoot ? Board : LowBoard});
        buttonNode.SetActive(!goesOn);
        // Hidden in both cases, since these parts belong to the auto battle. GoOn and FillBox
        // bring them in when their turn comes.
        for (Node* part : {&autoFightNode, &countDownNode, &boxNode}) part->SetActive(false);
        if (!goesOn) ShowButtons();
        Run(goesOn ? GoOn(loot) : ShowLoot(40, loot));
    }
    void OnCloseClick() override {}  // there is no way back into the battle

    // ---- by hand

    // Who plays without adverts has no reason to leave without the coins. Where none would come, nobody is asked to
    // watch one.
    void ShowButtons() {
        const bool free = GameInfo::Get().HaveRemoveAdsGoods, ticket = MaterialDataManager::HasAdTicketMaterial();
        const bool brings = MoreCoins() > 0;
        // The plain way home disappears only if the coins are free and there are some. With
        // adverts, or with nothing to gain, it has to stay, or the player could not leave.
        confirmNode.SetActive(!free || !brings);
        watchNode.SetActive(brings);
        // At most one of the two pictures is visible: the ticket if he has one, otherwise the
        // video. Who plays without adverts sees neither.
        adVideo.SetActive(!free && !ticket);
        adTicket.SetActive(!free && ticket);
        RevealInSteps(*this, {{look_.home, "btnHome"}, {55, "btnDouble"}});
    }
    // Without a LevelControl there is nothing to report about, and nothing is sent. A wave equal
    // to the best one is no record. GoHome sends no report, so Double, which ends there, reports
    // once.
    void Tell(const char* multiplier, int moreCoins = 0) {
        const UIGameOverFormOpenParam& result = Param();
        if (!result.levelControl) return;
        TellResult(*result.levelControl, {.result = look_.name,
                                          .wave = result.StarCount,
                                          .isRecord = result.BestId < result.StarCount,
                                          .multiplier = multiplier,
                                          .moreCoins = moreCoins});
    }
    // Whole coins, rounded down: 101 give 50, and a single coin gives 0, which hides the offer.
    // What the monthly card added is not in this sum.
    int MoreCoins() const { return Param().CoinNum / 2; }
    void GoHome() {
        // Both values are read before Close, so that LeaveForHome does not need the parameters of
        // a form that is already closed.
        const int world = Param().WorldId;
        const bool isNew = !Param().UnLock;
        Close();
        LeaveForHome(world, isNew);
    }
    static const char* Multiplier(MaxAdRewardSuccessType how) {
        return how == MaxAdRewardSuccessType::RemoveAds ? "remove_ads"
               : how == MaxAdRewardSuccessType::AdToken ? "ad_token"
                                                        : "watch_ad";
    }
    // The report and the coins come only after the advert has been answered with success.
    // Otherwise the method ends early and the form stays open, so the player can still choose.
    Task<> Double() {
        AppMetricaDataDto from;
        if (Param().levelControl) from = Param().levelControl->Source(look_.source);
        // In "Normal" this needs at least three waves: StarCount 2 gives false, 3 gives true. In
        // other modes it is true from the start.
        const bool fought = Mode() != "Normal" || Param().StarCount > 2;
        const char* placement = Param().Type == EnumGameOverType::Success ? "GameOverSuccess" : "GameOver";
        const MaxAdRewardDto earned = co_await AppLovinUtility::PlayRewardAds(placement, from, fought);
        if (!earned) co_return;
        const char* multiplier = Multiplier(earned.SuccessType);
        const int coins = MoreCoins();
        Tell(multiplier, coins);
        if (Param().Type != EnumGameOverType::Success && !GameInfo::Get().HaveRemoveAdsGoods) from.Action = "ad";
        // The coins are handed over for storing before they fly, so the animation has no say in
        // whether he gets them. The values are copied, because the storing may come later than the
        // end of this method.
        StoreNowOrLater([coins, from] { MemberDataManager::AddMemberCoin(coins, from); });
        Completion<> arrived;
        const auto gold = Countable({RewardUtil::GetMaterialReward(EnumMaterial::gold, coins)});
        FlyToCounters(gold, RewardRow(*this, 1), [arrived] { arrived.Set(); });
        // An empty list has nothing that could fly, so it is not waited for and the way home
        // follows at once.
        if (!gold.empty()) co_await arrived;
        GoHome();
    }

    // ---- by itself

    Task<> GoOn(std::vector<RewardsDto> loot) {
        autoFightNode.SetAlpha(0);
        const bool onlyPermanent = AutoBattleCardController::HasOnlyPermanentTickets();
        permanentCard.SetActive(onlyPermanent);
        limitedCard.SetActive(!onlyPermanent);
        autoFightCardNum.SetText(fmt::format("({})", AutoBattleCardController::GetAutoBattleTicketCount()));
        RevealInSteps(*this, {{22, "autoFightNode"}});
        co_await ShowLoot(40, std::move(loot));
        // An extra reward may be present and still hold nothing. Then the box is left out, and the
        // other pause of the look applies.
        const bool more = Param().ExtraReward && !ToRewards(*Param().ExtraReward).empty();
        const float steps = more ? look_.box : look_.countdown;
        co_await Seconds(steps * Frame);
        if (more) co_await FillBox();
        countDownNode.SetActive(true);
        // Shows 3, 2 and 1 for a second each. Every number starts at one and a half times its size
        // and shrinks back within the first 0.2 seconds.
        for (int left = 3; left > 0; --left) {
            countDownTimeText.SetText(std::to_string(left));
            countDownTimeText.GetNode().SetScale(1.5f);
            Tweens().Register(Tween::Scale(countDownTimeText.GetNode(), 1, 0.2f));
            co_await Seconds(1);
        }
        Close("");
        DoAutoPlay();
    }
    Task<> FillBox() {
        boxNode.SetActive(true);
        boxNode.SetScale(0);
        Tweens().Register(Tween::Scale(boxNode, 1, 7 * Frame).SetEase(engine::Ease::OutBack));
        co_await Seconds(7 * Frame);
        // Measured only after the box has grown. At scale 0 its matrix would put every point of it
        // on the origin of the node, and the rows would fly there instead of to the centre.
        const engine::Vec3 box = boxNode.WorldMatrix() * boxNode.LocalRect().Center();
        for (View* row : rewardList.Views()) {
            if (!rewardList.RecordOf(*row).BonusReward) continue;
            Node& node = row->GetNode();
            Tweens().Register(Tween::Scale(node, 0.4f, 11 * Frame).SetEase(engine::Ease::OutQuad));
            Tweens().Register(Tween::Move(node, box, 11 * Frame).SetEase(engine::Ease::OutQuad).OnDone([&node] {
                node.SetScale(0);
            }));
            // The rows start two frames apart but fly for eleven, so several are in the air at
            // once. Three rows start at 0, 2 and 4.
            co_await Seconds(2 * Frame);
        }
        // Lets the last row land before the box shrinks: of three rows it arrives at frame 15, and
        // this wait ends at 17. The shrinking itself is not waited for, so the countdown begins
        // meanwhile.
        co_await Seconds(11 * Frame);
        Tweens().Register(Tween::Scale(boxNode, 0, 7 * Frame));
    }

    const Look look_;
};

class Defeat final : public ChapterResult {
public:
    Defeat() : ChapterResult({"lose", "game_over_fail", EnumSound::tf_defeat, false, 53, 50, 53}) {}

private:
    UI_NODE(Label, worldText);
    UI_NODE(Label, waveText);
    UI_NODE(Node, rewardAnim);

    void Enter() override {
        worldText.SetTerm("battle.result.at." + Mode(), Param().RealWorldId);
        RevealInSteps(*this,
                      {{1, "titleText"}, {17, "waveTitleText"}, {17, "waveText"}, {22, "worldText"}, {32, "dropText"}});
        CountUp(waveText, Param().StarCount, 17);
        // Hidden first, because only a record brings them back and the method returns early
        // without one.
        for (const char* part : {"rewardAnim", "newRecord", "newRecord1"}) Bind<Node>(part).SetActive(false);
        // The same test as isRecord in Tell, turned round: with a best of 12, wave 12 ends here
        // and wave 13 celebrates.
        if (Param().BestId >= Param().StarCount) return;
        RevealInSteps(*this, {{50, "rewardAnim"}, {50, "newRecord"}});
        Flash("newRecord1", 61);
        Tweens().Register(Tween::Rotate(rewardAnim, -360, 12).SetLoops(-1));
        // Delayed by the same 50 frames as the reveal above, so that sound and picture come
        // together. Whoever moves one has to move the other.
        DoDelay(50 * Frame, [] { PlaySound(EnumSound::tf_newrecord); });
    }
};

class Victory final : public ChapterResult {
public:
    Victory() : ChapterResult({"win", "game_over_win", EnumSound::tf_victory, true, 46, 40, 50}) {}

private:
    UI_NODE(Label, worldText);
    UI_NODE(Label, worldTitleText);
    UI_NODE(Label, worldTitleText1);
    UI_NODE(Node, lightAnim);

    void Enter() override {
        worldText.SetTerm(ChapterTerm());
        // Both labels carry the same number, because the second one lies in the flash that starts
        // with the first at frame 7.
        for (Label* chapter : {&worldTitleText, &worldTitleText1})
            chapter->SetText(std::to_string(Param().RealWorldId));
        RevealInSteps(*this, {{1, "winText"},
                              {7, "worldTitleText"},
                              {18, "worldText"},
                              {22, "finishText"},
                              {32, "lightAnim"},
                              {32, "dropText"}});
        Flash("worldTitleText1", 7);
        Tweens().Register(Tween::Rotate(lightAnim, -360, 30).SetLoops(-1));
    }
};

REGISTER_FORM(Defeat);
REGISTER_FORM(Victory);

}  // namespace
}  // namespace kelvrax
