// The price of a battle against somebody's defence, which the server takes when it names the battle. Whoever begins
// another one leaves the one before, so a challenge that has no answer yet is settled first.
//     co_await PayBattle(challenge, HasPaidBattle, ask, TellWhyNot);   then HasPaidBattle() says whether it may begin
#pragma once

#include "data/player/rewards/Trade.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

inline constexpr const char* ComesFirst = "Your last battle never began: it comes first.";  // against somebody else

template <class Request, class Answer>
engine::Task<> PayBattle(const Trade<Request, Answer>& challenge, bool (*isPaid)(), Request ask,
                         void (*tellWhyNot)(int code)) {
    const NetWait wait;
    const bool settled = co_await challenge.Settle();
    if (settled && isPaid()) co_return;
    int code = Reply<Answer>::NoAnswer;
    if (settled) {
        const auto answer = co_await challenge(ask);
        code = answer.Code();
    }
    if (code == Reply<Answer>::NoAnswer)
        ShowNoAnswer();
    else if (code != 0)
        tellWhyNot(code);
}

}  // namespace kelvrax
