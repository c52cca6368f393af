// Every card from its payment to its refund, with the real server.
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "commerce/cards/AdventurePrivilegeController.h"
#include "data/player/GameInfo.h"
#include "data/player/dungeons/DungeonsManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/player/store/Card.h"
#include "data/player/store/LifetimeSupplyCard.h"
#include "data/player/store/OrderDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/GameTables.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "net/channel/DesktopChannel.h"
#include "net/store/SubscribeRemoteApi.h"
#include "store/AutoBattleCardController.h"
#include "store/MyIAPManager.h"
#include "store/RefundManager.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;
using engine::Task;

namespace {

// The test plays against two clocks, the server's behind operator-> and the game's in
// ServerTimeComponent. Both are set in the constructor and in GoOn, always to the same moment,
// because a card judged by one clock must not look ended by the other.
struct CardShop : TestServer, PlayerFile {
    CardShop() {
        LoadGameTables();
        SignIn("ann");
        // Counted from midnight, so the hour at which the tests are run doesn't matter: started at
        // 23:30, they still play at 12:00 of the next day, and an hour's step doesn't cross
        // midnight.
        constexpr std::chrono::hours NoonTomorrow(36);  // an hour later it is still the same day
        (*this)->SetTime(std::chrono::floor<std::chrono::days>((*this)->Now()) + NoonTomorrow);
        ServerTimeComponent::SetServerTime((*this)->Now());
    }
    ~CardShop() { engine::UIForms::CloseAll(); }

    // Also takes a negative time, with which a test sets both clocks back.
    void GoOn(std::chrono::hours time) {
        (*this)->SetTime((*this)->Now() + time);
        ServerTimeComponent::SetServerTime((*this)->Now());
    }
    static int Count(int material) { return MaterialDataManager::GetMaterialCount(material); }
    static int Gems() { return Count(EnumMaterial::gem); }
    // A snapshot to compare before and after. Materials at zero are left out, so one that came and
    // went again equals one that was never there.
    static std::map<std::string, std::int64_t> Owned() {  // of all that can be counted
        std::map<std::string, std::int64_t> all;
        for (const auto& [id, material] : Collection<MaterialDto>::All())
            if (const int count = Count(std::atoi(material.materialId.c_str())); count != 0)
                all[material.materialId] = count;
        // The attempts are read from DungeonsManager and not from the materials, so a card that
        // adds some would otherwise go unnoticed.
        all["attempts in the lair"] = DungeonsManager::Today(DragonLairId).left;
        return all;
    }
    static int Tickets() { return Count(EnumMaterial::AutoGrindTicket); }

    // Purchase only opens the test store's form; the click on its button pays. Settling comes
    // before the forms are closed, so that the delivery isn't cut off halfway.
    static void Buy(int storeId) {
        MyIAPManager::Purchase(storeId);
        REQUIRE(HasUIForm(EnumUIForm::TestStore));
        GetUIForm(EnumUIForm::TestStore)->Find<engine::Button>("btnConfirm")->Click();
        HttpPeer::Settle();
        engine::UIForms::CloseAll();
    }
    // Needs an earlier purchase of the same product, since the last order found for it is the one
    // paid back. The channel refunds first; only then does InitRefundOrder let the game look for
    // refunds and take the goods back.
    static void Refund(int storeId) {
        const StoreData* row = GetData<DataStore>().GetData(storeId);
        DesktopChannel::Refund(OrderDataManager::GetLastOf(row->ProductId)->TransactionID);
        HttpPeer::Settle();
        Run(RefundManager::InitRefundOrder());
    }
    // Drives a task of whatever result type to its end from code that is no coroutine itself.
    template <class T>
    static void Run(Task<T> task) {
        Forget(std::move(task)).Start();
        HttpPeer::Settle();
    }
    // Takes the task by value, so that it lives in this coroutine's frame for as long as it is
    // awaited. The result is dropped, which gives Run a single type to start.
    template <class T>
    static Task<> Forget(Task<T> task) {
        co_await std::move(task);
    }
};

}  // namespace

