/*
 * Opens equipment chests in the home shop and compares what comes out with what the shop promises.
 * Some tests call Draw on a chest directly to gather large samples; others tap the buttons of the
 * open form and wait for the form that shows the pieces. Chances, guaranteed prizes, keys, gems,
 * free chests and the guided first chest are covered. The clock, the guild and the player's
 * records are shared state, so a test sets them before it taps and the Shop fixture must exist
 * first.
 */
#include "commerce/chests/EquipmentChest.h"

#include <doctest/doctest.h>

#include "commerce/chests/ChestOpening.h"
#include "data/player/Dots.h"
#include "data/player/GameInfo.h"
#include "data/player/GuideSpines.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/UnlockedEquips.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/store/HomeShopController.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/ShopEvents.h"
#include "guild/GuildControl.h"
#include "heroes/SignedIn.h"

using namespace kelvrax;

namespace {

// A signed-in player with the home shop open. The static helpers look the form up by its enum at
// each call, so they need a living Shop but keep no reference to it.
struct Shop : SignedIn {
    explicit Shop(bool guided = false) {
        // The record is added before the form opens. A guided player goes without it, which leaves
        // the first chest to the guide.
        if (!guided) MemberDataManager::AddMemberUnlockModelRecord("3");
        OpenUIForm(EnumUIForm::HomeShop);
        Frames();
    }
    // A server time set by one test would otherwise still hold in the next.
    ~Shop() { ServerTimeComponent::Reset(); }

    static EquipmentChest& Chest(const std::string& name) {
        auto& list = GetUIForm(EnumUIForm::HomeShop)->Bind<List<const StoreData*>>(name);
        // Takes the first view of the list. An empty list throws at at(0), and a view of another
        // type throws at the cast to a reference, so a wrong name ends the test there.
        return dynamic_cast<EquipmentChest&>(*list.Views().at(0));
    }
    static void TapOn(const std::string& chest, const char* button) { Chest(chest).Find<Button>(button)->Click(); }
    static bool Shows(const std::string& chest, const char* part) { return Chest(chest).Find<Node>(part)->Active(); }
    static int Pieces() { return static_cast<int>(Collection<MemberOwnEquip>::All().size()); }
    static int Has(int material) { return MaterialDataManager::GetMaterialCount(material); }
    // Waits for the opening form, reads the number of pieces from the data it was given, and
    // closes it so that the next call can't count the same form again. The result is 0 if no form
    // comes.
    static int Opened() {  // how many the player sees open
        if (!Comes([] { return HasUIForm(EnumUIForm::OpenBoxUI); })) return 0;
        engine::UIForm& form = *GetUIForm(EnumUIForm::OpenBoxUI);
        const auto count = std::ssize(form.GetUserData().Get<ChestParamData>()->RewardsDtos);
        form.Close("");
        Frames();
        return static_cast<int>(count);
    }
    static bool Wish(const std::vector<MemberWishEquip>& wishes) {
        // Empty means that saving hasn't finished, which differs from finished with false. It is
        // declared before the routines, so they are destroyed first and the pointer handed to them
        // stays valid as long as they can use it.
        std::optional<bool> saved;
        engine::Routines routines;
        routines.Start(Wish(wishes, &saved));
        return Comes([&] { return saved.has_value(); }) && *saved;
    }

private:
    // The wishes are taken by value: a coroutine keeps its own copy of such a parameter, which is
    // still there after the wait.
    static Task<> Wish(std::vector<MemberWishEquip> wishes, std::optional<bool>* saved) {
        const bool done = co_await HomeShopController::SaveMemberWishInfo(wishes);
        *saved = done;
    }
};

std::vector<MemberWishEquip> EightWishes() {
    std::vector<MemberWishEquip> wishes;
    // Takes the first eight legendary pieces of grade S and numbers them 0 to 7 in the order
    // found. Fewer pieces in the table give fewer wishes.
    for (const auto* piece : UnlockedEquips::FindEquips({EquipmentQualityEnum::LEGEND, EquipSuperEnum::S}))
        if (wishes.size() < 8) wishes.push_back({{}, static_cast<int>(wishes.size()), piece->Id});
    return wishes;
}

// Nothing is certain yet within nine of a chest, so each comes by the chances alone.
void CheckOdds(const EquipmentChest& chest) {
    // 11,112 rounds of nine make 100,008 draws.
    constexpr int Rounds = 11'112, Each = 9, Draws = Rounds * Each;
    std::map<int, double> expected;  // by piece
    double total = 0;
    for (const RewardGroupVo& group : chest.GetRewardProbabilities().RewardGroups)
        for (const RewardProbItemVo& item : group.Items) {
            // The page gives percent, so 0.5 becomes 0.005. Adding up covers a piece that is
            // listed more than once.
            expected[item.Reward.Id()] += item.Probability / 100.0;
            total += item.Probability;
        }
    CHECK(total == doctest::Approx(100).epsilon(0.0001));
    std::map<int, int> drawn;
    DBComponent::Transaction([&] {
        for (int i = 0; i < Rounds; ++i) {
            // Fresh counters for each round keep the count towards a certain prize below ten.
            GoodsDto counters;
            for (const auto* piece : chest.Draw(Each, counters)) ++drawn[piece->Id];
        }
    });
    // The loop after this one goes over the listed pieces, so a piece that the page doesn't name
    // would go unnoticed without this check.
    for (const auto& [piece, count] : drawn) CHECK(expected.contains(piece));
    for (const auto& [piece, chance] : expected) {
        CAPTURE(piece);
        // The spread of a binomial count. A chance of 0.01 gives about 1,000 expected pieces and a
        // sigma of about 31.5, so 189 more or fewer still pass. A listed piece that never came is
        // read as 0 from the map.
        const double sigma = std::sqrt(Draws * chance * (1 - chance));
        CHECK(std::abs(drawn[piece] - Draws * chance) <= 6 * sigma);
    }
}

}  // namespace

