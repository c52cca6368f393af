// Packs for newcomers, paid for at once and taken on three days: in three sizes, each with shards of another slime, and
// the one that was sold before them.
#include "commerce/packs/PackDays.h"
#include "data/player/Dots.h"
#include "data/player/MemberInfo.h"
#include "data/player/gifts/GiftBagDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/store/DataPacks.h"
#include "data/tables/store/DataStore.h"
#include "framework/AppMetricaUtility.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "store/GiftBagController.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/SlimePicture.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

using MemberDataManager::NewbieDay;

// Sells packs that are paid for once and handed out over three days, in two forms on a shared
// base. ThreeDayPack keeps the activity of the chosen tier in pack_, and NewbiePack keeps the end
// of its offer in end_. In both, Refresh reads the state anew and sets the days, buttons and
// clocks from it. A click on buy only starts the purchase; an event later leads back to Refresh.
// The reports take their time from pack_ or end_, so Refresh has to run before the first of them.
void ReportNewcomerOffer(const char* action, std::optional<std::int64_t> end) {
    // The end is in milliseconds and the report in seconds: 90,500 ms left gives 90. Without an
    // end it is 0.
    const std::int64_t left = end ? (*end - GiftBagDataManager::Now()) / 1000 : 0;
    ReportEvent("offer_action", {{"action", action}, {"offer_id", "newbie_pack"}, {"offer_time", left}});
}

// What both layouts have below the three days: buying first, then taking.
class ThreeDays : public Form<> {
protected:
    enum Step { ToBuy, ToTake, Waits, Gone };
    // At most one of the three is visible. Gone matches none of the lines, so it leaves nothing to
    // press.
    void ShowStep(Step step) {
        btnPurchase.GetNode().SetActive(step == ToBuy);
        btnClaim.GetNode().SetActive(step == ToTake);
        btnClaimGrey.SetActive(step == Waits);
    }
    // Until the offer ends, or until the next gift.
    void ShowTime(std::optional<std::int64_t> end, bool hasNext) {
        timeEnIn.SetEndAt(end);
        hasNext ? timeNextReward.SetEndAtNewDay() : timeNextReward.SetEndAt({});
    }

    UI_NODE(PackDays, packDays);
    UI_NODE(Button, btnPurchase);
    UI_NODE(Button, btnClaim);
    UI_NODE(Node, btnClaimGrey);
    UI_NODE(Label, priceText);
    UI_NODE(TimerWrapper, timeEnIn);
    UI_NODE(TimerWrapper, timeNextReward);
};

class ThreeDayPack final : public ThreeDays {
    // An activity with the names of its nodes: mark and scene follow the tier in view, lock and
    // dot follow the state of the pack, in view or not.
    struct Tier {
        int activity;
        const char *button, *mark, *scene, *lock, *dot;
    };
    static constexpr Tier Tiers[] = {
        {9, "btnCommon", "commonBtnChoiceDi", "commonBgDi", "commonSuo", "redtip1"},
        {10, "btnPremium", "premiumBtnChoiceDi", "premiumBgDi", "premiumSuo", "redtip2"},
        {11, "btnUltimate", "ultimateBtnChoiceDi", "ultimateBgDi", "ultimateSuo", "redtip3"}};

    UI_NODE(Node, slimeGraphic);
    UI_NODE(Node, tips);

    void OnInit() override {
        for (const Tier& tier : Tiers) {
            Click(Bind<Button>(tier.button), [this, &tier] { Turn(tier.activity); });
            Click(Bind<Button>(tier.lock), [] { ShowTip("Obtained in a limited-time event"); });
        }
        Click(btnPurchase, [this] {
            // pack_ is read at the moment of the click, so it is the tier then in view that is
            // reported and bought.
            ReportNewcomerOffer("click_buy", pack_.ActEndTs);
            MyIAPManager::Purchase(pack_.ProductId);
        });
        // Due can name several bags, so days that are open together are granted with one tap.
        Click(btnClaim, [this] { GiftBagController::GrantBoughtReward(Due(pack_)); });
    }

