// What a duel costs in a frame without its picture: two fields with so many enemies each, against a chapter's battle
// with as many on its one field. The same three heroes fight everywhere.
#include "Compare.h"
#include "tests/battle/duel/DuelFight.h"
#include "tests/battle/enemies/EnemyField.h"

using namespace kelvrax;

namespace {

// Times a frame of a chapter's battle and a frame of a duel, and prints their ratio. Chapter and
// TwoFields each build a fight, let it run for five seconds and hand BestOf two functions: one
// that fills the fields up again and one that runs the fight. The duel has two fields of 30
// enemies against the chapter's one, so a ratio near 2 is what the doubled work alone would give.
constexpr int Enemies = 30, Turns = 12;
constexpr float Seconds = 2, AtMost = 2.2f;
const std::vector<int> Team{101, 108, 104};

template <class Control>
void Fill(Control& wave, TowerControl& towers, float low) {
    // Heroes get far more health than a turn can cost, so that none is lost between the
    // measurements.
    for (EntityTower* hero : towers.All()) {
        hero->Combat().Attributes()->HealthPointMax().SetBase(1e12);
        hero->Combat().Attributes()->HealthPoint().SetBase(1e12);
    }
    const EnemySpawnTimeData guard(*GetData<DataEnemyLevel>().GetEnemyLevelData(101001));
    // Only what's missing is added. With 27 alive, i starts at 27 and three enemies come to x 3.5,
    // 4 and 4.5 in the third row, at low + 2.
    for (int i = static_cast<int>(wave.GetAliveEnemies().size()); i < Enemies; ++i) {
        const engine::Vec3 place{static_cast<float>(i % 10) / 2, low + static_cast<float>(i / 10)};
        EnemyField::Harden(
            *wave.CreateEnemy(EnemyElement::Create(guard, GetData<DataEnemy>().GetEnemyData(101)), place));
    }
}

// Filling stays outside the measured time. Two seconds at 30 frames a second make 60 frames, by
// which the time is divided.
double BestOf(const std::function<void()>& fill, const std::function<void()>& run) {
    double best = 1e9;
    for (int turn = 0; turn < Turns; ++turn) {
        fill();
        best = std::min(best, Milliseconds(run) / (Seconds * 30));
    }
    return best;
}

double Chapter() {
    EnemyField field(Trial{.team = Team, .world = 1});
    field.Run(5);
    return BestOf([&] { Fill(field.Wave(), field.arena->Towers(), 4); }, [&] { field.Run(Seconds); });
}
double TwoFields() {
    // With the duel's own list of monsters emptied, Fill alone decides how many enemies there are.
    DuelFight fight(1, {.team = Team}, {.team = Team},
                    [](DuelConfig& config) { config.monsterSpawnConfigList.clear(); });
    fight.Run(5);
    return BestOf(
        [&] {
            for (DuelSide* side : {&fight.duel->Attacker(), &fight.duel->Defender()})
                Fill(side->Field(), side->Towers(), side->Defends() ? 2.f : -4.f);
        },
        [&] { fight.Run(Seconds); });
}

}  // namespace

int main() {
    const double chapter = Chapter(), duel = TwoFields();
    fmt::print("a frame of a duel: {:.2f} ms, of a chapter: {:.2f} ms, ratio {:.2f} (at most {})\n", duel, chapter,
               duel / chapter, AtMost);
}
