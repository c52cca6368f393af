/*
 * Draws the battle pass and carries out what the player does on it: buying a track, buying the
 * next layer, claiming rewards and opening the extra boxes. OpenPass is the full start, with
 * header, texts and scroll position, while Refresh only renews what changes during play. Refresh
 * takes a snapshot of the pass into pass_, which the experience bar, the scrolling and the
 * celebration read, so it has to run before them. The rows call back into Claim and BuyNextLayer.
 * Each claim that brings something asks for a save first, then shows the rewards and reports them.
 */
#include "commerce/passes/HomePassUltimate.h"

#include "commerce/passes/LatePass.h"
#include "commerce/passes/PassReports.h"
#include "commerce/passes/PassRewardItem.h"
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/events/EventRun.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/assets/DataAssetPath.h"
#include "framework/events/PurchaseEvents.h"
#include "framework/events/ShopEvents.h"
#include "framework/text/ByLanguage.h"
#include "home/tabs/HomeBottomTab.h"
#include "net/archive/BuiltinDataComponent.h"
#include "store/MyIAPManager.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/ExchangeConfirm.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Ties a product to the ids of its button, price and lock. They are looked up by name at run time,
// so they must match the page's markup.
struct Track {
    int store;
    const char *buy, *price, *lock;
};
constexpr Track BoughtTracks[] = {
    {PassUltimateController::StoreIdPremium, "btnPreActivate", "prePriceText", "prePassLock"},
    {PassUltimateController::StoreIdUltimate, "btnUltActivate", "ultPriceText", "ultPassLock"}};

// Every store id other than the premium one counts as the ultimate pass. A third track would need
// its own case here.
bool IsBought(const Track& track) {
    return PassUltimateController::Owns(track.store == PassUltimateController::StoreIdPremium ? PremiumPass
                                                                                              : UltimatePass);
}

// No value means the order failed, and the player has been told. An empty list means success: the
// layer is bought, but there are no goods to show. The level is reported only after success.
Task<std::optional<std::vector<RewardsDto>>> BuyLayer(int layer, int price) {
    const bool isBought = co_await PassUltimateController::OrderPassUltimateLayerNum(layer, price);
    if (!isBought) {
        ShowNoAnswer("Network Anomaly");
        co_return std::nullopt;
    }
    ReportPassLevel(layer, "hard");
    co_return std::vector<RewardsDto>();
}

}  // namespace

void HomePassUltimate::OnInit() {
    for (const Track& track : BoughtTracks)
        Click(Bind<Button>(track.buy), [track] {
            // Ownership and the late sale are both looked up at the press, not when the button is
            // bound, so an open page doesn't act on old answers.
            if (!IsBought(track)) MyIAPManager::Purchase(track.store, LatePass::OnSale());
        });
    ClickOnce(btnExpDetail, [this] { detailNode.SetActive(!detailNode.Active()); });
    Click(btnTipClose, [this] { detailNode.SetActive(false); });
    Click(btnExtraCliam, &HomePassUltimate::ClaimExtra);
    Click(rateBtn, [] { OpenUIForm(EnumUIForm::PassUltimateExtraRate, PassUltimateController::ExtraWheel()); });
}

void HomePassUltimate::OnShow() {
    Dot::Watch();
    On<PlayerChangedEventArgs>([this](const auto&) { Refresh(); });
    On<PurchasePassUltimateEventArgs>([this](const auto&) { Refresh(); });
    // A reset brings another pass, so header, texts and scroll position have to change too. The
    // other events need only Refresh.
    On<BattlePassResetEventArgs>([this](const auto&) { OpenPass(); });
}

void HomePassUltimate::OpenPass() {
    detailNode.SetActive(false);
    ShowHeader();
    ShowTexts();
    // Must come before ScrollToDue, which reads the layer from the snapshot taken here.
    Refresh();
    ScrollToDue();
}

void HomePassUltimate::Refresh() {
    // Replaces the whole snapshot. ShowExp relies on it, while ShowTracks and ShowExtra ask the
    // controller and the game info directly.
    pass_ = PassUltimateController::FindMemberPassUltimate();
    passItemList.SetData(pass_.Layers);
    times.SetEndAt(Runs::Find("pass").EndsAt());
    ShowExp();
    ShowTracks();
    ShowExtra();
}