    // Opens on the first tier with something to take, else on the first that isn't locked, else on
    // the first of all. If 9 is on sale and 10 has a gift due, it opens on 10. Turn comes before
    // the report because it fills pack_.
    void OnOpen() override {
        const auto isDue = [](const Tier& tier) { return !Due(Activity(tier)).empty(); };
        const auto isThere = [](const Tier& tier) { return !IsLocked(Activity(tier)); };
        const Tier* first = std::ranges::find_if(Tiers, isDue);
        if (first == std::end(Tiers)) first = std::ranges::find_if(Tiers, isThere);
        Turn(first == std::end(Tiers) ? Tiers[0].activity : first->activity);
        Dot::Watch();
        On<PlayerChangedEventArgs>([this](const auto&) { Refresh(); });
        ReportNewcomerOffer("show", pack_.ActEndTs);
    }
    void OnCloseClick() override {
        ReportNewcomerOffer("close", pack_.ActEndTs);
        Close();
    }

    static GiftActivityVo Activity(const Tier& tier) { return *GiftBagController::GetActivity(tier.activity, true); }
    // Neither on sale nor open for claiming. A pack that was bought stays unlocked after its sale
    // has ended.
    static bool IsLocked(const GiftActivityVo& pack) { return !pack.Enabled && !pack.CanClaim; }
    // The ids of the bags that can be taken now. It is empty as long as the pack as a whole can't
    // be claimed, whatever its bags say.
    static std::vector<int> Due(const GiftActivityVo& pack) {
        std::vector<int> bags;
        for (const GiftBagVo& bag : pack.Bags)
            if (pack.CanClaim && bag.CanClaim && bag.Left() > 0) bags.push_back(bag.Id);
        return bags;
    }

    void Turn(int activity) {
        shown_ = activity;
        Refresh();
    }

    // Goes through all the tiers, since locks and dots show on those out of view too. pack_ is
    // replaced on the way and has to be in place before ShowPack.
    void Refresh() {
        for (const Tier& tier : Tiers) {
            const GiftActivityVo pack = Activity(tier);
            const bool isShown = tier.activity == shown_;
            Bind<Node>(tier.mark).SetActive(isShown);
            Bind<Node>(tier.scene).SetActive(isShown);
            Bind<Node>(tier.lock).SetActive(IsLocked(pack));
            Bind<Node>(tier.dot).SetActive(!Due(pack).empty());
            if (isShown) pack_ = pack;
        }
        ShowPack();
    }

    void ShowPack() {
        std::vector<PackDay> days;
        for (const GiftBagVo& bag : pack_.Bags) {
            // Both the pack and the bag must be claimable; only then does Left() tell a gift to
            // take from one taken. In a claimable pack, bags with CanClaim yes, yes, no and 0, 1,
            // 1 left become Claimed, Claimable, Ahead.
            const bool isOpen = pack_.CanClaim && bag.CanClaim;
            days.push_back({bag.Rewards, !isOpen          ? NewbieDay::Ahead
                                         : bag.Left() > 0 ? NewbieDay::Claimable
                                                          : NewbieDay::Claimed});
        }
        packDays.Show(days);
        const bool isLastOpen = !days.empty() && days.back().Now != NewbieDay::Ahead;
        // The order matters: a locked pack can't be claimed either, so without the first test it
        // would show the buy button.
        ShowStep(IsLocked(pack_) ? Gone : !pack_.CanClaim ? ToBuy : Due(pack_).empty() ? Waits : ToTake);
        // The offer's clock runs only until the pack is bought. After that the clock to the next
        // gift takes over, until the last day is open.
        ShowTime(pack_.CanClaim ? std::nullopt : pack_.ActEndTs, pack_.CanClaim && !isLastOpen);
        tips.SetActive(isLastOpen);
        const IAPSkuItem* product = MyIAPManager::GetProduct(pack_.ProductId);
        priceText.SetText(product ? product->formatPrice : "");
        if (const TowerData* slime = SlimeOf(days)) Markup::Set(slimeGraphic, "src", PictureOfSlime(slime->Id));
    }

