/*
 * Runs the merging of equipment against real game tables, a player file and a test server. Each
 * case fills the pack through the fixture, wears pieces by id, merges them, and reads the pack
 * back as one line of text. The worn set keeps its own record of a piece's quality, so some cases
 * look at both places after a merge. Merges that cost essence go through a coroutine and need
 * frames to finish.
 */
#include "data/player/equipment/EquipMerging.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "data/player/equipment/Equips.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/Wallet.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/app/Scope.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

// The server and the file are members, so both exist before the constructor body loads tables,
// signs in and sets up materials.
struct Smith {
    TestServer server;
    PlayerFile file;

    Smith() {
        LoadGameTables();
        TestServer::SignIn("ann");
        MaterialDataManager::InitMaterial();
    }

    // "abc" are three pieces of this kind.
    static void Own(const std::vector<std::pair<std::string, int>>& kinds) {
        // Each letter becomes the id of one piece at level 1. The kind is the quality id without
        // its last two digits: 1011101 / 100 = 10111.
        std::vector<MemberOwnEquip> pieces;
        for (const auto& [ids, qualityId] : kinds)
            for (const char id : ids) pieces.push_back({{}, std::string(1, id), qualityId / 100, 1, qualityId});
        // This replaces the whole pack, so nothing of an earlier call or table row is left in it.
        SetMemberOwnEquips(pieces);
    }
    // Every entry ends with a blank, the last one too, so expected texts must end with one.
    static std::string Pack() {  // "a:1011102 …"
        std::string pack;
        for (const auto& [id, piece] : Equips::All())
            pack += fmt::format("{}:{} ", piece.BackEquipId, piece.EquipmentQualityId);
        return pack;
    }
    // An id that isn't in the pack wears nothing and reports nothing.
    static void Wear(const std::string& id) {
        for (const auto& piece : EquipController::FindMemberEquipList())
            if (piece->BackEquipId == id) EquipController::Equip(*piece);
    }
    // The strings are taken by value because the coroutine may go on after the caller's arguments
    // are gone. A refusal writes -1, so an outcome that started at 0 still means "not finished".
    static engine::Task<> Merge(std::string main, std::vector<std::string> others, int* outcome) {
        const auto merged = co_await EquipMerging::MergeEquip(std::move(main), std::move(others));
        *outcome = merged ? merged->EquipmentQualityId : -1;
    }
};

}  // namespace

TEST_CASE("which pieces make a better one") {
    Smith smith;
    // Quality 1 needs two other copies: a piece named twice, the main piece itself or an unknown
    // id doesn't count. An id is set, part and quality, so 1021106 is another set's part 11 and
    // will do at quality 6, while 1021206 is part 12 and won't. 1011112 has no better quality
    // above it.
    const struct {
        std::vector<std::pair<std::string, int>> owned;
        std::string main;
        std::vector<std::string> others;
        bool merge;
    } cases[] = {
        {{{"abc", 1011101}}, "a", {"b", "c"}, true},
        {{{"abc", 1011101}}, "a", {"b"}, false},
        {{{"abc", 1011101}}, "a", {"b", "b"}, false},
        {{{"abc", 1011101}}, "a", {"a", "c"}, false},
        {{{"abc", 1011101}}, "a", {"b", "x"}, false},
        {{{"ab", 1011101}, {"c", 1021101}}, "a", {"b", "c"}, false},  // copies only
        {{{"ab", 1011106}, {"c", 1021106}}, "a", {"b", "c"}, true},   // mythical ones aren't particular
        {{{"ab", 1011106}, {"c", 1021206}}, "a", {"b", "c"}, false},
        {{{"a", 1011109}, {"b", 1021109}}, "a", {"b"}, false},  // costs essence
        {{{"ab", 1011112}}, "a", {"b"}, false},
    };
    for (const auto& [owned, main, others, merge] : cases) {
        Smith::Own(owned);
        CAPTURE(Smith::Pack());
        CHECK(EquipMerging::CheckCanMerge(main, others) == merge);
    }
}

TEST_CASE("quests for worn pieces of a quality count those that became it by a merge") {
    Smith smith;
    TaskComponent::Instance();
    Smith::Own({{"abc", 1011102}});
    Smith::Wear("b");
    // The record is looked up anew on each call, since the merge changes its count in between.
    const auto rare = [] { return Records<&TaskConditionDto::key>::Find("NBEquipRareEquipment").conditionRes; };
    CHECK(rare() == 0);
    // The worn b is the piece that stays. It goes from 1011102 to 1011103, which is the first rare
    // quality, so the count goes from 0 to 1.
    CHECK(EquipMerging::OneClickSynthesis());
    CHECK(rare() == 1);
}

