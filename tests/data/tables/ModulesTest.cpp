/*
 * Loads the game's real tables and checks that modules find each other's rows, with a few made-up
 * rows where a case needs exact numbers. LoadGameTables loads once and later calls return at once,
 * so the cases share the same modules. For that reason a case that changes the price system, the
 * clock or the game mode puts it back before it ends, and one that needs a changed goods entry
 * works on a copy.
 */
#include <doctest/doctest.h>

#include "GameTables.h"
#include "data/tables/DataTableMaking.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/assets/DataAssetPath.h"
#include "data/tables/assets/DataEntity.h"
#include "data/tables/assets/DataItem.h"
#include "data/tables/assets/DataPoolParam.h"
#include "data/tables/assets/DataScene.h"
#include "data/tables/assets/DataSound.h"
#include "data/tables/assets/DataUI.h"
#include "data/tables/catalogue/DataAvatar.h"
#include "data/tables/catalogue/DataAvatarFrame.h"
#include "data/tables/catalogue/DataCountry.h"
#include "data/tables/catalogue/DataDaily.h"
#include "data/tables/catalogue/DataGameConfig.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/catalogue/DataRestrictedModule.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataEnemyDropItem.h"
#include "data/tables/enemies/DataEnemyLevel.h"
#include "data/tables/enemies/DataEnemyLibrary.h"
#include "data/tables/enemies/DataEnemyPassiveSkillLevel.h"
#include "data/tables/enemies/DataEnemySpawnTime.h"
#include "data/tables/heroes/DataSettingEquipmentAdditionalAttribute.h"
#include "data/tables/heroes/DataSettingSlimeAdditionalAttribute.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/heroes/DataTowerSkills.h"
#include "data/tables/heroes/DataWall.h"
#include "data/tables/skills/DataBattleArea.h"
#include "data/tables/skills/DataChildStatusConfig.h"
#include "data/tables/skills/DataProjectile.h"
#include "data/tables/skills/DataSkillConfig.h"
#include "data/tables/skills/DataSkillEffectsConfig.h"
#include "data/tables/skills/DataStatusConfig.h"
#include "data/tables/skills/DataStatusEffectsConfig.h"
#include "data/tables/store/DataChest.h"
#include "data/tables/store/DataSettingDailyBox.h"
#include "data/tables/store/DataSettingDailyPack.h"
#include "data/tables/store/DataSettingDiamondFund.h"
#include "data/tables/store/DataStore.h"
#include "data/tables/unlocks/DataBossChallengeUnlockModel.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "data/tables/unlocks/DataSettingUnlockSpeed.h"
#include "data/tables/worlds/DataDifficultyModesReward.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "data/tables/worlds/DataSettingTreasure.h"
#include "data/tables/worlds/DataWorldDrop.h"
#include "data/tables/worlds/DataWorldLevel.h"
#include "data/tables/worlds/DataWorldSlimeAttribute.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "framework/ConfigComponent.h"

using namespace kelvrax;

TEST_CASE("every module loads the game's tables, without a word in the log") {
    std::string logged;
    // Listening has to begin before the tables are loaded, since only the first LoadGameTables has
    // anything to log. Messages below Warning are no fault and are left out.
    const engine::Log::Listening listening([&](engine::LogLevel level, std::string_view text) {
        if (level >= engine::LogLevel::Warning) logged += std::string(text) + "\n";
    });
    LoadGameTables();
    for (const DataBase* module : DataComponent::GetAllData()) {
        // The name is printed with a failed check; otherwise nothing would tell which module
        // wasn't ready.
        CAPTURE(module->Name());
        CHECK(module->IsPreloadReady());
    }
    CHECK(logged == "");
}

