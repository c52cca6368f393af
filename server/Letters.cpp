#include "server/Letters.h"

#include "framework/text/StringUtility.h"
#include "server/Calendar.h"
#include "server/Restored.h"

namespace kelvrax::server {
namespace {

constexpr const char* LetterRecord = "letter";
const Restored taken(
    LetterRecord, +[](Letter& now, const Letter& then) {
        now.read = then.read;
        now.claimed = then.claimed;
        now.deleted = then.deleted;
    });

struct Kind {
    std::string mailTitle, mailContent;
    bool bought = false;
    // Of a letter to everybody: when it comes, and what is in it.
    std::optional<std::int32_t> day;   // after the first sign-in
    std::optional<std::string> event;  // when it opens
    std::string rewards;
    FIELDS(mailTitle, mailContent, bought, day, event, rewards)
};

const std::map<std::string, Kind>& Kinds() {
    static const auto all =
        rec::FromJson<std::map<std::string, Kind>>(Configuration::Answer("../letters", {}));  // not an endpoint's
    return all;
}

std::vector<LettersDue::Send>& Endings() {
    static std::vector<LettersDue::Send> all;
    return all;
}

std::string Filled(std::string text, const std::vector<std::int64_t>& values) {
    for (std::size_t i = 0; i < values.size(); ++i)
        StringUtility::Replace(text, fmt::format("{{{}}}", i), std::to_string(values[i]));
    return text;
}

}  // namespace

std::string Letter::Title() const {
    return Filled(Kinds().at(kind).mailTitle, values);
}
std::string Letter::Content() const {
    return Filled(Kinds().at(kind).mailContent, values);
}
bool Letter::IsBought() const {
    return Kinds().at(kind).bought;
}

void Letters::Send(State& state, std::int64_t member, std::string_view kind, std::vector<std::int64_t> values,
                   const std::string& rewards, const std::string& once) {
    if (state.Has(member, LetterRecord, once)) return;
    state.Store(member, LetterRecord, Letter{std::string(kind), std::move(values), rewards}, once);
}

LettersDue::LettersDue(Send send) {
    Endings().push_back(send);
}

void Letters::SendDue(Caller& caller) {
    for (const LettersDue::Send send : Endings()) send(caller);
    constexpr std::chrono::days IsNews{14};
    const std::int64_t member = caller.Member().id;
    const auto day = std::chrono::floor<std::chrono::days>(DateTime(std::chrono::milliseconds(caller.Member().since)));
    for (const auto& [name, kind] : Kinds()) {
        if (kind.day && caller.Now() >= day + std::chrono::days(*kind.day))
            Send(caller.AllState(), member, name, {}, kind.rewards, name);
        if (!kind.event || !Calendar::Get().IsOpen(*kind.event, caller.Now())) continue;
        const Calendar::Run run = Calendar::Get().Current(*kind.event, caller.Now());
        if (caller.Now() < run.start + IsNews)
            Send(caller.AllState(), member, name, {}, kind.rewards, fmt::format("{}.{}", name, run.number));
    }
}

std::map<std::string, Letter> Letters::Of(Caller& caller) {
    auto letters = caller.LoadAll<Letter>(LetterRecord);
    const auto isOver = [&](const Letter& letter) {
        return DateTime(std::chrono::milliseconds(letter.createTime)) + Kept <= caller.Now();
    };
    for (auto& [id, letter] : letters) {
        const bool isOwed = !letter.claimed && letter.kind == "topUp";  // its time begins anew
        if (letter.createTime != 0 && !(isOwed && isOver(letter))) continue;
        letter.createTime = caller.Milliseconds();
        caller.Store(LetterRecord, letter, id);
    }
    std::erase_if(letters, [&](const auto& entry) { return entry.second.deleted || isOver(entry.second); });
    return letters;
}

bool Letters::Mark(Caller& caller, const std::string& id, bool Letter::*mark) {
    auto letters = Of(caller);
    const auto found = letters.find(id);
    if (found == letters.end() || found->second.*mark) return false;
    found->second.*mark = true;
    caller.Store(LetterRecord, found->second, id);
    return true;
}

}  // namespace kelvrax::server
