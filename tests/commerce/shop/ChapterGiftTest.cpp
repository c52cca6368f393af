// The chapters' packs from the shop's page to their refund, with the real server.
#include <doctest/doctest.h>

#include "data/player/Worlds.h"
#include "data/player/gifts/ChapterGiftController.h"
#include "data/player/offers/OfferRecords.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/List.h"
#include "heroes/SignedIn.h"
#include "net/channel/DesktopChannel.h"
#include "store/MyIAPManager.h"
#include "store/RefundManager.h"

using namespace kelvrax;

namespace {

// Signs a player in with worlds 1 to the given number open. They are unlocked before the shop
// opens, so that the page is built with them.
struct Chapters : SignedIn {
    explicit Chapters(int worlds) {
        for (int world = 1; world <= worlds; ++world) MemberDataManager::UnLockWorld(world);
        OpenUIForm(EnumUIForm::HomeShop);
        Frames();
    }
    // Counts what the controller has for sale in a mode, whatever the page shows.
    static std::size_t Offered(const char* mode) {
        return ChapterGiftController::FindMemberChapterGiftDtos(mode).size();
    }
    // The first view of the bound list; at() throws if the list has none.
    static engine::View& Pages() {
        return *GetUIForm(EnumUIForm::HomeShop)->Bind<engine::List<std::string>>("chapterChest").Views().at(0);
    }
    static bool Shows(std::string_view id) { return Part(EnumUIForm::HomeShop, id).ActiveInTree(); }
};

}  // namespace

TEST_CASE("each chapter that is open has its pack, once, and again after a refund") {
    const Chapters shop(3);
    CHECK(Chapters::Offered("Normal") == 3);
    CHECK(Chapters::Offered("Hard") == 0);
    CHECK(Chapters::Shows("chapterChest"));
    CHECK(Chapters::Pages().Find<engine::Node>("rightBtn")->Active());
    CHECK_FALSE(Chapters::Pages().Find<engine::Node>("leftBtn")->Active());

    // A copy, because its product id is needed for the refund, when the pack has already left the
    // list.
    const ChapterGiftDto gift = ChapterGiftController::FindMemberChapterGiftDtos("Normal").front();
    const int gems = MaterialDataManager::GetMaterialCount(EnumMaterial::gem);
    auto& gifts = Chapters::Pages().Bind<engine::List<ChapterGiftDto>>("chapterContent");
    gifts.Views().at(0)->Find<engine::Button>("purchaseBtn")->Click();
    REQUIRE(HasUIForm(EnumUIForm::TestStore));
    Tap(EnumUIForm::TestStore, "btnConfirm");
    CHECK(Chapters::Comes([] { return Chapters::Offered("Normal") == 2; }));
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) > gems);

    // The server has to be done with the purchase before the refund, and with the refund before
    // the game asks for it. Only then can the gems come back to exactly the number before.
    HttpPeer::Settle();
    DesktopChannel::Refund(OrderDataManager::GetLastOf(gift.productId)->TransactionID);
    HttpPeer::Settle();
    RefundManager::InitRefundOrder().Start();
    CHECK(Chapters::Comes([] { return Chapters::Offered("Normal") == 3; }));
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == gems);
}

TEST_CASE("the difficulties that sell something have a tab") {
    const Chapters shop(1);
    CHECK(Chapters::Shows("chapterTab"));  // it tells how the others open
    // With one world open nothing hard is for sale, so the tap must leave the normal chest in
    // view.
    Tap(EnumUIForm::HomeShop, "btnHard");
    CHECK(Chapters::Shows("chapterChest"));

    // Closes every form first, so that the page is built again from the records that were just
    // changed.
    const auto openAgain = [] {
        engine::UIForms::CloseAll();
        OpenUIForm(EnumUIForm::HomeShop);
        Chapters::Frames();
    };
    MemberDataManager::AddMemberUnlockModelRecord("30");
    MemberDataManager::AddMemberUnlockModelRecord("44");
    openAgain();
    CHECK(Chapters::Shows("chapterTab"));
    // With the one normal pack sold only the hard mode has something left, so its chest shows and
    // the tab goes. Once that is sold too, the whole section is hidden.
    MemberDataManager::AddMemberOrderChapterGift("Normal", "1001");
    openAgain();
    CHECK(Chapters::Shows("hardChapterChest"));
    CHECK_FALSE(Chapters::Shows("chapterTab"));
    MemberDataManager::AddMemberOrderChapterGift("Hard", "2001");
    openAgain();
    CHECK_FALSE(Chapters::Shows("chapterGifts"));
}