TEST_CASE("assets, groups and pools are found through each other") {
    LoadGameTables();
    CHECK(GetData<DataScene>().GetSceneData(1001)->Procedure == "ProcedureScene");
    CHECK(GetData<DataScene>().GetSceneData(1001)->WorldId == 1);
    CHECK(GetData<DataScene>().GetSceneData(-5) == nullptr);
    // The config gives a scene's id under each name, and that id has to exist in the scene table.
    for (const char* name : {"Scene.Home", "Scene.MultiModeHome", "Scene.MultiModeHellHome", "Scene.world1"}) {
        CHECK(GetData<DataScene>().GetSceneData(ConfigComponent::GetInt(name)) != nullptr);
    }
    // An unknown asset id throws, whereas an unknown scene id gives null.
    CHECK_THROWS(GetData<DataAssetPath>().GetAssetsPathByAssetsId(-5));

    const ItemData* item = GetData<DataItem>().GetItemData(1002);
    // Path, group and pool numbers come from other tables and are joined to the item while
    // loading, so callers need no further lookup.
    CHECK(item->AssetPath == "item/TalentItem");
    CHECK(item->Group->Name == "View");
    CHECK(item->Group->PoolParamData->InstanceCapacity == 120);

    const UIData* form = GetData<DataUI>().GetUIData(1009);
    CHECK(form->UIGroupData->Name == "Pop");
    CHECK(GetData<DataUI>().GetUIDataByAssetsPath(form->AssetPath) == form);
    // The path exists, but it belongs to an item and not to a form.
    CHECK(GetData<DataUI>().GetUIDataByAssetsPath("item/TalentItem") == nullptr);

    // each group once, in the order in which forms name them
    std::vector<std::string> groups;
    for (const auto* group : GetData<DataUI>().GetAllUIGroupData()) groups.push_back(group->Name);
    CHECK(groups == std::vector<std::string>{"Main", "Pop", "Top", "Tip", "Discount"});
}

TEST_CASE("a sound waits for its pause, or for the one that the battle gives it") {
    LoadGameTables();
    DRSound row = {.Id = 1, .AssetId = 1002, .SoundGroupId = 1002, .SoundPlayParamId = 1003, .MinIntervalTime = 100};
    SoundData sound(row);
    CHECK(sound.canPlay());
    // Puts the time at 0, so that a last play at minus ms/1000 seconds lies exactly that many
    // milliseconds back. A fixed clock is what makes the checks at the very limit possible.
    engine::Clock::Reset();
    const auto after = [&](int ms, std::optional<int> cooldown = {}) {
        sound.LastPlayTimestamp = -ms / 1000.0;
        return sound.canPlay(cooldown);
    };
    // The pause has to be over and not merely reached: 100 is too early, 101 is enough.
    CHECK_FALSE(after(100));
    CHECK(after(101));
    // A given pause takes the place of the row's 100, so 150 is too early for 200, and with 0 a
    // single millisecond is enough.
    CHECK_FALSE(after(150, 200));
    CHECK(after(1, 0));
    CHECK(after(101, -1));
    // At speed 4 the pause of 100 grows to 120, so 120 is refused and 121 passes.
    engine::Clock::SetSpeed(4);
    CHECK_FALSE(after(120));
    CHECK(after(121));
    engine::Clock::Reset();
    const float volume = sound.Params().volume;
    // Params works the volume out at each call from the mode being played, so the same sound is at
    // 0.7 of its volume here.
    CurrentGameMode = GameMode::Dungeons;
    CHECK(sound.Params().volume == doctest::Approx(0.7 * volume));
    CurrentGameMode = GameMode::Normal;
}

TEST_CASE("goods are listed by their kind, and sold under the ids of the player's area") {
    LoadGameTables();
    DataStore& store = GetData<DataStore>();
    for (const StoreData* goods : store.getGemData()) CHECK(goods->ItemId() == 1001);
    CHECK(store.getDailyPackData().size() > 0);

    const StoreData& goods = *store.GetData(EnumStore::SuperMonthlyCard);
    // The searches give the stored object itself, not a copy, so addresses can be compared.
    CHECK(store.GetDataByProductId(goods.ProductId) == &goods);
    CHECK(store.GetProductDic().at(goods.ProductId) == &goods);
    const std::vector<std::string> products = store.GetProductIdList();
    // Goods without a product id are left out of the list, so its first entry belongs to the first
    // goods that have one.
    const auto sold = std::ranges::find_if(store.GetAllData(), [](const auto& one) { return !one.ProductId.empty(); });
    CHECK(products.front() == sold->ProductId);
    CHECK(products.back() == "7014");

    const auto offers = [&](EnumStore id, bool hasAdAndX5) {
        const auto list = store.getAdAndSpeedData(hasAdAndX5);
        return std::any_of(list.begin(), list.end(),
                           [&](const StoreData* one) { return one->Id == static_cast<int>(id); });
    };
    CHECK(offers(EnumStore::RemoveAds, true));
    // The flag decides whether this offer is in the list, but only under the first price system;
    // under the second it is missing even with the flag.
    CHECK_FALSE(offers(EnumStore::RemoveAds, false));
    CHECK_FALSE(offers(EnumStore::AdventurePrivilege_Nomal, true));
    // Swaps the two offers and also the key of the product list: the same goods are now found
    // under ProductIdNewServer.
    store.InitPriceSystem(2);
    CHECK_FALSE(offers(EnumStore::RemoveAds, true));
    CHECK(offers(EnumStore::AdventurePrivilege_Nomal, true));
    CHECK(store.GetProductDic().at(goods.ProductIdNewServer) == &goods);
    // The system is set without complaint, and the error comes only when product ids are asked
    // for.
    store.InitPriceSystem(3);
    CHECK_THROWS(store.GetProductIdList());
    store.InitPriceSystem(1);

    // A copy, since the flag and the number set below would otherwise stay in the shared store for
    // later cases.
    StoreData gold = *store.getGoldData().at(0);
    gold.IsHourCoinFlag = true;
    gold.HurCoin = 77;
    CHECK(gold.ItemId() == 1002);
    // For goods counted in hours of coins the number comes from HurCoin, and the item is 1002.
    CHECK(gold.Num() == 77);
}