TEST_CASE("a merge keeps its main piece where it is worn, and pays its essence with it") {
    Smith smith;
    // Declared after the smith, so it is destroyed before the server and the file.
    engine::Scope scope;
    int outcome = 0;
    Smith::Own({{"abc", 1011105}});
    Smith::Wear("b");
    CHECK_FALSE(EquipMerging::CheckCanMerge("a", {"b", "c"}));  // what is worn isn't used up
    scope.Run(Smith::Merge("b", {"a", "c"}, &outcome));
    // No frame has run since the start: a merge without a price has its outcome as soon as Run
    // returns.
    CHECK(outcome == 1011106);
    CHECK(Smith::Pack() == "b:1011106 ");
    // The worn record has to follow the pack, or the player would go on fighting with the old
    // quality.
    CHECK(MemberEquipDataManager::Find("b")->EquipmentQualityId == 1011106);

    Smith::Own({{"x", 1011109}, {"y", 1021109}});
    // The merge costs 40, which leaves 5 of the 45.
    MaterialDataManager::AddMaterialCount(EnumMaterial::EtherEssence, 45);
    // Back to 0, or the wait below would end at once on the first merge's result.
    outcome = 0;
    scope.Run(Smith::Merge("x", {"y"}, &outcome));
    // The paid merge only goes on while frames run. A refusal would end the wait too, with -1, and
    // fail the next check.
    REQUIRE(HttpPeer::WaitFor([&] {
        engine::App::Frame(0.05f);
        return outcome != 0;
    }));
    CHECK(outcome == 1011110);
    CHECK(Smith::Pack() == "x:1011110 ");
    CHECK(Wallet::Balance(EnumMaterial::EtherEssence) == 5);
}

TEST_CASE("a merge is promised by what its pieces give alone, also where a set raises the worn one") {
    Smith smith;
    Smith::Own({{"ab", 1011104}, {"c", 1011204}});
    Smith::Wear("a");
    Smith::Wear("c");  // two of the hunter's set
    // The two values below rely on this order: a, which is worn, comes first, and its loose twin b
    // second. They share a quality, so only the set can make them differ.
    const auto pack = EquipController::FindMemberEquipList();
    const double worn = EquipController::FindOneEquip(*pack[0]).EquipAttribute;
    const double loose = EquipController::FindOneEquip(*pack[1]).EquipAttribute;
    CHECK(worn > loose);
    CHECK(EquipMerging::FindNextEquipmentQualityDto(*pack[0])->Before.EquipAttribute == loose);
}

TEST_CASE("everything merges as far as it goes; what is worn or locked stays") {
    Smith smith;
    Smith::Own({{"abcdefghi", 1011101}, {"jkl", 1011204}, {"m", 1011204}, {"nop", 1011306}});
    Smith::Wear("e");
    Smith::Wear("k");
    UpdateEquip("m", [](MemberOwnEquip& piece) { piece.Lockin = 1; });
    CHECK(EquipMerging::CanAutoMerge());
    CHECK(EquipMerging::CanMerge());
    const auto candidates = EquipMerging::SelectEquips4Merge();
    // All 16 pieces but the locked m; worn ones are offered too.
    CHECK(candidates.size() == 15);
    CHECK(candidates.front().Piece->EquipmentQuality == "MYTH");

    const auto merged = EquipMerging::OneClickSynthesis();
    REQUIRE(merged);
    // Only the final pieces e and k are results. The five shown are all that was made on the way:
    // nine pieces give three of 1011102, those give one 1011103, and j, k and l give one 1011205.
    CHECK(merged->ResEquip.size() == 2);
    CHECK(merged->ShowEquip.size() == 5);
    CHECK(merged->ShowEquip.front()->EquipmentQuality == "EPIC");
    CHECK(Smith::Pack() == "e:1011103 k:1011205 m:1011204 n:1011306 o:1011306 p:1011306 ");
    CHECK(MemberEquipDataManager::Find("e")->EquipmentQualityId == 1011103);
    // The quality before the last step, not the 1011101 it started from.
    CHECK(Equips::Find("e").EquipmentQualityBefore == 1011102);
    CHECK_FALSE(EquipMerging::OneClickSynthesis());
    CHECK(EquipMerging::CanMerge());  // the mythical ones wait to be chosen
}

TEST_CASE("pieces that only a newer version knows stay as they are, and the others merge") {
    Smith smith;
    Smith::Own({{"abc", 1991101}});
    // Three equal copies would be enough, but their quality has no row in the tables.
    CHECK_FALSE(EquipMerging::CanAutoMerge());
    Smith::Own({{"abc", 1991101}, {"def", 1011101}});
    CHECK(EquipMerging::OneClickSynthesis());
    CHECK(Smith::Pack() == "a:1991101 b:1991101 c:1991101 d:1011102 ");
}
