/*
 * Forks writers that store rounds in the player's database, kills them at random moments and opens
 * the file again to see what is left. Each writer reports a round through a pipe only after its
 * transaction has returned, so the parent knows the least that must be there. Since a transaction
 * raises the data version by one, the version also tells how many documents each collection must
 * hold.
 */
#include <doctest/doctest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <random>

#include "TemporaryFolder.h"
#include "engine/base/Deployment.h"
#include "engine/base/SaveFolder.h"
#include "framework/storage/DBComponent.h"

using namespace kelvrax;

namespace {

// {"_id": id} and a text that makes documents cross pages.
std::string Document(std::int32_t id) {
    const std::string text(700, 'x');
    // The lengths are given because these literals contain zero bytes, at which a plain C string
    // would end.
    std::string body = std::string("\x10_id\0", 5) + std::string(reinterpret_cast<const char*>(&id), 4);
    // BSON counts the closing zero of a text, so 700 letters give 701.
    const auto length = static_cast<std::int32_t>(text.size() + 1);
    body += std::string("\x02t\0", 3) + std::string(reinterpret_cast<const char*>(&length), 4) + text + '\0';
    // The size includes its own 4 bytes and the final zero: a body of 717 bytes gives 722.
    const auto size = static_cast<std::int32_t>(body.size() + 5);
    return std::string(reinterpret_cast<const char*>(&size), 4) + body + '\0';
}

// Never returns: each round books one payment and its goods, then tells the parent that it is stored.
[[noreturn]] void WriteUntilKilled(int acknowledged) {
    DBComponent::Init("player");
    // Goes on after the last stored round, so that ids stay equal to versions when a new writer
    // takes over the file.
    for (int i = DBComponent::GetDataVersion() + 1;; ++i) {
        // Both inserts share one transaction: a kill between them must leave neither.
        DBComponent::Transaction([&] {
            DBComponent::Insert4BsonDocument("Payments", {Document(i)});
            DBComponent::Insert4BsonDocument("Goods", {Document(i)});
        });
        // _exit ends the forked child without running the exit handlers that it inherited from the
        // test program.
        if (write(acknowledged, &i, sizeof i) != sizeof i) _exit(1);
    }
}

// Starts a writer, kills it after the given time and returns the last round that it called stored.
int KillWriterAfter(std::chrono::microseconds time) {
    int ends[2];
    REQUIRE(pipe(ends) == 0);
    const pid_t writer = fork();
    REQUIRE(writer >= 0);
    if (writer == 0) WriteUntilKilled(ends[1]);
    // While the parent held this end open, the reading below would never come to an end of the
    // pipe.
    close(ends[1]);
    usleep(static_cast<useconds_t>(time.count()));
    kill(writer, SIGKILL);
    // Stays 0 if the writer died before its first report. What it had written can still be read
    // from the pipe after its death.
    int last = 0;
    while (read(ends[0], &last, sizeof last) == sizeof last) continue;
    close(ends[0]);
    // Waits until the writer is gone, before anyone opens its file again.
    waitpid(writer, nullptr, 0);
    return last;
}

}  // namespace

TEST_CASE("a program killed at any moment loses nothing that it called stored") {
    const char* wanted = std::getenv("KELVRAX_CRASH_SECONDS");
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(wanted ? std::atoi(wanted) : 3);
    const std::string password = engine::Deployment::Text("DatabasePassword");
    engine::Deployment::Set("DatabasePassword",
                            "x'" + std::string(64, 'a') + "'");  // a ready key: opening takes no time
    std::mt19937 chance(std::random_device{}());
    int crashes = 0;
    int stored = 0;
    unsigned longest = 30000;  // microseconds that a writer lives
    // On a slow machine the test goes on past its time until something is stored, or until the
    // doubled lifetime reaches 10 seconds.
    while (std::chrono::steady_clock::now() < end || (stored == 0 && longest < 10000000)) {
        const TemporaryFolder folder;
        engine::SaveFolder::Set(folder.Path());
        // Ten writers in turn work on the same file, so each one also builds on what the last kill
        // left behind.
        for (int round = 0, before = 0; round < 10; ++round, ++crashes) {
            // A writer killed early reports 0, but the rounds found before it must still be there.
            const int told = std::max(before, KillWriterAfter(std::chrono::microseconds(chance() % longest)));
            DBComponent::Init("player");
            const int version = DBComponent::GetDataVersion();
            REQUIRE(version >= told);
            // The kill may fall between the commit and the report: with 7 told, 8 may be stored,
            // but never 9.
            REQUIRE(version <= told + 1);
            REQUIRE(DBComponent::FindAll2BsonDocument("Payments").size() == static_cast<std::size_t>(version));
            REQUIRE(DBComponent::FindAll2BsonDocument("Goods").size() == static_cast<std::size_t>(version));
            stored += version - before;
            before = version;
            // Closed before the next fork, so that the child doesn't inherit an open database.
            DBComponent::Close();
        }
        if (stored == 0) longest *= 2;  // the machine is busy
    }
    engine::Deployment::Set("DatabasePassword", password);
    CHECK(stored > 0);
    MESSAGE("crashes: ", crashes, ", rounds stored: ", stored);
}
