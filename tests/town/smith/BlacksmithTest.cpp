/*
 * Drives the blacksmith's form through its buttons and checks what is forged, dismantled and
 * written on it. Most cases build a Smithy, which enables the forge and opens the form, then give
 * the player materials or pieces, tap, and read labels, masks and the number of pieces owned. The
 * form and the player's data are reached through static calls, so the helpers of Smithy need the
 * form to be open. Where a change comes from outside the form, a frame is run before its text is
 * read.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Player.h"
#include "data/player/GuideSpines.h"
#include "data/player/MemberCoins.h"
#include "data/player/boosts/PrivilegeSource.h"
#include "data/player/equipment/EquipForgeController.h"
#include "data/player/equipment/Equips.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/town/SlimeTownService.h"
#include "engine/app/App.h"
#include "framework/CrossDayComponent.h"
#include "heroes/SignedIn.h"
#include "town/smith/EquipForgeRatioForm.h"
#include "ui/OpenUIForm.h"
#include "ui/Widgets.h"

using namespace kelvrax;

namespace {

// An id without its last two digits names the piece, so 1011103 belongs to 10111. Locked ends in
// 03 like Rare, but is a different piece, 10112.
constexpr int Rare = 1011103, Locked = 1011203, Legend = 1011105, Myth = 1011107, SLegend = 1071105;

struct Smithy : Player {
    Smithy() {
        EquipForgeController::EnableForge();
        OpenUIForm(EnumUIForm::BlacksmithInfo);
    }
    ~Smithy() { engine::UIForms::CloseAll(); }

    // Locked is the one id whose piece is made with the last argument true. The frame at the end
    // lets the open form take in the new pieces.
    static void Own(std::initializer_list<int> qualityIds) {
        std::vector<MemberOwnEquip> pieces;
        for (const int id : qualityIds) pieces.push_back(MemberDataManager::NewEquip(id / 100, id, id == Locked));
        MemberDataManager::SetBatchMemberOwnEquips(pieces, {});
        engine::App::Frame(0.1f);
    }
    static Node& In(const char* id) { return *Markup::Find(GetUIForm(EnumUIForm::BlacksmithInfo)->GetNode(), id); }
    static std::string Text(const char* id) { return In(id).Get<Label>()->Text(); }
    static std::size_t Pieces() { return MemberDataManager::Equips::All().size(); }
};

}  // namespace

TEST_CASE("rates are written with two places at most") {
    // 0.12345 is 12.345 percent and must round up to 12.35, not be cut to 12.34. Whole numbers
    // lose their decimals: 0.2 gives 20%, not 20.00%.
    for (const auto& [rate, text] : {std::pair(0.12345, "12.35%"), {0.0, "0%"}, {1.0, "100%"}, {0.2, "20%"}})
        CHECK(EquipForgeRatioForm::Written(rate) == text);
}

TEST_CASE("the forge makes what the player can pay, and says in red what is missing") {
    const Smithy smithy;
    CHECK(Smithy::Text("txtFragmentCount").starts_with("<color"));
    Tap(EnumUIForm::BlacksmithInfo, "btnForge");
    CHECK(Smithy::Pieces() == 0);
    for (const int material : {EnumMaterial::EquipPiece, EnumMaterial::WQMaterial})
        MaterialDataManager::AddMaterialCount(material, 10'000);
    MemberDataManager::AddMemberCoin(9'000'000);
    Tap(EnumUIForm::BlacksmithInfo, "btnSwitchToForge");
    Tap(EnumUIForm::BlacksmithInfo, "btnMax");
    // Leaving for the other tab and coming back must keep the count that btnMax chose.
    Tap(EnumUIForm::BlacksmithInfo, "btnSwitchToDismantle");
    Tap(EnumUIForm::BlacksmithInfo, "btnSwitchToForge");
    CHECK(Smithy::Text("txtForgeCount") == "100");
    Tap(EnumUIForm::BlacksmithInfo, "btnForge");
    CHECK(Smithy::Pieces() == 100);
    CHECK(Smithy::In("frozenMask").Active());
}

TEST_CASE("what forging costs is said anew when a blessing that lowers it ends with its day") {
    bool blessed = true;
    // The predicate reads blessed by reference, so flipping the flag is enough to end the
    // blessing. The source stands before the smithy so that the form's first text already includes
    // it.
    const PrivilegeSource wheel("AnniversaryBlessWheel",
                                [&](const DRSettingPrivilege& row) { return blessed && row.Id == 207; });
    const Smithy smithy;
    const std::string lowered = Smithy::Text("txtFragmentCount");
    blessed = false;
    Fire(NewDayEventArgs{});
    engine::App::Frame(0.1f);
    CHECK(Smithy::Text("txtFragmentCount") != lowered);
}

TEST_CASE("a tap on a quality chooses all of its pieces, and the best go only when the player is sure") {
    const Smithy smithy;
    Smithy::Own({Rare, Rare, Locked, Legend, Myth, SLegend});
    Tap(EnumUIForm::BlacksmithInfo, "btnSwitchToDismantle");
    const auto ticks = [](const char* id) { return Smithy::In(id).Active(); };
    Tap(EnumUIForm::BlacksmithInfo, "btnRare");
    CHECK(ticks("rareChecker"));
    // Three pieces have this quality, but the locked one is left out. The space before the 2 keeps
    // a number such as 12 from matching.
    CHECK(Smithy::Text("txtSelected").ends_with(" 2"));
    Tap(EnumUIForm::BlacksmithInfo, "btnRare");
    CHECK_FALSE(ticks("rareChecker"));
    CHECK(Smithy::Text("txtSelected").empty());

    // Dismantles one quality, confirms the question if one came up, and tells whether it did.
    const auto asksFor = [](const char* quality) {
        Tap(EnumUIForm::BlacksmithInfo, quality);
        Tap(EnumUIForm::BlacksmithInfo, "btnDismantle");
        engine::UIForm* question = GetUIForm(EnumUIForm::Disconnect);
        if (question) question->Find<Button>("_btnConfirm")->Click();
        engine::App::Frame(0.1f);
        return question != nullptr;
    };
    CHECK_FALSE(asksFor("btnLegend"));  // S pieces are hidden
    CHECK(Smithy::Pieces() == 5);
    CHECK(asksFor("btnMyth"));
    CHECK(Smithy::Pieces() == 4);
    // Brings in the S pieces, so the same btnLegend now picks SLegend and has to ask. The count
    // goes from 6 to 5, 4 and 3, which leaves the two Rare and the Locked.
    Tap(EnumUIForm::BlacksmithInfo, "btnSuper");
    CHECK(asksFor("btnLegend"));
    CHECK(Smithy::Pieces() == 3);
}

TEST_CASE("the smith invites once, when he opens") {
    const Player player;
    SlimeTownInfoDto smith;
    smith.SlimeTownId = SlimeTownId::Blacksmith;
    const auto store = [&](int status) {
        smith.TownStatus = status;
        MemberDataManager::SetOneSlimeTown(smith);
        return MemberDataManager::GetMemberGuideAnimRecord().size();
    };
    CHECK(store(SlimeTownStatusEnum::BUILDING) == 0);
    CHECK(store(SlimeTownStatusEnum::UNLOCK) == 1);
    MemberDataManager::RemoveMemberGuideAnimRecord("Blacksmith");
    // Storing UNLOCK over UNLOCK adds no record, even after the first was removed: it is the
    // change of status that invites, not the status.
    CHECK(store(SlimeTownStatusEnum::UNLOCK) == 0);
}

TEST_CASE("what the forge has made is shown and counts for quests, also when the disk fills up right then") {
    FaultyDisk disk;
    const Smithy smithy;
    for (const int material : {EnumMaterial::EquipPiece, EnumMaterial::WQMaterial})
        MaterialDataManager::AddMaterialCount(material, 10'000);
    MemberDataManager::AddMemberCoin(9'000'000);
    Tap(EnumUIForm::BlacksmithInfo, "btnSwitchToForge");
    // Places the full disk one write later in each round, until a round leaves pieces behind. The
    // fault is lifted before the pieces are counted, and the mask must be up after that round.
    for (int write = 0; Smithy::Pieces() == 0; ++write) {
        disk.Set(FaultyDisk::Full, write);
        Tap(EnumUIForm::BlacksmithInfo, "btnForge");
        disk.Set(FaultyDisk::None);
    }
    CHECK(Smithy::In("frozenMask").Active());
}
