/*
 * Takes runes through the forms in which they are seen: the bag on the equipment page, the detail
 * with its embed and lock buttons, and the refine form. The tests add runes straight to the
 * player's data, open a form and compare what it shows with what InscriptionDataManager holds. The
 * cases that use the bag set rune.unlock first and let the frames pass in which the lock comes
 * off. Some data is changed while a form is open, which has to follow without being opened again.
 */
#include <doctest/doctest.h>

#include "Finger.h"
#include "data/player/Value.h"
#include "data/player/boosts/PrivilegeSource.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/talents/Talents.h"
#include "engine/app/TapClose.h"
#include "engine/ui/ScrollView.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/NavigationEvents.h"
#include "heroes/SignedIn.h"
#include "ui/items/EquipMentItem.h"
#include "ui/items/RuneItem.h"

using namespace kelvrax;

namespace {

constexpr auto Frames = SignedIn::Frames;
constexpr auto Part = SignedIn::Part;
// Looks the list up at each call, so no reference to it is kept while the forms change. The
// equipment page has to be open.
auto& Bag() {
    return GetUIForm(EnumUIForm::HomeEquip)->Bind<ViewAreaLoadGrid<RuneItemData>>("runeList");
}
void TapRune(int index) {
    Markup::Find(Bag().ViewOf(index)->GetNode(), "btnRune")->Get<Button>()->Click();
    Frames(3);
}

}  // namespace

TEST_CASE("runes go from the bag into worn equipment, and one makes room for its like") {
    const SignedIn player;
    MemberDataManager::CompleteTalents();
    Value<bool>{"rune.unlock"}.Set(true);
    MemberDataManager::SetMemberOwnEquips({{{}, "a", 10111, 1, 1011104}});
    const auto& rows = GetData<DataSettingInscriptionLoader>();
    // The order matters below: runes[0] and runes[1] are both for WUQI and compete for one place,
    // while runes[2], for YIFU, drops out once the bag is narrowed to weapons.
    const auto runes =
        InscriptionDataManager::AddAll({rows.GetById(16, EquipPartEnum::WUQI), rows.GetById(15, EquipPartEnum::WUQI),
                                        rows.GetById(15, EquipPartEnum::YIFU)});
    OpenUIForm(EnumUIForm::HomeEquip, QuestGoToPagesEventArgs{});
    Frames(40);  // the lock comes off
    CHECK_FALSE(Part(EnumUIForm::HomeEquip, "lockRune").Active());
    Tap(EnumUIForm::HomeEquip, "btnRune");
    CHECK(Bag().Count() == 3);
    Tap(EnumUIForm::HomeEquip, "btnChoiceSlot");
    Frames(1);
    // The first close goes to the topmost open thing, the list of slots, and must leave the page
    // beneath it open.
    CHECK(engine::TapClose());  // only the open list
    CHECK_FALSE(Part(EnumUIForm::HomeEquip, "choiceSlotNode").Active());
    REQUIRE(HasUIForm(EnumUIForm::HomeEquip));
    Tap(EnumUIForm::HomeEquip, "btnWeapon");
    REQUIRE(Bag().Count() == 2);

    TapRune(0);
    // No equipment is worn yet, so the tap changes nothing and the detail stays open. Once the
    // piece is put on, the same open form does embed the rune.
    Tap(EnumUIForm::mingwenDetail, "btnMythicEmbed");
    REQUIRE(HasUIForm(EnumUIForm::mingwenDetail));  // there is nothing to set it into
    EquipController::Equip(*EquipController::FindMemberEquipList().front());
    Tap(EnumUIForm::mingwenDetail, "btnMythicEmbed");
    CHECK_FALSE(HasUIForm(EnumUIForm::mingwenDetail));
    CHECK(InscriptionDataManager::GetById(runes[0].Id)->IsEquipped);
    // An embedded rune leaves the bag: of the two weapon runes only runes[1] is left, and it is
    // now at index 0.
    REQUIRE(Bag().Count() == 1);

    // Opens the worn weapon and tells whether the rune lock is still drawn. The first opening
    // shows it and lets it come off; the second must no longer have it.
    const auto openPiece = [] {
        auto& weapon = GetUIForm(EnumUIForm::HomeEquip)->Bind<List<EquipMentItemData>>("WuQi");
        Markup::Find(weapon.Views()[0]->GetNode(), "onClickItem")->Get<Button>()->Click();
        Frames(3);
        return Part(EnumUIForm::EquipLevelUp, "lockRune").Active();
    };
    CHECK(openPiece());  // its lock comes off as well
    Frames(40);
    Tap(EnumUIForm::EquipLevelUp, "BtnOnClose");
    CHECK_FALSE(openPiece());
    Tap(EnumUIForm::EquipLevelUp, "BtnOnClose");

    TapRune(0);
    CHECK(Bag().ItemsData()[0].Selected);
    // Two quick taps have to count as one. If both did, the second would undo the first and the
    // rune would be unlocked again.
    TapTwice(Part(EnumUIForm::mingwenDetail, "btnLock"));
    CHECK(Bag().ItemsData()[0].Rune->Locked);
    CHECK_FALSE(Part(EnumUIForm::mingwenDetail, "btnRefine").Active());
    Tap(EnumUIForm::mingwenDetail, "btnMythicEmbed");
    // The tip in the detail of runes[1] has to stay whether or not the embedded runes[0] is
    // locked.
    for (const bool locked : {true, false}) {  // of the one in the socket
        InscriptionDataManager::SetLock(runes[0].Id, locked);
        Frames(1);
        CHECK(Part(EnumUIForm::mingwenDetail, "tipsNode").Active());
    }
    // The rune is changed behind the open detail, which has to drop its tip within one frame.
    InscriptionDataManager::Become(runes[1].Id, *rows.GetById(15, EquipPartEnum::WUQI));  // it was refined meanwhile
    Frames(1);
    CHECK_FALSE(Part(EnumUIForm::mingwenDetail, "tipsNode").Active());
    Tap(EnumUIForm::mingwenDetail, "btnMythicEmbed");
    Tap(EnumUIForm::mingwenDetail, "btnMythicEmbed");
    // The two have changed places: runes[1] is in socket 0 and runes[0] is back in the bag. Index
    // 0 is thus another rune than the one tapped, and the mark of the selection must not pass to
    // it.
    CHECK(InscriptionDataManager::GetById(runes[1].Id)->EquipSocketId == 0);
    CHECK_FALSE(InscriptionDataManager::GetById(runes[0].Id)->IsEquipped);
    REQUIRE(Bag().Count() == 1);
    CHECK(Bag().ItemsData()[0].Rune->Id == runes[0].Id);
    CHECK_FALSE(Bag().ItemsData()[0].Selected);
    engine::UIForms::CloseAll();
}

