/*
 * Checks the Hard mode's part of the battle screen: choosing a slime by its card, buying its
 * talents, and the wheel that holds up the waves of world 7. HardFight builds the fight and opens
 * the screen on its level; Pass moves the fight on. The wheel gets a buff and a function to call
 * when it is done, and the waves depend on that call.
 */
#include <doctest/doctest.h>

#include "../worldeffects/WorldFight.h"
#include "battle/screens/GameSceneView.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/worldeffects/WorldEffectHard7.h"
#include "data/EnumItem.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;
using namespace kelvrax::engine;

namespace {

// A battle of Hard with its screen
struct HardFight {
    explicit HardFight(int world) : fight(world, {EnumElement::Water, EnumElement::Fire}) {
        // The mode is set before the screen opens, and the destructor sets it back because it is
        // global.
        CurrentGameMode = GameMode::Hard;
        OpenUIForm(EnumUIForm::GameSceneView, Ref<LevelControl>(*fight.level));
    }
    ~HardFight() {
        // The destructor's body runs before the member fight is destroyed, so the screen goes
        // before the level it refers to.
        UIForms::CloseAll();
        CurrentGameMode = GameMode::Normal;
    }
    Node& Part(const char* id) { return *Markup::Find(GetUIForm(EnumUIForm::GameSceneView)->GetNode(), id); }
    View& Card(std::size_t place) { return *Part("towerList").Get<ViewList>()->Views().at(place); }

    WorldFight fight;
};

}  // namespace

TEST_CASE("A tap on a slime's card shows its talents; when it falls, the next that stands is chosen") {
    HardFight hard(105);
    auto& cards = *hard.Part("multiModeTalent").Get<MultiModeGameTalent>();
    const std::vector<int>& team = hard.fight.level->Team().TowerIdList();
    CHECK(cards.SelectedTowerId() == team[0]);
    hard.Card(1).Find<Button>("selectBtn")->Click();
    CHECK(cards.SelectedTowerId() == team[1]);

    // Price and next value are kept from before the purchase, to compare with the silver and the
    // attack after it.
    const GameTalentDto talent = *hard.fight.level->Talents().Shop().GetGameTalentDto(team[1], 1001);
    Purse& purse = hard.fight.level->Purse();
    const int silver = purse.SilverNum;
    auto* attack = hard.Part("list1").Get<TalentItemParent>()->GetItem(1001);
    REQUIRE(attack);
    attack->Find<Button>("UpdateLevelOne")->Click();
    CHECK(purse.SilverNum == silver - talent.unlockSliver);
    CHECK(hard.fight.level->Talents().Fortress(team[1]).attack == talent.nextAttribute);

    hard.fight.Slime(1).OnDead(true);
    hard.fight.Pass(0.3f);
    CHECK(cards.SelectedTowerId() == team[0]);
    // The second slime has fallen, so a tap on its card must leave the choice where it is.
    hard.Card(1).Find<Button>("selectBtn")->Click();
    CHECK(cards.SelectedTowerId() == team[0]);
}

TEST_CASE("The waves of world 7 wait until the wheel has shown its buff, or its screen has gone") {
    HardFight hard(107);
    auto& world = dynamic_cast<WorldEffectHard7&>(hard.fight.level->World());
    hard.fight.Pass(3);
    CHECK(hard.Part("LuckyWheel").Active());
    CHECK(hard.fight.Enemies().empty());
    hard.fight.Pass(10);
    CHECK_FALSE(hard.Part("LuckyWheel").Active());
    CHECK_FALSE(hard.fight.Enemies().empty());
    // The buff belongs to one side, so exactly one of the two nodes is shown.
    CHECK(hard.Part("slimeNode").Active() != hard.Part("enemyNode").Active());

    auto& wheel = *hard.Part("gameTopWheel").Get<MultiModeGameTopWheel>();
    // Clears the display of the buff that the wheel drew itself, before the test hands in its own.
    wheel.HideBuffNode();
    const RandomBuff drawn{.BuffIndex = 3,
                           .BuffItem = EnumItem::WorldEffectSlimeAtk,
                           .BuffOwner = "Tower",
                           .BuffName = "WorldEffectAtk",
                           .BuffValue = 10,
                           .BuffValueType = "Percent"};
    for (int i = 0; i < 2; ++i) {  // the same again stacks
        bool goesOn = false;
        world.showWheel(drawn, [&] { goesOn = true; });
        // 330 frames of 1/30 s are 11 seconds. Only the App is stepped and not the fight.
        for (int frame = 0; frame < 330; ++frame) {
            App::Frame(1 / 30.f);
            App::FrameEnd();
        }
        CHECK(goesOn);
    }
    // Twice 10 percent adds up to 20 in the first line, and the second line stays unused.
    CHECK(hard.Part("slimeBuffDescText1").Get<Label>()->Text().ends_with("+20%"));
    CHECK_FALSE(hard.Part("slimeBuffDescText2").Active());

    bool goesOn = false;
    world.showWheel(drawn, [&] { goesOn = true; });
    // The screen closes in the middle of the turn. It has to make the call all the same, or the
    // waves would wait for good.
    UIForms::CloseAll();
    CHECK(goesOn);
    CHECK_FALSE(world.showWheel);
}
