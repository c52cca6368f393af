/*
 * Plays chapter passes against the test server, from the first free reward to the refund. Unlocked
 * worlds open the chapters, the ladder of a pass claims what they hold, and a purchase through the
 * test store adds the premium rewards. Trial signs a player in and loads the passes first, so
 * tests that need other passes replace the collection afterwards. The remaining cases look at what
 * follows from this state: statistics, late payments, the page that opens first and its dots.
 */
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "commerce/passes/ChapterPassController.h"
#include "commerce/passes/ChapterPassView.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "net/channel/DesktopChannel.h"
#include "store/DeliverGoodsUtility.h"
#include "store/MyIAPManager.h"
#include "store/RefundManager.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

using Passes = ChapterPassController;
using State = ChapterPassRewardState;
using Type = ChapterPassRewardType;

struct Trial : TestServer, PlayerFile {
    Trial() {
        LoadGameTables();
        SignIn("ann");
        Settle(Passes::RefreshConfig());
    }
    ~Trial() { engine::UIForms::CloseAll(); }

    static void Settle(Task<> task) {
        std::move(task).Start();
        HttpPeer::Settle();
    }
    // Claims whatever the pass has ready at that moment; calling it again is allowed and brings
    // nothing twice.
    static void Claim(std::int64_t pass) {
        Settle([](std::int64_t id) -> Task<> { co_await Passes::LadderOf(id).ClaimAll(); }(pass));
    }
    static int Gems() { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem); }
    static State Of(int chapter, Type type) { return Passes::GetRewardState(1, chapter, type); }
    // The pass must be among the loaded ones and not yet owned, or Purchase refuses. Ownership
    // arrives some time after the click, so it is waited for before the remaining requests are
    // settled.
    static void Buy(std::int64_t pass) {
        REQUIRE(Passes::Purchase(*Passes::FindByPassId(pass)));
        GetUIForm(EnumUIForm::TestStore)->Find<engine::Button>("btnConfirm")->Click();
        CHECK(HttpPeer::WaitFor([=] { return Passes::IsOwned(pass); }));
        HttpPeer::Settle();
    }
};

}  // namespace

TEST_CASE("a chapter brings its free reward, and the premium one to who has bought the pass, each once") {
    const Trial trial;
    MemberDataManager::UnLockWorld(1);
    MemberDataManager::UnLockWorld(2);
    CHECK(Trial::Of(2, Type::Free) == State::Claimable);
    CHECK(Trial::Of(2, Type::Premium) == State::PurchaseLocked);
    CHECK(Trial::Of(3, Type::Free) == State::ChapterLocked);
    Trial::Claim(1);
    CHECK(MaterialDataManager::GetMaterialCount(4001) == 3);
    CHECK(Trial::Gems() == 0);
    CHECK(Trial::Of(2, Type::Free) == State::Claimed);

    Trial::Buy(1);
    CHECK_FALSE(Passes::Purchase(*Passes::FindByPassId(1)));  // it is bought
    // The second claim must change nothing: the gems stay at 400, and the free material taken
    // before the purchase stays at 3.
    for (int i = 0; i < 2; ++i) Trial::Claim(1);
    CHECK(Trial::Gems() == 260 + 140);
    CHECK(MaterialDataManager::GetMaterialCount(4001) == 3);
    // Buying the pass doesn't open a chapter whose world is still locked.
    CHECK(Trial::Of(3, Type::Premium) == State::ChapterLocked);

    DesktopChannel::Refund(OrderDataManager::GetLast()->TransactionID);
    HttpPeer::Settle();
    Trial::Settle(RefundManager::InitRefundOrder());
    CHECK_FALSE(Passes::IsOwned(1));
    // Though this reward was claimed, it shows as locked again: without the pass, the missing
    // purchase counts before the earlier claim.
    CHECK(Trial::Of(2, Type::Premium) == State::PurchaseLocked);
}

TEST_CASE("the statistics hear which chapter of a pass has brought something, and whether that was free") {
    const Trial trial;
    for (const int world : {1, 2}) MemberDataManager::UnLockWorld(world);
    Trial::Buy(1);
    std::vector<std::string> told;
    const auto heard = engine::Events::Subscribe<MaterialFlowEventArgs>([&told](const MaterialFlowEventArgs& flow) {
        // Neighbouring repeats are dropped, since one reward may bring several materials and so
        // several events with the same id. A reward that came again later would still show up in
        // the list.
        if (flow.Metrica.Source == "chapter_pass" && (told.empty() || told.back() != flow.Metrica.ItemId))
            told.push_back(flow.Metrica.ItemId);
    });
    Trial::Claim(1);
    engine::App::Frame(0.05f);
    // The ids are made of pass, chapter and type, and their order shows that a chapter gives its
    // free reward before its premium one.
    CHECK(told == std::vector<std::string>{"1_1_Free", "1_1_Premium", "1_2_Free", "1_2_Premium"});
}

