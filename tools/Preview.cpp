// Draws forms and items as the game shows them, with their sample data.
#include <cstdio>
#include <exception>
#include <filesystem>
#include <fstream>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "engine/draw/Scenery.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/ui/Showcase.h"

using namespace kelvrax::engine;

namespace {

constexpr const char* Help = R"(Preview NAME OUT.png     a form or an item
Preview [NAME…] FOLDER   several, or every form
Preview --ids NAME…      every id with its rectangle x y w h, in units from the top left
  --size WxH             in another shape than 562x1217, in pixels
  --data FILE.json       with other data: {"txtGold": "12K", "btnBuy.grey": 1, "list": [{"name": "…"}]}
  --time SECONDS         so much later, for what moves
)";

struct Options {
    std::vector<std::string> names;
    Vec2 size{562, 1217};
    std::optional<Sample> data;
    bool ids = false;
    float time = 0;
};

Options Read(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string argument = arguments[i];
        if (argument == "--ids") {
            options.ids = true;
        } else if (argument == "--size" && i + 1 < count) {
            std::sscanf(arguments[++i], "%fx%f", &options.size.x, &options.size.y);
        } else if (argument == "--time" && i + 1 < count) {
            options.time = std::strtof(arguments[++i], nullptr);
        } else if (argument == "--data" && i + 1 < count) {
            std::stringstream text;
            text << std::ifstream(arguments[++i]).rdbuf();
            options.data = Sample::FromJson(text.str());
        } else if (argument.starts_with("--")) {
            throw std::invalid_argument(Help);
        } else {
            options.names.push_back(argument);
        }
    }
    return options;
}

Showcase Show(const std::string& name, const Options& options) {
    return Showcase(Markup::Game(), name, options.data ? &*options.data : nullptr);
}

void PrintIds(const Node& node, int depth) {
    for (std::size_t i = 0; i < node.ChildCount(); ++i) {
        const Node& child = node.Child(i);
        const bool named = !child.Name().empty();
        if (named) {
            const Rect r = Showcase::OnScreen(child);
            std::printf("%*s%s %.1f %.1f %.1f %.1f%s\n", 2 * depth, "", child.Name().c_str(), r.x, r.y, r.w, r.h,
                        child.Active() ? "" : "  hidden");
        }
        PrintIds(child, depth + named);
    }
}

void Draw(Window& window, Showcase& shown, float time, const std::string& file) {
    for (const std::string& id : shown.UnknownIds())
        std::fprintf(stderr, "%s: there is no id %s\n", file.c_str(), id.c_str());
    shown.AddBelow();
    if (time > 0) shown.Tree().Step({time, time});
    const auto paint = [&] {
        Painter painter(window.Size());
        painter.Draw(shown.Tree());
        Scenery::PaintSides(painter);
        return painter;
    };
    paint();  // asks for the pictures
    Sprites::Wait();
    window.Show(paint());
    window.Save(file);
}

int Run(Options options) {
    if (options.names.empty()) {
        std::fputs(Help, stderr);
        return 1;
    }
    Screen::SetPixels(options.size);
    if (options.ids) {
        for (const std::string& name : options.names) {
            std::printf("%s\n", name.c_str());
            Showcase shown = Show(name, options);
            PrintIds(shown.View(), 1);
        }
        return 0;
    }
    const std::filesystem::path target = options.names.back();
    options.names.pop_back();
    const bool isFolder = std::filesystem::is_directory(target);
    if (options.names.empty())
        for (const Markup::Form& form : Markup::Game().Forms()) options.names.push_back(form.name);
    Window window("Preview", options.size);
    for (const std::string& name : options.names) {
        Showcase shown = Show(name, options);
        Draw(window, shown, options.time, isFolder ? target / (name + ".png") : target);
    }
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    try {
        return Run(Read(count, arguments));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
