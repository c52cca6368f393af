// The materials that the server keeps for its players, and what it gives of them by itself.
#include <algorithm>

#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialGrantApi.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "engine/base/Clock.h"
#include "server/Assets.h"
#include "server/Serve.h"
#include "server/store/Orders.h"
#include "server/store/Subscriptions.h"

namespace kelvrax::server {
namespace {

// ---- balances

std::vector<AssetInfoDto> GetBalances(Caller& caller, const AssetGetReq& ask) {
    std::vector<AssetInfoDto> balances;
    for (const std::string& code : ask.assertKeys) balances.push_back(Assets::Get(caller, code));
    return balances;
}

AssetInfoDto Change(Caller& caller, const AssetChangeHisDto& change) {
    return Assets::Change(caller, change);
}

// All of them or, when one is refused, none. Each material is answered once, as it is at the end.
std::vector<AssetInfoDto> ChangeAll(Caller& caller, const std::vector<AssetChangeHisDto>& changes) {
    std::map<std::string, AssetInfoDto> changed;
    for (const AssetChangeHisDto& change : changes) changed[change.assetCode] = Assets::Change(caller, change);
    std::vector<AssetInfoDto> balances;
    for (auto& [code, balance] : changed) balances.push_back(std::move(balance));
    return balances;
}

std::vector<AssetInfoDto> TakeOver(Caller& caller, const std::vector<AssetInitReq>& asks) {
    std::vector<AssetInfoDto> balances;
    for (const AssetInitReq& ask : asks) balances.push_back(Assets::TakeOver(caller, ask));
    return balances;
}

std::vector<AssetInfoDto> TakeLaterOver(Caller& caller, const std::vector<AssetInfoDto>& known) {
    std::vector<AssetInfoDto> balances;
    for (const AssetInfoDto& balance : known) balances.push_back(Assets::TakeOver(caller, balance));
    return balances;
}

// ---- how far the player's file has come

struct KnownFile {
    std::string file;
    std::map<std::int32_t, std::int64_t> told;  // its versions, and when, in ms of the device's clock
    FIELDS(file, told)
};
constexpr const char* FileRecord = "playerFile";

KnownFile KnownFileOf(Caller& caller, const std::string& name) {
    auto known = caller.Load<KnownFile>(FileRecord);
    return known.file == name ? known : KnownFile{name};
}
void Hear(Caller& caller, KnownFile known, std::int32_t version) {
    constexpr std::size_t Most = 200;  // more than are ever stored before they are safe
    known.told[version] = engine::Clock::UtcMilliseconds();
    while (known.told.size() > Most) known.told.erase(known.told.begin());
    caller.Store(FileRecord, known);
}

MaterialRemoteApi::FileLoss HearOfFile(Caller& caller, const MaterialRemoteApi::FileState& now) {
    constexpr std::int64_t UnderWay = 1000;  // ms; what was asked just before isn't answered in that version of the file
    KnownFile known = KnownFileOf(caller, now.file);
    const auto later = known.told.upper_bound(now.version);
    if (later != known.told.end())
        return {(later == known.told.begin() ? later->second : std::prev(later)->second) - UnderWay};
    if (!known.told.contains(now.version)) Hear(caller, std::move(known), now.version);
    return {};
}

// What was paid with real money since comes once more.
Nothing GoBack(Caller& caller, const MaterialRemoteApi::RestoreAsk& ask) {
    KnownFile known = KnownFileOf(caller, ask.state.file);
    known.told.erase(known.told.upper_bound(ask.state.version), known.told.end());
    Hear(caller, std::move(known), ask.state.version);
    Assets::Restore(caller, ask.balances);
    if (ask.time > 0) caller.AllState().GoBack(caller.Member().id, ask.time);
    for (auto& [id, order] : Orders::All(caller)) {
        if (!order.delivered || order.refunded || std::ranges::find(ask.orders, id) != ask.orders.end()) continue;
        order.delivered = 0;
        Orders::Store(caller, id, order);
    }
    return {};
}

std::vector<AssetCodeInfo> FindKnown(Caller& caller, const std::vector<AssetCodeInfo>& codes) {
    std::vector<AssetCodeInfo> known;
    for (const AssetCodeInfo& code : codes)
        if (Assets::Knows(caller, code.assetCode, code.uniqCode)) known.push_back(code);
    return known;
}

// Which of its grants were drops only the game knows. It goes by the larger of both counts, so there is nothing to add.
std::vector<DailyDropCountDto> CountDrops(Caller&, const GetDailyDropCountReq&) {
    return {};
}

const Serve getBalances(MaterialRemoteApi::Gets, GetBalances), change(MaterialRemoteApi::ChangeMaterials, Change),
    changeAll(MaterialRemoteApi::ChangeMore, ChangeAll), takeOver(MaterialRemoteApi::InitMaterials, TakeOver),
    takeLocalOver(MaterialRemoteApi::MaterialLocalToRemote, TakeOver),
    takeLaterOver(MaterialRemoteApi::TakeLaterOver, TakeLaterOver), goBack(MaterialRemoteApi::Restore, GoBack),
    hearOfFile(MaterialRemoteApi::TellFile, HearOfFile), findKnown(MaterialRemoteApi::CheckUniqCodes, FindKnown),
    countDrops(MaterialRemoteApi::GetDailyDropCounts, CountDrops);

// ---- the day's tickets, which are gone at its end

std::int64_t EndOfDay(const Caller& caller) {
    return (caller.Day() + 1) * 86'400'000ll;
}

std::string CodeOfDay(const Caller& caller, const std::string& source) {
    const std::chrono::year_month_day day(std::chrono::floor<std::chrono::days>(caller.Now()));
    return fmt::format("card.{}.{}.{}.{}", source, static_cast<int>(day.year()), static_cast<unsigned>(day.month()),
                       static_cast<unsigned>(day.day()));
}

// Who used yesterday's without a connection doesn't owe them for ever.
void ForgiveDebt(Caller& caller, int material) {
    const std::int64_t owed = -Assets::Get(caller, "mt." + std::to_string(material)).leftCount;
    if (owed > 0) Assets::Grant(caller, material, owed, CodeOfDay(caller, "owed"));
}

// Who sets the device's clock back has had the tickets of a later day: this one brings none.
bool HadLaterDay(Caller& caller) {
    constexpr const char* Last = "ticketDay";
    const int last = caller.Load<int>(Last);
    if (last != caller.Day()) caller.Store(Last, caller.Day());
    return last > caller.Day();
}

AssetInfoDto GrantTickets(Caller& caller, const GrantDailyAutoReq& ask) {
    static const std::map<std::string, int> ofCards = {{"9901", 10}, {"9902", 35}, {"9903", 100}};
    const bool hadLater = HadLaterDay(caller);
    const auto grant = [&](const std::string& source, int count) {
        Assets::Grant(caller, EnumMaterial::AutoGrindTicket, hadLater ? 0 : count, CodeOfDay(caller, source),
                      EndOfDay(caller));
    };
    ForgiveDebt(caller, EnumMaterial::AutoGrindTicket);
    if (ask.grantFree) grant("-1", 5);
    auto running = Subscriptions::Running(caller);
    if (ask.grantLifetimeRegular) {  // it takes the place of the smallest one
        grant(fmt::format("lifetime.{}", ask.lifetimeSince), ofCards.at("9901"));
        running.erase("9901");
    }
    for (const auto& [productId, subscription] : running) {
        if (const auto card = ofCards.find(productId); card != ofCards.end()) grant(productId, card->second);
    }
    return Assets::Get(caller, "mt." + std::to_string(EnumMaterial::AutoGrindTicket));
}

AssetInfoDto GrantAdTickets(Caller& caller, const GrantAdTiacketDailyAutoReq& ask) {
    constexpr int most = 10;
    if (ask.transactionId.empty()) throw Refusal(400, "The card's order is missing");
    ForgiveDebt(caller, EnumMaterial::AdTicketDaily);
    return Assets::Grant(caller, EnumMaterial::AdTicketDaily, std::clamp(ask.count, 0, most),
                         CodeOfDay(caller, ask.transactionId), EndOfDay(caller));
}

const Serve grantTickets(MaterialRemoteApi::GetDailyTickets, GrantTickets),
    grantAdTickets(MaterialRemoteApi::GetAdventurePrivilegeDailyTickets, GrantAdTickets);

// ---- in place of goods that are no more

Nothing ReplaceMining(Caller& caller, const MiningRewardTransferReqDto& ask) {
    constexpr std::int64_t perPickaxe = 15, forTripleSpeed = 600, forDoubleSpeed = 300;
    const std::int64_t count = ask.miningPickaxe * perPickaxe + ask.haveMining3xSpeed * forTripleSpeed +
                               ask.haveMining2xSpeed * forDoubleSpeed;
    if (count > 0) Assets::Grant(caller, EnumMaterial::OreIronPickaxe, count, "transfer.mining");
    return {};
}

Nothing ReplaceCrystals(Caller& caller, const Nothing&) {
    Assets::Grant(caller, EnumMaterial::gem, 100, "transfer.magicCrystal");
    return {};
}

Nothing ReplaceMonthlyCard(Caller& caller, const Nothing&) {
    Assets::Grant(caller, EnumMaterial::gem, 300, "transfer.monthlyCard");
    return {};
}

const Serve replaceMining(MaterialRemoteApi::MiningRewardTransfer, ReplaceMining),
    replaceCrystals(MaterialRemoteApi::MagicCrystalRemovalCompensation, ReplaceCrystals),
    replaceMonthlyCard(MaterialRemoteApi::LegacyMonthlyCardRemovalCompensation, ReplaceMonthlyCard);

}  // namespace
}  // namespace kelvrax::server
