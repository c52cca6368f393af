// Draws a figure at ten moments of a clip, to see how it moves:   Strip SPRITE CLIP OUT.png
#include <cstdio>

#include "engine/draw/Window.h"
#include "engine/motion/Puppet.h"
#include "engine/scene/SceneTree.h"

using namespace kelvrax::engine;

int main(int count, char** arguments) {
    const Sprite* sprite = count == 4 ? Sprites::Find(arguments[1]) : nullptr;
    const Clip* clip = count == 4 ? ClipBook::Game().Find(arguments[2]) : nullptr;
    if (!sprite || !clip) {
        std::puts("Strip SPRITE CLIP OUT.png, with a name from content/sprites and one from content/clips.txt");
        return 1;
    }
    constexpr int Moments = 10;
    constexpr float Cell = 290, Height = 330, Ground = 18, Scale = 0.375f;
    SceneTree tree;
    for (int i = 0; i < Moments; ++i) {
        Node& node = tree.World().NewChild();
        node.MakeFrame() = {.pivot = {0.5f, 0}, .size = {240, 222}};
        node.SetPosition({(static_cast<float>(i) + 0.5f) * Cell, Ground});
        auto& puppet = node.Add<Puppet>(sprite);
        puppet.SetSize(240 / sprite->size.y);
        puppet.SetStart(arguments[2]);
        puppet.SetTime(clip->seconds * static_cast<float>(i) / static_cast<float>(clip->loop ? Moments : Moments - 1));
    }
    Window window("Strip", {std::round(Cell * Moments * Scale), std::round(Height * Scale)});
    const auto draw = [&] {
        Painter painter(window.Size());
        painter.Fill({0, 0, window.Size().x, window.Size().y}, Color{0.56f, 0.76f, 0.6f});
        painter.Draw(tree.World(), {Scale, 0, 0, Scale, 0, 0});
        window.Show(painter);
    };
    draw();  // asks for the pictures, as small as they were on a screen of this size
    Sprites::SetScale(Scale);
    Sprites::Wait();
    draw();
    window.Save(arguments[3]);
    return 0;
}