    // Goes by day and then by reward, and the first reward that is a slime's material decides. On
    // null the caller leaves the picture as it is.
    static const TowerData* SlimeOf(const std::vector<PackDay>& days) {
        for (const PackDay& day : days)
            for (const RewardsDto& reward : day.Rewards)
                if (const TowerData* slime = GetData<DataTower>().GetTowerDataByMaterialId(reward.Id())) return slime;
        return nullptr;
    }

    // 0 matches no tier; the Turn in OnOpen sets a real one before anything is shown.
    int shown_ = 0;
    GiftActivityVo pack_;
};
REGISTER_FORM(ThreeDayPack);

class NewbiePack final : public ThreeDays {
    UI_NODE(Label, oldPriceText);
    UI_NODE(Label, discountText);
    UI_NODE(Node, priceLineObj);
    UI_NODE(Node, tips1);
    UI_NODE(Node, tips2);

    void OnInit() override {
        Click(btnPurchase, [this] {
            ReportNewcomerOffer("click_buy", end_);
            MyIAPManager::Purchase(static_cast<int>(EnumStore::NewbiePack));
        });
        Click(btnClaim, [this] {
            const std::vector<RewardsDto> given = MemberDataManager::ClaimNewbiePack();
            // With nothing given there is no reward window, but the form is refreshed either way.
            if (!given.empty()) ShowRewards(given);
            Refresh();
        });
    }

    void OnOpen() override {
        ShowPrice();
        Refresh();
        On<NewbiePackEventArgs>([this](const auto&) {
            // Has to come before Refresh, which empties end_ once the offer is no longer open; the
            // report would then say 0 seconds.
            ReportNewcomerOffer("buy", end_);
            Refresh();
        });
        On<NewDayEventArgs>([this](const auto&) { Refresh(); });
        ReportNewcomerOffer("show", end_);
    }
    void OnCloseClick() override {
        ReportNewcomerOffer("close", end_);
        Close();
    }

    void ShowPrice() {
        const double worth = GetData<DataStore>().GetData(EnumStore::NewbiePack)->DiscountRate;
        discountText.SetText(fmt::format("{}%", worth));
        const IAPSkuItem* product = MyIAPManager::GetProduct(static_cast<int>(EnumStore::NewbiePack));
        // Without a product the price labels stay as they are; the discount above needs only the
        // table.
        if (!product) return;
        // The rate is a percentage of today's price: 4.99 at a rate of 300 gives an old price of
        // 14.97, next to a label of 300%.
        const double old = std::atof(product->price.c_str()) * worth / 100;
        oldPriceText.SetText(MyIAPManager::AssemblyPrice(product->priceCurrencyCode, MyIAPManager::PriceText(old)));
        priceText.SetText(product->formatPrice);
    }

    void Refresh() {
        using namespace MemberDataManager;
        const NewbieOffer state = GetNewbiePackState();
        const bool isBought = state == NewbieOffer::Bought || state == NewbieOffer::Taken;
        end_ = state == NewbieOffer::Open ? std::optional(NewbiePackEnd()) : std::nullopt;
        std::vector<PackDay> days;
        for (const NewbieDay day : getNewbiePackClimeInfo()) {
            // The days already in the list give the number of the next one: 0 in it asks for day
            // 1, 2 in it for day 3.
            const std::string& goods = GetData<NewbiePackData>().RewardsOf(static_cast<int>(days.size()) + 1);
            // Until the pack is bought each day counts as Ahead, whatever its own state says.
            days.push_back({RewardUtil::Read(goods), isBought ? day : NewbieDay::Ahead});
        }
        packDays.Show(days);
        // Over is tested first, because an offer that has run out isn't bought either and would
        // otherwise get the buy button.
        ShowStep(state == NewbieOffer::Over ? Gone : !isBought ? ToBuy : getNewbiePackCanClime() ? ToTake : Waits);
        ShowTime(end_, isBought && days.back().Now == NewbieDay::Ahead);
        priceLineObj.SetActive(end_.has_value());
        tips1.SetActive(!isBought);
        tips2.SetActive(isBought);
    }

    std::optional<std::int64_t> end_;  // ms; of the offer
};
REGISTER_FORM(NewbiePack);

}  // namespace
}  // namespace kelvrax
