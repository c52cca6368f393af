/*
 * Checks the island event by its numbers and its forms: shop tiers that follow from spent shells,
 * rewards along the path, quests at the end of the gala and the dots that announce them. Guest
 * begins the event; the tests then change counts or time, and where forms or dots depend on it
 * they let a few frames pass before reading them.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/tasks/Deeds.h"
#include "events/gala/GalaGuest.h"
#include "events/gala/GalaI18n.h"
#include "events/gala/GalaIslandController.h"
#include "net/RemoteConfiguration.h"

using namespace kelvrax;
using namespace std::chrono_literals;
using std::chrono::days;

namespace {

namespace Island = GalaIslandController;

struct Guest : GalaGuest {
    Guest() : GalaGuest(Island::ActId) {}
};

}  // namespace

TEST_CASE("shells that were spent open the tiers of the island's shop, and a dot tells of each") {
    const Guest player;
    // The amounts add up from row to row to 0, 1999, 2000, 8000 and 16000 shells. So 1999 still
    // means tier 1, one more opens tier 2, and the step to 8000 leads past tier 3 to tier 4.
    const std::tuple<int, int, bool> spent[] = {
        {0, 1, false}, {1999, 1, false}, {1, 2, true}, {6000, 4, true}, {8000, 5, true}};
    for (const auto& [more, tier, isNew] : spent) {
        CAPTURE(more);
        Island::AddSpentShellCoins(more);
        CHECK(Island::GetUnlockedTier() == tier);
        CHECK(Island::HasUnseenShopTier() == isNew);
        for (int seen = 1; seen <= tier; ++seen) Island::MarkShopTierSeen(seen);
        CHECK_FALSE(Island::HasUnseenShopTier());
    }
    // A number counts only after the island's own prefix: Other4 gives tier 1, as do an X and an
    // empty code.
    for (const auto& [code, tier] : {std::pair("GalaIslandTier3", 3), {"GalaIslandTierX", 1}, {"", 1}, {"Other4", 1}})
        CHECK(Island::ParseTierFromUniqueCode(code) == tier);
}

TEST_CASE("the island's shop shows all tiers also while the disk is full") {
    FaultyDisk disk;
    const Guest player;
    OpenUIForm(EnumUIForm::GalaIsland);
    disk.Set(FaultyDisk::Full);
    OpenUIForm(EnumUIForm::GalaIslandShop);
    CHECK(Guest::In(EnumUIForm::GalaIslandShop, "tierContainers4").ChildCount() > 0);
    CHECK_FALSE(disk.Happened());
    disk.Set(FaultyDisk::None);
}

TEST_CASE("a new tier of the island's shop hides none of those after it while the disk is full") {
    FaultyDisk disk;
    const Guest player;
    // 2000 shells open tier 2, which is still unseen when the shop opens on the full disk.
    Island::AddSpentShellCoins(2000);
    OpenUIForm(EnumUIForm::GalaIsland);
    disk.Set(FaultyDisk::Full);
    OpenUIForm(EnumUIForm::GalaIslandShop);
    CHECK(Guest::In(EnumUIForm::GalaIslandShop, "tierContainers4").ChildCount() > 0);
    disk.Set(FaultyDisk::None);
}

TEST_CASE("a tap takes what lies on all islands that are reached, and the next gala has them again") {
    const Guest player;
    for (const char* run : {"7", "8"}) {
        CAPTURE(std::string(run));
        Guest::Begin(Island::ActId, run);
        const int before = Guest::Count(50157);
        OpenUIForm(EnumUIForm::GalaIsland);
        CHECK_FALSE(Dot::IsDue("gala.island.islands"));
        // Sets the count instead of adding to it, so both runs start from the same 250.
        MaterialDataManager::SetMaterialCount(EnumMaterial::GalaIslandActive, 250);
        Guest::Frames();
        CHECK(Dot::IsDue("gala.island.islands"));
        Node& path = Guest::In(EnumUIForm::GalaIsland, "milestoneContainer");
        REQUIRE(path.ChildCount() == 15);
        // The last of the 15 children is the lowest island. Its button takes what is due on the
        // others too, so the dot goes out after one tap.
        Node& lowest = path.Child(14);
        Markup::Find(lowest, "claimBtn")->Get<Button>()->Click();
        Guest::Frames();
        CHECK(Guest::Count(50157) - before == 6);
        CHECK_FALSE(Dot::IsDue("gala.island.islands"));
        engine::UIForms::CloseAll();
        GiftPlayer::Pass(days(20));
    }
}

TEST_CASE("the island's forms close when the gala is over, and its quests can be taken until then") {
    const Guest player;
    OpenUIForm(EnumUIForm::GalaIsland);
    OpenUIForm(EnumUIForm::GalaIslandTask);
    Did(Deed::BossChallenge, 2);
    // One hour before the 14 days are up, quests still count. GoOn(2h) leads one hour past them,
    // where rewards can still be taken; one day more ends the gala and brings the Disconnect form.
    GiftPlayer::Pass(days(14) - 1h);
    Guest::Frames();
    Did(Deed::Arena, 2);
    Guest::Frames();
    Guest::GoOn(2h);
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
    CHECK(QuestController::HasReward(Island::Quests));
    OpenUIForm(EnumUIForm::GalaIslandRule);
    Guest::GoOn(days(1));
    REQUIRE(HasUIForm(EnumUIForm::Disconnect));
    Guest::In(EnumUIForm::Disconnect, "_btnConfirm").Get<Button>()->Click();
    Guest::Frames();
    for (const EnumUIForm form : {EnumUIForm::GalaIsland, EnumUIForm::GalaIslandTask, EnumUIForm::GalaIslandRule})
        CHECK_FALSE(HasUIForm(form));
}

TEST_CASE("the gala's icon tells of quests on the island only to who can enter it") {
    const GiftPlayer player;
    TaskComponent::Instance();
    // After Reach(4, 30) the quests' dot is due but the icon stays silent; Reach(5, 1) lets it
    // tell.
    GiftPlayer::Reach(4, 30);
    GiftPlayer::Begin(Island::ActId, "7");
    Did(Deed::BossChallenge, 2);
    Guest::Frames();
    REQUIRE(Dot::IsDue("gala.island.quests"));
    constexpr int Hall = 120;
    const SpecialUnlockHandler& icon = *SpecialUnlockHandler::Of("Common", Hall);
    CHECK_FALSE(*icon.IsDue());
    GiftPlayer::Reach(5, 1);
    CHECK(*icon.IsDue());
}

TEST_CASE("a complete count of the puzzle turns green") {
    const Player player;
    CHECK(GalaI18n::FormatTypeCount(1, 2) == "（<color=#FF7A7A>1</color>/2）");
    CHECK(GalaI18n::FormatTypeCount(2, 2) == "（<color=#80F47D>2</color>/2）");
    // This wording colours the placed count itself, so for a complete puzzle green has to replace
    // that colour, not wrap it.
    Texts::Set("GalaPuzzle/(#placed#/#required#)", "Chinese", "<color=#AD0101>#placed#</color>/#required#");
    CHECK(GalaI18n::FormatTypeCount(4, 5) == "<color=#AD0101>4</color>/5");
    CHECK(GalaI18n::FormatTypeCount(5, 5) == "<color=#80F47D>5</color>/5");
    CHECK(GalaI18n::GetDifficultyName(4).empty());
}