TEST_CASE("100,000 draws of each chest agree with its page of chances, also with luck and wishes") {
    Shop shop;
    // The plain round has to come first, because the slime and the wishes set for the second stay
    // in place.
    for (const bool lucky : {false, true}) {
        if (lucky) {
            MemberDataManager::SetTowerInfoById(static_cast<int>(SlimeIdEnum::Veinley), [](TowerDataDto& slime) {
                slime.Unlock = true;
                slime.CurrentLevel = 175;
            });
            REQUIRE(Shop::Wish(EightWishes()));
        }
        for (const char* name : {"NomalChests", "PremiumChests", "EpicChests"}) {
            CAPTURE(name);
            CheckOdds(Shop::Chest(name));
        }
    }
}

TEST_CASE("the luck that a guild brings raises the best prizes of every chest") {
    Shop shop;
    for (const char* name : {"NomalChests", "PremiumChests", "EpicChests"}) {
        CAPTURE(name);
        // Puts the player in a guild of the given level and reads the chance of the first group on
        // the page, the one with the best prizes.
        const auto best = [&](int guildLevel) {
            GuildControl::Instance().GuildDetail = GuildDetailDto{.level = guildLevel};
            return Shop::Chest(name).GetRewardProbabilities().RewardGroups.front().GroupProbability;
        };
        CHECK(best(8) < best(9));
    }
    // The guild belongs to a shared instance and would outlast this test.
    GuildControl::Instance().GuildDetail.reset();
}

TEST_CASE("the best prizes are certain after so many chests, across the ten at once") {
    Shop shop;
    // Each case names the quality that counts, the lowest grade accepted and the most chests it
    // may take. The epic chest needs 11 for an epic piece, since a legendary one due at the same
    // time goes first and delays it by one.
    const struct {
        const char *chest, *quality;
        int grade, longest;
    } cases[] = {{"PremiumChests", "EPIC", 0, 10}, {"EpicChests", "LEGEND", 1, 50}, {"EpicChests", "EPIC", 0, 11}};
    for (const auto& [chest, quality, grade, longest] : cases) {
        CAPTURE(chest);
        CAPTURE(quality);
        // The same counters go through all 300 draws of ten, so a wait can begin in one draw and
        // end in the next.
        GoodsDto counters;
        int since = 0, worst = 0;
        for (int i = 0; i < 300; ++i)
            for (const auto* piece : Shop::Chest(chest).Draw(10, counters)) {
                // The current piece is counted before it is judged: a prize in the tenth chest
                // after the last one gives 10, and then the count starts again at 0.
                worst = std::max(worst, ++since);
                if (piece->EquipmentQuality == quality && piece->SuperLevel >= grade) since = 0;
            }
        CHECK(worst <= longest);
        // The lower bound shows that long waits do occur. For a limit of 50 a wait of at least 26
        // must have been seen; prizes that came far too often would fail here.
        CHECK(worst > longest / 2);
    }
    GoodsDto both;  // both are due at once: the epic one follows
    // With 49 and 9 chests opened, the next is the 50th for the legendary piece and the 10th for
    // the epic one.
    both.OpenCount = 49;
    both.OpenCount1 = 9;
    const auto pieces = Shop::Chest("EpicChests").Draw(2, both);
    CHECK(pieces[0]->EquipmentQuality == "LEGEND");
    CHECK(pieces[0]->SuperLevel == 1);
    CHECK(pieces[1]->EquipmentQuality == "EPIC");
}

TEST_CASE("keys open as many chests as there are, at most ten at once") {
    Shop shop;
    MaterialDataManager::SetMaterialCount(EnumMaterial::SilverKey, 12);
    // Twelve keys: the first tap uses ten, the second the two that are left.
    for (const int count : {10, 2}) {
        Shop::TapOn("NomalChests", "_btnKey");
        CHECK(Shop::Opened() == count);
    }
    CHECK(Shop::Pieces() == 12);
    CHECK(Shop::Has(EnumMaterial::SilverKey) == 0);
    CHECK_FALSE(Shop::Shows("NomalChests", "_btnKey"));  // gems are left
    CHECK(Shop::Shows("NomalChests", "btnCoin"));
}

