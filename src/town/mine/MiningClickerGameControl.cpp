/*
 * Plays the mine on a field in memory that mirrors the stored records. A dig changes a copy of
 * that field, puts the cost, the finds, the cells and the depth into one transaction, and then
 * calls Load to read the result back, so field_ doesn't run ahead of what was stored. Load also
 * repairs and lengthens the mine. The guide is the exception: its digs change field_ directly and
 * its cells aren't stored, until DoGuideOver brings back the real mine.
 */
#include "town/mine/MiningClickerGameControl.h"

#include "data/player/FixedRandom.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/mine/MiningClickerControl.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/tasks/Deeds.h"
#include "data/tables/town/DataMineral.h"
#include "engine/base/Log.h"
#include "framework/AppMetricaUtility.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "net/MiningApi.h"
#include "town/mine/MiningDeepController.h"
#include "town/mine/MiningReports.h"
#include "town/mine/OreMaker.h"

namespace kelvrax {
namespace {

using Places = MineField::Places;
using Place = MineField::Place;
using Ores = Collection<OreDto>;
using Depth = Single<OreDeepDto>;

constexpr int Behind = 14;  // rows above the line that are kept
constexpr int Ahead = 15, Batch = 9;
constexpr int ForgetDays = 30;  // long before that a row has gone

std::int64_t Now() {
    return static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
}

AppMetricaDataDto From(std::string item, const char* source = "slime_miningClicker_ore") {
    return {"get", "slime_miningClicker_window", source, std::move(item), "material"};
}

// The draw is by weight. With weights 70 and 30, a drawn 80 goes to 10 and then to -20, which
// picks the second find. If the finds weigh less together than the kind, the remainder gives
// nothing. An ore without weights takes no number from the random sequence.
std::vector<RewardsDto> FindIn(const OreDto& ore, FixedRandom& random) {
    const MineralKind* kind = GetData<DataMineral>().GetDRMineral(static_cast<int>(ore.OreEnum));
    if (!kind || kind->weights == 0) return {};
    int drawn = random.Next(kind->weights);
    for (const MineralKind::Find& find : kind->finds)
        if ((drawn -= find.weight) < 0) return {RewardUtil::GetMaterialReward(find.material, find.count)};
    return {};
}

// All that breaks is emptied and its finds are drawn.
std::vector<RewardsDto> Break(MineField& field, Places& places, const std::string& purpose, int validDays = -1) {
    // This shortens the caller's list too, so afterwards it names only the cells that really
    // broke, still in the tool's order.
    std::erase_if(places, [&](Place place) { return !field.IsSolid(place); });
    std::vector<RewardsDto> finds;
    if (places.empty()) return finds;
    // One number is set aside for each cell that breaks. With nothing to break, the return above
    // leaves the sequence untouched.
    FixedRandom random = FixedRandom::Take(purpose, static_cast<int>(places.size()), validDays);
    // Has to come before Empty, which wipes the kind of ore that the finds depend on.
    for (const Place place : places) std::ranges::move(FindIn(*field.Find(place), random), std::back_inserter(finds));
    field.Empty(places);
    return finds;
}
constexpr const char* Finds = "MiningClickerGame.GetOreReward";

void Grow(MineField& field) {
    while (field.End() - 1 - field.Line() < Ahead) field.Append(OreMaker::Rows(field.End(), field.End() + Batch));
    field.DropAbove(field.Line() - Behind);
}

// Only the differences are written: rows that left the field are removed, unknown cells added, and
// known ones changed if their kind or Hp is another. The depth goes along, since Stored picks its
// rows by it.
void Store(const MineField& field) {
    Ores::RemoveIf([&](const OreDto& ore) { return ore.Row < field.Top(); });
    for (std::int64_t row = field.Top(); row < field.End(); ++row)
        for (int column = 0; column < MineField::Columns; ++column) {
            const OreDto& ore = *field.Find({row, column});
            const auto stored = Ores::All().find(ore._id);
            if (stored == Ores::All().end())
                Ores::Add(ore);
            else if (stored->second.OreEnum != ore.OreEnum || stored->second.Hp != ore.Hp)
                Ores::Change(ore._id, [&](OreDto& kept) { kept = ore; });
        }
    Depth::Change([&](OreDeepDto& depth) { depth.CurrentLineDeep = field.Line(); });
}

// The next pickaxe is begun when the first one is missing.
void RestartPickaxes(int before) {
    constexpr int most = MiningClickerControl::AutoAddIronPickaxeMaxUp;
    // The time is set only when the count falls from full to below full. With fewer pickaxes
    // before, it is left alone, or each dig would push the next pickaxe further away.
    if (before >= most && MaterialDataManager::GetMaterialCount(EnumMaterial::OreIronPickaxe) < most)
        OreInfo.Change([](OreInfoDto& info) { info.LastTimeRefreshTiegaoDate = Now(); });
}

// A dig that didn't move the line leaves no record.
void TellDepth(int material, const std::string& spent, std::int64_t before, std::int64_t now) {
    if (now > before)
        MiningDeepController::InsertDeepRecord(MaterialDataManager::AssetCode(material), spent, before, now);
}

// Whoever has never been here finds one open cell in the first line.
void Open() {
    DBComponent::Transaction([] {
        Depth::Change([](OreDeepDto& depth) { depth.CurrentLineDeep = MineField::Air; });
        OreInfo.Change([](OreInfoDto& info) {
            // The record starts afresh except for the claimed unlock rewards, which are carried
            // over so that they aren't given twice.
            info = {.LastTimeRefreshTiegaoDate = Now(), .HasClaimUnlockRewards = info.HasClaimUnlockRewards};
        });
        Ores::RemoveIf([](const OreDto&) { return true; });
        for (OreDto& ore : OreMaker::Rows(0, 2 * Batch)) Ores::Add(std::move(ore));
    });
}

// The constructor takes only whole rows in order, hence the sorting. A gap or a doubled cell makes
// it throw invalid_argument, which sends Load to Remade.
MineField Stored() {
    const std::int64_t line = Depth::Get().CurrentLineDeep;
    std::vector<OreDto> ores;
    for (const auto& [id, ore] : Ores::All())
        if (ore.Row >= line - Behind) ores.push_back(ore);
    std::ranges::sort(ores, {}, [](const OreDto& ore) { return Place{ore.Row, ore.Column}; });
    // The constructor would accept an empty list, so this case has to be reported here.
    if (ores.empty()) throw std::invalid_argument("The mine has no rows.");
    return MineField(line, ores);
}

// Of a damaged file the depth counts. What was above it is open.
MineField Remade() {
    const std::int64_t line = Depth::Get().CurrentLineDeep;
    // For a line of 30 these are rows 16 to 38. That is 8 rows below the line, fewer than Ahead,
    // so Load is sure to grow and store the new mine.
    std::vector<OreDto> ores = OreMaker::Rows(std::max<std::int64_t>(line - Behind, 0), line + Batch);
    for (OreDto& ore : ores)
        if (ore.Row <= line) ore = OreMaker::Make(ore.Row, ore.Column);
    // The old records must go, or they would lie beside the new cells at the same places.
    Ores::RemoveIf([](const OreDto&) { return true; });
    return MineField(line, ores);
}

}  // namespace

// Ties each tool to its material, its counter of adverts, the number an advert brings and its name
// in reports. A tool that isn't in the table makes at() throw.
const MiningTool& MiningTool::Of(MiningToolEnum tool) {
    static const std::map<MiningToolEnum, MiningTool> tools{
        {MiningToolEnum::IronPickaxe,
         {EnumMaterial::OreIronPickaxe, &OreInfoDto::FreeRefreshTiegaoUsedCount, 10, "pickaxe_mine"}},
        {MiningToolEnum::SuperDrill,
         {EnumMaterial::OreSuperDrill, &OreInfoDto::FreeRefreshTuitujiUsedCount, 2, "drill_mine"}},
        {MiningToolEnum::SuperBomb,
         {EnumMaterial::OreSuperBomb, &OreInfoDto::FreeRefreshZhayaoUsedCount, 2, "bomb_mine"}}};
    return tools.at(tool);
}
int MiningTool::Count() const {
    return MaterialDataManager::GetMaterialCount(material);
}

// The order counts: Open gives a new player the depth and the rows that Load needs. While the
// guide is still to come, the reset is left to DoGuideOver.
MiningClickerGameControl::MiningClickerGameControl() {
    if (!MineDepth()) StoreToShow(Open);
    if (!GetNeedGuide()) MiningClickerControl::CheckAndResetOreInfoDto(false);
    StoreNowOrLater([] { MiningClickerControl::GrantElapsedIronPickaxeRecovery(); });
    Load();
}

void MiningClickerGameControl::Load() {
    StoreToShow([this] {
        try {
            // Only invalid_argument means a damaged mine. Other errors pass through and nothing is
            // remade.
            field_ = Stored();
        } catch (const std::invalid_argument& error) {
            engine::Log::Exception("The mine is made anew", error);
            field_ = Remade();
        }
        // With enough rows below the line and a top cell that has an id, there is nothing to
        // write.
        if (field_.End() - 1 - field_.Line() >= Ahead && field_.Find({field_.Top(), 0})->_id != 0) return;
        Grow(field_);
        Store(field_);
        // Store looks for a cell by its _id, so after cells were added the field is read back from
        // the records.
        field_ = Stored();
    });
}

// Gives nothing when the tool has run out or the pickaxe can't reach the cell. A dig that only
// weakens the ore does give a result, with no places and no finds. Drills and bombs don't need a
// reachable cell.
std::optional<MiningClickerGameControl::Dug> MiningClickerGameControl::Dig(MiningToolEnum kind, Place place) {
    const MiningTool& tool = MiningTool::Of(kind);
    const bool byHand = kind == MiningToolEnum::IronPickaxe;
    if (tool.Count() < 1 || (byHand && !field_.CanBeDug(place))) return std::nullopt;
    const std::string cell = fmt::format("{}_{}", place.row, place.column);
    const int before = tool.Count();
    // If the transaction throws, field_ is still the mine as it was. TellDepth also needs the old
    // line from it.
    MineField after = field_;
    Dug dug;
    DBComponent::Transaction([&] {
        // Drills and bombs can be used more than once at the same place.
        const std::string spent =
            byHand ? fmt::format("DoMining.{}_{}", cell, field_.Find(place)->Hp) : RewardUtil::GetUniqCode("DoMining");
        // The code of a pickaxe blow holds the Hp before it: a cell 21_3 with Hp 2 is paid for as
        // DoMining.21_3_2 and then as DoMining.21_3_1, so the two blows stay apart.
        Grant grant(From(cell), byHand ? "slimeMiningClicker." + cell : "slimeMiningClicker." + spent);
        if (byHand && after.Find(place)->Hp > 1) {
            after.Hit(place);
        } else {
            dug.places = byHand                               ? Places{place}
                         : kind == MiningToolEnum::SuperDrill ? after.Column(place.column)
                                                              : after.Around(place);
            // The pickaxe draws from a sequence for its row, while drills and bombs share one and
            // have their finds merged.
            grant.Add(byHand ? Break(after, dug.places, fmt::format("{}.{}", Finds, place.row), ForgetDays)
                             : RewardUtil::MergeRewards(Break(after, dug.places, Finds)));
        }
        // Sinks before growing, so that the new rows are counted from the new line.
        dug.rows = after.Sink();
        Grow(after);
        // Paying, storing and the record of the depth belong to the same grant as the finds.
        grant.With([&] {
            MaterialDataManager::SubtractMaterialCount(tool.material, 1, From(cell), spent);
            if (byHand) RestartPickaxes(before);
            Store(after);
            TellDepth(tool.material, spent, field_.Line(), after.Line());
        });
        dug.rewards = grant.Commit();
    });
    Load();
    if (dug.rows > 0) Did(Deed::MiningDepth, dug.rows);
    mine_treasure(tool.report);
    return dug;
}

engine::Task<std::optional<MiningClickerGameControl::Dug>> MiningClickerGameControl::DoQuickMining(int rows) {
    // The control can be gone by the time the payment answers, so it is held by a reference that
    // can be tested.
    const engine::Ref<MiningClickerGameControl> self = this;
    const std::int64_t begin = field_.Line();
    // Counted before the payment, because that is what takes the pickaxes below the full number.
    const int before = MiningTool::Of(MiningToolEnum::IronPickaxe).Count();
    std::string spent = fmt::format("QuickMining.{}", begin);
    const AppMetricaDataDto from = From(std::to_string(begin + 1));
    auto paid = co_await Wallet::Pay(EnumMaterial::OreIronPickaxe, rows * QuickMiningIronPickaxeReduceCount, from);
    // Another dig may have moved the line during the wait. The rows chosen at the start would then
    // be the wrong ones, so nothing is dug.
    if (!paid || !self || field_.Line() != begin) co_return std::nullopt;

    MineField after = field_;
    Dug dug;
    DBComponent::Transaction([&] {
        if (after.End() <= begin + rows) after.Append(OreMaker::Rows(after.End(), begin + rows + 1));
        // The full width is listed, 60 cells for ten rows. Break strikes out those that were
        // already dug.
        for (std::int64_t row = begin + 1; row <= begin + rows; ++row)
            for (int column = 0; column < MineField::Columns; ++column) dug.places.push_back({row, column});
        Grant grant(std::move(paid), fmt::format("slimeMiningClickerQuick.{}_{}", begin + 1, begin + rows));
        grant.Add(RewardUtil::MergeRewards(Break(after, dug.places, Finds)));
        // No flood is needed to get this far, since the rows are now empty from side to side. The
        // mine then grows before Sink, which can't go past the last row, and once more after it.
        after.SinkTo(begin + rows);
        Grow(after);  // it may fall on from there
        after.Sink();
        dug.rows = static_cast<int>(after.Line() - begin);
        Grow(after);
        grant.With([&] {
            RestartPickaxes(before);
            Store(after);
            TellDepth(EnumMaterial::OreIronPickaxe, spent, begin, after.Line());
        });
        dug.rewards = grant.Commit();
    });
    Load();
    Did(Deed::MiningDepth, rows);
    mine_treasure("quick_mine");
    co_return dug;
}

// ---- chests and adverts

// The server may have opened a chest and its answer never came: what was asked for and not yet given is still owed.
engine::Task<MiningClickerGameControl::Claim> MiningClickerGameControl::DoClaimDeepBox() {
    static const Value<std::int64_t> asked{"mine.chest.asked"};
    const std::int64_t deep = Depth::Get().CurrentBoxDeep + MiningClickerControl::DeepBoxAddLayer;
    // Must be read before the next line overwrites it, for afterwards the two would be equal each
    // time.
    const bool isOwed = asked.Get() == deep;
    asked.Set(deep);
    const DeepReqDto ask{.deep = deep};
    auto answer = co_await ReceiveDeepReward(ask);
    // A refusal means that nothing is owed, so the mark is taken back. If the server only knows a
    // lesser depth, it is told the right one and asked a second time. Other refusals end here.
    if (answer && answer->result == DeepRespDto::Refused) {
        asked.Remove();
        if (answer->errCode != DeepRespDto::Behind) {
            engine::Log::Warning("ReceiveErrorRankError 领取的奖励报错 ==>result :{}  errCode {}", answer->result,
                                 answer->errCode);
            co_return Claim{Claim::Refused};
        }
        const bool told = co_await MiningDeepController::Instance().ReceiveErrorRankError(deep);
        if (!told) co_return Claim{Claim::NotTold};
        asked.Set(deep);
        answer = co_await ReceiveDeepReward(ask);
    }
    // The mark stays when no answer comes, so the next attempt at this chest counts as owed.
    if (!answer) co_return Claim{answer.Code()};
    if (answer->result == DeepRespDto::Refused) {
        asked.Remove();
        engine::Log::Warning("The server refuses the mine's chest at {} for good: {}", deep, answer->errCode);
        co_return Claim{Claim::RefusedAgain};
    }
    const auto mark = [deep] {
        Depth::Change([deep](OreDeepDto& depth) { depth.CurrentBoxDeep = deep; });
        asked.Remove();
    };
    // Claimed without being owed means that this player's records didn't ask for it before. The
    // depth moves on to the next chest, but nothing is drawn. If it is owed, the same answer leads
    // on to the draw.
    if (answer->result == DeepRespDto::Claimed && !isOwed) {
        DBComponent::Transaction(mark);
        engine::Log::Warning("The mine's chest at {} was claimed elsewhere", deep);
        co_return Claim{Claim::Claimed};
    }
    Claim claim;
    // The mark is handed to the draw instead of being set here. Until it has run, the chest stays
    // owed and can be asked for again.
    claim.chest = co_await StarChest::Draw(1, std::to_string(deep), mark);
    if (!claim.chest) claim.code = Reply<Nothing>::NoAnswer;
    co_return claim;
}

int MiningClickerGameControl::GetAdRemainingTimes(MiningToolEnum tool) {
    return AdvertsADay - OreInfo.Get().*MiningTool::Of(tool).adverts;
}

std::vector<RewardsDto> MiningClickerGameControl::DoAdSuccessAddMaterial(MiningToolEnum kind) {
    // Checked here as well, so an advert beyond the day's number gives nothing.
    if (GetAdRemainingTimes(kind) <= 0) return {};
    const MiningTool& tool = MiningTool::Of(kind);
    Grant grant(From(fmt::format("Ad_{}", tool.material), "slime_miningClicker_ad"),
                RewardUtil::GetUniqCode(fmt::format("MiningClickerAdSuccess.{}", tool.material)));
    grant.Add(tool.material, tool.perAdvert);
    // The counter rises within the grant, so the tools and the used advert are stored together.
    grant.With([&] { OreInfo.Change([&](OreInfoDto& now) { ++(now.*tool.adverts); }); });
    return grant.Commit();
}

// ---- the first visit

void MiningClickerGameControl::BeginGuide() {
    isGuiding_ = true;
    // Replaces the field in memory only. The stored mine isn't touched, and just the guide's state
    // is written.
    field_ = MineField(MineField::Air, OreMaker::GuideRows());
    Grow(field_);  // a high window shows more than the guide needs
    StoreToShow([] { OreInfo.Change([](OreInfoDto& info) { info.GuideState = 1; }); });
}

MiningClickerGameControl::Dug MiningClickerGameControl::DoPickaxeMiningGuide(Place place) {
    struct Promise {
        std::int64_t row;
        const char* rewards;
        std::int32_t OreInfoDto::*claimed;
    };
    // Rows 8 and 11 each give a fixed reward once, and the flag in the player's record remembers
    // it.
    static constexpr Promise promises[] = {{8, MiningClickerControl::GuideRewardGold, &OreInfoDto::HasClaimGuide8},
                                           {11, MiningClickerControl::GuideRewardGem, &OreInfoDto::HasClaimGuide11}};
    Dug dug{.places = {place}};
    for (const Promise& promise : promises) {
        if (place.row != promise.row || OreInfo.Get().*promise.claimed != 0) continue;
        const std::string cell = fmt::format("{}_{}", place.row, place.column);
        Grant grant(From("Guide" + cell), "slimeMiningClickerOreGuide." + cell);
        grant.Add(RewardUtil::Read(promise.rewards));
        grant.With([&] { OreInfo.Change([&](OreInfoDto& info) { info.*promise.claimed = 1; }); });
        // Nobody gets out of the guide before its end, which gives what can't be stored now.
        if (!DBComponent::DoSaveInTrans([&] { dug.rewards = grant.Commit(); })) dug.rewards.clear();
    }
    // The cell breaks at one blow whatever its Hp, and no pickaxe is taken.
    field_.Empty(dug.places);
    // The line sinks by one row at most for each dig, even if the way is open further down.
    dug.rows = std::min(field_.Depth(), 1);
    field_.SinkTo(field_.Line() + dug.rows);
    return dug;
}

void MiningClickerGameControl::DoGuideOver() {
    isGuiding_ = false;
    // Makes up for the reset that the constructor left out while the guide was needed. Load then
    // puts the stored mine in place of the guide's rows.
    MiningClickerControl::CheckAndResetOreInfoDto(false);
    Load();
}

}  // namespace kelvrax
