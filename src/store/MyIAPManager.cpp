/*
 * Keeps a catalogue of products by id in memory, and answers what they are called and cost. It is
 * filled from lists that replace entries and from server products that fill gaps, the latter
 * through a hook set while the program loads. Lookups by id first bring yuan prices into the
 * current language. Names and prices for a purchase come from the goods table first and from the
 * catalogue second; paying itself is left to QuickPayManager.
 */
#include "store/MyIAPManager.h"

#include <map>

#include "data/tables/store/DataStore.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "engine/text/Texts.h"
#include "net/CommonConfigApi.h"
#include "store/DeliverGoodsUtility.h"
#include "store/QuickPayManager.h"

namespace kelvrax {
namespace {

// GetProduct hands out pointers into this map. Adding or replacing products leaves them valid, but
// SetProducts clears the map and ends them.
std::map<std::string, IAPSkuItem> known;

// A price reads like one in the player's language.
void FollowLanguage() {
    static int version = 0;
    // The exchange stores the new version and yields the old one, so prices are put together again
    // once per change of language and not at each lookup.
    if (std::exchange(version, engine::Texts::Version()) == engine::Texts::Version()) return;
    for (auto& [id, product] : known)
        if (product.priceCurrencyCode == "CNY")
            product.formatPrice = MyIAPManager::AssemblyPrice(product.priceCurrencyCode, product.price);
}

bool IsBlank(const std::string& text) {
    return engine::Trimmed(text).empty();
}

// What the server sells beyond the table; a row of the table keeps its own price.
void SellCnsProducts(const std::vector<CnsProductDto>& products) {
    for (const CnsProductDto& product : products) {
        // Ids start at 1, and a product without a positive price isn't sold.
        if (product.productId < 1 || product.productPriceCns <= 0) continue;
        MyIAPManager::TryAddProduct(
            IAPSkuItem::ForYuan(product.productId, product.productNameCns, product.productPriceCns));
    }
}
// The assignment runs as this constant is initialized, which is how the handler gets in place
// without a call from elsewhere.
const bool sells = (CommonConfigApi::sell = SellCnsProducts);

}  // namespace

IAPSkuItem IAPSkuItem::ForYuan(int productId, const std::string& name, double price) {
    // The plain text goes into price, which TryGetProductInfo reads back as a number; the worded
    // one is for display.
    const std::string text = MyIAPManager::PriceText(price);
    return {.productId = std::to_string(productId),
            .title = name,
            .desc = name,
            .price = text,
            .formatPrice = MyIAPManager::AssemblyPrice("CNY", text),
            .priceCurrencyCode = "CNY",
            .skuType = "inapp"};
}

void MyIAPManager::SetProducts(const std::vector<IAPSkuItem>& products) {
    known.clear();
    for (const IAPSkuItem& product : products) SetProduct(product);
}

void MyIAPManager::SetProduct(const IAPSkuItem& product) {
    if (!IsBlank(product.productId)) known.insert_or_assign(product.productId, product);
}

bool MyIAPManager::TryAddProduct(const IAPSkuItem& product) {
    // A blank id gives false too.
    return !IsBlank(product.productId) && known.emplace(product.productId, product).second;
}

const IAPSkuItem* MyIAPManager::GetProduct(const std::string& productId) {
    FollowLanguage();
    const auto found = known.find(productId);
    return found == known.end() ? nullptr : &found->second;
}

const IAPSkuItem* MyIAPManager::GetProduct(int storeId) {
    const StoreData* row = GetData<DataStore>().GetData(storeId);
    return row ? GetProduct(row->ProductId) : nullptr;
}

std::optional<MyIAPManager::ProductInfo> MyIAPManager::TryGetProductInfo(const std::string& productId) {
    if (const auto row = DeliverGoodsUtility::FindGoods(productId)) {
        // Without a Name the Chinese one stands in for any language, and without a CNSName the
        // Name does, also for Chinese readers.
        const bool isChinese = engine::Texts::ReadsChinese() || IsBlank(row->Name);
        return ProductInfo{isChinese && !IsBlank(row->CNSName) ? row->CNSName : row->Name, row->CurrentPrice()};
    }
    double price = 0;
    const IAPSkuItem* product = GetProduct(productId);
    // A price that can't be read as a number counts as no product at all.
    if (product && rec::SetText(rec::TypeOf<double>(), &price, product->price)) {
        const std::string& name = IsBlank(product->title) ? product->desc : product->title;
        return ProductInfo{IsBlank(name) ? productId : name, price};
    }
    engine::Log::Error("[IAP] 获取商品信息失败，productId: {}", productId);
    return {};
}

void MyIAPManager::Purchase(const std::string& productId, const std::string& chosen) {
    QuickPayManager::Purchase(productId, chosen);
}
void MyIAPManager::Purchase(int storeId, const std::string& chosen) {
    if (const StoreData* row = GetData<DataStore>().GetData(storeId)) Purchase(row->ProductId, chosen);
}

std::string MyIAPManager::PriceText(double price) {
    std::string text = fmt::format("{:.2f}", price);
    // The format makes sure of a decimal point, so zeros before it stay: 100.00 becomes "100." and
    // then "100", while 10.50 becomes "10.5".
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text;
}
std::string MyIAPManager::AssemblyPrice(const std::string&, const std::string& price) {
    return engine::Texts::Fill(engine::Texts::Get("channel.yuan"), std::array{price});
}

}  // namespace kelvrax
