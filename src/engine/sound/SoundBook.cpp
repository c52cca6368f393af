/*
 * Turns the text of a sound book into effects and pieces of music that can be found by name. The
 * constructor hands over one line after another; ReadLine goes by the first word and leaves sfx
 * lines to AddEffect. Helpers below them throw when a word makes no sense, and the constructor
 * alone catches that, logs it and goes on with the next line. Order matters: level and vary apply
 * to what comes after them, indented lines continue the list that was opened last, and an effect
 * can only refer to earlier ones.
 */
#include "engine/sound/SoundBook.h"

#include <charconv>
#include <cmath>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/sound/Synthesis.h"

namespace kelvrax::engine {
namespace {

// Gives at least one part, and empty ones too: "a,,b" has three, an empty text has one.
// Options::Number counts on this.
std::vector<std::string> Split(std::string_view text, char at) {
    std::vector<std::string> parts;
    for (std::size_t from = 0;;) {
        const std::size_t to = text.find(at, from);
        parts.emplace_back(text.substr(from, to - from));
        if (to == std::string_view::npos) return parts;
        from = to + 1;
    }
}

std::vector<std::string> Words(std::string_view text) {
    std::istringstream stream{std::string(text)};
    return {std::istream_iterator<std::string>(stream), {}};
}

// Looks at the first letter only. Key does the real check, so "Abc" is reported as a bad note and
// not as a bad number.
bool IsNote(std::string_view text) {
    return !text.empty() && text[0] >= 'A' && text[0] <= 'G';
}

float ReadNumber(std::string_view text) {
    float value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text has to be used up, so "1.5x" is refused. from_chars also reads "inf" and
    // "nan", which the last check keeps out.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) {
        throw std::invalid_argument(fmt::format("'{}' is no number", text));
    }
    return value;
}

// Key 69 is 440 Hz and 12 keys are an octave: "A3" is key 57 and gives 440 * 2^(-12/12) = 220.
float Hertz(std::string_view text) {
    const float hertz =
        IsNote(text) ? 440 * std::exp2(static_cast<float>(SoundBook::Key(text) - 69) / 12) : ReadNumber(text);
    if (hertz < 1 || hertz > 16000) throw std::invalid_argument(fmt::format("the pitch {} can't be heard", text));
    return hertz;
}

// Commas part the steps, plus signs the tones of a chord, and '>' the pitches one tone glides
// through. "C4+E4>G4,A4" has two steps: first C4 together with a glide from E4 to G4, then A4
// alone. An empty part, as after a trailing comma, throws in Hertz.
std::vector<SoundBook::Chord> Pitches(std::string_view text) {
    std::vector<SoundBook::Chord> steps;
    for (const std::string& step : Split(text, ',')) {
        SoundBook::Chord& chord = steps.emplace_back();
        for (const std::string& tone : Split(step, '+')) {
            SoundBook::Glide& glide = chord.emplace_back();
            for (const std::string& pitch : Split(tone, '>')) glide.push_back(Hertz(pitch));
        }
    }
    return steps;
}

SoundBook::Options ReadOptions(const std::vector<std::string>& words, std::size_t from) {
    SoundBook::Options options;
    for (std::size_t i = from; i < words.size(); ++i) options.Set(words[i]);
    return options;
}

}  // namespace

// Setting a name again replaces its numbers. Notes are kept as keys here, not in Hz as in Pitches:
// "low=C3" stores 48.
void SoundBook::Options::Set(std::string_view word) {
    const std::size_t equals = word.find('=');
    if (equals == std::string_view::npos) throw std::invalid_argument(fmt::format("'{}' is no option", word));
    std::vector<float>& numbers = values_[std::string(word.substr(0, equals))];
    numbers.clear();
    const std::string_view value = word.substr(equals + 1);
    // One '>' anywhere makes it the only separator, so ".5>.1" gives two numbers while ".5,.2>.1"
    // throws at ".5,.2".
    for (const std::string& part : Split(value, value.find('>') == std::string_view::npos ? ',' : '>')) {
        numbers.push_back(IsNote(part) ? static_cast<float>(Key(part)) : ReadNumber(part));
    }
}

std::vector<float> SoundBook::Options::Numbers(std::string_view name, float otherwise) const {
    const auto found = values_.find(name);
    return found == values_.end() ? std::vector{otherwise} : found->second;
}

float SoundBook::Options::Number(std::string_view name, float otherwise) const {
    const auto found = values_.find(name);
    // front() needs a number to be there; a Set that didn't throw has stored at least one.
    return found == values_.end() ? otherwise : found->second.front();
}

// A letter, any number of '#' or 'b', and one digit for the octave, which begins at C. "C#4" is 12
// * 4 + 12 + 0 + 1 = 61, "Bb3" is 36 + 12 + 11 - 1 = 58.
int SoundBook::Key(std::string_view note) {
    constexpr int semitones[] = {9, 11, 0, 2, 4, 5, 7};  // A to G
    // For a single letter the count wraps round and the middle is just empty, so the check below
    // can still refuse it.
    const std::string_view middle = note.substr(1, note.size() - 2);
    if (note.size() < 2 || !IsNote(note) || note.back() < '0' || note.back() > '9' ||
        middle.find_first_not_of("#b") != middle.npos) {
        throw std::invalid_argument(fmt::format("'{}' is no note", note));
    }
    int key = 12 * (note.back() - '0') + 12 + semitones[note[0] - 'A'];
    for (const char sign : middle) key += sign == '#' ? 1 : -1;
    return key;
}

