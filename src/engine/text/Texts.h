// The game's terms in all its languages, from content/texts. A term stands for a text, "Popup/Retry" for "重试"; the
// files may leave out its group. English fills in where the language has none.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace kelvrax::engine {

// Fired after the current language has changed. Labels that show terms follow by themselves.
struct LanguageChanged {
    std::string language;
};

class Texts {
public:
    static const std::string& Get(std::string_view term);  // unknown: what follows its last "/"; logged once
    static const std::string& Get(std::string_view term, std::string_view language);
    static bool Has(std::string_view term);
    // Puts the values in place of {0}, {1} …; a text without any such place, like "Ends in: ", is followed by them.
    static std::string Fill(std::string_view text, std::span<const std::string> values);
    // What players write, for texts that know tags: it is shown as it stands. Label::SetPlain does it by itself.
    static std::string Plain(std::string_view written);

    static const std::string& Language();                              // "Chinese"
    static bool ReadsChinese(std::string_view language = Language());  // also TraditionalChinese, which lacks texts
    static void SetLanguage(std::string language);
    static const std::vector<std::string>& Languages();  // that have texts of their own
    static int Version();                                // another number after every change of what terms stand for

    static void Set(std::string term, std::string_view language, std::string text);  // tests and tools add theirs
};

}  // namespace kelvrax::engine
