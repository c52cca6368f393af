/*
 * Checks how statuses on a fighter stack, run out and end, by reading its attack value and a log
 * of the names that ended. The fixture is itself the enemy's body, so a removal reaches
 * OnRemoveStatus, which logs the name and then runs a hook that a test can swap. Time passes
 * through MasterEntity::Update.
 */
#include <doctest/doctest.h>

#include "../../data/tables/GameTables.h"
#include "../combat/Fight.h"
#include "battle/abilities/StatusEffects.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/combat/MasterEntity.h"
#include "data/tables/skills/DataChildStatusConfig.h"

using namespace kelvrax;

namespace {

struct Bearer : Fight, CombatBody {
    std::string ended;
    std::function<void()> onEnd = [] {};

    Bearer() {
        LoadGameTables();
        enemy.SetBody(this);
        Set(enemy, AttributeType::Attack, 100);
    }
    void OnRemoveStatus(const RemoveStatusEvent& event) override {
        ended += event.Status.Name + " ";
        onEnd();
    }
    float Attack() { return enemy.AttributeValue(AttributeType::Attack); }
};

// Statuses that come with others, which no row has so far
struct Family {
    explicit Family(const std::vector<DRChildStatusConfig>& rows) { Read(rows); }
    // The tables are shared by all tests in the process, so the child rows are emptied again here;
    // otherwise DeathHarvest would keep its children in later tests.
    ~Family() { Read({}); }
    static void Read(const std::vector<DRChildStatusConfig>& rows) {
        DataTable& table = *GetData<DataChildStatusConfig>().Tables()[0];
        table.Clear();
        table.Read(TableFile(rows));
        // Reloaded after the table is filled, so that the effects are built with the new rows.
        GetData<DataStatusEffects>().Unload();
        GetData<DataStatusEffects>().Preload();
        GetData<DataStatusEffects>().Load();
    }
};

}  // namespace

TEST_CASE_FIXTURE(Bearer, "Statuses go from the oldest on, or only those that harm") {
    for (const float value : {1.f, 10.f, 100.f, 1000.f}) enemy.AddStatus({.Name = "DeathHarvest", .Value = value});
    enemy.AddStatus({.Name = "Silence"}, &hero);
    // The four values add up to an attack of 1211; the two oldest, 1 and 10, go, which leaves 100
    // + 100 + 1000.
    enemy.RemoveStatusNum("DeathHarvest", 2);
    CHECK(Attack() == 1200);
    enemy.RemoveAllDebuffStatus();
    CHECK(enemy.TotalActionControlType() == ActionControlType::None);
    CHECK(enemy.GetStatusNum("DeathHarvest") == 2);
    enemy.OnStatusRemove("DeathHarvest");
    CHECK(Attack() == 100);
    CHECK(ended == "DeathHarvest DeathHarvest Silence DeathHarvest DeathHarvest ");
}

TEST_CASE_FIXTURE(Bearer, "A status brings others along, and takes them with it") {
    const int parent = GetData<DataStatusConfig>().GetData("DeathHarvest")->Id;
    const Family family(
        {{.Id = parent, .ChildStatus1 = "DeathPlunder", .Status1KV1 = "变动数值=5", .ChildStatus2 = "Vertigo"}});
    // The parent adds 20 and its first child 5, hence 125, while the second child stops movement.
    // The children have no time of their own here and end with the parent, before it in the log.
    enemy.AddStatus({.Name = "DeathHarvest", .Value = 20, .Seconds = 1});
    CHECK(Attack() == 125);
    CHECK_FALSE(enemy.CanMove());
    MasterEntity::Update(0.5f);
    CHECK(enemy.GetStatusTimePercent("DeathHarvest") == 0.5f);
    MasterEntity::Update(0.5f);
    CHECK(Attack() == 100);
    CHECK(enemy.CanMove());
    CHECK(ended == "DeathPlunder Vertigo DeathHarvest ");
}

TEST_CASE_FIXTURE(Bearer, "Bearers can go, fail or get new statuses while one ends") {
    for (const float seconds : {1.f, 1.f, 2.f})
        enemy.AddStatus({.Name = "DeathHarvest", .Value = 20, .Seconds = seconds});
    SUBCASE("it goes") {
        const engine::Ref<CombatEntity> bearer = enemy;
        // Two statuses are due in the same update, but the first one's end destroys their bearer,
        // so the second is no longer told.
        onEnd = [&] { enemy.Destroy(); };
        MasterEntity::Update(1);
        CHECK(ended == "DeathHarvest ");
        CHECK_FALSE(bearer);
        MasterEntity::Update(1);
    }
    SUBCASE("it fails") {
        onEnd = [] { throw std::runtime_error("the icon is missing"); };
        // The exception must not keep the other due status alive: 100 + 20 is what the two-second
        // one leaves.
        MasterEntity::Update(1);
        CHECK(Attack() == 120);
    }
    SUBCASE("it gets another") {
        // Both statuses that end add a DeathPlunder, yet its 3 counts once: 100 + 20 + 3.
        onEnd = [&] { enemy.AddStatus({.Name = "DeathPlunder", .Value = 3, .Seconds = 0.5f}); };
        MasterEntity::Update(1);
        CHECK(Attack() == 123);
        // Without this, the end of DeathPlunder would add the next one.
        onEnd = [] {};
        MasterEntity::Update(0.5f);
        CHECK(Attack() == 120);
    }
}
