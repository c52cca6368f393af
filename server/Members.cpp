#include "server/Members.h"

#include <random>

#include "framework/encoding/StringHashUtility.h"

namespace kelvrax::server {
namespace {

constexpr int WrongToken = 401;  // of the envelope

}  // namespace

std::string NewToken() {
    std::random_device chance;
    std::string token;
    for (int i = 0; i < 8; ++i) token += fmt::format("{:08x}", chance());
    return token;
}

Members::Members(State& state) : state_(state), database_(state.Database()) {
    // Tokens are kept as digests: who reads the file can't sign in with it.
    database_.Run(
        "CREATE TABLE IF NOT EXISTS members (id INTEGER PRIMARY KEY AUTOINCREMENT, user TEXT, channel TEXT, nick TEXT, "
        "since INTEGER, secret TEXT, access TEXT UNIQUE, UNIQUE (user, channel))");
}

Member Members::FindBy(std::string_view condition, std::initializer_list<engine::SqlValue> values) {
    Member member;
    database_.Each(fmt::format("SELECT id, user, channel, nick, since FROM members WHERE {}", condition), values,
                   [&](const engine::SqlRow& row) {
                       member = {row.Number(0), std::string(row.Text(1)), std::string(row.Text(2)),
                                 std::string(row.Text(3)), row.Number(4)};
                   });
    return member;
}

Member Members::Find(const std::string& accessToken) {
    return accessToken.empty() ? Member{} : FindBy("access = ?", {StringHashUtility::ComputeSHA256Hash(accessToken)});
}

Members::Access Members::SignIn(const Member& user, const std::string& channelToken) {
    const std::string secret = StringHashUtility::ComputeSHA256Hash(channelToken);
    Access access{FindBy("user = ? AND channel = ?", {user.userId, user.channel}), NewToken()};
    access.isNew = access.member.id == 0;
    if (access.isNew) {
        database_.Run("INSERT INTO members (user, channel, nick, since, secret) VALUES (?, ?, ?, ?, ?)",
                      {user.userId, user.channel, user.nickName, user.since, secret});
        access.member = FindBy("user = ? AND channel = ?", {user.userId, user.channel});
    }
    const int known = database_.Run("UPDATE members SET access = ? WHERE id = ? AND secret = ?",
                                    {StringHashUtility::ComputeSHA256Hash(access.token), access.member.id, secret});
    if (!known) throw Refusal(WrongToken, "The channel's token is wrong");
    return access;
}

void Members::Remove(std::int64_t id) {
    state_.RemoveAll(id);
    database_.Run("DELETE FROM members WHERE id = ?", {id});
}

}  // namespace kelvrax::server
