// The packs of one difficulty's chapters, a page each.
#include "commerce/cards/BoosterStoreItem.h"
#include "data/player/gifts/ChapterGiftController.h"
#include "engine/motion/Tween.h"
#include "engine/ui/ScrollView.h"
#include "framework/events/PurchaseEvents.h"
#include "store/MyIAPManager.h"

namespace kelvrax {
namespace {

// The click handler reads Data() when the button is pressed instead of keeping a product id, so it
// buys the pack that the item shows at that moment.
class ShopChapterChestItem final : public ItemView<ChapterGiftDto> {
    UI_NODE(Node, bgImage);
    UI_NODE(Label, nameText);
    UI_NODE(Label, discountPercent);
    UI_NODE(List<RewardsDto>, rewardContent);
    UI_NODE(Label, price);
    UI_NODE(Node, priceLineObj);
    UI_NODE(Button, purchaseBtn);
    UI_NODE(Label, discountPrice);

    void OnInit() override {
        Click(purchaseBtn, [this] { MyIAPManager::Purchase(Data().productId); });
    }
    void OnShow() override {
        const ChapterGiftDto& gift = Data();
        // Whatever is neither "Hell" nor "Hard" gets the green card, an unknown model included.
        const char* card = gift.model == "Hell" ? "card.red" : gift.model == "Hard" ? "card.violet" : "card.green";
        Markup::Set(bgImage, "src", card);
        nameText.SetTerm("Shop/" + gift.chapterName);
        discountPercent.SetText(fmt::format("{}%", gift.discount));
        rewardContent.Show(gift.rewardsDtos);
        const IAPSkuItem* product = MyIAPManager::GetProduct(gift.productId);
        // Without a product there is nothing to compute a price from. The price line is hidden and
        // the rest is skipped, because the lines below read the product.
        priceLineObj.SetActive(product != nullptr);
        if (!product) return;
        // The discount is a percentage of the real price that the pack is said to be worth: a
        // price of "4.99" and a discount of 300 give 14.97. That goes into the price label, while
        // discountPrice shows what the store really charges.
        const double worth = std::atof(product->price.c_str()) * gift.discount / 100;
        price.SetText(MyIAPManager::AssemblyPrice(product->priceCurrencyCode, MyIAPManager::PriceText(worth)));
        discountPrice.SetText(product->formatPrice);
    }
};
REGISTER_ITEM(ShopChapterChestItem);

class HomeShopChapterChest final : public ItemView<std::string> {
    UI_NODE(engine::ScrollView, pages);
    UI_NODE(List<ChapterGiftDto>, chapterContent);
    UI_NODE(Button, leftBtn);
    UI_NODE(Button, rightBtn);

    void OnInit() override {
        pages.SetAxes(false, false);  // the shop itself is scrolled here
        Click(leftBtn, [this] { return TurnTo(page_ - 1); });
        Click(rightBtn, [this] { return TurnTo(page_ + 1); });
    }
    void OnShow() override {
        page_ = 0;
        ShowGifts();
        // The event comes both when a pack is given and when it is taken back, so the list is read
        // anew and the page is kept where possible.
        On<PurchaseChapterEventArgs>([this](const auto&) { ShowGifts(); });
    }
    void ShowGifts() {
        chapterContent.Show(ChapterGiftController::FindMemberChapterGiftDtos(Data()));
        // The list can have become shorter: with page 2 open and two packs left, the page becomes
        // 1. The inner max keeps the upper bound at 0 for an empty list, since std::clamp needs
        // bounds in order.
        page_ = std::clamp(page_, 0, std::max(chapterContent.Count() - 1, 0));
        pages.SetOffset({Place(), 0});
        ShowArrows();
    }
    // The page is not checked against the list here; the arrows keep it in range, being hidden at
    // either end. The task ends when the movement does.
    Task<> TurnTo(int page) {
        constexpr float Duration = 0.4f;
        page_ = page;
        ShowArrows();
        engine::Tween::To([this] { return pages.Offset(); }, [this](engine::Vec2 now) { pages.SetOffset(now); },
                          engine::Vec2{Place(), 0}, Duration)
            .SetTarget(pages.GetNode());
        co_await engine::Seconds(Duration);
    }
    void ShowArrows() {
        leftBtn.GetNode().SetActive(page_ > 0);
        rightBtn.GetNode().SetActive(page_ + 1 < chapterContent.Count());
    }
    // This takes each page to be as wide as the scroll view: page 2 at a width of 600 lies at
    // 1200.
    float Place() const { return static_cast<float>(page_) * pages.GetNode().Size().x; }

    int page_ = 0;
};
REGISTER_ITEM(HomeShopChapterChest);

}  // namespace
}  // namespace kelvrax
