/*
 * Damages or removes the files that hold the device's accounts and checks that the accounts are
 * still found, from a second copy, in the earlier format or from the players' own databases. The
 * tests write straight into the save folder between calls to ChannelAccounts, so All has to cope
 * with whatever lies there at that moment.
 */
#include "net/channel/ChannelAccounts.h"

#include <doctest/doctest.h>

#include <fstream>

#include "PlayerFile.h"
#include "data/player/MemberInfo.h"
#include "data/player/Value.h"
#include "framework/encoding/EncryptUtility.h"
#include "net/channel/LostPlayers.h"

using namespace kelvrax;

TEST_CASE("Accounts outlive a damaged or missing list and another key of the installation") {
    PlayerFile file;
    const auto folder = engine::SaveFolder::Get();
    const std::string key = engine::Deployment::Text("PayloadKey");
    const ChannelAccount ann = ChannelAccounts::Create("Ann");
    // doctest runs the whole test again for each subcase, so every kind of damage meets a new
    // account and is alone.
    SUBCASE("damaged") {
        std::ofstream(folder / "accounts") << "rubbish";
    }
    SUBCASE("empty") {
        std::ofstream(folder / "accounts", std::ios::trunc);
    }
    SUBCASE("missing") {
        std::filesystem::remove(folder / "accounts");
    }
    SUBCASE("damaged key") {
        std::ofstream(folder / "device-key") << "rubbish";
    }
    SUBCASE("another key") {
        engine::Deployment::Set("PayloadKey", EncryptUtility::GenerateKey());
    }
    SUBCASE("of an earlier version") {
        const std::string earlier = EncryptUtility::Encrypt(rec::ToJson(ChannelAccounts::All()));
        // Without the second copy only the list in the earlier format is left to read.
        std::filesystem::remove(folder / "accounts.copy");
        std::ofstream(folder / "accounts") << earlier;
    }
    const auto accounts = ChannelAccounts::All();
    REQUIRE(accounts.size() == 1);
    CHECK(accounts[0].uid == ann.uid);
    CHECK(accounts[0].token == ann.token);
    engine::Deployment::Set("PayloadKey", key);
}

TEST_CASE("Accounts of an earlier version are found whatever key this device has made for itself") {
    const PlayerFile file;
    const std::filesystem::path folder = engine::SaveFolder::Get();
    const ChannelAccount ann{"uid", "Ann", "token", "7"};
    const std::string earlier = EncryptUtility::Encrypt(rec::ToJson(std::vector{ann}));
    // A wrong key mostly fails on the padding, but now and then the padding fits by chance and the
    // result is rubbish without an error.
    const auto seemsToFit = [&](const std::string& key) {
        try {
            EncryptUtility::Decrypt(earlier, key);
            return true;
        } catch (const std::exception&) {
            return false;
        }
    };
    // Looks for just such a wrong key, so that All can't go by a failed decryption alone and has
    // to notice that the text makes no sense.
    std::string key = EncryptUtility::GenerateKey();
    while (!seemsToFit(key)) key = EncryptUtility::GenerateKey();  // one in 256 does
    // With the second copies gone, neither the list nor the key can come from there.
    for (const char* name : {"accounts.copy", "device-key.copy"}) std::filesystem::remove(folder / name);
    std::ofstream(folder / "device-key") << key;
    std::ofstream(folder / "accounts") << earlier;
    REQUIRE(ChannelAccounts::All().size() == 1);
    CHECK(ChannelAccounts::All()[0].uid == "uid");
}

TEST_CASE("A player's file leads back to its account when the list of accounts is gone") {
    PlayerFile file;
    const ChannelAccount ann{"ann's id", "Player 1", "ann's token", "100007"};
    DBComponent::Init("kelvrax_100007");
    MemberInfo::Change([](MemberInfoDto& member) { member.Name = "Ann"; });
    // The account in the player's own file is what makes it findable. The next database gets none
    // and must not be reported.
    Value<ChannelAccount>{"channel.account"}.Set(ann);
    DBComponent::Init("kelvrax_100008");  // of somebody who has deleted their account
    DBComponent::Close();
    // A file that is no database must be passed over without ending the search.
    std::ofstream(engine::SaveFolder::Get() / "kelvrax_9.db") << "rubbish";
    const auto lost = LostPlayers::Find();
    REQUIRE(lost.size() == 1);
    // The name comes from the member's data, not from the account, which says "Player 1".
    CHECK(lost[0].userName == "Ann");
    CHECK(lost[0].token == ann.token);
    ChannelAccounts::Add(lost[0]);
    // An account counts as lost only while the list doesn't have it.
    CHECK(LostPlayers::Find().empty());
    // The database was closed above, so the file's own one is opened again.
    file.Reopen();
}
