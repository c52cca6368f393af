// A fallen team may rise once: half for an advert, whole for gems or a card. Who doesn't choose in time has lost.
#include <algorithm>
#include <cmath>

#include "battle/level/ChapterControl.h"
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/Wallet.h"
#include "data/tables/catalogue/DataGameConfig.h"
#include "engine/base/While.h"
#include "engine/draw/Bar.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/NumberUtil.h"
#include "store/AppLovinUtility.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/SlimePicture.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

// The window stays open for Rests + Time, 7 seconds; taken off at 0.05 a time, that is about 140
// calls of CountDown.
constexpr float Time = 5, Step = 0.05f;  // seconds
constexpr float Rests = 2;  // it comes in the midst of a battle, under a finger that still buys power there

AppMetricaDataDto From() {
    return {"revive", "revive_window", "game_revive", "game_revive", "material"};
}
// The stored count holds only for the server day stored beside it. On another day it reads as 0,
// so nothing has to reset the count at midnight.
int AdvertsToday() {
    const GameInfoDto& game = GameInfo::Get();
    return game.ReviveAdDate == ServerTimeComponent::GetServerDateStr() ? game.ReviveAdCount : 0;
}

class GameRevive final : public Form<UIGameReviveOpenParam> {
    UI_NODE(Node, hero);
    UI_NODE(engine::Bar, countdownImg);
    UI_NODE(Label, countdownText);
    UI_NODE(Label, reviveSilverText);
    UI_NODE(Label, superReviveSilverText);
    UI_NODE(Label, superReviveCardNumText);
    UI_NODE(Label, zsNumText);
    UI_NODE(Label, zsGreyNumText);
    UI_NODE(Label, adText);
    UI_NODE(Node, reviveNode);
    UI_NODE(Node, videoIcon);
    UI_NODE(Node, adIcon);
    UI_NODE(Button, reviveBtn);
    UI_NODE(Button, zsReviveBtn);
    UI_NODE(Node, zsGreyBtn);
    UI_NODE(Button, superReviveBtn);

    void OnInit() override {
        Click(reviveBtn, &GameRevive::WatchAdvert);
        Click(zsReviveBtn, &GameRevive::PayGems);
        Click(superReviveBtn, [this] {
            // The card is counted again at the tap, since the button was drawn from the count that
            // ShowWays read earlier. It is taken before Rise, which has no way back.
            if (MaterialDataManager::GetMaterialCount(EnumMaterial::SuperReviveCard) < 1) return;
            MaterialDataManager::SubtractMaterialCount(EnumMaterial::SuperReviveCard, 1, From());
            Rise(true);
        });
    }
    void OnOpen() override {
        // The state is set anew at each opening, so that nothing is left of an earlier choice.
        // CountDown clamps the 2 extra seconds away: the bar stands full at 5 while the buttons
        // rest, and only then begins to fall.
        left_ = Rests + Time;
        chosen_ = false;
        rules_ = GetData<DataGameConfig>().GetGameReviveInfo().value_or(GameReviveInfoDto());
        if (const ChapterControl* level = Param().levelControl.Get()) {
            Markup::Set(hero, "src", PictureOfSlime(level->Team().TowerIdList().front()));
            reviveSilverText.SetText("+" + NumberUtil::Short(level->RevivalSilver(false)));
            superReviveSilverText.SetText("+" + NumberUtil::Short(level->RevivalSilver(true)));
        }
        ShowWays();
        for (Button* button : GetNode().GetAllInChildren<Button>(true)) button->Rest(Rests);
        // The first call draws the full bar at once instead of one Step later. Calls that still
        // come after a choice return at chosen_.
        CountDown();
        DoDelay(
            Step, [this] { CountDown(); }, -1, {}, true);  // the battle stands still
    }
    void OnCloseClick() override { GiveUp(); }

