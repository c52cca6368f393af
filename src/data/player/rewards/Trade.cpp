/*
 * Keeps each question in the database from before it is sent until its answer has been given, and
 * notes in memory which of them are under way. Open and OpenOrRepeat store and claim a question.
 * Close gives the goods and removes the record in one grant, or only lifts the claim when no
 * answer came. SendAgain, driven by the timer, takes up whatever is stored but unclaimed. The sets
 * in memory are empty after a restart, so everything left in the database is then asked again.
 */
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
    // Inserting here is the claim: only the one whose insert succeeds may send the request.
    std::set<std::string> trades;    // by their request
    std::set<std::string> repeated;  // those of them for whose answer nobody waits
    // An id stays here when giving fails, so that Settle stops waiting for it although the record
    // is still open.
    std::set<std::string> answered;  // what is still open of these waits for another version of the game
};

// At once after the launch: a crash may have left some.
const bool repeating = PlayerWork::Add([waited = SecondsBetween](engine::FrameTime frame) mutable {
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

OpenTradeDto OpenTrades::OpenOrRepeat(std::string_view path, std::string ask) {
    auto& [underWay, repeated, answered] = UnderWay::Instance();
    for (const auto& [id, trade] : Trades::All()) {
        if (trade.path != path || trade.ask != ask) continue;
        // A question can be joined if it was repeated with nobody waiting, or if it lies idle. One
        // that another caller still waits for is passed over, so asking the same twice at once
        // makes two trades with two request ids.
        if (repeated.erase(trade.requestId) || underWay.insert(trade.requestId).second) return trade;
    }
    return Open(path, std::move(ask));
}

std::vector<RewardsDto> OpenTrades::Close(const OpenTradeDto& trade, int code, const AppMetricaDataDto& metrica,
                                          const std::function<void(Grant&)>& exchanged) {
    auto& [underWay, repeated, answered] = UnderWay::Instance();
    const bool isRepeated = repeated.erase(trade.requestId) > 0;
    if (code == Reply<Nothing>::NoAnswer) {
        underWay.erase(trade.requestId);
        answered.erase(trade.requestId);
        return {};
    }
    answered.insert(trade.requestId);
    const auto isThis = [&](const OpenTradeDto& open) { return open.requestId == trade.requestId; };
    const auto isOpen = [&](const auto& open) { return isThis(open.second); };
    // The same request can be answered twice, by the first sending and by a repetition. The second
    // answer finds no record and gives nothing.
    if (std::ranges::none_of(Trades::All(), isOpen)) return {};  // given already, by another answer
    std::vector<RewardsDto> given;
    const auto give = [&] {
        Grant grant(metrica, "trade." + trade.requestId);
        if (code == 0) exchanged(grant);
        // The removal belongs to the grant, so the goods and the end of the question are stored
        // together. A refusal skips the goods but still removes the record.
        grant.With([&] { Trades::RemoveIf(isThis); });
        given = grant.Commit();
    };
    isRepeated ? PlayerWork::GoOn(give) : give();
    return given;
}

bool OpenTrades::IsTakenOver(const OpenTradeDto& trade) {
    return !UnderWay::Instance().repeated.contains(trade.requestId);
}

bool OpenTrades::HasOpen(std::string_view path) {
    return std::ranges::any_of(Trades::All(), [path](const auto& open) { return open.second.path == path; });
}

// The path is taken by value because the coroutine goes on after the caller's argument may be
// gone.
engine::Task<bool> OpenTrades::Settle(std::string path) {
    if (!HasOpen(path)) co_return true;
    SendAgain(path);
    const auto isAnswered = [path] {
        return std::ranges::none_of(Trades::All(), [&path](const auto& open) {
            const auto& [underWay, repeated, answered] = UnderWay::Instance();
            const std::string& id = open.second.requestId;
            return open.second.path == path && underWay.contains(id) && !answered.contains(id);
        });
    };
    co_await engine::Until(isAnswered);
    co_return !HasOpen(path);
}

void OpenTrades::SendAgain(std::string_view path) {
    std::vector<OpenTradeDto> unanswered;
    for (const auto& [id, trade] : Trades::All()) {
        if (!path.empty() && trade.path != path) continue;
        if (UnderWay::Instance().trades.insert(trade.requestId).second) unanswered.push_back(trade);
    }
    // Sending starts after the loop over the stored trades has ended, since an answer removes
    // records from them.
    for (const OpenTradeDto& trade : unanswered) {
        UnderWay::Instance().repeated.insert(trade.requestId);
        const auto* kind = engine::Registry<const Kind*>::Find(trade.path);
        try {
            if (kind) (*kind)->Send(trade);
        } catch (const std::exception& error) {
            engine::Log::Exception(fmt::format("Trade {} with {} can't be read", trade._id, trade.path), error);
            // Counts as answered so that Settle doesn't wait for it. The claim stays too, so it is
            // tried again only after a restart.
            UnderWay::Instance().answered.insert(trade.requestId);
        }
    }
}

}  // namespace kelvrax
