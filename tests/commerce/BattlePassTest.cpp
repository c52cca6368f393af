// The battle pass from the server's layers to what the player has of them.
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "PlayerFile.h"
#include "TestServer.h"
#include "commerce/passes/PassController.h"
#include "commerce/passes/PassUltimateController.h"
#include "data/player/GameInfo.h"
#include "data/player/boosts/PrivilegeSource.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/pass/PassTimeUtils.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/GameTables.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/FileEvents.h"
#include "store/DeliverGoodsUtility.h"

using namespace kelvrax;
using engine::Task;
using Pass = PassUltimateController;

namespace {

// The experience for one layer: 3200 points make two layers and leave 100.
constexpr int LayerExp = 1550;

// A signed-in player with an active pass on a test server. The static helpers work on the game's
// shared state, so they need a living PassPlayer, though not its instance.
struct PassPlayer : TestServer, PlayerFile {
    PassPlayer() {
        LoadGameTables();
        SignIn("ann");
        // The game keeps a clock of its own beside the server's. Both start equal here, and
        // several cases set them apart on purpose.
        ServerTimeComponent::SetServerTime((*this)->Now());
        Run(BattlePassController::CheckUnlockToGetNewRemoteBattlePassInfo());
        MemberDataManager::AddMemberUnlockModelRecord("9");
    }
    // Runs before the destructors of the bases, so the forms close while the server and the
    // player's file still exist.
    ~PassPlayer() { engine::UIForms::CloseAll(); }

    // Moves both clocks to five seconds past the end, which is stored in milliseconds. It fetches
    // nothing, so the old pass stays loaded until a case asks for the next.
    void EndPass() {
        const DateTime next =
            DateTimeUtility::FromUnixTimeSeconds(RemotePass.Get().EndTime / 1000) + std::chrono::seconds(5);
        (*this)->SetTime(next);
        ServerTimeComponent::SetServerTime(next);
    }
    static int Count(int material) { return MaterialDataManager::GetMaterialCount(material); }
    // Goes through the ordinary reward text, id and count joined by an ampersand, so boosts to
    // experience apply here as well.
    static void Learn(int exp) { RewardUtil::ReviceReward(fmt::format("1015&{}", exp), {}); }
    // The order is named after the store, so a second purchase in the same store would repeat the
    // order's name.
    static void Buy(int store) {
        CHECK(DeliverGoodsUtility::DeliverGoods(std::to_string(store), fmt::format("order {}", store)));
    }
    static int Highest() { return Pass::FindMemberPassUltimate().CanClaimMaxLayerNum; }

    // Runs a task to its end from code that isn't a coroutine, by serving the connection until
    // there is a result. The result is shared with the coroutine, so it stays valid even if
    // REQUIRE leaves this function while the task is still under way.
    template <class T>
    static T Get(Task<T> task) {
        auto result = std::make_shared<std::optional<T>>();
        Keep(std::move(task), result).Start();
        REQUIRE(HttpPeer::WaitFor([&] { return result->has_value(); }));
        return **result;
    }
    // Takes both parameters by value, because they must live in the coroutine's frame after the
    // caller's expression has ended.
    template <class T>
    static Task<> Keep(Task<T> task, std::shared_ptr<std::optional<T>> result) {
        *result = co_await std::move(task);
    }
    static void Run(Task<> task) {
        std::move(task).Start();
        HttpPeer::Settle();
    }
};

}  // namespace

