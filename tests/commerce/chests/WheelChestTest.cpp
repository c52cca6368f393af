/*
 * Draws from the artifact chests of the home shop and checks the prizes, the keys, the daily
 * advert, the guided first draw and the keys sold for gems. The chances are sampled through
 * WheelController::LuckDraw without the shop; the other tests use the open shop form, mostly by
 * tapping its buttons. Keys, clock and guide record are set first, and after a change of the
 * player or the day an event and some frames let the buttons follow.
 */
#include "commerce/chests/WheelChest.h"

#include <doctest/doctest.h>

#include "Told.h"
#include "commerce/chests/ChestOpening.h"
#include "commerce/chests/CollectibleOdds.h"
#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/GuideSpines.h"
#include "data/player/Worlds.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/store/ArtifactChestController.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/wheels/WheelDataManager.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/Scope.h"
#include "engine/draw/Screen.h"
#include "engine/ui/ScrollView.h"
#include "framework/ServerTimeComponent.h"
#include "heroes/SignedIn.h"
#include "net/RemoteConfiguration.h"
#include "ui/guide/GuideMaskNode.h"

using namespace kelvrax;

namespace {

constexpr int Keys = EnumMaterial::ArtifactKey;

// A signed-in player without artifact keys and with the shop open, so that key counts in the tests
// start from a known number. Its helpers find the form again at each call.
struct ArtifactShop : SignedIn {
    ArtifactShop() {
        MemberDataManager::AddMemberUnlockModelRecord("3");
        MaterialDataManager::SetMaterialCount(Keys, 0);
        OpenUIForm(EnumUIForm::HomeShop);
        Frames();
    }
    ~ArtifactShop() { ServerTimeComponent::Reset(); }

    static engine::View& Item(const char* name) {
        return *GetUIForm(EnumUIForm::HomeShop)->Bind<List<const StoreData*>>(name).Views().at(0);
    }
    static void TapOn(const char* item, const char* button) { Item(item).Find<Button>(button)->Click(); }
    static bool Shows(const char* item, const char* part) { return Item(item).Find<Node>(part)->Active(); }
    // Waits for the opening form, counts its prizes and closes it, so that a later call sees a new
    // form. The result is 0 if none appears.
    static int Opened() {
        if (!Comes([] { return HasUIForm(EnumUIForm::OpenArtifactBoxUI); })) return 0;
        engine::UIForm& form = *GetUIForm(EnumUIForm::OpenArtifactBoxUI);
        const auto count = std::ssize(form.GetUserData().Get<ChestParamData>()->RewardsDtos);
        form.Close("");
        Frames();
        return static_cast<int>(count);
    }
};

// Draws in rounds and adds up the prizes by the code under which the page of chances lists them.
// The map is taken by reference and must outlive the task.
engine::Task<> DrawMany(int rounds, int each, std::map<std::string, int>& drawn) {
    const auto& artifacts = GetData<DataArtifactLoader>();
    for (int i = 0; i < rounds; ++i) {
        const WheelSpins spins{.WheelId = 3, .EventId = 3, .Count = each};
        const LotteryReturnDto prizes = co_await WheelController::LuckDraw(spins);
        for (const RewardsDto& prize : prizes.RewardsDtos) {
            // A second copy has turned into as many fragments as one is made of.
            const auto* copied = artifacts.GetArtifactBaseInfoByMaterialId(prize.Id());
            // If an artifact is made of 20 fragments, for instance, a prize of 20 or more of them
            // is counted as the artifact itself, and one of 5 as fragments.
            const bool isCopy = copied && prize.GetCount() >= copied->SyntheticFragmentNum;
            ++drawn[isCopy ? std::to_string(copied->ArtifactId) : prize.PropCode];
        }
        // The records of past draws are dropped after each round, so that nothing adds up towards
        // a certain prize across rounds.
        Collection<MemberLotteryRecord>::RemoveIf([](const auto&) { return true; });
    }
}

}  // namespace