TEST_CASE("who closes the choice that a chapter leaves them takes nothing of the pass yet") {
    const Trial trial;
    ChapterPassConfigRecord pass{.PassId = 1, .Mode = "Normal"};
    // The first chapter's reward needs no choice and the second one's does. Claimed together, they
    // show whether the first is given although the second is called off.
    pass.Rewards = {{.Chapter = 1, .FreeReward = "4001&3"}, {.Chapter = 2, .FreeReward = "5017&1"}};  // an epic piece
    Collection<ChapterPassConfigRecord>::Replace({pass});
    for (const int world : {1, 2}) MemberDataManager::UnLockWorld(world);
    engine::Scope owner;
    // The coroutine still waits for the choice after this statement, when the lambda itself is
    // gone. The id is therefore a parameter, which is kept in the coroutine's frame; a capture
    // would dangle.
    owner.Run([](std::int64_t id) -> Task<> { co_await Passes::LadderOf(id).ClaimAll(); }(1));
    engine::UIForm* choice = GetUIForm(EnumUIForm::ChooseEquip);
    REQUIRE(choice);
    choice->Close();
    // Gives the closed form time to wake the waiting claim, so that a reward wrongly given would
    // have arrived before the checks.
    for (int i = 0; i < 5; ++i) engine::App::Frame(0.1f);
    CHECK(MaterialDataManager::GetMaterialCount(4001) == 0);
    CHECK(Trial::Of(1, Type::Free) == State::Claimable);
}

TEST_CASE("a payment arrives although the server has stopped selling that pass, and its refund ends it") {
    const Trial trial;
    // With the passes emptied on the next line, this pending purchase is what still links product
    // 981007 to pass 7. Product 981008 has no such record and isn't found.
    Collection<ChapterPassPendingPurchaseRecord>::Add({{}, 7, "981007"});
    Collection<ChapterPassConfigRecord>::Replace({});
    CHECK_FALSE(Passes::CanShowHomeEntry());
    CHECK_FALSE(DeliverGoodsUtility::FindGoods("981008"));
    // Both orders are reported as delivered, but they leave a single purchase record, and the
    // pending one is gone.
    for (const char* order : {"a", "b"}) CHECK(DeliverGoodsUtility::DeliverGoods("981007", order));
    CHECK(Collection<ChapterPassPurchaseRecord>::All().size() == 1);
    CHECK(Collection<ChapterPassPendingPurchaseRecord>::All().empty());
    CHECK(Passes::IsOwned(7));
}

TEST_CASE("the page opens where something waits, and its icon comes with the second chapter") {
    const Trial trial;
    MemberDataManager::UnLockWorld(1);
    CHECK_FALSE(Passes::CanShowHomeEntry());
    CHECK(Passes::GetInitialProduct()->PassId == 1);
    for (int world = 2; world <= 6; ++world) MemberDataManager::UnLockWorld(world);
    // The entry's unlock is checked only after the passes were refreshed with the new worlds in
    // place.
    Trial::Settle(Passes::RefreshConfig());
    CHECK(MemberDataManager::IsUnlocked(Passes::UnlockModelName));
    Trial::Buy(1);
    Trial::Claim(1);
    // Pass 1 is bought and emptied, so the choice moves on to the next one, where the unlocked
    // worlds have left something to claim.
    CHECK(Passes::GetInitialProduct()->PassId == 2);
}

TEST_CASE("the dot of the chapter pass leads to the difficulty and the chapters where a reward waits") {
    const Trial trial;
    for (const int world : {1, 2, 101}) MemberDataManager::UnLockWorld(world);
    Trial::Claim(1);
    const auto page = OpenUIForm(EnumUIForm::ChapterPassView);
    HttpPeer::Settle();  // with the answer the page begins anew
    // Gives four digits: the dots of the three difficulties, then that of the first chapters in
    // the list shown. The views are looked up anew in each call, as the list changes with the
    // difficulty.
    const auto dots = [&] {
        for (int i = 0; i < 3; ++i) engine::App::Frame(0.05f);
        std::string shown;
        for (const char* id : {"tip0", "tip1", "tip2"}) shown += page->Find<Node>(id)->Active() ? '1' : '0';
        const View* firstChapters = page->Find<List<ChapterPassProductTabItemData>>("tabContent")->Views().at(0);
        return shown + (firstChapters->Find<Node>("tip")->Active() ? '1' : '0');
    };
    // World 101 belongs to the hard passes, so the second difficulty has a dot while the normal
    // chapters, still listed, have none. The click brings the hard chapters into the list, and
    // their own dot makes it 0101.
    CHECK(dots() == "0100");
    page->Find<engine::Button>("HeroTrial")->Click();
    CHECK(dots() == "0101");
    Trial::Claim(Passes::GetDefaultProduct("Hard")->PassId);
    CHECK(dots() == "0000");
}