TEST_CASE("experience leads up the layers, and one claim brings all that needs no choice") {
    const PassPlayer player;
    PassPlayer::Learn(2 * LayerExp + 100);
    const PassUltimateDto pass = Pass::FindMemberPassUltimate();
    CHECK(pass.Layers.size() == 40);
    CHECK(pass.CanClaimMaxLayerNum == 2);
    CHECK(pass.NowMemberExp == 100);
    CHECK(pass.NowClaimLayerNum == 0);
    CHECK(Pass::HasCanCliamRewards());
    // While this object lives, experience grows by a tenth: 100 points count as 110, which makes
    // 210 with the 100 from before.
    const PrivilegeSource guild("GuildPrivilege", [](const DRSettingPrivilege&) { return true; });
    PassPlayer::Learn(100);
    CHECK(Pass::FindMemberPassUltimate().NowMemberExp == 210);

    CHECK(PassPlayer::Get(Pass::ReviceAllRewards()).size() == 3);
    CHECK(PassPlayer::Count(EnumMaterial::gem) == 50);
    CHECK_FALSE(Pass::HasCanCliamRewards());
    CHECK(PassPlayer::Get(Pass::ReviceAllRewards()).empty());

    PassPlayer::Buy(Pass::StoreIdPremium);
    // Far more than is needed, yet the highest layer is 39, since the 40 layers count from zero.
    PassPlayer::Learn(40 * LayerExp);
    CHECK(PassPlayer::Highest() == 39);
    PassPlayer::Get(Pass::ReviceAllRewards());
    const auto last = Pass::FindMemberPassUltimate().Layers.back();
    // The last premium reward is a choice, so claiming everything leaves it open and the pass
    // still reports something to claim. The ultimate one is locked, as that track wasn't bought.
    CHECK(Pass::IsOptionalReward(last.SettingPassUltimate.Rewards[PremiumPass]));
    CHECK(last.States[PremiumPass] == PassRewardState::Claimable);
    CHECK(last.States[UltimatePass] == PassRewardState::Locked);
    CHECK(Pass::HasCanCliamRewards());
}

TEST_CASE("the ultimate track brings boxes after the last layer, twenty at most, until it is refunded") {
    const PassPlayer player;
    // The 700 points beyond the last layer come before the purchase and don't count towards a box.
    PassPlayer::Learn(39 * LayerExp + 700);
    CHECK(PassPlayer::Highest() == 39);
    PassPlayer::Buy(Pass::StoreIdUltimate);
    CHECK(Pass::GetPassUltimateExtraExp() == 0);
    PassPlayer::Learn(2 * LayerExp + 5);
    CHECK(Pass::DueExtraBoxes() == 2);
    // Five are asked for but two are due. Only those two are paid for, which leaves the 5 points
    // over.
    CHECK_FALSE(Pass::ReviceExtraRewards(5).empty());
    CHECK(Pass::GetPassUltimateExtraExp() == 5);
    CHECK(Pass::ReviceExtraRewards(1).empty());

    PassPlayer::Learn(30 * LayerExp);
    // The experience would be enough for 30 more, but two of the twenty are already taken.
    CHECK(Pass::DueExtraBoxes() == 18);
    MemberDataManager::CancelPassUltimateOrder(UltimatePass);
    CHECK(Pass::DueExtraBoxes() == 0);
}

TEST_CASE("a layer costs its gems, and who has reached it meanwhile keeps them") {
    const PassPlayer player;
    RewardUtil::ReviceReward("1001&299", {});
    // Leaves 149 gems, one too few for the next layer.
    CHECK(PassPlayer::Get(Pass::OrderPassUltimateLayerNum(1, 150)));
    CHECK(PassPlayer::Highest() == 1);
    CHECK_FALSE(PassPlayer::Get(Pass::OrderPassUltimateLayerNum(2, 150)));
    RewardUtil::ReviceReward("1001&1", {});
    // The player now reaches layer 2 by experience and has exactly its price. The order must fail
    // without taking the 150 gems.
    PassPlayer::Learn(LayerExp);
    CHECK_FALSE(PassPlayer::Get(Pass::OrderPassUltimateLayerNum(2, 150)));
    CHECK(PassPlayer::Count(EnumMaterial::gem) == 150);
    CHECK(PassPlayer::Highest() == 2);
    CHECK_FALSE(PassPlayer::Get(Pass::OrderPassUltimateLayerNum(30, 150)));  // asked for in the pass before
    CHECK(PassPlayer::Count(EnumMaterial::gem) == 150);
}