// Nothing is certain yet within nine, so each comes by the chances alone.
TEST_CASE("what artifact chests give agrees with their page of chances") {
    const SignedIn player;
    constexpr int Rounds = 2'000, Each = 9, Draws = Rounds * Each;
    // 2,000 rounds of nine make 18,000 draws, each paid with one key, so the keys reach 0 just as
    // the last round is drawn.
    MaterialDataManager::SetMaterialCount(Keys, Draws);
    std::map<std::string, int> drawn;
    // Declared after the map, so it is destroyed first and can't leave a task writing into a map
    // that is gone.
    engine::Scope scope;
    scope.Run(DrawMany(Rounds, Each, drawn));
    REQUIRE(SignedIn::Comes([] { return MaterialDataManager::GetMaterialCount(Keys) == 0; }));

    const auto groups = ArtifactOdds(3).RewardGroups;
    // The checks below index the first two groups, so the test must stop here if they are missing.
    REQUIRE(groups.size() == 6);
    CHECK(groups[0].ArtifactQuality == ArtifactQualityEnum::MYTH);
    CHECK(groups[0].SuperEnum == EquipSuperEnum::S);
    CHECK(groups[1].ArtifactQuality == ArtifactQualityEnum::MYTH);
    CHECK(groups[1].SuperEnum == EquipSuperEnum::None);
    double total = 0;
    std::size_t kinds = 0;
    for (const RewardGroupVo& group : groups)
        for (const RewardProbItemVo& item : group.Items) {
            CAPTURE(item.Reward.PropCode);
            const double chance = item.Probability / 100.0;
            total += chance;
            ++kinds;
            // A chance of 0.01 expects 180 prizes and allows about 80 more or fewer. Reading the
            // map also enters a 0 for a prize that never came.
            CHECK(std::abs(drawn[item.Reward.PropCode] - Draws * chance) <= 6 * std::sqrt(Draws * chance));
        }
    CHECK(total == doctest::Approx(1));
    // By now each listed code is in the map, so equal sizes mean that nothing came which the page
    // doesn't list.
    CHECK(drawn.size() == kinds);
}

TEST_CASE("keys open artifact chests; who has none gets one a day for an advert") {
    const Told told;
    Statistics::AfterSignIn("ann", "Ann");
    const ArtifactShop shop;
    // The advert button then leads straight to the chest, without a film to wait for.
    GameInfo::Change([](GameInfoDto& game) { game.HaveRemoveAdsGoods = true; });
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 22:00:00"));
    // Just enough for one draw of ten and one single draw. While keys are left, the advert button
    // stays hidden.
    MaterialDataManager::SetMaterialCount(Keys, 11);
    SignedIn::Frames();
    CHECK_FALSE(ArtifactShop::Shows("ArtifactChest", "adBtn"));
    for (const auto& [button, count] : {std::pair("tenDraws", 10), {"singleDraw", 1}}) {
        ArtifactShop::TapOn("ArtifactChest", button);
        CHECK(ArtifactShop::Opened() == count);
    }
    CHECK(MaterialDataManager::GetMaterialCount(Keys) == 0);

    // The two moments are about an hour apart but on different days, so the free chest returns
    // with the date and not after 24 hours.
    for (const char* day : {"2026-05-04 23:00:00", "2026-05-05 00:00:01"}) {
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(day));
        Fire(PlayerChangedEventArgs{});
        SignedIn::Frames();
        REQUIRE(ArtifactShop::Shows("ArtifactChest", "adBtn"));
        ArtifactShop::TapOn("ArtifactChest", "adBtn");
        CHECK(ArtifactShop::Opened() == 1);
        CHECK_FALSE(ArtifactShop::Shows("ArtifactChest", "adBtn"));
    }
    CHECK(told.All("gacha_draw").size() == 2);  // adverts aren't counted
    // With neither keys nor advert left, a tap may bring a tip but no artifact.
    const auto artifacts = ArtifactDataManager::Artifacts::All().size();
    ArtifactShop::TapOn("ArtifactChest", "tenDraws");
    CHECK(SignedIn::Comes([] { return HasUIForm(EnumUIForm::UITip); }));
    CHECK(ArtifactDataManager::Artifacts::All().size() == artifacts);
}

