/*
 * Draws the cores that sit in a slime's sockets, stores them and rerolls them for a price. A
 * record holds the id of a table row and the value drawn; GetEntrysBySlimeId joins it with its
 * row, and the questions about sockets, locks and prices build on that. OpenSockets finds the free
 * sockets, ActiveEntry fills one, and RefineEntry redraws those that aren't locked. Both draw
 * through Draw and announce the change only after the commit.
 */
#include "data/player/slimes/SlimeCores.h"

#include <cmath>

#include "data/EnumMaterial.h"
#include "data/player/FixedRandom.h"
#include "data/player/MemberCoins.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/materials/Wallet.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/app/Events.h"
#include "engine/base/Log.h"
#include "framework/events/HeroEvents.h"

namespace kelvrax {
namespace {

using Stored = MemberSlimeStarUpEntryDo;
using Cores = Collection<Stored>;
using Quality = SlimeStarUpEntryQualityEnum;

const DataSettingSlimeStarUpEntryLoader& Tables() {
    return GetData<DataSettingSlimeStarUpEntryLoader>();
}

// Adds up the chances until the sum passes the drawn number. With 0.6 for Common and 0.3 for Good,
// 0.65 is not below 0.6 but below 0.9, so it gives Good. The chances must have the same scale as
// the drawn number.
Quality DrawQuality(const DRSettingSlimeStarUpConfig& star, double drawn) {
    double sum = 0;
    for (const Quality quality :
         {Quality::Common, Quality::Good, Quality::Rare, Quality::Epic, Quality::Legend, Quality::Myth}) {
        sum += DataSettingSlimeStarUpEntryLoader::GetChanceOf(star, quality);
        if (drawn < sum) return quality;
    }
    // Reached when the chances add up to less than the drawn number.
    return Quality::Common;
}

// Spreads the drawn number between Min and Max and rounds to Digits decimals. From 1 to 3 with one
// digit, 0.37 gives 1.74 and is stored as 1.7.
double DrawValue(const DRSettingSlimeStarUpEntry& core, double drawn) {
    const double scale = std::pow(10, core.Digits);
    return std::round((core.Min + (core.Max - core.Min) * drawn) * scale) / scale;
}

std::optional<MemberSlimeStarUpEntryDto> Draw(int slimeId, int socketId) {
    const auto* star = Tables().GetSettingSlimeStarUpConfigDto("Entry", socketId);
    if (!star) {
        engine::Log::Warning("No star of slime {} opens socket {}.", slimeId, socketId);
        return std::nullopt;
    }
    // Each socket of each slime has its own sequence. The three numbers are used for quality, row
    // and value in this order; another order would turn the same numbers into another core.
    FixedRandom random = FixedRandom::Take(fmt::format("starUpEntry.{}.{}", slimeId, socketId), 3);
    const Quality quality = DrawQuality(*star, random.NextDouble());
    const auto cores = Tables().GetSettingSlimeStarUpEntryDtos(quality);
    if (cores.empty()) throw std::logic_error(fmt::format("There is no core of quality {}.", rec::NameOf(quality)));
    MemberSlimeStarUpEntryDto core;
    core.Attribution = *cores[random.Next(static_cast<int>(cores.size()))];
    core.EntryId = core.Attribution.Id;
    core.SlimeId = slimeId;
    core.EntrySocketId = socketId;
    core.EntryValue = DrawValue(core.Attribution, random.NextDouble());
    return core;
}

bool SitsIn(const Stored& core, int slimeId, int socketId) {
    return core.SlimeId == slimeId && core.EntrySocketId == socketId;
}

template <class F>
void ChangeCore(int slimeId, int socketId, F change) {
    // Leaves the loop with the first match, so iteration doesn't go on after the change. An empty
    // socket changes nothing.
    for (const auto& [id, core] : Cores::All())
        if (SitsIn(core, slimeId, socketId)) return Cores::Change(id, change);
}

void Tell(int slimeId) {
    // Listeners hear of it only when the new cores are stored, and not at all if the transaction
    // fails.
    DBComponent::AfterCommit([slimeId] {
        engine::Fire(TowerChangedEventArgs{slimeId});
        engine::Fire(SlimeRedPointEventArgs{});
    });
}

}  // namespace

SlimeStarUpEntryQualityEnum MemberSlimeStarUpEntryDto::Quality() const {
    auto quality = SlimeStarUpEntryQualityEnum::Common;
    rec::SetText(rec::TypeOf<SlimeStarUpEntryQualityEnum>(), &quality, Attribution.Quality);
    return quality;
}

std::vector<MemberSlimeStarUpEntryDto> SlimeStarUpEntryDataManager::GetEntrysBySlimeId(int slimeId) {
    std::vector<MemberSlimeStarUpEntryDto> cores;
    for (const auto& [id, stored] : Cores::All()) {
        const auto* row =
            stored.SlimeId == slimeId ? Tables().GetSettingSlimeStarUpEntryDtoById(stored.EntryId) : nullptr;
        // A record whose row the tables don't know is skipped but stays stored, so its socket
        // looks empty to callers.
        if (row) cores.push_back({stored, *row});
    }
    std::ranges::sort(cores, {}, &Stored::EntrySocketId);
    return cores;
}

bool SlimeCores::Price::Covered() const {
    return Wallet::Covers(EnumMaterial::gold, gold) && Wallet::Covers(EnumMaterial::ResonanceStone, stones);
}

std::optional<SlimeCores::Core> SlimeCores::GetUnLockEntry(int slimeId, int socketId) {
    for (const Core& core : SlimeStarUpEntryDataManager::GetEntrysBySlimeId(slimeId))
        if (core.EntrySocketId == socketId) return core;
    return std::nullopt;
}

std::vector<int> SlimeCores::OpenSockets(int slimeId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(slimeId);
    if (!slime || !slime->Unlock) return {};
    // If the stars open the sockets 1, 2 and 3 and a core sits in 1, the result is 2 and 3, in
    // ascending order.
    std::set<int> open = Tables().GetSlimeStarUpEntrySocketIds(slime->Stars());
    for (const Core& core : SlimeStarUpEntryDataManager::GetEntrysBySlimeId(slimeId)) open.erase(core.EntrySocketId);
    return {open.begin(), open.end()};
}

std::vector<int> SlimeCores::LooseSockets(int slimeId) {
    std::vector<int> sockets;
    for (const Core& core : SlimeStarUpEntryDataManager::GetEntrysBySlimeId(slimeId))
        if (!core.Locked) sockets.push_back(core.EntrySocketId);
    return sockets;
}

bool SlimeCores::HasUnLockEntryNeedTip(int slimeId) {
    // These are the cores that the next refining would overwrite.
    return std::ranges::any_of(SlimeStarUpEntryDataManager::GetEntrysBySlimeId(slimeId),
                               [](const Core& core) { return !core.Locked && core.IsLegendOrMyth(); });
}

bool SlimeCores::ActiveEntry(int slimeId, int socketId) {
    const std::vector<int> open = OpenSockets(slimeId);
    if (std::ranges::find(open, socketId) == open.end()) return false;
    bool drawn = false;
    DBComponent::Transaction([&] {
        auto core = Draw(slimeId, socketId);
        if (!core) return;
        // Good cores start locked, so that refining spares them until the player unlocks them.
        core->Locked = core->IsLegendOrMyth();
        // The socket counted as open, so a record found here is one whose row is unknown. Left in
        // place, it would share the socket with the new core, and ChangeCore could hit the wrong
        // one.
        Cores::RemoveIf([=](const Stored& unknown) { return SitsIn(unknown, slimeId, socketId); });
        Cores::Add(*core);
        Tell(slimeId);
        drawn = true;
    });
    return drawn;
}

void SlimeCores::ChangeLockState(int slimeId, int socketId, bool locked) {
    DBComponent::Transaction([&] { ChangeCore(slimeId, socketId, [locked](Stored& core) { core.Locked = locked; }); });
}

// The more cores are locked, the dearer it gets: none costs 100,000 gold and 100 stones, two cost
// 900,000 and 600, and from four on the last price holds. The privilege is applied to both
// amounts.
SlimeCores::Price SlimeCores::PriceOfRefining(int slimeId) {
    constexpr Price prices[] = {{100'000, 100}, {300'000, 300}, {900'000, 600}, {2'700'000, 900}, {8'100'000, 1200}};
    const auto cores = SlimeStarUpEntryDataManager::GetEntrysBySlimeId(slimeId);
    const auto locked = static_cast<std::size_t>(std::ranges::count_if(cores, &Stored::Locked));
    const Price& price = prices[std::min(locked, std::size(prices) - 1)];
    const auto now = [](std::int64_t amount) {
        return PrivilegeControl::Reprice(PrivilegeType::SlimeCoreRerollCost, amount);
    };
    return {now(price.gold), now(price.stones)};
}

engine::Task<bool> SlimeCores::RefineEntry(int slimeId) {
    // Sockets and price are settled before the wait for the payment, so both belong to the same
    // state of the locks.
    const std::vector<int> sockets = LooseSockets(slimeId);
    const Price price = PriceOfRefining(slimeId);
    if (sockets.empty() || !price.Covered()) co_return false;
    const std::string& name = GetData<DataTower>().GetTowerData(slimeId)->NameId;
    const AppMetricaDataDto from{"starUpRefine", "slime_window", "starup_refine_slime", name, "material"};
    auto paid = co_await Wallet::Pay(EnumMaterial::ResonanceStone, price.stones, from);
    // Gold is checked again because the coroutine may have been suspended while paying, and the
    // gold may have been spent meanwhile.
    if (!paid || !Wallet::Covers(EnumMaterial::gold, price.gold)) co_return false;
    paid.Use([&] {
        if (price.gold > 0) MemberDataManager::SubtractMemberCoin(price.gold, from);
        for (const int socket : sockets) {
            const auto drawn = Draw(slimeId, socket);
            if (!drawn) continue;
            // Only the row and the value change; the lock stays open even for a legendary result,
            // unlike in ActiveEntry. HasUnLockEntryNeedTip reports such a core.
            ChangeCore(slimeId, socket, [&](Stored& core) {
                core.EntryId = drawn->EntryId;
                core.EntryValue = drawn->EntryValue;
            });
        }
        Tell(slimeId);
    });
    co_return true;
}

// Puts a given core into the sockets without a draw or a price, and stores the value as it comes.
// Sockets without a core are passed over.
void SlimeCores::RefineEntryTest(int slimeId, const std::vector<int>& socketIds, int entryId, double value) {
    if (!Tables().GetSettingSlimeStarUpEntryDtoById(entryId))
        return engine::Log::Warning("There is no core {}.", entryId);
    DBComponent::Transaction([&] {
        for (const int socket : socketIds) {
            ChangeCore(slimeId, socket, [&](Stored& core) {
                core.EntryId = entryId;
                core.EntryValue = value;
            });
        }
        Tell(slimeId);
    });
}

// Empties the sockets of all slimes at once and fires no events.
void SlimeCores::DeleteAll() {
    Cores::Replace({});
}

}  // namespace kelvrax
