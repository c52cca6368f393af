/*
 * Plays the equipment pages as a player would: a signed-in player gets a set of pieces, the forms
 * are opened and tapped, and the results are read both from the labels and from the player's data.
 * Wardrobe fills the pack and does the taps, and frames are run after most actions so that the
 * forms can take in the change before they are read. The cases go from wearing and upgrading
 * through merging to taking a part back to its first level.
 */
#include "heroes/equipment/HomeEquip.h"

#include <doctest/doctest.h>

#include "data/player/GuideSpines.h"
#include "data/player/MemberCoins.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/EquipService.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/MergeManyPopupVO.h"
#include "data/player/talents/TalentController.h"
#include "data/player/talents/Talents.h"
#include "engine/ui/Pointer.h"
#include "framework/text/NumberUtil.h"
#include "heroes/SignedIn.h"
#include "ui/items/ItemWithTitle.h"
#include "ui/params/HeroParams.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

// Each character of a string becomes the id of one piece of the quality beside it, so {"ab",
// 1011104} puts the pieces "a" and "b" into the pack. The equipment id is the quality id without
// its last two digits: 1011104 / 100 = 10111.
struct Wardrobe : SignedIn {
    explicit Wardrobe(const std::vector<std::pair<std::string, int>>& owned) {
        CompleteTalents();
        std::vector<MemberOwnEquip> pieces;
        for (const auto& [ids, qualityId] : owned)
            for (const char id : ids) pieces.push_back({{}, std::string(1, id), qualityId / 100, 1, qualityId});
        SetMemberOwnEquips(pieces);
        Frames();
    }
    // The index counts in the list as it stands at this moment. A tap can shorten that list, as in
    // the merge form, so an index found before a tap may mean another piece after it.
    static void TapPiece(EnumUIForm form, int index) {
        auto& pieces = GetUIForm(form)->Bind<ViewAreaLoadGrid<EquipMentItemData>>("equipmentList");
        Markup::Find(pieces.ViewOf(index)->GetNode(), "onClickItem")->Get<Button>()->Click();
        Frames();
    }
    // Works the attack out from the player's data and shortens it like the label, so that a test
    // can compare the two as text.
    static std::string Attack() { return NumberUtil::Short(TalentController::GetMemberFortressDto().attack); }
    static bool Shown(EnumUIForm form, std::string_view id) { return Part(form, id).ActiveInTree(); }
};

}  // namespace

TEST_CASE("a piece from the pack is put on and raised, and the slime hits harder") {
    Wardrobe wardrobe({{"ab", 1011104}, {"c", 1011203}});
    SetMemberGuideAnimRecord({"Equip"});
    OpenUIForm(EnumUIForm::HomeEquip, QuestGoToPagesEventArgs{});
    Wardrobe::Frames();
    // Kept for two comparisons: the weapon has to change this text, and taking it off at the end
    // has to bring the same text back.
    const std::string bare = Wardrobe::Text(EnumUIForm::HomeEquip, "ATK");
    CHECK(Wardrobe::Shown(EnumUIForm::HomeEquip, "guideHand"));

    Wardrobe::TapPiece(EnumUIForm::HomeEquip, 0);
    CHECK(Wardrobe::Shown(EnumUIForm::EquipDetailForUnEquip, "handNode"));
    Tap(EnumUIForm::EquipDetailForUnEquip, "suoBtn");
    CHECK(Equips::Find("a").Lockin == 1);
    // The piece was locked just before, and a lock doesn't keep it from being put on. The same tap
    // also ends the guide, whose record is empty afterwards.
    Tap(EnumUIForm::EquipDetailForUnEquip, "GuideEquip");
    CHECK(GetMemberGuideAnimRecord().empty());
    CHECK(MemberEquipDataManager::HasWearEquip("a"));
    const std::string armed = Wardrobe::Text(EnumUIForm::HomeEquip, "ATK");
    CHECK(armed != bare);
    CHECK(armed == Wardrobe::Attack());

    // Given only now, with the page already open: the frames below let it take in the new material
    // and coins before CanLevelUp is read from the weapon's record.
    MaterialDataManager::AddMaterialCount(EnumMaterial::WQMaterial, 50);
    AddMemberCoin(1'000'000);
    Wardrobe::Frames();
    auto& weapon = GetUIForm(EnumUIForm::HomeEquip)->Bind<List<EquipMentItemData>>("WuQi");
    REQUIRE(weapon.Count() == 1);
    CHECK(weapon.RecordOf(*weapon.Views()[0]).CanLevelUp);
    Markup::Find(weapon.Views()[0]->GetNode(), "onClickItem")->Get<Button>()->Click();
    Tap(EnumUIForm::EquipLevelUp, "OnUpdateOne");
    CHECK(Wardrobe::Text(EnumUIForm::EquipLevelUp, "EquipLevel").ends_with(":2/50"));
    Tap(EnumUIForm::EquipLevelUp, "OnOneClickUpdate");
    // The level is asked for by part, here 11, together with a quality id. One tap on this button
    // raises it by many levels at once, from 2 to above 10.
    CHECK(EquipController::GetEquipPartevelByQuality(11, 1011104) > 10);
    CHECK(Wardrobe::Text(EnumUIForm::HomeEquip, "ATK") == Wardrobe::Attack());
    Tap(EnumUIForm::EquipLevelUp, "btnRune");  // closed as long as the blacksmith is
    CHECK(Wardrobe::Shown(EnumUIForm::EquipLevelUp, "showWithEquip"));
    Tap(EnumUIForm::EquipLevelUp, "OnReMove");
    // The upgrades count only while the weapon is worn: without it the attack is the bare one
    // again, although many levels were bought.
    CHECK(Wardrobe::Text(EnumUIForm::HomeEquip, "ATK") == bare);
    CHECK(MemberEquipDataManager::Worn::All().empty());
}

