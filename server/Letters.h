// What the server writes to its players, with goods in it. The words of each kind stand in content/server/letters.json.
//   Letters::Send(state, member, "arenaGroup", {season, place}, "1001&200#50146&2", "arena.12.group");
#pragma once

#include "server/Caller.h"

namespace kelvrax::server {

struct Letter {
    std::string kind;
    std::vector<std::int64_t> values;  // for the places {0} and {1} of its words
    std::string rewards;               // "1001&50#108&1&Slime"; none: just words
    std::int64_t createTime = 0;       // ms; 0 until its reader first looks, so that none expires unseen
    bool read = false, claimed = false, deleted = false;
    FIELDS(kind, values, rewards, createTime, read, claimed, deleted)

    bool IsBought() const;      // goods of the shop, which gives them in its own way
    std::string Title() const;  // both: JSON, a text for each language
    std::string Content() const;
};

// What the end of something brings; asked whenever a member looks for mail:
//   const LettersDue arenaPrizes([](Caller& caller) { … Letters::Send(…); });
class LettersDue {
public:
    using Send = void (*)(Caller& caller);
    explicit LettersDue(Send send);
};

class Letters {
public:
    static constexpr std::chrono::days Kept{30};

    // Never twice for the same `once`, which is the letter's id: also not when it was deleted.
    static void Send(State& state, std::int64_t member, std::string_view kind, std::vector<std::int64_t> values,
                     const std::string& rewards, const std::string& once);

    // What everybody gets, after so many days or when an event opens; and what has ended since.
    static void SendDue(Caller& caller);

    static std::map<std::string, Letter> Of(Caller& caller);  // by id, those that are neither deleted nor expired
    // False: there is no such letter, or it was done before.
    static bool Read(Caller& caller, const std::string& id) { return Mark(caller, id, &Letter::read); }
    static bool Claim(Caller& caller, const std::string& id) { return Mark(caller, id, &Letter::claimed); }
    static bool Delete(Caller& caller, const std::string& id) { return Mark(caller, id, &Letter::deleted); }

private:
    static bool Mark(Caller& caller, const std::string& id, bool Letter::*mark);
};

}  // namespace kelvrax::server
