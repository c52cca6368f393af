/*
 * Draws the offers of the daily shop, stores them and tracks what was bought. The first request on
 * a new server date goes through ResetDailyShopItemList, which draws rows for each currency, sorts
 * them and turns them into offers; later requests get the stored list. A new day is recognised
 * only by comparing the stored date with the server's, so IsBought and HasFreeGems check it too
 * and are right even before the day's draw.
 */
#include "data/player/store/StoreService.h"

#include "data/EnumMaterial.h"
#include "data/player/FixedRandom.h"
#include "data/player/Value.h"
#include "data/player/Worlds.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingEquip.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "data/tables/store/DataStore.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

using Rows = std::vector<const DRDailyShop*>;

// Shards of any slime. Each rarity is offered once a day at most.
const Value<std::vector<int>> ShardsOfToday{"home.mystery.daily.random.slime.fragment.ids"};

bool IsRandomShard(int item) {
    return item >= 22022 && item <= 22025;
}

bool IsOffered(const DRDailyShop& row) {
    const auto reached = [](const std::string& wave) {
        return WorldWaveUtil::IsAfterWorldWave(wave) != WorldWaveUtil::NotYet;
    };
    // Empty text sets no limit on its side. With both waves given, the row is offered from the
    // first until the second is reached.
    return (row.UnlockWorldWave.empty() || reached(row.UnlockWorldWave)) &&
           (row.DisabledWorldWave.empty() || !reached(row.DisabledWorldWave));
}

void Draw(std::string_view currency, int count, Rows& drawn) {
    // Also holds shards from earlier draws of the day, so a refresh doesn't offer them again.
    std::vector<int> shards = ShardsOfToday.Get();
    // One number serves the whole call, and each pick takes its remainder by the rows left: 10
    // picks index 2 of 4 rows, then index 1 of the remaining 3.
    const int random = FixedRandom::Take("d-shop.sel").Next(1'000'000);
    Rows rows;
    for (const DRDailyShop& row : GetData<DataStore>().GetDailyShopData())
        if (row.CurrencyType == currency && std::ranges::find(shards, row.ItemId) == shards.end() && IsOffered(row))
            rows.push_back(&row);
    // Too few matching rows simply give fewer offers.
    for (; count > 0 && !rows.empty(); --count) {
        const auto chosen = rows.begin() + random % std::ssize(rows);
        // Copies the pointer first, because erasing makes the iterator invalid. Erasing keeps a
        // row from being drawn twice.
        const DRDailyShop* row = drawn.emplace_back(*chosen);
        rows.erase(chosen);
        if (!IsRandomShard(row->ItemId)) continue;
        shards.push_back(row->ItemId);
        // Stored at once, so that the draw for the other currency leaves this shard out.
        ShardsOfToday.Set(shards);
        // One draw yields at most one of these shards, so the others leave the pool as well.
        std::erase_if(rows, [](const DRDailyShop* other) { return IsRandomShard(other->ItemId); });
    }
}

// Boxes of random things are opened beforehand: the player sees what is bought.
void ShowPiece(DailyShopItemDto& offer, int box) {
    const DRSettingEquipmentQuality& piece = RewardUtil::FindRandomEquipByMaterialId(box);
    offer.PropCategory = "Equip";
    offer.PropCode = std::to_string(piece.Id);
    // Replaces the row's Num, as exactly one piece has been drawn.
    offer.Num = 1;
    offer.Resources = piece.EquipmentPackageAsset;
    offer.ItemName = GetData<DataSettingEquip>().FindEquipById(piece.EquipmentId)->EquipName;
}
void ShowMaterial(DailyShopItemDto& offer, const std::string& code) {
    // Set before the lookup: an unknown material keeps its code and only lacks picture, name and
    // sequence number.
    offer.PropCode = code;
    const MaterialsData* material = GetData<DataMaterials>().GetMaterial(std::atoi(code.c_str()));
    if (!material) return;
    offer.Resources = material->TaskItemAssesId;
    offer.SequenceNumber = material->SequenceNumber;
    offer.ItemName = material->Name;
}

