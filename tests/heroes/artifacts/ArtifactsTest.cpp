/*
 * Checks artifacts from the stored data up to the forms: which slime carries which artifact, what
 * skills and attributes a level gives, and how the altar crafts and improves. Tests of plain data
 * use a Player, while those that open forms use Altar, which reads and taps the forms and closes
 * them at the end. Where a form and the data must agree, a test changes one and looks at the
 * other.
 */
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/GuideSpines.h"
#include "data/player/MemberCoins.h"
#include "data/player/artifacts/ArtifactController.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/artifacts/ArtifactViews.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "engine/app/App.h"
#include "heroes/SignedIn.h"
#include "heroes/artifacts/ArtifactAltar.h"
#include "heroes/equipment/EquipSkillInfo.h"
#include "ui/OpenUIForm.h"
#include "ui/params/HeroParams.h"

using namespace kelvrax;
using Artifacts = ArtifactDataManager::Artifacts;

namespace {

constexpr int FrostPrism = 100006, ShieldBottle = 100001, SpringBlessing = 100011;  // water; water; of one slime

// Its destructor closes the forms before the base Player is destroyed, so no form outlives the
// player's data that it shows.
struct Altar : Player {
    ~Altar() { engine::UIForms::CloseAll(); }

    static Node& Part(EnumUIForm form, std::string_view id) { return *Markup::Find(GetUIForm(form)->GetNode(), id); }
    static std::string Text(EnumUIForm form, std::string_view id) { return Part(form, id).Get<Label>()->Text(); }
    static void Wait(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.05f) engine::App::Frame(0.05f);
    }
    // The artifact ids in the order in which the altar shows them, read from the records behind
    // the views.
    static std::vector<int> Order() {
        std::vector<int> ids;
        auto* list = GetUIForm(EnumUIForm::ArtifactAltar)->Find<List<ArtifactItemVo>>("artifactContent");
        for (View* item : list->Views()) ids.push_back(list->RecordOf(*item).Setting->ArtifactId);
        return ids;
    }
    static View& Item(std::size_t place) {
        return *GetUIForm(EnumUIForm::ArtifactAltar)->Find<List<ArtifactItemVo>>("artifactContent")->Views()[place];
    }
};

}  // namespace

TEST_CASE("an artifact and its slime belong to each other alone") {
    const Player player;
    for (const int id : {FrostPrism, ShieldBottle}) ArtifactDataManager::AddMemberArtifact(id);
    // A slime carries one artifact: when the second is bound to 101, the first loses its slime.
    ArtifactDataManager::ArtifactBindSlime(FrostPrism, 101);
    ArtifactDataManager::ArtifactBindSlime(ShieldBottle, 101);
    CHECK(Artifacts::Find(FrostPrism).BoundTowerId == 0);
    // An artifact has one slime too: moving it to 108 frees 101, so 108 is the sole id left.
    ArtifactDataManager::ArtifactBindSlime(ShieldBottle, 108);
    CHECK(ArtifactDataManager::GetBoundTowerIds() == std::vector{108});
    ArtifactDataManager::ArtifactBindSlime(SpringBlessing, 108);  // not the player's
    CHECK(ArtifactDataManager::GetBoundTowerIds() == std::vector{108});
    ArtifactDataManager::UnBindSlime(108);
    CHECK(ArtifactDataManager::GetBoundTowerIds().empty());
    // Answers from the tables, without the player owning the artifact or the slime.
    CHECK(ArtifactController::GetSlimesFor(SpringBlessing) == std::vector{113});
}

