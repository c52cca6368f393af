// The game is killed again and again while it pays, gives and delivers, and now and then one of its two files loses its
// end. Whatever comes of it, players own what their own file has booked, and the server counts the same.
#include <doctest/doctest.h>

#include <random>

#include "Launched.h"
#include "data/player/Records.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/Grant.h"
#include "net/store/CNSApi.h"
#include "store/QuickPayManager.h"

using namespace kelvrax;
namespace fs = std::filesystem;

namespace {

constexpr int Gem = EnumMaterial::gem;

// Without getsIt the payment goes through but is dropped unused, so both outcomes are in play when
// the game is killed.
engine::Task<> Buy(int price, bool getsIt) {
    auto paid = co_await Wallet::Pay(Gem, price, "shop");
    if (paid && getsIt) paid.Use([] {});
}

// Files whose names begin alike, as they were at some moment.
class Moment {
public:
    // Copies at once whatever begins with the name, so files that lie next to a database under its
    // name come along with it.
    Moment(fs::path folder, std::string name) : folder_(std::move(folder)), name_(std::move(name)) {
        for (const fs::path& file : Files()) fs::copy_file(file, copies_ / file.filename().string());
    }
    void Restore() const {
        // Files that have appeared since must go too, as they wouldn't fit the older ones, and
        // copy_file refuses to write over a file that exists.
        for (const fs::path& file : Files()) fs::remove(file);
        for (const auto& file : fs::directory_iterator(copies_.Path()))
            fs::copy_file(file, folder_ / file.path().filename());
    }

private:
    std::vector<fs::path> Files() const {
        // Gathered first, so that Restore doesn't remove files from a folder that it is still
        // walking through.
        std::vector<fs::path> files;
        for (const auto& file : fs::directory_iterator(folder_))
            if (file.path().filename().string().starts_with(name_)) files.push_back(file);
        return files;
    }
    const fs::path folder_;
    const std::string name_;
    const TemporaryFolder copies_;
};

struct Player : Launched {
    Player() {
        REQUIRE(ComesHome());
        Give(3000);  // from now on the server knows the file
        HttpPeer::Settle();
        // Restart hands over the path of the server's file, and OfServer needs its folder later.
        server.Restart([this](const fs::path& file) { serverFolder = file.parent_path(); });
        GoOn();
    }
    void Give(int gems) {
        // Gifts and orders share a counter that isn't set back with the files, so a code from
        // before a loss is not given out again.
        Grant gift({}, fmt::format("gift.{}", ++gifts_));
        gift.Add(Gem, gems);
        gift.Commit();
    }
    void Order() {
        const std::string order = fmt::format("order.{}", ++gifts_);
        CNSApi::QuickOrderCallback.Send({order, "cp", rec::ToJson(QuickOrderInfoDto{"5"}), 6});
        // About half of the orders are also delivered from here, besides the callback. The same
        // order then arrives by two ways and may count once.
        if (chance() % 2) QuickPayManager::DoShipping("5", order).Start();
    }
    // Of five draws one orders, two give and two pay, each gift or payment being 1 to 900 gems. A
    // payment runs on in running after this returns, so the kill can catch it halfway; one in four
    // is never used.
    void DoSomething(engine::Routines& running) {
        const int gems = 1 + static_cast<int>(chance() % 900);
        switch (chance() % 5) {
            case 0:
                return Order();
            case 1:
            case 2:
                return Give(gems);
            default:
                running.Start(Buy(gems, chance() % 4));
        }
    }
    static auto OfPlayer() { return std::make_unique<Moment>(engine::SaveFolder::Get(), "kelvrax_"); }
    auto OfServer() const { return std::make_unique<Moment>(serverFolder, "server.db"); }
    // Who is told of a loss says so.
    void GoOn() {
        Connect();
        Start();
        REQUIRE(Comes([] {
            if (engine::UIForm* told = GetUIForm(EnumUIForm::Disconnect)) told->Close("");
            return engine::Procedure::CurrentName() == "ProcedureHome";
        }));
        // Several rounds of open orders and syncing, so that whatever the loss has left unsettled
        // between game and server is settled before anything is counted.
        for (int tick = 0; tick < 4; ++tick) {
            CNSController::CheckUnDeliveredOrders().Start();
            MaterialSync::Instance().OnTick();
            HttpPeer::Settle();
        }
    }

    // A fixed seed, so each run draws the same numbers.
    std::mt19937 chance{1};
    fs::path serverFolder;

private:
    int gifts_ = 0;
};

}  // namespace

TEST_CASE(
    "Whenever the game is killed, and whichever file loses its end: what the player's file has booked is theirs") {
    Player player;
    for (int round = 0; round < 9; ++round) {
        CAPTURE(round);
        // Rounds 0, 3 and 6 lose nothing but the running game, 1, 4 and 7 the end of the player's
        // file, and 2, 5 and 8 that of the server's.
        std::unique_ptr<Moment> here, there;  // what is left of both
        {
            engine::Routines running;
            // There are 3 to 10 things to do and the loss falls on one of the first three, so it
            // happens in each round and is mostly followed by more that gets lost.
            const int things = 3 + static_cast<int>(player.chance() % 8), loss = static_cast<int>(player.chance() % 3);
            for (int thing = 0; thing < things; ++thing) {
                player.DoSomething(running);
                // Between 0 and 19 frames pass, so that payments are cut off at different stages.
                int frames = static_cast<int>(player.chance() % 20);
                Launched::Comes([&] { return frames-- == 0; });
                if (thing != loss) continue;
                if (round % 3 == 1) here = Player::OfPlayer();
                if (round % 3 == 2) {
                    // The server's files are copied when no request is under way.
                    HttpPeer::Settle();
                    there = player.OfServer();
                }
            }
            // Copied before the session ends and put back after the file is closed: what an
            // orderly end still writes is undone, as a killed game wouldn't have written it.
            if (!here) here = Player::OfPlayer();  // as it is when the game is killed
            engine::App::EndSession();
            DBComponent::Close();
            here->Restore();
        }
        // The older files are put in place from within Restart, not under a server that is at
        // work.
        player.server.Restart([&](const fs::path&) {
            if (there) there->Restore();
        });
        player.GoOn();
        const MtInAllDto& booked = Records<&MtInAllDto::Mid>::Find(std::to_string(Gem));
        const int gems = MaterialDataManager::GetMaterialCount(Gem, true);
        // The file's own bookkeeping is the measure: with 3000 booked in all and 900 used, 2100
        // must be there, and the server has to name the same number below.
        CHECK(gems == booked.All - booked.Used);
        CHECK(TestServer::Ask(MaterialRemoteApi::Gets, {"7", {MaterialDataManager::AssetCode(Gem)}})
                  ->front()
                  .leftInTime == gems);
    }
}
