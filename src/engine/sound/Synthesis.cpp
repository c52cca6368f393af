/*
 * Builds sounds as sums of short tones and noises on a Canvas, then scales the sum to the wanted
 * loudness. An effect goes layer by layer through AddLayer, which may descend into other effects.
 * A piece first unfolds its chords into Harmony, turns each voice into Notes against them, and
 * lets a Band sing these onto one canvas. Both end in Canvas::Add and then Level. Noise starts
 * from a fixed seed and is drawn in the order of rendering, so changing that order changes the
 * samples.
 */
#include "engine/sound/Synthesis.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <numbers>
#include <stdexcept>
#include <tuple>

namespace kelvrax::engine {
namespace {

using Samples = std::vector<float>;

constexpr int Rate = Synthesis::Rate;
// At 32000 samples a second a block lasts one millisecond.
constexpr int Block = 32;                         // pitch, filter and loudness bend once a block
// This is 19.2 million samples; Canvas::Budget counts towards it.
constexpr std::size_t MostSamples = 600u * Rate;  // of all tones of one sound

// sin(p + I sin(R p)): I starts at `index` and falls with the loudness to the power `fade`.
struct Tone {
    std::string_view name;
    double ratio, index;
    // With 0 the index stays the same for the whole tone; with 2 it is down to a quarter at half
    // the loudness.
    int fade;
};
constexpr Tone tones[] = {{"sine", 1, 0, 0},      {"soft", 1, 0.5, 1},    {"tri", 2, 0.55, 0},
                          {"bell", 3, 0.9, 2},    {"pluck", 1, 1.9, 2},   {"horn", 1, 1.5, 1},
                          {"growl", 0.5, 2.2, 1}, {"gong", 1.41, 1.8, 1}, {"zap", 5.3, 2.4, 1}};

// White noise through a filter at the pitch.
struct Noise {
    std::string_view name;
    // The smaller, the narrower the band around the pitch, and the more the noise sounds like a
    // note.
    double damping;
    bool band;
};
constexpr Noise noises[] = {{"noise", 1, false}, {"air", 0.35, true}, {"wind", 0.08, true}};

// The result points into the table, or is null for an unknown name. Sing and Blow keep references
// to what it finds, which works because the tables live as long as the program.
template <class Wave, std::size_t N>
const Wave* Find(const Wave (&waves)[N], std::string_view name) {
    const auto found =
        std::find_if(std::begin(waves), std::end(waves), [&](const Wave& wave) { return wave.name == name; });
    return found == std::end(waves) ? nullptr : found;
}

struct Shape {
    double length = 0.2, volume = 0.3, attack = 0.002, hold = 0;
    double vibrato = 0, bend = 0;  // Hz, semitones

