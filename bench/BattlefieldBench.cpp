// A battlefield as full as it gets: 200 enemies with 5 buffs each, 500 shots in the air, 4 hits a frame with all that
// they show. A frame without its picture, against a plain loop over structs; then how many frames a second are drawn.
//   BattlefieldBench FILE.png   saves a picture of it, too
#include <array>
#include <filesystem>
#include <vector>

#include "Compare.h"
#include "battle/LevelControl.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/DamageAction.h"
#include "battle/combat/MasterEntity.h"
#include "battle/entities/EntityTargetable.h"
#include "battle/records/SpawnData.h"
#include "battle/shots/EntityButtleHitEffect.h"
#include "battle/shown/EntityDrop.h"
#include "data/EnumEntity.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/base/Random.h"
#include "engine/base/SaveFolder.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "framework/RandomUtils.h"
#include "framework/storage/DBComponent.h"
#include "tests/data/tables/GameTables.h"

using namespace kelvrax;
using engine::App;
using engine::Vec3;

namespace {

// Fills a battle with enemies and shots, lets it run until hit effects and drops have piled up,
// and then times it. Measure drives the whole run: Field::OnEnter fills the scene once, and each
// frame then goes through App::Frame, Field::Update and App::FrameEnd. The first measurement sets
// 60 such frames against PlainField, which does comparable sums on structs; the later ones add
// painting and showing. Field and PlainField share these constants, so a changed count changes
// both sides.
constexpr int Enemies = 200, Shots = 500, BuffsEach = 5, HitsInFrame = 4;
// A fixed step, so that a slow machine simulates the same 60 frames as a fast one.
constexpr float Step = 1 / 60.f;

// Whole hundredths are drawn and then divided, so -250 and 130 become the place {-2.5, 1.3}.
Vec3 Anywhere() {
    return {RandomUtils::Range(-500, 500) / 100.f, RandomUtils::Range(-600, 700) / 100.f};
}

class Field final : public LevelControl {
public:
    // Must run once before the first Update, which picks its targets by index from the enemies
    // brought here.
    void OnEnter() override {
        engine::Scene::Load("scene/Battle bg.w01");
        for (int i = 0; i < Enemies; ++i) Bring();
        // The ids go round from 1301 to 1331: shot 30 gets 1331 and shot 31 gets 1301 again.
        for (int i = 0; i < Shots; ++i)
            shots_.push_back(ShowEntity<EntityLogicEx>(1301 + i % 31, EntityData(Anywhere(), {0.5f, 0.5f, 1})));
    }
    void Update(engine::FrameTime frame) override {
        MasterEntity::Update(frame.dt);
        for (const auto& shot : shots_) {
            // At 12 units a second a shot climbs 0.2 in a frame. Past 8 it starts again at -6 in
            // the same column, about 70 frames later, so the number in the air stays the same.
            const Vec3 place = shot->GetNode().WorldPosition() + Vec3{0, 12 * frame.dt};
            shot->GetNode().SetWorldPosition(place.y > 8 ? Vec3{place.x, -6} : place);
        }
        // The targets are drawn one by one, so an enemy can be hit twice in the same frame.
        for (int i = 0; i < HitsInFrame; ++i) Hit(*enemies_[static_cast<std::size_t>(RandomUtils::Next(Enemies))]);
    }
    void Pause() override {}
    void Resume() override {}

private:
    // Each enemy is complete when this returns: drawn kind, level row, entity and its five buffs.
    void Bring() {
        const EnemyData* kind = GetData<DataEnemy>().GetEnemyData(101 + RandomUtils::Next(5));
        EntityDataEnemy data;
        data.Position = Anywhere();
        data.LevelControl = this;
        // The row's key comes from the kind, so kind 103 reads row 103010. The result is
        // dereferenced at once, so the table needs such a row for each kind that can be drawn.
        data.EnemyData = EnemyElement::Create(
            EnemySpawnTimeData(*GetData<DataEnemyLevel>().GetEnemyLevelData(kind->Id * 1000 + 10)), kind);
        enemies_.push_back(ShowEntity<EntityTargetable>(30000 + kind->Id, std::move(data)));
        // With a duration of 1e9 seconds no buff runs out during the run, so the load of 200 times
        // 5 buffs stays constant.
        for (const char* buff : {"PoisonDoctorDamage", "PoisonDukeDamage", "PoisonAttackReduce", "Vertigo", "Frost"})
            enemies_.back()->Combat().AddBuff({.BuffName = buff, .Value1 = 1, .Duration = 1e9f, .Interval1 = 1});
    }
    // The enemy is both the source and the target of the damage, which spares the field a hero.
    void Hit(EntityTargetable& enemy) {
        CombatEntity& combat = enemy.Combat();
        // The whole record is assigned, so members not named here go back to their defaults with
        // each hit.
        combat.FortressAttribute = {.critical = RandomUtils::Next(4) == 0, .damage = 2};
        DamageActionEx::Create(&combat, &combat, AttackTargetType::PrimaryTarget).ApplyDamage();
        // Reset below a fifth, so that the hits don't use up the enemies and the field stays full.
        if (combat.CurrentHealth().Percent() < 0.2f) combat.CurrentHealth().Reset();
        ShowEntity<EntityButtleHitEffect>(1701, EntityDataProjectileHit(enemy.HarmPoint().WorldPosition()));
        ShowEntity<EntityDrop>(EnumEntity::DropSilver, EntityDataCoin(Anywhere(), 12));
    }

