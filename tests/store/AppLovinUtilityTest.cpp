/*
 * Checks how a request for a rewarded advert is settled: by a ticket, by the bought removal of
 * adverts, or by a film that runs in frames. Viewer starts each request as a routine and collects
 * the answers in the order in which they come, which needn't be the order of asking. The last case
 * leaves out the film and calls the counting of watched adverts directly, under a set server time.
 */
#include "store/AppLovinUtility.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/GameInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/ProgressRecords.h"
#include "data/player/profile/WatchedAds.h"
#include "data/player/town/SlimeTown.h"
#include "engine/app/App.h"
#include "engine/base/Deployment.h"
#include "framework/ServerTimeComponent.h"
#include "net/channel/Advert.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

using How = MaxAdRewardSuccessType;

// Routines are declared after the answers and so destroyed before them: a request still waiting
// never outlives the vector that Ask writes to.
struct Viewer : Player {
    std::vector<MaxAdRewardDto> answers;
    engine::Routines routines;

    ~Viewer() { engine::UIForms::CloseAll(); }
    static engine::Task<> Ask(std::vector<MaxAdRewardDto>* answers) {
        const MaxAdRewardDto answer = co_await AppLovinUtility::PlayRewardAds("GameRevive");
        answers->push_back(answer);
    }
    void Watch() { routines.Start(Ask(&answers)); }
    // Runs frames of a tenth of a second, so Pass(8) is about 80 of them.
    static void Pass(float seconds) {
        for (; seconds > 0; seconds -= 0.1f) {
            engine::App::Frame(0.1f);
            engine::App::FrameEnd();
        }
    }
};

}  // namespace

TEST_CASE("a ticket stands for an advert, the day's before the others, and nobody who bought them off needs one") {
    Viewer viewer;
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdTicket, 1);
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdTicketDaily, 1);
    // The count of ordinary tickets after each request: the first uses up the day's ticket and
    // leaves 1, the second takes that one. No frame runs in between, so a ticket settles the
    // request at once.
    for (const int left : {1, 0}) {
        viewer.Watch();
        CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::AdTicketDaily) == 0);
        CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::AdTicket) == left);
    }
    GameInfo::Change([](GameInfoDto& game) { game.HaveRemoveAdsGoods = true; });
    viewer.Watch();
    REQUIRE(viewer.answers.size() == 3);
    for (const auto& [answer, how] : {std::pair(0, How::AdToken), {1, How::AdToken}, {2, How::RemoveAds}}) {
        CHECK(viewer.answers[answer]);
        CHECK(viewer.answers[answer].SuccessType == how);
    }
}

TEST_CASE("a film pays who sees it to the end, one at a time, at any speed of the game") {
    Viewer viewer;
    const auto watched = [] { return Single<MemberAdRecord>::Get().WatchTime; };
    // At speed 3 the first 8 seconds would count as 24 if the film followed the game's clock. It
    // is still running after 8 + 6 = 14 seconds and over after 15.5.
    engine::Clock::SetSpeed(3);
    viewer.Watch();
    viewer.Pass(8);
    CHECK_FALSE(AppLovinUtility::IsRewardReady());
    viewer.Watch();
    // The refusal comes at once and therefore stands first, although it was asked for second; the
    // answer of the film follows as answers[1].
    REQUIRE(viewer.answers.size() == 1);  // refused; the film goes on
    CHECK_FALSE(viewer.answers[0]);
    viewer.Pass(6);
    CHECK(viewer.answers.size() == 1);
    viewer.Pass(1.5f);
    engine::Clock::SetSpeed(1);
    REQUIRE(viewer.answers.size() == 2);
    CHECK(viewer.answers[1].SuccessType == How::WatchAd);
    CHECK(watched() == 1);

    viewer.Watch();
    // Closed at 14 seconds, shortly before the end: the answer is Close and the count of watched
    // films stays 1.
    viewer.Pass(14);
    GetUIForm<Advert>(EnumUIForm::Advert)->Find<Button>("btnClose")->Click();
    viewer.Pass(0.2f);
    REQUIRE(viewer.answers.size() == 3);
    CHECK(viewer.answers[2].Type == MaxAdRewardType::Close);
    CHECK(watched() == 1);

    const std::string adverts = engine::Deployment::Text("Adverts");
    engine::Deployment::Set("Adverts", "off");
    viewer.Watch();
    // Put back before the checks, so that a failing one doesn't leave adverts off for later cases.
    // The request is already settled by then.
    engine::Deployment::Set("Adverts", adverts);
    REQUIRE(viewer.answers.size() == 4);
    CHECK(viewer.answers[3].Type == MaxAdRewardType::Failed);
}

TEST_CASE("once the royal institute is being built, adverts bring tokens, 15 a day at most") {
    Player player;
    const DateTime day = DateTimeUtility::Parse("2026-05-04 12:00:00");
    ServerTimeComponent::SetServerTime(day);
    const auto tokens = [] { return MaterialDataManager::GetMaterialCount(EnumMaterial::AdToken); };
    MemberWatchAdController::updateMemberAdTime(true);
    CHECK(tokens() == 0);
    MemberDataManager::SetOneSlimeTown({.SlimeTownId = 105, .TownLv = 1, .TownStatus = SlimeTownStatusEnum::BUILDING});
    MemberWatchAdController::updateMemberAdTime(false);
    CHECK(tokens() == 0);
    // Twenty adverts bring 15 tokens. All calls count as watched, also the one before the building
    // and the one with false: 1 + 1 + 20 = 22.
    for (int i = 0; i < 20; ++i) MemberWatchAdController::updateMemberAdTime(true);
    CHECK(tokens() == 15);
    CHECK(Single<MemberAdRecord>::Get().WatchTime == 22);
    CHECK(MemebrWatchAdService::GetTodayAdTokens() == 15);

    ServerTimeComponent::SetServerTime(day + std::chrono::days(1));
    CHECK(MemebrWatchAdService::GetTodayAdTokens() == 0);
    MemberWatchAdController::updateMemberAdTime(true);
    // The new day begins its own count at 0, while the tokens already owned stay: 15 + 1.
    CHECK(tokens() == 16);
}