    double Bend(double hertz, double time) const {
        // With bend 12 and vibrato 5 the pitch swings an octave up and an octave down, five times
        // a second.
        if (bend != 0) hertz *= std::exp2(bend / 12 * std::sin(2 * std::numbers::pi * vibrato * time));
        // Written as a negation so that a pitch that is not a number throws too.
        if (!(hertz < 100'000)) throw std::range_error("the pitch is out of all measure");
        return hertz;
    }
};

// Rises in a straight line to 1, stays there for the share `hold` of the remaining time, then
// falls with the third power to 0. The limits in the constructor keep both divisors in At above
// zero. With length 1, attack 0.1 and hold 0.5, the fall begins at 0.55, and at 0.775 x is 0.5 and
// the result 0.125.
class Envelope {
public:
    explicit Envelope(const Shape& shape)
        : length_(std::max(shape.length, 0.01)),
          attack_(std::min(shape.attack, length_ * 0.9)),
          hold_(std::min(shape.hold, 0.95)) {}
    double Length() const { return length_; }
    double At(double time) const {
        if (time < attack_) return time / attack_;
        const double x = ((time - attack_) / (length_ - attack_) - hold_) / (1 - hold_);
        return x < 0 ? 1 : std::pow(std::max(0.0, 1 - x), 3);
    }

private:
    double length_, attack_, hold_;
};

// Glides by equal ratios, as the ear hears pitch, and gives each stretch between two points the
// same time. For 200, 400, 100 a part of 0.25 gives 200 * 2^0.5, about 283, and 0.75 gives 200.
// The glide needs at least one pitch.
double PitchAt(const SoundBook::Glide& glide, double part) {
    const std::size_t steps = glide.size() - 1;
    if (steps == 0) return glide[0];
    const double place = part * static_cast<double>(steps);
    // The limit keeps i + 1 inside the glide even when part is 1.
    const std::size_t i = std::min(static_cast<std::size_t>(place), steps - 1);
    return glide[i] * std::pow(glide[i + 1] / glide[i], place - static_cast<double>(i));
}

// Only the first and the last value count. From 0.1 to 0.5 in five steps gives 0.1, 0.2, 0.3, 0.4,
// 0.5; a single step gets the first value, and the max spares it a division by zero.
double ChangeAlong(const std::vector<float>& ends, std::size_t step, std::size_t steps) {
    return ends.front() + (ends.back() - ends.front()) * static_cast<double>(step) /
                              static_cast<double>(std::max<std::size_t>(1, steps - 1));
}

class White {  // noise, a little dull
public:
    double Next() {
        // The unsigned product wraps at 2^32, which is part of the generator. The seed is the same
        // for each new canvas, so a sound is the same in each run.
        seed_ = seed_ * 1664525u + 1013904223u;
        const double now = seed_ / 2147483648.0 - 1;
        const double dull = 0.25 * before_[0] + 0.5 * before_[1] + 0.25 * now;
        before_[0] = before_[1];
        before_[1] = now;
        return dull;
    }

private:
    std::uint32_t seed_ = 1;
    double before_[2] = {0, 0};
};

// Adds a block of samples, over which the loudness goes from one value to the next.
using Source = std::function<void(Samples& samples, double hertz, double volume, double next)>;

// The returned function keeps phase and index between calls, so that blocks join without a click.
// A tone starts silent, so an index that follows the loudness starts at 0 as well.
Source Sing(const Tone& tone, double loudest) {
    return [&tone, loudest, phase = 0.0, index = tone.fade == 0 ? tone.index : 0](Samples& samples, double hertz,
                                                                                  double volume, double next) mutable {
        const double step = 2 * std::numbers::pi * hertz / Rate, volumeStep = (next - volume) / Block;
        // For "bell", index 0.9 and fade 2, half the loudness gives 0.9 * 0.25 = 0.225. A silent
        // tone would divide by zero here, so its index is 0.
        const double nextIndex = loudest != 0 ? tone.index * std::pow(next / loudest, tone.fade) : 0;
        const double indexStep = (nextIndex - index) / Block;
        for (int i = 0; i < Block; ++i) {
            phase += step;
            volume += volumeStep;
            index += indexStep;
            const double bent = tone.index != 0 ? phase + index * std::sin(tone.ratio * phase) : phase;
            samples.push_back(static_cast<float>(volume * std::sin(bent)));
        }
        // Takes the exact value, so that the rounding of 32 small steps doesn't add up over the
        // blocks.
        index = nextIndex;
    };
}

// The filter's two states live on between the blocks. `white` belongs to the canvas and goes on
// from one sound to the next, so two noises on a canvas don't repeat each other.
Source Blow(const Noise& noise, White& white) {
    return [&noise, &white, low = 0.0, band = 0.0](Samples& samples, double hertz, double volume, double next) mutable {
        // The filter becomes unstable when it is opened too far; at 5000 Hz `open` is about 0.94.
        const double cut = std::min(hertz, 5000.0), open = 2 * std::sin(std::numbers::pi * cut / Rate);
        // A filter lets more noise through the higher its pitch and the smaller its damping. The
        // gain evens this out, so that `volume` means about the same everywhere.
        const double gain = std::sqrt(noise.damping * 10000 / cut), volumeStep = (next - volume) / Block;
        for (int i = 0; i < Block; ++i) {
            low += open * band;
            band += open * (white.Next() - low - noise.damping * band);
            volume += volumeStep;
            samples.push_back(static_cast<float>(volume * gain * (noise.band ? band : low)));
        }
    };
}

// What is being rendered: it grows, or has the length of a loop, into whose beginning the tails wrap round.
class Canvas {
public:
    explicit Canvas(double loop = 0) : loop_(Place(loop)), samples_(loop_) {}

    // Mixes a sound in. In a loop of 32000 samples, 1000 samples added at 0.99 s begin at 31680:
    // 320 fill the end and 680 go on at the beginning.
    void Add(double seconds, const Samples& added, float volume = 1) {
        std::size_t at = Place(seconds);
        Budget(added.size());
        if (!loop_ && at + added.size() > samples_.size()) {
            // Growth costs as well, so a short sound placed far away pays for the silence before
            // it.
            Budget(at + added.size() - samples_.size());
            samples_.resize(at + added.size());
        }
        for (const float sample : added) {
            if (loop_) at %= loop_;
            samples_[at++] += sample * volume;
        }
    }

    Samples Render(std::string_view wave, const SoundBook::Glide& pitch, const Shape& shape) {
        const Envelope envelope(shape);
        // Called only for its check: it throws before the length is turned into a number of
        // blocks.
        Place(envelope.Length());
        // Whole blocks only: 0.2 s make 200 blocks, or 6400 samples.
        const auto blocks = static_cast<std::size_t>(envelope.Length() * Rate / Block + 0.5);
        Budget(blocks * Block);
        Samples samples;
        samples.reserve(blocks * Block);
        const Tone* tone = Find(tones, wave);
        // What is no tone is taken for a noise, so the wave has to be one that HasWave knows.
        const Source source = tone ? Sing(*tone, shape.volume) : Blow(*Find(noises, wave), white_);
        double volume = 0;
        for (std::size_t block = 0; block < blocks; ++block) {
            const double time = static_cast<double>(block) * Block / Rate;
            // The last block ends at 0, whatever the envelope says, so the sound doesn't break off
            // with a click.
            const double next =
                block + 1 < blocks ? envelope.At(static_cast<double>(block + 1) * Block / Rate) * shape.volume : 0;
            // The pitch is that of the block's beginning and holds for the whole block; only the
            // loudness moves within it.
            source(samples, shape.Bend(PitchAt(pitch, time / envelope.Length()), time), volume, next);
            volume = next;
        }
        return samples;
    }

    void Echo(double late, float part) {
        // A copy, because Add changes samples_ and may move it; otherwise each repeat would repeat
        // the earlier ones too.
        const Samples dry = samples_;
        float volume = 1;
        // With part 0.5 the three repeats have 0.5, 0.25 and 0.125 of the volume.
        for (int i = 1; i <= 3; ++i) Add(i * late, dry, volume *= part);
    }

    Samples& Result() { return samples_; }

private:
    static std::size_t Place(double seconds) {
        // The negation also catches what is not a number, and the range keeps the cast below
        // valid.
        if (!(seconds >= 0 && seconds < 600)) throw std::length_error("too long");
        return static_cast<std::size_t>(seconds * Rate + 0.5);
    }
    void Budget(std::size_t samples) {
        // The sum is never reset: it bounds rendering, mixing and growth of one canvas together,
        // and so both time and memory.
        if ((spent_ += samples) > MostSamples) throw std::length_error("too long");
    }

    // loop_ has to stay before samples_, whose first length the constructor takes from it.
    std::size_t loop_, spent_ = 0;
    Samples samples_;
    White white_;
};

// A sound that is part of another one may be shifted, stretched and quieter.
struct Placing {
    // `up` is in semitones and `at` in seconds; the other two are factors. They pile up on the way
    // down through nested effects.
    double up = 0, length = 1, volume = 1, at = 0;
};

// A wave "@name" stands for the layers of another effect, which must be in the book. Only its
// layers are used, not its level or its options. `placing` is a copy, so each part starts from the
// same point however far the one before it moved on.
void AddLayer(Canvas& canvas, const SoundBook& book, const SoundBook::Layer& layer, Placing placing = {}) {
    const SoundBook::Options& options = layer.options;
    // The layer's own start is stretched by what surrounds it, not by its own `len`: inside a part
    // of length 2, at 0.1 means 0.2 s.
    placing.at += options.Number("at", 0) * placing.length;
    if (layer.wave[0] == '@') {
        placing.up += options.Number("up", 0);
        placing.length *= options.Number("len", 1);
        placing.volume *= options.Number("vol", 1);
        for (const SoundBook::Layer& part : book.FindEffect(std::string_view(layer.wave).substr(1))->layers) {
            // An echo repeats everything on the canvas so far, including sounds outside this part,
            // so it is left out here.
            if (part.wave != "echo") AddLayer(canvas, book, part, placing);
        }
        return;
    }
    // Volume and gap may have two values, from which ChangeAlong goes from the first tone to the
    // last. The second value of `vib` is the bend.
    const std::vector<float> volumes = options.Numbers("vol", 0.3f), gaps = options.Numbers("gap", 0.1f),
                             vibrato = options.Numbers("vib", 0);
    // Three steps with n 2 make six tones, and volume and gap change over all six. A broken n is
    // cut down: 2.7 counts as 2.
    const std::size_t steps =
        layer.steps.size() * static_cast<std::size_t>(std::clamp(options.Number("n", 1), 1.0f, 1000.0f));
    for (std::size_t step = 0; step < steps; ++step) {
        // Times are stretched by the placing. `hold` is a share of the length and stretches by
        // itself, and the vibrato keeps its speed.
        const Shape shape{options.Number("len", 0.2f) * placing.length,
                          ChangeAlong(volumes, step, steps) * placing.volume,
                          options.Number("att", 0.002f) * placing.length,
                          options.Number("hold", 0),
                          vibrato.front(),
                          vibrato.size() > 1 ? vibrato[1] : 0};
        // All glides of a step start together, as a chord. Each is a copy, because the book stays
        // as it is while the pitch is shifted.
        for (SoundBook::Glide glide : layer.steps[step % layer.steps.size()]) {
            for (float& hertz : glide) hertz *= static_cast<float>(std::exp2(placing.up / 12));
            canvas.Add(placing.at, canvas.Render(layer.wave, glide, shape));
        }
        // The gap runs from start to start, so tones longer than the gap overlap.
        placing.at += ChangeAlong(gaps, step, steps) * placing.length;
    }
}

// The order of layers matters: an echo repeats only those listed before it.
void AddEffect(Canvas& canvas, const SoundBook& book, const SoundBook::Effect& effect) {
    for (const SoundBook::Layer& layer : effect.layers) {
        if (layer.wave == "echo")
            canvas.Echo(layer.options.Number("at", 0.1f), layer.options.Number("vol", 0.3f));
        else
            AddLayer(canvas, book, layer);
    }
}

Samples Level(Samples samples, float level, float volume) {
    // The tiny lower bound keeps silence from dividing by zero. `volume` comes after the
    // levelling, so it really makes the sound louder or quieter.
    const float scale = level / std::max(Synthesis::Loudness(samples), 1e-9f) * volume;
    // Level 0.1 allows peaks up to 0.6; from 0.15 on the limit is 0.9.
    const float top = std::min(0.9f, 6 * level);
    float peak = 0;
    for (const float sample : samples) peak = std::max(peak, std::abs(sample));
    const bool press = peak * scale > top;  // what would stick out
    for (float& sample : samples) {
        sample *= scale;
        // Bends the curve so that no sample reaches `top`: with top 0.6, a sample of 0.6 becomes
        // 0.42 and one of 6 becomes 0.597. Sounds without such peaks skip this and keep their
        // shape.
        if (press) sample /= std::sqrt(1 + sample / top * (sample / top));
    }
    return samples;
}

// "[ a b ]3" is "a b a b a b"; bars only help the eye.
std::vector<std::string> Unfold(const std::vector<std::string>& tokens, std::size_t& at, bool inside = false) {
    std::vector<std::string> unfolded;
    while (at < tokens.size()) {
        const std::string& token = tokens[at++];
        if (token == "[") {
            const std::vector<std::string> part = Unfold(tokens, at, true);
            // The inner call has moved `at` past the closing bracket, so the count stands in the
            // token before. A bare "]" reads as 0 and is raised to 1.
            const int times = at <= tokens.size() ? std::clamp(std::atoi(tokens[at - 1].c_str() + 1), 1, 1000) : 1;
            for (int i = 0; i < times; ++i) unfolded.insert(unfolded.end(), part.begin(), part.end());
        } else if (inside && token[0] == ']') {
            return unfolded;
        } else if (token != "|") {
            unfolded.push_back(token);
        }
        // Nested brackets multiply: a thousand times a thousand would already be a million tokens.
        if (unfolded.size() > 100000) throw std::length_error("too long");
    }
    return unfolded;
}

std::vector<std::string> Unfold(const std::vector<std::string>& tokens) {
    std::size_t at = 0;
    return Unfold(tokens, at);
}

// Keeps a chord without octaves, as numbers from 0 to 11. "Am/G" has the tones 9, 0 and 4, sorted
// to 0, 4, 9, and the bass 7; without a slash the bass is the root.
struct Harmony {
    int bass = 0;            // semitones above C
    std::vector<int> tones;  // the same, sorted

    explicit Harmony(std::string_view name) {
        // Never destroyed: a piece may still be in the making while the program ends.
        static const auto& kinds = *new std::map<std::string, std::vector<int>, std::less<>>{
            {"", {0, 4, 7}},    {"m", {0, 3, 7}},   {"7", {0, 4, 7, 10}}, {"M7", {0, 4, 7, 11}}, {"m7", {0, 3, 7, 10}},
            {"sus", {0, 5, 7}}, {"dim", {0, 3, 6}}, {"6", {0, 4, 7, 9}},  {"add", {0, 2, 4, 7}}};
        const std::size_t slash = name.find('/');
        const std::string_view chord = name.substr(0, slash);
        // A sign after the letter belongs to the root: "Bb7" is the root "Bb" and the kind "7".
        const std::size_t rootEnd = chord.size() > 1 && (chord[1] == '#' || chord[1] == 'b') ? 2 : 1;
        // The 4 is there only because Key reads a note with its octave; the remainder takes it
        // away again.
        const int root = SoundBook::Key(std::string(chord.substr(0, rootEnd)) + "4") % 12;
        bass = slash == name.npos ? root : SoundBook::Key(std::string(name.substr(slash + 1)) + "4") % 12;
        const auto kind = kinds.find(chord.substr(rootEnd));
        if (kind == kinds.end()) throw std::invalid_argument(fmt::format("what is the chord {}", name));
        for (const int tone : kind->second) tones.push_back((root + tone) % 12);
        std::sort(tones.begin(), tones.end());
    }

    // 0 the bass, 1 2 3 the tones from `floor` upwards, * all
    std::vector<int> Keys(std::string_view token, int floor) const {
        // Gives the lowest key from `floor` upwards with this tone. The second remainder is needed
        // because the first can be negative: for tone 4 and floor 50 it is -10, which becomes 2
        // and so 52.
        const auto above = [floor](int tone) { return floor + ((tone - floor) % 12 + 12) % 12; };
        std::vector<int> near;
        for (const int tone : tones) near.push_back(above(tone));
        // Sorted again, since the floor changes the order: C major above 50 is 52, 55, 60.
        std::sort(near.begin(), near.end());
        if (token == "*") return near;
        std::vector<int> keys;
        const int count = static_cast<int>(near.size());
        for (const char digit : token) {
            if (digit < '0' || digit > '9') throw std::invalid_argument(fmt::format("what is the note {}", token));
            // Digits beyond the chord go on an octave higher: with three tones 4 is the first one
            // plus 12. For 0 this is -1, which the bass branch leaves unused.
            const int tone = digit - '1';
            keys.push_back(digit == '0' ? above(bass)
                                        : near[static_cast<std::size_t>(tone % count)] + 12 * (tone / count));
        }
        return keys;
    }
};

// "C+EG": notes in the voice's octave, + and - an octave up and down.
std::vector<int> Keys(std::string_view token, int octave) {
    // A sign changes the note right before it, so one at the beginning is an error. Signs add up:
    // "C++" is two octaves higher.
    std::vector<int> keys;
    for (const char sign : token) {
        if (sign >= 'A' && sign <= 'G')
            keys.push_back(SoundBook::Key(std::string{sign, '0'}) + 12 * octave);
        else if (keys.empty())
            throw std::invalid_argument(fmt::format("what is the note {}", token));
        else if (sign == '#' || sign == 'b')
            keys.back() += sign == '#' ? 1 : -1;
        else if (sign == '+' || sign == '-')
            keys.back() += sign == '+' ? 12 : -12;
        else
            throw std::invalid_argument(fmt::format("what is the note {}", token));
    }
    return keys;
}

int Whole(const SoundBook::Options& options, std::string_view name, float otherwise) {
    // Limited before the cast, because a float too large for an int has no defined result.
    return static_cast<int>(std::clamp(options.Number(name, otherwise), -1000.0f, 1000.0f));
}

struct Note {
    int step, length;  // in steps
    std::vector<int> keys;
    // Only for the voice "kit", whose notes have no keys; other notes leave it empty.
    std::string drum;
};

// Reads one token for each step: "-" makes the last note longer, "." is a rest, others start a
// note. "1 - . 3" gives a note at step 0 of length 2 and one at step 3 of length 1. The chords
// decide how long the voice goes on.
std::vector<Note> NotesOf(const SoundBook::Voice& voice, const std::vector<Harmony>& harmonies, int stepsOfChord) {
    std::vector<Note> notes;
    const std::vector<std::string> tokens = Unfold(voice.tokens);
    if (tokens.empty()) return notes;
    const int floor = Whole(voice.options, "low", 48), octave = Whole(voice.options, "oct", 4);
    bool sounding = false;
    for (int step = 0; step < stepsOfChord * static_cast<int>(harmonies.size()); ++step) {
        const std::string& token =
            tokens[static_cast<std::size_t>(step) % tokens.size()];  // a short voice starts again
        if (token == "-") {
            // After a rest or at the very beginning there is no note to lengthen, and `notes` may
            // be empty.
            if (sounding) ++notes.back().length;
            continue;
        }
        sounding = token != ".";
        if (!sounding) continue;
        if (voice.wave == "kit")
            notes.push_back({step, 1, {}, token});
        else if (token[0] == '*' || (token[0] >= '0' && token[0] <= '9')) {
            // With 8 steps to a chord, step 17 belongs to the chord with index 2.
            notes.push_back({step, 1, harmonies[static_cast<std::size_t>(step / stepsOfChord)].Keys(token, floor), {}});
        } else {
            notes.push_back({step, 1, Keys(token, octave), {}});
        }
    }
    return notes;
}

class Band {
public:
    Band(const SoundBook& book, const SoundBook::Piece& piece, double step, double length)
        : book_(book), swing_(piece.options.Number("swing", 0)), step_(step), canvas_(length) {}

    void Play(const SoundBook::Voice& voice, const std::vector<Note>& notes) {
        // Kept for one voice only, because another one has different options and would sound
        // different at the same key.
        std::map<std::pair<int, int>, Samples> known;  // by key and length
        // Used for drums alone: sung tones already get their volume from the shape in Sing.
        const float volume = voice.options.Number("vol", voice.wave == "kit" ? 1 : 0.3f);
        for (const Note& note : notes) {
            // With swing 0.3 and steps of 0.25 s, step 3 comes at 3.3 * 0.25 = 0.825 s.
            const double at = (note.step + note.step % 2 * swing_) * step_;  // every other step comes late
            if (!note.drum.empty()) canvas_.Add(at, Drum(note.drum), volume);
            for (const int key : note.keys) {
                const auto [tone, isNew] = known.try_emplace({key, note.length});
                if (isNew) tone->second = Sing(voice, key, note.length);
                canvas_.Add(at, tone->second);
            }
        }
    }

    Canvas& Result() { return canvas_; }

private:
    Samples Sing(const SoundBook::Voice& voice, int key, int length) {
        const SoundBook::Options& options = voice.options;
        const std::vector<float> vibrato = options.Numbers("vib", 0);
        // `len` changes only the last step of a note: with len 0.5, a note of three steps sounds
        // for 2.5.
        const Shape shape{(options.Number("len", 1) + static_cast<float>(length) - 1) * step_,
                          options.Number("vol", 0.3f),
                          options.Number("att", 0.002f),
                          options.Number("hold", 0),
                          vibrato.front(),
                          vibrato.size() > 1 ? vibrato[1] : 0};
        // Key 69 is 440 Hz, and 12 keys less are half of that. A glide of one pitch stays where it
        // is.
        return canvas_.Render(voice.wave, {static_cast<float>(440 * std::exp2((key - 69) / 12.0))}, shape);
    }
    // Renders a drum at its first use and keeps it for the whole piece. The reference stays valid
    // while more drums come in, since a map doesn't move its entries.
    const Samples& Drum(const std::string& name) {
        const auto [drum, isNew] = drums_.try_emplace(name);
        if (isNew) {
            const SoundBook::Effect* effect = book_.FindEffect("kit." + name);
            if (!effect) throw std::invalid_argument("no sound kit." + name);
            // A canvas of its own, without a loop, keeps the whole tail; Band's canvas wraps it
            // when it is added.
            Canvas canvas;
            AddEffect(canvas, book_, *effect);
            drum->second = std::move(canvas.Result());
        }
        return drum->second;
    }

    const SoundBook& book_;
    double swing_, step_;
    Canvas canvas_;
    std::map<std::string, Samples> drums_;
};

}  // namespace

bool Synthesis::HasWave(std::string_view name) {
    return Find(tones, name) || Find(noises, name);
}

float Synthesis::Loudness(const std::vector<float>& samples) {
    // 1600 samples, a twentieth of a second; four of them make the window below.
    constexpr std::size_t part = Rate / 20;
    const float open = 1 - std::exp(-2 * std::numbers::pi_v<float> * 300 / Rate);
    std::vector<double> sums((samples.size() + part - 1) / part);
    float low = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        // `low` follows the part below about 300 Hz, and the difference to it is what counts.
        low += open * (samples[i] - low);
        sums[i / part] += (samples[i] - low) * (samples[i] - low);
    }
    double loudest = 0;
    for (std::size_t i = 0; i < sums.size(); ++i) {
        double sum = 0;
        for (std::size_t j = i; j < std::min(i + 4, sums.size()); ++j) sum += sums[j];
        loudest = std::max(loudest, sum);
    }
    // Divides by the full window even when the sound is shorter, so a burst of one part counts
    // half as loud as the same strength held for four. No samples give 0.
    return static_cast<float>(std::sqrt(loudest / (4 * part)));
}

std::vector<float> Synthesis::Render(const SoundBook& book, const SoundBook::Effect& effect) {
    Canvas canvas(effect.options.Number("loop", 0));
    AddEffect(canvas, book, effect);
    return Level(std::move(canvas.Result()), effect.level, effect.options.Number("vol", 1));
}

std::vector<float> Synthesis::Render(const SoundBook& book, const SoundBook::Piece& piece) {
    const SoundBook::Options& options = piece.options;
    std::vector<Harmony> harmonies;
    for (const std::string& chord : Unfold(piece.chords)) harmonies.emplace_back(chord);
    const int stepsOfChord = std::clamp(Whole(options, "bar", 8), 1, 64);
    // Tempo 120 with 2 steps to a beat gives 0.25 s a step, so a chord of 8 steps lasts 2 s.
    const double step = 60 / options.Number("tempo", 120) / std::max(options.Number("beat", 2), 0.1f);
    // Length 0 makes a canvas that grows, so the last notes can ring out; otherwise the piece is
    // exactly as long as its chords and the tails go into its beginning.
    Band band(book, piece, step, options.Has("once") ? 0 : step * stepsOfChord * static_cast<double>(harmonies.size()));
    for (const SoundBook::Voice& voice : piece.voices) band.Play(voice, NotesOf(voice, harmonies, stepsOfChord));
    // Comes after all voices because it repeats what is on the canvas by then. Its delay is given
    // in steps.
    if (options.Has("echo")) band.Result().Echo(options.Number("echo", 0) * step, options.Number("wet", 0.25f));
    return Level(std::move(band.Result().Result()), piece.level, options.Number("vol", 1));
}

}  // namespace kelvrax::engine
