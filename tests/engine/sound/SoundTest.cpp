/*
 * Drives Sound by calling Update with fixed steps, so lengths are counted in played time and not
 * by a clock. The state of Sound is shared by the whole program, so each test closes it before and
 * after. Sounds are followed by the serial that Play returns.
 */
#include "engine/sound/Sound.h"

#include <doctest/doctest.h>
#include <unistd.h>

using namespace kelvrax::engine;

namespace {

// Closing also starts the serials at 1 again, which the tests count on. The destructor runs even
// when a REQUIRE ends the test early.
struct FreshSound {
    FreshSound() { Sound::Close(); }
    ~FreshSound() { Sound::Close(); }
};

// Plays until the sound ends; its length in seconds.
float Length(int serial) {
    // 75 steps give 0.75 seconds; the real pause doesn't count. After 6000 played seconds it gives
    // up with -1.
    for (int i = 0; i < 600000; ++i) {
        if (!Sound::IsPlaying(serial)) return static_cast<float>(i) * 0.01f;
        Sound::Update(0.01f);
        usleep(100);
    }
    return -1;
}

}  // namespace

TEST_CASE("A full group gives way to what is more important") {
    const FreshSound fresh;
    struct Case {
        bool keepSamePriority;
        int priority;
        int replaced;  // 0: the new sound isn't played
    };
    // Serials 1 to 3 fill the group with priorities 5, 5 and 9. A newcomer of 5 replaces the older
    // 5, unless the group keeps equal ones; 6 replaces it even then, and 4 finds nothing lower.
    for (const Case& c : {Case{false, 5, 1}, Case{true, 5, 0}, Case{true, 6, 1}, Case{false, 4, 0}}) {
        CAPTURE(c.priority);
        Sound::Close();
        REQUIRE(Sound::AddGroup("UI", 3, c.keepSamePriority, false, 1));
        CHECK_FALSE(Sound::AddGroup("UI", 1, false, false, 1));
        const PlayParams loop{.loop = true, .priority = 5};
        REQUIRE(Sound::Play("sound/tf_click", "UI", loop) == 1);
        REQUIRE(Sound::Play("sound/tf_click", "UI", loop) == 2);
        REQUIRE(Sound::Play("sound/tf_click", "UI", {.loop = true, .priority = 9}) == 3);
        const std::optional<int> serial = Sound::Play("sound/tf_click", "UI", {.priority = c.priority});
        CHECK(serial.has_value() == (c.replaced != 0));
        for (int old = 1; old <= 3; ++old) CHECK(Sound::IsPlaying(old) == (old != c.replaced));
    }
}

TEST_CASE("Sounds end on time without a device") {
    const FreshSound fresh;
    Sound::AddGroup("Game", 4, false, false, 1);
    Length(*Sound::Play("sound/boom", "Game"));  // it is made now
    CHECK(Length(*Sound::Play("sound/boom", "Game")) == doctest::Approx(0.75).epsilon(0.05));
    // Double pitch halves the 0.75 seconds, and a start at 0.5 leaves 0.25.
    CHECK(Length(*Sound::Play("sound/boom", "Game", {.pitch = 2})) == doctest::Approx(0.375).epsilon(0.05));
    CHECK(Length(*Sound::Play("sound/boom", "Game", {.start = 0.5f})) == doctest::Approx(0.25).epsilon(0.1));

    const int loop = *Sound::Play("sound/boom", "Game", {.loop = true});
    // 10 seconds, far beyond the sound's own length.
    for (int i = 0; i < 20; ++i) Sound::Update(0.5f);
    CHECK(Sound::IsPlaying(loop));
    Sound::Stop(loop, 0.5f);
    CHECK(Length(loop) == doctest::Approx(0.5).epsilon(0.05));

    CHECK_FALSE(Sound::Play("sound/boom", "nowhere"));
    CHECK_FALSE(Sound::Play("sound/nothing", "Game"));
    Sound::Stop(12345);
}
