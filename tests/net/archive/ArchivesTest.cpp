/*
 * Puts a player's save through its ways off the device and back: the cloud copy, the server's
 * copy, one copy for a store channel, and the restore that writes a copy into the local database.
 * A test builds a Player, which signs in and fills the file with known values, makes a copy, and
 * then changes the data, the user or the server's state before it pulls or restores. Result turns
 * the coroutines into plain calls, so the steps follow strictly in the order written. Controllers
 * and the signed-in user are singletons, so a test that changes the user id changes it for the
 * calls after it.
 */
#include <doctest/doctest.h>

#include <atomic>

#include "PlayerFile.h"
#include "TestServer.h"
#include "data/EnumMaterial.h"
#include "data/player/AccountDataManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/GameTables.h"
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "framework/encoding/EncodeUtility.h"
#include "net/archive/ArchiveBackend.h"
#include "net/archive/ArchiveRestore.h"
#include "net/archive/ChannelArchive.h"
#include "net/archive/QCloudController.h"
#include "net/archive/ServerArchive.h"

using namespace kelvrax;

namespace {

// A collection that a restore doesn't bring back: it is empty after a successful one, and still
// holds its one record after a refused one.
struct Ranking : StoredRecord {
    static constexpr const char* Stored = "Vantor_LeaderBoardDataDto";
    std::int32_t Place = 0;
    FIELDS_AFTER(StoredRecord, Place)
};

const Value<int> cards{"cards"};

// Runs a task to its end and hands out its value. The task and the pointer go in as parameters
// because a coroutine's frame keeps those, and REQUIRE ends the test if no value arrives, so the
// optional is not read while empty.
template <class T>
T Result(engine::Task<T> task) {
    std::optional<T> result;
    const auto keep = [](engine::Task<T> awaited, std::optional<T>* to) -> engine::Task<> {
        *to = co_await std::move(awaited);
    };
    keep(std::move(task), &result).Start();
    REQUIRE(HttpPeer::WaitFor([&] { return result.has_value(); }));
    return *result;
}

struct Player : TestServer, PlayerFile {
    Player() {
        SignIn("ann");
        AccountDataManager::Change([](MemberAccountDto& account) { account.GoogleUserId = "ann"; });
        MemberInfo::Change([](MemberInfoDto& member) { member.CoinsRes = 500; });
        cards.Set(3);
        Collection<Ranking>::Add({});
    }
};

}  // namespace

TEST_CASE("a file comes back from the cloud as it was, without what is no part of a copy") {
    Player player;
    auto& cloud = QCloudController::Instance();
    CHECK(Result(cloud.RefreshTempCredential()));
    // The outer optional says whether the cloud answered, the inner one whether there is a copy.
    // The doubled parentheses are needed because doctest can't take an && apart.
    const auto none = Result(cloud.PullData());
    CHECK((none && !none->bytes));
    const int version = DBComponent::GetDataVersion();
    const std::string archiveId = AccountDataManager::Get()->ArchiveId;
    CHECK(Result(cloud.CommitData()));

    // All of this comes after the commit, so the restore has to undo it: coins from 1 back to 500,
    // cards from 9 back to 3, and an order that the copy doesn't have has to go.
    MemberInfo::Change([](MemberInfoDto& member) { member.CoinsRes = 1; });
    cards.Set(9);
    Collection<OrderRecord>::Add({});
    const auto copy = Result(cloud.PullData());
    REQUIRE((copy && copy->bytes));
    // The restored account takes the id of whoever is signed in now, while its ArchiveId stays
    // that of the copy.
    CurrentUserInfoManager::Instance().UserId = "bob";
    CHECK(ArchiveRestore::PullGooglePlayGameDataCallback4AccountBelongs(AssembleDataUtil::ReadSaveData(*copy->bytes)));
    CHECK(DBComponent::GetDataVersion() == version);
    CHECK(MemberInfo::Get().CoinsRes == 500);
    CHECK(cards.Get() == 3);
    CHECK(Collection<OrderRecord>::All().empty());
    CHECK(Collection<Ranking>::All().empty());
    CHECK(AccountDataManager::Get()->ArchiveId == archiveId);
    CHECK(AccountDataManager::Get()->GoogleUserId == "bob");

    CurrentUserInfoManager::Instance().UserId = "ann";
    CHECK(Result(cloud.DeleteData()));
    const auto gone = Result(cloud.PullData());
    CHECK((gone && !gone->bytes));
}

