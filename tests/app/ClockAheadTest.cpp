// A device's clock was past midnight once, as a dual boot leaves it, and was then set right.
#include <doctest/doctest.h>

#include "Launched.h"
#include "data/player/GameInfo.h"
#include "data/player/daily/DailyGifts.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/store/Card.h"
#include "data/player/store/FreeClaim.h"
#include "data/player/town/CrystalStoreController.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/List.h"
#include "minigames/hall/GamePlayer.h"
#include "minigames/hall/MiniGameShop.h"
#include "town/mine/MiningClickerGameControl.h"

using namespace kelvrax;

namespace {

// One thing that a day offers. waits tells whether it can be had now, take fetches it, and brings
// is the material whose count has to rise when it does.
struct Daily {
    std::string name;
    std::function<bool()> waits;
    std::function<void()> take;
    int brings = EnumMaterial::gem;
};

void TapFirstOf(EnumUIForm form, const char* list, const char* button) {
    OpenUIForm(form);
    // The list needs some frames to build its rows, and front() on an empty list of views would be
    // undefined.
    for (int frame = 0; frame < 3; ++frame) engine::App::Frame(0.05f);
    GetUIForm(form)->Bind<engine::List<const StoreData*>>(list).Views().front()->Find<engine::Button>(button)->Click();
}

// Called anew after each restart, since the entries hold references to a card and to rows of the
// tables that are looked up here.
std::vector<Daily> Dailies() {
    constexpr auto Tool = MiningToolEnum::IronPickaxe;
    const auto gift = MiniGameShop::Gifts(MiniGame::Get("golf"), MiniGameShop::Daily).front();
    const Card& card = *Card::Find(static_cast<int>(EnumStore::SuperMonthlyCard));
    const DataStore& store = GetData<DataStore>();
    const StoreData &pack = *store.getDailyPackData().front(), &hearts = *store.FindAllSlimeTownPopStore().front(),
                    &gems = *store.getGemData().front();
    return {
        {"tools for the mine", [] { return MiningClickerGameControl().GetAdRemainingTimes(Tool) > 0; },
         [] { MiningClickerGameControl().DoAdSuccessAddMaterial(Tool); }, EnumMaterial::OreIronPickaxe},
        {"pack", [&pack] { return !ClaimedDailyPacks::Has(std::to_string(pack.Id)); },
         [] { TapFirstOf(EnumUIForm::DailyPack, "content", "btnAd"); }},
        {"golf's gift", [gift] { return MiniGameShop::CanGetDailyGifts(gift); },
         [gift] { GamePlayer::Run(MiniGameShop::GetDailyGift(gift)); }, MiniGame::Get("golf").ticket},
        {"monthly card", [&card] { return card.HasReward(); }, [&card] { card.Claim(); }},
        {"hearts", CrystalStoreController::HasFreeHearts, [&hearts] { CrystalStoreController::TakeFreeHearts(hearts); },
         hearts.ItemId()},
        {"shop", [&gems] { return FreeClaim::Of(gems).Ready(); },
         [] { TapFirstOf(EnumUIForm::HomeShop, "diamond1", "btnFree"); }},
    };
}

}  // namespace

TEST_CASE("After a clock that was past midnight once whatever a day offers comes, and stays") {
    GamePlayer player;
    GameInfo::Change([](GameInfoDto& game) { game.HaveRemoveAdsGoods = true; });
    OreInfo.Change([](OreInfoDto& mine) { mine.GuideState = 1; });
    MemberDataManager::SetMonthlyCardEventOrder(static_cast<int>(EnumStore::SuperMonthlyCard));
    MemberDataManager::SetOneSlimeTown({.SlimeTownId = 105, .TownLv = 1, .TownStatus = SlimeTownStatusEnum::BUILDING});
    // An evening, the next morning by a clock that runs ahead, the same evening an hour after the
    // first time, and then the real morning. At the third time, whatever was taken at the second
    // carries a date eight hours in the future.
    for (const std::string time :
         {"2026-05-02 20:00:00", "2026-05-03 05:00:00", "2026-05-02 21:00:00", "2026-05-03 09:00:00"}) {
        player.Restart();
        player->SetTime(DateTimeUtility::Parse(time));
        // The server's time follows the player's clock, so that both name the same day. It is set
        // before the start steps, which then run with the new date.
        ServerTimeComponent::SetServerTime(player->Now());
        RunStartSteps();
        for (const Daily& daily : Dailies()) {
            CAPTURE(time);
            CAPTURE(daily.name);
            // Takes an offer until it no longer waits, as some can be had several times a day. One
            // that doesn't wait is passed over: the test demands that what is shown as waiting can
            // be had, not that each offer waits at each time. If nothing comes the loop ends, or a
            // broken offer would keep it going forever.
            for (bool comes = true; comes && daily.waits();) {
                const std::int64_t before = MaterialDataManager::GetMaterialCount(daily.brings);
                daily.take();
                // Answers still under way are let in before counting, and the forms are closed so
                // that the next offer opens its own afresh.
                HttpPeer::Settle();
                engine::UIForms::CloseAll();
                comes = MaterialDataManager::GetMaterialCount(daily.brings) > before;
                CHECK(comes);
            }
        }
    }
}