TEST_CASE("an artifact waits for a slime only where the player has one for it, and the altar shows which one") {
    const Altar altar;
    // Opens the altar anew so that the mark is built from the current data, and insists that the
    // tip at home says the same.
    const auto waits = [] {
        OpenUIForm(EnumUIForm::ArtifactAltar);
        const bool isShown = Altar::Item(0).Find<Node>("bindFree")->ActiveInTree();
        engine::UIForms::CloseAll();
        CHECK(isShown == ArtifactController::GetHomeEquipIsNeedArtifactTips());
        return isShown;
    };
    ArtifactDataManager::AddMemberArtifact(SpringBlessing);
    // There is an artifact but no slime that may carry it, so nothing is waiting yet.
    CHECK_FALSE(waits());
    MemberDataManager::BoughtSlime(113);
    CHECK(waits());
    ArtifactDataManager::ArtifactBindSlime(SpringBlessing, 113);
    CHECK_FALSE(waits());
}

TEST_CASE("texts of artifacts name their values as they like") {
    // Names match whatever their case, #cd# finding "Cd", and the share 0.05 is written as 5 in
    // front of the text's own percent sign.
    CHECK(EquipSkillInfo::ReplaceSetVariable("#cd# or #probability#%", R"({"Cd":8,"Probability":0.05})") == "8 or 5%");
}

TEST_CASE("skills are listed where they begin, with the numbers of now or of their beginning") {
    const Player player;
    ArtifactDataManager::AddMemberArtifact(SpringBlessing);
    const auto skills = [] { return ArtifactDataManager::GetArtifactSkillAttributeInfo(SpringBlessing); };
    // A REQUIRE, because the checks below index both entries.
    REQUIRE(skills().size() == 2);
    CHECK(skills()[0].IsUnlock);
    CHECK_FALSE(skills()[1].IsUnlock);
    // The second skill is listed while still locked, with the level at which it begins.
    CHECK(skills()[1].ArtifactLevel == 21);
    Artifacts::Change(SpringBlessing, [](MemberArtifactInfo& artifact) { artifact.ArtifactLevel = 45; });
    CHECK(skills()[0].SkillLevel == 3);
    CHECK(skills()[1].SkillLevel == 2);
    CHECK(skills()[0].Variable == skills()[1].Variable);
    // The artifact is at level 45 by now, but the default information still describes the skill as
    // locked.
    CHECK_FALSE(ArtifactDataManager::GetDefaultArtifactLockSkillInfo(SpringBlessing)[0].IsUnlock);
}

