/*
 * Covers the guild war's talent tree, its shards and boxes, and the pages and presets around it.
 * The first case works on plain data; the others start from Charger, which signs a player with 60
 * shards into a guild and loads the season. Questions that move goods are stored as trades, so the
 * cases can lose answers, restart the player or take the server back, and then check that nothing
 * is taken or given twice. GuildWarDataManage, GuildControl and the open forms are shared state,
 * which is why the cases load it in a fixed order and close their forms.
 */
#include <doctest/doctest.h>

#include "LostServerEnd.h"
#include "PlayerFile.h"
#include "TestServer.h"
#include "UnreliableWay.h"
#include "data/player/equipment/Equips.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/Trade.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/app/UIForm.h"
#include "engine/text/Label.h"
#include "framework/ServerTimeComponent.h"
#include "guild/GuildControl.h"
#include "net/guild/GuildApi.h"
#include "social/guildwar/GuildWarControl.h"
#include "social/guildwar/GuildWarPresets.h"
#include "social/guildwar/GuildWarTalents.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

TEST_CASE("A talent can be lit when what carries it is") {
    struct Node {
        int layer, index;
        std::int64_t energy;
        bool mayCharge;
    };
    // The last column is what CanChargeNode has to answer. Node 31 may be charged because 21 below
    // it is lit, and 30 may not because 20 has no energy yet.
    const Node nodes[] = {{1, 0, 100, false},                    // it is lit
                          {2, 0, 0, true},                       // one carries two
                          {2, 1, 100, false}, {3, 0, 0, false},  // two stand on two, each on its own foot
                          {3, 1, 0, true},    {4, 0, 0, false}, {5, 0, 1, true},  // once begun, it goes on
                          {5, 1, 0, false}};
    GetGuildTalentTreeResp tree;
    std::vector<GuildConfigTalentInfo> season;
    for (const Node& node : nodes) {
        // Layer and index form the id, so layer 2, index 1 becomes 21.
        const std::int64_t id = node.layer * 10 + node.index;
        // Each node needs 100, which is why those with 100 in the table are lit and the one with 1
        // is merely begun.
        season.push_back(
            {.talentId = id, .layerNum = node.layer, .layerIndex = node.index, .consumeMaterialIds = "50303&100"});
        // Inserting at the front hands the nodes over in reverse, so the layers must not rely on
        // the order of the answer.
        tree.talentTreeNodes.insert(tree.talentTreeNodes.begin(), {id, node.energy});
    }
    const GuildWarTalentLayers layers(tree, season);
    // Node 21 is lit but 20 is not, so the second layer doesn't count.
    CHECK(layers.Lit() == 1);
    // From the last node of layer 1 the step leads on to the first of layer 2; after 51, the very
    // last, there is none.
    CHECK(layers.After(11 - 1)->info.talentId == 20);
    CHECK(layers.After(51) == nullptr);
    for (const Node& node : nodes) {
        CAPTURE(node.layer);
        CAPTURE(node.index);
        CHECK(layers.CanChargeNode(*layers.Find(node.layer * 10 + node.index)) == node.mayCharge);
    }
}

