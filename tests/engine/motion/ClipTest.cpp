#include "engine/motion/ClipBook.h"

#include <doctest/doctest.h>

#include <fstream>

#include "TemporaryFolder.h"
#include "engine/base/Log.h"

using namespace kelvrax::engine;

TEST_CASE("the game's clips and their names make sense, and move as drawn") {
    std::string errors;
    const Log::Listening listening([&](LogLevel, std::string_view line) { errors += line; });
    const ClipBook book = ClipBook::Read("content");
    CHECK(errors == "");
    const struct {
        const char* clip;
        Clip::Part part;
        Clip::Channel channel;
        float time, value;
    } cases[] = {
        {"hop", Clip::Body, Clip::Y, 0.2f, -25.284f},  // leaves the ground with a corner
        {"hop", Clip::Body, Clip::Y, 0.43f, -48},
        {"walk", Clip::Body, Clip::SizeY, 0.68f, 0.9297f},  // closes its loop without one
        {"win", Clip::Body, Clip::Turn, 0.78f, -0.7234f},
        {"win", Clip::Body, Clip::Turn, 0.9f, 4.8571f},
        {"attack", Clip::Body, Clip::SizeX, 0.1f, 1.1323f},  // follows from the height
        {"die", Clip::All, Clip::Alpha, 5, 0},
    };
    for (const auto& test : cases) {
        CAPTURE(test.clip);
        CAPTURE(test.time);
        CHECK(book.Find(test.clip)->At(test.time)[test.part][test.channel] ==
              doctest::Approx(test.value).epsilon(0.001));
    }
}

TEST_CASE("what an animation looks like depends on the figure, and on whether it is repeated") {
    const ClipBook& book = ClipBook::Game();
    const auto choose = [&](std::string name, bool looped, std::string piece) {
        return book.Choose(name, looped, {"b-dome", piece});
    };
    CHECK(choose("attack", false, "w-elfbow").clip->name == "shoot");
    CHECK(choose("attack", false, "f-wolf").clip->name == "bite");
    CHECK(choose("attack", false, "").clip->name == "attack");
    CHECK(choose("tiao7", true, "").clip->name == "walk");
    CHECK(choose("tiao7", false, "").clip->name == "hop");
    CHECK(choose("walk", true, "f-worm").speed == 0.7f);
    CHECK(choose("walk", true, "f-worm").named);
    CHECK_FALSE(choose("no such thing", false, "").named);
}

TEST_CASE("mistakes in the files are reported with their line, and the rest counts") {
    const TemporaryFolder folder;
    std::ofstream(folder / "clips.txt") << "clip a 1\nbody y 0:0 .5:x\nbody q 0:1\n!hit 2\nbody x 0:0 1:5\nclip "
                                           "b\nbody x 0:1\nclip a 2\nclip c nan\nclip d 1 lop\nall s .5:1 .5:2\n";
    std::ofstream(folder / "clipnames.txt")
        << "one = a\ntwo = z\nthree piece = a\nfour = a speed=0\nfive\n* = a speed=2\n";
    std::string errors;
    const Log::Listening listening(
        [&](LogLevel, std::string_view line) { errors += std::string(line.substr(0, line.find(": "))) + " "; });
    const ClipBook book = ClipBook::Read(folder.Path());
    CHECK(errors ==
          "clips.txt:2 clips.txt:3 clips.txt:4 clips.txt:6 clips.txt:8 clips.txt:9 clips.txt:10 "
          "clipnames.txt:2 clipnames.txt:3 clipnames.txt:4 clipnames.txt:5 ");
    CHECK(book.Find("a")->At(1)[Clip::Body][Clip::X] == 5);
    CHECK_FALSE(book.Find("d"));
    CHECK(book.Choose("six", false, {}).speed == 2);
}
