/*
 * Plays through starts and saves by hand in which the player's file on the device and the copy in
 * the cloud disagree, or one of them is missing, damaged, older or unreadable. Saved begins at
 * home with 500 coins; a test changes the cloud or the file, starts again, answers the forms that
 * come up and counts the coins, whose number tells which save has won. Where a copy has to be one
 * that this device hasn't learned of, the tests put the earlier KnownCopy back after uploading it.
 */
#include <doctest/doctest.h>

#include <fstream>

#include "Launched.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Deployment.h"
#include "net/archive/BuiltinDataComponent.h"
#include "net/archive/QCloudController.h"

using namespace kelvrax;
using engine::Task;

namespace {

// The bytes come by value because the coroutine still needs them after its first wait, when a
// caller's temporary would be gone. done is written at the very end, so it has to live until then;
// a refused commit leaves it false, and PutThere fails.
Task<> Put(rec::Bytes bytes, bool* done) {
    auto& cloud = QCloudController::Instance();
    co_await cloud.RefreshTempCredential();
    *done = co_await cloud.CommitDataWithData(std::move(bytes));
}

// A player who has 500 coins on this device, and what lies in the cloud for them.
struct Saved : Launched {
    Saved() {
        REQUIRE(ComesHome());
        SetCoins(500);
    }
    static void SetCoins(int coins) {
        MemberInfo::Change([coins](MemberInfoDto& member) { member.CoinsRes = coins; });
    }
    static void PutThere(rec::Bytes bytes) {
        bool done = false;
        Put(std::move(bytes), &done).Start();
        REQUIRE(Comes([&] { return done; }));
    }
    // By somebody who has played more there. This device doesn't learn of it.
    static void SaveElsewhere(int coins) {
        SetCoins(coins);
        // Assembled while the coins are those of the other device; afterwards this one goes back
        // to its 500.
        OriginalGameData file = AssembleDataUtil::Assemble();
        file.DeviceUniqueIdentifier = "another one";
        // Far ahead of this device's own version, as if much more had been played there.
        file.VersionNo += 1000;
        SetCoins(500);
        // The upload is made from here and would leave its copy known here, so the number from
        // before is put back afterwards.
        const std::int64_t known = QCloudController::KnownCopy();
        PutThere(AssembleDataUtil::AssembleSaveData(file));
        QCloudController::SetKnownCopy(known);
    }
    static bool SaysSo() {
        BuiltinDataComponent::Instance().Update(1);  // as each frame does
        return QCloudController::Instance().Outdated() && HasUIForm(EnumUIForm::Disconnect);
    }
    void StartAgain() {
        Start();
        REQUIRE(Reaches("ProcedureCheckDataVersion"));
    }
    static int Coins() {
        // Coins mean something once a save has been chosen and loaded, so home comes first.
        // Nothing is tapped on the way: a question left open makes this fail.
        REQUIRE(Reaches("ProcedureHome"));
        return static_cast<int>(MemberDataManager::GetMemberCoin());
    }
};

}  // namespace

TEST_CASE("After another device has saved, the player chooses whose save counts") {
    Saved game;
    game.SaveElsewhere(900);
    auto& saving = BuiltinDataComponent::Instance();
    saving.ImmediateExecutionSaveGameData();
    CHECK(game.Comes(game.SaysSo));
    // Once outdated, neither an immediate save nor a long stretch of time may get another one
    // through, or it would overwrite what the other device has saved.
    saving.ImmediateExecutionSaveGameData();
    saving.Update(1000);
    CHECK_FALSE(saving.IsRecoverSuccess());  // it rests

    game.StartAgain();
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::ArchiveConflict); }));
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));   // that went with the sign-in
    // Closed without a choice, the question has to come back, or the taps below would find no
    // button.
    GetUIForm(EnumUIForm::ArchiveConflict)->Close();  // that is no answer
    // doctest runs the case from its top for each subcase, so each answer meets a fresh conflict.
    SUBCASE("The cloud's") {
        REQUIRE(game.Tap("btnUseServer"));
        CHECK(game.Coins() == 900);
    }
    SUBCASE("This one's, which is then in the cloud too") {
        REQUIRE(game.Tap("btnUseDevice"));
        CHECK(game.Coins() == 500);
        // The second start must get home without asking again, which it can if the chosen save has
        // replaced the other one in the cloud.
        game.StartAgain();
        CHECK(game.Coins() == 500);
    }
    SUBCASE("This one's, though the game ends before it is there") {
        const std::int64_t known = QCloudController::KnownCopy();
        REQUIRE(game.Tap("btnUseDevice"));
        // The changed number shows that the answer has been noted. The game starts again right
        // then, without waiting for home, and must neither ask again nor take the 900.
        REQUIRE(game.Comes([known] { return QCloudController::KnownCopy() != known; }));
        game.StartAgain();
        CHECK(game.Coins() == 500);
    }
}