void HomePassUltimate::ShowHeader() {
    constexpr int UsualPicture = 130000;
    constexpr std::string_view Sprite = "sprite/";
    const int picture = RemotePass.Get().TopBgId.value_or(UsualPicture);
    const GameInfoDto& game = GameInfo::Get();
    // Unless the pass has a look of its own, these settings stay empty, and the usual picture and
    // title come through below.
    const PassSettingRewardDto special =
        game.PassIsRefreshSlimSkin ? PassSettings.Get(game.PassGroupConfigId) : PassSettingRewardDto();
    std::string path = GetData<DataAssetPath>().GetAssetsPathByAssetsId(picture);
    // The special picture is taken only if its sprite can be found; otherwise the one chosen by
    // number stays.
    if (!special.picPath.empty() && engine::Sprites::Find(special.picPath))
        path = std::string(Sprite) + special.picPath;
    // The markup wants the name without its folder: "sprite/a" is set as "a". A path from
    // elsewhere leaves the background as it was.
    if (path.starts_with(Sprite)) Markup::Set(topBg, "src", path.substr(Sprite.size()));
    // A title that is missing in the player's language falls back to the general one.
    const std::string title = OnlyInPlayersLanguage(special.nameJson).value_or("");
    titleText.SetTerm(title.empty() ? "Home/BATTLE PASS" : title);
}

void HomePassUltimate::ShowTexts() {
    const bool isServers = GameInfo::Get().PassRemoteFlag;
    headerTextObj.SetActive(isServers);
    if (isServers) {
        ultimatePassText.SetTerm(
            "Home/Unlock the ULTIMATE PASS and reach max level to earn additional rewards for every #num# XP, up to 20 "
            "times.",
            PassUltimateController::GetOpenExtraBoxExp());
        expRuleText.SetTerm(
            "Home/During the event, gain XP by completing Daily Tasks to increase your Battle Pass level and earn "
            "exciting rewards.");
    } else {
        ultimatePassText.SetTerm(
            "Home/Unlock the ULTIMATE PASS and reach max level to earn additional rewards for every 100 XP, up to 20 "
            "times.");
        expRuleText.SetTerm(
            "Home/During the event, gain XP by complete waves to increase your Battle Pass level and earn exciting "
            "reward.");
    }
}

// The layer after the highest claimable one sets the goal. With layer 4 claimable, 50 XP gathered
// and 200 needed for layer 5, the text is 50/200, the bar stands at a quarter and the level reads
// 5. Past the last layer the bar is full and the text repeats that layer's need on both sides;
// without any layers it reads 0/0.
void HomePassUltimate::ShowExp() {
    const auto next = std::ranges::find_if(pass_.Layers, [this](const PassUltimateItemDto& layer) {
        return layer.SettingPassUltimate.LayerNum == pass_.CanClaimMaxLayerNum + 1;
    });
    const bool isLast = next == pass_.Layers.end();
    const int needed = isLast ? (pass_.Layers.empty() ? 0 : pass_.Layers.back().SettingPassUltimate.Exp)
                              : next->SettingPassUltimate.Exp;
    const int now = isLast ? needed : pass_.NowMemberExp;
    expText.SetText(fmt::format("{}/{}", now, needed));
    // The lower bound of 1 keeps a layer that needs no XP from dividing by zero.
    expSlider.SetValue(isLast ? 1 : static_cast<float>(now) / static_cast<float>(std::max(needed, 1)));
    for (Label* level : {&expLevelText, &LevelText}) level->SetText(std::to_string(pass_.CanClaimMaxLayerNum + 1));
}

void HomePassUltimate::ShowTracks() {
    for (const Track& track : BoughtTracks) {
        const bool isBought = IsBought(track);
        const IAPSkuItem* product = MyIAPManager::GetProduct(track.store);
        // A product the store doesn't know leaves the price blank, but its button and lock still
        // depend on ownership alone.
        Bind<Label>(track.price).SetText(product ? product->formatPrice : "");
        Bind<Button>(track.buy).GetNode().SetActive(!isBought);
        Bind<Node>(track.lock).SetActive(!isBought);
    }
}

void HomePassUltimate::ShowExtra() {
    constexpr int Most = PassUltimateController::MostExtraBoxes;
    const GameInfoDto& game = GameInfo::Get();
    const int price = PassUltimateController::GetOpenExtraBoxExp();
    const bool isOpen = game.PassExtraEnable && PassUltimateController::Owns(UltimatePass);
    const int taken = isOpen ? std::min(game.PassExtraBoxNum, Most) : 0;
    // XP counts only as far as boxes are left. At a price of 100 with two left, 350 XP are shown
    // as 200/100 and the bar is full. Once all are taken it stays full at 100/100, and while the
    // extra boxes are closed it reads 0/100.
    const int exp = !isOpen ? 0 : taken == Most ? price : std::min(game.PassExtraExp, price * (Most - taken));
    expExtraSlider.SetValue(std::min(1.0f, static_cast<float>(exp) / static_cast<float>(price)));
    expExtraText.SetText(fmt::format("{}/{}", exp, price));
    expExtraLevelText.SetText(fmt::format("{}/{}", taken, Most));
    const bool isDue = PassUltimateController::DueExtraBoxes() > 0;
    btnExtraCliamRedIcon.SetActive(isDue);
    // Refresh runs often, so the animation is started only when the answer changes. Otherwise each
    // refresh would begin it anew.
    if (std::exchange(boxMoves_, isDue) != isDue) extraBoxAnim.Play(isDue ? "animation" : "animation2", isDue);
}

