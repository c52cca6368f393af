/*
 * Changes coins and diamonds and tells the rest of the game about it. Each coin change here ends
 * in ChangeCoins, which updates the balance inside Together and leaves the events for after the
 * commit. AddMemberCoin also moves quests forward, while GiveBackCoin leaves them alone. Diamonds
 * are counted by MaterialDataManager; CountDiamonds only adds up and reports a change and doesn't
 * touch their number.
 */
#include "data/player/MemberCoins.h"

#include "data/TaskEnums.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/app/Events.h"
#include "framework/events/CountEvents.h"
#include "framework/events/HeroEvents.h"
#include "framework/events/LoginEvents.h"
#include "framework/events/TaskRenewEventArgs.h"

namespace kelvrax::MemberDataManager {
namespace {

void ChangeCoins(std::int64_t change, const AppMetricaDataDto& metrica) {
    DBComponent::Together([&] {
        MemberInfo::Change([&](MemberInfoDto& member) {
            // The maximum with 0 keeps the subtraction itself from overflowing when the balance is
            // negative. With 10 coins below INT64_MAX, a change of 11 ends at INT64_MAX; a
            // negative change never takes this way.
            const bool isMore = change > INT64_MAX - std::max<std::int64_t>(member.CoinsRes, 0);  // than can be counted
            member.CoinsRes = isMore ? INT64_MAX : member.CoinsRes + change;
            // Counts spending only: a change of -30 adds 30, a change of 30 adds 0.
            member.GoldConsumeRes += std::max<std::int64_t>(-change, 0);
        });
        const std::int64_t total = GetMemberCoin();
        // Takes the total as it is after this very change, while the event below asks for the
        // balance when it is fired.
        DBComponent::AfterCommit([=] { Fire(MaterialFlowEventArgs{EnumMaterial::gold, change, total, metrica}); });
        DBComponent::AfterCommit(
            [=] {
                Fire(PlayerCoinChangeEventArgs{change < 0 ? CountChange::Subtract : CountChange::Add, GetMemberCoin()});
                Fire(EquipRedPointEventArgs{});
                Fire(SlimeRedPointEventArgs{});
            },
            "coins");
    });
}

}  // namespace

void AddMemberCoin(std::int64_t coin, const AppMetricaDataDto& metrica) {
    DBComponent::Together([&] {
        DBComponent::AfterCommit([coin] {  // the totals come before the reports that tell them
            Fire(
                TaskRenewEventArgs{{{coin, TaskEnums::NBGetGold, true}, {coin, TaskEnums::WeeklyTotalGetCoin, false}}});
        });
        GiveBackCoin(coin, metrica);
    });
}

void GiveBackCoin(std::int64_t coin, const AppMetricaDataDto& metrica) {
    DBComponent::Together([&] {
        DBComponent::AfterCommit([coin] { Fire(SyncInventoriesEventArgs{"Add", "coin", coin}); });
        ChangeCoins(coin, metrica);
    });
}

void SubtractMemberCoin(std::int64_t coin, const AppMetricaDataDto& metrica) {
    DBComponent::Together([&] {
        ChangeCoins(-coin, metrica);
        DBComponent::AfterCommit([coin] { Fire(SyncInventoriesEventArgs{"sub", "coin", coin}); });
    });
}

int GetMemberDiamond() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::gem);
}

void AddMemberDiamond(int diamond, const std::string& uniqCode, const AppMetricaDataDto& metrica) {
    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, diamond, metrica, uniqCode);
}

void CountDiamonds(std::int64_t change) {
    // A change of 0 counts as a loss of 0, so it is reported as "sub" and moves no quest.
    const bool gain = change > 0;
    const std::int64_t amount = std::abs(change);
    if (!gain) MemberInfo::Change([&](MemberInfoDto& member) { member.GemConsumeRes += amount; });
    DBComponent::AfterCommit([=] {
        if (gain) {
            Fire(TaskRenewEventArgs{{{amount, TaskEnums::NBGetGems, true},
                                     {amount, TaskEnums::WeeklyTotalGetGem, false},
                                     {amount, TaskEnums::GalaTotalEarnGem, false},
                                     {amount, TaskEnums::HalloweenTotalEarnGem, false}}});
        }
        Fire(SyncInventoriesEventArgs{gain ? "Add" : "sub", "gem", amount});
        Fire(PlayerDiamondChangeEventArgs{gain ? CountChange::Add : CountChange::Subtract, GetMemberDiamond()});
        Fire(DragonRedPointEventArgs{});
    });
}

}  // namespace kelvrax::MemberDataManager
