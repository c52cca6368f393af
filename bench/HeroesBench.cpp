// Five heroes at level 200 with all their skills before 200 enemies, against the same who only shoot: frames without
// their picture.
#include "Compare.h"
#include "tests/battle/enemies/EnemyField.h"

using namespace kelvrax;

namespace {

constexpr int Enemies = 200, Frames = 120, Turns = 10;

// Nobody falls meanwhile, and who does makes room for another.
void Fill(EnemyField& field) {
    for (EntityTower* hero : field.arena->Towers().All()) {
        hero->Combat().Attributes()->HealthPointMax().SetBase(1e12);
        hero->Combat().Attributes()->HealthPoint().SetBase(1e12);
    }
    for (int i = static_cast<int>(field.Enemies().size()); i < Enemies; ++i)
        field.Add(101, {-1 + static_cast<float>(i % 20) / 4, 3.4f + static_cast<float>(i / 20) / 2.5f});
}

double BestOf(int level, int stars) {
    EnemyField field(Trial{.team = {130, 128, 124, 125, 122}, .level = level, .stars = stars});
    Fill(field);
    field.Run(10);  // grounds and summons stand
    double best = 1e9;
    for (int turn = 0; turn < Turns; ++turn) {
        Fill(field);
        best = std::min(best, Milliseconds([&] { field.Run(Frames / 30.f); }));
    }
    return best / Frames;
}

}  // namespace

int main() {
    LoadGameTables();
    const double bare = BestOf(1, 0), full = BestOf(200, 10);
    fmt::print("A frame with all skills: {:.2f} ms, only shots {:.2f} ms, ratio {:.2f} (at most 2)\n", full, bare,
               full / bare);
}
