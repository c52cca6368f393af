#include "net/CommonConfigApi.h"

#include "data/player/CurrentUserInfoManager.h"
#include "net/MyIAPManager.h"

namespace kelvrax {
namespace {

struct ChannelAsk {
    std::string channel;
    FIELDS(channel)
};
constexpr Endpoint<ChannelAsk, ConfigCompositedDto> composite{"/common-setting/composite", AsQuery};
constexpr Endpoint<ChannelAsk, PureDataCompositeDto> pureDataComposite{"/common-setting/pureDataComposite", AsQuery};

std::vector<CnsProductDto> products;

// Two decimals at most, and none that are zeros.
std::string PriceText(double price) {
    std::string text = fmt::format("{:.2f}", price);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text;
}

}  // namespace

engine::Task<Reply<ConfigCompositedDto>> CommonConfigApi::GetConfigComposited() {
    const ChannelAsk ask{CurrentUserInfoManager::Instance().Channel};
    auto reply = co_await composite(ask);
    if (reply) {
        products = reply->intelligentProducts.value_or(std::vector<CnsProductDto>());
        RegisterCnsProducts();
    }
    co_return reply;
}

engine::Task<Reply<PureDataCompositeDto>> CommonConfigApi::GetPureDataComposite() {
    const ChannelAsk ask{CurrentUserInfoManager::Instance().Channel};
    auto reply = co_await pureDataComposite(ask);
    if (reply && reply->intelligentProducts) {
        products = *reply->intelligentProducts;
        RegisterCnsProducts();
    }
    co_return reply;
}

void CommonConfigApi::RegisterCnsProducts() {
    for (const CnsProductDto& product : products) {
        if (product.productId < 1 || product.productPriceCns <= 0) continue;
        const std::string price = PriceText(product.productPriceCns);
        MyIAPManager::TryAddProduct({.productId = std::to_string(product.productId),
                                     .title = product.productNameCns,
                                     .desc = product.productNameCns,
                                     .price = price,
                                     .formatPrice = MyIAPManager::AssemblyPrice("CNY", price),
                                     .priceCurrencyCode = "CNY",
                                     .skuType = "inapp"});
    }
}

}  // namespace kelvrax