TEST_CASE("Who saves by hand hears of another device that has saved, too") {
    Saved game;
    game.SaveElsewhere(900);
    OpenUIForm(EnumUIForm::HomeSettingCNS);
    REQUIRE(game.Tap("_btnCloud"));
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::UITip); }));
    CHECK(game.Comes(game.SaysSo));
}

TEST_CASE("Who saves by hand after a save whose answer got lost isn't told of another device") {
    Saved game;
    auto& saving = BuiltinDataComponent::Instance();
    // One save has to get through first, so that device and cloud agree before the answer of the
    // next is lost.
    REQUIRE(game.Comes([&] {
        saving.Update(1);
        return saving.IsRecoverSuccess();
    }));
    // The copy arrives but the device goes on with the number from before it, just as if the
    // answer had never come. Unlike in SaveElsewhere, the file keeps this device's identifier.
    const std::int64_t known = QCloudController::KnownCopy();
    game.PutThere(AssembleDataUtil::AssembleSaveData(AssembleDataUtil::Assemble()));
    QCloudController::SetKnownCopy(known);
    OpenUIForm(EnumUIForm::HomeSettingCNS);
    REQUIRE(game.Tap("_btnCloud"));
    // Waits for either outcome, so that a wrong message is found by the check below and not by
    // running out of time.
    REQUIRE(game.Comes([&] { return game.SaysSo() || HasUIForm(EnumUIForm::UITip); }));
    CHECK_FALSE(HasUIForm(EnumUIForm::Disconnect));
}

TEST_CASE("What the player saves by hand is what they recover, also as the first copy") {
    Saved game;
    OpenUIForm(EnumUIForm::HomeSettingCNS);
    REQUIRE(game.Tap("_btnCloud"));
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::UITip); }));
    // Changed after the save, so that 500 at the end can come from nowhere but the copy.
    game.SetCoins(3);
    REQUIRE(game.Tap("recoverButton"));
    REQUIRE(game.Tap("_btnConfirm"));
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    game.StartAgain();
    CHECK(game.Coins() == 500);
}

TEST_CASE("A device without the player's file takes the copy in the cloud") {
    Saved game;
    game.PutThere(AssembleDataUtil::AssembleSaveData(AssembleDataUtil::Assemble()));
    game.ForgetPlayers();
    game.StartAgain();
    CHECK(game.Coins() == 500);
}

TEST_CASE("A copy without the player in it replaces nothing by itself, however new it looks") {
    Saved game;
    OriginalGameData file = AssembleDataUtil::Assemble();
    file.VersionNo += 1000;
    // By its version alone this copy would win, but the player's own collection is missing from
    // it. The start has to ask instead of taking it.
    file.Collations.erase(MemberInfoDto::Stored);
    game.PutThere(AssembleDataUtil::AssembleSaveData(file));
    game.StartAgain();
    REQUIRE(game.Tap("btnUseDevice"));
    CHECK(game.Coins() == 500);
}

TEST_CASE("Who comes back without any save gets everything anew, though the server remembers the codes of old gifts") {
    Saved game;
    const std::string old = RewardUtil::GetUniqCode("gift");
    game.ForgetPlayers();
    game.Start();
    REQUIRE(game.Reaches("ProcedureScene"));
    // The new player's gift needs a new code: under the old one the server would take it for a
    // gift that it has already given.
    CHECK(RewardUtil::GetUniqCode("gift") != old);
}

TEST_CASE("Whose file can't be opened goes on with the copy in the cloud, and nothing is thrown away") {
    Saved game;
    game.PutThere(AssembleDataUtil::AssembleSaveData(AssembleDataUtil::Assemble()));
    // Closed before the file is spoiled, so that the next start has to open it again.
    DBComponent::Close();
    const auto file = engine::SaveFolder::Get() / ("kelvrax_" + CurrentUserInfoManager::Instance().MemberNo + ".db");
    SUBCASE("damaged") {
        std::ofstream(file) << "no database";
    }
    SUBCASE("out of reach") {
        std::filesystem::remove(file);
        // A folder under the file's name exists but can't be opened as a database.
        std::filesystem::create_directory(file);
    }
    game.Start();
    REQUIRE(game.Tap("_btnConfirm"));  // once more doesn't help
    REQUIRE(game.Tap("_btnCancel"));
    CHECK(game.Coins() == 500);
    const auto isKept = [&](const auto& entry) { return entry.path().string().starts_with(file.string() + "."); };
    // The file that can't be opened is set aside under its old name with a dot and something more.
    // Exactly one such entry shows that it was kept, and that the second try made no further one.
    CHECK(std::ranges::count_if(std::filesystem::directory_iterator(engine::SaveFolder::Get()), isKept) == 1);
}

