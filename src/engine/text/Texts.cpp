#include "engine/text/Texts.h"

#include <charconv>
#include <filesystem>
#include <fstream>

#include "engine/app/Events.h"
#include "engine/base/Log.h"

namespace kelvrax::engine {
namespace {

constexpr std::string_view Chinese = "Chinese", English = "English";

using Terms = std::map<std::string, std::string, std::less<>>;

// An empty text counts as none, so an untranslated cell lets the next language step in.
const std::string* Look(const Terms& terms, std::string_view term) {
    const auto found = terms.find(term);
    return found == terms.end() || found->second.empty() ? nullptr : &found->second;
}

struct Store {
    std::map<std::string, Terms, std::less<>> languages;
    std::vector<std::string> names{std::string(Chinese), std::string(English)};
    std::string current{Chinese};
    // Find doesn't look in here, so Has stays false for these terms, and a text set later takes
    // over.
    Terms missing;  // what is shown for terms that don't exist
    int version = 0;

    Store() {
        // Both must exist before a table is read, since ReadTable and Find use these entries
        // without checking for them.
        languages[std::string(Chinese)];
        languages[std::string(English)];
        // With the error code, a folder that doesn't exist gives no files instead of an exception.
        std::error_code none;
        for (const auto& file : std::filesystem::directory_iterator("content/texts", none)) ReadTable(file.path());
    }

    // term, English, Chinese, …; the first line names the columns
    void ReadTable(const std::filesystem::path& path) {
        std::ifstream file(path);
        std::string line;
        std::getline(file, line);
        while (std::getline(file, line)) {
            const std::size_t first = line.find('\t'), second = line.find('\t', first + 1);
            // A line without any tab ends here too: first + 1 wraps round to 0, and the second
            // search finds nothing either.
            if (line.starts_with('#') || second == line.npos) continue;
            const std::string term = line.substr(0, first);
            // emplace keeps the first row read for a term. In "Popup/Retry", tab, "Retry", tab,
            // the tabs are at 11 and 17, so five letters are taken from 12.
            languages.find(English)->second.emplace(term, line.substr(first + 1, second - first - 1));
            languages.find(Chinese)->second.emplace(term,
                                                    line.substr(second + 1, line.find('\t', second + 1) - second - 1));
        }
    }

    const std::string* Find(std::string_view term, std::string_view language) const {
        if (const auto own = languages.find(language); own != languages.end())
            if (const std::string* text = Look(own->second, term)) return text;
        // The closer language goes first: TraditionalChinese tries Chinese before English, any
        // language not ending in Chinese the other way round.
        const bool readsChinese = Texts::ReadsChinese(language);
        for (const std::string_view other : {readsChinese ? Chinese : English, readsChinese ? English : Chinese})
            if (const std::string* text = Look(languages.find(other)->second, term)) return text;
        const std::size_t slash = term.find('/');
        // A/B/C is tried as B/C and then as C, each in all the languages above. The full term in
        // another language therefore wins over a shorter one in the asked language.
        return slash == term.npos ? nullptr : Find(term.substr(slash + 1), language);
    }

    const std::string& Missing(std::string_view term) {
        const auto known = missing.find(term);
        if (known != missing.end()) return known->second;
        Log::Warning("There is no term '{}'.", term);
        const std::size_t slash = term.rfind('/');
        // Keeping the answer makes the warning appear once for each term and gives the returned
        // reference something lasting to point to.
        return missing.emplace(term, slash == term.npos ? term : term.substr(slash + 1)).first->second;
    }
};

Store& TheStore() {
    static Store store;
    return store;
}

}  // namespace

const std::string& Texts::Get(std::string_view term) {
    return Get(term, Language());
}

const std::string& Texts::Get(std::string_view term, std::string_view language) {
    static const std::string nothing;
    // An empty term is no mistake: it gives an empty text and no warning.
    if (term.empty()) return nothing;
    const std::string* text = TheStore().Find(term, language);
    return text ? *text : TheStore().Missing(term);
}

bool Texts::Has(std::string_view term) {
    return TheStore().Find(term, Language()) != nullptr;
}

std::string Texts::Fill(std::string_view text, std::span<const std::string> values) {
    std::string filled;
    bool hasPlace = false;
    while (!text.empty()) {
        const std::size_t open = std::min(text.find('{'), text.size());
        filled += text.substr(0, open);
        text.remove_prefix(open);
        if (text.empty()) break;
        std::size_t index = 0;
        const char* end = text.data() + text.size();
        const auto [after, error] = std::from_chars(text.data() + 1, end, index);
        // The check against the end must come before *after is read, as a text may stop at "{0".
        // An index without a value, like {5} for two values, is no place.
        const bool filledIn = error == std::errc() && after != end && *after == '}' && index < values.size();
        hasPlace = hasPlace || filledIn;
        // For {0} this is 3. Otherwise the brace alone is copied and the search goes on behind it.
        // Values aren't searched, so a {1} inside one stays as it is.
        const std::size_t length = filledIn ? static_cast<std::size_t>(after - text.data()) + 1 : 1;
        filled += filledIn ? std::string_view(values[index]) : text.substr(0, 1);
        text.remove_prefix(length);
    }
    if (!hasPlace)
        for (const std::string& value : values) filled += value;
    return filled;
}

std::string Texts::Plain(std::string_view written) {
    constexpr char Nothing = '\x01';  // no letter, and no tag or line break goes on behind it
    std::string plain;
    for (const char letter : written) {
        plain += letter;
        // "<size=50>" then no longer begins like a tag, and the layout drops the extra character.
        // Going byte by byte is fine in UTF-8, where no longer letter contains these two bytes.
        if (letter == '<' || letter == '\\') plain += Nothing;
    }
    return plain;
}

const std::string& Texts::Language() {
    return TheStore().current;
}

bool Texts::ReadsChinese(std::string_view language) {
    return language.ends_with(Chinese);
}

void Texts::SetLanguage(std::string language) {
    Store& store = TheStore();
    if (store.current == language) return;
    store.current = std::move(language);
    // Raised before the event, so handlers that read a label already get the new language.
    ++store.version;
    FireNow(LanguageChanged{store.current});
}

const std::vector<std::string>& Texts::Languages() {
    return TheStore().names;
}

int Texts::Version() {
    return TheStore().version;
}

void Texts::Set(std::string term, std::string_view language, std::string text) {
    Store& store = TheStore();
    const auto [terms, isNew] = store.languages.try_emplace(std::string(language));
    if (isNew) store.names.push_back(terms->first);
    // Replaces a text that is there, unlike the tables, where the first one stays.
    terms->second.insert_or_assign(std::move(term), std::move(text));
    ++store.version;
}

}  // namespace kelvrax::engine