TEST_CASE("each card runs once it is paid, most bring gems, and a refund takes all that it brought") {
    CardShop shop;
    for (const Card* card : Card::All()) {
        const StoreData* row = GetData<DataStore>().GetData(card->StoreId());
        if (row->ProductId.empty()) continue;  // everybody has it
        CAPTURE(row->Name);
        CHECK_FALSE(card->Runs());
        // Taken anew for each card, so that a round is measured only against its own beginning.
        const int before = CardShop::Gems();
        const auto owned = CardShop::Owned();
        CardShop::Buy(row->Id);
        // Today's tickets are fetched before the refund, so that they too are among what it has to
        // take back.
        CardShop::Run(AutoBattleCardController::UpdateTodayTicket());
        CHECK(card->Runs());
        // This one card must leave the gems as they were, and the others must add some; the
        // comparison below fails in both directions.
        const bool isJustDays = row->Id == static_cast<int>(EnumStore::SlimeExpeditionMonthlyCard);
        CHECK((CardShop::Gems() > before) == !isJustDays);
        CardShop::Refund(row->Id);
        CHECK_FALSE(card->Runs());
        CHECK(CardShop::Gems() == before);
        CHECK(CardShop::Owned() == owned);
    }
}

TEST_CASE("the lifetime card brings today's tickets at once, also when it is bought anew; its gems just once a day") {
    constexpr int Lifetime = static_cast<int>(EnumStore::LifetimeSupplyCard);
    CardShop shop;
    // Today's update runs before the count, so that tickets which come without the card are
    // already in it and the difference is the card's ten.
    CardShop::Run(AutoBattleCardController::UpdateTodayTicket());
    const int before = CardShop::Tickets();
    // The second round plays one hour later on the same day: the ten tickets come again after the
    // refund, but Claim returns something in the first round and nothing in the second.
    for (const bool isFirst : {true, false}) {
        CardShop::Buy(Lifetime);
        // Events go out before the requests are settled, so that a request sent by one of their
        // handlers is answered before the tickets are counted.
        engine::Events::Dispatch();
        HttpPeer::Settle();
        CHECK(CardShop::Tickets() == before + 10);
        CHECK(Card::Find(Lifetime)->Claim().empty() != isFirst);
        CardShop::Refund(Lifetime);
        CHECK(CardShop::Tickets() == before);
        shop.GoOn(std::chrono::hours(1));
    }
}

TEST_CASE("who has just unlocked auto-battles has today's free tickets for the next battle") {
    const CardShop shop;
    CardShop::Run(AutoBattleCardController::UpdateTodayTicket());
    CHECK(CardShop::Tickets() == 0);
    // Until this record exists the update above brings nothing. Afterwards the test doesn't call
    // the update again: the unlocking itself must lead to the five tickets.
    MemberDataManager::AddMemberUnlockModelRecord("59");
    engine::Events::Dispatch();
    HttpPeer::Settle();
    CHECK(CardShop::Tickets() == 5);
}

TEST_CASE("what a card brings each day comes once, and no clock that was ahead keeps it back until that day") {
    constexpr std::chrono::hours Day{24}, Year = 365 * Day;
    CardShop shop;
    for (const EnumStore id : {EnumStore::LifetimeSupplyCard, EnumStore::MiningMonthlyCard}) {
        const Card& card = *Card::Find(static_cast<int>(id));
        CAPTURE(card.StoreId());
        CardShop::Buy(card.StoreId());
        // With the purchase on day 0, the reward is claimed on day 1 and stays claimed when the
        // clock returns to day 0. A claim made on day 365 doesn't hold on day 0, so the reward is
        // there again. The steps add up to zero, and the second card starts at the same time as
        // the first.
        shop.GoOn(Day);
        CHECK(card.HasReward());
        card.SetClaimed();
        shop.GoOn(-Day);
        CHECK_FALSE(card.HasReward());
        shop.GoOn(Year);
        card.SetClaimed();
        shop.GoOn(-Year);
        CHECK(card.HasReward());
    }
}

TEST_CASE("auto-battle cards bring their tickets each day, as long as the server says that they run") {
    CardShop shop;
    CardShop::Buy(9903);
    CHECK(CardShop::Tickets() == 100);
    CHECK(AutoBattleCardController::getLimitedCardCount() == 100);
    CardShop::Run(AutoBattleCardController::SetRenewal("9903", false));
    CHECK(AutoBattleCardController::GetCardStatus("9903") == 2);
    // Renewal is off, so the card only runs out its time: it is valid after 6 days and over after
    // 8. The tickets stay at 100 on the later day, as unused ones don't pile up.
    shop.GoOn(std::chrono::hours(24 * 6));
    CardShop::Run(AutoBattleCardController::RequestSubscribePurchases());
    CHECK(CardShop::Tickets() == 100);
    CHECK(AutoBattleCardController::IsAutoBattleCardValid());
    shop.GoOn(std::chrono::hours(24 * 2));
    CardShop::Run(AutoBattleCardController::RequestSubscribePurchases());
    CHECK(CardShop::Tickets() == 0);
    CHECK_FALSE(AutoBattleCardController::IsAutoBattleCardValid());
    CHECK_FALSE(AutoBattleCardController::GetEndTime());
}

