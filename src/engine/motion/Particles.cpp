#include "engine/motion/Particles.h"

#include <limits>
#include <numbers>

#include "engine/base/Random.h"
#include "engine/draw/Standing.h"

namespace kelvrax::engine {
namespace {

constexpr float Never = std::numeric_limits<float>::infinity();
constexpr float RainWidth = 300;
constexpr std::string_view Names[] = {"burst", "puff", "ring", "sparks", "rain", "glow", "chips"};

struct Span {
    float from, to;
    float At(float share) const { return from + (to - from) * share; }
};

}  // namespace

// Units are those of sprites, angles run counter-clockwise from the right.
struct Particles::Recipe {
    const char* sprite;
    int count;      // in each round
    float seconds;  // of a round
    bool steady;    // spread over the round, not all at its start
    Span life, angle, speed;
    float drag, fall;  // both slow down: the air, and what pulls at it
    Span size, spin;
    Span fade;            // the shares of its life in which it appears and vanishes
    float scatter = 0;    // how far around the middle they begin
    bool wide = false;    // they begin over the node's whole width
    bool shines = false;  // makes lighter what lies behind
};

// clang-format off
const Particles::Recipe Particles::recipes[] = {
    {"effect.bead", 16, 0.5f, false, {0.4f, 0.7f}, {0, 360}, {180, 620}, 4, 420, {38, 14}, {0, 0}, {0, 0.4f}},
    {"effect.cloud", 9, 0.5f, false, {0.45f, 0.85f}, {-10, 190}, {60, 260}, 4, -60, {36, 96}, {-50, 50}, {0.1f, 0.7f}, 16},
    {"effect.hoop", 1, 0.5f, false, {0.45f, 0.45f}, {0, 0}, {0, 0}, 0, 0, {40, 340}, {0, 0}, {0, 0.7f}},
    {"effect.twinkle", 14, 1, true, {0.5f, 0.9f}, {60, 120}, {50, 150}, 0, 0, {42, 12}, {-90, 90}, {0.2f, 0.5f}, 60, false, true},
    {"effect.drip", 40, 1, true, {0.55f, 0.7f}, {-100, -100}, {900, 1100}, 0, 0, {50, 50}, {-10, -10}, {0.05f, 0.15f}, 0, true},
    {"effect.light", 2, 1.6f, true, {1.6f, 1.6f}, {0, 0}, {0, 0}, 0, 0, {190, 210}, {0, 0}, {0.5f, 0.5f}, 0, false, true},
    {"effect.bead", 5, 0.3f, false, {0.25f, 0.45f}, {-20, 200}, {200, 480}, 4, 500, {38, 16}, {-180, 180}, {0, 0.5f}},
};
// clang-format on

std::optional<Particles::Kind> Particles::KindOf(std::string_view name) {
    const auto found = std::find(std::begin(Names), std::end(Names), name);
    if (found == std::end(Names)) return {};
    return static_cast<Kind>(found - std::begin(Names));
}

void Particles::SetKind(Kind kind) {
    recipe_ = &recipes[static_cast<int>(kind)];
}

template <class F>
void Particles::ForAll(F call) const {
    for (Particles* particles : GetNode().GetAllInChildren<Particles>(true)) call(*particles);
}

void Particles::Play() {
    ForAll([](Particles& one) {
        one.Resume();
        if (!one.OwnFinished() && one.stoppedAt_ == Never) return;
        static std::uint32_t last = 0;
        one.seed_ = ++last;
        one.time_ = 0;
        one.clearedAt_ = -1;
        one.stoppedAt_ = Never;
    });
}

void Particles::Stop(bool clear) {
    ForAll([clear](Particles& one) {
        one.stoppedAt_ = std::min(one.stoppedAt_, one.time_);
        if (clear) one.clearedAt_ = one.time_;
    });
}

void Particles::Clear() {
    ForAll([](Particles& one) { one.clearedAt_ = one.time_; });
}

bool Particles::Finished() const {
    bool all = true;
    ForAll([&all](const Particles& one) { all = all && one.OwnFinished(); });
    return all;
}

void Particles::ReplayIn(const Node& view) {
    for (Particles* particles : view.GetAllInChildren<Particles>(true)) particles->Replay();
}
bool Particles::FinishedIn(const Node& view) {
    const auto all = view.GetAllInChildren<Particles>(true);
    return std::all_of(all.begin(), all.end(), [](const Particles* one) { return one->OwnFinished(); });
}

bool Particles::OwnFinished() const {
    if (seed_ == 0) return true;
    const float last = std::min(stoppedAt_, loop_ ? Never : recipe_->steady ? recipe_->seconds : 0);
    return time_ >= last + recipe_->life.to || (time_ >= last && clearedAt_ >= last);
}

float Particles::Duration() const {
    return recipe_->seconds;
}

void Particles::OnEnable() {
    if (!starts_) return;
    seed_ = 0;
    Play();
}

void Particles::OnUpdate(FrameTime frame) {
    if (!Paused()) time_ += frame.dt;
}

void Particles::OnPaint(Painter& painter) {
    if (OwnFinished()) return;
    const Recipe& recipe = *recipe_;
    const Sprite* sprite = sprite_ ? sprite_ : Sprites::Find(recipe.sprite);
    if (!sprite) return;
    const Standing standing(painter, GetNode(), {RainWidth, 0});
    const Vec2 middle = standing.Area().Center();
    painter.PushMatrix({size_, 0, 0, size_, middle.x, middle.y});
    const float width = recipe.wide ? standing.Area().w / size_ : 0;
    const int newest = loop_ ? static_cast<int>(time_ / recipe.seconds) : 0;
    const int oldest = std::clamp(static_cast<int>((time_ - recipe.life.to) / recipe.seconds), 0, newest);
    for (int round = oldest; round <= newest; ++round) {
        for (int i = 0; i < recipe.count; ++i) {
            if (std::floor(static_cast<float>(i + 1) * share_) == std::floor(static_cast<float>(i) * share_)) continue;
            const float delay = recipe.steady ? static_cast<float>(i) / static_cast<float>(recipe.count) : 0;
            const float born = (static_cast<float>(round) + delay) * recipe.seconds;
            if (born > time_ || born > stoppedAt_ || born <= clearedAt_) continue;
            PaintOne(painter, *sprite, static_cast<std::uint32_t>(round * recipe.count + i), time_ - born, width);
        }
    }
    painter.PopMatrix();
}

void Particles::PaintOne(Painter& painter, const Sprite& sprite, std::uint32_t number, float age, float width) const {
    const Recipe& recipe = *recipe_;
    XorShiftRandom random((number + 1) * 0x9e3779b9u ^ seed_ * 0x85ebca6bu);
    random.Next();
    const float life = recipe.life.At(random.NextFloat());
    if (age >= life) return;
    const float part = age / life;
    // Spreads them evenly, and no two lie in line.
    const double turns = number * std::numbers::phi + random.NextFloat() * 0.1;
    const float angle =
        recipe.angle.At(static_cast<float>(turns - std::floor(turns))) * std::numbers::pi_v<float> / 180;
    const float way = recipe.speed.At(random.NextFloat()) *
                      (recipe.drag > 0 ? (1 - std::exp(-recipe.drag * age)) / recipe.drag : age);
    const Vec2 start{(random.NextFloat() - 0.5f) * (width + 2 * recipe.scatter),
                     (random.NextFloat() - 0.5f) * 2 * recipe.scatter};
    const Vec2 place = start + Vec2{std::cos(angle) * way, std::sin(angle) * way - recipe.fall * age * age / 2};
    const float turn = recipe.spin.At(random.NextFloat()) * std::numbers::pi_v<float> / 180 * (recipe.wide ? 1 : age);

    Paint paint{.color = color_, .additive = recipe.shines};
    if (recipe.fade.from > 0) paint.color.a *= std::min(1.0f, part / recipe.fade.from);
    if (recipe.fade.to > 0) paint.color.a *= std::min(1.0f, (1 - part) / recipe.fade.to);
    const float size = recipe.size.At(1 - (1 - part) * (1 - part)), c = std::cos(turn), s = std::sin(turn);
    painter.PushMatrix({c, s, -s, c, place.x, place.y});
    painter.Picture(sprite, {-size / 2, -size / 2, size, size}, paint);
    painter.PopMatrix();
}

}  // namespace kelvrax::engine