TEST_CASE("of two frames for one material the first counts, and the log tells") {
    std::string logged;
    const engine::Log::Listening listening([&](engine::LogLevel, std::string_view text) { logged += text; });
    DataAvatarFrame frames;
    LoadWith(frames,
             {{"AvatarFrame", TableFile<DRAvatarFrame>({{.Id = 1, .MaterialId = 7}, {.Id = 2, .MaterialId = 7}})}});
    // The second frame is logged and dropped, and loading goes on.
    CHECK(frames.GetAvatarFrameByMaterialId(7)->Id == 1);
    CHECK(logged == "Duplicate MaterialId in AvatarFrame table: 7");
}

TEST_CASE("materials, worlds and unlocks answer what their features ask") {
    LoadGameTables();
    // An unknown avatar falls back to 101, so the result can be used without a test for null.
    CHECK(GetData<DataAvatar>().getDrAvatar(-1)->Id == 101);
    CHECK(GetData<DataAvatar>().GeteDRAvatars("tower", 101).size() == 1);
    CHECK(GetData<DataAvatar>().GeteDRAvatars("tower", 1).empty());
    CHECK(GetData<DataGameConfig>().GetGameReviveInfo()->zsNum > 0);
    // The slime's id is the first part before the &. With two entries parted by # there is no
    // single answer, and the call throws.
    CHECK(DRMaterials{.Child = "103&1&Slime"}.GetSlimeId() == 103);
    CHECK_THROWS(DRMaterials{.Child = "103&1&Slime#104&1&Slime"}.GetSlimeId());

    const DataGameWorld& worlds = GetData<DataGameWorld>();
    CHECK(worlds.GetGameWorldDtoByMode("Normal", 1)->Scene->Procedure == "ProcedureScene");
    // Holds because the hard worlds are numbered from 1 without gaps, so the last one's number is
    // also their count.
    CHECK(worlds.GetMaxGameWorld(GameMode::Hard)->RealWorldId == worlds.GetGameWorldCount("Hard"));
    CHECK(worlds.GetMaxGameWorld(GameMode::MiningTransport) == nullptr);
    // Likewise the waves of a world run from 1 without gaps. An unknown world has 0 waves and is
    // no error.
    CHECK(GetData<DataWorldLevel>().GetMaxWave(1) ==
          static_cast<int>(GetData<DataWorldLevel>().getWorldLevelByWorldId(1).size()));
    CHECK(GetData<DataWorldLevel>().GetMaxWave(-1) == 0);

    const WorldSlimeAttributeData effect({.Id = 3, .FireAttributeAddBuff = "101,15;102,-20"});
    // Values are percent in the cell and fractions in the data: -20 becomes -0.2. The fire column
    // lands under 4004.
    CHECK(effect.DicAttributeAddBuff.at(4004)[1].Value == doctest::Approx(-0.2));
    // An element without a cell still has its entry, with an empty list, or at would throw here.
    CHECK(effect.DicAttributeAddBuff.at(4008).empty());
    CHECK_FALSE(effect.WorldAttributeDetail);
    // The ; at the end makes an empty last pair, which is refused, unlike the # at the end of a
    // list of drops.
    CHECK_THROWS(WorldSlimeAttributeData({.FireAttributeAddBuff = "101,15;"}));

    const DataSettingUnlockModel& modules = GetData<DataSettingUnlockModel>();
    CHECK(modules.GetUnlockModelIdByName("nothing") == -1);
    const DRSettingUnlockModel* slime = modules.GetUnlockModelByName("Slime");
    // Stops the case on null, since the next line reads the id.
    REQUIRE(slime);
    // The description comes without any # left in it.
    CHECK(modules.findDesc(slime->Id)->find('#') == std::string::npos);
}