    std::vector<engine::Ref<EntityTargetable>> enemies_;
    std::vector<engine::Ref<EntityLogicEx>> shots_;
};

// The same numbers of things as plain structs in rows, with the arithmetic that each needs in a frame
struct PlainField {
    struct Buff {
        float timer = 0, duration = 1e9f, tick = 0, interval = 1;
        int ticks = 0;
    };
    struct Fighter {
        std::array<Buff, BuffsEach> buffs;
        engine::Affine body, harm, bottom;
        Vec3 harmPlace, bottomPlace;
        float clip = 0;
    };
    struct Effect {
        float left = 2.5f, particles[2] = {};
    };
    // The number in braces is a count of elements, not a first element, because an int doesn't
    // convert to a Fighter.
    std::vector<Fighter> fighters{Enemies};
    std::vector<Vec3> shots{Shots};
    // Four hits a frame, with effects lasting 2.5 s or 150 frames, make 600 alive at once. Drops
    // are reckoned at 40 frames each, which makes 160.
    std::vector<Effect> effects{HitsInFrame * 150}, drops{HitsInFrame * 40};

    void Frame(float dt) {
        for (Fighter& fighter : fighters) {
            for (Buff& buff : fighter.buffs) {
                buff.timer += dt;
                if (buff.timer >= buff.duration) buff.timer = 0;
                // The time is added inside the condition, so it also counts in frames that go no
                // further. With an interval of 1 that's a tick about every 60 frames.
                if ((buff.tick += dt) < buff.interval) continue;
                buff.tick = 0;
                ++buff.ticks;
            }
            // The origin is carried through the child's transform and then the body's, which gives
            // the child's place in the field.
            fighter.harmPlace = (fighter.body * fighter.harm) * engine::Vec2();
            fighter.bottomPlace = (fighter.body * fighter.bottom) * engine::Vec2();
            fighter.clip += dt;
        }
        // The limit is checked before the move here, so a shot that passes 8 goes back to -6 one
        // frame later than in Field::Update.
        for (Vec3& shot : shots) shot = shot.y > 8 ? Vec3{shot.x, -6} : shot + Vec3{0, 12 * dt};
        for (std::vector<Effect>* some : {&effects, &drops})
            for (Effect& effect : *some) {
                // An effect that has run out starts anew in place, so the vectors never grow or
                // shrink.
                effect.left = effect.left < 0 ? 2.5f : effect.left - dt;
                for (float& time : effect.particles) time += dt;
            }
    }
};

void Measure(const char* picture) {
    engine::Window window("Battlefield");
    engine::Screen::SetPixels(window.Size());
    Field field;
    field.OnEnter();
    // The field is stepped by hand between the app's frame and its end; the timed parts below all
    // use this same order.
    const auto frame = [&] {
        App::Frame(Step);
        field.Update(engine::Clock::Frame());
        App::FrameEnd();
    };
    const auto paint = [&] {
        engine::Painter painter(window.Size());
        painter.Draw(App::Tree());
        return painter;
    };
    // 200 frames are 3.3 s, longer than the 150 frames reckoned for an effect, so their number has
    // settled before anything is timed.
    for (int i = 0; i < 200; ++i) frame();
    PlainField plain;
    Compare(
        "60 frames with nodes, figures and effects", 75,
        [&] {
            for (int i = 0; i < 60; ++i) frame();
        },
        [&] {
            for (int i = 0; i < 60; ++i) plain.Frame(Step);
        });
    // A first painting asks for the sprites, and the wait lets them arrive, so that loading them
    // doesn't count as drawing.
    paint();
    engine::Sprites::Wait();
    const double drawn = Milliseconds([&] {
        for (int i = 0; i < 60; ++i) {
            frame();
            window.Show(paint());
        }
    });
    // The battle stands still here, so this is the cost of building the picture alone, without
    // stepping or showing it.
    const double painted = Milliseconds([&] {
        for (int i = 0; i < 60; ++i) paint();
    });
    fmt::print("{:.2f} ms a frame to paint\n", painted / 60);
    // 60 frames times 1000 ms, divided by the time taken: 1200 ms would be 50 frames a second.
    fmt::print("{:.0f} frames a second with their pictures, {} draw calls\n", 60e3 / drawn, paint().Batches().size());
    if (picture) window.Save(picture);
}

}  // namespace

int main(int count, char** arguments) {
    LoadGameTables();
    // A folder of its own under the system's temporary one keeps the bench away from a player's
    // saves. It's set before the database opens and removed after that has closed.
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "kelvrax-battlefield";
    engine::SaveFolder::Set(folder);
    DBComponent::Init("player");  // the player's settings say which numbers are shown
    engine::Random::Seed(3);
    Measure(count > 1 ? arguments[1] : nullptr);
    // Measure has returned by now, so its field and window are gone before the combat entities and
    // the app are taken down.
    CombatContext::Clear();
    App::Shutdown();
    DBComponent::Close();
    std::filesystem::remove_all(folder);
}
