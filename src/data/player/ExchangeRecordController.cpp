/*
 * Builds the records of purchases paid with gems or gold and picks the recent ones out of those
 * stored. Building a record stores nothing; the caller passes it on.
 */
#include "data/player/ExchangeRecordController.h"

#include "data/EnumMaterial.h"
#include "data/player/Collection.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/ServerTimeComponent.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {

ExchangeRecordDto ExchangeRecordController::GetReqDto(const std::string& prefix, int material, std::int64_t price,
                                                      const Goods& goods) {
    ExchangeRecordDto record;
    record.exchangeId = prefix + "." + NumberUtil::getUUID();
    record.exchangeVersion = ServerTimeComponent::GetMillisecondTimestamp();
    record.sourceItem = std::to_string(material);
    // The field has 32 bits, so price has to fit into them.
    record.sourceAmount = static_cast<std::int32_t>(price);
    record.targetItem = RewardUtil::CoverRewardStr(goods);
    return record;
}

std::optional<ExchangeRecordDto> ExchangeRecordController::GetExchangeRecordReqDtoByCurrencyType(
    const std::string& prefix, const std::string& currency, std::int64_t price, const Goods& goods) {
    if (currency == "ZS") return GetReqDto(prefix, EnumMaterial::gem, price, goods);
    if (currency == "GOLD") return GetReqDto(prefix, EnumMaterial::gold, price, goods);
    // A currency other than these two gives no record, so callers have to test the result.
    return std::nullopt;
}

std::vector<ExchangeRecordDto> ExchangeRecordController::GetAll() {
    constexpr std::int64_t Recent = 3 * 86'400'000;
    // The span is measured back from the newest record, not from the clock: with the newest at
    // 1,000,000,000 ms, those later than 740,800,000 are returned. Without records the result is
    // empty.
    std::int64_t last = 0;
    std::vector<ExchangeRecordDto> recent;
    for (const auto& [id, record] : Collection<ExchangeRecordDto>::All()) last = std::max(last, record.exchangeVersion);
    for (const auto& [id, record] : Collection<ExchangeRecordDto>::All())
        if (record.exchangeVersion > last - Recent) recent.push_back(record);
    return recent;
}

}  // namespace kelvrax
