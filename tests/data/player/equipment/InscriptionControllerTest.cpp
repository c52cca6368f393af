/*
 * Checks runes from merging and refining to wearing them on a part. The fixture adds rune records
 * to a signed-in player's file, and each case acts through the controller and reads the records
 * back. Presets refer to runes by record number, so using up or changing a rune must also clear it
 * there. The last case runs the start steps on records as old files held them.
 */
#include "data/player/equipment/InscriptionController.h"

#include <doctest/doctest.h>

#include "Launched.h"
#include "PlayerFile.h"
#include "TestServer.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/GearPresetsManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/app/Events.h"
#include "engine/app/Scope.h"
#include "framework/events/TaskRenewEventArgs.h"

using namespace kelvrax;
using enum EquipPartEnum;

namespace {

// The server and the file are members, so they are ready before the constructor signs in and sets
// up materials.
struct Runes {
    TestServer server;
    PlayerFile file;

    Runes() {
        LoadGameTables();
        TestServer::SignIn("ann");
        MaterialDataManager::InitMaterial();
    }
    // The count must be at least 1, since the last record is read without a check. A rune that has
    // no row for the part ends the test.
    static int Add(int rune, EquipPartEnum part, int count = 1) {  // the last one's record
        const auto* row = GetData<DataSettingInscriptionLoader>().GetById(rune, part);
        REQUIRE(row);
        const std::vector runes(static_cast<std::size_t>(count), row);
        return InscriptionDataManager::AddAll(runes).back().Id;
    }
    // Throws if there is no such rune, so a case can't go on with an empty record.
    static MemberInscriptionDto Get(int id) { return InscriptionDataManager::GetById(id).value(); }
    // Counts all runes by part number and quality, worn and locked ones too. The map sorts by that
    // text, which gives a fixed order to compare with.
    static std::string Count() {  // "11.Common:7 …"
        std::map<std::string, int> counts;
        for (const auto& rune : InscriptionDataManager::MemberInscriptions())
            ++counts[fmt::format("{}.{}", int(rune.EquipPartId), rec::NameOf(rune.InscriptionQuality))];
        std::string text;
        for (const auto& [kind, count] : counts) text += fmt::format("{}:{} ", kind, count);
        return text;
    }
    // The target must live until the coroutine is done, as the result is written only then.
    static engine::Task<> Refine(int id, std::optional<MemberInscriptionDto>* refined) {
        *refined = co_await InscriptionController::RefineInscription(id);
    }
};

}  // namespace

TEST_CASE("whole groups of loose runes become better ones, just once") {
    Runes runes;
    Runes::Add(11, WUQI, 7);
    Runes::Add(12, WUQI, 4);
    Runes::Add(11, YIFU, 3);
    const int locked = Runes::Add(15, HUFU, 7);
    // Locks just one of the seven. The other six are loose and still don't merge, so it is their
    // quality that keeps them.
    InscriptionDataManager::SetLock(locked, true);
    InscriptionDataManager::BindEquip(Runes::Add(11, YIFU), 0);
    const int kept = Runes::Add(11, YIFU);
    InscriptionDataManager::SetLock(kept, true);

    // Six of the seven common weapon runes, all four good ones and the three loose ones for the
    // clothes: common runes go in threes, good ones in fours.
    CHECK(InscriptionController::Calc4MergeAuto().size() == 13);
    const auto merged = InscriptionController::MergeAuto();
    CHECK(merged.used.size() == 13);
    CHECK(merged.made.size() == 4);
    // The two good weapon runes just made stay as they are, since new runes don't join another
    // merge in the same run. The two common ones left on part 12 are the worn and the locked one.
    CHECK(Runes::Count() == "11.Common:1 11.Good:2 11.Rare:1 12.Common:2 12.Good:1 14.Legend:7 ");
    CHECK_FALSE(InscriptionController::CanAutoMerge());
}

TEST_CASE("a preset forgets runes that are used up, whatever gets their number after them") {
    Runes runes;
    const int last = Runes::Add(11, WUQI, 3);
    GearPresetsManager::SetRunePreset(3, {.PartId = 11, .PresetIndex = 2, .MemberRuneId = last});
    CHECK(InscriptionController::MergeAuto().made.size() == 1);
    // The entry must go together with the rune. If it were only looked up later, a new rune with
    // the same number would slip into the plan.
    CHECK(GearPresetsManager::GetRunePreset(3).Presets.empty());
}

