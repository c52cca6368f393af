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
        std::filesystem::remove(folder / "accounts.copy");
        std::ofstream(folder / "accounts") << earlier;
    }
    const auto accounts = ChannelAccounts::All();
    REQUIRE(accounts.size() == 1);
    CHECK(accounts[0].uid == ann.uid);
    CHECK(accounts[0].token == ann.token);
    engine::Deployment::Set("PayloadKey", key);
}

TEST_CASE("A player's file leads back to its account when the list of accounts is gone") {
    PlayerFile file;
    const ChannelAccount ann{"ann's id", "Player 1", "ann's token", "100007"};
    DBComponent::Init("kelvrax_100007");
    MemberInfo::Change([](MemberInfoDto& member) { member.Name = "Ann"; });
    Value<ChannelAccount>{"channel.account"}.Set(ann);
    DBComponent::Init("kelvrax_100008");  // of somebody who has deleted their account
    DBComponent::Close();
    std::ofstream(engine::SaveFolder::Get() / "kelvrax_9.db") << "rubbish";
    const auto lost = LostPlayers::Find();
    REQUIRE(lost.size() == 1);
    CHECK(lost[0].userName == "Ann");
    CHECK(lost[0].token == ann.token);
    ChannelAccounts::Add(lost[0]);
    CHECK(LostPlayers::Find().empty());
    file.Reopen();
}