DailyShopItemDto ToDailyShopItemDto(const DRDailyShop* row) {
    constexpr int RandomSetEpic = 6014, RandomSpecialEpic = 6017, RandomSpecialCommon = 6018;
    DailyShopItemDto offer;
    offer.Num = row->Num;
    offer.StoreId = row->Id;
    offer.CurrencyType = row->CurrencyType;
    offer.CurrentPrice = row->CurrentPrice;
    switch (row->ItemId) {
        // The random choice is made once and the row's Num stays, so a row with 5 offers five of
        // the same material. The same goes for stones.
        case EnumMaterial::RandomMaterial:
            ShowMaterial(offer, RewardUtil::FindOneRandMaterialPropCode());
            break;
        case EnumMaterial::RandomStone:
            ShowMaterial(offer, RewardUtil::RandomStone(1, "DShop").at(0).PropCode);
            break;
        case RandomSetEpic:
            // This box is opened with the id of RandomSpecialEpic, not with its own.
            ShowPiece(offer, RandomSpecialEpic);
            break;
        case 6002:
        case 6003:
        case 6004:
        case RandomSpecialEpic:
        case RandomSpecialCommon:
            ShowPiece(offer, row->ItemId);
            break;
        default:
            ShowMaterial(offer, std::to_string(row->ItemId));
    }
    return offer;
}

}  // namespace

const StoreService::Offers& StoreService::GetDailyShopRewardsDtoData() {
    const std::string today = ServerTimeComponent::GetServerDateStr();
    if (DailyShop::Get().ResetDailyShopDate == today) return DailyShop::Get().DailyShopItemDtoList;
    StoreToShow([&] {
        // Must come before the draw, which reads the list. Only a new day clears it; a refresh
        // within the day goes straight to ResetDailyShopItemList and keeps it.
        ShardsOfToday.Remove();
        ResetDailyShopItemList(today, 0, true);
    });
    return DailyShop::Get().DailyShopItemDtoList;
}

const StoreService::Offers& StoreService::ResetDailyShopItemList(const std::string& date, int refreshCount,
                                                                 bool resetFreeGem) {
    // Draw stores shards on the way, and they belong with the offers, so all of it is written
    // together.
    DBComponent::Together([&] {
        Rows rows;
        Draw("GOLD", 3, rows);
        Draw("ZS", 6, rows);
        // Stable, so rows with the same Sort stay in the order of drawing, gold before gems.
        std::ranges::stable_sort(rows, {}, &DRDailyShop::Sort);
        Offers offers;
        // Boxes are opened here and the result is stored, so the player sees the same contents
        // until the next draw.
        std::ranges::transform(rows, std::back_inserter(offers), ToDailyShopItemDto);
        DailyShop::Change([&](DailyShopDto& shop) {
            shop.ResetDailyShopDate = date;
            shop.RefreshDailyShopDateTimes = refreshCount;
            shop.DailyShopItemDtoList = std::move(offers);
            // Without resetFreeGem the flag stays as it was, so a refresh doesn't bring back gems
            // already taken.
            if (resetFreeGem) shop.CanGetCurrentDayFreeGem = true;
        });
    });
    return DailyShop::Get().DailyShopItemDtoList;
}

bool StoreService::IsBought(int storeId) {
    const DailyShopDto& shop = DailyShop::Get();
    const bool isOfToday = shop.ResetDailyShopDate == ServerTimeComponent::GetServerDateStr();
    // Yesterday's list may still be stored with its marks, hence the check of the date.
    return isOfToday && std::ranges::any_of(shop.DailyShopItemDtoList, [storeId](const DailyShopItemDto& offer) {
               return offer.StoreId == storeId && offer.HasGet == 1;
           });
}

void StoreService::SetDailyShopCliamRecord(int storeId) {
    DailyShop::Change([storeId](DailyShopDto& shop) {
        for (DailyShopItemDto& offer : shop.DailyShopItemDtoList)
            if (offer.StoreId == storeId) offer.HasGet = 1;
    });
}

RewardsDto StoreService::ToReward(const DailyShopItemDto& offer) {
    RewardsDto reward;
    reward.PropCode = offer.PropCode;
    reward.SetCount(offer.Num);
    reward.Resources = offer.Resources;
    reward.PropCategory = offer.PropCategory;
    reward.SequenceNumber = offer.SequenceNumber;
    reward.ExtraReward = offer.ExtraReward;
    return reward;
}

bool StoreService::HasFreeGems() {
    const DailyShopDto& shop = DailyShop::Get();
    // An old date means that the day's draw is still to come, and that draw will set the flag.
    return shop.CanGetCurrentDayFreeGem || shop.ResetDailyShopDate != ServerTimeComponent::GetServerDateStr();
}

}  // namespace kelvrax
