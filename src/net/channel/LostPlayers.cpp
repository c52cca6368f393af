#include "net/channel/LostPlayers.h"

#include <algorithm>
#include <filesystem>

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/Value.h"
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"
#include "engine/record/Bson.h"
#include "engine/record/SqlDatabase.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

constexpr const char* AccountKey = "channel.account";
const Value<ChannelAccount> Known{AccountKey};

const StartStep remember(StartTurn::Member, "the account that leads to this file", [] {
    const auto accounts = ChannelAccounts::All();
    const auto used = std::ranges::find(accounts, CurrentUserInfoManager::Instance().UserId, &ChannelAccount::uid);
    if (used != accounts.end() && rec::ToJson(Known.Get()) != rec::ToJson(*used)) Known.Set(*used);
});

template <class T, class F>
void Each(engine::SqlDatabase& file, F read) {
    file.Each("SELECT doc FROM " + engine::SqlDatabase::Quoted(T::Stored), {},
              [&](const engine::SqlRow& row) { read(rec::FromBson<T>(row.Bytes(0))); });
}

// Without an id: the file doesn't say.
ChannelAccount AccountIn(const std::string& path) {
    ChannelAccount account;
    engine::SqlDatabase file(path, engine::Deployment::Text("DatabasePassword"));
    Each<KeyValueDataDo>(file, [&](const KeyValueDataDo& value) {
        if (value.Key == AccountKey) account = rec::FromJson<ChannelAccount>(value.Value);
    });
    Each<MemberInfoDto>(file, [&](const MemberInfoDto& member) { account.userName = member.Name; });
    return account;
}

// "100123" of kelvrax_100123.db; empty: no player's file.
std::string NumberIn(const std::string& name) {
    constexpr std::string_view Before = "kelvrax_", After = ".db";
    if (!name.starts_with(Before) || !name.ends_with(After)) return "";
    return name.substr(Before.size(), name.size() - Before.size() - After.size());
}

}  // namespace

std::vector<ChannelAccount> LostPlayers::Find() {
    const std::vector<ChannelAccount> accounts = ChannelAccounts::All();
    std::vector<ChannelAccount> lost;
    for (const auto& entry : std::filesystem::directory_iterator(engine::SaveFolder::Get())) {
        const std::string number = NumberIn(entry.path().filename());
        if (number.empty() || std::ranges::find(accounts, number, &ChannelAccount::memberNo) != accounts.end())
            continue;
        try {
            ChannelAccount account = AccountIn(entry.path());
            account.memberNo = number;
            if (!account.uid.empty()) lost.push_back(std::move(account));
        } catch (const std::exception& error) {
            engine::Log::Exception("A player's file can't be looked at", error);
        }
    }
    return lost;
}

}  // namespace kelvrax