TEST_CASE("refining pays for another rune of the same kind, and plans forget the old one") {
    Runes runes;
    engine::Scope scope;
    const int id = Runes::Add(15, WUQI), common = Runes::Add(11, WUQI);
    GearPresetsManager::SetRunePreset(3, {.PartId = 11, .PresetIndex = 2, .MemberRuneId = id});
    // The refining goes on over some frames, so an empty result means that it was refused or
    // didn't finish within five of them.
    const auto refine = [&](int rune) {
        std::optional<MemberInscriptionDto> refined;
        scope.Run(Runes::Refine(rune, &refined));
        for (int i = 0; i < 5; ++i) engine::App::Frame(0.05f);
        return refined;
    };
    CHECK_FALSE(refine(id));  // too dear
    CHECK(Runes::Get(id).InscriptionId == 15);
    MaterialDataManager::AddMaterialCount(EnumMaterial::ManaPotion, 5);
    CHECK_FALSE(refine(common));
    InscriptionDataManager::SetLock(id, true);
    CHECK_FALSE(refine(id));
    InscriptionDataManager::SetLock(id, false);
    // The refusals so far have left the plan alone.
    CHECK(GearPresetsManager::GetRunePreset(3).Presets.size() == 1);

    const auto refined = refine(id);
    REQUIRE(refined);
    // The record keeps its number while its rune changes, so the plan would still find it and has
    // to be cleared on purpose.
    CHECK(refined->Id == id);
    CHECK(refined->InscriptionId != 15);
    CHECK(refined->InscriptionQuality == InscriptionQualityEnum::Legend);
    CHECK(refined->EquipPartId == WUQI);
    // One refining costs 2 of the 5; the refused ones cost nothing.
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::ManaPotion) == 3);
    CHECK(GearPresetsManager::GetRunePreset(3).Presets.empty());
}

TEST_CASE("a part wears each talent once") {
    Runes runes;
    engine::Scope scope;
    // Delivers older events before the counter listens, so that only those of this case count.
    engine::App::Frame(0.05f);  // what others have fired
    int myths = 0;
    scope.On<TaskRenewEventArgs>([&](const TaskRenewEventArgs&) { ++myths; });
    const int attack = Runes::Add(15, WUQI), better = Runes::Add(16, WUQI), health = Runes::Add(25, WUQI);
    CHECK(InscriptionController::EmbedToEquip(Runes::Get(attack), 0));
    // Runes 15 and 16 carry the same talent, so 16 can't join 15 from another socket. It can
    // replace it in socket 0, as the part then still has the talent once.
    CHECK_FALSE(InscriptionController::EmbedToEquip(Runes::Get(better), 1));
    CHECK(InscriptionController::EmbedToEquip(Runes::Get(health), 1));
    CHECK(InscriptionController::EmbedToEquip(Runes::Get(better), 0));  // in place of the other
    CHECK_FALSE(Runes::Get(attack).IsEquipped);
    CHECK(Runes::Get(better).EquipSocketId == 0);
    // Two sockets are filled but both are on the weapon, so there is one entry for each part and
    // not for each rune.
    CHECK(InscriptionController::FindAll().size() == 1);

    InscriptionController::RemoveFromEquip(Runes::Get(better));
    CHECK(InscriptionDataManager::ListByEquipPartId(WUQI).size() == 1);
    engine::App::Frame(0.05f);
    CHECK(myths == 1);  // taken off it is no new one
}

TEST_CASE("at the start, worn runes of old files stay with what is worn, and the better of two alike") {
    Runes runes;
    using Stored = Collection<MemberInscriptionDo>;
    MemberEquipDataManager::SetMemberWearEquips({{{}, "11", "sword", 10111, 1, 1011104}});
    const auto wear = [](int rune, int socket, const char* piece) {
        const int id = Runes::Add(rune, WUQI);
        // Written straight into the record, because wearing by the controller would refuse the
        // second rune of a talent.
        Stored::Change(id, [&](MemberInscriptionDo& stored) {
            stored.IsEquipped = true;
            stored.EquipSocketId = socket;
            stored.EquipBackId = piece;
        });
        return id;
    };
    // The first rune belongs to the sword worn on part 11, the second to a piece that isn't worn.
    // The next two belong to no piece and share a talent.
    const int kept = wear(25, 1, "sword"), lost = wear(45, 2, "another");
    const int worse = wear(15, 0, ""), better = wear(16, 3, "");
    RunStartSteps();
    CHECK(Runes::Get(kept).EquipSocketId == 1);
    // From now on the rune belongs to the part, so the piece it was bound to is forgotten.
    CHECK(Runes::Get(kept).EquipBackId.empty());
    CHECK_FALSE(Runes::Get(lost).IsEquipped);
    CHECK_FALSE(Runes::Get(worse).IsEquipped);
    CHECK(Runes::Get(better).IsEquipped);
}
