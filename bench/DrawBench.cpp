// Drawing without a graphics card, each figure against a reference in the same run:
//  - 3,000 pictures and 60 changing labels on a small screen, against sending the same triangles to the driver;
//  - the battle picture from the start of the program to its first frame, against a bare program that opens the same
//  window
//    and rasterises the same pictures. Both are started anew for each measurement.
#include <SDL.h>
#include <cairo.h>
#include <librsvg/rsvg.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <cstring>
#include <map>
#include <thread>

#include "bench/Compare.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteList.h"
#include "engine/draw/Window.h"
#include "engine/text/Label.h"
#include "engine/ui/Showcase.h"

using namespace kelvrax::engine;

namespace {

// Times drawing in two ways: frames inside this process, and the whole start of a program in child
// processes. Without an argument main runs MeasureFrames and then MeasureStart. The latter lets
// Run start this same executable again with the word "battle" or "bare", and main then goes to
// ShowBattle or ShowBare. ShowBattle also runs once in the parent, to learn which sprites the
// battle uses; their names travel to the bare program as arguments, so both sides rasterise the
// same pictures.
constexpr Vec2 Size{562, 1218};
constexpr const char* Battle = "GameSceneView";

Painter Painted(SceneTree& tree) {
    Painter painter(Screen::Pixels());
    painter.Draw(tree.Overlay(), {});
    return painter;
}

// --- frames

void MeasureFrames() {
    Window window("Frames", Size);
    SceneTree tree;
    Node& screen = tree.Overlay().NewChild();
    screen.SetScale(Screen::PixelsPerUnit());
    // Spreads things without random numbers, so each run has the same screen. Picture 3 lands at 3
    // * 379 % 1125 = 12 across and 3 * 997 % 2436 = 555 down.
    const auto at = [](int i, int step, float end) { return static_cast<float>(i * step % static_cast<int>(end)); };
    const auto place = [&](int i, float size) -> Node& {
        Node& node = screen.NewChild();
        node.MakeFrame().size = {size, size};
        node.SetPosition({at(i, 379, 1125), at(i, 997, 2436)});
        return node;
    };
    const std::vector<const Sprite*> sprites = Sprites::All();
    for (int i = 0; i < 3000; ++i) {
        // Sizes run from 64 to 127, and every fourth picture is turned.
        Node& node = place(i, 64 + at(i, 7, 64));
        node.SetAngle(i % 4 == 0 ? at(i, 31, 360) : 0);
        // Takes sprites 100 to 299 in rotation, so the list must hold at least 300.
        node.Add<Image>().SetSprite(sprites[static_cast<std::size_t>(100 + i % 200)]);
    }
    std::vector<Label*> labels;
    for (int i = 0; i < 60; ++i) labels.push_back(&place(i, 200).Add<Label>());
    // The first painting asks for the sprites. After the wait they're there, and the timed frames
    // don't include loading.
    Painted(tree);
    Sprites::Wait();

    // The driver works on after a call returns; reading a pixel waits for it.
    Renderer driver;
    int frame = 0;
    Painter last = Painted(tree);
    // Each frame gives every label a new text, such as +997 and then +1994 for the first, so no
    // label can keep its old layout. The finished picture stays in `last` for the reference to
    // send again.
    const auto draw = [&] {
        ++frame;
        for (std::size_t i = 0; i < labels.size(); ++i)
            labels[i]->SetText(fmt::format("+{}", frame * 997 + static_cast<int>(i)));
        window.Show(last = Painted(tree));
        driver.Read(1, 1);
    };
    const auto drawAgain = [&] {
        driver.Draw(last);
        SDL_GL_SwapWindow(window.Handle());
        driver.Read(1, 1);
    };
    // One whole frame before the timing, so that `last` holds a picture with texts when it's
    // uploaded for the driver.
    draw();
    driver.Upload(last);
    Compare("3,000 pictures and 60 changing labels, against the driver alone", 1.5, draw, drawAgain);
    fmt::print("{:.0f} frames a second (aim 30 on 8 idle cores)\n", 1e3 / Milliseconds(draw));
}

// --- start

std::vector<std::string> ShowBattle() {
    Screen::SetPixels(Size);
    Window window("Battle", Size);
    Showcase showcase(Markup::Game(), Battle);
    // Painted twice: the first time makes the sprites load, the second shows them in the picture
    // that counts.
    Painted(showcase.Tree());
    Sprites::Wait();
    Painter frame = Painted(showcase.Tree());
    fmt::print("{} draw calls for the battle picture (at most 10)\n", frame.Batches().size());
    window.Show(std::move(frame));
    std::vector<std::string> used;
    // A sprite with a page has been loaded for this picture. These names are the work that the
    // bare program has to match.
    for (const Sprite* sprite : Sprites::All())
        if (sprite->page) used.push_back(sprite->name);
    return used;
}

// Each file is loaded once by each thread, styled for each picture and drawn part by part.
void Rasterise(const SpriteRecipe& recipe, std::map<std::string, RsvgHandle*>& files) {
    // A new key gives a null handle, so the first picture from a file loads it and later ones in
    // the same thread find it.
    RsvgHandle*& file = files[recipe.file];
    if (!file) file = rsvg_handle_new_from_file(("content/art/" + recipe.file).c_str(), nullptr);
    // The handle is shared by pictures of different colours, so a style is set for each, an empty
    // one for a picture without a main colour.
    const std::string style =
        recipe.main.empty() ? "" : fmt::format(".m{{fill:{0}}}.sm{{stop-color:{0}}}.om{{stroke:{0}}}", recipe.main);
    rsvg_handle_set_stylesheet(file, reinterpret_cast<const guint8*>(style.data()), style.size(), nullptr);
    // A picture 100 units wide at 0.5 pixels per unit and a resolution of 2 gets 100 pixels. The
    // surface drops any fraction.
    const double scale = Screen::PixelsPerUnit() * recipe.resolution;
    const RsvgRectangle frame{0, 0, recipe.size.x * scale, recipe.size.y * scale};
    cairo_surface_t* surface =
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, static_cast<int>(frame.width), static_cast<int>(frame.height));
    cairo_t* context = cairo_create(surface);
    // Without parts the whole drawing is rendered; otherwise the named layers are, one over the
    // other in the recipe's order.
    if (recipe.parts.empty()) rsvg_handle_render_document(file, context, &frame, nullptr);
    for (const SpritePart& part : recipe.parts)
        rsvg_handle_render_layer(file, context, ("#" + part.id).c_str(), &frame, nullptr);
    // The pixels are thrown away, because only the time to make them matters.
    cairo_destroy(context);
    cairo_surface_destroy(surface);
}

