#include "server/Members.h"

#include <random>

#include "framework/encoding/StringHashUtility.h"
#include "server/people/Snapshots.h"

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

Member Members::Find(std::int64_t id) {
    return FindBy("id = ?", {id});
}

Member Members::First() {
    return FindBy("user IS NOT NULL ORDER BY id IN (SELECT member FROM records WHERE name = ?) DESC, since, id LIMIT 1",
                  {Snapshots::Name});
}

Members::Access Members::SignIn(const Member& user, const std::string& channelToken) {
    const std::string secret = StringHashUtility::ComputeSHA256Hash(channelToken);
    Access access{FindBy("user = ? AND channel = ?", {user.userId, user.channel}), NewToken()};
    access.isNew = access.member.id == 0;
    if (access.isNew) {
        database_.Run("INSERT INTO members (id, user, channel, nick, since, secret) VALUES (?, ?, ?, ?, ?, ?)",
                      {FreeId(user), user.userId, user.channel, user.nickName, user.since, secret});
        access.member = FindBy("user = ? AND channel = ?", {user.userId, user.channel});
    }
    const int known = database_.Run("UPDATE members SET access = ? WHERE id = ? AND secret = ?",
                                    {StringHashUtility::ComputeSHA256Hash(access.token), access.member.id, secret});
    if (!known) throw Refusal(WrongToken, "The channel's token is wrong");
    // Who came by a clock that was ahead would be alone until that day. One that is behind now looks the same, so it
    // must have gone on for a while since the player was last seen.
    constexpr std::int64_t While = 6 * 3'600'000;
    const std::int64_t seen = Snapshots::SeenAt(state_, access.member.id);
    if (seen != 0 && seen + While < user.since)
        database_.Run("UPDATE members SET since = ? WHERE since > ?", {seen, user.since});
    return access;
}

// Players' own files are named after their ids. So the same player gets the same one again when the server has lost its
// file.
std::int64_t Members::FreeId(const Member& user) {
    constexpr std::uint64_t Ids = 900'000;
    const std::string digest = StringHashUtility::ComputeSHA256Hash(user.channel + "/" + user.userId);
    std::uint64_t id = std::stoull(digest.substr(0, 15), nullptr, 16) % Ids;
    while (database_.Number("SELECT COUNT(*) FROM members WHERE id = ?", {id + 1})) id = (id + 1) % Ids;
    return static_cast<std::int64_t>(id + 1);
}

// The id stays taken.
void Members::Remove(std::int64_t id) {
    state_.RemoveAll(id);
    database_.Run(
        "UPDATE members SET user = NULL, channel = NULL, nick = NULL, secret = NULL, access = NULL "
        "WHERE id = ?",
        {id});
}

}  // namespace kelvrax::server