namespace {

// A member of a neighbours' guild with shards, on the first day of a round
struct Charger : TestServer, PlayerFile {
    // The shards are given on the server, and the player's own count learns of them only through
    // the closing Learn. The join comes before it because the season is asked for as a member.
    Charger() {
        LoadGameTables();
        SetTime();
        SignIn("ann");
        Ask(GuildApi::RandomJoinGuild);
        Ask(MaterialRemoteApi::ChangeMaterials, ToChange(EnumMaterial::GuildWarTalentPoint, 60, "gift"));
        Learn();
    }
    // Cases that use Remember call this again after it and after the loss, before the player signs
    // in.
    void SetTime() { (*this)->SetTime(DateTimeUtility::Parse("2026-05-04 12:00:00")); }
    // Brings the player's side up to date: first the season, then the materials. Settle lets the
    // started fetch finish, so callers can check counts at once.
    static void Learn() {
        GuildWarDataManage::Instance().SetSeason(*Ask(GuildWarApi::GetMyGuildWarInfo));
        Fetch().Start();
        HttpPeer::Settle();
    }
    // The first answer is lost, the next one comes after a restart, and then nothing is left to ask.
    void Trade(std::string_view path, const std::string& question) {
        // Only stored here. The sending is left to SendAgain in the rounds below, as after a crash
        // before the first request.
        OpenTrades::Open(path, question);
        UnreliableWay way((*this)->Url());
        for (const auto mood : {UnreliableWay::LosesAnswers, UnreliableWay::Passes, UnreliableWay::Passes}) {
            SignIn("ann");
            // Signing in and reopening the file at each round leaves the trade nothing to rely on
            // but what was stored.
            Reopen();
            way.mood = mood;
            Requests::SetBaseUrl(way.Url());
            OpenTrades::SendAgain();
            HttpPeer::Settle();
            // The next sign-in must not pass through the lossy way, and no request may still point
            // at it when it is destroyed.
            Requests::SetBaseUrl((*this)->Url());
        }
    }
    static engine::Task<> Fetch() {
        std::vector<int> kept{EnumMaterial::GuildWarTalentPoint, EnumMaterial::GuildWarCoin};
        co_await MaterialSync::Instance().FetchRemoteMaterial(std::move(kept));
    }
    static void Run(engine::Task<bool> asks) {
        engine::Routines running;
        // Wraps the task into one without a result, which is what Start is given here. The task is
        // a parameter and not a capture, because parameters live in the coroutine's frame while
        // captures would die with this temporary lambda.
        running.Start([](engine::Task<bool> task) -> engine::Task<> { co_await std::move(task); }(std::move(asks)));
        REQUIRE(HttpPeer::WaitFor([&] { return running.Empty(); }));
    }
    static int Has(int material) { return MaterialDataManager::GetMaterialCount(material); }
};

}  // namespace

TEST_CASE("Shards go to the guild's store once, and the boxes that they open give once, also when the answer is lost") {
    Charger member;
    REQUIRE(Charger::Has(EnumMaterial::GuildWarTalentPoint) == 60);
    member.Trade(GuildWarApi::DonateChargeEnergy.path, rec::ToJson(GuildWarAsk::Donation{"7", 60}));
    CHECK(Charger::Has(EnumMaterial::GuildWarTalentPoint) == 0);
    // Gives the sync a chance to send the change once more, which would show in the balance below.
    MaterialSync::Instance().OnTick();
    HttpPeer::Settle();
    CHECK(Charger::Ask(GuildWarApi::GetGuildTalentTree)->memberEnergyShardBalance == 0);  // nothing was taken again
    Charger::Learn();
    CHECK(GuildWarControl::HasGuildWarTalentRewards());

    const int gems = Charger::Has(EnumMaterial::gem), coins = Charger::Has(EnumMaterial::GuildWarCoin);
    // Three rounds of the same question must add up to one opening: 30 gems and 50 coins for 60
    // energy.
    member.Trade(GuildWarApi::ClaimChargeChests.path, rec::ToJson(GuildWarAsk::Chests{"7", 60}));
    CHECK(Charger::Has(EnumMaterial::gem) == gems + 30);
    CHECK(Charger::Has(EnumMaterial::GuildWarCoin) == coins + 50);
    Charger::Learn();
    CHECK(GuildWarControl::ClaimedEnergy() == 60);
    CHECK_FALSE(GuildWarControl::HasGuildWarTalentRewards());
}

