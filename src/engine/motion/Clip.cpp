/*
 * Turns lines of text into curves and reads poses off them. ReadHead has to come first: ReadLine
 * checks times against the length it found, and the slopes at both ends depend on whether the clip
 * loops. Slopes are worked out once, when a line is read, so that At only has to evaluate a cubic
 * for each curve.
 */
#include "engine/motion/Clip.h"

#include <algorithm>
#include <charconv>
#include <sstream>
#include <stdexcept>

namespace kelvrax::engine {
namespace {

// IndexOf turns a place in these lists into an enum value, so their order must stay that of Part
// and Channel.
constexpr std::string_view PartNames[] = {"all", "body", "eyes", "held"};
constexpr std::string_view ChannelNames[] = {"x", "y", "r", "s", "sx", "sy", "a", "white"};
constexpr Clip::Pose AtRest{0, 0, 0, 1, 1, 1, 1, 0};
constexpr float WidestSquash = 1.6f;

std::vector<std::string> Words(std::string_view line) {
    std::istringstream stream{std::string(line)};
    std::vector<std::string> words;
    for (std::string word; stream >> word;) words.push_back(word);
    return words;
}

// The whole word has to be a finite number: "1.5x" and "inf" throw.
float Number(std::string_view text) {
    float value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) {
        throw std::invalid_argument(fmt::format("'{}' is no number", text));
    }
    return value;
}

template <std::size_t N>
int IndexOf(const std::string_view (&names)[N], std::string_view name) {
    const auto found = std::find(std::begin(names), std::end(names), name);
    if (found == std::end(names)) throw std::invalid_argument(fmt::format("unknown part or channel '{}'", name));
    return static_cast<int>(found - std::begin(names));
}

// "0.5:20!" becomes time 0.5, value 20 and hard.
Clip::Key ReadKey(std::string_view word) {
    const auto colon = word.find(':');
    if (colon == word.npos) throw std::invalid_argument(fmt::format("'{}' is no time:value", word));
    const bool hard = word.ends_with('!');
    if (hard) word.remove_suffix(1);
    return {.time = Number(word.substr(0, colon)), .value = Number(word.substr(colon + 1)), .hard = hard};
}

// The curve must have a key. Before the first key and after the last their values hold. In between
// runs a cubic that meets both keys with their slopes: from 0 to 10 in 2 seconds with flat ends,
// time 1 gives 0.25 * 30 - 0.125 * 20 = 5.
float ValueAt(const Clip::Curve& curve, float time) {
    if (time <= curve.front().time) return curve.front().value;
    const auto after =
        std::upper_bound(curve.begin(), curve.end(), time, [](float t, const Clip::Key& key) { return t < key.time; });
    if (after == curve.end()) return curve.back().value;
    const Clip::Key &from = *(after - 1), &to = *after;
    const float length = to.time - from.time, part = (time - from.time) / length, rise = to.value - from.value;
    return from.value + part * length * from.out + part * part * (3 * rise - length * (2 * from.out + to.in)) +
           part * part * part * (length * (from.out + to.in) - 2 * rise);
}

// The harmonic mean of the straight lines on both sides, and flat where the curve turns: it never swings past a key.
float SoftSlope(float before, float after) {
    // Slopes of 2 and 6 give 24 / 8 = 3. The test also keeps the divisor from being 0.
    return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

}  // namespace

const Clip::Poses Clip::Rest{AtRest, AtRest, AtRest, AtRest};

// Channels without a curve keep their value from Rest. Without a loop, times past the end give the
// last keys' values.
Clip::Poses Clip::At(float time) const {
    if (loop) time = std::fmod(time, seconds);
    Poses poses = Rest;
    for (int part = 0; part < PartCount; ++part) {
        for (int channel = 0; channel < ChannelCount; ++channel) {
            if (!curves[part][channel].empty()) poses[part][channel] = ValueAt(curves[part][channel], time);
        }
        // What is pressed flat gets wider, so that it looks soft and not small.
        if (part <= Body && curves[part][SizeX].empty()) {
            // A height of 0.64 gives a width of 1.25; 0.25 would give 2 and stops at 1.6. The
            // lower limit keeps the root and the division valid for heights of 0 or less. A line
            // for "sx" switches this off.
            poses[part][SizeX] = std::min(WidestSquash, 1 / std::sqrt(std::max(poses[part][SizeY], 0.01f)));
        }
    }
    return poses;
}

Clip Clip::ReadHead(std::string_view line) {
    const std::vector<std::string> words = Words(line);
    if (words.size() < 3) throw std::invalid_argument("a clip needs a name and its seconds");
    Clip clip;
    clip.name = words[1];
    clip.seconds = Number(words[2]);
    if (clip.seconds <= 0) throw std::invalid_argument("a clip lasts longer than 0 seconds");
    for (std::size_t i = 3; i < words.size(); ++i) {
        const std::string& word = words[i];
        if (word == "loop")
            clip.loop = true;
        else if (word == "mid")
            clip.middle = true;
        else if (word == "stay")
            clip.stays = true;
        else if (word.starts_with("flash=") && Color::Parse(word.substr(6)))
            clip.flash = *Color::Parse(word.substr(6));
        else if (word != "jump")
            throw std::invalid_argument(fmt::format("unknown word '{}'", word));
    }
    return clip;
}

void Clip::ReadLine(std::string_view line) {
    const std::vector<std::string> words = Words(line);
    if (words.size() < 2) throw std::invalid_argument("not understood");
    if (words[0][0] == '!') {
        const Event event{words[0].substr(1), Number(words[1])};
        if (event.time < 0 || event.time > seconds) throw std::invalid_argument("the event lies outside of the clip");
        // Behind events of the same time, so these stay in the order of the file.
        events.insert(std::upper_bound(events.begin(), events.end(), event,
                                       [](const Event& a, const Event& b) { return a.time < b.time; }),
                      event);
        return;
    }
    Curve& curve = curves[IndexOf(PartNames, words[0])][IndexOf(ChannelNames, words[1])];
    if (!curve.empty()) throw std::invalid_argument(fmt::format("{} {} twice", words[0], words[1]));
    // Filled apart from the clip, so that a line that throws halfway leaves no part of a curve
    // behind.
    Curve keys;
    for (std::size_t i = 2; i < words.size(); ++i) {
        const Key key = ReadKey(words[i]);
        // Two keys at the same time would make FindSlopes divide by 0.
        if (key.time < 0 || key.time > seconds || (!keys.empty() && key.time <= keys.back().time)) {
            throw std::invalid_argument("times must rise from 0 to the clip's length");
        }
        keys.push_back(key);
    }
    FindSlopes(keys);
    curve = std::move(keys);
}

// Soft slopes come first, because the second pass reads them at the far end of each line that has
// one hard key.
void Clip::FindSlopes(Curve& curve) const {
    const std::size_t lines = curve.empty() ? 0 : curve.size() - 1;
    const auto line = [&](std::size_t i) {
        return (curve[i + 1].value - curve[i].value) / (curve[i + 1].time - curve[i].time);
    };
    // With keys at both ends of a loop, the first and the last get the same slope, taken across
    // the seam, so the movement doesn't jerk there.
    const bool closed = loop && lines > 0 && curve.front().time == 0 && curve.back().time == seconds;
    for (std::size_t i = 0; i < curve.size(); ++i) {
        const bool first = i == 0, last = i == lines;
        if ((first || last) && !closed) continue;  // flat
        curve[i].in = curve[i].out = SoftSlope(line(first ? lines - 1 : i - 1), line(last ? 0 : i));
    }
    for (std::size_t i = 0; i < lines; ++i) {
        Key &from = curve[i], &to = curve[i + 1];
        // When both slopes add up to twice that of the straight line, the cubic term in ValueAt
        // vanishes and a parabola is left, like a ball's flight. A line of slope 5 that ends flat
        // starts with 10. Between two hard keys it is straight.
        if (from.hard) from.out = to.hard ? line(i) : 2 * line(i) - to.in;
        if (to.hard) to.in = 2 * line(i) - from.out;
    }
}

}  // namespace kelvrax::engine
