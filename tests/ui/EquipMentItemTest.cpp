/*
 * Shows pieces of equipment in an item view and reads back frame, marks, level and runes from its
 * nodes. What is seen depends on the piece, on the data passed with it, such as the scene it
 * stands in, and on what the player wears. Where pieces are chosen, a tap sends an event, and the
 * listener decides whether the view is marked. Each case starts with a Pack, which loads the
 * tables and owns the views.
 */
#include "ui/items/EquipMentItem.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/Collection.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/MemberInscriptionDto.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/app/Stage.h"
#include "engine/draw/Image.h"
#include "framework/events/HeroEvents.h"

using namespace kelvrax;

namespace {

struct Pack {
    // The scope stands below the player's file, so it is destroyed first, and its views go while
    // that file is still there.
    PlayerFile file;
    engine::Scope owner;

    Pack() { LoadGameTables(); }
    Ref<EquipMentItem> Show(EquipMentItemData data) {
        return owner.ShowItem<EquipMentItem>(3000111, engine::App::Tree().Overlay(), std::move(data));
    }
};

std::string Marks(const View& view) {
    std::string shown;
    // The order of this list is also the order of the ids in the expected strings, with a space
    // after each.
    for (const char* id : {"suo", "Selected", "Zhezhao", "Lock", "equipLevelObj", "EquipLv", "equipNum"})
        if (Markup::Find(view.GetNode(), id)->Active()) shown += std::string(id) + " ";
    return shown;
}

}  // namespace

TEST_CASE("equipment shows its quality and the marks of the screen around it") {
    Pack pack;
    const auto plain = MemberEquipDto::Sample(1011103);
    REQUIRE(plain);
    // This is a copy, so that the lock and the quality set below don't reach the plain piece,
    // which other cases show.
    const auto kept = std::make_shared<MemberEquipDto>(*plain);
    kept->Lockin = 1;
    kept->EquipmentQuality = "MYTH2";
    // The frame drops the number after a quality, so MYTH2 gives frame.MYTH, while equipLevelObj
    // appears. In EquipMerge the same kept piece no longer shows suo, and being selected veils it.
    const struct {
        EquipMentItemData data;
        std::string frame, marks;
    } cases[] = {
        {{.Equip = plain, .Count = 3, .Level = true}, "frame.RARE", "EquipLv equipNum "},
        {{.Equip = kept}, "frame.MYTH", "suo equipLevelObj "},
        {{.Equip = kept, .SenceType = EquipSenceType::EquipMerge, .Selected = true},
         "frame.MYTH",
         "Selected Zhezhao equipLevelObj "},
        {{.Equip = plain, .Locked = true}, "frame.RARE", "Zhezhao Lock "},
    };
    for (const auto& [data, frame, marks] : cases) {
        const auto view = pack.Show(data);
        REQUIRE(view);
        CHECK(Markup::Find(view->GetNode(), "equipBg")->Get<engine::Image>()->GetSprite()->name == frame);
        CHECK(Marks(*view) == marks);
    }
}

TEST_CASE("where equipment is chosen, a tap asks the screen around it, which marks what it has taken") {
    const struct {
        EquipSenceType scene;
        std::vector<int> asked;
    } cases[] = {{EquipSenceType::EquipMerge, {1, 1, 2}}, {EquipSenceType::EquipWish, {1, 1, 0}}};
    for (const auto& [scene, asked] : cases) {
        // A new Pack for each scene ends the listener of the last one together with its scope.
        Pack pack;
        const auto view = pack.Show({.Equip = MemberEquipDto::Sample(1011103), .SenceType = scene});
        REQUIRE(view);
        std::vector<int> heard;
        pack.owner.On<EquipItemSceneEventArgs>([&](const EquipItemSceneEventArgs& choice) {
            heard.push_back(choice.SelectType);
            // The first tap gets no mark, so the second asks with 1 again. Now the view is marked,
            // and the third tap sends 2 in EquipMerge but 0 in EquipWish.
            if (heard.size() == 2) view->SetSelected(true);  // there was no room at first
        });
        for (int i = 0; i < 3; ++i) {
            view->GetNode().Get<Button>()->Click();
            engine::App::Frame(0.02f);
        }
        CHECK(heard == asked);
    }
}