void ShowBare(const std::vector<std::string>& names) {
    Screen::SetPixels(Size);
    Window window("Bare", Size);
    std::vector<SpriteRecipe> recipes = SpriteList::Read("content/sprites");
    std::erase_if(recipes, [&](const SpriteRecipe& recipe) {
        return std::find(names.begin(), names.end(), recipe.name) == names.end();
    });
    // The threads share this counter and each takes the next recipe, so a slow picture holds up
    // one thread and not the others.
    std::atomic<std::size_t> next = 0;
    // At least one thread, since hardware_concurrency may return 0 when it doesn't know.
    std::vector<std::jthread> threads(std::clamp(std::thread::hardware_concurrency(), 1u, 8u));
    for (std::jthread& thread : threads) {
        thread = std::jthread([&] {
            std::map<std::string, RsvgHandle*> files;
            for (std::size_t i = next++; i < recipes.size(); i = next++) Rasterise(recipes[i], files);
        });
    }
    // Destroying a jthread joins it, so all pictures are done before the frame is shown.
    threads.clear();
    Painter frame(Size);
    frame.Fill({0, 0, Size.x, Size.y}, {});
    window.Show(std::move(frame));
}

// Taken by value, because execv wants writable words, and these pointers lead into the strings,
// which must stay unchanged until the call. The second argument has to exist for the message on
// failure.
void Run(std::vector<std::string> arguments) {
    std::vector<char*> words;
    for (std::string& argument : arguments) words.push_back(argument.data());
    words.push_back(nullptr);
    const pid_t child = fork();
    if (child == 0) {
        // /proc/self/exe is the running program itself. execv returns only when it fails, and the
        // child then leaves with _exit, so that it doesn't write out buffers copied from the
        // parent.
        execv("/proc/self/exe", words.data());
        _exit(1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (status != 0) fmt::print("'{}' failed\n", arguments[1]);
}

void MeasureStart() {
    // The first word takes the place of the program's name, the second chooses the task, and the
    // sprites follow from the third on.
    std::vector<std::string> bare{"DrawBench", "bare"};
    const auto names = ShowBattle();
    bare.insert(bare.end(), names.begin(), names.end());
    Compare(
        "start to first frame, against a bare program", 1.5,
        [] {
            Run({"DrawBench", "battle"});
        },
        [&] { Run(bare); });
}

}  // namespace

int main(int count, char** arguments) {
    Log::ShowFrom(LogLevel::Fatal);
    const std::string task = count > 1 ? arguments[1] : "";
    if (task == "battle") {
        // Keeps the line about draw calls from being printed again by each child.
        std::freopen("/dev/null", "w", stdout);
        ShowBattle();
    } else if (task == "bare") {
        ShowBare({arguments + 2, arguments + count});
    } else {
        MeasureFrames();
        MeasureStart();
    }
    // _exit doesn't flush what stdio still holds, so the figures would be lost without this.
    std::fflush(stdout);
    _exit(0);  // taking everything down again is no part of the start
}
