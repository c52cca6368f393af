/*
 * Sorts the goods at load into lists by type, gems and boosters, and into two maps by product id,
 * one for each price system. InitPriceSystem then says which map counts; it has to be called with
 * 1 or 2 before GetProductDic or GetProductIdList, which throw otherwise. The lists and maps point
 * to goods that goods_ owns, so OnLoad rebuilds them all.
 */
#include "data/tables/store/DataStore.h"

#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr int Gem = 1001;
// No adverts, fivefold speed, talent reset, monthly cards, battle card, lifetime card, adventure card, daily gems.
constexpr int Boosters[] = {9001, 9002, 9003, 9004, 9005, 9007, 9009, 11010, 1016};

// Compares the row's Id, whereas Boosters is matched against ItemId.
bool IsOneOf(const StoreData& goods, std::initializer_list<EnumStore> ids) {
    return std::find(ids.begin(), ids.end(), static_cast<EnumStore>(goods.Id)) != ids.end();
}

}  // namespace

void DataStore::OnLoad() {
    byType_.clear();
    gems_.clear();
    boosters_.clear();
    // Entries left from an earlier load would make each product look like a repeat below and
    // throw.
    for (Products& products : products_) products.clear();
    for (const StoreData& goods : goods_.All()) {
        byType_[goods.Type].push_back(&goods);
        if (goods.Type == "Currency" && goods.ItemId() == Gem) gems_.push_back(&goods);
        if (std::count(std::begin(Boosters), std::end(Boosters), goods.ItemId())) boosters_.push_back(&goods);
        // Goods without a ProductId stay in the lists above but in neither product map.
        if (goods.ProductId.empty()) continue;
        // Both ids must be unique, each in its own map. An empty ProductIdNewServer counts as an
        // id too, so two such rows clash.
        const bool isNew = products_[0].emplace(goods.ProductId, &goods).second &&
                           products_[1].emplace(goods.ProductIdNewServer, &goods).second;
        if (!isNew) throw rec::FormatError(fmt::format("Store sells a product twice, in row {}", goods.Id));
    }
}

const DataStore::List& DataStore::OfType(const std::string& type) const {
    static const List none;
    const auto found = byType_.find(type);
    return found == byType_.end() ? none : found->second;
}

void DataStore::InitPriceSystem(int priceSystem) {
    priceSystem_ = priceSystem;
    engine::Log::Debug("初始化价格体系:{}", priceSystem);
}

const StoreData* DataStore::GetDataByProductId(const std::string& productId) const {
    // Searches by ProductId whichever price system is set, so it works before InitPriceSystem.
    const auto found = products_[0].find(productId);
    if (found != products_[0].end()) return found->second;
    engine::Log::Error("根据ProductId获取商品数据失败，商品id:{}", productId);
    return nullptr;
}

const DataStore::Products& DataStore::GetProductDic() const {
    if (priceSystem_ != 1 && priceSystem_ != 2) throw std::logic_error("价格体系未初始化");
    return products_[priceSystem_ - 1];
}

std::vector<std::string> DataStore::GetProductIdList() const {
    std::vector<std::string> ids;
    // Comparing addresses tells which price system is set, and the call throws if none is.
    const bool isFirst = &GetProductDic() == &products_[0];
    for (const StoreData& goods : goods_.All()) {  // in the order of the table
        // The test is on ProductId even when the other id is listed, which picks the same rows
        // that OnLoad put into the maps.
        if (!goods.ProductId.empty()) ids.push_back(isFirst ? goods.ProductId : goods.ProductIdNewServer);
    }
    // The fixed ids below are listed besides the table's, moved up by 10000 in the second system:
    // 2000 becomes "12000" and 7014 becomes "17014".
    const int first = isFirst ? 0 : 10000;
    for (int id = 2000; id <= 2009; ++id) ids.push_back(std::to_string(first + id));
    for (int id = 7001; id <= 7014; ++id) ids.push_back(std::to_string(first + id));
    return ids;
}

DataStore::List DataStore::getAdAndSpeedData(bool hasAdAndX5) const {
    // Any value but 1 counts as a new area here, even one that GetProductDic would refuse.
    const bool isNewArea = priceSystem_ != 1;
    // A copy, so that the filter leaves boosters_ whole for the next call.
    List shown = boosters_;
    std::erase_if(shown, [&](const StoreData* goods) {
        // These two show only under price system 1, and only if the caller asks for them.
        if (IsOneOf(*goods, {EnumStore::RemoveAds, EnumStore::X5Speed})) return isNewArea || !hasAdAndX5;
        // Under price system 1 this one is hidden; in a new area it stays, as do the remaining
        // boosters in both.
        return !isNewArea && IsOneOf(*goods, {EnumStore::AdventurePrivilege_Nomal});
    });
    return shown;
}

}  // namespace kelvrax
