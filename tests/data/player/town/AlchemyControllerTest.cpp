/*
 * Runs alchemy against the gift shop's test game: recipes are picked from the game tables, paid
 * with materials and coins, and turned into rewards. AlchemyWork is a coroutine, so Make wraps it
 * and MakeNow runs it and returns what was made. The second test breaks the work off at one write
 * after another to show that payment and reward can't come apart.
 */
#include "data/player/town/AlchemyController.h"

#include <doctest/doctest.h>

#include "data/player/materials/MaterialSync.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/heroes/DataTower.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

using Recipe = AlchemyController::Recipe;

// Returns the address of the table's row and not a copy, so a recipe is valid as long as the
// loaded tables are.
Recipe RecipeOf(const std::string& type, const std::string& quality, int reward) {
    for (const SlimeTownAlchemyData& recipe : GetData<DataSlimeTown>().GetAllSlimeTownAlchemyData())
        if (recipe.SourceType == type && recipe.SourceQuality == quality &&
            AlchemyController::GetAlchemyReward(recipe).Id() == reward)
            return &recipe;
    // Fails loudly if the tables no longer have the recipe, so that no test goes on with a null
    // pointer.
    throw std::runtime_error("There is no such recipe");
}

// The result goes through a pointer, so the vector has to outlive the coroutine. If the work
// throws, the vector stays empty, which callers read as nothing made.
engine::Task<> Make(Recipe recipe, int material, int count, std::vector<RewardsDto>* made) {
    try {
        *made = co_await AlchemyController::AlchemyWork(recipe, material, count);
    } catch (const std::exception&) {  // the game has ended
    }
}
std::vector<RewardsDto> MakeNow(Recipe recipe, int material, int count) {
    std::vector<RewardsDto> made;
    GiftShop::Run(Make(recipe, material, count, &made));
    return made;
}

void Own(int material, int count, std::int64_t coins) {
    MaterialDataManager::AddMaterialCount(material, count);
    MemberDataManager::AddMemberCoin(coins);
    // Lets the traffic that these gains cause come to rest, so the test begins from a settled
    // state.
    HttpPeer::Settle();
}

}  // namespace

TEST_CASE("shards become others of their rarity, never the same again") {
    const GiftShop game;
    const auto& legends = GetData<DataArtifactLoader>().ListSettingByQuality(ArtifactQualityEnum::LEGEND);
    const int artifact = legends.front()->FragmentMaterialId;
    const int slime = GetData<DataTower>().GetAllTowerDatasByRarityLevel("A").front()->ShardMaterialId;
    for (const auto& [recipe, spent] :
         {std::pair(RecipeOf("Artifact", "50", EnumMaterial::RandomLegendArtifactFragment), artifact),
          {RecipeOf("Slime", "A", EnumMaterial::RandomSlimeAFragment), slime}}) {
        Own(spent, 190, 1'000'000);
        CHECK(AlchemyController::GetSources(*recipe).front() == spent);
        // Two shards are spent for each new one, 190 / 2 = 95; the coins are plentiful enough not
        // to be the limit.
        CHECK(AlchemyController::GetAlchemyMaxNum(*recipe, spent) == 95);
        int count = 0;
        for (const RewardsDto& reward : MakeNow(recipe, spent, 95)) {
            CHECK(reward.Id() != spent);
            // The player had none of these shards before, so the stored amount must equal the
            // reward's. A kind listed twice would fail here.
            CHECK(MaterialDataManager::GetMaterialCount(reward.Id()) == reward.GetCount());
            count += reward.Num;
        }
        CHECK(count == 95);
        CHECK(MaterialDataManager::GetMaterialCount(spent) == 0);
        CHECK(MakeNow(recipe, spent, 1).empty());
    }
}

TEST_CASE("whenever the game ends, alchemy is paid and done, or neither") {
    GiftShop game;
    const Recipe recipe = RecipeOf("Material", "11009", EnumMaterial::AdToken);
    const auto tokens = [] { return MaterialDataManager::GetMaterialCount(EnumMaterial::AdToken); };
    Own(EnumMaterial::AdTicketDaily, 1, 500);
    CHECK(AlchemyController::GetAlchemyMaxNum(*recipe, EnumMaterial::AdTicketDaily) == 1);
    int write = 0;
    // Each round ends the game one write later than the last, until a round gets through and the
    // tokens are there. As long as they aren't, the ticket and all 500 coins must still be there
    // too.
    while (tokens() == 0) {
        CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::AdTicketDaily) == 1);
        CHECK(MemberDataManager::GetMemberCoin() == 500);
        // Stops the loop if the work never succeeds.
        REQUIRE(write < 100);
        GiftShop::EndAtWrite(++write);
        MakeNow(recipe, EnumMaterial::AdTicketDaily, 1);
        // Switched off before the restart, so that starting up and syncing can write undisturbed.
        GiftShop::EndAtWrite(0);
        game.Restart();
        MaterialSync::Instance().OnTick();
        HttpPeer::Settle();
    }
    // Shows that the work really was broken off at several different writes and didn't succeed at
    // the first try.
    CHECK(write > 3);
    CHECK(tokens() == 2);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::AdTicketDaily) == 0);
    CHECK(MemberDataManager::GetMemberCoin() == 0);
}
