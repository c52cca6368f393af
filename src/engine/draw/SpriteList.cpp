/*
 * Turns the text lists of sprites into recipes. Read goes through the files in order of their
 * names and hands the lines that hold something to ReadLine, which splits them into words: the
 * first three have fixed places, the others are parts or attributes in any order. The small
 * readers throw std::invalid_argument for text they can't use; ReadLine lets it pass and Read
 * catches it, so a bad line costs only itself.
 */
#include "engine/draw/SpriteList.h"

#include <charconv>
#include <fstream>
#include <map>
#include <stdexcept>

#include "engine/base/Log.h"

namespace kelvrax::engine {
namespace {

constexpr float LargestSize = 4000;  // a picture must fit on one page

float Number(std::string_view text) {
    float value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars stops quietly at the first character it can't use, so the end is compared too and
    // '12px' is refused. It also reads 'inf' and 'nan', which could slip through the callers'
    // range checks.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) {
        throw std::invalid_argument(fmt::format("'{}' is no number", text));
    }
    return value;
}

Vec2 Pair(std::string_view text, char separator) {
    const auto middle = text.find(separator);
    if (middle == text.npos)
        throw std::invalid_argument(fmt::format("'{}' needs two numbers with '{}' between", text, separator));
    // Only the first separator splits: '64x32' gives 64 and 32, while '64x32x2' fails in Number at
    // '32x2'.
    return {Number(text.substr(0, middle)), Number(text.substr(middle + 1))};
}

std::string ColorOf(std::string_view text) {
    const bool right =
        text.size() == 7 && text[0] == '#' && text.find_first_not_of("0123456789abcdefABCDEF", 1) == text.npos;
    if (!right) throw std::invalid_argument(fmt::format("'{}' is no colour like #3fa4f5", text));
    return std::string(text);
}

void ReadAttribute(SpriteRecipe& recipe, std::string_view key, std::string_view value) {
    if (key == "m") {
        recipe.main = ColorOf(value);
    } else if (key == "a") {
        recipe.accent = ColorOf(value);
    } else if (key == "slice") {
        recipe.slice = Number(value);
        if (recipe.slice < 0) throw std::invalid_argument("slice can't be negative");
    } else if (key == "res") {
        recipe.resolution = Number(value);
        if (recipe.resolution <= 0 || recipe.resolution > 4) throw std::invalid_argument("res lies between 0 and 4");
    } else {
        throw std::invalid_argument(fmt::format("unknown attribute '{}'", key));
    }
}

SpritePart PartOf(std::string_view word) {
    const auto at = word.find('@');
    // 'arm@0,-12' gives the part arm, shifted up by 12. Without an '@' the whole word is the id
    // and the shift stays zero.
    return {std::string(word.substr(0, at)), at == word.npos ? Vec2{} : Pair(word.substr(at + 1), ',')};
}

std::vector<std::string_view> Words(std::string_view line) {
    std::vector<std::string_view> words;
    constexpr std::string_view spaces = " \t\r";
    for (auto from = line.find_first_not_of(spaces); from != line.npos; from = line.find_first_not_of(spaces, from)) {
        const auto to = std::min(line.find_first_of(spaces, from), line.size());
        words.push_back(line.substr(from, to - from));
        // At the end of the line this is its size, where the next search finds nothing and ends
        // the loop.
        from = to;
    }
    return words;
}

}  // namespace

SpriteRecipe SpriteList::ReadLine(std::string_view line) {
    const auto words = Words(line);
    if (words.size() < 3) throw std::invalid_argument("a sprite needs a name, a file and a size");
    SpriteRecipe recipe{.name = std::string(words[0]), .file = std::string(words[1]), .size = Pair(words[2], 'x')};
    if (recipe.file.find('/') != recipe.file.npos) throw std::invalid_argument("drawings lie in content/art itself");
    if (std::min(recipe.size.x, recipe.size.y) < 1 || std::max(recipe.size.x, recipe.size.y) > LargestSize) {
        throw std::invalid_argument(fmt::format("a size lies between 1 and {}", LargestSize));
    }
    for (std::size_t i = 3; i < words.size(); ++i) {
        // An '=' anywhere makes the word an attribute, so a part's id can't contain one.
        const auto equals = words[i].find('=');
        if (equals == std::string_view::npos) {
            recipe.parts.push_back(PartOf(words[i]));
        } else {
            ReadAttribute(recipe, words[i].substr(0, equals), words[i].substr(equals + 1));
        }
    }
    return recipe;
}

std::vector<SpriteRecipe> SpriteList::Read(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    std::error_code missing;
    // With an error code, a folder that can't be opened gives an empty loop instead of an
    // exception, and so an empty list.
    for (const auto& entry : std::filesystem::directory_iterator(folder, missing))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    if (missing) Log::Error("{}: {}", folder.string(), missing.message());
    // A folder is listed in no certain order; sorted, the same one of two equal names wins on
    // every run.
    std::sort(files.begin(), files.end());

    std::vector<SpriteRecipe> recipes;
    std::map<std::string, std::string> places;
    for (const auto& path : files) {
        std::ifstream file(path);
        int number = 0;
        for (std::string line; std::getline(file, line);) {
            ++number;
            if (Words(line).empty() || line[0] == '#') continue;
            const std::string where = fmt::format("{}:{}", path.filename().string(), number);
            try {
                SpriteRecipe recipe = ReadLine(line);
                recipe.where = where;
                // The first sprite of a name keeps it, across all files. A later one is reported
                // like a faulty line, with the place of the first.
                const auto [known, fresh] = places.emplace(recipe.name, where);
                if (!fresh)
                    throw std::invalid_argument(
                        fmt::format("sprite '{}' exists already in {}", recipe.name, known->second));
                recipes.push_back(std::move(recipe));
            } catch (const std::invalid_argument& error) {
                Log::Error("{}: {}", where, error.what());
            }
        }
    }
    return recipes;
}

}  // namespace kelvrax::engine
