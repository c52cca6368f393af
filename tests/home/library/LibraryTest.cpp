/*
 * Covers the library of enemies from the stored records up to the forms. Unlocked enemies become
 * entries that are sorted, rewarded and paged through, and the last test follows the form that
 * introduces a new enemy while the battle is paused.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/LibraryService.h"
#include "data/player/MemberEnemyUnlockedDto.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/app/App.h"
#include "framework/events/BattleEvents.h"
#include "home/library/LibraryController.h"
#include "ui/OpenUIForm.h"
#include "ui/Widgets.h"

using namespace kelvrax;

namespace {

// The id must be in the list, since a miss would dereference end(). The result refers into the
// caller's vector, so with a temporary it may be used only within the same expression.
const LibraryDto& EntryOf(const std::vector<LibraryDto>& entries, int libraryId) {
    return *std::ranges::find(entries, libraryId, [](const LibraryDto& entry) { return entry.Row->Id; });
}

}  // namespace

TEST_CASE("enemies that were met stand first, and each brings its gems once") {
    Player file;
    LibraryService::UnlockEnemy(130);  // the king comes in it
    LibraryService::UnlockEnemy(130);
    const std::vector<LibraryDto> entries = LibraryController::FindMemberLibraryDto();
    const auto met = std::ranges::count_if(entries, &LibraryDto::Met);
    REQUIRE(met > 0);
    // Partitioned means that no unmet enemy stands before a met one. That is what lets front()
    // serve as a met enemy and back() as an unmet one below.
    CHECK(std::ranges::is_partitioned(entries, &LibraryDto::Met));
    CHECK(std::ssize(UnlockedEnemies::All()) == met);

    const int first = entries.front().Row->Id, unknown = entries.back().Row->Id;
    CHECK(LibraryController::ReviceReward(first).size() == 1);
    CHECK(LibraryController::ReviceReward(first).empty());
    CHECK(LibraryController::ReviceReward(unknown).empty());
    // Three claims were tried, but the repeated one and the one for an unmet enemy add nothing, so
    // the balance is a single reward.
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == LibraryController::Gems);
    CHECK(EntryOf(LibraryController::FindMemberLibraryDto(), first).status == 2);
}

TEST_CASE("the arrows of an enemy's page lead only to those that the player has met") {
    Player file;
    // An empty change is enough to store a record, and a stored record makes the enemy count as
    // met.
    UnlockedEnemies::Change(101, [](MemberEnemyUnlockedDto&) {});
    UnlockedEnemies::Change(404, [](MemberEnemyUnlockedDto&) {});  // it may stun
    const auto shows = [](const char* id) { return GetUIForm(EnumUIForm::LibraryDetail)->Bind<Node>(id).Active(); };
    OpenUIForm(EnumUIForm::LibraryDetail, LibraryController::FindMemberLibraryDto().front());
    // With two enemies met, the first page has no left arrow and the second no right one, whatever
    // unmet enemies lie between 101 and 404.
    CHECK(std::tuple(shows("LeftBtn"), shows("RightBtn"), shows("debuffBg")) == std::tuple(false, true, false));
    GetUIForm(EnumUIForm::LibraryDetail)->Bind<Button>("RightBtn").Click();
    CHECK(std::tuple(shows("LeftBtn"), shows("RightBtn"), shows("debuffBg")) == std::tuple(true, false, true));
    // Turning to the page is enough to set the stored Status, while the gems are still there to be
    // taken.
    CHECK(UnlockedEnemies::Find(404).Status == 2);
    CHECK(shows("GetDiamond"));
    engine::UIForms::CloseAll();
}

TEST_CASE("a new enemy stops the battle at once, and is introduced when it has been marked on the field") {
    Player file;
    int pauses = 0;
    // The subscription has to exist before the form opens, because the pause is fired during the
    // opening and is checked before any frame runs.
    const auto listening = engine::Events::Subscribe<PauseEventArgs>([&](const PauseEventArgs&) { ++pauses; });
    OpenUIForm(EnumUIForm::NewEnemy, NewEnemyTipEventArgs{.EnemyType = "Elite", .EnemyId = 5030105});
    engine::UIForm& form = *GetUIForm(EnumUIForm::NewEnemy);
    const auto shows = [&](const char* id) { return form.Bind<Node>(id).Active(); };
    CHECK(pauses == 1);
    CHECK(std::tuple(shows("balckNode"), shows("btnClose"), shows("Elite")) == std::tuple(false, false, true));
    // 30 frames of 1/20 s make 1.5 seconds, enough for the marking to end and the introduction
    // with its close button to appear.
    for (int frame = 0; frame < 30; ++frame) {
        engine::App::Frame(1 / 20.0f);
        engine::App::FrameEnd();
    }
    CHECK(std::tuple(shows("balckNode"), shows("btnClose")) == std::tuple(true, true));
    engine::UIForms::CloseAll();
}
