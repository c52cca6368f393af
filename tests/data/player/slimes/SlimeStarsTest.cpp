/*
 * Checks what ReduceReward does when a player no longer holds the shards to be taken back. Each
 * row of a table sets up a slime with stars, drawn gifts and a stock of shards, takes shards away,
 * and compares slime, stars, stock and gifts with the row.
 */
#include "data/player/slimes/SlimeStars.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTower.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

void Draw(int slime, int socket) {
    MemberSlimeStarUpEntryDo gift;
    gift.EntryId = 11;
    gift.SlimeId = slime;
    gift.EntrySocketId = socket;
    Collection<MemberSlimeStarUpEntryDo>::Add(gift);
}

}  // namespace

TEST_CASE("for shards that are spent, a refund takes stars, and at last the slime") {
    LoadGameTables();
    constexpr int other = 107;
    // In the second row 10 shards are held and 80 are taken, so 70 are lacking. The third star
    // returns 60 and the second 30, which leaves 20 shards and one star. In the third row two
    // stars return only 40 of the 70 lacking, so the slime goes too, for 50, and again 20 remain.
    struct {
        std::string what;
        int slime, held, star, refunded;
        bool stays;
        int heldAfter, starAfter, gifts;
    } const refunds[] = {
        // Stars cost 10, 30, 60; the first and the third hold a gift.
        {"not spent", 108, 50, 3, 30, true, 20, 3, 2},
        {"two stars for them", 108, 10, 3, 80, true, 20, 1, 1},
        {"the slime for them", 108, 30, 2, 100, false, 20, 0, 0},
        {"more than all", 108, 0, 1, 100, false, 0, 0, 0},
        {"never the first slime", SlimeIdEnum::Arp, 0, 1, 100, true, 0, 0, 0},
    };
    for (const auto& refund : refunds) {
        CAPTURE(refund.what);
        const PlayerFile player;
        const int shards = GetData<DataTower>().GetTowerData(refund.slime)->ShardMaterialId;
        SetTowerInfoById(refund.slime, [&](TowerDataDto& slime) {
            slime.Unlock = true;
            slime.StarLevel = refund.star;
        });
        for (const int socket : {1, 2}) Draw(refund.slime, socket);
        Draw(other, 5);
        MaterialDataManager::AddMaterialCount(shards, refund.held);

        RewardUtil::ReduceReward({RewardUtil::GetMaterialReward(shards, refund.refunded)}, {});
        CHECK(HasSlime(refund.slime) == refund.stays);
        CHECK(GetTowerInfoById(refund.slime)->StarLevel == refund.starAfter);
        CHECK(MaterialDataManager::GetMaterialCount(shards) == refund.heldAfter);
        // The one more is the gift of slime 107, which a refund for another slime must not touch.
        CHECK(Collection<MemberSlimeStarUpEntryDo>::All().size() == refund.gifts + 1u);
    }
}
