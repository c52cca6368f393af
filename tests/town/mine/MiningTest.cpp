/*
 * Plays the mine against stored data, a test server and the real forms. A MiningClickerGameControl
 * is made anew from storage wherever a test wants to know what was really kept, and Miner::State()
 * gathers what a dig may change so that two moments can be compared. Several tests end the game at
 * a chosen write, or fill the disk, to show that tools, ore and rewards stay in step. The last
 * ones use the window itself, with fingers and changed sizes.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Finger.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/mine/MiningClickerControl.h"
#include "data/player/slimes/SlimeIds.h"
#include "engine/app/App.h"
#include "engine/app/TapClose.h"
#include "engine/draw/Screen.h"
#include "framework/storage/StoreNowOrLater.h"
#include "net/MiningApi.h"
#include "store/GiftShop.h"
#include "town/mine/MiningClickerGameControl.h"
#include "ui/Adapter.h"

using namespace kelvrax;
using Place = MineField::Place;

namespace {

struct Miner : GiftShop {
    explicit Miner(int tools = 500) {
        for (const int tool : {50139, 50140, 50141}) MaterialDataManager::AddMaterialCount(tool, tools);
        OreInfo.Change([](OreInfoDto& info) { info.HasClaimUnlockRewards = 1; });
        HttpPeer::Settle();
    }
    static int Pickaxes() { return MaterialDataManager::GetMaterialCount(EnumMaterial::OreIronPickaxe); }

    // The first writes one by one, then some of those of all the cells.
    static int Later(int write) { return write + (write < 8 ? 1 : 19); }

    // The nearest cell to the bottom that the tool can be used on.
    static Place Next(const MineField& field) {
        // Goes from just below the line upwards, so digs tend to drive the line down instead of
        // clearing what is above.
        for (std::int64_t row = field.Line() + 1; row >= field.Top(); --row)
            for (int column = 0; column < MineField::Columns; ++column)
                if (field.CanBeDug({row, column})) return {row, column};
        // Nothing can be dug: the caller still gets a cell inside the field.
        return {field.Line(), 0};
    }
    static auto State() {
        std::vector<std::tuple<std::int64_t, int, Ore, int>> cells;
        for (const auto& [id, ore] : Collection<OreDto>::All())
            cells.emplace_back(ore.Row, ore.Column, ore.OreEnum, ore.Hp);
        // Sorted, so that two states are equal whatever order the collection gives its cells in.
        std::ranges::sort(cells);
        return std::tuple(MineDepth()->CurrentLineDeep, MineDepth()->CurrentBoxDeep, cells, Goods(),
                          Collection<MiningDeepRecord>::All().size());
    }
    template <class T>
    static std::optional<T> Get(engine::Task<T> task) {
        // Stays empty if the task brings no value. For tasks that return an optional themselves,
        // the outer one tells that the task ended and the inner one whether it did anything.
        std::optional<T> got;
        Run(Keep(std::move(task), got));
        return got;
    }

private:
    template <class T>
    static engine::Task<> Keep(engine::Task<T> task, std::optional<T>& got) {
        got = co_await std::move(task);
    }
};

}  // namespace

TEST_CASE("What was dug stays dug, and every tool costs one") {
    const Miner miner;
    // An optional, so emplace() can drop the mine and build it again from storage, as a new start
    // of the game would.
    std::optional<MiningClickerGameControl> mine(std::in_place);
    CHECK(mine->Field().Line() == 8);
    for (const MiningToolEnum tool :
         {MiningToolEnum::IronPickaxe, MiningToolEnum::SuperDrill, MiningToolEnum::SuperBomb}) {
        for (int use = 0; use < 40; ++use) {
            const int count = MiningTool::Of(tool).Count();
            const auto dug = mine->Dig(tool, Miner::Next(mine->Field()));
            REQUIRE(dug);
            // A dig may find the very tool it is done with. From 500, one use that finds two
            // leaves 500 - 1 + 2 = 501.
            int found = 0;
            for (const RewardsDto& reward : dug->rewards)
                if (reward.Id() == MiningTool::Of(tool).material) found += reward.Num;
            CHECK(MiningTool::Of(tool).Count() == count - 1 + found);
        }
        const auto state = Miner::State();
        // A copy, because the next line destroys the mine that owns the field.
        const MineField field = mine->Field();
        // Loading a mine must read only; a write here would mean that what was stored wasn't
        // complete.
        CHECK(PlayerFile::VersionsRaisedBy([&] { mine.emplace(); }) == 0);
        CHECK(Miner::State() == state);
        CHECK(mine->Field().Line() == field.Line());
        for (std::int64_t row = field.Top(); row < field.End(); ++row)
            for (int column = 0; column < MineField::Columns; ++column)
                REQUIRE(mine->Field().IsSolid({row, column}) == field.IsSolid({row, column}));
    }
    CHECK(mine->Field().Line() > 60);
    const int before = Miner::Pickaxes();
    const Place dark{mine->Field().Line() + 9, 2};
    // The ore is random, so the cell may not be dark. Then nothing is dug, and the count of
    // pickaxes must hold just the same.
    if (mine->Field().IsDark(dark)) CHECK_FALSE(mine->Dig(MiningToolEnum::IronPickaxe, dark));
    CHECK(Miner::Pickaxes() == before);
}

TEST_CASE("Whenever the game ends, a tool is spent with all that it brings, or not at all") {
    for (const int kind : {1, 2, 3}) {
        CAPTURE(kind);
        const Miner miner;
        std::optional<MiningClickerGameControl> mine(std::in_place);
        mine->Dig(MiningToolEnum::SuperDrill, {9, 2});
        HttpPeer::Settle();
        const auto before = Miner::State();
        int write = 0;
        // As long as the dig is undone as a whole, the state is the old one and the end is moved
        // to a later write. The first change of state leaves the loop.
        while (Miner::State() == before) {
            // Stops a dig that never gets through from looping for ever.
            REQUIRE(write < 1500);
            // Later() gives 1, 2 and so on up to 8, then 27, 46 and further by 19: the early
            // writes are tried singly, the many for the cells only by samples.
            Miner::EndAtWrite(write = Miner::Later(write));
            try {
                mine->Dig(static_cast<MiningToolEnum>(kind), Miner::Next(mine->Field()));
            } catch (const std::exception&) {  // it has ended
            }
            // No end is planned from here on, so that what follows can store again.
            Miner::EndAtWrite(0);
            HttpPeer::Settle();
            mine.emplace();
        }
        // Ends at the first three writes must have left everything as it was; a half-stored dig
        // would have changed the state and left the loop too early.
        CHECK(write > 3);
    }
}

TEST_CASE("Whenever the game ends, a quick dig is paid and done, or the pickaxes come back") {
    Miner miner;
    std::optional<MiningClickerGameControl> mine(std::in_place);
    const std::int64_t line = mine->Field().Line();
    const auto cells = std::get<2>(Miner::State());
    int write = 0;
    while (MineDepth()->CurrentLineDeep == line) {
        REQUIRE(write < 1500);
        // Each round begins with the full 500 and untouched cells, so whatever the last round had
        // paid must have come back.
        CHECK(Miner::Pickaxes() == 500);
        CHECK(std::get<2>(Miner::State()) == cells);
        Miner::EndAtWrite(write = Miner::Later(write));
        Miner::Get(mine->DoQuickMining(12));
        Miner::EndAtWrite(0);
        // The old mine has to go before the player starts again, as it still holds the field from
        // before the end. The new one is made only after the materials have been synchronised.
        mine.reset();
        miner.Restart();
        MaterialSync::Instance().OnTick();
        HttpPeer::Settle();
        mine.emplace();
    }
    CHECK(write > 5);
    CHECK(MineDepth()->CurrentLineDeep >= line + 12);
    // Twelve rows cost three pickaxes each, 36 in all. More than 464 may be left, because the dig
    // can find some.
    CHECK(Miner::Pickaxes() >= 500 - 36);
}

TEST_CASE("Quick digs go through as many rows as were paid, whatever was known of them") {
    // Just enough for the three digs: 1 + 10 + 99 = 110 rows at three pickaxes each.
    const Miner miner(330);
    MiningClickerGameControl mine;
    for (const int rows : {1, 10, 99}) {
        const std::int64_t line = mine.Field().Line();
        const auto dug = Miner::Get(mine.DoQuickMining(rows));
        REQUIRE(dug);
        REQUIRE(*dug);
        // May be more than was paid for, as the line sinks on through cells that are open already.
        CHECK((*dug)->rows >= rows);
        CHECK(mine.Field().Line() == line + (*dug)->rows);
        CHECK(mine.Field().End() - mine.Field().Line() >= 15);
        // Sinks a copy, so the mine's own field keeps its line. Zero says that the line had come
        // to rest before the dig returned.
        CHECK(MineField(mine.Field()).Sink() == 0);  // there is ore below
        CHECK((*dug)->places.size() > static_cast<std::size_t>(rows) * 3);
        if (rows == 99) CHECK_FALSE((*dug)->rewards.empty());
    }
    // A hundred rows would take 300 pickaxes, and the digs before have used up what was given. The
    // task does end, but with an empty result.
    CHECK_FALSE(*Miner::Get(mine.DoQuickMining(100)));  // too dear
}

TEST_CASE("Each hundred metres hold a chest, which is opened once, also when an answer is lost") {
    // Enough for 230 rows at three pickaxes each, 690 in all.
    const Miner miner(700);
    MiningClickerGameControl mine;
    CHECK_FALSE(MiningClickerControl::CheckCanClaimDeepBox());
    // Asked before anything was dug, the server refuses the chest because the player isn't deep
    // enough.
    CHECK(TestServer::Ask(ReceiveDeepReward, {.deep = 100})->errCode == DeepRespDto::Behind);
    REQUIRE(*Miner::Get(mine.DoQuickMining(100)));
    REQUIRE(*Miner::Get(mine.DoQuickMining(100)));
    REQUIRE(MiningClickerControl::CheckCanClaimDeepBox());

    auto claim = *Miner::Get(MiningClickerGameControl::DoClaimDeepBox());
    CHECK(claim.code == claim.Opened);
    CHECK_FALSE(claim.chest.StarChestRewards.empty());
    CHECK(MineDepth()->CurrentBoxDeep == 100);

    // The server has opened the second one, and nobody heard of it.
    Requests::SetBaseUrl("http://127.0.0.1:1");
    claim = *Miner::Get(MiningClickerGameControl::DoClaimDeepBox());
    CHECK(claim.code == -1);
    // Without an answer the stored depth of the chest stays, so the same chest is asked for again
    // later.
    CHECK(MineDepth()->CurrentBoxDeep == 100);
    Requests::SetBaseUrl(const_cast<Miner&>(miner)->Url());
    // Asks the server directly, as if the game's request had arrived and only the answer were
    // lost.
    CHECK(TestServer::Ask(ReceiveDeepReward, {.deep = 200})->result == DeepRespDto::Accepted);
    // The server has given this chest already, yet the game still gets its contents and moves on
    // to 200.
    claim = *Miner::Get(MiningClickerGameControl::DoClaimDeepBox());
    CHECK(claim.code == claim.Opened);
    CHECK_FALSE(claim.chest.StarChestRewards.empty());
    CHECK(MineDepth()->CurrentBoxDeep == 200);

    // Another device was there first.
    REQUIRE(*Miner::Get(mine.DoQuickMining(30)));
    TestServer::Ask(ReportDeep, {.deep = 300});
    CHECK(TestServer::Ask(ReceiveDeepReward, {.deep = 300})->result == DeepRespDto::Accepted);
    claim = *Miner::Get(MiningClickerGameControl::DoClaimDeepBox());
    CHECK(claim.code == claim.Claimed);
    // The chest is gone, but the depth moves on all the same; otherwise the game would go on
    // asking for a chest that it can't get.
    CHECK(MineDepth()->CurrentBoxDeep == 300);

    const auto ranking = TestServer::Ask(GetMiningRank);
    // The depth told by ReportDeep, not that of the rows dug here.
    CHECK(ranking->MiningDeepOwn->ConditionLong == 300);
    CHECK(ranking->MiningDeep.size() == 100);
    CHECK(ranking->MiningDeep[0].ConditionLong >= ranking->MiningDeep[1].ConditionLong);
}

TEST_CASE("Pickaxes are made while there are fewer than sixty, and the guide's promises are kept") {
    const Miner miner(0);
    // One below the sixty at which the making stops, so a single pickaxe fills the store.
    MaterialDataManager::AddMaterialCount(EnumMaterial::OreIronPickaxe, 59);
    const auto now = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
    {
        MiningClickerGameControl mine;
        CHECK(mine.GetNeedGuide());
        mine.BeginGuide();
        CHECK(mine.Field().Find({8 + 15, 0}));  // a high window shows so many rows
        const auto before = Miner::State();
        const auto found = mine.DoPickaxeMiningGuide({8, 1});
        CHECK(found.rewards.size() == 1);
        CHECK(mine.DoPickaxeMiningGuide({9, 1}).rows == 1);
        // The guide's digs touch neither the stored cells nor the stored line: what it shows is
        // played, and only its rewards are real.
        CHECK(std::get<2>(Miner::State()) == std::get<2>(before));
        CHECK(MineDepth()->CurrentLineDeep == 8);
    }
    // Puts the beginning of the present pickaxe `ago` seconds back, in place of waiting. One takes
    // 1200 seconds.
    const auto set = [&](std::int64_t ago) {
        OreInfo.Change([&](OreInfoDto& info) { info.LastTimeRefreshTiegaoDate = now - ago; });
    };
    const int gems = MaterialDataManager::GetMaterialCount(EnumMaterial::gem);
    set(1000);
    MiningClickerGameControl mine;  // whoever left the guide gets the rest
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == gems + 30);
    // 1000 seconds are too few for a pickaxe, so making the mine adds none.
    CHECK(Miner::Pickaxes() == 59);
    set(5000);
    // 5000 seconds would do for four, but only one is missing to sixty.
    CHECK(MiningClickerControl::GrantElapsedIronPickaxeRecovery() == 1);
    // Only the 1200 seconds of the pickaxe made are taken off, not the whole time that went by.
    CHECK(OreInfo.Get().LastTimeRefreshTiegaoDate == now - 5000 + 1200);
    CHECK(MiningClickerControl::GrantElapsedIronPickaxeRecovery() == 0);
    while (Miner::Pickaxes() >= 60) mine.Dig(MiningToolEnum::IronPickaxe, Miner::Next(mine.Field()));
    // At sixty nothing is being made, so the time before doesn't count: it begins when a dig
    // brings the store below sixty.
    CHECK(OreInfo.Get().LastTimeRefreshTiegaoDate >= now);  // from now on, for the sixtieth

    // The first two times bring bombs and the third brings nothing, which leaves four in all.
    for (int time = 0; time < 3; ++time)
        CHECK(MiningClickerGameControl::DoAdSuccessAddMaterial(MiningToolEnum::SuperBomb).empty() == (time == 2));
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::OreSuperBomb) == 4);
}

TEST_CASE("The mine is there while the disk is full, also on the first visit") {
    // Made before the player, so it outlives him and is in place for each of his writes.
    FaultyDisk disk;
    const Miner miner;
    disk.Set(FaultyDisk::Full);
    const auto form = OpenUIForm(EnumUIForm::MiningClickerGameSceneView);
    // Proves that opening the form did try to write; the checks after it are about what the form
    // shows in spite of that.
    CHECK(disk.Happened());
    CHECK(form->Bind<Label>("lineDeepTmp").Text().ends_with("m"));
    for (const char* button : {"deepBoxBtn", "leftAdBtn"}) form->Bind<Button>(button).Click();
    CHECK(HasUIForm(EnumUIForm::MiningQuickPage));
    engine::UIForms::CloseAll();

    MiningClickerGameControl mine;
    mine.BeginGuide();  // lets nobody out before its end
    // With the disk full the digs go on but promise nothing, since a reward that can't be stored
    // mustn't be shown as given.
    for (const std::int64_t row : {8, 9, 10, 11}) CHECK(mine.DoPickaxeMiningGuide({row, 1}).rewards.empty());
    mine.DoGuideOver();
    // Counted while the disk is still full, so the 30 gems below can only have come with the
    // delayed writes.
    const int gems = MaterialDataManager::GetMaterialCount(EnumMaterial::gem);
    disk.Set(FaultyDisk::None);
    StoreNowOrLater([] {});  // with it all that waits
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == gems + 30);
}

TEST_CASE("The mine leads to its slime's pack as long as the player doesn't have him") {
    const Miner miner;
    // Opens the form anew for each question, because the slime may have been unlocked since the
    // last time.
    const auto leads = [] {
        const auto form = OpenUIForm(EnumUIForm::MiningClickerGameSceneView);
        const bool isShown = Markup::Find(form->GetNode(), "slimeObj")->Active();
        engine::UIForms::CloseAll();
        return isShown;
    };
    CHECK(leads());
    MemberDataManager::SetTowerInfoById(SlimeIdEnum::Veinley, [](TowerDataDto& slime) { slime.Unlock = true; });
    CHECK_FALSE(leads());
}

TEST_CASE("A finger that slides a little onto the next rock, or off the last one, digs the marked one") {
    const Miner miner;
    MiningClickerGameControl().BeginGuide();  // it doesn't come again
    const auto form = OpenUIForm(EnumUIForm::MiningClickerGameSceneView);
    // Reads row 8 from a mine built from storage, so it tells what was really dug and not what the
    // form draws.
    const auto left = [] {
        const MiningClickerGameControl mine;
        std::string columns;
        for (int column = 0; column < MineField::Columns; ++column)
            if (mine.Field().IsSolid({8, column})) columns += std::to_string(column);
        return columns;
    };
    // Only column 1 is open at the start. Rock 2 lies beside it, and rock 5 is the last of the
    // row.
    REQUIRE(left() == "02345");
    Finger finger;
    finger.Frames(1);
    for (const int column : {2, 5}) {
        const Node& rock = *form->GetNode().FindAnywhere(fmt::format("ore8_{}", column));
        // A point at half the height of the rock, `beyond` units right of its edge; a negative
        // value lies inside. It is turned into world coordinates, as the finger needs them.
        const auto at = [&](float beyond) {
            return rock.WorldMatrix() * engine::Vec2{rock.LocalRect().Right() + beyond, rock.LocalRect().Center().y};
        };
        engine::Input::Press(at(-5));
        finger.Frames(1);
        // From 5 inside the edge to 10 outside: for column 2 that is over rock 3, for column 5
        // past the end of the row. The finger is let go there.
        engine::Input::Move(at(10));
        finger.Frames(1);
        engine::Input::Release();
        finger.Frames(40);  // until all is shown
    }
    // Rocks 2 and 5 are gone. Rock 3 is still there, although the finger was lifted above it.
    CHECK(left() == "034");
    form->Close();
}

TEST_CASE("A mine whose window is pulled shows the line to dig at, and ore down to its edge") {
    const Miner miner;
    // Kept to be put back at the end, since the size of the screen is shared with the tests that
    // follow.
    const engine::Vec2 before = engine::Screen::Pixels();
    Adapter::AdaptUI({});  // only another size than this one is news
    const auto form = OpenUIForm(EnumUIForm::MiningClickerGameSceneView);
    const Node& window = *Markup::Find(form->GetNode(), "mineralScrollRect");
    // Bottom and top in world coordinates, so that nodes with different parents can be compared.
    const auto heights = [](const Node& node) {
        const engine::Affine matrix = node.WorldMatrix();
        return std::pair((matrix * engine::Vec2{0, node.LocalRect().y}).y,
                         (matrix * engine::Vec2{0, node.LocalRect().Top()}).y);
    };
    // A tall window, a short one and one between, in one open form: each change has to be followed
    // without opening it again.
    for (const engine::Vec2 pixels : {engine::Vec2{1125, 3400}, {1125, 1940}, {1125, 2436}}) {
        engine::Screen::SetPixels(pixels);
        Adapter::AdaptUI({});
        engine::App::Frame(0.1f);
        const auto [bottom, top] = heights(window);
        const Node* line = form->GetNode().FindAnywhere("ore8_0");
        REQUIRE(line);
        CHECK(heights(*line).first > bottom);
        // One unit of tolerance for rounding.
        CHECK(heights(*line).second <= top + 1);
        // Begins at the top of the window, so finding no ore fails the check below. The loop
        // follows column 0 down from row 8 until a row has no node, and keeps the bottom of the
        // last one.
        float lowest = top;
        for (int row = 8; const Node* ore = form->GetNode().FindAnywhere(fmt::format("ore{}_0", row)); ++row)
            lowest = heights(*ore).first;
        CHECK(lowest <= bottom);
    }
    form->Close();
    engine::Screen::SetPixels(before);
    Adapter::AdaptUI({});
}
