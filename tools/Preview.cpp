// Draws a form or an item as the game shows it:
//     Preview NAME OUT.png [--size WxH] [--data FILE.json]    {"txtGold": "12K", "btnBuy.grey": 1, "list": [{"name": "…"}]}
//     Preview --ids NAME… [--size WxH]                        every id with its rectangle x y w h, in units from the top left
#include <cstdio>
#include <cstring>
#include <exception>
#include <fstream>
#include <optional>
#include <sstream>

#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/ui/Showcase.h"

using namespace kelvrax::engine;

namespace {

struct Options {
    std::vector<std::string> names;
    Vec2 size{562, 1217};
    std::optional<Sample> data;
    bool ids = false;
};

Options Read(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string argument = arguments[i];
        if (argument == "--ids") options.ids = true;
        else if (argument == "--size" && i + 1 < count) std::sscanf(arguments[++i], "%fx%f", &options.size.x, &options.size.y);
        else if (argument == "--data" && i + 1 < count) {
            std::stringstream text;
            text << std::ifstream(arguments[++i]).rdbuf();
            options.data = Sample::FromJson(text.str());
        } else options.names.push_back(argument);
    }
    return options;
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

void Save(Showcase& showcase, Vec2 size, const std::string& file) {
    Window window("Preview", size);
    const auto paint = [&] {
        Painter painter(size);
        painter.Draw(showcase.Tree().Overlay(), {});
        return painter;
    };
    paint();  // asks for the pictures
    Sprites::Wait();
    window.Show(paint());
    window.Save(file);
}

int Run(const Options& options) {
    Screen::SetPixels(options.size);
    for (const std::string& name : options.names) {
        Showcase showcase(Markup::Game(), name, options.data ? &*options.data : nullptr);
        for (const std::string& id : showcase.UnknownIds()) std::fprintf(stderr, "%s has no id %s\n", name.c_str(), id.c_str());
        if (!options.ids) {
            showcase.AddBelow();
            Save(showcase, options.size, options.names.at(1));
            return 0;
        }
        std::printf("%s\n", name.c_str());
        PrintIds(showcase.View(), 1);
    }
    return 0;
}

}  // namespace

int main(int count, char** arguments) {
    try {
        const Options options = Read(count, arguments);
        if (options.names.size() >= (options.ids ? 1u : 2u)) return Run(options);
        std::puts("Preview NAME OUT.png [--size WxH] [--data FILE.json]\nPreview --ids NAME… [--size WxH]");
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    return 1;
}
