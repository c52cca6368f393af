/*
 * Plays pinball rounds through the game's real form and compares what the screen shows, what is
 * stored and what the server counts. PinballPlayer hands out orbs, opens the form, runs frames
 * until a condition holds and reads the chests' hits from the progress bars or from storage.
 * FaultyDisk makes storing fail for a chosen stretch, so the order of its Set calls and the
 * launches decides what a case proves. Several cases then restart the game or enter it again, to
 * see what has lasted.
 */
#include "FaultyDisk.h"
#include "data/player/rewards/Trade.h"
#include "engine/app/App.h"
#include "engine/ui/Markup.h"
#include "framework/storage/StoreNowOrLater.h"
#include "minigames/hall/GamePlayer.h"
#include "minigames/pinball/PinballMachineView.h"

using namespace kelvrax;

namespace {

struct PinballPlayer : GamePlayer {
    explicit PinballPlayer(int orbs) : GamePlayer("2026-05-12 12:00:00") {
        Enter("dragon");
        Own(EnumMaterial::MagicOrbs, orbs);
    }
    void Open() { REQUIRE(OpenUIForm(EnumUIForm::DragonNestPinballUi)); }
    // The view is looked up anew at each call and nothing is tested for null, so the form has to
    // be open whenever this is used.
    static PinballMachineView& Machine() {
        engine::Node& screen = GetUIForm(EnumUIForm::DragonNestPinballUi)->GetNode();
        return *engine::Markup::Find(screen, "machineView")->Get<PinballMachineView>();
    }
    // The bars hold shares, so each is multiplied by its chest's hit count: with a count of 20, a
    // share of 0.35 gives 7 hits. Rounding keeps a float just below 7 from being cut to 6.
    static int SeenHits() {
        int hits = 0;
        for (const auto& [place, chest] :
             {std::pair("boxHigh", PinballChests::Yellow), {"boxLow", PinballChests::Purple}}) {
            const View* box = Machine().Find<List<PinballChests::Tier>>(place)->Views().front();
            const float share = box->Find<engine::Bar>("progressSlider")->Value();
            hits += static_cast<int>(std::lround(share * static_cast<float>(PinballChests::GetHitCount(chest))));
        }
        return hits;
    }
    static int StoredHits() {
        return PinballChests::Get(PinballChests::Yellow).hits + PinballChests::Get(PinballChests::Purple).hits;
    }
    // Tests the condition before each frame, so one that also launches does this once per frame.
    // The limit of 6000 frames of 0.02 seconds is two minutes of game time, after which it returns
    // false and leaves the failure to the caller. Waiting for the running requests after each
    // frame keeps the game from racing ahead of its answers.
    static bool Comes(const std::function<bool()>& condition) {
        for (int frame = 0; frame < 6000; ++frame) {
            if (condition()) return true;
            engine::App::Frame(0.02f);
            engine::App::FrameEnd();
            HttpPeer::WaitFor([] { return !engine::Http::Running(); });
        }
        return false;
    }
    // Shoots all orbs, and looks away whatever their rounds bring.
    static void PlayOn() {
        const auto isOver = [] {
            Machine().TryLaunch();
            for (const EnumUIForm form : {EnumUIForm::DragonCongratulations, EnumUIForm::DragonSlotMachine})
                if (auto* open = GetUIForm(form)) open->Close("");
            // Both halves are needed: the orbs are used up while the last balls still fly, and
            // between two rounds nothing flies though orbs are left.
            return !Machine().IsRoundInProgress() && !Machine().HasEnoughMaterialForLaunch();
        };
        REQUIRE(Comes(isOver));
    }
};

}  // namespace

TEST_CASE("rounds end when the orbs do: each ball is paid, and the server counts what the screen does") {
    PinballPlayer player(4);
    player.Open();
    PinballPlayer::PlayOn();
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::MagicOrbs) == 0);
    // Read before the requests settle and the player enters again; read afterwards, it would be
    // compared with itself.
    const std::int64_t seen = MiniGame::Get("dragon").Points();
    HttpPeer::Settle();
    GamePlayer::Enter("dragon");
    CHECK(MiniGame::Get("dragon").Points() == seen);
}

