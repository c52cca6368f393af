// Masks forbidden words in what is displayed. Words in Latin letters count only where they stand alone: not in "class".
#pragma once

#include <string>
#include <string_view>

#include "framework/text/WordTrie.h"

namespace kelvrax {

class SensitiveWordUtil {
public:
    SensitiveWordUtil() = default;  // without words
    void AddWord(std::string_view word);
    std::string Mask(std::string_view text, char mask) const;

    static std::string Replace(std::string_view text, char mask);
    static bool Contains(std::string_view text);

private:
    std::size_t LengthAt(std::u32string_view text, std::size_t from) const;  // of the forbidden word there; 0: none
    bool HasWord(std::string_view text) const;
    static const SensitiveWordUtil& Listed();

    WordTrie latin_, others_;
};

}  // namespace kelvrax