SoundBook::SoundBook(std::string_view text, const std::string& fileName) {
    int number = 0;
    for (const std::string& line : Split(text, '\n')) {
        ++number;
        try {
            ReadLine(line);
        } catch (const std::exception& error) {
            // Indented lines after a bad line must not end up in the list that was open before it;
            // they are reported as well.
            open_ = nullptr;
            Log::Error("{}:{}: {}", fileName, number, error.what());
        }
    }
}

// A file that can't be read leaves an empty text, and so a book without sounds in which every
// search finds nothing.
SoundBook SoundBook::Read(const std::string& path) {
    std::ifstream file(path);
    if (!file) Log::Error("{} can't be read: the game is silent", path);
    return {std::string(std::istreambuf_iterator(file), {}), path};
}

void SoundBook::ReadLine(std::string_view line) {
    const std::vector<std::string> words = Words(line);
    // The test for words comes first because an empty line has no line[0].
    if (words.empty() || line[0] == '#') return;
    if (line[0] == ' ') {
        if (!open_) throw std::invalid_argument("notes without a voice");
        open_->insert(open_->end(), words.begin(), words.end());
        return;
    }
    if (words[0] == "sfx") return AddEffect(line);
    if (words.size() < 2) throw std::invalid_argument("the line is too short");
    if (words[0] == "level") {
        // The number is the third word. If it is missing, at() throws and the line is reported
        // like others. A level line without vary sets vary back to 0.
        level_ = ReadNumber(words.at(2));
        vary_ = ReadOptions(words, 3).Number("vary", 0);
    } else if (words[0] == "music") {
        // open_ points into the last piece, and adding another may move the pieces in memory.
        open_ = nullptr;
        Piece piece{words[1], ReadOptions(words, 2), {}, {}, level_};
        if (piece.options.Number("tempo", 0) < 10) throw std::invalid_argument("music needs a tempo");
        // The map holds the index the piece is about to get. Unlike a pointer, it stays right when
        // the vector grows.
        if (!pieceByName_.emplace(piece.name, pieces_.size()).second) throw std::invalid_argument("the name is taken");
        pieces_.push_back(std::move(piece));
    } else if (words[0] == "chords" && !pieces_.empty()) {
        open_ = &pieces_.back().chords;
        open_->insert(open_->end(), words.begin() + 1, words.end());
    } else if (words[0] == "voice" && !pieces_.empty()) {
        if (words[1] != "kit" && !Synthesis::HasWave(words[1]))
            throw std::invalid_argument("no such wave: " + words[1]);
        open_ = &pieces_.back().voices.emplace_back(Voice{words[1], ReadOptions(words, 2), {}}).tokens;
    } else {
        throw std::invalid_argument("what is " + words[0]);
    }
}

void SoundBook::AddEffect(std::string_view line) {
    // The spaces belong to the separator: options such as "len=.2" before it have an equals sign
    // too.
    const std::size_t equals = line.find(" = ");
    const std::vector<std::string> head = Words(line.substr(0, equals));
    if (equals == std::string_view::npos || head.size() < 2) throw std::invalid_argument("sfx NAME = layers");
    Effect effect{head[1], ReadOptions(head, 2), {}, level_, vary_};
    for (const std::string& part : Split(line.substr(equals + 3), ';')) {
        const std::vector<std::string> words = Words(part);
        if (words.empty()) throw std::invalid_argument("an empty layer");
        if (words[0][0] == '@') {
            // The effect itself isn't registered until its layers are read, so references only
            // lead backwards and can't form a circle.
            if (!effectByName_.contains(words[0].substr(1)))
                throw std::invalid_argument("no earlier sound " + words[0]);
            effect.layers.push_back({words[0], {}, ReadOptions(words, 1)});
        } else if (words.size() < 2) {
            throw std::invalid_argument("a layer without a pitch");
        } else if (words[0] == "echo") {
            effect.layers.push_back({words[0], {}, ReadOptions(words, 2)});
            // "echo .3" is stored as the option at=.3. It is set last and so wins over an at=
            // among the other options.
            effect.layers.back().options.Set("at=" + words[1]);
        } else if (Synthesis::HasWave(words[0])) {
            effect.layers.push_back({words[0], Pitches(words[1]), ReadOptions(words, 2)});
        } else {
            throw std::invalid_argument("no such wave: " + words[0]);
        }
    }
    // Only reached when each layer made sense, so no half-read effect can be found. Of two with
    // the same name the first one stays.
    if (!effectByName_.emplace(effect.name, effects_.size()).second) throw std::invalid_argument("the name is taken");
    effects_.push_back(std::move(effect));
}

// Nothing is added after the constructor, so the pointer isn't invalidated by later growth.
const SoundBook::Effect* SoundBook::FindEffect(std::string_view name) const {
    const auto found = effectByName_.find(name);
    return found == effectByName_.end() ? nullptr : &effects_[found->second];
}

const SoundBook::Piece* SoundBook::FindPiece(std::string_view name) const {
    const auto found = pieceByName_.find(name);
    return found == pieceByName_.end() ? nullptr : &pieces_[found->second];
}

}  // namespace kelvrax::engine