TEST_CASE("The tree's page learns what a lost answer would have told") {
    Charger member;
    UnreliableWay way(member->Url());
    Requests::SetBaseUrl(way.Url());
    way.mood = UnreliableWay::LosesAnswers;
    Charger::Run(GuildWarTalentController::ReqDonateChargeEnergy(60));
    // The server has the donation, but without its answer the player's count stays at 60 until the
    // trade is sent again.
    CHECK(Charger::Has(EnumMaterial::GuildWarTalentPoint) == 60);
    way.mood = UnreliableWay::Passes;
    OpenTrades::SendAgain();
    CHECK(HttpPeer::WaitFor([] { return Charger::Has(EnumMaterial::GuildWarTalentPoint) == 0; }));
    // The store belongs to the whole guild, so it may hold more than this donation.
    CHECK(GuildWarDataManage::Instance().GetGuildWarehouseShardBalance() >= 60);
    Requests::SetBaseUrl(member->Url());
}

TEST_CASE("Shards stay with the guild after a crash that has taken them from the server") {
    Charger member;
    // Marks the point to which the server falls back when loseEnd is called. The donation comes
    // after it and is therefore lost there.
    const auto loseEnd = Remember(member);
    const auto restart = [&member] {
        member.SetTime();
        Charger::SignIn("ann");
        Charger::Learn();
    };
    restart();
    Charger::Run(GuildWarTalentController::ReqDonateChargeEnergy(60));
    loseEnd();
    restart();
    // The player's file still knows that the shards were given, so they must not come back with
    // the server's older state.
    CHECK(Charger::Has(EnumMaterial::GuildWarTalentPoint) == 0);
    // The visits bring the lost donation to the server again. Two of them show that it arrives
    // once, as 60 and not as 120.
    for (int visit = 0; visit < 2; ++visit) Charger::Run(GuildWarTalentController::ReqGetGuildTalentTree());
    CHECK(GuildWarDataManage::Instance().GuildTalentTreeData->ownEnergy == 60);
}

TEST_CASE("A box of the tree gives once, also when the server has lost that it did and the player charges further") {
    Charger member;
    const int gems = Charger::Has(EnumMaterial::gem), coins = Charger::Has(EnumMaterial::GuildWarCoin);
    const auto openUpTo = [](std::int64_t energy) {
        // The question also says up to where boxes were claimed already, so the server needn't
        // rely on its own memory alone.
        const GuildWarAsk::Chests ask{"7", energy, GuildWarControl::ClaimedEnergy()};
        OpenTrades::Open(GuildWarApi::ClaimChargeChests.path, rec::ToJson(ask));
        Charger::SignIn("ann");
        OpenTrades::SendAgain();
        HttpPeer::Settle();
    };
    Charger::Ask(GuildWarApi::DonateChargeEnergy, {.donateEnergy = 20});
    // The donation of 20 lies before this point and survives the loss, while the opening of its
    // boxes does not.
    const auto loseEnd = Remember(member);
    member.SetTime();
    openUpTo(20);
    Charger::Learn();
    REQUIRE(GuildWarControl::ClaimedEnergy() == 20);
    loseEnd();
    member.SetTime();
    Charger::SignIn("ann");
    Charger::Learn();
    // With the 20 that were kept, this makes 60 in the tree.
    Charger::Ask(GuildWarApi::DonateChargeEnergy, {.donateEnergy = 40});
    openUpTo(60);
    // The same 30 gems and 50 coins as for opening all boxes up to 60 at once: those up to 20 were
    // not given a second time.
    CHECK(Charger::Has(EnumMaterial::gem) == gems + 30);
    CHECK(Charger::Has(EnumMaterial::GuildWarCoin) == coins + 50);
}

TEST_CASE("Who has seen the tree keeps their shards when they go on from a copy of their file") {
    Charger member;
    GuildWarDataManage::Instance().SetTalentTree(*Charger::Ask(GuildWarApi::GetGuildTalentTree));
    DBComponent::Transaction([] { MaterialSync::FollowFile(); });  // as each restored copy does
    Charger::Learn();
    CHECK(Charger::Has(EnumMaterial::GuildWarTalentPoint) == 60);
}

TEST_CASE("Who leaves the guild knows nothing of its war any more") {
    const Charger member;
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    REQUIRE(war.CurrentSeasonInfo);
    // Leaving has to clear the season itself, as nothing is loaded again before the check.
    GuildControl::Leave();
    CHECK_FALSE(war.CurrentSeasonInfo);
}

