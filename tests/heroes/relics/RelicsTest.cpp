/*
 * Checks relics from the rules up to the forms: how stars are coloured, what a set gives, and how
 * relics are made, raised, shown as a reward and summoned. The rules are read straight from
 * RelicStars and RelicController, while the other cases tap through the forms and then look at the
 * material counts. Actions there finish some frames after the tap, so the tests wait with Comes,
 * or run a few frames where nothing is to happen.
 */
#include <doctest/doctest.h>

#include "data/player/relics/NatureGrimoire.h"
#include "data/player/relics/Relics.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/text/TextTemplateUtil.h"
#include "heroes/SignedIn.h"
#include "heroes/relics/RelicHome.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/CommonRewardItem.h"

using namespace kelvrax;

namespace {

constexpr int DragonBlade = 204001, DragonShield = 204002, BladeShard = 24401;

struct Home : SignedIn {
    // Raises the stars one at a time and without shards in the player's pack. The relic is
    // unlocked first, so a star count of 0 still means an owned relic.
    static void Own(int relic, int star) {
        RelicDataManager::UnlockRelic(relic);
        for (int i = 0; i < star; ++i) RelicDataManager::RaiseStar(relic);
    }
};

}  // namespace

TEST_CASE("after five stars of a colour the next colour begins") {
    CHECK(RelicStars(0) == std::vector{0, 0, 0, 0, 0});
    CHECK(RelicStars(3) == std::vector{1, 1, 1, 0, 0});
    CHECK(RelicStars(5) == std::vector{1, 1, 1, 1, 1});
    // Seven stars are five of the first colour and two of the second. The three places that the
    // second colour hasn't reached show 0, not the 1 they had at five stars.
    CHECK(RelicStars(7) == std::vector{2, 2, 0, 0, 0});
    CHECK(RelicStars(15) == std::vector{3, 3, 3, 3, 3});
    // Three colours of five places end at 15, and more stars change nothing.
    CHECK(RelicStars(20) == RelicStars(15));
}

TEST_CASE("a set is as good as its weakest relic") {
    Home home;
    const auto states = [] {
        std::vector<int> states;
        const auto set = RelicController::GetRelicSetDto(204);
        for (const auto& effect : set->SetEffectList) states.push_back(effect.state);
        return states;
    };
    Home::Own(DragonBlade, 12);
    // Twelve stars on one relic give nothing as long as the other one isn't owned.
    CHECK(states() == std::vector{-1, -1, -1, -1});
    Home::Own(DragonShield, 6);
    // Of 12 and 6 stars the 6 counts: the second effect gets 1, the one before it 0, and those not
    // yet reached keep -1.
    CHECK(states() == std::vector{0, 1, -1, -1});

    NatureGrimoire::Battles.Set(25);
    // The parameters already hold the values for the 25 battles beside the maximum, so the text
    // can name 24 of 120.
    const auto grimoire = RelicController::GetRelicSetDto(201)->SetEffectList.front();
    CHECK(TextTemplateUtil::FormatByJson("#atkCurrent#, #hpCurrent# of #hpMax#", grimoire.EffectParamJson, 100) ==
          "6, 24 of 120");
}

TEST_CASE("a relic is made of its shards, and more of them bring stars") {
    Home home;
    MaterialDataManager::AddMaterialCount(BladeShard, 60);
    OpenUIForm(EnumUIForm::RelicHome);
    CHECK(RelicController::GetRelicAtlasList(true).size() == 1);
    GetUIForm<RelicHome>(EnumUIForm::RelicHome)->Craft(DragonBlade);
    REQUIRE(Home::Comes([] { return HasUIForm(EnumUIForm::RelicCraftableSuccess); }));
    CHECK(MemberRelics::Has(DragonBlade));
    // Making the relic took 50 of the 60 shards. The first star then takes 7 of the remaining 10,
    // and the 3 left are too few for the second.
    CHECK(MaterialDataManager::GetMaterialCount(BladeShard) == 10);

    constexpr auto Detail = EnumUIForm::RelicDetail;
    OpenUIForm(Detail, RelicDetailData{DragonBlade});
    Tap(Detail, "starUpBtn");
    REQUIRE(Home::Comes([] { return HasUIForm(EnumUIForm::RelicStarUp); }));
    CHECK(MemberRelics::Find(DragonBlade).Star == 1);
    CHECK(MaterialDataManager::GetMaterialCount(BladeShard) == 3);
    Tap(Detail, "starUpBtn");  // the shards don't suffice
    for (int i = 0; i < 5; ++i) engine::App::Frame(0.05f);
    CHECK(MemberRelics::Find(DragonBlade).Star == 1);
}

TEST_CASE("who asks about a relic among rewards reads what everybody gets, not how good the own one is") {
    Home home;
    // The own relic gets four stars so that its values differ from the base value of +120, which
    // the reward's detail has to show.
    Home::Own(DragonBlade, 4);
    ShowRewardDetail(RewardUtil::Read(fmt::format("{}&1&Relic", DragonBlade)).front());
    constexpr auto Detail = EnumUIForm::RelicDetail;
    REQUIRE(HasUIForm(Detail));
    CHECK_FALSE(Home::Part(Detail, "btnNode").Active());
    CHECK(GetUIForm(Detail)->Find<List<int>>("relicStarGroup")->Views().size() == 5);
    CHECK(Home::Part(Detail, "relicBaseStats").Get<Label>()->Text().find("+120\n") != std::string::npos);
}

TEST_CASE("ten scrolls summon ten rewards, shown one after the other") {
    Home home;
    // Nineteen scrolls pay for one summon of ten but not for two: 9 are left, and the last tap of
    // this test must leave them alone.
    MaterialDataManager::AddMaterialCount(EnumMaterial::RelicScroll, 19);
    OpenUIForm(EnumUIForm::RelicSummonPage);
    Tap(EnumUIForm::RelicSummonPage, "summonTenBtn");
    REQUIRE(Home::Comes([] { return HasUIForm(EnumUIForm::RelicSummonUIOne); }));
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::RelicScroll) == 9);
    // Twenty frames of 0.05 s give each reward a second to be shown before the tap moves on. Nine
    // such taps lead to the tenth reward, and only the tenth tap opens the form with all ten.
    const auto lookAtNext = [] {
        for (int i = 0; i < 20; ++i) engine::App::Frame(0.05f);
        Tap(EnumUIForm::RelicSummonUIOne, "btnClose");
    };
    for (int i = 0; i < 9; ++i) lookAtNext();
    CHECK(HasUIForm(EnumUIForm::RelicSummonUIOne));
    lookAtNext();
    CHECK(HasUIForm(EnumUIForm::RelicSummonUITen));
    Tap(EnumUIForm::RelicSummonPage, "summonTenBtn");
    for (int i = 0; i < 5; ++i) engine::App::Frame(0.05f);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::RelicScroll) == 9);
}
