// An exchange that the server makes by itself: it takes something, and its answer says what the player gets. The
// question is stored before it is sent and asked again until there is an answer, after a restart too, so that nothing
// is lost on the way, and nothing given twice.
//     void Drawn(const DrawAsk& ask, const DrawAnswer& answer, Grant& grant) { grant.Add(answer.goods, 1); }
//     const Trade drawTrade(Draw, Drawn);                             Draw is the endpoint
//     const auto drawn = co_await drawTrade(ask);
//     if (drawn) ShowRewards(drawn.Rewards);
#pragma once

#include "data/player/rewards/Grant.h"
#include "data/player/rewards/Receipt.h"
#include "engine/app/Registry.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "engine/record/SqlDatabase.h"
#include "framework/storage/DBComponent.h"
#include "framework/storage/StoredRecord.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct OpenTradeDto : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_Materials_OpenTradeDto";
    std::string path, requestId;
    std::string ask;  // JSON
    FIELDS_AFTER(StoredRecord, path, requestId, ask)
};

class OpenTrades {
public:
    class Kind {
    public:
        virtual ~Kind() = default;
        virtual void Send(const OpenTradeDto& trade) const = 0;
    };

    static OpenTradeDto Open(std::string_view path, std::string ask);
    // Whoever asks the same once more, because there was no answer, gets that of the first time.
    static OpenTradeDto OpenOrRepeat(std::string_view path, std::string ask);
    // Gives what was exchanged and forgets the question; a refusal gives nothing. Without an answer it stays open.
    static std::vector<RewardsDto> Close(const OpenTradeDto& trade, int code, const AppMetricaDataDto& metrica,
                                         const std::function<void(Grant&)>& exchanged);
    static void SendAgain(std::string_view path = "");   // those that nobody has answered; of one kind, or all
    static bool IsTakenOver(const OpenTradeDto& trade);  // since then: its answer is shown to whoever asked once more
    static bool HasOpen(std::string_view path);
    static engine::Task<bool> Settle(std::string path);  // asks again and waits; false: some have no answer yet
};

template <class Answer>
struct Traded : Reply<Answer> {
    std::vector<RewardsDto> Rewards;  // to show
    std::vector<RewardsDto> Given;    // the same as it was given, one after the other
};

template <class Ask, class Answer>
class Trade final : public OpenTrades::Kind {
public:
    using Exchanged = void (*)(const Ask&, const Answer&, Grant&);
    using ItemOf = std::string (*)(const Ask&);  // what reports name as the item, where the question tells
    using Result = engine::Completion<Traded<Answer>>;

    Trade(const Endpoint<Ask, Answer>& endpoint, Exchanged exchanged, AppMetricaDataDto metrica = {},
          ItemOf itemOf = nullptr)
        : endpoint_(endpoint), exchanged_(exchanged), metrica_(std::move(metrica)), itemOf_(itemOf) {
        engine::Registry<const Kind*>::Add(endpoint.path, this);
    }

    Result operator()(const Ask& ask) const {
        Result result;
        try {
            Send(OpenTrades::OpenOrRepeat(endpoint_.path, rec::ToJson(ask)), result);
        } catch (const engine::SqlError& error) {  // nothing is asked
            engine::Log::Exception("What the server shall exchange can't be stored now", error);
            result.Set(CantStore());
        }
        return result;
    }
    // The same as no answer, but the player reads why.
    static Traded<Answer> CantStore() {
        Requests::MeetFullDisk();
        return {{Reply<Answer>::NoAnswer, {}}, {}, {}};
    }
    bool IsOpen() const { return OpenTrades::HasOpen(endpoint_.path); }  // one of these has no answer yet
    engine::Task<bool> Settle() const { return OpenTrades::Settle(std::string(endpoint_.path)); }
    // Part of the running transaction: asked once that is certain.
    void AskLater(const Ask& ask) const {
        const OpenTradeDto trade = OpenTrades::Open(endpoint_.path, rec::ToJson(ask));
        DBComponent::AfterCommit([this, trade] { Send(trade, {}); });
    }

private:
    void Send(const OpenTradeDto& trade) const override { Send(trade, {}, true); }
    void Send(const OpenTradeDto& trade, const Result& result, bool byItself = false) const {
        const Ask ask = rec::FromJson<Ask>(trade.ask);
        const auto close = [this, trade, ask, result, byItself](const Reply<Answer>& reply) {
            if (byItself && OpenTrades::IsTakenOver(trade)) return;
            const auto exchange = [&](Grant& grant) { exchanged_(ask, *reply, grant); };
            AppMetricaDataDto metrica = metrica_;
            if (itemOf_) metrica.ItemId = itemOf_(ask);
            try {
                const Receipt receipt;
                std::vector<RewardsDto> shown = OpenTrades::Close(trade, reply.Code(), metrica, exchange);
                result.Set({reply, std::move(shown), receipt.Given()});
            } catch (const engine::SqlError& error) {  // as if it had got lost on the way: the next try brings it
                engine::Log::Exception("What the server has exchanged can't be stored now", error);
                OpenTrades::Close(trade, Reply<Answer>::NoAnswer, {}, {});
                result.Set(CantStore());
            } catch (const std::exception& error) {
                engine::Log::Exception("What the server has exchanged can't be given yet", error);
                result.Fail(std::current_exception());
            }
        };
        endpoint_.Send(ask, close, trade.requestId);
    }

    const Endpoint<Ask, Answer> endpoint_;
    const Exchanged exchanged_;
    const AppMetricaDataDto metrica_;
    const ItemOf itemOf_;
};

}  // namespace kelvrax