TEST_CASE("full chests open after the round, each once, also when the game ends meanwhile") {
    PinballPlayer player(30);
    // The chest starts with as many hits as it needs, so its opening doesn't depend on where the
    // balls land.
    PinballChests::Set(PinballChests::Yellow, {PinballChests::GetHitCount(PinballChests::Yellow), 1});
    player.Open();
    const auto before = GiftShop::Goods();
    REQUIRE(PinballPlayer::Comes([] {
        PinballPlayer::Machine().TryLaunch();
        return HasUIForm(EnumUIForm::DragonCongratulations);
    }));
    const auto after = GiftShop::Goods();
    CHECK(after.size() > before.size());
    // The form that shows the chest's content is still open, yet the goods are given and the hits
    // are back at 0. That is why a restart at this moment can't open the chest again.
    CHECK(PinballChests::Get(PinballChests::Yellow).hits == 0);
    player.Restart();
    CHECK(PinballChests::Get(PinballChests::Yellow).hits == 0);
}

TEST_CASE("what the slot machine draws is the player's before it turns, also while the disk is full") {
    FaultyDisk disk;
    for (const auto fault : {FaultyDisk::None, FaultyDisk::Full}) {
        CAPTURE(fault);
        PinballPlayer player(60);
        player.Open();
        REQUIRE(PinballPlayer::Comes([&] {
            // Shots need a working disk, so the fault begins only when no more can be launched and
            // lasts until the slot machine shows.
            disk.Set(PinballPlayer::Machine().CanLaunchMore() ? FaultyDisk::None : fault);
            PinballPlayer::Machine().TryLaunch();
            if (auto* chest = GetUIForm(EnumUIForm::DragonCongratulations)) chest->Close("");
            return HasUIForm(EnumUIForm::DragonSlotMachine);
        }));
        // Room on the disk comes first, then the empty store that lets the waiting ones through,
        // then the restart, which keeps only what was written.
        disk.Set(FaultyDisk::None);
        StoreNowOrLater([] {});  // what waits comes first
        player.Restart();
        const std::int64_t known = MiniGame::Get("dragon").Points();
        HttpPeer::Settle();
        OpenTrades::SendAgain();  // the game may have ended before an answer came
        HttpPeer::Settle();
        GamePlayer::Enter("dragon");
        CHECK(MiniGame::Get("dragon").Points() == known);
    }
}

TEST_CASE("hits on the chests are stored while their balls still fly, or as soon as the disk has room again") {
    FaultyDisk disk;
    PinballPlayer player(15);
    player.Open();
    const auto isHit = [] {
        PinballPlayer::Machine().TryLaunch();
        return PinballPlayer::SeenHits() > 0;
    };
    REQUIRE(PinballPlayer::Comes(isHit));
    CHECK(PinballPlayer::StoredHits() == PinballPlayer::SeenHits());
    disk.Set(FaultyDisk::Full);
    // Nothing is launched in this condition, so the hit has to come from balls that were already
    // flying when the disk became full.
    CHECK(PinballPlayer::Comes([] { return PinballPlayer::SeenHits() > PinballPlayer::StoredHits(); }));
    disk.Set(FaultyDisk::None);
    PinballPlayer::PlayOn();
    const int seen = PinballPlayer::SeenHits();
    player.Restart();
    CHECK(PinballPlayer::StoredHits() == seen);
}

TEST_CASE("a shot that couldn't be stored costs nothing, and the next one flies") {
    FaultyDisk disk;
    PinballPlayer player(2);
    player.Open();
    disk.Set(FaultyDisk::Full);
    PinballPlayer::Machine().TryLaunch();
    // Without Happened() this could hold right after the tap, before the round has even tried to
    // store its shot.
    CHECK(PinballPlayer::Comes([&] { return disk.Happened() && !PinballPlayer::Machine().IsRoundInProgress(); }));
    disk.Set(FaultyDisk::None);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::MagicOrbs) == 2);
    PinballPlayer::PlayOn();
}
