// Whatever the server takes itself, it takes once, and the game knows what is left: also when the request or its answer
// breaks off and the game ends.
#include "UnreliableWay.h"
#include "commerce/shop/ValorShopController.h"
#include "data/player/events/EventBaseApi.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/Trade.h"
#include "minigames/hall/GamePlayer.h"
#include "net/ArenaApi.h"
#include "net/guild/GuildApi.h"
#include "net/guild/GuildPuzzle.h"
#include "net/minigames/BingoApi.h"
#include "net/minigames/GolfApi.h"
#include "net/minigames/IslandApi.h"
#include "net/minigames/MiniGameShopApi.h"
#include "net/minigames/TreasureHuntApi.h"
#include "net/store/EventShopApi.h"

using namespace kelvrax;

namespace {

// A request in the form in which OpenTrades keeps it: where it goes and its body as text, so it
// can be sent again after a restart without its type.
struct Question {
    std::string_view path;
    std::string ask;  // JSON
};
// type_identity_t keeps the second parameter out of deduction. Ask comes from the endpoint alone,
// and callers can pass a plain braced list.
template <class Ask, class Answer>
Question Asked(const Endpoint<Ask, Answer>& endpoint, const std::type_identity_t<Ask>& ask) {
    return {endpoint.path, rec::ToJson(ask)};
}

// One thing that the server takes payment for, with the moment at which it is tried and the
// material it costs. The function prepares the account and returns the paying request unsent; it
// needs a player who has signed in.
struct Exchange {
    std::string paid;
    const char* time;
    int material;
    Question (*ask)();  // once everything is there that it needs
};

constexpr const char *Golf = "2026-05-01 12:00:00", *Bingo = "2026-05-05 12:00:00", *Nest = "2026-05-12 12:00:00",
                     *Island = "2026-05-19 12:00:00", *Arena = "2026-05-06 12:00:00", *Relics = "2026-02-04 10:00:00";

// The result of the search is used unchecked, so the game must be among the configs at the time of
// the exchange and have at least one offer.
std::int64_t FirstOffer(std::string_view game) {
    const auto configs = TestServer::Ask(MiniGameApi::GetMiniGameConfigs);
    return std::ranges::find(*configs, game, &MiniGameDetailInfoResp::miniGameEnum)->exchangeShops.front().id;
}

const GuildReqDto NightWatch{.Name = "Night Watch", .Logo = "1_2_3", .JoinType = "free"};

const Exchange exchanges[] = {
    {"a new guild", Arena, EnumMaterial::gem, [] { return Asked(GuildApi::CreateGuild, NightWatch); }},
    {"gifts to a guild", Arena, EnumMaterial::gem,
     [] {
         TestServer::Ask(GuildApi::CreateGuild, NightWatch);
         TestServer::Ask(GuildApi::DonateToGuild, {.donateNum = 1});  // the free one
         return Asked(GuildApi::DonateToGuild, {.donateNum = 2});
     }},
    {"a guild's goods", Arena, EnumMaterial::GuildCoin,
     [] {
         TestServer::Ask(GuildApi::CreateGuild, NightWatch);
         return Asked(GuildApi::PurchaseShopItem, {.ShopId = 1, .PurchaseCount = 1});
     }},
    {"a battle in the arena", Arena, EnumMaterial::ArenaTicket,
     [] {
         const std::int64_t rival = TestServer::Ask(PvpGameApi::GetMatchablePlayers)->front().memberId;
         // Uses up the three free battles first; otherwise the one with a ticket wouldn't be the
         // first that has to be paid.
         for (int free = 0; free < 3; ++free) TestServer::Ask(PvpGameApi::Challenge, {.defenderMemberId = rival});
         return Asked(PvpGameApi::Challenge,
                      {.defenderMemberId = rival, .entryType = PvpGameApi::ChallengeReq::Ticket});
     }},
    {"the arena's goods", Arena, EnumMaterial::GloryCoins,
     [] {
         const ArenaSchedule season = **TestServer::Ask(PvpGameApi::GetCurrentSeasonInfo);
         const auto offers = TestServer::Ask(EventShopApi::GetPvpExchangeShopData, {season.Shop()});
         return Asked(EventShopApi::EventExchangeShops,
                      {offers->front().id, 1, season.battleStartTime, season.settlementEndTime, "pvp"});
     }},
    {"goods for medals", Arena, EnumMaterial::MedalOfValor,
     [] {
         const auto shop = TestServer::Ask(ValorShopApi::GetExchangeShopsConfig);
         return Asked(ValorShopApi::ExchangeShops, {shop->list.front().id, 1});
     }},
    {"a relic's draw", Relics, EnumMaterial::StarForgeHammer,
     [] {
         const auto events = TestServer::Ask(EventBaseApi::GetEventConfigs);
         const auto relics = std::ranges::find(events->validActiveEvents, "RelicSummon", &EventBaseDto::eventCode);
         return Asked(EventBaseApi::RelicDraw, {relics->id, 1});
     }},
    {"a turn of golf's wheel", Golf, EnumMaterial::GolfWheelToken,
     [] { return Asked(MiniGameApi::GetGolfWheelSpinIndo, {1}); }},
    {"a blow at bingo", Bingo, EnumMaterial::BingoHammer,
     [] {
         // Prepares the board that the blow falls on, and is sent at once, so that only the blow
         // itself is repeated later.
         TestServer::Ask(MiniGameApi::ResetBingoCell, {1});
         return Asked(MiniGameApi::KnockBingoCell, {});
     }},
    {"a ball in the dragon's nest", Nest, EnumMaterial::DragonBalls,
     [] {
         return Asked(MiniGameApi::TreasureHuntLaunch, {"", "ball"});
     }},
    {"a roll on the island", Island, EnumMaterial::IslandTreasureDice,
     [] {
         return Asked(MiniGameApi::GetPlayIslandGameDice, {0, 1});
     }},
    {"the island's goods", Island, IslandKeys.coin,
     [] {
         return Asked(MiniGameApi::ExchangeShops, {FirstOffer("Island"), 1});
     }},
};

engine::Task<> Begin(int material) {
    co_await MiniGameController::InitMiniGameBaseInfo();
    co_await ValorShopController::GetExchangeShops();
    // Round brackets make one element with the value of material; braces would make two, 1 and
    // material.
    std::vector<int> materials(1, material);
    co_await MaterialSync::Instance().FetchRemoteMaterial(std::move(materials));
}

// A signed-in player with a server, a file and enough to pay with. TestServer is the first base,
// so it is there before the file and outlives it.
struct Payer : TestServer, PlayerFile {
    explicit Payer(const Exchange& exchange) : material(exchange.material) {
        LoadGameTables();
        const DateTime time = DateTimeUtility::Parse(exchange.time);
        (*this)->SetTime(time);
        // Server and game must agree on the time, since the one decides what is on and the other
        // what the game believes is on.
        ServerTimeComponent::SetServerTime(time);
        SignIn("ann");  // at that time: neighbours come with the first player
        // The plus turns the constant into a plain int, so the list has one type. Gems are given
        // beside the material itself because preparations may cost some, such as founding a guild.
        for (const int owned : {+EnumMaterial::gem, material})
            Ask(MaterialRemoteApi::ChangeMaterials, ToChange(owned, 10'000, "gift"));
    }
    ~Payer() { ServerTimeComponent::Reset(); }
    // Stands for the end of the game and a new start: the file is opened again and the data of the
    // server is fetched anew, so an open trade must come from what was saved.
    void Restart() {
        SignIn("ann");
        Reopen();
        GiftShop::Run(Begin(material));
    }
    // Sends the open trades through a connection that misbehaves in the given way. That connection
    // lives only in this method, so it waits until no request is running and sets the direct
    // address again before returning.
    void SendAgain(UnreliableWay::Mood mood) {
        UnreliableWay way((*this)->Url());
        way.mood = mood;
        Requests::SetBaseUrl(way.Url());
        OpenTrades::SendAgain();
        HttpPeer::WaitFor([] { return engine::Http::Running() == 0; });
        Requests::SetBaseUrl((*this)->Url());
    }
    // Asks the server itself, so the result doesn't depend on what the game believes it has.
    std::int64_t Left() const {
        return Ask(MaterialRemoteApi::Gets, {"7", {MaterialDataManager::AssetCode(material)}})->front().leftInTime;
    }
    // Over the whole life of the account.
    std::int64_t Spent() const { return Records<&MtInAllDto::Mid>::Find(std::to_string(material)).Used; }

    const int material;
};

// Returns what one exchange has cost in the end. The trade is opened but not sent here; each mood
// then gets a restart and one more attempt. With {LosesAnswers, CutsAnswers} that makes three
// attempts, as Passes is added last so that the trade can be completed.
std::int64_t PriceOf(const Exchange& exchange, std::vector<UnreliableWay::Mood> moods) {
    Payer player(exchange);
    const Question question = exchange.ask();
    // Read after ask, so what the preparations cost isn't part of the difference.
    const std::int64_t before = player.Left();
    OpenTrades::Open(question.path, question.ask);
    moods.push_back(UnreliableWay::Passes);
    for (const auto mood : moods) {
        player.Restart();
        player.SendAgain(mood);
    }
    HttpPeer::Settle();
    // A trade that stayed open would be sent again at the next start, so none may be left once an
    // attempt has passed.
    CHECK(Collection<OpenTradeDto>::All().empty());
    CHECK(MaterialDataManager::GetMaterialCount(player.material) == player.Left());
    return std::max(player.Spent(), before - player.Left());  // prizes may bring some back
}

}  // namespace

TEST_CASE("What the server takes for something it takes once, however the request or its answer breaks off") {
    for (const Exchange& exchange : exchanges) {
        CAPTURE(exchange.paid);
        // Here the request is cut on its way, which gives the price to compare with. Below the
        // answers are lost or cut, and a server that took payment for each repetition would arrive
        // at a higher sum. Each call has its own player.
        const std::int64_t price = PriceOf(exchange, {UnreliableWay::IsCut});
        CHECK(price > 0);
        CHECK(PriceOf(exchange, {UnreliableWay::LosesAnswers, UnreliableWay::CutsAnswers}) == price);
    }
}
