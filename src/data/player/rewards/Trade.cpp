#include "data/player/rewards/Trade.h"

#include "data/player/Collection.h"
#include "engine/app/Session.h"
#include "framework/PlayerWork.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using Trades = Collection<OpenTradeDto>;

constexpr float SecondsBetween = 30;

// Waiting for their answer, or for a version of the game that knows what was in it.
struct UnderWay : engine::Singleton<UnderWay> {
    std::set<int> trades;
};

const bool repeating = PlayerWork::Add([waited = 0.0f](engine::FrameTime frame) mutable {
    waited += frame.real;
    if (waited < SecondsBetween) return;
    waited = 0;
    OpenTrades::SendAgain();
});

}  // namespace

OpenTradeDto OpenTrades::Open(std::string_view path, std::string ask) {
    OpenTradeDto trade;
    trade.path = path;
    trade.requestId = NumberUtil::getUUID();
    trade.ask = std::move(ask);
    trade = Trades::Add(trade);
    UnderWay::Instance().trades.insert(trade._id);
    return trade;
}

std::vector<RewardsDto> OpenTrades::Close(const OpenTradeDto& trade, int code, const AppMetricaDataDto& metrica,
                                          const std::function<void(Grant&)>& exchanged) {
    if (code == Reply<Nothing>::NoAnswer) {
        UnderWay::Instance().trades.erase(trade._id);
        return {};
    }
    Grant grant(metrica, "trade." + trade.requestId);
    if (code == 0) exchanged(grant);
    grant.With([&] { Trades::Remove(trade._id); });
    return grant.Commit();
}

void OpenTrades::SendAgain() {
    std::vector<OpenTradeDto> unanswered;
    for (const auto& [id, trade] : Trades::All())
        if (UnderWay::Instance().trades.insert(id).second) unanswered.push_back(trade);
    for (const OpenTradeDto& trade : unanswered)
        if (const auto* kind = engine::Registry<const Kind*>::Find(trade.path)) (*kind)->Send(trade);
}

}  // namespace kelvrax
