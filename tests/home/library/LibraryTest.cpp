#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/LibraryService.h"
#include "data/player/MemberEnemyUnlockedDto.h"
#include "data/player/materials/MaterialDataManager.h"
#include "home/library/LibraryController.h"
#include "ui/OpenUIForm.h"
#include "ui/Widgets.h"

using namespace kelvrax;

namespace {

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
    CHECK(std::ranges::is_partitioned(entries, &LibraryDto::Met));
    CHECK(std::ssize(UnlockedEnemies::All()) == met);

    const int first = entries.front().Row->Id, unknown = entries.back().Row->Id;
    CHECK(LibraryController::ReviceReward(first).size() == 1);
    CHECK(LibraryController::ReviceReward(first).empty());
    CHECK(LibraryController::ReviceReward(unknown).empty());
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == LibraryController::Gems);
    CHECK(EntryOf(LibraryController::FindMemberLibraryDto(), first).status == 2);
}

TEST_CASE("the arrows of an enemy's page lead only to those that the player has met") {
    Player file;
    UnlockedEnemies::Change(101, [](MemberEnemyUnlockedDto&) {});
    UnlockedEnemies::Change(404, [](MemberEnemyUnlockedDto&) {});  // it may stun
    const auto shows = [](const char* id) { return GetUIForm(EnumUIForm::LibraryDetail)->Bind<Node>(id).Active(); };
    OpenUIForm(EnumUIForm::LibraryDetail, LibraryController::FindMemberLibraryDto().front());
    CHECK(std::tuple(shows("LeftBtn"), shows("RightBtn"), shows("debuffBg")) == std::tuple(false, true, false));
    GetUIForm(EnumUIForm::LibraryDetail)->Bind<Button>("RightBtn").Click();
    CHECK(std::tuple(shows("LeftBtn"), shows("RightBtn"), shows("debuffBg")) == std::tuple(true, false, true));
    CHECK(UnlockedEnemies::Find(404).Status == 2);
    CHECK(shows("GetDiamond"));
    engine::UIForms::CloseAll();
}