TEST_CASE("a piece that comes while the page is open lies in the pack at once") {
    Wardrobe wardrobe({{"a", 1011104}});
    OpenUIForm(EnumUIForm::HomeEquip, QuestGoToPagesEventArgs{});
    Wardrobe::Frames();
    // The page isn't opened again after this, so index 1 can only have a view if the open list has
    // taken in the second piece by itself.
    SetOneMemberOwnEquips({{}, "b", 10112, 1, 1011203}, {});
    Wardrobe::Frames();
    CHECK(GetUIForm(EnumUIForm::HomeEquip)->Bind<ViewAreaLoadGrid<EquipMentItemData>>("equipmentList").ViewOf(1));
}

TEST_CASE("who taps on after the last upgrade doesn't take the piece off") {
    Wardrobe wardrobe({{"a", 1011104}});
    // Material and coins have to reach for all levels at once. If they ran out earlier,
    // OnFullLevelRemove wouldn't be shown and the REQUIRE below would end the test.
    MaterialDataManager::AddMaterialCount(EnumMaterial::WQMaterial, 100'000);
    AddMemberCoin(1'000'000'000);
    OpenUIForm(EnumUIForm::HomeEquip, QuestGoToPagesEventArgs{});
    Wardrobe::Frames();
    Wardrobe::TapPiece(EnumUIForm::HomeEquip, 0);
    Tap(EnumUIForm::EquipDetailForUnEquip, "btnEquip");
    const View& weapon = *GetUIForm(EnumUIForm::HomeEquip)->Bind<List<EquipMentItemData>>("WuQi").Views().at(0);
    Markup::Find(weapon.GetNode(), "onClickItem")->Get<Button>()->Click();
    Wardrobe::Frames();
    const engine::Node& upgrade = Wardrobe::Part(EnumUIForm::EquipLevelUp, "OnUpdateOne");
    // Taken before the last upgrade, while the button is still in its place, and in world
    // coordinates, since Pointer searches the whole tree. Afterwards nothing at this point may
    // react, above all not the button that takes the piece off.
    const engine::Vec2 finger = upgrade.WorldMatrix() * upgrade.LocalRect().Center();
    Tap(EnumUIForm::EquipLevelUp, "OnOneClickUpdate");
    REQUIRE(Wardrobe::Shown(EnumUIForm::EquipLevelUp, "OnFullLevelRemove"));
    CHECK_FALSE(engine::Pointer(engine::App::Tree()).TargetUnder(finger));
}

TEST_CASE("pieces are chosen for a merge; those that don't fit step aside") {
    Wardrobe wardrobe({{"abcd", 1011104}, {"ef", 1011203}});
    OpenUIForm(EnumUIForm::HomeEquip, QuestGoToPagesEventArgs{});
    OpenUIForm(EnumUIForm::Merge);
    Wardrobe::Frames();
    auto& pieces = GetUIForm(EnumUIForm::Merge)->Bind<ViewAreaLoadGrid<EquipMentItemData>>("equipmentList");
    CHECK(pieces.Count() == 6);
    CHECK_FALSE(Wardrobe::Shown(EnumUIForm::Merge, "CanMergeAllType"));

    Wardrobe::TapPiece(EnumUIForm::Merge, 0);
    // The first piece chosen is the main one and decides what may join it: "e" and "f" are of
    // another kind and leave the list, so 4 of 6 stay, the chosen one among them.
    CHECK(pieces.Count() == 4);
    CHECK(Wardrobe::Shown(EnumUIForm::Merge, "CanMergeAllType"));
    CHECK(Wardrobe::Text(EnumUIForm::Merge, "MaxLevel") == "60");
    Wardrobe::TapPiece(EnumUIForm::Merge, 1);
    CHECK(Wardrobe::Shown(EnumUIForm::Merge, "MergeDis"));
    // With the third piece the merge is complete: MergeDis goes, and the fourth piece, which would
    // fit but isn't needed, is locked.
    Wardrobe::TapPiece(EnumUIForm::Merge, 2);
    CHECK_FALSE(Wardrobe::Shown(EnumUIForm::Merge, "MergeDis"));
    CHECK(pieces.ItemsData()[3].Locked);
    Wardrobe::TapPiece(EnumUIForm::Merge, 0);  // the main piece takes the others along
    CHECK(pieces.Count() == 6);

    // The indices 0, 1 and 2 hold for all three taps, because the first tap leaves only the four
    // like pieces and the chosen ones keep their places.
    for (int i = 0; i < 3; ++i) Wardrobe::TapPiece(EnumUIForm::Merge, i);
    Markup::Find(Wardrobe::Part(EnumUIForm::Merge, "MergeTransform"), "Merge")->Get<Button>()->Click();
    Wardrobe::Frames();
    REQUIRE(HasUIForm(EnumUIForm::MergeSuccess));
    // Three pieces became one: 6 - 3 + 1 = 4. The list shows all four, so it is no longer narrowed
    // to the kind of the main piece.
    CHECK(Equips::All().size() == 4);
    CHECK(pieces.Count() == 4);
    Tap(EnumUIForm::MergeSuccess, "OnClock");
    CHECK(HasUIForm(EnumUIForm::MergeSuccess));  // not before all is told
    Wardrobe::Frames(60);
    Tap(EnumUIForm::MergeSuccess, "OnClock");
    CHECK_FALSE(HasUIForm(EnumUIForm::MergeSuccess));
}

TEST_CASE("a part goes back to its first level, for what it has cost") {
    Wardrobe wardrobe({{"a", 1011104}});
    // The level is written directly and nothing is paid for it, so the coins counted below can
    // come from the refund alone.
    EquipController::SaveEquipPartLevel(11, 10);
    const auto piece = EquipController::FindMemberEquipList().front();
    const auto refund = EquipService::FindReduceLevel(10, piece->EquipmentQualityId);
    // Each call hands the form a fresh copy of the same refund for level 10. The second call
    // therefore offers the full sum again, though the part is at level 1 by then, and it must not
    // be paid out.
    const auto open = [&] {
        OpenUIForm(EnumUIForm::EquipLevelDown, EquipLevelDownParam{std::make_shared<ReduceLevelDto>(*refund), piece});
        Tap(EnumUIForm::EquipLevelDown, "ComfireLevelDown");
    };
    open();
    CHECK(EquipController::GetEquipPartevelByQuality(11, piece->EquipmentQualityId) == 1);
    CHECK(GetMemberCoin() == refund->coin);
    CHECK(HasUIForm(EnumUIForm::CongratulateCommon));
    open();  // once
    CHECK(GetMemberCoin() == refund->coin);
}

TEST_CASE("a list of merges that fills the screen closes with a tap on it") {
    Wardrobe wardrobe({{"a", 1011104}});
    MergeManyPopupVO merged;
    // Sixty pieces are enough to cover the middle of the screen with the list, where the tap goes.
    for (int piece = 0; piece < 60; ++piece) merged.ResEquip.push_back(MemberEquipDto::Sample(1011104));
    OpenUIForm(EnumUIForm::MergeSuccessMany, merged);
    Wardrobe::Frames(60);
    Tap(EnumUIForm::MergeSuccessMany, "btnSkip");
    Wardrobe::Frames(60);
    const engine::Node& list = *Wardrobe::Part(EnumUIForm::MergeSuccessMany, "grid").Parent();
    const engine::Pointer finger(engine::App::Tree());
    // The tap goes to whatever lies on top at the centre of the list and not to a button found by
    // its id; only so does it show that the items don't keep the tap from closing the form.
    engine::PointerTarget* touched = finger.TargetUnder(list.WorldMatrix() * list.LocalRect().Center());
    REQUIRE(touched);
    touched->OnPointerClick({});
    Wardrobe::Frames();
    CHECK_FALSE(HasUIForm(EnumUIForm::MergeSuccessMany));
}

TEST_CASE("all that many merges have made is shown, one after the other") {
    // Three kinds with three pieces each give exactly three merges. Their results are single
    // pieces of different kinds, so the second MergeAll below finds nothing to merge and opens no
    // form.
    Wardrobe wardrobe({{"abc", 1011101}, {"def", 1011201}, {"ghi", 1011301}});
    OpenUIForm(EnumUIForm::Merge);
    Wardrobe::Frames();
    Tap(EnumUIForm::Merge, "MergeAll");
    REQUIRE(HasUIForm(EnumUIForm::MergeSuccessMany));
    Wardrobe::Frames(60);
    CHECK(GetUIForm(EnumUIForm::MergeSuccessMany)->Bind<ViewAreaLoadGrid<ItemWithTitleData>>("grid").Count() == 3);
    CHECK(Wardrobe::Shown(EnumUIForm::MergeSuccessMany, "tabBtn"));
    Tap(EnumUIForm::MergeSuccessMany, "btnClose");
    CHECK_FALSE(HasUIForm(EnumUIForm::MergeSuccessMany));
    Tap(EnumUIForm::Merge, "MergeAll");
    CHECK_FALSE(HasUIForm(EnumUIForm::MergeSuccessMany));
}
