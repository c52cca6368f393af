#include "data/player/rewards/Trade.h"

#include "data/player/Collection.h"
#include "engine/app/Session.h"
#include "engine/motion/Waits.h"
#include "framework/PlayerWork.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using Trades = Collection<OpenTradeDto>;

constexpr float SecondsBetween = 30;

// Waiting for their answer, or for a version of the game that knows what was in it.
struct UnderWay : engine::Singleton<UnderWay> {
    std::set<std::string> trades;  // by their request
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
    UnderWay::Instance().trades.insert(trade.requestId);
    return trade;
}

std::vector<RewardsDto> OpenTrades::Close(const OpenTradeDto& trade, int code, const AppMetricaDataDto& metrica,
                                          const std::function<void(Grant&)>& exchanged) {
    if (code == Reply<Nothing>::NoAnswer) {
        UnderWay::Instance().trades.erase(trade.requestId);
        return {};
    }
    Grant grant(metrica, "trade." + trade.requestId);
    if (code == 0) exchanged(grant);
    grant.With([&] {
        const auto isThis = [&](const OpenTradeDto& open) { return open.requestId == trade.requestId; };
        if (Trades::RemoveIf(isThis) == 0) throw std::runtime_error("What was exchanged has been given already.");
    });
    return grant.Commit();
}

bool OpenTrades::HasOpen(std::string_view path) {
    return std::ranges::any_of(Trades::All(), [path](const auto& open) { return open.second.path == path; });
}

engine::Task<bool> OpenTrades::Settle(std::string path) {
    if (!HasOpen(path)) co_return true;
    SendAgain();
    const auto isAnswered = [path] {
        return std::ranges::none_of(Trades::All(), [&path](const auto& open) {
            return open.second.path == path && UnderWay::Instance().trades.contains(open.second.requestId);
        });
    };
    co_await engine::Until(isAnswered);
    co_return !HasOpen(path);
}

void OpenTrades::SendAgain() {
    std::vector<OpenTradeDto> unanswered;
    for (const auto& [id, trade] : Trades::All())
        if (UnderWay::Instance().trades.insert(trade.requestId).second) unanswered.push_back(trade);
    for (const OpenTradeDto& trade : unanswered) {
        const auto* kind = engine::Registry<const Kind*>::Find(trade.path);
        try {
            if (kind) (*kind)->Send(trade);
        } catch (const std::exception& error) {
            engine::Log::Exception(fmt::format("Trade {} with {} can't be read", trade._id, trade.path), error);
        }
    }
}

}  // namespace kelvrax
