// Everything that is sold, by its id and in the lists that the shop's pages show; and the pool of the daily shop.
// Prices are in yuan everywhere. The area where a player signs in decides under which ids the platform's shop sells.
#pragma once

#include <optional>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/StoreRows.h"

namespace kelvrax {

// The goods that the code asks for by name.
NAMED_ENUM(EnumStore, RemoveAds = 24, X5Speed = 25, ResetTalents = 26, IceSlimeSpecialOffer = 27, NewbiePack = 28,
           SevendaySpecialEvent1 = 29, ElectricSlimeSpecialOffer = 40, MiningSlimeSpecialOffer = 43,
           LuminSlimeSpecialOffer = 44, VinomeraSlimeSpecialOffer = 46, NeprusSlimeSpecialOffer = 48,
           StandartMonthlyCard = 60, SuperMonthlyCard = 61, MiningX3Speed = 90, LifetimeSupplyCard = 98,
           HomelandRevivalPackage = 101, EvolutionAndBlessingPackage = 102, GloryStarterPack = 121,
           ExplorerVanguardPack = 122, Development_supportPack = 123, RareItemsPack = 124, PioneeringFuturePack = 125,
           DeluxePrivilegePack = 126, SevendaySpecialEvent2 = 129, PassUltimatePremium = 130,
           PassUltimateUltimate = 131, GolfPass1 = 500, GolfPass2 = 501, IslandPass1 = 502, IslandPass2 = 503,
           BingoPass1 = 504, BingoPass2 = 505, DragonPass1 = 506, DragonPass2 = 507, MiningMonthlyCard = 512,
           SlimeExpeditionMonthlyCard = 513, ThroneSummonPass = 540, PvpPassPremium = 541, PvpPassUltimate = 542,
           RelicSummonPass = 557, AdventurePrivilege_Nomal = 700, AdventurePrivilege_Medium = 701,
           AdventurePrivilege_Super = 702, TalentFundStage1 = 710, TalentFundStage2 = 711, TalentFundStage3 = 712,
           ChapterFundStage1 = 713, ChapterFundStage2 = 714, DragonLairFundStage1 = 715, DragonLairFundStage2 = 716,
           LordReturnLoginPack = 990005)

// A screen that shows goods with an amount of its own changes a copy.
struct StoreData : DRStore {
    explicit StoreData(const DRStore& row) : DRStore(row) {}
    double CurrentPrice() const { return CurrentPriceCNS; }
    int ItemId() const { return IsHourCoinFlag ? HourCoinItemId : DRStore::ItemId; }
    int Num() const { return IsHourCoinFlag ? HurCoin : DRStore::Num; }

    bool IsHourCoinFlag = false;  // gold for hours of income: this much of that material
    int HurCoin = 3000, HourCoinItemId = 1002;
    bool IsFirstRecharge = false;  // this purchase carried the bonus of the first one
    bool IsAni = true;             // the goods fly in when the form that shows them closes
};

class DataStore : public DataBase {
public:
    using List = std::vector<const StoreData*>;
    using Products = std::map<std::string, const StoreData*>;

    const StoreData* GetData(int storeId) const { return goods_.Find(storeId); }
    const StoreData* GetData(EnumStore storeId) const { return GetData(static_cast<int>(storeId)); }
    const std::vector<StoreData>& GetAllData() const { return goods_.All(); }

    // 1, and 2 for areas that opened later; from sign-in on.
    void InitPriceSystem(int priceSystem);
    int GetPriceSystem() const { return priceSystem_; }
    const StoreData* GetDataByProductId(
        const std::string& productId) const;  // of price system 1, whichever is in force
    const Products& GetProductDic() const;    // of the one in force
    std::vector<std::string> GetProductIdList()
        const;  // with those that only the server knows; throws without a price system

    const List& getGemData() const { return gems_; }
    const List& getGoldData() const { return OfType("HourCoin"); }
    const List& getDailyPackData() const { return OfType("DailyPack"); }
    const List& getChestData() const { return OfType("Chest"); }
    const List& getArtifactChestData() const { return OfType("ArtifactChest"); }
    const List& getRelicChestData() const { return OfType("RelicChest"); }
    const List& FindAllSlimeTownPopStore() const { return OfType("CrystalStorePop"); }
    const List& FindAllChampionPopStore() const { return OfType("ExpressTicket"); }
    const List& FindAllTravelPackageDatas() const { return OfType("TravelPackage"); }
    const List& GetSlimeCelebrationPackData() const { return OfType("SlimeCelebrationPack"); }
    List getAdAndSpeedData(
        bool hasAdAndX5) const;  // cards and boosters; false hides those that the player has for good

    const DRSettingSlimeCelebrathonPack* GetDRSettingSlimeCelebrathonPackByStoreId(int storeId) const {
        return celebrations_.Find(storeId);
    }
    const std::vector<DRDailyShop>& GetDailyShopData() const { return dailyShop_.GetAllDataRows(); }
    const DRDailyShop* GetOneDailyShopData(int id) const { return dailyShop_.GetDataRow(id); }

private:
    void OnLoad() override;
    const List& OfType(const std::string& type) const;

    Table<DRStore> rows_{*this};
    Table<DRSettingSlimeCelebrathonPack> celebrationRows_{*this};
    Table<DRDailyShop> dailyShop_{*this};
    Views<DRStore, StoreData> goods_{rows_};
    Index<&DRSettingSlimeCelebrathonPack::StoreId> celebrations_{celebrationRows_};
    std::map<std::string, List> byType_;
    List gems_, boosters_;
    Products products_[2];  // of price systems 1 and 2
    int priceSystem_ = 1;
};
REGISTER_DATA(DataStore);

}  // namespace kelvrax