TEST_CASE("the bag of runes stands still when one is tapped, also if it is alone in the last row") {
    const SignedIn player;
    MemberDataManager::CompleteTalents();
    Value<bool>{"rune.unlock"}.Set(true);
    InscriptionDataManager::AddAll(
        std::vector(43, GetData<DataSettingInscriptionLoader>().GetById(15, EquipPartEnum::WUQI)));
    OpenUIForm(EnumUIForm::HomeEquip, QuestGoToPagesEventArgs{});
    Frames(40);
    Tap(EnumUIForm::HomeEquip, "btnRune");
    auto& scroll = *Bag().GetNode().GetInParents<engine::ScrollView>();
    // Position 0 is the lower end of the list, which the offset above 0 confirms. If all runes
    // fitted on the screen, there would be nothing to scroll and the test would prove nothing.
    scroll.SetPosition({0, 0});
    Frames(3);
    const float end = scroll.Offset().y;
    REQUIRE(end > 0);
    TapRune(42);
    CHECK(Bag().ItemsData()[42].Selected);
    // Compared exactly, since the list must not move at all, not even by a fraction.
    CHECK(scroll.Offset().y == end);
    engine::UIForms::CloseAll();
}

TEST_CASE("what refining costs is said anew when a blessing that lowers it ends with its day") {
    bool blessed = true;
    // The source asks the lambda, which reads blessed by reference, so the test can end the
    // blessing later by changing the variable. It has to be declared before the source, so that it
    // outlives it.
    const PrivilegeSource wheel("AnniversaryBlessWheel",
                                [&](const DRSettingPrivilege& row) { return blessed && row.Id == 209; });
    const SignedIn player;
    const auto myths = GetData<DataSettingInscriptionLoader>().ListByQuality(InscriptionQualityEnum::Myth);
    OpenUIForm(EnumUIForm::RefineDetail, InscriptionDataManager::AddAll({myths.front()}).front());
    CHECK(SignedIn::Text(EnumUIForm::RefineDetail, "refine_num").ends_with("/3"));
    blessed = false;
    // Changing the variable tells nobody. The new day is what makes the open form ask again, and
    // the cost goes from 3 to 6.
    Fire(NewDayEventArgs{});
    Frames(1);
    CHECK(SignedIn::Text(EnumUIForm::RefineDetail, "refine_num").ends_with("/6"));
}

TEST_CASE("a rune says that its talent has to be unlocked, until it is") {
    constexpr int Dodge = 1023;
    const SignedIn player;
    MemberDataManager::CompleteTalents();
    const auto rows = GetData<DataSettingInscriptionLoader>().ListByQuality(InscriptionQualityEnum::Myth);
    // Finds the first mythic rune whose talent is Dodge by comparing the TalentId of each row.
    const auto row = std::ranges::find(rows, Dodge, [](const auto* rune) { return rune->Attribution.TalentId; });
    const MemberInscriptionDto rune = InscriptionDataManager::AddAll({*row}).front();
    // Opens the form anew for each reading, always with the same copy of the rune, so a difference
    // between two texts can only come from the talent.
    const auto read = [&] {
        OpenUIForm(EnumUIForm::RefineDetail, rune);
        const std::string text = SignedIn::Text(EnumUIForm::RefineDetail, "runeDesc");
        engine::UIForms::CloseAll();
        return text;
    };
    const std::string plain = engine::Texts::Get("Entry/" + rune.Description);
    // CompleteTalents doesn't include this talent, or the text would be the plain one from the
    // start. Level 1 of it is enough to remove the addition.
    CHECK(read() != plain);
    MemberDataManager::SetTalent(Dodge, 1);
    CHECK(read() == plain);
}