TEST_CASE("a save whose answer got lost doesn't end the saving, another device's does") {
    Player player;
    ArchiveBackend& backend = ArchiveBackend::Instance();
    const auto push = [&] { return Result(backend.Push()); };
    CHECK(push());
    const std::int64_t known = QCloudController::KnownCopy();
    CHECK(push());
    // Puts the device back to what it knew before the second push, as if that answer had got lost.
    // The newer copy in the cloud is its own, so the next push must still go through.
    QCloudController::SetKnownCopy(known);
    CHECK(push());
    CHECK_FALSE(backend.Outdated());

    OriginalGameData other = AssembleDataUtil::Assemble();
    // Same known copy as above, but now the newer one in the cloud names another device, and that
    // alone has to turn the push down.
    other.DeviceUniqueIdentifier = "another one";
    CHECK(Result(QCloudController::Instance().CommitDataWithData(AssembleDataUtil::AssembleSaveData(other))));
    QCloudController::SetKnownCopy(known);
    CHECK_FALSE(push());
    CHECK(backend.Outdated());
}

TEST_CASE("after a restore no code comes twice, and what another server hasn't heard of yet is kept for its player") {
    struct Elsewhere {
        // The destructor also runs when a REQUIRE throws, so the setting doesn't reach later
        // tests.
        Elsewhere() { engine::Deployment::Set("GameServer", "https://elsewhere"); }
        ~Elsewhere() { engine::Deployment::Set("GameServer", ""); }
    };
    Player player;
    const Elsewhere elsewhere;
    LoadGameTables();
    // This copy has neither the gem change nor the trade made below, while the later one has both.
    // Restoring the first must keep the local ones and restoring the second must not double them,
    // so 50 gems and one trade are right each time.
    const OriginalGameData copy = AssembleDataUtil::Assemble();
    const std::string before = RewardUtil::GetUniqCode("box");
    Collection<AssetChangeHisDto>::Add(ToChange(EnumMaterial::gem, 50, before));
    Collection<OpenTradeDto>::Add({{}, "/test", "question", "{}"});
    const OriginalGameData later = AssembleDataUtil::Assemble();

    std::set<std::string> codes{before};
    // The same copy comes twice in a row, because a counter that simply went back with the copy
    // would give the same code again. With the one from before, four different codes come out.
    for (const OriginalGameData* archive : {&copy, &copy, &later}) {
        REQUIRE(ArchiveRestore::PullGooglePlayGameDataCallback4Trans(*archive, 7));
        CHECK(DBComponent::GetDataVersion() == 7);
        CHECK(codes.insert(RewardUtil::GetUniqCode("box")).second);
        CHECK(MaterialSync::OpenChange(EnumMaterial::gem) == 50);
        CHECK(Collection<OpenTradeDto>::All().size() == 1);
    }
    // The open change is ann's, so it must not pass to the next user.
    CurrentUserInfoManager::Instance().UserId = "bob";
    REQUIRE(ArchiveRestore::PullGooglePlayGameDataCallback4Trans(copy, 7));
    CHECK(MaterialSync::OpenChange(EnumMaterial::gem) == 0);
}

TEST_CASE("a copy with damage in it changes nothing") {
    const Player player;
    OriginalGameData damaged = AssembleDataUtil::Assemble();
    damaged.VersionNo = 99;
    // One unreadable document is enough to refuse the whole copy. Version 99 would show up below
    // if the restore had begun to write.
    damaged.Collations["Vantor_OrderRecord"] = {rec::Bytes("no document")};
    const int version = DBComponent::GetDataVersion();
    CHECK_FALSE(ArchiveRestore::PullGooglePlayGameDataCallback4Trans(damaged, 99));
    CHECK(DBComponent::GetDataVersion() == version);
    CHECK(MemberInfo::Get().CoinsRes == 500);
    CHECK(Collection<Ranking>::All().size() == 1);
    // The first two bytes mark gzip data, so this isn't read as plain JSON and fails when it is
    // unpacked.
    CHECK_THROWS(AssembleDataUtil::ReadSaveData("\x1F\x8Bno archive"));
}

TEST_CASE("the server hears once in a sign-in that a player's copy can't be read") {
    const Player player;
    auto& cloud = QCloudController::Instance();
    REQUIRE(Result(cloud.RefreshTempCredential()));
    REQUIRE(Result(cloud.CommitDataWithData("\x1F\x8Bno archive")));
    std::atomic<int> reports = 0;
    const engine::Log::Listening listening([&](engine::LogLevel, std::string_view line) {
        reports += line.find("reports DeserializeRemoteData") != std::string_view::npos;
    });
    const auto pull = []() -> engine::Task<bool> {
        try {
            co_await ArchiveBackend::Instance().Pull();
            co_return true;
        } catch (const std::exception&) {
            co_return false;  // never as if there were no copy
        }
    };
    CHECK_FALSE(Result(pull()));
    CHECK_FALSE(Result(pull()));
    // Lets requests still under way finish, so that a second report would be counted too.
    HttpPeer::Settle();
    CHECK(reports == 1);
}

