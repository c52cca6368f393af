#include "server/Letters.h"

#include "framework/text/StringUtility.h"

namespace kelvrax::server {
namespace {

constexpr const char* LetterRecord = "letter";

struct Words {
    std::string mailTitle, mailContent;
    FIELDS(mailTitle, mailContent)
};

const Words& WordsOf(const std::string& kind) {
    static const auto all =
        rec::FromJson<std::map<std::string, Words>>(Configuration::Answer("../letters", {}));  // not an endpoint's
    return all.at(kind);
}

std::string Filled(std::string text, const std::vector<std::int64_t>& values) {
    for (std::size_t i = 0; i < values.size(); ++i)
        StringUtility::Replace(text, fmt::format("{{{}}}", i), std::to_string(values[i]));
    return text;
}

}  // namespace

std::string Letter::Title() const {
    return Filled(WordsOf(kind).mailTitle, values);
}
std::string Letter::Content() const {
    return Filled(WordsOf(kind).mailContent, values);
}

void Letters::Send(State& state, std::int64_t member, std::string_view kind, std::vector<std::int64_t> values,
                   const std::string& rewards, const std::string& once) {
    if (state.Has(member, LetterRecord, once)) return;
    state.Store(member, LetterRecord, Letter{std::string(kind), std::move(values), rewards}, once);
}

std::map<std::string, Letter> Letters::Of(Caller& caller) {
    auto letters = caller.LoadAll<Letter>(LetterRecord);
    for (auto& [id, letter] : letters) {
        if (letter.createTime != 0) continue;
        letter.createTime = caller.Milliseconds();
        caller.Store(LetterRecord, letter, id);
    }
    std::erase_if(letters, [&](const auto& entry) {
        const DateTime sent{std::chrono::milliseconds(entry.second.createTime)};
        return entry.second.deleted || sent + Kept <= caller.Now();
    });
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
