// Connects an endpoint with the function that answers it:
//   RankDto Rank(Caller& caller, const RankAsk& ask) { ... }
//   const Serve serveRank(GetRank, Rank);
// Path, encoding and records come from the endpoint that the game itself uses, so both sides always agree.
#pragma once

#include "engine/app/Registry.h"
#include "net/Endpoint.h"
#include "net/FormText.h"
#include "server/Caller.h"

namespace kelvrax::server {

enum class For { Members, Everybody };  // Everybody: before the sign-in too

struct Asked {
    std::string text;  // JSON
    bool isForm = false;

    template <class Ask>
    Ask Read() const {
        Ask ask{};
        if (isForm)
            FormText::Read(text, rec::TypeOf<Ask>(), &ask);
        else
            rec::ReadJson(text, rec::TypeOf<Ask>(), &ask);
        return ask;
    }
};

struct Service {
    Route route;
    For who = For::Members;
    std::function<std::string(Caller&, const Asked&)> answer;  // JSON
};

class Serve {
public:
    template <class Ask, class Answer>
    Serve(const Endpoint<Ask, Answer>& endpoint, Answer (*answer)(Caller&, const Ask&), For who = For::Members) {
        Add(endpoint, who,
            [answer](Caller& caller, const Asked& asked) { return rec::ToJson(answer(caller, asked.Read<Ask>())); });
    }
    // For what the server only keeps, as it came.
    Serve(const Route& route, void (*take)(Caller&, const std::string& json)) {
        Add(route, For::Members, [take](Caller& caller, const Asked& asked) {
            take(caller, asked.text);
            return std::string();
        });
    }

private:
    static void Add(const Route& route, For who, std::function<std::string(Caller&, const Asked&)> answer) {
        engine::Registry<Service>::Add(std::string(route.prefix).append(route.path), {route, who, std::move(answer)});
    }
};

}  // namespace kelvrax::server