void HomePassUltimate::ScrollToDue() {
    // At layer 5 the list goes to 4; at 0 it stays at 0 rather than asking for a negative place.
    passItemList.ScrollTo(std::max(0, pass_.NowClaimLayerNum - 1));  // with the one before it, to see what was
}

void HomePassUltimate::Claim(int layer, int track, bool isChoice) {
    // While a claim is still waiting, further presses are dropped, so two quick taps don't start
    // two claims. This holds for both kinds, as they share claiming_.
    if (!claiming_) claiming_ = Run(isChoice ? ClaimChoice(layer, track) : ClaimAll(layer, track));
}

Task<> HomePassUltimate::ClaimAll(int layer, int track) {
    const std::vector<RewardsDto> rewards = co_await PassUltimateController::ReviceAllRewards();
    // Here an empty answer is worth a tip, as the player pressed for a reward and there was none
    // left to take.
    if (rewards.empty()) co_return ShowTip("Reward has been claimed!");
    BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
    ShowRewards(rewards);
    ReportPassClaim(layer, track);
}

Task<> HomePassUltimate::ClaimChoice(int layer, int track) {
    // Waits for the player's choice, so an empty answer passes without a word. Nothing is saved or
    // reported then.
    const std::vector<RewardsDto> rewards = co_await PassUltimateController::ReviveReward(layer, track);
    if (rewards.empty()) co_return;  // they changed their mind
    BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
    ShowRewards(rewards);
    ReportPassClaim(layer, track);
}

void HomePassUltimate::ClaimExtra() {
    // The number is read once and used for both the claim and the report, so the two agree.
    // Nothing here waits, and so it doesn't need claiming_.
    const int boxes = PassUltimateController::DueExtraBoxes();
    if (boxes == 0) return;
    const std::vector<RewardsDto> rewards = PassUltimateController::ReviceExtraRewards(boxes);
    BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
    ShowRewards(rewards);
    ReportPassExtra(boxes);
}

void HomePassUltimate::BuyNextLayer(const PassUltimateItemDto& layer) {
    // The price of a layer stands in the one before it: the row of layer 4 sells layer 5 for its
    // own UnLockDiamond.
    const int next = layer.SettingPassUltimate.LayerNum + 1, price = layer.UnLockDiamond;
    // The offer lives in another form and may outlast this page. The reference tells whether the
    // page is still there, which a plain pointer could not.
    const Ref<HomePassUltimate> self = this;
    ExchangeOffer offer{.Voucher = EnumMaterial::gem, .Price = price};
    // Too few gems: the form around the page is closed, be it the pass's own or the hub, and the
    // shop opens. The shop opens even if the page has gone.
    offer.Short = [self] {
        if (self) self->GetNode().GetInParents<engine::UIForm>()->Close();
        HomeBottomTab::OnBtnShopClick("diamonds");
    };
    // Holds only numbers, nothing of the page, so an order under way doesn't depend on the page
    // staying open.
    offer.Exchange = [next, price](int) { return BuyLayer(next, price); };
    offer.Exchanged = [self, next] {
        if (self) self->Celebrate(next);
    };
    OpenUIForm(EnumUIForm::PassUltimateUnLockLayer, std::move(offer));
}

// The layer that was bought pops up.
void HomePassUltimate::Celebrate(int layer) {
    PlaySound(EnumSound::tf_openbox2);
    // The rows must show the new state before one of them is looked up, and the search below goes
    // through the renewed snapshot.
    Refresh();
    const auto place = std::ranges::find(
        pass_.Layers, layer, [](const PassUltimateItemDto& each) { return each.SettingPassUltimate.LayerNum; });
    View* row = passItemList.ViewOf(static_cast<int>(place - pass_.Layers.begin()));
    // A layer without a row in view has nothing to animate; the sound and the refresh have already
    // happened.
    if (!row) return;
    for (const char* id : {"levelBgNode", "levelText"}) {
        // Both ids must exist in the row's markup, as the result is used unchecked.
        Node& node = *row->Find<Node>(id);
        // Starts at 1.6 and shrinks to 1 within 0.6 s; OutBack goes a little past the goal before
        // it settles. The tween is kept by the row it moves, not by the page.
        node.SetScale(1.6f);
        row->Tweens().Register(engine::Tween::Scale(node, 1, 0.6f).SetEase(engine::Ease::OutBack));
    }
}

}  // namespace kelvrax
