/*
 * Finds listed words at each place of a text and masks them, with a stricter test for matches in
 * Latin letters. AddWord sorts the words into two tries; LengthAt asks them about one place, and
 * Mask and HasWord walk the text with it. The static calls use one shared list, built on first
 * use.
 */
#include "framework/text/SensitiveWordUtil.h"

#include "engine/base/Utf8.h"
#include "framework/text/SensitiveWordService.h"

namespace kelvrax {
namespace {

using engine::Utf8;

// ASCII only: "é" does not count, so it ends a word just as a space does.
bool IsLatin(char32_t letter) {
    return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || (letter >= '0' && letter <= '9') ||
           letter == '_';
}

bool StandsAlone(std::u32string_view text, std::size_t from, std::size_t length) {
    return (from == 0 || !IsLatin(text[from - 1])) && (from + length == text.size() || !IsLatin(text[from + length]));
}

}  // namespace

void SensitiveWordUtil::AddWord(std::string_view word) {
    const std::u32string letters = Utf8::Decode(word);
    const bool isLatin =
        std::all_of(letters.begin(), letters.end(), [](char32_t letter) { return IsLatin(letter) || letter == ' '; });
    (isLatin ? latin_ : others_).Add(letters);
}

std::size_t SensitiveWordUtil::LengthAt(std::u32string_view text, std::size_t from) const {
    std::size_t longest = 0;
    for (const WordTrie* words : {&others_, &latin_}) {
        // Each accepted length exceeds the one before, so the longest accepted one stays. The
        // neighbours matter only to matches wholly of Latin letters; one that holds a space or
        // another script counts anywhere.
        words->Match(text.substr(from), [&](std::size_t length) {
            const std::u32string_view word = text.substr(from, length);
            if (!std::all_of(word.begin(), word.end(), IsLatin) || StandsAlone(text, from, length)) longest = length;
        });
        if (longest > 0) break;
    }
    return longest;
}

std::string SensitiveWordUtil::Mask(std::string_view text, char mask) const {
    const std::u32string letters = Utf8::Decode(text);
    std::string masked;
    // The result is built apart, so LengthAt sees the original letters throughout. A match is
    // skipped whole: no word that begins inside it is looked for.
    for (std::size_t i = 0; i < letters.size();) {
        const std::size_t length = LengthAt(letters, i);
        if (length > 0)
            masked.append(length, mask);
        else
            Utf8::Append(masked, letters[i]);
        // At least 1, or the loop would stay at a letter without a match.
        i += std::max<std::size_t>(length, 1);
    }
    return masked;
}

bool SensitiveWordUtil::HasWord(std::string_view text) const {
    const std::u32string letters = Utf8::Decode(text);
    for (std::size_t i = 0; i < letters.size(); ++i)
        if (LengthAt(letters, i) > 0) return true;
    return false;
}

const SensitiveWordUtil& SensitiveWordUtil::Listed() {
    static const SensitiveWordUtil listed = [] {
        SensitiveWordUtil made;
        for (const std::string& word : SensitiveWordService::Words()) made.AddWord(word);
        return made;
    }();
    return listed;
}

std::string SensitiveWordUtil::Replace(std::string_view text, char mask) {
    return Listed().Mask(text, mask);
}
bool SensitiveWordUtil::Contains(std::string_view text) {
    return Listed().HasWord(text);
}

}  // namespace kelvrax
