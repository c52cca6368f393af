/*
 * Asks the server for the configuration of the player's channel and keeps the product list from
 * it. Both requests replace that list and pass it on through one registration step before the
 * caller gets the reply.
 */
#include "net/CommonConfigApi.h"

#include "data/player/CurrentUserInfoManager.h"

namespace kelvrax {
namespace {

struct ChannelAsk {
    std::string channel;
    FIELDS(channel)
};
constexpr Endpoint<ChannelAsk, ConfigCompositedDto> composite{"/common-setting/composite", AsQuery};
constexpr Endpoint<ChannelAsk, PureDataCompositeDto> pureDataComposite{"/common-setting/pureDataComposite", AsQuery};

std::vector<CnsProductDto> products;

}  // namespace

engine::Task<Reply<ConfigCompositedDto>> CommonConfigApi::GetConfigComposited() {
    const ChannelAsk ask{CurrentUserInfoManager::Instance().Channel};
    auto reply = co_await composite(ask);
    if (reply) {
        // Here a missing list empties the kept one; the pure data request leaves it as it was.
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
    // Until sell is set nothing happens, but the products stay for a later call.
    if (sell) sell(products);
}

}  // namespace kelvrax
