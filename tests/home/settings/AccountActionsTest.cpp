/*
 * Runs the deletion of an account and its recovery from the server's copy, and then reads the
 * device's database directly. The actions are started as tasks and stop at a question or end on a
 * form, so the tests wait for each form before going on. For a recovery the copy is made first and
 * the coins are changed afterwards, which shows whose data won.
 */
#include "home/settings/AccountActions.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "data/player/AccountDataManager.h"
#include "data/player/MemberInfo.h"
#include "data/tables/GameTables.h"
#include "net/MiningApi.h"
#include "net/archive/ServerArchive.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// The forms are closed in the destructor's body, before the bases take away the file and the
// server that the forms may still use.
struct Player : TestServer, PlayerFile {
    Player() {
        LoadGameTables();
        SignIn("ann");
        AccountDataManager::Change([](MemberAccountDto& account) { account.GoogleUserId = "ann"; });
        SetCoins(500);
    }
    ~Player() { engine::UIForms::CloseAll(); }

    static void SetCoins(int coins) {
        MemberInfo::Change([coins](MemberInfoDto& member) { member.CoinsRes = coins; });
    }
    static bool Opens(EnumUIForm form) {
        return HttpPeer::WaitFor([form] { return HasUIForm(form); });
    }
    // Requests under way are settled before the push, so they can't get mixed up with it. The push
    // itself ends later, hence the wait until the server names an archive, whose id is returned.
    static std::string SaveOnServer() {
        auto& archive = ServerArchive::Instance();
        archive.InitUploadLimit();
        HttpPeer::Settle();
        archive.FreePushCount = 1;
        archive.Push4Paid(AssembleDataUtil::Assemble(), true);
        const auto latest = [] { return TestServer::Ask(GameMetadataApi::GetValidArchiveId); };
        REQUIRE(HttpPeer::WaitFor([&] { return bool(latest()); }));
        return *latest();
    }
    // The question has to be open before its button can be looked up, as GetUIForm's result is
    // used unchecked.
    static void Agree() {
        REQUIRE(Opens(EnumUIForm::SeetingTips));
        engine::Markup::Find(GetUIForm(EnumUIForm::SeetingTips)->GetNode(), "_btnConfirm")
            ->Get<engine::Button>()
            ->Click();
    }
};

}  // namespace

TEST_CASE("a deleted account leaves nothing on this device, and the game ends") {
    Player player;
    AccountActions::Delete().Start();
    REQUIRE(Player::Opens(EnumUIForm::Disconnect));
    // Both the rows and the data version must be gone, which the device shows once the closing
    // form is there.
    CHECK(DBComponent::FindAll<MemberInfoDto>().empty());
    CHECK(DBComponent::GetDataVersion() == 0);
}

TEST_CASE("a player who agrees gets the server's copy of the account back") {
    Player player;
    TestServer::Ask(ReportDeep, {200});
    const std::string copy = Player::SaveOnServer();
    const auto openChest = [] { return TestServer::Ask(ReceiveDeepReward, {100})->result; };
    CHECK(openChest() == DeepRespDto::Accepted);
    // The chest can be taken once: this second try proves that the server remembers the first.
    CHECK(openChest() == DeepRespDto::Claimed);
    Player::SetCoins(3);
    AccountActions::Recover(copy).Start();
    REQUIRE(Player::Opens(EnumUIForm::SeetingTips));
    // While the question is open nothing has been replaced: the 3 coins stay until the player
    // agrees.
    CHECK(DBComponent::FindOne<MemberInfoDto>()->CoinsRes == 3);
    Player::Agree();
    REQUIRE(Player::Opens(EnumUIForm::Disconnect));
    CHECK(DBComponent::FindOne<MemberInfoDto>()->CoinsRes == 500);
    CHECK(openChest() == DeepRespDto::Accepted);  // it isn't in the copy
}

TEST_CASE("a copy that a later version has made takes nobody's place") {
    Player player;
    // The version is raised before saving, so it is the copy that carries 99.0. Even after the
    // player agrees, it must be turned down and the 3 coins kept.
    MemberInfo::Change([](MemberInfoDto& member) { member.Version = "99.0"; });
    const std::string copy = Player::SaveOnServer();
    Player::SetCoins(3);
    AccountActions::Recover(copy).Start();
    Player::Agree();
    REQUIRE(Player::Opens(EnumUIForm::UITip));
    CHECK(DBComponent::FindOne<MemberInfoDto>()->CoinsRes == 3);
}
