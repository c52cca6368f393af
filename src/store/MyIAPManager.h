// What the platform's store sells for real money, and at which price.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace kelvrax {

struct IAPSkuItem {
    std::string productId, title, desc;
    std::string price, formatPrice;  // the second is what players see
    std::string priceCurrencyCode, skuType;

    static IAPSkuItem ForYuan(int productId, const std::string& name, double price);  // as the server sells it
};

class MyIAPManager {
public:
    static void SetProducts(const std::vector<IAPSkuItem>& products);  // in place of all known ones
    static void SetProduct(const IAPSkuItem& product);                 // in place of the one of that id
    static bool TryAddProduct(const IAPSkuItem& product);              // false: the id is known, and keeps what it has

    static const IAPSkuItem* GetProduct(const std::string& productId);
    static const IAPSkuItem* GetProduct(int storeId);  // what that row of the store's table is sold as

    struct ProductInfo {
        std::string name;
        double price = 0;
    };
    static std::optional<ProductInfo> TryGetProductInfo(const std::string& productId);  // none is logged

    // Players pay for it, and get it when they have. What they chose for it stays with the order and reaches who gives
    // the goods, in words of that feature's own.
    static void Purchase(const std::string& productId, const std::string& chosen = "");
    static void Purchase(int storeId, const std::string& chosen = "");

    static std::string PriceText(double price);  // two decimals at most, and none that are zeros
    static std::string AssemblyPrice(const std::string& currency, const std::string& price);
};

}  // namespace kelvrax