TEST_CASE("the next pass begins for everybody anew; one whose layers were lost goes on") {
    PassPlayer player;
    PassPlayer::Learn(3 * LayerExp);
    PassPlayer::Buy(Pass::StoreIdPremium);
    CHECK(PassPlayer::Highest() == 3);
    // Empties the stored layers as if they had been lost. Fetching the same pass again must
    // restore them and leave experience and purchase alone.
    Collection<SettingBattlePassDto>::Replace({});
    PassPlayer::Run(BattlePassController::CheckAndGetRemoteBattlePassInfo());
    CHECK(Pass::FindMemberPassUltimate().Layers.size() == 40);
    CHECK(PassPlayer::Highest() == 3);
    CHECK(Pass::Owns(PremiumPass));

    const int version = RemotePass.Get().VersionId;
    const DateTime end = DateTimeUtility::FromUnixTimeSeconds(RemotePass.Get().EndTime / 1000);
    player->SetTime(end + std::chrono::seconds(5));
    // The game's clock stands exactly at the end, which no longer belongs to the pass.
    ServerTimeComponent::SetServerTime(end);
    CHECK_FALSE(BattlePassController::HasActiveBattlePass());
    ServerTimeComponent::SetServerTime(end + std::chrono::seconds(5));
    PassPlayer::Run(BattlePassController::CheckAndGetRemoteBattlePassInfo());
    CHECK(BattlePassController::HasActiveBattlePass());
    CHECK(RemotePass.Get().VersionId > version);
    CHECK(PassPlayer::Highest() == 0);
    CHECK_FALSE(Pass::Owns(PremiumPass));
}

TEST_CASE("a clock that was ahead past the end of a pass takes nothing of it, and gives nothing twice") {
    PassPlayer player;
    const DateTime now = player->Now();
    PassPlayer::Buy(Pass::StoreIdUltimate);
    PassPlayer::Learn(39 * LayerExp);
    CHECK(PassPlayer::Highest() == 39);
    PassPlayer::Get(Pass::ReviceAllRewards());
    PassPlayer::Learn(2 * LayerExp + 5);
    CHECK(Pass::DueExtraBoxes() == 2);
    // Taken after the claim, so the comparison below also covers which rewards were already
    // claimed.
    const auto layers = Pass::FindMemberPassUltimate().Layers;

    player.EndPass();
    // With both clocks ahead the next pass is loaded, empty and not bought.
    PassPlayer::Run(BattlePassController::CheckUnlockToGetNewRemoteBattlePassInfo());
    CHECK(PassPlayer::Highest() == 0);
    CHECK_FALSE(Pass::Owns(UltimatePass));

    player->SetTime(now);
    ServerTimeComponent::SetServerTime(now);
    // The loaded pass lies in the future now, so none is active until the earlier one is fetched
    // again.
    CHECK_FALSE(BattlePassController::HasActiveBattlePass());
    PassPlayer::Run(BattlePassController::CheckUnlockToGetNewRemoteBattlePassInfo());
    CHECK(BattlePassController::HasActiveBattlePass());
    CHECK(Pass::FindMemberPassUltimate().Layers == layers);
    CHECK(Pass::GetPassUltimateExtraExp() == 5);
    CHECK(BoughtPass::HasUnclaimed());  // the boxes
}

TEST_CASE("what a pass has brought at its end can't be claimed once more, though only a clock that was ahead saw it") {
    PassPlayer player;
    const DateTime now = player->Now();
    PassPlayer::Buy(Pass::StoreIdPremium);
    // The first trip ends with layer 2 and the second with layer 4, so each has something new to
    // give. No pass is fetched in between, which keeps the end the same for both.
    for (int trip = 0; trip < 2; ++trip) {
        PassPlayer::Learn(2 * LayerExp);
        // Notes the bought pass while it still runs; GiveUnclaimed works after its end.
        BoughtPass::Note("battle_pass");
        player.EndPass();
        CHECK_FALSE(PassPlayer::Get(BoughtPass::GiveUnclaimed()).empty());
        ServerTimeComponent::SetServerTime(now);
    }
    // The free track was not part of what the end gave out, so its reward is still there.
    CHECK_FALSE(PassPlayer::Get(Pass::ReviveReward(1, FreePass)).empty());
    // Layer 4 is the highest that the two trips reached, so this covers all that they brought.
    for (int layer = 0; layer <= 4; ++layer) {
        CAPTURE(layer);
        CHECK(PassPlayer::Get(Pass::ReviveReward(layer, PremiumPass)).empty());
    }
}

