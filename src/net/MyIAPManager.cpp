/*
 * Keeps the products on offer by their id, and answers what one is called and costs. The setters
 * fill one shared map, which the lookups read; a store id is first turned into a product id
 * through its DataStore row. Purchases are handed on to QuickPayManager.
 */
#include "net/MyIAPManager.h"

#include <map>

#include "commerce/QuickPayManager.h"
#include "data/tables/store/DataStore.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"

namespace kelvrax {
namespace {

std::map<std::string, IAPSkuItem> known;

bool IsBlank(const std::string& text) {
    return engine::Trimmed(text).empty();
}

}  // namespace

// Replaces the whole list, so pointers that GetProduct gave out before are no longer valid.
void MyIAPManager::SetProducts(const std::vector<IAPSkuItem>& products) {
    known.clear();
    for (const IAPSkuItem& product : products) SetProduct(product);
}

void MyIAPManager::SetProduct(const IAPSkuItem& product) {
    if (!IsBlank(product.productId)) known.insert_or_assign(product.productId, product);
}

// Unlike SetProduct, leaves an entry that exists untouched; false means a blank or an already
// known id.
bool MyIAPManager::TryAddProduct(const IAPSkuItem& product) {
    return !IsBlank(product.productId) && known.emplace(product.productId, product).second;
}

const IAPSkuItem* MyIAPManager::GetProduct(const std::string& productId) {
    const auto found = known.find(productId);
    return found == known.end() ? nullptr : &found->second;
}

const IAPSkuItem* MyIAPManager::GetProduct(int storeId) {
    const StoreData* row = GetData<DataStore>().GetData(storeId);
    return row ? GetProduct(row->ProductId) : nullptr;
}

// The table's row wins over the listed product. A listed product counts only if its price text
// reads as a number; its name falls back from title to description to the id itself.
std::optional<MyIAPManager::ProductInfo> MyIAPManager::TryGetProductInfo(const std::string& productId) {
    if (const StoreData* row = GetData<DataStore>().GetDataByProductId(productId)) {
        return ProductInfo{IsBlank(row->CNSName) ? row->Name : row->CNSName, row->CurrentPrice()};
    }
    double price = 0;
    const IAPSkuItem* product = GetProduct(productId);
    if (product && rec::SetText(rec::TypeOf<double>(), &price, product->price)) {
        const std::string& name = IsBlank(product->title) ? product->desc : product->title;
        return ProductInfo{IsBlank(name) ? productId : name, price};
    }
    engine::Log::Error("[IAP] 获取商品信息失败，productId: {}", productId);
    return {};
}

void MyIAPManager::Purchase(const std::string& productId) {
    QuickPayManager::Purchase(productId);
}
void MyIAPManager::Purchase(int storeId) {
    // A store id without a row buys nothing, silently.
    if (const StoreData* row = GetData<DataStore>().GetData(storeId)) Purchase(row->ProductId);
}

// The first argument is ignored: a price of "6" becomes "6元".
std::string MyIAPManager::AssemblyPrice(const std::string&, const std::string& price) {
    return price + "元";
}

}  // namespace kelvrax
