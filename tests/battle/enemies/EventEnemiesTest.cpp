// Those who come with events and leagues
#include "LiveThrough.h"
#include "data/player/Value.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

TEST_CASE("A fallen skull warrior rises again as long as another one is ready, and leaves its coins only once") {
    EnemyField field({101});
    field.Wave().doNextWave();
    field.Hero().SetTowerSeal();
    const engine::Ref<EntityEnemy> fallen(field.Add(2101, {5, 5})), other(field.Add(2101, {5, 6}));
    CHECK(fallen->CanDropItem());
    // With the other warrior still standing, this death is only a fall: within 2 seconds the same
    // entity is back at full health, but CanDropItem now stays false.
    fallen->DieNow();
    field.Run(2);
    REQUIRE(fallen);
    CHECK(!fallen->IsDead());
    CHECK(fallen->HP() == fallen->MaxHP());
    CHECK(!fallen->CanDropItem());

    other->DieNow();  // the risen one calls it back, and then nobody is ready
    field.Run(2);
    REQUIRE(other);
    CHECK(!other->IsDead());
    // Both have used up their return, so nobody is left to call this one back and its Ref turns
    // empty.
    fallen->DieNow();
    field.Run(2);
    CHECK(!fallen);
}

TEST_CASE("The day's party crashers are counted") {
    struct Mine final : Arena {
        using Arena::Arena;
        BattleOwner& Owner() const override { return me; }
        mutable ThisPlayer me{*this};
    };
    EnemyField field({101});
    // The field's own arena is swapped for one that ThisPlayer owns, and it is entered before the
    // three enemies join.
    field.arena = std::make_unique<Mine>(Trial{});
    field.arena->OnEnter();
    for (int i = 0; i < 3; ++i) field.Add(110001, {5, 5});
    // The count is read under the server's date, so exactly 3 also means that it started the day
    // at zero.
    CHECK(Value<int>{"monster.gala.c."}.Get(ServerTimeComponent::GetServerDateStr()) == 3);
}
