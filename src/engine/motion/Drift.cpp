/*
 * Covers the view with a grid of fields and paints one picture in each. No picture is stored:
 * PaintOne derives place, size and phase from the field's column and row, so a field that comes
 * back into view looks as it did. The only state is the time, which moves the whole grid.
 */
#include "engine/motion/Drift.h"

#include <cmath>
#include <numbers>

#include "engine/base/Random.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Standing.h"
#include "engine/scene/Camera.h"

namespace kelvrax::engine {
namespace {

constexpr float BackgroundAspect = 2436 / 1125.f;  // height to width

}  // namespace

// The fields drift as one sheet; each of them always holds the same picture at the same place.
void Drift::OnPaint(Painter& painter) {
    const Camera* camera = Camera::Main();
    if (!camera || !look.sprite || look.every.x <= 0) return;
    constexpr float Units = 1 / Standing::UnitsOfWorld;
    const Vec2 low = camera->ToWorld({0, 0}).Flat() * Units, high = camera->ToWorld(Screen::Pixels()).Flat() * Units;
    // As high as the view, or as its width demands if that is more: a view of 1125 by 2000 gives
    // 2436, centred on the view.
    const float ground = std::max(high.y - low.y, (high.x - low.x) * BackgroundAspect);
    const float lowest = (low.y + high.y - ground) / 2;
    const float bottom = lowest + ground * look.from, top = lowest + ground * look.to;
    const Vec2 way = look.speed * time_;
    // Fields just outside count too, as their pictures can reach in by half their size and their
    // swing.
    const float margin = look.size / 2 + look.sway;
    const bool line = look.every.y <= 0;
    // In one line, the single row 0 fills the whole band and only the sideways speed counts.
    const Vec2 field{look.every.x, line ? top - bottom : look.every.y}, origin{way.x, line ? bottom : way.y};
    // Rounds down, also below 0: -120 in fields of 240 is number -1, not 0.
    const auto number = [](float at, float size) { return static_cast<int>(std::floor(at / size)); };
    const int first = line ? 0 : number(bottom - margin - origin.y, field.y),
              last = line ? 0 : number(top + margin - origin.y, field.y);
    painter.PushMatrix({Standing::UnitsOfWorld, 0, 0, Standing::UnitsOfWorld, 0, 0});
    for (int row = first; row <= last; ++row)
        for (int column = number(low.x - margin - way.x, field.x); column <= number(high.x + margin - way.x, field.x);
             ++column)
            PaintOne(painter, column, row, origin, field);
    painter.PopMatrix();
}

void Drift::PaintOne(Painter& painter, int column, int row, Vec2 origin, Vec2 field) const {
    // The 77 keeps the seed of field 0, 0 from being 0. The order of the draws below is part of
    // the look: another one moves and resizes every picture.
    XorShiftRandom random(static_cast<std::uint32_t>(column) * 0x9e3779b9u ^
                          (static_cast<std::uint32_t>(row) + 77) * 0x85ebca6bu);
    random.Next();
    const float x = origin.x + (static_cast<float>(column) + random.NextFloat()) * field.x;
    const float y = origin.y + (static_cast<float>(row) + random.NextFloat()) * field.y;
    const float width = look.size * (0.5f + random.NextFloat() / 2), phase = random.NextFloat() * 6.3f;
    const float height = width * look.sprite->size.y / look.sprite->size.x;
    const float swing = look.sway * std::sin(time_ * 1.3f + phase);
    const float angle = look.spin == 0 ? 0 : phase + time_ * look.spin * std::numbers::pi_v<float> / 180;
    Paint paint{.color = look.color};
    // Below 0 the sine counts as 0, so each stays dark for half of its cycle.
    if (look.twinkles) paint.color.a *= std::max(0.f, std::sin(time_ * 1.7f + phase * 3));

    const float c = std::cos(angle), s = std::sin(angle);
    painter.PushMatrix({c, s, -s, c, x + swing, y});
    painter.Picture(*look.sprite, {-width / 2, -height / 2, width, height}, paint);
    painter.PopMatrix();
}

}  // namespace kelvrax::engine
