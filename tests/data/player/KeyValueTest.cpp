/*
 * Stores small values under text keys, reopens the player's file and checks what is still there.
 * Typed Value objects hold just the key and the default, while the data lives in the file, so they
 * can be shared constants. Reopening also stands for the next sign-in, when outdated keys are
 * cleared. Counters, actions that run once and the server's feature switches are checked on the
 * same storage.
 */
#include "data/player/KeyValueDataManager.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/Value.h"
#include "engine/base/Clock.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

namespace {

struct Team {
    int Leader = 101;
    std::vector<int> Others;
    FIELDS(Leader, Others)
};

const Value<Team> HomeTeam{"test.team"};
// The closing dot makes this a prefix: Set(3, 30) and Set("boss", 50) each get a key of their own
// behind it.
const Value<int> Level{"test.level."};
const PerSeason<Team> WarTeam{"test.war"};

void ServerTimeIs(const char* time) {
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time));
}

std::vector<std::string> StoredKeys() {
    std::vector<std::string> keys;
    for (const KeyValueDataDo& data : DBComponent::FindAll<KeyValueDataDo>()) keys.push_back(data.Key);
    return keys;
}

}  // namespace

TEST_CASE("what a feature remembers is there after a restart, by key, by id and by season") {
    PlayerFile file;
    CHECK(HomeTeam.Get().Leader == 101);
    HomeTeam.Change([](Team& team) { team.Others = {7, 8}; });
    Level.Set(3, 30);
    Level.Set("boss", 50);
    WarTeam.Change(12, [](Team& team) { team.Leader = 5; });
    file.Reopen();
    CHECK(HomeTeam.Get().Others == std::vector{7, 8});
    CHECK(PlayerFile::VersionsRaisedBy([] { Level.Set(3, 30); }) == 0);  // what is known already costs no write
    CHECK(Level.Get(3) == 30);
    CHECK(Level.Get("boss") == 50);
    CHECK(Level.Get(4) == 0);
    CHECK(WarTeam.Get(12).Leader == 5);
    // Season 12 was changed and 13 was not, so 13 still shows the default leader.
    CHECK(WarTeam.Get(13).Leader == 101);
    HomeTeam.Remove();
    CHECK(HomeTeam.Get().Others.empty());

    constexpr Value<std::string> Text{"test.text"};
    CHECK(Text.Find() == std::nullopt);
    // Quotes and a character outside ASCII have to come back unchanged from the stored text.
    Text.Set("a \"b\" 史");
    CHECK(Text.Get() == "a \"b\" 史");
    CHECK(Value<int>{"test.text"}.Find() == 0);  // it is no number
}

TEST_CASE("ended values and old counters go at the next sign-in, not earlier") {
    PlayerFile file;
    ServerTimeIs("2024-05-10 12:00:00");
    const auto now = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
    // The month is part of the key. In May the counters of March and April are old, and May's has
    // to stay.
    for (const char* month : {"2024-03.1", "2024-04.1", "2024-05.1"}) Value<int>{"mt.drop.count."}.Set(month, 1);
    Value<int>{"FRandom."}.Set("x", 1);
    constexpr Value<int> Ends{"test."};
    Ends.Set("stays", 1);
    Ends.Set("ends", 1, now + 10);
    Ends.Set("ended", 1, now + 10);
    // Clears the end given a line before. Otherwise this key would vanish together with "ends".
    Ends.Set("ended", 2);  // set again without an end
    ServerTimeIs("2024-05-10 12:01:00");
    // Its end passed 50 seconds ago, but a value doesn't disappear in the middle of a session.
    CHECK(Ends.Find("ends") == 1);
    file.Reopen();
    CHECK(Ends.Find("ends") == std::nullopt);
    CHECK(StoredKeys() == std::vector<std::string>{"mt.drop.count.2024-05.1", "test.stays", "test.ended"});
}

TEST_CASE("counters count on") {
    const PlayerFile file;
    CHECK(KeyValueDataManager::GetAndIncrease("test.count") == 1);
    CHECK(KeyValueDataManager::GetAndIncrease("test.count") == 2);
}

TEST_CASE("an action runs once and for all, unless it fails") {
    PlayerFile file;
    int runs = 0;
    int others = 0;
    const auto once = [&](bool fails) {
        KeyValueDataManager::ExecuteAndSetTrueWhenNot(
            Value<bool>{"test.once"},
            [&] {
                // Thrown before the action is finished, so the flag must stay unset and the next
                // call has to run the action again.
                if (fails) throw std::runtime_error("on purpose");
                ++runs;
            },
            [&] { ++others; });
    };
    CHECK_THROWS(once(true));
    once(false);
    file.Reopen();
    once(false);
    CHECK(runs == 1);
    // Just the third call, after the restart, finds the flag set and takes the other branch.
    CHECK(others == 1);
}

TEST_CASE("the server can shut features for a player") {
    const PlayerFile file;
    CHECK_FALSE(KeyValueDataManager::IsVipPlus());
    CHECK_FALSE(KeyValueDataManager::IsFeatureBlocked("GUILD"));
    KeyValueDataManager::SetUserType(1);
    CHECK(KeyValueDataManager::IsVipPlus());
    CHECK_FALSE(KeyValueDataManager::IsVip());
    KeyValueDataManager::SetUserType(2);
    CHECK(KeyValueDataManager::IsVip());
    KeyValueDataManager::SetBlockFeatures({"GUILD", "NICK"});
    CHECK(KeyValueDataManager::IsFeatureBlocked("NICK"));
    // Feature names are compared with their case.
    CHECK_FALSE(KeyValueDataManager::IsFeatureBlocked("nick"));
}