TEST_CASE("a card that renews itself goes on while its player stays in the game") {
    CardShop shop;
    // Steps one hour past the days given, 169 hours for 7 days, and checks that the card has
    // lapsed before playsOn gets its chance. A true result therefore means that it was renewed by
    // that play.
    const auto hasCardAfter = [&](int days, const std::function<void()>& playsOn) {
        shop.GoOn(std::chrono::hours(24 * days + 1));
        CHECK_FALSE(AutoBattleCardController::IsAutoBattleCardValid());
        playsOn();
        HttpPeer::Settle();
        return AutoBattleCardController::IsAutoBattleCardValid();
    };
    CardShop::Buy(9903);
    // Here the wish to use a ticket is enough to renew the card; below, the regular work of
    // PlayerWork does it without a battle.
    CHECK(hasCardAfter(7, [] { CardShop::Run(AutoBattleCardController::UseAutoBattleTicket(1, "test")); }));
    PlayerWork::Start();
    const auto play = [] { PlayerWork::Run({.dt = 60, .real = 60}); };
    CHECK(hasCardAfter(7, play));
    REQUIRE(CardShop::Ask(SubscribeRemoteApi::CancelAutoSubscribe, {"9903", "ann", "7", "Google"}));  // from elsewhere
    // The same play that renewed the card before now leaves it ended, as the server was told to
    // cancel without the controller taking part.
    CHECK_FALSE(hasCardAfter(7, play));
    CHECK_FALSE(AutoBattleCardDataManager::MayBeRenewed());  // nobody asks for ever
    PlayerWork::Stop();
}

TEST_CASE("a battle takes one ticket, and the last one turns the switch off") {
    CardShop shop;
    MaterialDataManager::AddMaterialCount(EnumMaterial::AutoGrindTicket, 1, {}, "gift");
    AutoBattleCardController::SetAutoBattle(true);
    CHECK(AutoBattleCardController::ShouldAutoBattle());
    const auto fight = []() -> Task<> {
        // The ticket is first obtained as a Payment and then spent through Use, which is given the
        // counting of the battle. With a single ticket owned, this also has to switch auto-battle
        // off.
        Payment ticket = co_await AutoBattleCardController::UseAutoBattleTicket(1, "test");
        REQUIRE(ticket);
        ticket.Use([] { AutoBattleCardController::Count(1); });
    };
    CardShop::Run(fight());
    CHECK(CardShop::Tickets() == 0);
    CHECK_FALSE(AutoBattleCardController::AutoBattle());
}

TEST_CASE("the smallest adventure card brings ten tickets a day; a better one takes its place, and adverts away") {
    CardShop shop;
    using Cards = AdventurePrivilegeController;
    CHECK(Cards::GetCardStatus("13007") == Cards::Buyable);
    CHECK(Cards::GetCardStatus("13008") == Cards::Blocked);
    CardShop::Buy(700);
    CHECK(CardShop::Count(EnumMaterial::AdTicketDaily) == 10);
    CHECK(Cards::GetCardStatus("13007") == Cards::Owned);
    CHECK(Cards::GetCardStatus("13009") == Cards::Buyable);
    shop.GoOn(std::chrono::hours(24));
    // The ten of yesterday are unspent and the claim runs twice, yet ten remain: neither a new day
    // nor a repeated call adds to them.
    for (int i = 0; i < 2; ++i) CardShop::Run(Cards::CheckAutoClaimTodayTicket());
    CHECK(CardShop::Count(EnumMaterial::AdTicketDaily) == 10);
    CardShop::Buy(702);
    CHECK(Cards::GetCardStatus("13007") == Cards::Blocked);
    CHECK(Cards::IsSuperPermanentActive());
    CHECK_FALSE(Cards::GetMaxEndTime());
    CardShop::Refund(702);
    // An end time exists again because the refund of 702 leaves the smaller card from 700, which
    // has one.
    CHECK(Cards::GetMaxEndTime());
}
