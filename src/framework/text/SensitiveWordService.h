// Masks forbidden words in what players send, wherever they stand, inside of other words too: none may be part of an
// everyday one.
// SensitiveWordUtil is the milder one, for what is displayed. Both take the words from content/sensi_words.txt.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/text/WordTrie.h"

namespace kelvrax {

class SensitiveWordFilter {
public:
    void AddWord(std::string_view word);
    std::string Replace(std::string_view text, char mask) const;
    bool ContainsSensitiveWord(std::string_view text) const;

private:
    WordTrie words_;
};

class SensitiveWordService {
public:
    static void Init();  // reads the words, which otherwise happens at the first question
    static std::string Replace(std::string_view text);
    static bool Contains(std::string_view text);
    static std::vector<std::string> Words();  // the lines of the file, without spaces around them
};

}  // namespace kelvrax