TEST_CASE("Who can't be read on this device is asked before the copy in the cloud takes their place") {
    Saved game;
    game.PutThere(AssembleDataUtil::AssembleSaveData(AssembleDataUtil::Assemble()));
    DBComponent::DeleteAll4CollectionName(MemberInfoDto::Stored);
    // The collection now has an entry that is no player. That differs from an empty one: there was
    // somebody here, so the copy may not step in without asking.
    StoredCollection::Named(MemberInfoDto::Stored).Insert({{1, "no record"}});
    game.StartAgain();
    REQUIRE(game.Tap("btnUseServer"));
    CHECK(game.Coins() == 500);
}

TEST_CASE("What this device has played since its last save stays") {
    Saved game;
    game.PutThere(AssembleDataUtil::AssembleSaveData(AssembleDataUtil::Assemble()));
    // Earned after the upload, so the file is ahead of a copy that this device knows, and no
    // question is due.
    game.SetCoins(700);
    game.StartAgain();
    CHECK(game.Coins() == 700);
}

TEST_CASE("A file that has become older than this device's own copy gives way to it, and the player is told") {
    Saved game;
    const auto folder = engine::SaveFolder::Get();
    const auto file = folder / ("kelvrax_" + CurrentUserInfoManager::Instance().MemberNo + ".db");
    const std::string earlier = folder / "earlier";
    // The file as it was with 500 coins, kept aside to take the place of the later one.
    DBComponent::File().CopyTo(earlier, engine::Deployment::Text("DatabasePassword"));
    game.SetCoins(700);
    game.PutThere(AssembleDataUtil::AssembleSaveData(AssembleDataUtil::Assemble()));
    // The session ends and the database is closed before the files are swapped, so that nothing of
    // the 700 coins is written into the older one.
    engine::App::EndSession();
    DBComponent::Close();
    std::filesystem::rename(earlier, file);
    game.StartAgain();
    REQUIRE(game.Tap("_btnConfirm"));
    CHECK(game.Coins() == 700);
}

TEST_CASE("A copy that this game can't read, or only a later one, isn't taken for none") {
    Saved game;
    SUBCASE("damaged") {
        game.PutThere("no archive");
    }
    SUBCASE("of a later version") {
        // The version stored with the player is what marks the copy as coming from a later game.
        MemberInfo::Change([](MemberInfoDto& member) { member.Version = "99.0"; });
        game.PutThere(AssembleDataUtil::AssembleSaveData(AssembleDataUtil::Assemble()));
    }
    game.StartAgain();
    // The start has to stop here with a message. Taken for no copy at all, it would let the game
    // go on home with the device's save.
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    CHECK(engine::Procedure::CurrentName() == "ProcedureCheckDataVersion");
}

TEST_CASE("Two saves at once aren't taken for those of two devices") {
    Saved game;
    int saved = 0, answered = 0;
    // Counts ends apart from successes, so that a refused save shows up as a wrong number instead
    // of a wait that never ends.
    const auto save = [](int& done, int& ended) -> Task<> {
        const bool there = co_await QCloudController::Instance().CommitData();
        done += there;
        ++ended;
    };
    game.PutThere(AssembleDataUtil::AssembleSaveData(AssembleDataUtil::Assemble()));  // the key to it is here now
    save(saved, answered).Start();
    save(saved, answered).Start();
    REQUIRE(game.Comes([&] { return answered == 2; }));
    CHECK(saved == 2);
}

TEST_CASE("The store channel can keep the copy as well") {
    Saved game;
    engine::Deployment::Set("ArchiveStore", "channel");
    // Empty before the save begins, false while it runs or when it was refused, and true once it
    // is there.
    std::optional<bool> saved;
    const auto save = [](std::optional<bool>& done) -> Task<> {
        done = false;
        const bool there = co_await BuiltinDataComponent::Instance().CommitData4Player();
        done = there;
    };
    save(saved).Start();
    REQUIRE(game.Comes([&] { return saved == true; }));
    game.ForgetPlayers();
    game.StartAgain();
    CHECK(game.Coins() == 500);
    game.SetCoins(700);
    // The channel still holds 500, so 700 shows that the newer file on the device wins here as
    // well.
    game.StartAgain();
    CHECK(game.Coins() == 700);
    // The setting outlives this test, and the others count on the cloud.
    engine::Deployment::Set("ArchiveStore", "cloud");
}
