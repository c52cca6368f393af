/*
 * Moves what the device stored under retired material ids to the game server and then drops the
 * old records. The start steps run the three Sync tasks, which first read their flags and end if
 * nothing is left to do. What is left goes out in one request, and after the answer flags and
 * stored records change within one DBComponent::Together. Without an answer a task ends before it
 * writes anything, so the flag is still unset and the old record still there.
 */
#include "data/player/materials/MaterialMigrations.h"

#include "data/player/GameInfo.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialGrantApi.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "engine/app/Events.h"
#include "framework/StartStep.h"

namespace kelvrax::MaterialMigrations {
namespace {

using namespace EnumMaterial;
using engine::Task;
using Materials = Records<&MaterialDto::materialId>;

constexpr std::pair<int, int> NewAndOld[] = {{HeartofCrystal, HeartofCrystalOld},
                                             {WaterOfSacrifice, WaterOfSacrificeOld},
                                             {EmeraldWaterEssence, EmeraldWaterEssenceOld},
                                             {TearOfTheGoddess, TearOfTheGoddessOld},
                                             {LeaguePoint, LeaguePointOld}};

const Value<bool> HandedOver{"init.material."};  // by the new id
const Value<bool> MiningTransferred{"transfer.Mining.material"};
const Value<bool> CrystalsCompensated{"magic.crystal.removal.compensated"};

int StoredCount(int material) {
    return Materials::Find(std::to_string(material)).count;
}

// Flag and removal belong together: if the flag alone were stored, the old record would stay for
// good, as no later start gets past the flag.
void Finish(const Value<bool>& migration, int material) {
    DBComponent::Together([&] {
        migration.Set(true);
        Materials::Remove(std::to_string(material));
    });
}

// Pairs are found by the asset code of the new id, so the order of the answer doesn't matter and
// an unknown code changes nothing. With version -1 for LeaguePoint the new count and the flag are
// still set, so it isn't asked again, but the record of LeaguePointOld is kept.
void TakeAnswer(const AssetInfoDto& balance) {
    constexpr int refused = -1;  // the old balance stays
    for (const auto& [now, old] : NewAndOld) {
        if (MaterialDataManager::AssetCode(now) != balance.assetCode) continue;
        MaterialDataManager::SetMaterialCount(now, balance);
        HandedOver.Set(now, true);
        if (balance.version != refused) Materials::Remove(std::to_string(old));
    }
}

MiningRewardTransferReqDto MiningGoods() {
    const GameInfoDto& game = GameInfo::Get();
    MiningRewardTransferReqDto goods;
    // Either of the two goods is enough, and having both counts no more than one.
    goods.haveMining3xSpeed = game.HaveMining3xSpeedGoods || game.HaveSlimeTownMining3xSpeedGoods;
    goods.haveMining2xSpeed = game.HaveSlimeTownMining2xSpeedGoods;
    goods.miningPickaxe = StoredCount(MiningPickaxe);
    return goods;
}

const StartStep gone(StartTurn::Repairs, "materials that are no more", [] {
    for (const int material : {6050, 6051, 6052, 6053}) Materials::Remove(std::to_string(material));
});
const StartStep balances(StartTurn::Loads, "the balances under old ids", SyncMaterialLocalToRemote);
const StartStep mining(StartTurn::Loads, "what replaces the old mine", SyncCheckMiningRewardTransfer);
const StartStep crystals(StartTurn::Loads, "what replaces magic crystals", SyncMagicCrystalRemovalCompensation);

}  // namespace

Task<> SyncMaterialLocalToRemote() {
    std::vector<AssetInitReq> ask;
    // Old counts of 0 are sent as well, because the flag of a pair is set by an answer alone.
    for (const auto& [now, old] : NewAndOld)
        if (!HandedOver.Get(now)) ask.push_back({MaterialDataManager::AssetCode(now), StoredCount(old), {}});
    if (ask.empty()) co_return;
    const auto answer = co_await MaterialRemoteApi::MaterialLocalToRemote(ask);
    if (!answer) co_return;
    DBComponent::Together([&] {
        for (const AssetInfoDto& balance : *answer) TakeAnswer(balance);
    });
}

Task<> SyncCheckMiningRewardTransfer() {
    if (MiningTransferred.Get()) co_return;
    const MiningRewardTransferReqDto goods = MiningGoods();
    // With none of the three there is nothing to ask for, and the flag is set without the server.
    if (goods.haveMining3xSpeed != 0 || goods.haveMining2xSpeed != 0 || goods.miningPickaxe != 0) {
        const auto answer = co_await MaterialRemoteApi::MiningRewardTransfer(goods);
        if (!answer) co_return;
    }
    Finish(MiningTransferred, MiningPickaxe);
}

Task<> SyncMagicCrystalRemovalCompensation() {
    if (CrystalsCompensated.Get()) co_return;
    if (StoredCount(MagicCrystal) > 0) {
        const Nothing ask;
        const auto answer = co_await MaterialRemoteApi::MagicCrystalRemovalCompensation(ask);
        if (!answer) co_return;
    }
    Finish(CrystalsCompensated, MagicCrystal);
    // Fired after Finish, so whoever reads the materials on this event finds the crystals already
    // gone.
    engine::Fire(RefreshSlimeTownMaterialEventArgs{});
}

}  // namespace kelvrax::MaterialMigrations
