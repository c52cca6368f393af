// Takes shells, and gems for the best. Each tier opens when enough shells were spent.
#include "data/EnumMaterial.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/draw/Bar.h"
#include "events/StarChest.h"
#include "events/gala/GalaIslandController.h"
#include "store/GiftBagController.h"
#include "ui/events/EventForm.h"
#include "ui/items/ExchangeItem.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {
namespace {

namespace Island = GalaIslandController;
using Rewards = std::vector<RewardsDto>;

// Shells that were spent count with the very purchase. A star chest opens afterwards.
void NotePurchase(const GiftBagVo& bag, int count) {
    if (bag.BagType == EnumMaterial::GalaShellCoin) Island::AddSpentShellCoins(bag.Price * count);
    // The count plays no part here: Offers lets a bag with stars be bought only one at a time, so
    // one purchase owes one chest.
    if (bag.StarLevel > 0)
        StarChest::Owe(bag.StarLevel, RewardUtil::GetUniqCode(fmt::format("gala.island.starChest.{}", bag.Id)));
}

// An empty optional means that the record step never ran, so nothing was bought; an empty list
// would still be a purchase. The bag is taken by value, as the coroutine may go on after its
// caller has returned.
Task<std::optional<Rewards>> BuyIslandBag(GiftBagVo bag, int count) {
    // Shared, because the lambda below captures by copy; it has to set the same flag that is read
    // after the co_await.
    const auto isBought = std::make_shared<bool>(false);
    const GiftBagController::How how{.count = count, .popUp = false, .record = [=] {
                                         NotePurchase(bag, count);
                                         *isBought = true;
                                     }};
    Rewards given = co_await GiftBagController::Take(bag, how);
    if (!*isBought) co_return std::nullopt;
    co_return std::move(given);
}

class GalaIslandShop final : public EventForm<> {
    UI_NODE(MaterialCounter, shellCoinText);
    UI_NODE(Node, iconShellCoin);
    UI_NODE(MaterialCounter, diamondText);
    UI_NODE(Node, iconGem);
    UI_NODE(List<ExchangeOffer>, specialContainer);
    UI_NODE(TimerWrapper, timerWrapper);

    std::string Event() const override { return Island::Event; }
    void OnInit() override {
        shellCoinText.Count(EnumMaterial::GalaShellCoin, iconShellCoin);
        diamondText.Count(EnumMaterial::gem, iconGem);
    }
    void OnOpen() override {
        EventForm::OnOpen();
        // Opens chests still owed from before, such as one bought in a visit that ended too early.
        StarChest::OpenOwed().Start();
    }
    void OnRefresh() override {
        const EventRun run = ThisRun();
        const auto stay = [] { return false; };
        if (run.IsOn()) timerWrapper.SetEndAt(run.phases.back().end, stay, TimerWrapper::ClockFormat);  // the last one
        // Not const: sections[...] adds an empty list for a tier without bags, which then shows no
        // offers.
        auto sections = Island::GetBagsGroupedBySection();
        specialContainer.Show(Offers(sections[0], 0));
        for (int tier = 1; tier <= Island::Tiers; ++tier) {
            Part<List<ExchangeOffer>>("tierContainers", tier).Show(Offers(sections[tier], tier));
            ShowTier(tier);
        }
    }

    template <class T>
    T& Part(const char* name, int tier) {
        // The nodes are numbered from 0, so tier 1 is found as tierContainers0.
        return Bind<T>(name + std::to_string(tier - 1));
    }

    // A tier's progress counts from where the one before it opened.
    void ShowTier(int tier) {
        const bool isLocked = Island::GetUnlockedTier() < tier;
        Node& lock = Part<Node>("tierLockMasks", tier);
        lock.SetActive(isLocked);
        lock.SetTouchable(false);  // the offers below it say what opens them
        // An open tier is on view now, so it counts as seen and no longer lights the shop's dot;
        // its progress is not drawn.
        if (!isLocked) return Island::MarkShopTierSeen(tier);
        // With 2600 shells spent, tier 3 reads 2600/5000 and its bar stands at (2600 - 2000) /
        // (5000 - 2000) = 0.2. Tier 4 reads 2600/8000 with an empty bar, as its own starts at
        // 5000. Tier 1 is never locked, so the divisor is above 0 here.
        const int spent = Island::GetTotalSpentShellCoins(), need = Island::GetTierThreshold(tier),
                  before = Island::GetTierThreshold(tier - 1);
        Part<Label>("tierProgressTexts", tier).SetText(fmt::format("{}/{}", std::min(spent, need), need));
        Part<engine::Bar>("tierProgressFills", tier)
            .SetValue(std::clamp(static_cast<float>(spent - before) / static_cast<float>(need - before), 0.0f, 1.0f));
    }

    static std::vector<ExchangeOffer> Offers(const std::vector<GiftBagVo>& bags, int tier) {
        // Tier 0, the gems' section, is never locked, because GetUnlockedTier gives at least 1.
        const bool isLocked = tier > Island::GetUnlockedTier();
        std::vector<ExchangeOffer> offers;
        for (const GiftBagVo& bag : bags) {
            // Exchange keeps its own copy of the bag, since the list it came from is gone when the
            // player buys. A CanPurchaseCount of 0 or less sets no Most. Only the first reward is
            // shown, so a bag must have one.
            offers.push_back({.Goods = bag.Rewards.front(),
                              .Voucher = GiftBagController::MaterialOf(bag),
                              .Price = bag.Price,
                              .Most = bag.CanPurchaseCount > 0 ? std::optional(bag.Left()) : std::nullopt,
                              .Limit = bag.CanPurchaseCount,
                              .IsShortAtOnce = true,
                              .Locked = isLocked ? Texts::Get("event.island.locked") : "",
                              .MostAtOnce = bag.StarLevel > 0 ? 1 : INT32_MAX,
                              .Exchange = [bag](int count) { return BuyIslandBag(bag, count); },
                              .Exchanged = [] { StarChest::OpenOwed().Start(); },
                              .Confirm = EnumUIForm::MaterialsDetailInfo});
        }
        return offers;
    }
};
REGISTER_FORM(GalaIslandShop);

}  // namespace
}  // namespace kelvrax
