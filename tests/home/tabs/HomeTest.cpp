/*
 * Plays the home screen from the outside under doctest: a case writes saved progress, opens the
 * home forms, clicks or fires events, lets frames pass, and reads back forms, icons, dots and
 * records. State lives in global controllers and static helpers, so the order of calls matters.
 * Progress that counts as old news comes first, then the note that it was seen, then whatever is
 * to be new. The forms open after that in the usual case, and a decision on what to present takes
 * effect only in the frames that follow.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Player.h"
#include "commerce/offers/IntelligentOfferController.h"
#include "commerce/packs/RewardChoice.h"
#include "data/TaskEnums.h"
#include "data/player/GameInfo.h"
#include "data/player/GuideSpines.h"
#include "data/player/Worlds.h"
#include "data/player/boss/BossChallenge.h"
#include "data/player/daily/SignIn.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/events/EventRun.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialsController.h"
#include "data/player/offers/NewbiePack.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeShards.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/store/ShopPurchases.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/town/SlimeTownService.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/App.h"
#include "engine/ui/Pointer.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"
#include "heroes/slimes/HomeSlimeController.h"
#include "home/icons/HomeModelIcon.h"
#include "home/popups/HomeGuides.h"
#include "home/tabs/HomeBottomTab.h"
#include "home/worlds/HomeWorldSelect.h"
#include "home/worlds/LevelBoxes.h"
#include "modes/arena/ArenaSeason.h"
#include "store/DeliverGoodsUtility.h"
#include "store/GiftBagController.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/home/HomePlace.h"
#include "ui/home/SpecialUnlockHandler.h"
#include "ui/params/HomeParams.h"
#include "ui/rewards/RewardFly.h"

using namespace kelvrax;

namespace {

// Must be alive while its static helpers are used, since they work on the global state of the
// player. The destructor's body runs before that of the base, so the forms are closed while the
// Player part still exists.
struct AtHome : Player {
    AtHome() = default;
    ~AtHome() { engine::UIForms::CloseAll(); }

    // Worlds before the given one are won up to wave 30, and the last one only up to the given
    // wave. Reach(4, 20) stores 30 waves for worlds 1 to 3 and 20 for world 4; with world 1 the
    // loop doesn't run at all.
    static void Reach(int world, int wave) {
        for (int before = 1; before < world; ++before) Win(before, 30);
        Win(world, wave);
    }
    // Unlocks the world before its wave is stored. Despite the name the world need not be
    // finished: Win(1, 22) after Reach(1, 13) just raises the best wave, which is how the cases
    // make something new unlock.
    static void Win(int world, int wave) {
        MemberDataManager::UnLockWorld(world);
        MemberDataManager::SetMaxMave(world, wave);
    }
    // Everything that the player has reached was presented before.
    static void SeeAll() {
        // Takes stock at the moment of the call. Modules that would still play their animation are
        // recorded as shown, by the id that belongs to their name, written as text. Call it after
        // Reach and before the Win whose news a case waits for, or that news is marked as seen,
        // too.
        for (const UnlockModelDto& module : UnlockModelController::FindAndRefreshUnlockModelDto())
            if (module.PlaySpine)
                MemberDataManager::AddMemberUnlockModelRecord(
                    std::to_string(GetData<DataSettingUnlockModel>().GetUnlockModelIdByName(module.ModelEnum)));
    }
    // The tab bar opens last, and its instance is used at once, so OpenUIForm has to have set it
    // by the time it returns. What unlocked before this call is stored already when the forms
    // first look.
    static HomeBottomTab& Come() {
        OpenUIForm(EnumUIForm::HomeWorldSelect);
        OpenUIForm(EnumUIForm::HomeModelIcon);
        OpenUIForm(EnumUIForm::HomeBottomTab);
        return *HomeBottomTab::Instance();
    }
    static void Pass(float seconds) {
        // Time passes in whole frames of 0.1 s, and a remainder is rounded up: Pass(0.25f) would
        // run three frames, at t = 0, 0.1 and 0.2. Events that were fired and animations get on
        // only in here.
        for (float t = 0; t < seconds; t += 0.1f) {
            engine::App::Frame(0.1f);
            engine::App::FrameEnd();
        }
    }
    static void Tap(HomeBottomTab& tabs, HomeTab tab) {
        tabs.ButtonOf(tab).Get<Button>()->Click();
        // Half a second lets the page change finish, so that callers can check the result right
        // after the tap.
        Pass(0.5f);
    }
};

// Leaves the player at the castle with the guide to the slimes open. The caller must hold an
// AtHome already. REQUIRE ends the case if no guide came, as the steps after it would then prove
// nothing.
HomeBottomTab& ComeWhereGuideLeadsToSlimes() {
    AtHome::Reach(1, 11);
    AtHome::SeeAll();
    // The list names the guides that are still due, and replaces whatever was there. It is set
    // after SeeAll, so that no module's presentation competes with the guide.
    MemberDataManager::SetMemberGuideAnimRecord({"Slime"});
    HomeBottomTab& tabs = AtHome::Come();
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(0.3f);
    REQUIRE(HasUIForm(EnumUIForm::Guide));
    return tabs;
}

}  // namespace

TEST_CASE("what has unlocked is presented one after the other, and then its form opens") {
    AtHome player;
    AtHome::Reach(1, 13);
    AtHome::SeeAll();
    AtHome::Win(1, 22);  // idle rewards, and quests, which open at once
    AtHome::Come();
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(0.3f);
    CHECK(HasUIForm(EnumUIForm::UnlockModule));
    // A module counts as unlocked as soon as its own presentation is on, while the next in the
    // queue has to wait for its turn. That is why the two differ after 0.3 s.
    CHECK(MemberDataManager::IsUnlocked("LeaveBox"));
    CHECK_FALSE(MemberDataManager::IsUnlocked("Quest"));
    // Long enough for both presentations to run out without a tap. The form of the quests then
    // opens by itself, which shows that the queue went on to its end.
    AtHome::Pass(8);
    CHECK(MemberDataManager::IsUnlocked("Quest"));
    CHECK_FALSE(HasUIForm(EnumUIForm::UnlockModule));
    CHECK(HasUIForm(EnumUIForm::HomeQuest));
    CHECK(HomeModelIcon::Instance()->FindUnlockModuleButton(4));
    GetUIForm(EnumUIForm::HomeQuest)->Close();
    AtHome::Pass(0.5f);
    // "showdom" is the shade over the castle. It has to go once nothing is left to present, or the
    // player couldn't tap anything.
    CHECK_FALSE(HomeBottomTab::Instance()->Find<Node>("showdom")->Active());
    // The reference is used again after signing in, so the button must be renewed in place and not
    // be replaced by another.
    const HomeIconButton& quests = *HomeModelIcon::Instance()->FindUnlockModuleButton(6);
    CHECK(quests.HasTip());
    CHECK_FALSE(SignIn::Sign().empty());  // nothing else is due
    AtHome::Pass(0.3f);
    CHECK_FALSE(quests.HasTip());
}

TEST_CASE("the boss challenge has its attempts as soon as it has opened") {
    AtHome player;
    AtHome::Reach(2, 4);
    AtHome::SeeAll();
    AtHome::Come();
    // One wave more than before, from 4 to 5 in world 2, is what opens the module. The tickets are
    // then expected without a new day or a reset in between.
    AtHome::Win(2, 5);
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(6);
    REQUIRE(MemberDataManager::IsUnlocked("BossChallenge"));
    CHECK(MemberDataManager::getBosschallengeTicketsAll() == 2);
}

TEST_CASE("a personal offer is presented like a module, opens, and stands among the icons") {
    AtHome player;
    AtHome::Reach(1, 13);
    AtHome::SeeAll();
    // Times are in milliseconds, so 3'600'000 is an hour. The offer began a second ago and is
    // running already when the home forms open.
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp(), later = now + 3'600'000;
    IntelligentOfferController::RefreshIntelligentOfferInfo(
        {{{.offerId = 7,
           .uiTemplateInfo = UITemplateInfo{static_cast<int>(TemplateEnum::LimitedOffer4)},
           .startTime = now - 1000,
           .endTime = later,
           .showDuration = later - now,
           .giftPackageDtoList = {{.giftId = 70, .skuId = "7001", .items = "1001&5"}}}}});
    AtHome::Come();
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    // Ten rounds of 0.4 s make 4 s, about the length of a presentation, with a renewal of the
    // icons in each round. A renewal must neither break off the flight of the icon nor keep the
    // form of the offer from opening.
    for (int i = 0; i < 10; ++i) {
        AtHome::Pass(0.4f);
        Fire(HideHomeIconButtonEventArgs());  // all icons are shown anew, also while it flies
    }
    REQUIRE(HasUIForm(EnumUIForm::LimitedOffer4));
    GetUIForm(EnumUIForm::LimitedOffer4)->Close();
    // Looks for the offer among the buttons of the left column by its offerId, 7, which the icon
    // carries as bizId.
    const auto isThere = [] {
        const auto& icons = *HomeModelIcon::Instance()->Find<HomeIconColumns>("leftIcons");
        return std::ranges::any_of(icons.Buttons(), [](const HomeIconButton* icon) { return icon->Data().bizId == 7; });
    };
    CHECK(isThere());
    // A second decision with the same offer still running must not present it again, though its
    // icon stays.
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(4);
    CHECK_FALSE(HasUIForm(EnumUIForm::LimitedOffer4));  // once is enough
    // The offer has to be gone from the data before the event for its icon is fired, since the
    // icons are renewed from that data.
    IntelligentOfferController::RefreshIntelligentOfferInfo({});
    Fire(HideHomeIconButtonEventArgs{7});
    AtHome::Pass(0.3f);
    CHECK_FALSE(isThere());
}

TEST_CASE("a due guide goes before the forms that open by themselves; they come when the player is back") {
    AtHome player;
    AtHome::Reach(1, 13);
    AtHome::SeeAll();
    AtHome::Win(1, 22);
    MemberDataManager::SetMemberGuideAnimRecord({"Slime Village", "Equip"});
    MemberDataManager::AddMemberUnlockModelRecord("3");
    HomeBottomTab& tabs = AtHome::Come();
    // With a guide due, the decision leaves the quests locked even after 6 s, and the shade stays
    // off so that the player can follow the guide to its tab.
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(6);
    CHECK_FALSE(MemberDataManager::IsUnlocked("Quest"));
    CHECK_FALSE(tabs.Find<Node>("showdom")->Active());
    AtHome::Tap(tabs, HomeTab::Equipment);
    // The guides count as done now. Coming back to the castle is enough to take up the queue
    // again; no further decision is asked for.
    MemberDataManager::SetMemberGuideAnimRecord({});
    AtHome::Tap(tabs, HomeTab::Castle);
    AtHome::Pass(6);
    CHECK(HasUIForm(EnumUIForm::HomeQuest));
}

TEST_CASE("whose guides wait for a visit to the hard worlds or the league sees the quests at a login all the same") {
    AtHome player;
    AtHome::Reach(4, 20);
    AtHome::SeeAll();
    // Both guides are for places that the player has to visit first, so they can't start at the
    // castle. They must not hold back the forms that open by themselves.
    MemberDataManager::SetMemberGuideAnimRecord({"SlimeHard_Enter", "League"});
    AtHome::Come();
    // Here the login event starts the forms, in place of a direct decision.
    engine::Fire(PopHomeDailyEventArgs{"ProcedureLogin"});
    AtHome::Pass(0.3f);
    CHECK(HasUIForm(EnumUIForm::HomeQuest));
}

TEST_CASE("who has signed in today reads at a login that gems are doubled again, also while quests can be claimed") {
    AtHome player;
    AtHome::Reach(4, 20);
    AtHome::SeeAll();
    // Signing in beforehand takes the sign-in off the list of what a login would open, so that the
    // news about the gems can have its turn.
    SignIn::Sign();
    // The result isn't used. The call makes sure that the component exists before FireNow delivers
    // the progress, which happens at once and not in a later frame.
    TaskComponent::Instance();
    engine::Events::FireNow(TaskRenewEventArgs{{{3, TaskEnums::NewTodayPlayGames}}});
    MemberDataManager::SetOrderDiamondRecord("8", "order", true);
    // The reset is set a second after the present moment, so the order recorded just above lies
    // before it. That is what makes the doubling available again.
    MemberDataManager::SetResetTimes(ServerTimeComponent::GetMillisecondTimestamp() + 1000, {});
    AtHome::Come();
    // Proves that quests really can be claimed; otherwise the missing quest form at the end would
    // say nothing about which of the two goes first.
    REQUIRE(HomeModelIcon::Instance()->FindUnlockModuleButton(6)->HasTip());
    engine::Fire(PopHomeDailyEventArgs{"ProcedureLogin"});
    AtHome::Pass(0.3f);
    // Whatever its name suggests, this is the form in which the player is expected to read about
    // the gems.
    CHECK(HasUIForm(EnumUIForm::Disconnect));
    CHECK_FALSE(HasUIForm(EnumUIForm::HomeQuest));
}

TEST_CASE("what is put first while the player is on a page waits at the castle, and the tabs stay free") {
    AtHome player;
    AtHome::Reach(8, 30);
    AtHome::SeeAll();
    HomeBottomTab& tabs = AtHome::Come();
    AtHome::Tap(tabs, HomeTab::Talents);
    // Put in the queue directly, while Talents is the current page. Nothing may be shaded there;
    // the half second in Tap is then enough for the presentation to begin at the castle.
    tabs.Popups().PutFirst({"SlimeStarUpPack"});
    AtHome::Pass(0.5f);
    CHECK_FALSE(tabs.Find<Node>("showdom")->Active());
    AtHome::Tap(tabs, HomeTab::Castle);
    CHECK(HasUIForm(EnumUIForm::UnlockModule));
}

TEST_CASE("who is sent to a page meanwhile can use it, and sees the rest back at the castle") {
    AtHome player;
    AtHome::Reach(1, 13);
    AtHome::SeeAll();
    AtHome::Win(1, 22);
    HomeBottomTab& tabs = AtHome::Come();
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(0.3f);
    // Comes in the middle of the first presentation, 0.3 s after it began. The change of page has
    // to win: the shade goes, and the second module stays locked for as long as the player is
    // away, here 5 s.
    engine::Events::Fire(QuestGoToPagesEventArgs{.PageType = "Talents"});
    AtHome::Pass(5);
    CHECK(tabs.Current() == HomeTab::Talents);
    CHECK_FALSE(tabs.Find<Node>("showdom")->Active());
    CHECK_FALSE(MemberDataManager::IsUnlocked("Quest"));
    AtHome::Tap(tabs, HomeTab::Castle);
    AtHome::Pass(5);
    CHECK(HasUIForm(EnumUIForm::HomeQuest));
}

TEST_CASE("who is sent to the runes may go there as soon as the smith is ready") {
    const AtHome player;
    const int equipment = GetData<DataSettingUnlockModel>().GetUnlockModelIdByName("Equip");
    MemberDataManager::AddMemberUnlockModelRecord(std::to_string(equipment));
    // The unlocked equipment alone isn't enough; the runes also need the smith.
    CHECK_FALSE(HomePlace::MayOpen("Rune"));
    MemberDataManager::SetOneSlimeTown(
        {.SlimeTownId = SlimeTownId::Blacksmith, .TownStatus = SlimeTownStatusEnum::BUILDING, .BuildTime = 1});
    // The status still says BUILDING, with a build time of 1, and the answer is yes all the same.
    // So the way there doesn't wait until the status itself has changed.
    CHECK(HomePlace::MayOpen("Rune"));
}

TEST_CASE("what an event opens while a window lies over the castle is presented after it") {
    AtHome player;
    AtHome::Reach(1, 13);
    AtHome::SeeAll();
    AtHome::Come();
    OpenUIForm(EnumUIForm::HomeQuest);
    AtHome::Win(1, 22);
    // The event makes the castle decide anew, but the window lies over it, so the news has to be
    // kept and not be dropped.
    engine::Events::Fire(RunEventArgs{"golf"});
    AtHome::Pass(1);
    CHECK_FALSE(HasUIForm(EnumUIForm::UnlockModule));
    CATransition::Show({});  // as if the player left: nobody would see it
    GetUIForm(EnumUIForm::HomeQuest)->Close();
    AtHome::Pass(1);
    CHECK_FALSE(HasUIForm(EnumUIForm::UnlockModule));
    // Two things held the news back, the window and then the transition. Once the second is gone
    // it comes without another event, so the castle must go on looking by itself.
    CATransition::ForceHide();
    AtHome::Pass(1);
    CHECK(HasUIForm(EnumUIForm::UnlockModule));
}

TEST_CASE("what keeps the castle shaded can't lock the player out: the third tap goes on") {
    AtHome player;
    AtHome::Reach(1, 13);
    AtHome::SeeAll();
    AtHome::Win(1, 22);
    OpenUIForm(EnumUIForm::HomeQuest);  // never closes
    auto& shade = *AtHome::Come().Find<Button>("showdom");
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(1);
    // A tap on a shade that isn't there would prove nothing, so the case stops here if it is off.
    REQUIRE(shade.GetNode().Active());
    // The check stands before the tap, so it runs after none, one and two taps and finds no
    // presentation. Only the third tap brings it, within the single frame that follows.
    for (int tap = 1; tap <= 3; ++tap) {
        CHECK_FALSE(HasUIForm(EnumUIForm::UnlockModule));
        shade.Click();
        AtHome::Pass(0.1f);
    }
    CHECK(HasUIForm(EnumUIForm::UnlockModule));
}

TEST_CASE("taps while a reward flies or a world unlocks bring no news early") {
    AtHome player;
    AtHome::Reach(1, 13);
    AtHome::SeeAll();
    AtHome::Win(1, 22);
    auto& shade = *AtHome::Come().Find<Button>("showdom");
    // Uses the same three taps that get a player out from under a stuck shade. Here the shade has
    // a reason to be there, so they must have no effect.
    const auto tapThrice = [&] {
        REQUIRE(shade.GetNode().Active());
        for (int tap = 0; tap < 3; ++tap) shade.Click();
        CHECK_FALSE(HasUIForm(EnumUIForm::UnlockModule));
    };
    // The first argument is true here, unlike in the cases above. The taps after it fall into the
    // time in which a world unlocks, the next ones into the flight of the reward.
    HomeBottomTab::DecideUnlockModel(true, true, false, true);
    AtHome::Pass(0.3f);
    tapThrice();
    OpenUIForm(EnumUIForm::RewardFly,
               UIFlyMaterialParam{.RewardsDtos = RewardUtil::GetMaterialReward(EnumMaterial::gem, 5),
                                  .EndPos = engine::Vec2()});
    AtHome::Pass(0.3f);
    tapThrice();
    // Without further taps the presentation comes by itself once the flight is over, so the taps
    // haven't used it up either.
    AtHome::Pass(2);
    CHECK(HasUIForm(EnumUIForm::UnlockModule));
}

TEST_CASE("while a reward flies to its counter the castle isn't shaded") {
    AtHome player;
    AtHome::Reach(1, 16);
    AtHome::SeeAll();
    OpenUIForm(EnumUIForm::RewardFly,
               UIFlyMaterialParam{.RewardsDtos = RewardUtil::GetMaterialReward(EnumMaterial::gem, 5),
                                  .EndPos = engine::Vec2()});
    const Node& shade = *AtHome::Come().Find<Node>("showdom");
    // Nothing is new after SeeAll, so there is nothing for which the castle would have to be
    // shaded, though the reward is still on its way.
    HomeBottomTab::DecideUnlockModel(false, false, false, false);
    AtHome::Pass(0.2f);
    CHECK(HasUIForm(EnumUIForm::RewardFly));
    CHECK_FALSE(shade.Active());
}

TEST_CASE("who has been led to the slimes isn't led there again") {
    AtHome player;
    HomeBottomTab& tabs = ComeWhereGuideLeadsToSlimes();
    GetUIForm(EnumUIForm::Guide)->Close();
    // Follows the guide to its end by hand: the tab, then the details of a slime. The case doesn't
    // touch the list of due guides itself, so the forms have to strike this one off on the way.
    AtHome::Tap(tabs, HomeTab::Slimes);
    GetUIForm(EnumUIForm::HomeSlime)->Bind<Button>("btnDetail").Click();
    AtHome::Pass(0.3f);
    GetUIForm(EnumUIForm::SlimeDetail)->Close();
    AtHome::Tap(tabs, HomeTab::Castle);
    AtHome::Pass(1);
    CHECK_FALSE(HasUIForm(EnumUIForm::Guide));
}

TEST_CASE("who has been led to the arena isn't led there again, also when it was closed") {
    AtHome player;
    AtHome::Reach(6, 10);
    AtHome::SeeAll();
    ArenaSeason::Instance().SetSeason({.arenaId = 1});
    MemberDataManager::SetMemberGuideAnimRecord({"Arena"});
    AtHome::Come();
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(0.3f);
    REQUIRE(HasUIForm(EnumUIForm::Guide));
    GetUIForm(EnumUIForm::Guide)->Close();
    AtHome::Pass(0.3f);
    // Closing the spoken line doesn't end the guide. The mask stays until the player has tapped
    // what it points to.
    CHECK(GuideMaskNode::IsOpen());
    HomeModelIcon::Instance()->ArenaButton().Click();
    AtHome::Pass(0.3f);
    // A transition holds news back, as another case shows. It is taken away so that a guide that
    // is still due would really appear in the second that follows.
    CATransition::ForceHide();
    HomeBottomTab::DecideUnlockModel(false, false, false, false);
    AtHome::Pass(1);
    CHECK_FALSE(HasUIForm(EnumUIForm::Guide));
}

TEST_CASE("a guide says its line once, also when an event begins meanwhile, and its hand stays free") {
    AtHome player;
    HomeBottomTab& tabs = ComeWhereGuideLeadsToSlimes();
    // The event asks for a new decision while the line is still open. The guide must not be queued
    // a second time, or it would speak again as soon as the line is closed.
    engine::Events::Fire(RunEventArgs{"golf"});
    AtHome::Pass(0.3f);
    GetUIForm(EnumUIForm::Guide)->Close();
    AtHome::Pass(1);
    HomeBottomTab::DecideUnlockModel(false, false, false, false);
    AtHome::Pass(1);
    CHECK_FALSE(HasUIForm(EnumUIForm::Guide));
    CHECK(GuideMaskNode::IsOpen());
    CHECK_FALSE(tabs.Find<Node>("showdom")->Active());
}

TEST_CASE("the way to the hard worlds opens, and its guide ends there") {
    AtHome player;
    AtHome::Reach(3, 29);
    AtHome::SeeAll();
    // The last wave of world 3 opens the hard worlds. The list of guides is emptied afterwards, so
    // the guide seen below can only come from this presentation.
    AtHome::Win(3, 30);
    MemberDataManager::SetMemberGuideAnimRecord({});
    AtHome::Come();
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(4);
    // The guide has two lines, and closing the first brings the second. After both the mask is
    // left, pointing to the button for the difficulty.
    for (int line = 0; line < 2; ++line) {
        REQUIRE(HasUIForm(EnumUIForm::Guide));
        GetUIForm(EnumUIForm::Guide)->Close();
        AtHome::Pass(0.5f);
    }
    const auto isMasked = [] { return engine::App::Tree().Overlay().FindAnywhere("GuideMask") != nullptr; };
    CHECK(isMasked());
    HomeWorldSelect::Instance()->DifficultyButton().Get<Button>()->Click();
    AtHome::Pass(0.3f);
    CHECK(HasUIForm(EnumUIForm::DifficultyModes));
    CHECK_FALSE(isMasked());
}

TEST_CASE("players are asked once how they like the game, after they have won a world") {
    AtHome player;
    AtHome::Reach(2, 1);
    AtHome::SeeAll();
    MemberDataManager::SetMemberGuideAnimRecord({});
    AtHome::Come();
    // The same decision is made twice. In the first round the question has to come, in the second
    // it must not, although the first world is still won.
    for (const bool isAsked : {true, false}) {
        HomeBottomTab::DecideUnlockModel(true, true, false, true);
        AtHome::Pass(3);
        CHECK(HasUIForm(EnumUIForm::GoodReputation) == isAsked);
        if (isAsked) GetUIForm(EnumUIForm::GoodReputation)->Close();
    }
}

TEST_CASE("who has won a world for the first time sees the next one") {
    // Declared before the player and therefore destroyed after it, as locals go in reverse order.
    // The disk is still there when the player is cleared away.
    FaultyDisk disk;
    AtHome player;
    AtHome::Reach(2, 0);
    AtHome::SeeAll();
    AtHome::Come();
    // The number is the world expected in view: with the flag false the choice stays at world 1,
    // with true it moves on to world 2.
    for (const int shown : {1, 2}) {
        HomeWorldSelect::OnUnlockNewWorld(1, shown == 2);
        AtHome::Pass(1);
        CHECK(HomeWorldSelect::Instance()->GetSelectedWorldId() == shown);
    }
    CHECK_FALSE(GameInfo::Get().IsUnlockSpeed);
    // A full disk must not keep the player from starting, so the first click has to bring the
    // transition as well. The second one, with room on the disk, stores the speed. Hiding the
    // transition in between makes sure that each click is checked by its own.
    for (const auto fault : {FaultyDisk::Full, FaultyDisk::None}) {
        disk.Set(fault);
        HomeWorldSelect::Instance()->Find<Button>("btn_play")->Click();
        CHECK(CATransition::IsShown());
        CATransition::ForceHide();
    }
    CHECK(GameInfo::Get().IsUnlockSpeed);  // a later world is played faster from its first wave on
}

TEST_CASE("a tab opens its page in place of the one before; a locked one stays shut") {
    AtHome player;
    AtHome::Reach(1, 25);
    AtHome::SeeAll();
    HomeBottomTab& tabs = AtHome::Come();
    AtHome::Tap(tabs, HomeTab::DailyEvents);
    // World 1 at wave 25 isn't enough for the daily events. The tap changes no page and just shows
    // a tip.
    CHECK(tabs.Current() == HomeTab::Castle);
    CHECK(HasUIForm(EnumUIForm::UITip));
    // Counts the open forms of the group "main". With a page open it must be one more than at the
    // castle: 1, 1, 1 for the three tabs and not 1, 2, 3, which would mean that old pages stay
    // open below.
    const auto pages = [] {
        return std::ranges::count_if(engine::UIForms::All(),
                                     [](const engine::UIForm* form) { return form->Row().group == "main"; });
    };
    const auto before = pages();
    for (const HomeTab tab : {HomeTab::Slimes, HomeTab::Talents, HomeTab::Shop}) {
        AtHome::Tap(tabs, tab);
        CHECK(tabs.Current() == tab);
        CHECK(pages() == before + 1);
    }
    int done = 0;
    Fire(QuestGoToPagesEventArgs{.PageType = "Home", .OnComplete = [&] { ++done; }});
    AtHome::Pass(0.5f);
    CHECK(tabs.Current() == HomeTab::Castle);
    CHECK(pages() == before);
    // Whoever sends the event may wait for its callback, so it has to come once, and by the time
    // the castle is back.
    CHECK(done == 1);
}

TEST_CASE("whoever gets the shards that a slime takes sees a dot on its tab at once") {
    AtHome player;
    AtHome::Reach(3, 10);
    AtHome::SeeAll();
    const auto* dot = AtHome::Come().Find<Node>("slimeIconTips0");
    AtHome::Pass(0.3f);
    // The dot is off first, so it can only be the shards that turn it on. Exactly the needed
    // amount is added, which tests the limit itself.
    CHECK_FALSE(dot->Active());
    const SlimeShards shards(HomeSlimeController::GetMemberTowerData(103));
    MaterialDataManager::AddMaterialCount(shards.material, static_cast<int>(shards.needed));
    AtHome::Pass(0.3f);
    CHECK(dot->Active());
}

TEST_CASE("the slime at the castle is the one that fights, also once the player has chosen another") {
    AtHome player;
    AtHome::Reach(1, 11);
    AtHome::Come();
    const auto there = [] {
        return HomeModelIcon::Instance()->GetNode().GetInChildren<HomeSlimeItem>(true)->Data().towerId;
    };
    CHECK(there() == 101);
    MemberDataManager::BoughtSlime(102);
    // The slime is bought before it is equipped. The item at the castle has to follow within two
    // frames, without the form being opened again.
    MemberDataManager::EquipSlime(102);
    AtHome::Pass(0.2f);
    CHECK(there() == 102);
}

TEST_CASE("the first chest of the shop opens the equipment, and leads there") {
    AtHome player;
    AtHome::Reach(1, 25);
    AtHome::SeeAll();
    MemberDataManager::SetMemberGuideAnimRecord({"Shop"});
    MaterialDataManager::SetMaterialCount(EnumMaterial::SilverKey, 1);
    HomeBottomTab& tabs = AtHome::Come();
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(0.5f);
    CHECK(tabs.IsLocked(HomeTab::Equipment));
    AtHome::Tap(tabs, HomeTab::Shop);
    GetUIForm(EnumUIForm::HomeShop)->GetNode().FindAnywhere("_btnKey")->Get<Button>()->Click();
    CHECK(EquipController::FindHomePackEquipList().size() == 1);
    // Checked right after the click, with no frame in between: the piece is owned, the guide to
    // the shop is struck off and the one to the equipment is due. Nothing is lost if the game ends
    // while the chest is still opening.
    CHECK(MemberDataManager::GetMemberGuideAnimRecord() == std::vector<std::string>{"Equip"});
    AtHome::Pass(1.5f);
    REQUIRE(HasUIForm(EnumUIForm::OpenBoxUI));
    GetUIForm(EnumUIForm::OpenBoxUI)->Bind<Button>("btnClose").Click();
    // The tab stays locked until the chest is closed and its unlocking has been presented; only
    // then can the tap below change the page.
    AtHome::Pass(4);
    CHECK_FALSE(tabs.IsLocked(HomeTab::Equipment));
    AtHome::Tap(tabs, HomeTab::Equipment);
    CHECK(tabs.Current() == HomeTab::Equipment);
}

TEST_CASE("the first artifact is presented, and flies to the equipment before a slime tells of it") {
    AtHome player;
    AtHome::Reach(4, 12);
    AtHome::SeeAll();
    AtHome::Come();
    HomeGuides::OpenGuideArtifactToEquip();
    // No frame passes after the call, so the presentation has to open at once. The guide takes its
    // place later.
    CHECK(HasUIForm(EnumUIForm::UnlockModule));
    AtHome::Pass(4);
    CHECK_FALSE(HasUIForm(EnumUIForm::UnlockModule));
    CHECK(HasUIForm(EnumUIForm::Guide));
}

TEST_CASE("a chest on the way brings those before it along, and each only once") {
    AtHome player;
    AtHome::Reach(1, 17);
    const std::vector<LevelBoxDto> boxes = LevelBoxes::OfWorld(1);
    REQUIRE(boxes.size() == 6);
    CHECK(boxes[2].CanClaim());
    CHECK_FALSE(boxes[3].CanClaim());
    // Claiming the second chest takes the first along. Equal rewards are merged, so the list stays
    // as long as that of one chest and the count is doubled.
    const std::vector<RewardsDto> both = LevelBoxes::Claim(boxes[1]);
    REQUIRE(both.size() == boxes[0].rewards.size());  // what is in both of them adds up
    CHECK(both[0].GetCount() == 2 * boxes[0].rewards[0].GetCount());
    CHECK(LevelBoxes::Claim(boxes[1]).empty());
    // The fourth chest is out of reach at wave 17, but the third isn't, so the claim yields just
    // that one. The chests in the list were read before the first claim, so Claim must go by what
    // is stored now.
    CHECK(LevelBoxes::Claim(boxes[3]).size() == boxes[2].rewards.size());
    CHECK_FALSE(LevelBoxes::CanClaim("Normal"));
    AtHome::Win(1, 20);
    CHECK(LevelBoxes::CanClaim("Normal"));
}

TEST_CASE("chests that wait in another world have a dot on the way there") {
    AtHome player;
    AtHome::Reach(2, 10);
    AtHome::Come();
    const auto& back = HomeWorldSelect::Instance()->Bind<Node>("prevTip");
    const auto& on = HomeWorldSelect::Instance()->Bind<Node>("nextTip");
    CHECK(back.Active());
    // World 1 is at index 0. No world comes before it, so the dot back goes out, while the chests
    // of world 2 light the one ahead.
    HomeWorldSelect::ScrollToIndex(0);
    CHECK_FALSE(back.Active());
    CHECK(on.Active());
    // No chest of world 1 is claimed by name. Its dot must be gone all the same after the first
    // chest of world 2 has been claimed.
    LevelBoxes::Claim(LevelBoxes::OfWorld(2).front());
    HomeWorldSelect::ScrollToIndex(1);
    CHECK_FALSE(back.Active());
}

TEST_CASE("one chest at a time shows what it holds") {
    AtHome player;
    AtHome::Reach(1, 3);
    AtHome::Come();
    const auto tap = [](std::size_t box) {
        Node& shown = HomeWorldSelect::Instance()->Find<Node>("levelBoxs")->Child(box);
        Markup::Find(shown, "ClickItem")->Get<Button>()->Click();
        return Markup::Find(shown, "boxDetailInfo");
    };
    // Declarators separated by a comma are initialized from left to right, so the first chest has
    // been tapped before the second.
    const Node *first = tap(0), *second = tap(1);
    CHECK_FALSE(first->Active());
    CHECK(second->Active());
}

TEST_CASE("which modules the player has, by their place and their activity") {
    AtHome player;
    // Five records yield three names below: what doesn't lead to a module has to be passed over,
    // and not end the search.
    for (const char* record : {"6", "Game", "4", "99999", "2"}) MemberDataManager::AddMemberUnlockModelRecord(record);
    const auto names = [](const std::optional<std::vector<std::string>>& positions) {
        std::string all;
        for (const auto* module : UnlockModelController::GetUnlockedModules(positions)) all += module->ModelEnum + " ";
        return all;
    };
    CHECK(names({}) == "Quest LeaveBox Shop ");
    CHECK(names({{"L", "B"}}) == "LeaveBox Shop ");
    // The type is written out on purpose. Plain {} would give an empty optional, which means
    // modules at any position, while an empty list of positions matches none.
    CHECK(names(std::vector<std::string>{}).empty());
    CHECK(UnlockModelController::GetUnlockEnumByAct(22) == "SevenDaySign");
    CHECK_FALSE(UnlockModelController::GetUnlockEnumByAct(83));  // an event's

    // The second entry is added only if the first one is about to play its animation, and it then
    // plays, too. Without PlaySpine the list stays at one.
    UnlockModelController::Modules modules{{.ModelEnum = "AnniversaryFirework"}};
    UnlockModelController::TryInjectAnniversaryEntryUnlockAnim(modules);
    CHECK(modules.size() == 1);
    modules[0].PlaySpine = true;
    UnlockModelController::TryInjectAnniversaryEntryUnlockAnim(modules);
    REQUIRE(modules.size() == 2);
    CHECK(modules[1].PlaySpine);
}

// The body belongs to a class derived from AtHome, so the helpers are called without its name.
TEST_CASE_FIXTURE(AtHome, "however many icons there are, their names can be read, and a new one is in sight") {
    Reach(4, 20);
    SeeAll();
    Come();
    Pass(0.2f);
    HomeModelIcon& home = *HomeModelIcon::Instance();
    const Node& more = home.Bind<Node>("moreIcons");
    CHECK_FALSE(more.Active());
    auto& icons = home.Bind<HomeIconColumns>("leftIcons");
    std::vector<HomeIconData> all;
    // Modules of both sides go into the left column, to make it longer than it can show. One is
    // held back, with a high index that puts it last, to be added later as the new one.
    for (const DRSettingUnlockModel* module : GetData<DataSettingUnlockModel>().FindAll())
        if (module->HomePosition == "L" || module->HomePosition == "R") all.emplace_back(*module);
    HomeIconData last = all.back();
    all.pop_back();
    last.index = 1000;
    icons.Show(all);
    Pass(0.2f);
    CHECK(more.Active());
    const Node& side = icons.GetNode();
    // An icon is cut if an edge of the column runs through it. With a column 600 high the edges
    // are 300 from its middle: an icon 100 high is cut at a distance of 280, since 20 is less than
    // 50, but whole at 240, and wholly outside at 360.
    const auto isCut = [&side](HomeIconButton* icon) {
        const float away = std::abs(icon->GetNode().WorldPosition().y - side.WorldPosition().y);
        return std::abs(away - side.Size().y / 2) < icon->GetNode().Size().y / 2;
    };
    CHECK(std::ranges::none_of(icons.Buttons(), isCut));
    // The button scrolls on. After it has come to rest, the icons must again end at the edge and
    // not be cut by it.
    home.Bind<Button>("moreIcons").Click();
    Pass(2);
    CHECK(std::ranges::none_of(icons.Buttons(), isCut));
    for (const std::string& language : engine::Texts::Languages()) {
        engine::Texts::SetLanguage(language);
        for (HomeIconButton* icon : icons.Buttons()) {
            // Long names may be set smaller to fit, but not below 28, in whatever language. The
            // title is captured so that a failure tells which one it was.
            const engine::TextLayout& title = icon->Bind<engine::Label>("txtTitle").Layout();
            CAPTURE(icon->Data().title);
            CHECK(title.Fits());
            CHECK(title.Size() >= 28);
        }
    }
    const Node& newest = icons.Add(last)->GetNode();
    Pass(0.2f);
    // Adding scrolls to the new icon: its middle lies inside the column. As it is the last, there
    // is nothing more below, and the button goes until the column is back at its start.
    CHECK(std::abs(newest.WorldPosition().y - side.WorldPosition().y) < side.Size().y / 2);
    CHECK_FALSE(more.Active());
    home.ShowFirst();
    Pass(0.2f);
    CHECK(more.Active());
}

TEST_CASE("an offer leaves the castle, or stops counting down, as soon as the player has it, whatever way it came") {
    constexpr int Wynne = 109, WynnesPack = 16, NewcomerPack = 105;
    constexpr int Standard = 9, Premium = 10, Deluxe = 11;
    AtHome player;
    AtHome::Reach(9, 1);
    for (const int module : {WynnesPack, NewcomerPack})
        MemberDataManager::AddMemberUnlockModelRecord(std::to_string(module));
    // The results aren't used. The calls are there to have the three sizes of the pack running
    // before the icons are made.
    for (const int size : {Standard, Premium, Deluxe}) GiftBagController::GetActivity(size, true);
    AtHome::Come();
    // Lets two frames pass before it looks, so the answer already takes in what was changed just
    // before.
    const auto icon = [](int module) {
        AtHome::Pass(0.2f);
        return HomeModelIcon::Instance()->FindIcon(
            HomeIconData(*GetData<DataSettingUnlockModel>().GetUnlockModelById(module)));
    };
    REQUIRE(icon(WynnesPack));
    // The text holds id, amount and kind, here "109&1&Slime". The slime comes as a reward and not
    // through its pack, and still the pack has to go.
    RewardUtil::ReviceReward(RewardUtil::Read(fmt::format("{}&1&Slime", Wynne)), {});  // out of another shop
    CHECK_FALSE(icon(WynnesPack));

    const auto isCounting = [&] { return icon(NewcomerPack)->Bind<Node>("endTime").Active(); };
    REQUIRE(icon(NewcomerPack));
    CHECK(isCounting());
    // Buying the middle one of the three sizes is enough to stop the countdown. The icon itself
    // stays, as isCounting still reads from it.
    const std::string product = GiftBagController::GetActivity(Premium)->ProductId;
    CHECK(DeliverGoodsUtility::DeliverGoods(product, "order"));
    AtHome::Pass(1.2f);
    CHECK_FALSE(isCounting());
}

TEST_CASE("the icon of the older pack for newcomers goes with its last gift") {
    constexpr int NewcomerPack = 105;
    AtHome player;
    MemberDataManager::AddMemberUnlockModelRecord(std::to_string(NewcomerPack));
    MemberDataManager::SetNewbiePackOrder();
    // The clock moves after the order is stored, so two days lie between the purchase and the
    // visit, and the gifts that are left can be claimed in one go.
    ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::days(2));
    AtHome::Come();
    const HomeIconData pack(*GetData<DataSettingUnlockModel>().GetUnlockModelById(NewcomerPack));
    AtHome::Pass(0.2f);
    CHECK(HomeModelIcon::Instance()->FindIcon(pack));
    CHECK_FALSE(MemberDataManager::ClaimNewbiePack().empty());
    AtHome::Pass(0.2f);
    CHECK_FALSE(HomeModelIcon::Instance()->FindIcon(pack));
}

TEST_CASE("who uses a card for 5x speed at home sees how long it lasts, unless they have it for good") {
    AtHome player;
    AtHome::Come();
    const Node& time = HomeWorldSelect::Instance()->Bind<Node>("speedTime");
    CHECK_FALSE(time.Active());
    MaterialDataManager::AddMaterialCount(EnumMaterial::X5SpeedOneHour, 1);
    // The card has to be owned before it can be used. Its hour is still running when the permanent
    // speed is delivered below, so that one must take precedence over the time left.
    CHECK(MaterialsController::UseMaterial(EnumMaterial::X5SpeedOneHour, {}));
    AtHome::Pass(0.2f);
    CHECK(time.Active());
    const StoreData* speed = GetData<DataStore>().GetData(EnumStore::X5Speed);
    CHECK(DeliverGoodsUtility::DeliverGoods(speed->ProductId, "order"));
    AtHome::Pass(0.2f);
    CHECK_FALSE(time.Active());
}

TEST_CASE("who has watched an advert for 3x speed sees at home, too, how long it lasts") {
    AtHome player;
    GameInfo::Change([](GameInfoDto& game) {
        game.IsUnlockSpeed = true;
        // Stored as text and in seconds, hence the division by 1000. The advert was watched a
        // minute ago, so part of its time has passed.
        game.LastWatchAdSpeedDate = std::to_string(ServerTimeComponent::GetMillisecondTimestamp() / 1000 - 60);
    });
    AtHome::Come();
    const Node& time = HomeWorldSelect::Instance()->Bind<Node>("speedTime");
    const auto shown = [&] {
        AtHome::Pass(0.2f);
        return time.GetAllInChildren<engine::Label>(true).back()->Text();
    };
    CHECK(shown().starts_with("3x 1"));  // minutes
    CHECK(time.Active());
    MaterialDataManager::AddMaterialCount(EnumMaterial::X5SpeedOneHour, 1);
    CHECK(MaterialsController::UseMaterial(EnumMaterial::X5SpeedOneHour, {}));
    // Both speeds are running now, and the faster one is shown.
    CHECK(shown().starts_with("5x "));
}

TEST_CASE("who buys an adventure card at home has its speed, and no more countdown of an advert's") {
    AtHome player;
    GetData<DataTower>().InitServerType(2);  // where there are cards
    GameInfo::Change([](GameInfoDto& game) {
        game.IsUnlockSpeed = true;
        game.LastWatchAdSpeedDate = std::to_string(ServerTimeComponent::GetMillisecondTimestamp() / 1000);
    });
    AtHome::Come();
    const Node& time = HomeWorldSelect::Instance()->Bind<Node>("speedTime");
    CHECK(time.Active());
    const StoreData* card = GetData<DataStore>().GetData(EnumStore::AdventurePrivilege_Nomal);
    CHECK(DeliverGoodsUtility::DeliverGoods(card->ProductId, "order"));
    AtHome::Pass(0.2f);
    CHECK_FALSE(time.Active());
    // The table is shared with other cases, so the type is put back. Between the two calls stands
    // no REQUIRE, which would leave the case before this line.
    GetData<DataTower>().InitServerType(1);
}

TEST_CASE("whoever stays at home when a pass ends has what they left there at once") {
    AtHome player;
    AtHome::Come();
    PlayerWork::Start();
    // Runs the recurring work for the given time, then two frames for the form to open.
    const auto pass = [](float seconds) {
        PlayerWork::Run({seconds, seconds});
        AtHome::Pass(0.2f);
        return HasUIForm(EnumUIForm::CongratulateCommon);
    };
    CHECK_FALSE(pass(600));
    BoughtPass::Leave("battle_pass", "", {RewardUtil::GetMaterialReward(EnumMaterial::gem, 5)});
    // With nothing left by a pass, 600 s brought no form. Now a single second does, so the player
    // doesn't have to wait out a long interval.
    CHECK(pass(1));
    PlayerWork::Stop();
}

TEST_CASE("nothing comes between the choices that an ended pass has left") {
    constexpr int AnyEpicPiece = 5017;
    AtHome player;
    AtHome::Reach(1, 13);
    AtHome::SeeAll();
    HomeBottomTab& tabs = AtHome::Come();
    PlayerWork::Start();
    const RewardsDto piece = RewardUtil::GetMaterialReward(AnyEpicPiece, 1);
    BoughtPass::Leave("battle_pass", "", {piece, piece});
    PlayerWork::Run({600, 600});
    AtHome::Pass(0.5f);
    AtHome::Win(1, 22);
    // Asks for the news while the first choice is open, so there is something that could push in
    // between the two.
    tabs.Popups().Decide({});
    for (int choice = 0; choice < 2; ++choice) {
        engine::UIForm* form = GetUIForm(EnumUIForm::ChooseEquip);
        REQUIRE(form);
        // Copied out of the form, because the choice is still used while the form is about to
        // close.
        const RewardChoice asked = *form->GetUserData().Get<RewardChoice>();
        asked.Choose(asked.Options.front());
        form->Close();
        AtHome::Pass(0.5f);
        CHECK_FALSE(HasUIForm(EnumUIForm::UnlockModule));
    }
    // The summary of the rewards also belongs to the sequence. The unlocked module may come only
    // after it has been closed.
    GetUIForm(EnumUIForm::CongratulateCommon)->Close();
    AtHome::Pass(1);
    CHECK(HasUIForm(EnumUIForm::UnlockModule));
    PlayerWork::Stop();
}

TEST_CASE("a full disk hides no icons, nor those of what begins with the first look") {
    FaultyDisk disk;
    AtHome player;
    AtHome::Reach(2, 25);
    AtHome::SeeAll();
    constexpr int Quests = 4, SlimePack = 15;
    MemberDataManager::AddMemberUnlockModelRecord(std::to_string(SlimePack));
    // Full before the forms open, so the first look at the icons can't store anything.
    disk.Set(FaultyDisk::Full);
    AtHome::Come();
    const auto has = [](int module) { return HomeModelIcon::Instance()->FindUnlockModuleButton(module) != nullptr; };
    // Makes sure that a write has failed; without that the checks below would pass on a healthy
    // disk, too.
    CHECK(disk.Happened());
    CHECK(has(Quests));
    CHECK(has(SlimePack));
    disk.Set(FaultyDisk::None);
    Fire(HideHomeIconButtonEventArgs());
    AtHome::Pass(0.3f);
    CHECK(has(SlimePack));
}

TEST_CASE("what unlocks while the disk is full doesn't lie over the castle for good, and comes again") {
    FaultyDisk disk;
    AtHome player;
    AtHome::Reach(1, 13);
    AtHome::SeeAll();
    AtHome::Win(1, 18);
    AtHome::Come();
    disk.Set(FaultyDisk::Full);
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(5);
    CHECK(disk.Happened());
    // The presentation has to end although its record can't be stored. As it isn't recorded, the
    // next decision with room on the disk presents it again.
    CHECK_FALSE(HasUIForm(EnumUIForm::UnlockModule));
    disk.Set(FaultyDisk::None);
    HomeBottomTab::DecideUnlockModel(false, true, false, true);
    AtHome::Pass(0.3f);
    CHECK(HasUIForm(EnumUIForm::UnlockModule));
}

TEST_CASE("who is led to the first chest while the disk is full can touch it") {
    FaultyDisk disk;
    AtHome player;
    AtHome::Reach(1, 25);
    AtHome::SeeAll();
    MemberDataManager::SetMemberGuideAnimRecord({"Shop"});
    MaterialDataManager::SetMaterialCount(EnumMaterial::SilverKey, 1);
    HomeBottomTab& tabs = AtHome::Come();
    disk.Set(FaultyDisk::Full);
    AtHome::Tap(tabs, HomeTab::Shop);
    AtHome::Pass(1);
    CHECK(disk.Happened());
    const Node& key = *GetUIForm(EnumUIForm::HomeShop)->GetNode().FindAnywhere("_btnKey");
    const engine::Pointer finger(engine::App::Tree());
    // Asks what a finger would hit at the middle of the key, taken from its own space into the
    // world. It must be the key itself, and not a mask or shade that was left lying over it.
    const engine::PointerTarget* touched = finger.TargetUnder(key.WorldMatrix() * key.LocalRect().Center());
    REQUIRE(touched);
    CHECK(&touched->GetNode() == &key);
}

TEST_CASE("whether icons are there and have a dot is asked without storing anything") {
    AtHome player;
    AtHome::Reach(13, 10);
    // The first call stores the slimes that everybody begins with. Made here, that write isn't
    // counted against the questions below.
    MemberDataManager::GetAllTowerInfo();  // everybody begins with some slimes
    for (const DRSettingUnlockModel* module : GetData<DataSettingUnlockModel>().FindAll()) {
        CAPTURE(module->ModelEnum);
        SpecialUnlockHandler* icon = HomeIconData(*module).Handler();
        // The answers aren't used; only the writes that asking causes are counted. A module may
        // have no handler, and whether one is due is asked only if it is shown.
        const auto ask = [&] {
            UnlockModelController::CanUnlockNoInsert(*module);
            if (icon && icon->IsShown()) icon->IsDue();
        };
        CHECK(PlayerFile::VersionsRaisedBy(ask) == 0);
        // Renew is outside the count and may store something. Asking afterwards must again leave
        // the file as it is.
        if (icon) icon->Renew();
        CHECK(PlayerFile::VersionsRaisedBy(ask) == 0);
    }
}