TEST_CASE("the cloud's copies hold their bytes as numbers, and plain ones are read too") {
    // The length is given because the first byte is zero, which would end a C string. The two
    // bytes become [0,255], the empty document [] and the collection without documents "b":[].
    OriginalGameData file{"device", 7, "ann", 5, {{"a", {rec::Bytes("\x00\xFF", 2), rec::Bytes()}}, {"b", {}}}};
    const std::string json =
        R"({"DeviceUniqueIdentifier":"device","VersionNo":7,"UserId":"ann","Time":5,"Collations":{"a":[[0,255],[]],"b":[]}})";
    CHECK(file.ToJson() == json);
    CHECK(EncodeUtility::DecompressGZipBytes(AssembleDataUtil::AssembleSaveData(file)) == json);
    CHECK(AssembleDataUtil::ReadSaveData(json).Collations == file.Collations);
    file.Collations.clear();
    CHECK(OriginalGameData::ToObject(file.ToJson()).UserId == "ann");
}

TEST_CASE("the server gets a copy of what has changed, as often as the player may") {
    Player player;
    auto& archive = ServerArchive::Instance();
    const auto latest = [] { return TestServer::Ask(GameMetadataApi::GetValidArchiveId); };
    const auto push = [&] { archive.Push4Paid(AssembleDataUtil::Assemble(), true); };
    archive.InitUploadLimit();
    HttpPeer::Settle();
    push();
    // Where nothing should arrive there is no condition to wait for, so the test lets the traffic
    // settle first; where a copy should arrive it polls with WaitFor.
    HttpPeer::Settle();
    CHECK_FALSE(latest());  // never paid, and nothing is free

    archive.FreePushCount = 1;
    push();
    CHECK(HttpPeer::WaitFor([&] { return bool(latest()); }));
    const auto pulled = Result(ServerArchive::PullAndDecrypt(*latest()));
    REQUIRE(pulled);
    CHECK(pulled->ExtInfo.at("version") == std::to_string(DBComponent::GetDataVersion()));
    const auto collections = rec::FromJson<OriginalGameData::Documents>(pulled->Archive);
    CHECK(collections == AssembleDataUtil::AssembleDictionaryData());

    const auto stored = [&] { return Result(ServerArchive::PullAndDecrypt(*latest()))->ExtInfo.at("version"); };
    const std::string before = stored();
    // Changes the data, so that the push has something new to bring and only the used-up allowance
    // can hold it back.
    MemberInfo::Change([](MemberInfoDto& member) { ++member.CoinsRes; });
    push();
    HttpPeer::Settle();
    CHECK(stored() == before);  // the free one is used up
    // An order on file makes this a player who has paid, and the push goes through without a free
    // one.
    Collection<OrderRecord>::Add({});
    push();
    CHECK(HttpPeer::WaitFor([&] { return stored() != before; }));
}

TEST_CASE("each store channel keeps a copy of its own") {
    Player player;
    const auto pulled = [](ChannelEnum channel) { return Result(ChannelArchive::PullGameMetaData(channel)); };
    const OriginalGameData file = AssembleDataUtil::Assemble();
    CHECK(Result(ChannelArchive::PushGameMetaData(ChannelEnum::Mi, "save", file)));
    // A channel without a copy is still known: the question was answered, and the answer is that
    // there is no file.
    const ChannelCopy copy = pulled(ChannelEnum::Mi), none = pulled(ChannelEnum::Samsung);
    CHECK((none.known && !none.file));
    REQUIRE(copy.file);
    CHECK(copy.file->VersionNo == file.VersionNo);
    CHECK(copy.file->Collations == file.Collations);
    CHECK(Result(ChannelArchive::DeleteGameMetaData(ChannelEnum::Mi)));
    CHECK_FALSE(pulled(ChannelEnum::Mi).file);
    // The session is still ann's while the user id says bob. The result is then not known, which
    // callers can tell from a copy that doesn't exist.
    CurrentUserInfoManager::Instance().UserId = "bob";
    CHECK_FALSE(pulled(ChannelEnum::Mi).known);
}

TEST_CASE("a device goes on saving and reading after another one has got the key to the copy") {
    Player player;
    auto& cloud = QCloudController::Instance();
    REQUIRE(Result(cloud.RefreshTempCredential()));
    // Asks for the credential past the controller, as another device would. The key held here
    // stops working, and the commit fails until the controller fetches a new one.
    REQUIRE(TestServer::Ask(QCloudApi::GetCosCredential));
    CHECK_FALSE(Result(cloud.CommitData()));
    REQUIRE(Result(cloud.RefreshTempCredential()));
    CHECK(Result(cloud.CommitData()));

    REQUIRE(TestServer::Ask(QCloudApi::GetCosCredential));
    CHECK_FALSE(Result(cloud.PullData()));
    REQUIRE(Result(cloud.RefreshTempCredential()));
    CHECK(Result(cloud.PullData()));
}
