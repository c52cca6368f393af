/*
 * Finds the listed words in a text and masks them. Words and texts are compared as decoded code
 * points in a WordTrie, so a place is a letter and not a byte. The static calls share one constant
 * filter, filled from the word file on first use; the start step only brings that moment forward.
 */
#include "framework/text/SensitiveWordService.h"

#include <fstream>

#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "engine/base/Utf8.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

using engine::Utf8;

// Built once, on the first call, and constant from then on: a change to the file counts only after
// a restart.
const SensitiveWordFilter& Filter() {
    static const SensitiveWordFilter filter = [] {
        SensitiveWordFilter made;
        for (const std::string& word : SensitiveWordService::Words()) made.AddWord(word);
        return made;
    }();
    return filter;
}

const StartStep atTheStart(StartTurn::Settling, "the forbidden words", SensitiveWordService::Init);

}  // namespace

void SensitiveWordFilter::AddWord(std::string_view word) {
    words_.Add(Utf8::Decode(word));
}

// Masked letters count as such for the words that begin after them: of "ab" and "bc", "abc" keeps its c.
std::string SensitiveWordFilter::Replace(std::string_view text, char mask) const {
    std::u32string letters = Utf8::Decode(text);
    for (std::size_t i = 0; i < letters.size(); ++i) {
        std::size_t length = 0;
        // Match reports the shortest word first, so the last call leaves the longest: with "ab"
        // and "abcd" listed, "abcd" gets 4. Without a match the length stays 0 and nothing is
        // filled.
        words_.Match(std::u32string_view(letters).substr(i), [&](std::size_t found) { length = found; });
        std::fill_n(letters.begin() + static_cast<std::ptrdiff_t>(i), length, static_cast<char32_t>(mask));
    }
    return Utf8::Encode(letters);
}

bool SensitiveWordFilter::ContainsSensitiveWord(std::string_view text) const {
    const std::u32string letters = Utf8::Decode(text);
    bool contains = false;
    for (std::size_t i = 0; i < letters.size() && !contains; ++i)
        words_.Match(std::u32string_view(letters).substr(i), [&](std::size_t) { contains = true; });
    return contains;
}

void SensitiveWordService::Init() {
    Filter();
}
std::string SensitiveWordService::Replace(std::string_view text) {
    return Filter().Replace(text, '*');
}
bool SensitiveWordService::Contains(std::string_view text) {
    return Filter().ContainsSensitiveWord(text);
}

std::vector<std::string> SensitiveWordService::Words() {
    constexpr const char* path = "content/sensi_words.txt";
    std::ifstream file(path);
    // The failure is only logged; the loop below then reads nothing, and the list stays empty.
    if (!file) engine::Log::Error("{} is missing: no word is masked.", path);
    std::vector<std::string> words;
    for (std::string line; std::getline(file, line);)
        if (const std::string_view word = engine::Trimmed(line); !word.empty()) words.emplace_back(word);
    return words;
}

}  // namespace kelvrax
