/*
 * Works the form in which a player puts together the arena's defence, by tapping its nodes and
 * reading what ArenaSeason then holds. Defender sets up the player, the allowed number of places
 * and the open form. Its static helpers act on that form and on shared state, so they need a
 * living Defender. A choice changes only the form until it is saved, which is why the cases look
 * at the form's buttons and at Stored separately.
 */
#include <doctest/doctest.h>

#include "battle/duel/Preset.h"
#include "data/player/Dots.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/GearPresetsManager.h"
#include "data/player/slimes/SlimeRefund.h"
#include "engine/app/App.h"
#include "engine/app/TapClose.h"
#include "heroes/team/MultiSlimeShowItem.h"
#include "modes/arena/ArenaGuide.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/ArenaTeams.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

// Somebody with four slimes, of whom the first defends, in an arena of two.
struct Defender : GiftShop {
    // The limit is set before the defence is prepared, and the form opens last, so that it finds
    // the stored defence. Only 101 is equipped, so one of the two places stays empty.
    Defender() {
        for (const int slime : {101, 102, 103, 104})
            MemberDataManager::SetTowerInfoById(slime, [slime](TowerDataDto& its) {
                its.Unlock = true;
                its.Equip = slime == 101;
            });
        Allow(2);
        Run(ArenaTeams::Prepare());
        REQUIRE(Stored() == std::vector{101});
        OpenUIForm(EnumUIForm::PVPPreset);
        Frame();
    }
    // Takes the archive from the server and changes only the number of places in the game's cached
    // copy. When the game fetches the archive again the change is lost, and this has to be called
    // once more.
    static void Allow(int slimes) {
        auto archive = **Ask(PvpGameApi::InitUserArchive);
        archive.rankConfig->deployableSlimeCount = slimes;
        ArenaSeason::Instance().SetCachedUserArchive(archive);
    }
    // Requests are settled before the frame, so that the frame can already show their answers.
    static void Frame() {
        HttpPeer::Settle();
        engine::App::Frame(0.02f);
    }
    static Node& Part(const char* id) { return *Markup::Find(GetUIForm(EnumUIForm::PVPPreset)->GetNode(), id); }
    static void Tap(const char* id) {
        Part(id).Get<Button>()->Click();
        Frame();
    }
    // Finds the card by the slime that it carries, so the order of the list doesn't matter. It
    // returns right after the click, because the click may change the list that the loop walks
    // through. A slime that isn't offered fails the case.
    static void Choose(int slime) {
        for (const engine::View* card : Part("slmListParent").Get<engine::ViewList>()->Views())
            if (card->GetUserData().Get<SlimeToChoose>()->slime.TowerId == slime) {
                card->Find<Button>("selectBtn")->Click();
                return Frame();
            }
        FAIL("nobody offers " << slime);
    }
    // The ids come in the order in which the defence keeps them, so comparisons with it check the
    // places as well.
    static std::vector<int> Stored() {
        std::vector<int> slimes;
        for (const auto& slime : ArenaSeason::Instance().Defence().presetSlimeDefender) slimes.push_back(slime.towerId);
        return slimes;
    }
};

}  // namespace

TEST_CASE("A defence is saved with every place filled, and not before; the arena shows it at once") {
    const Defender player;
    OpenUIForm(EnumUIForm::PVPHome);
    Defender::Frame();
    Defender::Allow(2);  // it has asked the server
    const Node& second = *Markup::Find(GetUIForm(EnumUIForm::PVPHome)->GetNode(), "hero2");
    CHECK_FALSE(second.Active());
    // The form's places count from 0 and the arena's heroes from 1: btnAddSlime1 and hero2 both
    // mean the second place. With two places allowed, btnAddSlime2 is already one too many.
    CHECK(Defender::Part("btnAddSlime1").Active());
    CHECK_FALSE(Defender::Part("btnAddSlime2").Active());  // the arena doesn't allow a third one, and says so
    Defender::Tap("btnLocked2");
    CHECK(HasUIForm(EnumUIForm::UITip));
    // With the second place still empty, saving leaves the stored defence as it was.
    Defender::Tap("btnSave");
    CHECK(Defender::Stored() == std::vector{101});

    Defender::Tap("btnAddSlime1");
    Defender::Choose(103);
    CHECK_FALSE(Defender::Part("btnAddSlime1").Active());
    // The chosen slime is in the form but not yet in the stored defence.
    CHECK(Defender::Stored() == std::vector{101});
    Defender::Tap("btnSkillRange");
    Defender::Tap("btnSave");
    CHECK(Defender::Stored() == std::vector{101, 103});
    CHECK(ArenaSeason::Instance().Defence().presetSkillReleaseModeDefender == "Range");
    Defender::Frame();
    CHECK(second.Active());

    // A smaller limit hides the second hero at the next refresh, which the event brings about. The
    // stored pair itself stays untouched.
    Defender::Allow(1);  // the next season
    Fire(DotsChanged{});
    Defender::Frame();
    CHECK(Defender::Stored() == std::vector{101, 103});
    CHECK_FALSE(second.Active());
}