TEST_CASE_FIXTURE(Charger, "Who left before the weather was told hears of it the next time") {
    // Started but not waited for, so the new sign-in comes before its answer is dealt with.
    GuildWarControl::ReqWeather().Start();
    SignIn("ann");
    Learn();
    std::optional<WeatherDto>& weather = GuildWarDataManage::Instance().CurrentWeather;
    // Emptied so that a value seen below can only stem from the second question.
    weather.reset();
    GuildWarControl::ReqWeather().Start();
    CHECK(HttpPeer::WaitFor([&] { return weather.has_value(); }));
}

TEST_CASE_FIXTURE(Charger, "The war's page tells how high the tree has grown while it was looked at") {
    OpenUIForm(EnumUIForm::GuildWarHome);
    GetGuildTalentTreeResp grown;
    grown.layerNum = 17;
    GuildWarDataManage::Instance().SetTalentTree(grown);
    // Hands out the waiting events, through which the page, opened before the tree grew, hears of
    // the new height.
    engine::Events::Dispatch();
    const engine::Node& told = *GetUIForm(EnumUIForm::GuildWarHome)->GetNode().FindAnywhere("txtTalentTreeLevel");
    CHECK(told.Get<engine::Label>()->Text().ends_with(" : 17"));
    engine::UIForms::CloseAll();
}

TEST_CASE_FIXTURE(Charger, "On days of battles the war's page shows the gems that the player has now") {
    Ask(GuildWarApi::SignUpMember);
    (*this)->SetTime(DateTimeUtility::Parse("2026-05-08 12:00:00"));
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-08 12:00:00"));
    Learn();
    OpenUIForm(EnumUIForm::GuildWarHome);
    const engine::Node& gems = *GetUIForm(EnumUIForm::GuildWarHome)->GetNode().FindAnywhere("textDiamond");
    // Added after the page was opened, so the label is right only if the page follows the count
    // and doesn't keep its first value.
    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 30);
    engine::App::Frame(0.05f);
    CHECK(gems.Get<engine::Label>()->Text() == std::to_string(Has(EnumMaterial::gem)));
    engine::UIForms::CloseAll();
}

TEST_CASE_FIXTURE(Charger, "The war's rules promise what the letters after a round bring: leaders more than members") {
    // Loads the guild's detail, which the loop dereferences to change the role.
    Run(GuildControl::GetMemberGuildDetail());
    using Promise = std::pair<std::string, std::string>;
    // The first pair is spelled out because the list takes its element type from it; the bare
    // braces after it are converted to that type.
    for (const auto& [role, gems] : {Promise("member", "x90"), {"vice_leader", "x110"}, {"leader", "x110"}}) {
        CAPTURE(role);
        GuildControl::Instance().GuildDetail->role = role;
        OpenUIForm(EnumUIForm::GuildWarRule, *Ask(GuildWarApi::GetGuildWarRankReward));
        const engine::Node& goods = *GetUIForm(EnumUIForm::GuildWarRule)->GetNode().FindAnywhere("rewardAdminNode");
        CHECK(goods.FindAnywhere("txtNum")->Get<engine::Label>()->Text() == gems);
        // The page is opened afresh for each role, so no turn finds the goods of the one before.
        engine::UIForms::CloseAll();
    }
}

