// What heroes cost in a frame without its picture: five at level 200 with all their skills before 200 enemies against
// the same who only shoot, and three in full gear against the same without any.
#include <atomic>
#include <cstdlib>

#include "Compare.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "tests/battle/enemies/EnemyField.h"

using namespace kelvrax;

namespace {

std::atomic<long> allocations;

}  // namespace

void* operator new(std::size_t size) {
    ++allocations;
    if (void* place = std::malloc(std::max<std::size_t>(size, 1))) return place;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* place) noexcept {
    std::free(place);
}
[[gnu::noinline]] void operator delete(void* place, std::size_t) noexcept {
    std::free(place);
}

namespace {

constexpr int Frames = 120;
constexpr float NearWall = -1, OutOfReach = 25;

struct Cost {
    double milliseconds = 1e9, allocations = 1e9;  // of the cheapest turn's frames
};

// Nobody falls meanwhile, and who does makes room for another.
void Fill(EnemyField& field, int enemies, float from) {
    for (EntityTower* hero : field.arena->Towers().All()) {
        hero->Combat().Attributes()->HealthPointMax().SetBase(1e12);
        hero->Combat().Attributes()->HealthPoint().SetBase(1e12);
    }
    for (int i = static_cast<int>(field.Enemies().size()); i < enemies; ++i)
        field.Add(101, {from + static_cast<float>(i % 20) / 4, 3.4f + static_cast<float>(i / 20) / 2.5f});
}

Cost BestOf(Trial trial, int turns, int enemies, float from = NearWall) {
    EnemyField field(std::move(trial));
    Fill(field, enemies, from);
    field.Run(10);  // grounds and summons stand
    Cost best;
    for (int turn = 0; turn < turns; ++turn) {
        if (from == OutOfReach)
            for (EntityEnemy* enemy : field.Enemies()) enemy->GetNode().SetWorldPosition({from, 5});
        Fill(field, enemies, from);
        const long before = allocations;
        best.milliseconds = std::min(best.milliseconds, Milliseconds([&] { field.Run(Frames / 30.f); }) / Frames);
        best.allocations = std::min(best.allocations, static_cast<double>(allocations - before) / Frames);
    }
    return best;
}

Trial Geared(bool geared) {
    Trial trial{.team = {101, 104, 108}};
    if (!geared) return trial;
    Trial::Numbered relics;
    for (const DRRelicBaseConfig& relic : GetData<DataRelicLoader>().GetRelicBaseConfigs())
        relics.emplace_back(relic.RelicId, 15);
    trial.gear = Trial::Gear({{108, 2}, {112, 2}}, relics);
    trial.artifacts = {{100006, 181}, {100008, 181}, {100010, 181}};
    return trial;
}

}  // namespace

int main() {
    LoadGameTables();
    const std::vector<int> team{130, 128, 124, 125, 122};
    const double bare = BestOf({.team = team, .level = 1}, 10, 200).milliseconds;
    const double full = BestOf({.team = team, .level = 200, .stars = 10}, 10, 200).milliseconds;
    fmt::print("A frame with all skills: {:.2f} ms, only shots {:.2f} ms, ratio {:.2f} (at most 2)\n", full, bare,
               full / bare);

    const Cost without = BestOf(Geared(false), 60, 30), with = BestOf(Geared(true), 60, 30);
    fmt::print("A frame in full gear: {:.3f} ms, without {:.3f} ms, ratio {:.2f} (at most 1.2)\n", with.milliseconds,
               without.milliseconds, with.milliseconds / without.milliseconds);
    const Cost idle = BestOf(Geared(false), 10, 30, OutOfReach), waiting = BestOf(Geared(true), 10, 30, OutOfReach);
    fmt::print("While no enemy is within reach, gear allocates {:.2f} times a frame (at most 0)\n",
               waiting.allocations - idle.allocations);
}