TEST_CASE("nor where that clock has also paid for the next pass") {
    PassPlayer player;
    const DateTime now = player->Now();
    PassPlayer::Buy(Pass::StoreIdPremium);
    PassPlayer::Learn(2 * LayerExp);
    BoughtPass::Note("battle_pass");
    player.EndPass();
    CHECK_FALSE(PassPlayer::Get(BoughtPass::GiveUnclaimed()).empty());
    PassPlayer::Run(BattlePassController::CheckUnlockToGetNewRemoteBattlePassInfo());
    // Delivered under a name of its own, because Buy would use the name of the first order again.
    CHECK(DeliverGoodsUtility::DeliverGoods(std::to_string(Pass::StoreIdPremium), "next"));
    player->SetTime(now);
    ServerTimeComponent::SetServerTime(now);
    PassPlayer::Run(BattlePassController::CheckUnlockToGetNewRemoteBattlePassInfo());
    // Back in the first pass, its purchase still counts, and so does the claim made at its end,
    // although another pass was loaded and paid for meanwhile.
    CHECK(Pass::Owns(PremiumPass));
    CHECK(PassPlayer::Get(Pass::ReviveReward(1, PremiumPass)).empty());
}

TEST_CASE("the next pass begins as soon as the server answers, also when it was away at midnight") {
    PassPlayer player;
    player.EndPass();
    // Lets the regular work of the player run for some seconds of real time, then waits for the
    // answers. The case never fetches the pass itself, so an active one shows that this work did.
    const auto passes = [](float seconds) {
        PlayerWork::Start();
        PlayerWork::Run({.real = seconds});
        PlayerWork::Stop();
        HttpPeer::Settle();
        return BattlePassController::HasActiveBattlePass();
    };
    CHECK_FALSE(passes(1));
    CHECK(passes(30));
}

TEST_CASE("who plays on while the next pass can't be stored isn't asked about the disk each time that the game tries") {
    // Declared before the player, so it outlives it.
    FaultyDisk disk;
    PassPlayer player;
    player.EndPass();
    int questions = 0;  // that come at once
    const auto asked = engine::Events::Subscribe<FileTroubleEventArgs>(
        [&](const FileTroubleEventArgs& trouble) { questions += !trouble.isTriedAgain; });
    // First the disk is full and the fetched pass can't take effect; then the same call succeeds.
    // Happened makes sure that the fault really struck in the first round.
    for (const auto fault : {FaultyDisk::Full, FaultyDisk::None}) {
        disk.Set(fault);
        PassPlayer::Run(BattlePassController::CheckUnlockToGetNewRemoteBattlePassInfo());
        // Delivers the waiting events, without which the count could be zero merely because nobody
        // was told yet.
        engine::Events::Dispatch();
        CHECK(disk.Happened() == (fault == FaultyDisk::Full));
        CHECK(BattlePassController::HasActiveBattlePass() == (fault == FaultyDisk::None));
    }
    CHECK(questions == 0);
}

TEST_CASE("old files play their pass to its end, three weeks from the ninth of February on") {
    // Each pass is 21 days long and its end is the first day of the next. A moment before the
    // first start belongs to the first pass, and midnight on the day of an end already counts for
    // the following one.
    const std::pair<const char*, const char*> ends[] = {{"2024-02-01 00:00:00", "2024-03-01"},
                                                        {"2024-02-09 00:00:00", "2024-03-01"},
                                                        {"2024-02-29 23:59:00", "2024-03-01"},
                                                        {"2024-03-01 00:00:00", "2024-03-22"}};
    for (const auto& [during, end] : ends) {
        CAPTURE(std::string(during));
        CHECK(DateTimeUtility::Format(PassTimeUtils::FindThisDay(DateTimeUtility::Parse(during)), "yyyy-MM-dd") == end);
    }
    const PassPlayer player;
    // Turns the player into one whose pass doesn't come from the server yet.
    GameInfo::Change([](GameInfoDto& game) {
        game.PassRemoteFlag = false;
        game.PassGroupConfigId = 1;
    });
    const DateTime lastLogin = DateTimeUtility::Parse("2024-02-28 10:00:00");
    const auto isOver = [=](const char* now) {
        return PassPlayer::Get(
            BattlePassController::CheckAndResetNewBattlePass(DateTimeUtility::Parse(now), lastLogin));
    };
    // One second before the end nothing changes; at the end itself the player moves over to the
    // server's passes.
    CHECK_FALSE(isOver("2024-02-29 23:59:59"));
    CHECK_FALSE(GameInfo::Get().PassRemoteFlag);
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-03-01 00:00:00"));  // the first day of the next
    CHECK(Pass::HasCanCliamRewards());
    CHECK(isOver("2024-03-01 00:00:00"));
    CHECK(GameInfo::Get().PassRemoteFlag);
}

