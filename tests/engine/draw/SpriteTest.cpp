#include "engine/draw/Sprite.h"

#include <doctest/doctest.h>
#include <malloc.h>

#include <atomic>
#include <fstream>
#include <thread>

#include "TemporaryFolder.h"
#include "engine/base/Log.h"
#include "engine/draw/SpriteArtist.h"
#include "engine/draw/Texture.h"

using namespace kelvrax::engine;

namespace {

std::vector<std::string> ErrorsOf(const std::function<void()>& work) {
    std::vector<std::string> errors;
    const Log::Listening listening([&](LogLevel level, std::string_view line) {
        if (level >= LogLevel::Error) errors.emplace_back(line);
    });
    work();
    return errors;
}

// Content of its own for a test; the game's comes back afterwards.
struct OtherContent {
    TemporaryFolder folder;
    OtherContent(const std::string& list, const std::string& drawing) {
        for (const char* name : {"sprites", "art"}) std::filesystem::create_directories(folder.Path() / name);
        std::ofstream(folder.Path() / "sprites/some.txt") << list;
        std::ofstream(folder.Path() / "art/some.svg") << drawing;
    }
    ~OtherContent() { Sprites::ReadFrom("content"); }
};

std::uint32_t PixelOf(const Sprite& sprite, float x, float y) {
    const auto column = static_cast<std::size_t>(sprite.texels.x + sprite.texels.w * x),
               row = static_cast<std::size_t>(sprite.texels.y + sprite.texels.h * y);
    return sprite.page->Pixels()[row * static_cast<std::size_t>(sprite.page->Width()) + column];
}

constexpr const char* Drawing = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10">
<defs><linearGradient id="shine"/></defs>
<g id="left"><rect class="m" width="5" height="10" fill="#ffffff"/></g>
<g id="right"><rect class="ak" x="5" width="5" height="10"/></g></svg>)";

}  // namespace

TEST_CASE("lines that make no sense are reported with their place and the rest is there") {
    std::vector<std::string> errors = ErrorsOf([] {
        const OtherContent content(
            "# a list\n"
            "good some.svg 10x10 left\n"
            "nothing\n"
            "flat some.svg 10x0\n"
            "huge some.svg 1e9x10\n"
            "colour some.svg 10x10 left m=red\n"
            "word some.svg 10x10 left tint=#ffffff\n"
            "outside ../deployment.txt 10x10\n"
            "good some.svg 20x20 right\n"
            "fine some.svg 20x30 right@1,2 slice=4\n",
            Drawing);
        Sprites::ReadFrom(content.folder.Path());
        CHECK(Sprites::All().size() == 2);
        CHECK(Sprites::Find("good")->size == Vec2{10, 10});
        CHECK(Sprites::Find("fine")->slice == 4);
        CHECK_FALSE(Sprites::Has("flat"));
    });
    REQUIRE(errors.size() == 7);
    for (std::size_t i = 0; i < errors.size(); ++i) CHECK(errors[i].starts_with(fmt::format("some.txt:{}: ", i + 3)));
}

TEST_CASE("a sprite joins parts of a drawing in its own colours") {
    const OtherContent content(
        "both some.svg 10x10 left right m=#ff0000 a=#ffffff\n"
        "half some.svg 10x10 right a=#ffffff\n"
        "gradient some.svg 10x10 shine\n"
        "unknown some.svg 10x10 middle\n"
        "lost other.svg 10x10\n",
        Drawing);
    const auto errors = ErrorsOf([&] {
        Sprites::ReadFrom(content.folder.Path());
        for (const Sprite* sprite : Sprites::All()) Sprites::Want(*sprite);
        Sprites::Wait();
    });
    CHECK(errors.size() == 3);
    const Sprite* both = Sprites::Find("both");
    REQUIRE(both->page);
    CHECK(PixelOf(*both, 0.25f, 0.5f) == 0xff0000ff);
    CHECK(PixelOf(*both, 0.75f, 0.5f) == 0xff8e6474);  // the accent's outline tone
    const Sprite* half = Sprites::Find("half");
    REQUIRE(half->page);
    CHECK(half->inside == Rect{0.4f, 0, 0.6f, 1});  // a transparent column stays, for smooth edges
}

TEST_CASE("pictures that nothing uses any more make room") {
    const OtherContent content("a some.svg 10x10 left m=#ff0000\nb some.svg 10x10 left m=#00ff00\n", Drawing);
    Sprites::ReadFrom(content.folder.Path());
    const Sprite &a = *Sprites::Find("a"), &b = *Sprites::Find("b");
    Sprites::Want(a);
    Sprites::Want(b);
    Sprites::Wait();
    Sprites::ReleaseUnused();
    Sprites::Want(b);
    Sprites::ReleaseUnused();
    CHECK_FALSE(a.page);
    REQUIRE(b.page);
    CHECK(PixelOf(b, 0.5f, 0.5f) == 0xff00ff00);
    Sprites::Want(a);
    Sprites::Wait();
    CHECK(a.page == b.page);
}

TEST_CASE("a sprite that is shown large gets finer pixels") {
    const OtherContent content("a some.svg 10x10 left m=#ff0000\n", Drawing);
    Sprites::ReadFrom(content.folder.Path());
    const Sprite& a = *Sprites::Find("a");
    Sprites::Want(a, 80);
    Sprites::Want(a);  // it is shown small as well
    Sprites::Wait();
    CHECK(a.texels.h >= 60);
    CHECK(a.texels.h <= 120);
    CHECK(PixelOf(a, 0.25f, 0.5f) == 0xff0000ff);
}

TEST_CASE("a picture that had a page of its own moves in with the others when the window gets smaller") {
    mallopt(M_MMAP_THRESHOLD, 1 << 20);  // as in the game: a page that is gone can't be read any more
    std::string list = "large some.svg 73x73 left right m=#ff0000\n";
    constexpr int Others = 24, Parts = 20;  // fill all pages, and take longer to draw
    for (int i = 0; i < Others; ++i) {
        list += fmt::format("a{} some.svg 70x70", i);
        for (int part = 0; part < Parts; ++part) list += " left right";
        list += " m=#00ff00\n";
    }
    const OtherContent content(list, Drawing);
    Sprites::ReadFrom(content.folder.Path());
    Sprites::SetScale(10);
    for (const Sprite* sprite : Sprites::All()) Sprites::Want(*sprite);
    Sprites::Wait();
    Sprites::SetScale(9.8f);
    Sprites::Wait();
    CHECK(PixelOf(*Sprites::Find("large"), 0.25f, 0.5f) == 0xff0000ff);
    CHECK(PixelOf(*Sprites::Find("a7"), 0.25f, 0.5f) == 0xff00ff00);
}

TEST_CASE("every sprite of the game shows something") {
    SpriteArtist artist("content/art");
    const auto recipes = SpriteList::Read("content/sprites");
    REQUIRE(recipes.size() > 1000);
    std::mutex mutex;
    std::vector<std::string> problems;
    std::atomic<std::size_t> next = 0;
    std::vector<std::jthread> threads(4);
    for (std::jthread& thread : threads) {
        thread = std::jthread([&] {
            for (std::size_t i = next++; i < recipes.size(); i = next++) {
                try {
                    artist.Draw(recipes[i], 0.2f);
                } catch (const std::exception& error) {
                    const std::lock_guard lock(mutex);
                    problems.push_back(fmt::format("{}: {}: {}", recipes[i].where, recipes[i].name, error.what()));
                }
            }
        });
    }
    threads.clear();
    CHECK(problems == std::vector<std::string>{});
}
