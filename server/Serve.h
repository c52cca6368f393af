// Connects an endpoint with the function that answers it:
//   RankDto Rank(Caller& caller, const RankAsk& ask) { ... }
//   const Serve serveRank(GetRank, Rank);
// Path, encoding and records come from the endpoint that the game itself uses, so both sides always agree.
#pragma once

#include "engine/app/Registry.h"
#include "net/Requests.h"
#include "server/Caller.h"

namespace kelvrax {
template <class Ask, class Answer>
struct Endpoint;
}

namespace kelvrax::server {

enum class For { Members, Everybody };  // Everybody: before the sign-in too

struct Service {
    Route route;
    For who = For::Members;
    const rec::Type& (*askType)() = nullptr;
    std::function<std::string(Caller&, const std::function<void(void*)>& readAsk)> answer;  // JSON
};

class Serve {
public:
    template <class Ask, class Answer>
    Serve(const Endpoint<Ask, Answer>& endpoint, Answer (*answer)(Caller&, const Ask&), For who = For::Members) {
        const Route& route = endpoint;
        engine::Registry<Service>::Add(std::string(route.prefix).append(route.path),
                                       {route, who, &rec::TypeOf<Ask>, [answer](Caller& caller, const std::function<void(void*)>& readAsk) {
                                            Ask ask{};
                                            readAsk(&ask);
                                            return rec::ToJson(answer(caller, ask));
                                        }});
    }
};

}  // namespace kelvrax::server
