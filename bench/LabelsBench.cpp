// 60 outlined labels that say something else in every frame, against handing the same letters to the painter unchanged.
#include "Compare.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Node.h"
#include "engine/text/Glyphs.h"
#include "engine/text/Label.h"

using namespace kelvrax::engine;

int main() {
    Node screen;
    std::vector<Label*> labels;
    for (int i = 0; i < 60; ++i) {
        Node& node = screen.NewChild();
        node.SetPosition({100.0f + static_cast<float>(i % 4) * 250, 100.0f + static_cast<float>(i / 4) * 100, 0});
        labels.push_back(&node.Add<Label>("", TextStyle{.outline = 4}));
    }
    int frame = 0;
    const auto changing = [&] {
        for (Label* label : labels) label->SetText(fmt::format("攻击力 {}", ++frame));
        Painter painter({1125, 2436});
        painter.Draw(screen, {});
    };
    const Glyph& glyph = Glyphs::Find(U'力', 40, 4);
    const auto bare = [&] {
        Painter painter({1125, 2436});
        for (int i = 0; i < 60 * 8 * 2; ++i)
            painter.Quad(*glyph.page, glyph.texels,
                         {static_cast<float>(i % 25) * 40, static_cast<float>(i / 25) * 40, 40, 40}, {}, {});
    };
    changing();
    Compare("60 changing labels", 4, changing, bare);
}