TEST_CASE("at the altar an artifact is made of its shards, grows, breaks through and gets a star") {
    Altar altar;
    ArtifactDataManager::AddMemberArtifact(ShieldBottle);
    // Enough for crafting, which takes 50, and for a first star later, which takes 15: 70, then
    // 20, then 5.
    MaterialDataManager::AddMaterialCount(20006, 70);
    OpenUIForm(EnumUIForm::ArtifactAltar);
    CHECK(Altar::Order().front() == ShieldBottle);
    CHECK(Altar::Order()[1] == SpringBlessing);  // the best of those that are missing
    // The place is looked up before the click, because crafting moves the artifact to the front
    // and changes the order.
    const std::vector<int> order = Altar::Order();
    const auto prism = static_cast<std::size_t>(std::ranges::find(order, FrostPrism) - order.begin());
    Altar::Item(prism).Find<Button>("craftableBtn")->Click();
    Altar::Wait(0.05f);
    REQUIRE(HasUIForm(EnumUIForm::CraftSuccess));
    CHECK(MaterialDataManager::GetMaterialCount(20006) == 20);
    CHECK(Altar::Order().front() == FrostPrism);
    // Tap runs three frames of 0.05 s, so this click comes soon after the form has opened and is
    // ignored; the one after 1.1 s more closes it.
    Tap(EnumUIForm::CraftSuccess, "btnClose");
    CHECK(HasUIForm(EnumUIForm::CraftSuccess));  // not yet
    Altar::Wait(1.1f);
    Tap(EnumUIForm::CraftSuccess, "btnClose");
    CHECK_FALSE(HasUIForm(EnumUIForm::CraftSuccess));

    Altar::Item(0).Find<Button>("itemBtn")->Click();
    constexpr auto Detail = EnumUIForm::PopupArtifaceDetail;
    REQUIRE(HasUIForm(Detail));
    Tap(Detail, "levelUpBtn");
    CHECK(Artifacts::Find(FrostPrism).ArtifactLevel == 1);  // nothing to pay with
    MemberDataManager::AddMemberCoin(1'000'000);
    // Gold and refining stones don't pay for this level without star essence, and a refused
    // purchase must not take the gold that is there.
    MaterialDataManager::AddMaterialCount(EnumMaterial::RefiningStone, 100);
    Tap(Detail, "levelUpBtn");
    CHECK(Artifacts::Find(FrostPrism).ArtifactLevel == 1);  // nor now
    CHECK(MemberDataManager::GetMemberCoin() == 1'000'000);
    MaterialDataManager::AddMaterialCount(EnumMaterial::StarEssence, 100);
    Tap(Detail, "levelUpBtn");
    CHECK(Artifacts::Find(FrostPrism).ArtifactLevel == 2);
    // The step from level 1 to 2 costs 108 gold and 2 star essences.
    CHECK(MemberDataManager::GetMemberCoin() == 1'000'000 - 108);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::StarEssence) == 98);

    // Jumps to the level at which growth stops until a breakthrough, which itself raises the
    // artifact to 21.
    Artifacts::Change(FrostPrism, [](MemberArtifactInfo& artifact) { artifact.ArtifactLevel = 20; });
    Tap(Detail, "breakthroughBtn");
    REQUIRE(HasUIForm(EnumUIForm::Breakthrough));
    Tap(EnumUIForm::Breakthrough, "breakthroughBtn");
    REQUIRE(HasUIForm(EnumUIForm::ArtifactBreakThroughSuccess));
    CHECK(Artifacts::Find(FrostPrism).ArtifactLevel == 21);
    // Read after the level has already become 21: the detail form keeps its old text until the
    // success form above it is closed.
    const std::string before = Altar::Text(Detail, "levelText");
    Altar::Wait(2.1f);
    Tap(EnumUIForm::ArtifactBreakThroughSuccess, "btnClose");
    CHECK(Altar::Text(Detail, "levelText") != before);

    Tap(Detail, "btnStarSelected");
    Tap(Detail, "starUpBtn");
    REQUIRE(HasUIForm(EnumUIForm::StarUpgradeSuccess));
    CHECK(Artifacts::Find(FrostPrism).ArtifactStarLevel == 1);
    CHECK(MaterialDataManager::GetMaterialCount(20006) == 5);
    // The first star raises the highest possible level by 20.
    CHECK(Altar::Text(EnumUIForm::StarUpgradeSuccess, "curMaxLevel") == "60");
    CHECK(Altar::Text(EnumUIForm::StarUpgradeSuccess, "nextMaxLevel") == "80");
}

TEST_CASE("who has to raise an artifact's stars first sees what its next level will need") {
    Altar altar;
    // Puts the artifact at the highest level its star allows, then taps the level tab so that the
    // form shows the new state. The star has to be stored first, since MaxLevel is worked out from
    // it.
    const auto shows = [](int star) {
        Artifacts::Change(FrostPrism, [star](MemberArtifactInfo& artifact) { artifact.ArtifactStarLevel = star; });
        const int level = ArtifactDataManager::GetArtifactDetail(FrostPrism).MaxLevel;
        Artifacts::Change(FrostPrism, [level](MemberArtifactInfo& artifact) { artifact.ArtifactLevel = level; });
        Tap(EnumUIForm::PopupArtifaceDetail, "btnLevelSelected");
        return Altar::Part(EnumUIForm::PopupArtifaceDetail, "materialRefinedNode").ActiveInTree();
    };
    ArtifactDataManager::AddMemberArtifact(FrostPrism);
    OpenUIForm(EnumUIForm::ArtifactAltar);
    Altar::Item(0).Find<Button>("itemBtn")->Click();
    // At the limit of star 0 a further star would allow more levels, so the materials stay in
    // sight; with the highest star there is no next level to show.
    CHECK(shows(0));
    CHECK_FALSE(shows(GetData<DataArtifactLoader>().GetMaxStarByArtifactId(FrostPrism)));
}