TEST_CASE_FIXTURE(Charger, "At the beginning of a round the guild's badge flies to its place on the war's page") {
    const auto badge = [](EnumUIForm form) {
        return GetUIForm(form)->GetNode().FindAnywhere("rankAnimation")->WorldPosition();
    };
    OpenUIForm(EnumUIForm::GuildWarHome);
    REQUIRE(HasUIForm(EnumUIForm::GuildWarRankAnimation));
    engine::Vec3 arrived;
    // At most 200 frames of 0.05, ten seconds of game time, so an animation that never ends fails
    // the comparison instead of hanging the test.
    for (int i = 0; i < 200 && HasUIForm(EnumUIForm::GuildWarRankAnimation); ++i) {
        // Read before the frame, since the form may be gone after it. What remains is the last
        // place at which the badge was seen.
        arrived = badge(EnumUIForm::GuildWarRankAnimation);
        engine::App::Frame(0.05f);
    }
    const engine::Vec3 place = badge(EnumUIForm::GuildWarHome);
    CHECK(arrived.x == doctest::Approx(place.x));
    CHECK(arrived.y == doctest::Approx(place.y));
    engine::UIForms::CloseAll();
}

TEST_CASE_FIXTURE(Charger, "Who signs up for the war a moment too late, or fights then, reads that it failed") {
    OpenUIForm(EnumUIForm::GuildWarHome);
    (*this)->SetTime(DateTimeUtility::Parse("2026-05-08 23:00:00"));  // the game's clock is behind
    GetUIForm(EnumUIForm::GuildWarHome)->GetNode().FindAnywhere("btnSignUp")->Get<engine::Button>()->Click();
    const auto isTold = [] { return HasUIForm(EnumUIForm::UITip); };
    REQUIRE(HttpPeer::WaitFor(isTold));
    CHECK(GetUIForm(EnumUIForm::UITip)->Find<engine::Label>("_textTip")->Text() ==
          engine::Texts::Get("Guild/You did not sign up for the current Guild War. Stay tuned for the next one!"));
    // The first tip has to go, or the next wait would be satisfied by it and prove nothing about
    // the challenge.
    GetUIForm(EnumUIForm::UITip)->Close("");
    GuildWarControl::Challenge({101}, 1).Start();
    CHECK(HttpPeer::WaitFor(isTold));
    engine::UIForms::CloseAll();
}

TEST_CASE_FIXTURE(Charger, "Shards that came since the tree was looked at have their dot") {
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 12:00:00"));
    Run(GuildControl::GetMemberGuildDetail());
    // A reference into the guild's detail, so both checks read the present value. The detail must
    // not be loaded anew in between.
    const auto& told = GuildControl::Instance().GuildDetail->guildWarCharge;
    // Taking in a tree counts as having looked at it, which puts the dot out.
    GuildWarDataManage::Instance().SetTalentTree({});
    CHECK(told == 0);
    MaterialDataManager::AddMaterialCount(EnumMaterial::GuildWarTalentPoint, 10);
    // The new shards alone don't light the dot here; it is checked after the season and materials
    // were learned.
    Learn();
    CHECK(told == 1);
}

TEST_CASE_FIXTURE(Charger, "The first defence of the war wears what the player does, also before the arena opens") {
    // Gives the player one worn slime and one worn piece of equipment, from which the first preset
    // is to be built while none is saved.
    MemberDataManager::SetTowerInfoById(101, [](TowerDataDto& arp) { arp.Unlock = arp.Equip = true; });
    MemberDataManager::SetMemberOwnEquips({{{}, "blade", 10211, 1, 1021104}});
    MemberEquipDataManager::SetMemberWearEquips({{{}, "11", "blade", 10211, 1, 1021104}});
    const PresetDataDto first = GuildWarPresetController::TryGetPresetForEdit();
    CHECK(first.presetEquipDefender.presetId == 1);
    CHECK(first.presetEquipDefender.equipDatas->size() == 1);
    PresetDataDto bare = first;  // as older versions sent it
    bare.presetEquipDefender = {};
    // resize only appends, so slots that are already there keep their slime and the missing ones
    // are filled up to the full number.
    bare.presetSlimeDefender.resize(GuildWarDataManage::Slimes, {.socketId = 1, .towerId = 102});
    GuildWarDataManage::Instance().UpdatePresetDefender(bare);
    // The stored preset has no equipment, so the one piece found here was filled in from what the
    // player wears.
    CHECK(GuildWarPresetController::TryGetPresetForEdit().presetEquipDefender.equipDatas->size() == 1);
}