TEST_CASE("the guide gives the first artifact, once") {
    const Told told;
    Statistics::AfterSignIn("ann", "Ann");
    const ArtifactShop shop;
    MemberDataManager::SetMemberGuideAnimRecord({"Artifacts", "Slime"});
    Fire(PlayerChangedEventArgs{});
    SignedIn::Frames();
    CHECK_FALSE(ArtifactShop::Shows("ArtifactChest", "singleDraw"));
    // The second tap comes before the first chest has been shown, and it must not give or report
    // another artifact.
    for (int i = 0; i < 2; ++i) ArtifactShop::TapOn("ArtifactChest", "singleFreeDraw");
    CHECK(ArtifactShop::Opened() == 1);
    CHECK(ArtifactDataManager::Artifacts::All().size() == 1);
    CHECK(told.All("gacha_draw").size() == 1);
    // The guide's step for artifacts gives way to the one for equipping them, while the unrelated
    // step keeps its place.
    CHECK(MemberDataManager::GetMemberGuideAnimRecord() == std::vector<std::string>{"ArtifactsEquip", "Slime"});
    CHECK_FALSE(ArtifactShop::Shows("ArtifactChest", "singleFreeDraw"));
}

TEST_CASE("the guide to the first artifact scrolls to its draw where the limited chest stands above it") {
    const engine::Vec2 before = engine::Screen::Pixels();
    // A low screen, so that the draw can lie outside the visible page until the guide scrolls to
    // it.
    engine::Screen::SetPixels({1125, 900});
    {
        SignedIn player;
        const DateTime open = DateTimeUtility::Parse("2026-05-14 12:00:00");
        // Server and game get the same time, and the configuration is fetched under it before the
        // shop opens.
        player.server->SetTime(open);
        ServerTimeComponent::SetServerTime(open);
        engine::Routines asking;
        asking.Start(RemoteConfiguration::Instance().Fetch());
        REQUIRE(SignedIn::Comes([&] { return asking.Empty(); }));
        MemberDataManager::UnLockWorld(4);
        MemberDataManager::SetMaxMave(4, 40);
        MemberDataManager::AddMemberUnlockModelRecord("101");
        MemberDataManager::SetMemberGuideAnimRecord({"Artifacts"});
        OpenUIForm(EnumUIForm::HomeShop);
        SignedIn::Frames(110);
        // Without the limited chest above it, the draw might be in view from the start and the
        // test would show nothing about scrolling.
        REQUIRE(SignedIn::Part(EnumUIForm::HomeShop, "LimitedArtifactChestRoot").ActiveInTree());
        const auto& draw = *ArtifactShop::Item("ArtifactChest").Find<Node>("singleFreeDraw");
        const Node& page = draw.GetInParents<engine::ScrollView>()->GetNode();
        const engine::Vec2 middle = draw.WorldMatrix() * draw.LocalRect().Center();
        // The middle of the button is taken to world space and from there into the page's own
        // space, where it can be compared with the page's rectangle.
        CHECK(page.LocalRect().Contains(page.WorldMatrix().Inverse() * middle));
        GuideMaskNode::CloseGuideMask();
    }
    // The screen is shared, so its size is put back, and only after the inner block has taken the
    // player down.
    engine::Screen::SetPixels(before);
}

TEST_CASE("ten keys for gems, ten times a day") {
    const ArtifactShop shop;
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 22:00:00"));
    // Nine purchases are on record for the day, so the first one below is the tenth.
    ArtifactChestController::ResetDailyArtifactChest("2026-05-04", 9);
    const int price = static_cast<int>(GetData<DataStore>().getArtifactChestData().at(1)->CurrentPrice());
    // Enough for two purchases, so that the second can't fail for lack of gems.
    MaterialDataManager::SetMaterialCount(EnumMaterial::gem, 2 * price);
    const auto has = [](int keys) { return [=] { return MaterialDataManager::GetMaterialCount(Keys) == keys; }; };
    for (int i = 0; i < 2; ++i) {  // the second tap is one too many
        ArtifactShop::TapOn("DailyArtifactChest", "changeBtn");
        // Before the confirmation the count is unchanged: 0 in the first round, 10 in the second.
        // Afterwards it is 10 in both.
        CHECK(MaterialDataManager::GetMaterialCount(Keys) == 10 * i);  // asks first
        Tap(EnumUIForm::ConfirmPurchaseDailyShop, "btnPrice");
        CHECK(SignedIn::Comes(has(10)));
    }
    // Half of the gems are left, so one purchase was charged and not two.
    CHECK(SignedIn::Comes([=] { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == price; }));
    CHECK(ArtifactShop::Shows("DailyArtifactChest", "djsBtn"));
    // One second into the next day the purchase is offered again.
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-05 00:00:01"));
    Fire(PlayerChangedEventArgs{});
    SignedIn::Frames();
    CHECK(ArtifactShop::Shows("DailyArtifactChest", "changeBtn"));
}