TEST_CASE("each level and each star makes an artifact stronger") {
    const Player player;
    const auto at = [](int artifact, int star, int level) {
        // value() throws when a combination of star and level has no attributes, so a gap fails
        // the test too.
        return ArtifactDataManager::GetArtifactAttributeInfo(artifact, star, level).value();
    };
    for (const int artifact : {ShieldBottle, FrostPrism, SpringBlessing}) {  // of each quality
        // Compares each level from 1 to 199 with the one after it, and at each of them the stars 0
        // to 4 with the next star. Levels are judged by Atk at star 0, stars by Hp.
        for (int level = 1; level < 200; ++level) {
            CAPTURE(artifact);
            CAPTURE(level);
            CHECK(at(artifact, 0, level + 1).Atk > at(artifact, 0, level).Atk);
            for (int star = 0; star < 5; ++star) CHECK(at(artifact, star + 1, level).Hp > at(artifact, star, level).Hp);
        }
    }
}

TEST_CASE("the guide leads to the slimes of the first artifact, whatever its quality") {
    for (const int artifact : {FrostPrism, SpringBlessing}) {
        // Made anew in each round, so that the artifact added is the first one of its player.
        Altar altar;
        ArtifactDataManager::AddMemberArtifact(artifact);
        // Marks this guide as still to be shown. The record is empty again once the slimes have
        // come up, so the guide doesn't return.
        MemberDataManager::SetMemberGuideAnimRecord({"ArtifactsEquip"});
        OpenUIForm(EnumUIForm::ArtifactAltar);
        Tap(EnumUIForm::ArtifactAltar, "btnGuideItem");
        // The quality decides which of the two detail forms opens, and the guide has to work in
        // both.
        const auto detail =
            artifact == FrostPrism ? EnumUIForm::PopupArtifaceDetail : EnumUIForm::PopupMYTHArtifaceDetail;
        REQUIRE(HasUIForm(detail));
        CHECK(Altar::Part(detail, "handNode").Active());
        Tap(detail, "btnGuideItem");
        CHECK(Altar::Part(detail, "chooseNode").Active());
        CHECK(MemberDataManager::GetMemberGuideAnimRecord().empty());
    }
}

TEST_CASE("the slimes of its element may carry an artifact") {
    Altar altar;
    ArtifactDataManager::AddMemberArtifact(FrostPrism);
    OpenUIForm(EnumUIForm::PopupArtifaceDetail, ArtifactDetailPopOpenParam{FrostPrism});
    constexpr auto Detail = EnumUIForm::PopupArtifaceDetail;
    // The form has three lists for the slimes. Gathering the views of all three spares the test
    // from knowing which one is in use, and asking again for each click avoids holding on to a
    // view that was replaced.
    const auto slimes = [] {
        std::vector<View*> shown;
        for (const char* id : {"chooseSlimeListNodeL", "chooseSlimeListNodeM", "chooseSlimeListNodeX"})
            std::ranges::copy(Markup::Find(GetUIForm(Detail)->GetNode(), id)->Get<engine::ViewList>()->Views(),
                              std::back_inserter(shown));
        return shown;
    };
    REQUIRE(slimes().size() == 1);  // Arp, the only one so far
    Tap(Detail, "chooseNodeBtn");
    // Choosing a slime binds the artifact and closes the choice; the same button pressed again
    // takes the artifact away from it.
    slimes()[0]->Find<Button>("selectBtn")->Click();
    CHECK(Artifacts::Find(FrostPrism).BoundTowerId == 101);
    CHECK_FALSE(Altar::Part(Detail, "chooseNode").Active());
    slimes()[0]->Find<Button>("selectBtn")->Click();
    CHECK(Artifacts::Find(FrostPrism).BoundTowerId == 0);
}