TEST_CASE("equipment follows its part's level, unless it is another player's or only an example") {
    Pack pack;
    const auto piece = std::make_shared<MemberEquipDto>(*MemberEquipDto::Sample(1011103));
    piece->EquipLv = 40;
    const auto view = pack.Show({.Equip = piece, .Level = true});
    REQUIRE(view);
    const auto level = [&] { return Markup::Find(view->GetNode(), "EquipLv")->Get<Label>()->Text(); };
    // The piece itself says 40, but what counts is the level of its part, which is 1 for this
    // player.
    CHECK(level() == "Lv.1");
    EquipMentItemData changed = view->Piece();
    // In this scene the piece belongs to someone else, so its own level of 40 is shown and not
    // that of the player's part.
    changed.SenceType = EquipSenceType::EquipDetail4LeaderBoardProfile;
    view->Refresh(changed);
    CHECK(level() == "Lv.40");
    // A fixed level goes before both the piece's and the part's.
    changed.FixedLevel = 12;
    changed.CanClick = false;
    // CanClick has to keep the tap from this callback; FAIL would end the case at once.
    changed.OnClicked = [] { FAIL("it can't be tapped"); };
    view->Refresh(changed);
    CHECK(level() == "Lv.12");
    view->GetNode().Get<Button>()->Click();
}

TEST_CASE("worn equipment shows each rune in its socket") {
    Pack pack;
    const auto piece = std::make_shared<MemberEquipDto>(*MemberEquipDto::Sample(1011103));
    piece->BackEquipId = "sword";
    MemberInscriptionDo own;
    own.InscriptionId = 16;
    own.EquipPartId = piece->EquipmentPartId;
    // Sockets count from 0, so number 2 is shown by the node rune3.
    own.EquipSocketId = 2;
    Collection<MemberInscriptionDo>::Add(own);  // a loose one
    own.IsEquipped = true;
    Collection<MemberInscriptionDo>::Add(own);
    // A rune marked as equipped isn't enough: the list stays empty until the player wears a piece
    // in this part.
    CHECK(EquipMentItem::GetRunes(*piece).empty());
    MemberWearEquip worn;
    worn.Key = std::to_string(piece->EquipmentPartId);
    worn.BackEquipId = piece->BackEquipId;
    MemberEquipDataManager::SetMemberWearEquips({worn});
    const auto runes = EquipMentItem::GetRunes(*piece);
    // The two records differ in IsEquipped alone, and the loose one is left out.
    REQUIRE(runes.size() == 1);
    const auto& rune = runes.front();
    const auto view = pack.Show({.Equip = piece, .Runes = runes});
    REQUIRE(view);
    std::string sockets;
    // A socket is read by its alpha, which is 0 while no rune is seen in it.
    for (const char* id : {"rune1", "rune2", "rune3", "rune4"})
        sockets += Markup::Find(view->GetNode(), id)->Alpha() > 0 ? "x" : "-";
    CHECK(sockets == "--x-");
    // Hiding and shining find the node by the socket's number: the copy with 0 lights up rune1,
    // while rune3 turns transparent and keeps its picture.
    auto another = *rune;
    another.EquipSocketId = 0;
    view->HideRuneIcon(*rune);
    view->ShineRuneIcon(another);
    engine::App::Frame(1);
    CHECK(Markup::Find(view->GetNode(), "rune1")->Alpha() == 1);
    CHECK(Markup::Find(view->GetNode(), "rune3")->Alpha() == 0);
    CHECK(Markup::Find(view->GetNode(), "rune3")->Get<engine::Image>()->GetSprite()->name == "equip.rune.3");
}
