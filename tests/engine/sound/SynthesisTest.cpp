/*
 * Renders sounds to samples and measures them, without playing any. The first test takes the
 * game's real sound book, the others short books written in place, where pitch, length and error
 * lines are known beforehand. Reading a book reports bad lines to the log, while a sound that gets
 * too long fails when it is rendered.
 */
#include "engine/sound/Synthesis.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <numeric>

#include "engine/base/Log.h"

using namespace kelvrax::engine;

TEST_CASE("Every sound of the game can be made, is as loud as its family and ends without a click") {
    const SoundBook book = SoundBook::Read("content/sounds.txt");
    const auto check = [](const auto& sound, const std::vector<float>& samples, bool loops) {
        CAPTURE(sound.name);
        REQUIRE(!samples.empty());
        CHECK(Synthesis::Loudness(samples) ==
              doctest::Approx(sound.level * sound.options.Number("vol", 1)).epsilon(0.25));
        // The mean has to be near zero, so the wave isn't shifted to one side.
        CHECK(std::abs(std::accumulate(samples.begin(), samples.end(), 0.0f)) / static_cast<float>(samples.size()) <
              0.01f);
        if (loops) {  // the step over the seam is one like those beside it
            float usual = 0;
            // The largest step among the first 400 samples; a loop has to be at least that long.
            for (std::size_t i = 1; i < 400; ++i) usual = std::max(usual, std::abs(samples[i] - samples[i - 1]));
            CHECK(std::abs(samples.front() - samples.back()) < usual + 0.02f);
        } else {
            CHECK(std::abs(samples.front()) < 0.02f);
            CHECK(std::abs(samples.back()) < 0.02f);
        }
    };
    for (const auto& effect : book.Effects())
        check(effect, Synthesis::Render(book, effect), effect.options.Has("loop"));
    // Pieces loop unless told otherwise, effects only when told to.
    for (const auto& piece : book.Pieces()) check(piece, Synthesis::Render(book, piece), !piece.options.Has("once"));
}

TEST_CASE("Music plays the notes that are written") {
    const SoundBook book(
        "music a tempo=60 beat=1 bar=2 once=1\nchords Dm C/E\nvoice sine oct=4 vol=.5 hold=.9 len=1\n A - 0 1\n",
        "test");
    std::vector<float> samples = Synthesis::Render(book, *book.FindPiece("a"));
    // Two chords of two beats, at one beat a second, last four seconds.
    REQUIRE(samples.size() == 4 * Synthesis::Rate);
    // Counts the rises through zero in half a second and doubles them: 220 rises are 440 hertz. It
    // reads one sample past the half second, so that much must follow the start.
    const auto hertz = [&](double second) {  // by counting waves
        const auto from = samples.begin() + static_cast<int>(second * Synthesis::Rate);
        int waves = 0;
        for (auto i = from; i < from + Synthesis::Rate / 2; ++i) waves += i[0] < 0 && i[1] >= 0;
        return waves * 2;
    };
    CHECK(hertz(0.2) == doctest::Approx(440).epsilon(0.01));
    CHECK(hertz(1.2) == doctest::Approx(440).epsilon(0.01));
    CHECK(hertz(2.2) == doctest::Approx(165).epsilon(0.02));  // the bass E above C3
    CHECK(hertz(3.2) == doctest::Approx(131).epsilon(0.02));  // the chord's lowest tone from there
}

TEST_CASE("A bad line of the sound book is reported with its place and spoils nothing else") {
    std::vector<std::string> errors;
    const Log::Listening listening([&](LogLevel, std::string_view line) { errors.emplace_back(line); });
    const SoundBook book(
        "sfx a = sine 440\n"
        "sfx b = sien 440\n"
        "sfx c = @b\n"
        "sfx d = sine 440 len\n"
        "sfx e = sine 4x0\n"
        "sfx = \n"
        "sfx a = sine 220\n"
        "voice sine\n"
        "sfx f = @a up=3 ; echo .1\n",
        "sounds");
    REQUIRE(errors.size() == 7);
    for (int i = 0; i < 7; ++i)
        CHECK(errors[static_cast<std::size_t>(i)].starts_with(fmt::format("sounds:{}: ", i + 2)));
    CHECK(book.Effects().size() == 2);
    // Too long by repeating, by adding up another sound, and by a late start alone.
    const SoundBook endless("sfx a = sine 440 len=1 n=1000\nsfx b = @a ; @a ; @a\nsfx c = sine 9 at=1e9\n", "endless");
    for (const auto& effect : endless.Effects()) CHECK_THROWS_AS(Synthesis::Render(endless, effect), std::length_error);
}
