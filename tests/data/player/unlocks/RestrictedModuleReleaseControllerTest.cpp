/*
 * Asks a local server whether listed features are open and checks how the answer is read and kept.
 * The local Init waits for the asynchronous one, and the server replies with whatever the variable
 * answer holds at that moment and counts the requests. The steps build on each other, as the count
 * runs through the whole test.
 */
#include "data/player/unlocks/RestrictedModuleReleaseController.h"

#include <doctest/doctest.h>

#include "HttpPeer.h"
#include "PlayerFile.h"
#include "data/tables/GameTables.h"
#include "data/tables/catalogue/DataRestrictedModule.h"
#include "engine/app/Session.h"
#include "net/Requests.h"

using namespace kelvrax;
using Release = RestrictedModuleReleaseController;

namespace {

bool Init() {
    // Empty until the request is through, which tells a missing answer from one that is false.
    std::optional<bool> answered;
    const auto ask = [](std::optional<bool>* result) -> engine::Task<> {
        const bool known = co_await Release::Init();
        *result = known;
    };
    engine::Routines routines;
    routines.Start(ask(&answered));
    REQUIRE(HttpPeer::WaitFor([&] { return answered.has_value(); }));
    return *answered;
}

}  // namespace

TEST_CASE("listed features open when the server says so, and stay open for this version without asking again") {
    LoadGameTables();
    int requests = 0;
    std::string answer;
    const HttpPeer server([&](const std::string& request) {
        requests += request.starts_with("POST /gameApi/modelOpen/boolOpen ");
        return answer.empty() ? "" : HttpPeer::Ok(answer);
    });
    Requests::SetBaseUrl(server.Url());
    PlayerFile file;
    // The second value says whether the server gave a valid answer, not whether the feature is
    // open. The last two are valid but open nothing, as the text has to be exactly "open".
    const std::pair<const char*, bool> answers[] = {{"", false},
                                                    {R"({"code":500})", false},
                                                    {R"({"code":0,"data":"opened"})", true},
                                                    {R"({"code":0,"data":"Open"})", true}};
    for (const auto& [text, known] : answers) {
        CAPTURE(std::string(text));
        answer = text;
        CHECK(Init() == known);
        CHECK_FALSE(Release::IsRelease("Celebration500w", ""));
        CHECK(Release::IsRelease("Celebration500w", "3"));  // not listed
    }
    answer = R"({"code":0,"data":"open"})";
    CHECK(Init());
    CHECK(Release::IsRelease("Celebration500w", ""));
    CHECK(Release::IsRelease("Celebration500w"));
    // Four answers that opened nothing and the one that did: each of the first four was followed
    // by a new request.
    CHECK(requests == 5);
    file.Reopen();
    CHECK(Init());
    // The opening was read back from the player's file, so no request was needed.
    CHECK(requests == 5);
    // A different file knows nothing of the opening, so the server is asked again, and its empty
    // answer leaves the feature closed.
    const PlayerFile another;
    answer.clear();
    CHECK_FALSE(Init());
    CHECK_FALSE(Release::IsRelease("Celebration500w", ""));
    engine::Session::End();
}