TEST_CASE("the first layer brings what is special about the pass, also when its end claims it") {
    const PassPlayer player;
    // Sets the special reward for the player's own group of settings and asks what the first layer
    // gives. In the text, a hash separates the rewards.
    const auto first = [](const char* material, int count, int track = UltimatePass) {
        PassSettingRewardDto settings;
        settings.ultimateReward = material;
        settings.ultimateRewardCount = count;
        PassSettings.Set(GameInfo::Get().PassGroupConfigId, settings);
        return Pass::checkHasSkinReturnReward("50102&40#1001&5", track, true);
    };
    CHECK(first("22114", 30, PremiumPass) == "50102&40#1001&5");
    CHECK(first("22114", 0) == "50102&40#1001&5");
    CHECK(first("", 30) == "50102&40#1001&5");
    // Only the ultimate track with both a material and a count gets its first reward replaced; the
    // rest of the text stays. This call comes last because its settings remain in force and decide
    // what the claim at the end brings below.
    CHECK(first("22114", 30) == "22114&30#1001&5");

    PassPlayer::Buy(Pass::StoreIdUltimate);
    BoughtPass::Note("battle_pass");
    ServerTimeComponent::SetServerTime(DateTimeUtility::FromUnixTimeSeconds(RemotePass.Get().EndTime / 1000 + 1));
    const auto late = PassPlayer::Get(BoughtPass::GiveUnclaimed());
    const auto shards = std::ranges::find(late, 22114, &RewardsDto::Id);
    // The extra parentheses are needed because doctest can't take apart an expression with a
    // logical and.
    CHECK((shards != late.end() && shards->Num == 30));
}

TEST_CASE("pieces of equipment that the server named as materials are what was meant") {
    const PassPlayer player;
    // One piece is named without a type and one explicitly as a material. Both must turn into
    // equipment with another id, while the gems stay as they are.
    Collection<SettingBattlePassDto>::Replace({{{}, 0, 0, 0, "6051&1", "6050&1&Material", "1001&5"}});
    BattlePassController::CheckBattlePassRewards();
    CHECK(BattlePassController::GetSettingPassAdaptOld()[0].Rewards ==
          std::array<std::string, 3>{"1151204&1&Equip", "1151104&1&Equip", "1001&5"});
}

TEST_CASE("levels of the older pass are reached with waves or gems, and each track is taken once") {
    const PassPlayer player;
    MemberDataManager::ReflashMemberpass();
    CHECK(PassController::FindMemberPass().NowIndex == 1);
    // 155 waves are worth 1550 points, ten each: exactly one level, with nothing left over.
    MemberDataManager::AddPassWave(LayerExp / 10);
    CHECK(PassController::FindMemberPass().NowIndex == 2);
    CHECK(PassController::FindMemberPass().NowMemberExp == 0);
    RewardUtil::ReviceReward("1001&150", {});
    // The order uses up all 150 gems, so the next level can't be bought.
    CHECK(PassPlayer::Get(PassController::OrderPassLevel(3)));
    CHECK_FALSE(PassPlayer::Get(PassController::OrderPassLevel(4)));

    CHECK(PassController::ReviceRewardsDtos(3, true));
    CHECK_FALSE(PassController::ReviceRewardsDtos(3, true));
    // The second track of level 3 is refused until OrderType is set, and level 4 because it hasn't
    // been reached.
    CHECK_FALSE(PassController::ReviceRewardsDtos(3, false));
    CHECK_FALSE(PassController::ReviceRewardsDtos(4, true));
    GameInfo::Change([](GameInfoDto& game) { game.OrderType = true; });
    CHECK(PassController::ReviceRewardsDtos(3, false));
    CHECK(PassController::HasReward());
}
