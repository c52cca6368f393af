// One request to the game server, declared once for both sides of the wire:
//   struct RankAsk { std::string memberId; FIELDS(memberId) };
//   inline constexpr Endpoint<RankAsk, DungeonsRankDto> GetRank{"/fbmRank/getRank"};
// A task calls it like a function; the answer holds the server's data, or its code when it refused:
//   const auto answer = co_await GetRank(ask);
//   if (!answer) co_return ShowTip(answer.Code());
//   Show(answer->fbmDifficulty);
// The server's side is a handler in server/ for the same constant. What was asked before a logout is never answered
// after it.
#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/motion/Completion.h"
#include "net/Requests.h"

namespace kelvrax {

template <class T>
class Reply {
public:
    static constexpr int NoAnswer = -1;

    Reply(int code, T data) : code_(code), data_(std::move(data)) {}
    explicit operator bool() const { return code_ == 0; }
    int Code() const { return code_; }            // 0, the server's, or NoAnswer when nothing usable arrived
    const T& operator*() const { return data_; }  // some refusals tell more
    const T* operator->() const { return &data_; }

private:
    int code_;
    T data_;
};

template <class Ask, class Answer = Nothing>
struct Endpoint : Route {
    using Done = std::function<void(const Reply<Answer>&)>;

    engine::Completion<Reply<Answer>> operator()(const Ask& ask = {}) const {
        engine::Completion<Reply<Answer>> completion;
        Send(ask, [completion](const Reply<Answer>& reply) { completion.Set(reply); });
        return completion;
    }
    void Send(const Ask& ask, Done done = {}, const std::string& requestId = "") const {
        Requests::Send(
            *this, rec::TypeOf<Ask>(), &ask,
            [route = Route(*this), done = std::move(done)](const std::string* text) {
                BaseRespDto<Answer> envelope;
                if (!Requests::Read(route, text, rec::TypeOf<BaseRespDto<Answer>>(), &envelope))
                    envelope = {Reply<Answer>::NoAnswer};
                else if (envelope.code != 0)
                    Requests::LogRefusal(route, envelope.code, envelope.message.value_or(envelope.msg.value_or("")));
                if (done) done(Reply<Answer>(envelope.code, envelope.data.value_or(Answer{})));
            },
            requestId);
    }
};

}  // namespace kelvrax
