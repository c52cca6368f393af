// Gives the bags of gift activities, whatever paid for them: with the record of it, and everybody hears of it.
#pragma once

#include "data/player/gifts/GiftBagDataManager.h"
#include "data/player/rewards/Grant.h"

namespace kelvrax {

struct PaidGoods;

class GiftGrants {
public:
    using Rewards = std::vector<RewardsDto>;

    static AppMetricaDataDto MetricaOf(const DRSettingGiftBag& bag, const char* action);
    static std::string CodeOf(const DRSettingGiftBag& bag, const std::string& orderId = "");  // a new one for each time

    static const RewardsDto* SelectSlime(const Rewards& rewards);  // null: there is none

    static std::string OrderOf(const DRSettingGiftBag& bag, const Rewards& chosen);  // what its order says
    // As it came with an order. What is paid has to come, also when nobody can read what was chosen.
    static Rewards ReadChosen(const std::string& text);
    // What was chosen comes on top of what everybody gets.
    static Rewards GoodsOf(const DRSettingGiftBag& bag, const Rewards& chosen, int count);
    struct From {
        std::string orderId, order;  // of real money, and what it says
        std::string advert;          // how it was earned: "watch_ad"
    };
    static Rewards Give(Grant grant, const DRSettingGiftBag& bag, const Rewards& goods, int count, From from);
    static Rewards Give(Grant grant, const DRSettingGiftBag& bag, const Rewards& goods, int count) {
        return Give(std::move(grant), bag, goods, count, {});
    }

    static void PopUpRewards(int activityId, const Rewards& given);

    // Of an order, within its transaction: a bag, or a whole activity.
    static void GrantReward4Buy(const PaidGoods& goods);
    static void TakeBack(const PaidGoods& goods);  // beside the goods: how often it was bought

    static bool GrantByEmail(const RewardsDto& reward);  // false: it stands for no gift

private:
    static void Report(const DRSettingGiftBag& bag, const Rewards& given, const std::string& advert);
};

}  // namespace kelvrax