TEST_CASE("Whoever leaves the open list of plans stays in the form") {
    const Defender player;
    Defender::Tap("equipPlanChooseBtn");
    CHECK(Markup::IsOn(Defender::Part("equipPlanChooseBtn")));
    // The first close is used up by the open list, and so the form behind it stays.
    CHECK(engine::TapClose());
    CHECK_FALSE(Markup::IsOn(Defender::Part("equipPlanChooseBtn")));
    CHECK(HasUIForm(EnumUIForm::PVPPreset));
}

TEST_CASE("A slime that was refunded no longer defends: the highest of the others takes its place") {
    const Defender player;
    // Level 9 puts 103 above 104, which makes it the one to step in for 102.
    MemberDataManager::SetTowerInfoById(103, [](TowerDataDto& highest) { highest.CurrentLevel = 9; });
    // This is a copy. AsOfToday is given the same old team of 101 and 102 each time and works out
    // who can stand in today.
    PresetDataDto defence = ArenaSeason::Instance().Defence();
    defence.presetSlimeDefender = {{.socketId = 0, .towerId = 101}, {.socketId = 1, .towerId = 102}};
    MemberDataManager::RefundtSlimeNew(102, {});
    CHECK(Preset(ArenaTeams::AsOfToday(defence)).Team() == std::vector{101, 103});
    constexpr int Rare = 121;
    // Now 103 and the new slime are both at level 9, and the new one is taken. So the level alone
    // doesn't decide between them.
    MemberDataManager::BoughtSlime(Rare);
    MemberDataManager::SetTowerInfoById(Rare, [](TowerDataDto& rare) { rare.CurrentLevel = 9; });
    CHECK(Preset(ArenaTeams::AsOfToday(defence)).Team() == std::vector{101, Rare});
    MemberDataManager::RefundtSlimeNew(Rare, {});
    // The form is closed before the stored defence changes, so that opening it again builds it
    // from the new state.
    GetUIForm(EnumUIForm::PVPPreset)->Close();
    ArenaSeason::Instance().UpdatePresetDefender(defence);
    // After these two only 101 is left. It keeps the first place, and the second one has to show
    // its add button instead of a slime.
    for (const int slime : {103, 104}) MemberDataManager::RefundtSlimeNew(slime, {});
    OpenUIForm(EnumUIForm::PVPPreset);  // nobody is left for that place
    CHECK(Defender::Part("btnAddSlime1").Active());
}

TEST_CASE("A slime that defends already leaves its own place when it is chosen for another") {
    const Defender player;
    const auto offered = [] { return Defender::Part("slmListParent").Get<engine::ViewList>()->Views().size(); };
    Defender::Tap("btnAddSlime1");
    // Four slimes less 101, which defends already. An empty place offers only those who have no
    // place yet.
    CHECK(offered() == 3);  // who is led to a new place fills it
    Defender::Choose(103);
    Defender::Tap("btnSave");

    Defender::Part("pvpPresetSlimes1").Get<engine::ViewList>()->Views().front()->Find<Button>("btnRefresh")->Click();
    Defender::Frame();
    // For a place that is taken all four are offered, including the two who defend.
    CHECK(offered() == 4);
    // 101 moves from the first place to the second, which leaves the first one empty.
    Defender::Choose(101);
    CHECK(Defender::Part("btnAddSlime0").Active());
    // 102 now replaces 101 in the second place. 101 doesn't go back, so the first place stays
    // empty.
    Defender::Choose(102);  // the list is still open for the second place
    CHECK(Defender::Part("btnAddSlime0").Active());
    CHECK_FALSE(Defender::Part("btnAddSlime1").Active());
}

TEST_CASE("A defence shows the pieces of its plan also while nobody wears them") {
    const Defender player;
    MemberDataManager::SetMemberOwnEquips({{{}, "blade", 10211, 1, 1021104}});
    MemberEquipDataManager::SetMemberWearEquips({{{}, "11", "blade", 10211, 1, 1021104}});
    // The plan gets its piece from what is worn at this moment, so the piece has to be put on
    // first.
    GearPresetsManager::ImportCurrentEquipsToPlan(1);
    GetUIForm(EnumUIForm::PVPPreset)->Close();
    Defender::Allow(3);  // without the guide to a new place
    OpenUIForm(EnumUIForm::PVPPreset);
    Defender::Frame();
    Defender::Tap("btnAddSlime1");
    // Moving 101 to the second place empties the first, yet the plan's one weapon must still be
    // shown.
    Defender::Choose(101);
    CHECK(Defender::Part("btnAddSlime0").Active());
    CHECK(Defender::Part("weaponContent").Get<engine::ViewList>()->Views().size() == 1);
}

TEST_CASE("The arena leads to a new place of the defence only who has a slime for it") {
    const Defender player;
    Value<bool>{"pvp.unlock.record.guide"}.Set(true);
    Button& any = *Defender::Part("btnSave").Get<Button>();
    // The round without further slimes comes first, because a guide left open by the other round
    // would spoil its check. 101 stays unlocked in both, but it defends already and is nobody for
    // a new place.
    for (const bool hasMore : {false, true}) {
        for (const int slime : {102, 103, 104})
            MemberDataManager::SetTowerInfoById(slime, [hasMore](TowerDataDto& its) { its.Unlock = hasMore; });
        GuideThroughArena(any, any).Start();
        Defender::Frame();
        CHECK(HasUIForm(EnumUIForm::Guide) == hasMore);
    }
}
