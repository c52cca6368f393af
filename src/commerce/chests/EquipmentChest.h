// A chest of the shop that holds equipment. Keys, gems or an advert open it: payment, draw, counters and pieces are one
// transaction, and then everybody sees it open. Each chest only says what sets it apart: PremiumChests.cpp.
#pragma once

#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardProbability.h"
#include "data/player/store/FreeClaim.h"
#include "data/player/store/Goods.h"
#include "data/player/tasks/Deeds.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "data/tables/store/DataChest.h"
#include "data/tables/store/DataStore.h"
#include "framework/AppMetricaUtility.h"
#include "store/AppLovinUtility.h"
#include "ui/ItemView.h"
#include "ui/PriceButton.h"

namespace kelvrax {

class FixedRandom;

class EquipmentChest : public ItemView<const StoreData*> {
public:
    using Piece = DRSettingEquipmentQuality;

    struct Kind {
        int chest = 0;       // its row in the table: prices and chances
        int key = 0;         // the material that opens it
        std::string name;    // "premium_chest", for the statistics
        std::string draws;   // the player's fixed row of draws
        std::string advert;  // where the free one is offered
        Deed deed{};         // that each one opened is
    };
    // Pieces of one quality and grade, with the chance of all of them in percent.
    struct Group : ProbData {
        std::vector<const Piece*> pieces;
        std::vector<float> weights;  // of each piece, together 1; none: all are alike
        std::string draws;           // with weights: they have a fixed row of their own
    };
    using Chances = std::vector<Group>;  // in the table's order, the chest's best last

    Chances GetChances() const;                                           // as they are now
    RewardProbabilityPageVo GetRewardProbabilities() const;               // the same, to be read
    std::vector<const Piece*> Draw(int count, GoodsDto& counters) const;  // what so many hold; gives nothing

protected:
    explicit EquipmentChest(Kind kind) : kind_(std::move(kind)) {}

    struct Price {
        int count = 1;  // chests
        int material = 0, amount = 0;
        MaxAdRewardSuccessType advert = MaxAdRewardSuccessType::None;
    };
    const ChestData& Row() const { return *GetData<DataChest>().GetData(kind_.chest); }
    GoodsDto Counters() const { return MemberDataManager::GetGoodsDto(*Data()); }
    Price KeysFor(int most = 10) const;              // as many chests as the player has keys for, at least one
    std::string KeysText(const Price& price) const;  // "25/10": there are 25, and it takes 10
    static void ShowNeed(PriceButton& button, const Price& price) {
        button.Need(price.material, price.amount);
        button.GetNode().Get<Button>()->SetCosts(price.material == EnumMaterial::gem);
    }
    Task<> Open(Price price);
    void OnInit() override;
    void OnShow() override;

    virtual float LuckOf(const ProbData& group) const;  // what the player's luck adds to its chance
    virtual void Weigh(Group&) const {}
    // After a roll: certain prizes, and counting towards them.
    virtual const Group& Decide(const Chances&, const Group& rolled, GoodsDto&) const { return rolled; }
    virtual bool IsGuideOpen() const { return false; }
    virtual void Take(std::vector<const Piece*>&) const {}  // part of the opening's transaction
    virtual Parameters Wishes() const { return {}; }        // told with each opening
    virtual void ShowPrices() = 0;                          // the free button shows already whether it is due
    virtual void ShowCounters(const GoodsDto&) {}

    UI_NODE(Button, btnFree);

private:
    UI_NODE(Button, tipRed);
    UI_NODE(Button, detailNodeBtn);
    UI_NODE(Node, objGray);
    UI_NODE(Node, adTicket);
    UI_NODE(Node, adToken);
    UI_NODE(Node, homeIconTips);

    Task<> OnClickFree();
    void OnClock();
    void Refresh();
    void ShowFree();
    std::vector<const Piece*> Give(const Price& price) const;
    const Piece& Pick(const Group& group, FixedRandom& random) const;
    static std::string MeansOf(const Price& price);  // "hard", "gold_key", "free"
    AppMetricaDataDto MetricaOf(const Price& price) const;
    void Report(const Price& price, const std::vector<RewardsDto>& pieces) const;

    const Kind kind_;
    bool wasFree_ = false;
};

}  // namespace kelvrax