TEST_CASE("gems buy a chest, or they are still there") {
    Shop shop;
    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 10);
    const int price = GetData<DataChest>().GetData(3001)->Gems;
    // Ten gems must pay for one chest but not for two. At a price of 5 the second tap would
    // succeed and the rest of the test would mean nothing.
    REQUIRE(price * 2 > 10);
    Shop::TapOn("NomalChests", "btnCoin");
    CHECK(Shop::Opened() == 1);
    CHECK(Shop::Has(EnumMaterial::gem) == 10 - price);
    Shop::TapOn("NomalChests", "btnCoin");  // too few
    CHECK(SignedIn::Comes([] { return HasUIForm(EnumUIForm::UITip); }));
    CHECK(Shop::Has(EnumMaterial::gem) == 10 - price);
    CHECK(Shop::Pieces() == 1);
}

TEST_CASE("each chest is free again after its time, the epic one at midnight") {
    Shop shop;
    // With adverts removed, a tap on the free button opens the chest without a film in between.
    GameInfo::Change([](GameInfoDto& game) { game.HaveRemoveAdsGoods = true; });
    const DateTime evening = DateTimeUtility::Parse("2026-05-04 22:00:00");
    ServerTimeComponent::SetServerTime(evening);
    Fire(RefreshShopItemEventArgs{});
    SignedIn::Frames();
    // Hours from 22:00 until the chest is free again: 06:00 for the first, 22:00 the next day for
    // the second, and midnight for the epic one.
    const std::vector<std::pair<const char*, int>> hours{{"NomalChests", 8}, {"PremiumChests", 24}, {"EpicChests", 2}};
    for (const auto& [chest, after] : hours) {
        CAPTURE(chest);
        // The round before left the clock hours later, so each chest starts again from the same
        // evening.
        ServerTimeComponent::SetServerTime(evening);
        Shop::TapOn(chest, "btnFree");
        CHECK(Shop::Opened() == 1);
        CHECK_FALSE(Shop::Shows(chest, "btnFree"));
        // One minute short of the time the button must still be hidden, and one second past it
        // must show. The frames after each change let the shop notice the new time.
        ServerTimeComponent::SetServerTime(evening + std::chrono::hours(after) - std::chrono::minutes(1));
        SignedIn::Frames(25);
        CHECK_FALSE(Shop::Shows(chest, "btnFree"));
        ServerTimeComponent::SetServerTime(evening + std::chrono::hours(after) + std::chrono::seconds(1));
        SignedIn::Frames(25);
        CHECK(Shop::Shows(chest, "btnFree"));
    }
    CHECK(Shop::Pieces() == 3);
}

TEST_CASE("what becomes free while a film plays can be taken behind it, and has its dot") {
    Shop shop;
    const auto& dot = GetUIForm(EnumUIForm::HomeShop)->Bind<Node>("tabEquipmentTip");
    Shop::TapOn("EpicChests", "btnFree");
    REQUIRE(SignedIn::Comes([] { return HasUIForm(EnumUIForm::Advert); }));
    // Both events arrive while the film covers the shop, so the shop has to take them in behind it
    // or catch up once the film closes.
    Fire(RefreshShopItemEventArgs{"NomalChests"});
    Fire(DotsChanged{});
    SignedIn::Frames();
    GetUIForm(EnumUIForm::Advert)->Close();
    SignedIn::Frames();
    CHECK(Shop::Chest("NomalChests").Find<Button>("btnFree")->Interactable());
    CHECK(dot.Active());
}

TEST_CASE("the first chest of all is one, whatever the keys, and opens the equipment") {
    Shop shop(true);
    // The guide stands at the shop. Together with the missing record this makes the tap open a
    // single, fixed piece although three keys would allow three.
    MemberDataManager::SetMemberGuideAnimRecord({"Shop"});
    MaterialDataManager::SetMaterialCount(EnumMaterial::SilverKey, 3);
    Shop::TapOn("NomalChests", "_btnKey");
    CHECK(Shop::Opened() == 1);
    CHECK(Collection<MemberOwnEquip>::All().begin()->second.EquipmentQualityId == 1051202);
    CHECK(Shop::Has(EnumMaterial::SilverKey) == 2);
    CHECK(MemberDataManager::IsUnlocked("Equip"));
    // The guide has moved on from the shop to the equipment, so the next tap follows the usual
    // rule and uses both remaining keys.
    CHECK(MemberDataManager::GetMemberGuideAnimRecord() == std::vector<std::string>{"Equip"});
    Shop::TapOn("NomalChests", "_btnKey");
    CHECK(Shop::Opened() == 2);
}