    void ShowWays() {
        // What is left of the day's adverts: with 3 allowed and 1 seen, the text gets 2 and 3. At
        // 0 or below the whole node goes.
        const int adverts = rules_.adCount - AdvertsToday();
        reviveNode.SetActive(adverts > 0);
        videoIcon.SetActive(!MaterialDataManager::HasAdTicketMaterial());
        adIcon.SetActive(MaterialDataManager::HasAdTicketMaterial());
        adText.SetTerm("Common/AD", adverts, rules_.adCount);
        const int cards = MaterialDataManager::GetMaterialCount(EnumMaterial::SuperReviveCard);
        const bool payable = Wallet::Covers(EnumMaterial::gem, rules_.zsNum);
        superReviveCardNumText.SetText(fmt::format("x{}", cards));
        for (Label* price : {&zsNumText, &zsGreyNumText}) price->SetText(std::to_string(rules_.zsNum));
        // Just one of these three is active. A card hides both gem buttons, even if the gems would
        // do; without a card, the wallet decides between the button that pays and the grey one.
        superReviveBtn.GetNode().SetActive(cards > 0);
        zsReviveBtn.GetNode().SetActive(cards < 1 && payable);
        zsGreyBtn.SetActive(cards < 1 && !payable);
    }
    void CountDown() {
        // While chosen_ is set, left_ isn't touched either, so the clock stands during an advert
        // or a payment and goes on from the same value if that fails.
        if (chosen_) return;
        const float shown = std::clamp(left_, 0.f, Time);
        countdownImg.SetValue(shown / Time);
        // Rounded up, so 4.2 seconds read as 5, and 0 appears only when the time is really over.
        countdownText.SetText(std::to_string(static_cast<int>(std::ceil(shown))));
        if (left_ <= 0) return GiveUp();
        left_ -= Step;
    }

    // chosen_ is lent to the guard while the advert plays, which keeps CountDown and GiveUp from
    // ending the battle meanwhile. The guard ends before the result is looked at: without a reward
    // the player can choose again, and with one Rise sets the flag for good.
    Task<> WatchAdvert() {
        engine::While watching(chosen_);
        const bool earned = co_await AppLovinUtility::PlayRewardAds("GameRevive", From());
        watching.End();
        if (!earned) co_return;
        // Day and count are captured here and not read inside the callback, so a store that comes
        // later, perhaps after midnight, still writes those of this advert.
        StoreNowOrLater([today = ServerTimeComponent::GetServerDateStr(), count = AdvertsToday() + 1] {
            GameInfo::Change([&](GameInfoDto& game) {
                game.ReviveAdDate = today;
                game.ReviveAdCount = count;
            });
        });
        Rise(false);
    }
    // It holds chosen_ in the same way as WatchAdvert. A failed payment leaves the form open with
    // its countdown where it was, and the hero rises only after the payment went through.
    Task<> PayGems() {
        engine::While paying(chosen_);
        auto paid = co_await Wallet::Pay(EnumMaterial::gem, rules_.zsNum, From());
        paying.End();
        if (!paid) {
            ShowNoAnswer("Network Anomaly");
            co_return;
        }
        paid.Use([] {});
        Rise(true);
    }

    // The field is cleared behind a cover, and the fight goes on once the player sees it again.
    void Rise(bool paid) {
        chosen_ = true;
        // This runs later, so form and level are held as references that are tested again: either
        // may be gone by then. Pause here is paired with Resume in the inner callback, once the
        // cover lifts.
        CATransition::Show([form = Ref<GameRevive>(this), level = Param().levelControl, paid] {
            if (form) form->Close("revive");
            if (level) {
                level->ReviveSlime(paid);
                level->Pause();
            }
            CATransition::Hide([level] {
                if (level) level->Resume();
            });
        });
    }
    void GiveUp() {
        // The countdown and the close button both end here. The exchange lets only the first
        // through and stops both once a way to rise was chosen, so the revival can't be declined
        // twice or after it was paid for.
        if (std::exchange(chosen_, true)) return;
        // Taken before Close, because Param belongs to the form that is about to go.
        const engine::Ref<ChapterControl> level = Param().levelControl;
        Close();
        if (level) level->DeclineRevival();
    }

    GameReviveInfoDto rules_;
    float left_ = 0;
    bool chosen_ = false;  // or about to
};
REGISTER_FORM(GameRevive);

}  // namespace
}  // namespace kelvrax
