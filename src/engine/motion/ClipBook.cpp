/*
 * Reads the clips, then the rules that choose among them by an animation's name. The order
 * matters: ReadRule looks up its clip at once and keeps a pointer to it. These pointers lead into
 * the nodes of clips_, which stay where they are when the map grows or is moved. A line that
 * throws std::invalid_argument is logged and left out, and reading goes on.
 */
#include "engine/motion/ClipBook.h"

#include <fnmatch.h>

#include <charconv>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/TextParts.h"

namespace kelvrax::engine {
namespace {

// Empty pieces are dropped, so several blanks in a row count as one.
std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> all;
    std::istringstream stream{std::string(text)};
    for (std::string one; std::getline(stream, one, separator);)
        if (!one.empty()) all.push_back(one);
    return all;
}

// One fitting pattern is enough; an empty list fits nothing, which is why Choose asks for that
// case first.
bool Fits(const std::string& name, const std::vector<std::string>& patterns) {
    return std::any_of(patterns.begin(), patterns.end(),
                       [&](const std::string& pattern) { return fnmatch(pattern.c_str(), name.c_str(), 0) == 0; });
}

// Calls `use` with each line that says something; what it throws is logged with the place.
template <class F>
void EachLine(const std::filesystem::path& path, F use) {
    std::ifstream file(path);
    if (!file) Log::Error("{} can't be read", path.string());
    int number = 0;
    for (std::string line; std::getline(file, line);) {
        // Counted before lines are skipped, so that the log names the line as an editor shows it.
        ++number;
        // The test for emptiness comes first, so line[0] exists. A # after blanks starts no
        // comment.
        if (Trimmed(line).empty() || line[0] == '#') continue;
        try {
            use(line);
        } catch (const std::invalid_argument& error) {
            Log::Error("{}:{}: {}", path.filename().string(), number, error.what());
        }
    }
}

}  // namespace

const ClipBook& ClipBook::Game() {
    static const ClipBook book = Read("content");
    return book;
}

ClipBook ClipBook::Read(const std::filesystem::path& folder) {
    ClipBook book;
    book.ReadClips(folder / "clips.txt");
    book.ReadNames(folder / "clipnames.txt");
    return book;
}

void ClipBook::ReadClips(const std::filesystem::path& path) {
    // The clip that the following lines belong to; it outlives each call of the lambda.
    Clip* clip = nullptr;
    EachLine(path, [&](const std::string& line) {
        if (!line.starts_with("clip ")) {
            if (clip) clip->ReadLine(line);
            return;
        }
        clip = nullptr;  // lines below a broken head say nothing
        Clip head = Clip::ReadHead(line);
        const auto [place, fresh] = clips_.emplace(head.name, std::move(head));
        // The earlier clip stays, and `clip` is still null, so the lines below the second one are
        // skipped instead of being added to the first.
        if (!fresh) throw std::invalid_argument(fmt::format("clip {} exists already", place->first));
        clip = &place->second;
    });
}

void ClipBook::ReadNames(const std::filesystem::path& path) {
    EachLine(path, [&](const std::string& line) { rules_.push_back(ReadRule(line)); });
}

ClipBook::Rule ClipBook::ReadRule(const std::string& line) const {
    // The blanks belong to the separator; without them the = in "piece=" would be found first.
    const auto equals = line.find(" = ");
    if (equals == line.npos) throw std::invalid_argument("a line is NAME,... = CLIP");
    const std::vector<std::string> left = Split(line.substr(0, equals), ' '),
                                   right = Split(line.substr(equals + 3), ' ');
    if (left.empty() || right.empty()) throw std::invalid_argument("a line is NAME,... = CLIP");
    Rule rule{.names = Split(left[0], ','), .clip = Find(right[0])};
    if (!rule.clip) throw std::invalid_argument(fmt::format("there is no clip {}", right[0]));
    for (std::size_t i = 1; i < left.size(); ++i) {
        if (left[i] == "loop")
            rule.onlyLooped = true;
        else if (left[i].starts_with("piece="))
            rule.pieces = Split(left[i].substr(6), ',');
        else
            throw std::invalid_argument(fmt::format("unknown word '{}'", left[i]));
    }
    for (std::size_t i = 1; i < right.size(); ++i) {
        const char* end = right[i].data() + right[i].size();
        const bool named = right[i].starts_with("speed=");
        // The prefix is tested first, so that skipping 6 characters stays within the word. The
        // number has to reach the word's end and be above 0: "speed=2x" and "speed=0" both throw.
        if (!named || std::from_chars(right[i].data() + 6, end, rule.speed).ptr != end || !(rule.speed > 0)) {
            throw std::invalid_argument(fmt::format("unknown word '{}'", right[i]));
        }
    }
    return rule;
}

const Clip* ClipBook::Find(std::string_view clip) const {
    const auto found = clips_.find(clip);
    return found == clips_.end() ? nullptr : &found->second;
}

// The first rule that fits wins, so special rules must stand above general ones in the file. If
// none fits, the clip is null.
ClipBook::Choice ClipBook::Choose(const std::string& animation, bool looped,
                                  const std::vector<std::string>& pieces) const {
    for (const Rule& rule : rules_) {
        if (rule.onlyLooped && !looped) continue;
        if (!Fits(animation, rule.names)) continue;
        if (!rule.pieces.empty() &&
            std::none_of(pieces.begin(), pieces.end(), [&](const auto& piece) { return Fits(piece, rule.pieces); }))
            continue;
        // Only a rule whose sole pattern is * counts as unnamed.
        return {rule.clip, rule.speed, rule.names != std::vector<std::string>{"*"}};
    }
    return {};
}

}  // namespace kelvrax::engine
