/*
 * Plays bingo through the client's calls and its screen against a server, and checks points,
 * hammers, keys and chests after refusals, lost answers and lost server data. A test makes a
 * GamePlayer at a fixed time, gives it hammers and enters the game; then Reset begins a board, and
 * Knock or PlayBoard spends its eight blows. Knock and Reset return the code of the call, 0 for
 * success, so a refusal is compared as a plain number. Some tests tap the screen instead, or put
 * an UnreliableWay between client and server to drop answers.
 */
#include "LostServerEnd.h"
#include "Told.h"
#include "UnreliableWay.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "heroes/SignedIn.h"
#include "minigames/bingo/BingoDetailInfo.h"
#include "minigames/hall/GamePlayer.h"
#include "server/Chance.h"

using namespace kelvrax;

namespace {

constexpr int Hammers = EnumMaterial::BingoHammer;

int Knock(int x, int y) {
    return GamePlayer::Code([x, y] { return BingoDetailInfo::Knock(x, y); });
}
// useNum is how many hammers each blow of the new board will take; 1 and 10 are accepted, 2 is
// refused.
int Reset(int useNum) {
    return GamePlayer::Code([useNum] { return BingoDetailInfo::ResetBoard(useNum); });
}

// Reads the rows anew, so the answer is what the database holds at this moment.
bool IsKept(const std::string& key) {
    const auto all = DBComponent::FindAll<KeyValueDataDo>();
    return std::ranges::find(all, key, &KeyValueDataDo::Key) != all.end();
}

// Eight blows on whatever is still shut.
void PlayBoard() {
    // The blows left and the state are asked afresh for each cell: a shell that is open by then is
    // skipped, and once the eighth blow is spent the loops run on without effect.
    for (int y = 0; y < BingoDetailInfo::BoardSize; ++y)
        for (int x = 0; x < BingoDetailInfo::BoardSize; ++x)
            if (BingoDetailInfo::GetRemainingTime() > 0 && BingoDetailInfo::GetCellData(x, y).state == 0)
                REQUIRE(Knock(x, y) == 0);
}

}  // namespace

TEST_CASE("A board of bingo takes eight blows; full lines bring points, and open chests once") {
    GamePlayer player("2026-05-05 12:00:00");
    GamePlayer::Own(Hammers, 100);
    GamePlayer::Enter("bingo");
    CHECK(BingoDetailInfo::UseNum() == 0);
    // No board is begun yet, so there is nothing to hit.
    CHECK(Knock(0, 0) == 400);
    CHECK(Reset(2) == 400);
    REQUIRE(Reset(1) == 0);
    const Told told;
    CHECK(Knock(0, 0) == 0);
    CHECK(told.Last("bingo_action").Number("board_number") == 2);  // boards begun, and one
    CHECK(told.Last("bingo_action").Number("points") == MiniGame::Get("bingo").Points());
    CHECK(BingoDetailInfo::GetRemainingTime() == 7);
    CHECK(Knock(0, 0) == 400);  // it is open
    PlayBoard();
    CHECK(BingoDetailInfo::GetRemainingTime() == 0);
    const MiniGame& bingo = MiniGame::Get("bingo");
    const int lines = MiniGame::Bingo::Get().totalLineCount;
    CHECK(lines > 0);  // whoever goes by rows fills some
    CHECK(bingo.Points() == 8 * 200 + lines * 400);
    // Counted only after the blows, since shells can hold keys too, and those must not pass for
    // keys out of the line chests.
    const int keys = MaterialDataManager::GetMaterialCount(EnumMaterial::BingoKey);
    // Four chests at most wait for lines; a fifth line still brings its 400 points but leaves this
    // count at 4.
    CHECK(BingoDetailInfo::GetUnclaimedLineRewardCount() == std::min(lines, 4));
    const auto claim = [] { return BingoDetailInfo::ReceiveLineRewards(); };
    CHECK(GamePlayer::Code(claim) == 0);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::BingoKey) > keys);
    CHECK(BingoDetailInfo::GetUnclaimedLineRewardCount() == 0);
    CHECK(GamePlayer::Code(claim) == MiniGameApi::AlreadyTaken);

    GamePlayer::Enter("bingo");  // the server has kept it all
    CHECK(BingoDetailInfo::GetRemainingTime() == 0);
    CHECK(MiniGame::Bingo::Get().totalLineCount == lines);
}

TEST_CASE("Full lines pay once, also when the server has lost the file that says so") {
    GamePlayer player("2026-05-05 12:00:00");
    // Just enough for two boards of eight blows at one hammer each.
    GamePlayer::Own(Hammers, 16);
    GamePlayer::Enter("bingo");
    const auto keys = [] { return MaterialDataManager::GetMaterialCount(EnumMaterial::BingoKey); };
    const auto claim = [] { return GamePlayer::Code([] { return BingoDetailInfo::ReceiveLineRewards(); }); };
    REQUIRE(Reset(1) == 0);
    PlayBoard();
    // Remember comes before the claim and loseEnd after it, so the server loses the claim while
    // the client still has the keys that it brought.
    const auto loseEnd = Remember(player);
    player.At("2026-05-05 12:01:00");
    REQUIRE(claim() == 0);
    const int before = keys();
    loseEnd();
    player.At("2026-05-05 12:02:00");
    // The server takes the claim as new and answers 0 instead of AlreadyTaken, yet the number of
    // keys stays: the chests of this board are not paid a second time.
    CHECK(claim() == 0);
    CHECK(keys() == before);
    REQUIRE(Reset(1) == 0);
    PlayBoard();
    // Taken after the second board is played, so that keys out of its shells cannot make the last
    // check pass.
    const int left = keys();
    CHECK(claim() == 0);
    CHECK(keys() > left);  // those of another board are others
}

TEST_CASE("Ten hammers a blow bring ten times as much, and are taken from those who have them") {
    GamePlayer player("2026-05-05 12:00:00");
    // A board is refused unless all eight blows can be paid: 8 * 10 = 80 hammers, so 79 are too
    // few and one more is enough. Beginning the board takes none of them; the blow takes its ten.
    GamePlayer::Own(Hammers, 79);
    GamePlayer::Enter("bingo");
    CHECK(Reset(10) == MiniGameApi::NotEnough);
    GamePlayer::Own(Hammers, 1);
    REQUIRE(Reset(10) == 0);
    REQUIRE(Knock(2, 2) == 0);
    CHECK(MiniGame::Get("bingo").Points() == 2000);
    // A shell may give hammers back, so these are added to the 80 - 10 = 70 that the blow leaves.
    int won = 0;
    for (const BingoCellData& cell : MiniGame::Bingo::Get().cells)
        for (const auto& [material, count] : RewardUtil::ParseRewards(cell.rewards)) {
            CHECK(count % 10 == 0);
            if (material == Hammers) won += count;
        }
    CHECK(MaterialDataManager::GetMaterialCount(Hammers) == 70 + won);
    // The game has ended by this day. The refused blow leaves the stored key in place and the
    // refused reset removes it, so these checks depend on their order.
    player.At("2026-05-11 01:00:00");
    CHECK(Knock(0, 0) == MiniGameApi::IsOver);
    CHECK(IsKept("appMetrica.bingo"));
    CHECK(Reset(1) == MiniGameApi::IsOver);
    CHECK_FALSE(IsKept("appMetrica.bingo"));
    CHECK(BingoDetailInfo::UseNum() == 0);  // the board stays covered
}

TEST_CASE("What a blow brings is counted on the screen once the shells have shown it") {
    GamePlayer player("2026-05-05 12:00:00");
    GamePlayer::Own(Hammers, 10);
    GamePlayer::Enter("bingo");
    REQUIRE(Reset(1) == 0);
    const EnumUIForm screen = MiniGame::Id("BingoSceneView");
    REQUIRE(OpenUIForm(screen));
    // Runs one frame before each look at the state, so the screen keeps moving while the answer is
    // on its way.
    const auto comes = [](const std::function<bool()>& state) {
        return HttpPeer::WaitFor([&] {
            SignedIn::Frames(1);
            return state();
        });
    };
    const auto points = [] { return MiniGame::Get("bingo").Points(); };
    // Place 12 of the 5 * 5 shells is the middle one, x 2 and y 2.
    Tap(GetUIForm(screen)->Find<engine::ViewList>("blockParent")->Views().at(12)->GetNode(), "clickBtn");
    REQUIRE(comes([&] { return points() > 0; }));
    // The points are credited by now, but the label has to wait for the shells. Without this look,
    // a label that jumps at once would pass as well.
    SignedIn::Frames(2);
    CHECK(SignedIn::Text(screen, "pointsTmp") == "0");
    CHECK(comes([&] { return SignedIn::Text(screen, "pointsTmp") == std::to_string(points()); }));
    engine::UIForms::CloseAll();
}

TEST_CASE("A blow without an answer is settled before the next one, which finds its shells open") {
    GamePlayer player("2026-05-05 12:00:00");
    GamePlayer::Own(Hammers, 10);
    GamePlayer::Enter("bingo");
    REQUIRE(Reset(1) == 0);
    const EnumUIForm screen = MiniGame::Id("BingoSceneView");
    REQUIRE(OpenUIForm(screen));
    // Put in between only after Reset, so the board begins over the plain way and the blows go
    // through this one.
    UnreliableWay way(player->Url());
    Requests::SetBaseUrl(way.Url());
    const auto shell = [&](std::size_t at) -> Node& {
        return GetUIForm(screen)->Find<engine::ViewList>("blockParent")->Views().at(at)->GetNode();
    };
    // A tap sets off a request and then a show on the screen, so answers and frames get their turn
    // three times. A window of winnings, if one has come up, is closed before the next tap.
    const auto hit = [&](std::size_t at) {
        Tap(shell(at), "clickBtn");
        for (int i = 0; i < 3; ++i) {
            HttpPeer::Settle();
            SignedIn::Frames(60);
        }
        if (auto* won = GetUIForm(EnumUIForm::CongratulateCommon)) won->Close("");
        SignedIn::Frames(60);
    };
    const auto points = [] { return MiniGame::Get("bingo").Points(); };
    way.mood = UnreliableWay::LosesAnswers;
    hit(12);
    way.mood = UnreliableWay::Passes;
    // The client has not heard of the blow, so it counts nothing for it yet.
    CHECK(points() == 0);
    hit(0);
    CHECK(points() > 0);
    // Shell 12 takes no more taps: its blow was settled along with the next one, although its own
    // answer was lost.
    CHECK_FALSE(engine::Markup::Find(shell(12), "clickBtn")->Get<Button>()->Interactable());
    hit(0);
    hit(1);
    // Two blows with one hammer bring 2 * 200 = 400, and full lines may add to that.
    const std::int64_t before = points();
    CHECK(before >= 400);
    // Whatever is sent again here must not be paid again, or a blow would count twice.
    OpenTrades::SendAgain();
    HttpPeer::Settle();
    CHECK(points() == before);
    engine::UIForms::CloseAll();
}

TEST_CASE("A new board begins once the last one is settled: all of its chests pay, and nothing comes after it") {
    GamePlayer player("2026-05-05 12:00:00");
    GamePlayer::Own(Hammers, 10);
    GamePlayer::Enter("bingo");
    REQUIRE(Reset(1) == 0);
    UnreliableWay way(player->Url());
    Requests::SetBaseUrl(way.Url());
    // The answer is dropped, so the caller gets NoAnswer and cannot tell whether the request was
    // carried out. The way passes answers again before the next request.
    const auto lose = [&way](const std::function<int()>& ask) {
        way.mood = UnreliableWay::LosesAnswers;
        CHECK(ask() == Reply<Nothing>::NoAnswer);
        way.mood = UnreliableWay::Passes;
    };
    // Hits the first shell still shut, going by rows: place 7 is x 2, y 1. The loop has no other
    // end, so a shut shell must be left.
    const auto blow = [] {
        for (int at = 0;; ++at)
            if (const int x = at % 5, y = at / 5; BingoDetailInfo::GetCellData(x, y).state == 0) return Knock(x, y);
    };
    const auto lines = [] { return MiniGame::Bingo::Get().totalLineCount; };
    server::Chance::Seed(3);  // with which lines get full one after the other
    while (lines() == 0) REQUIRE(blow() == 0);
    const int first = lines();
    lose([] { return GamePlayer::Code([] { return BingoDetailInfo::ReceiveLineRewards(); }); });
    while (BingoDetailInfo::GetRemainingTime() > 1) REQUIRE(blow() == 0);
    // The lost claim was for the lines full at that time. More must have followed, so that the
    // reset meets chests already asked for and chests not yet asked for.
    REQUIRE(lines() > first);
    lose(blow);
    // Fetches the board from the server, including the last blow, whose answer was lost; the sums
    // below need all of its shells and lines.
    GamePlayer::Enter("bingo");
    // The expected keys are added up before the reset replaces the board: those in the shells, and
    // those of the line steps reached. A step with lineCount 3 counts at three full lines and not
    // at two.
    int keys = 0;
    const auto count = [&keys](const std::string& rewards) {
        for (const auto& [material, number] : RewardUtil::ParseRewards(rewards))
            if (material == EnumMaterial::BingoKey) keys += number;
    };
    for (const BingoCellData& cell : MiniGame::Bingo::Get().cells) count(cell.rewards);
    for (const BinGuoLineRewardData& line : BingoDetailInfo::LineRewards())
        if (line.lineCount <= lines()) count(line.rewards);
    const EnumUIForm screen = MiniGame::Id("BingoSceneView");
    REQUIRE(OpenUIForm(screen));
    Tap(screen, "resetBtn1");
    const auto isNew = [] {
        SignedIn::Frames(1);
        return BingoDetailInfo::GetRemainingTime() == BingoDetailInfo::Blows;
    };
    CHECK(HttpPeer::WaitFor(isNew));
    // A blow or claim that arrived only now would use up a blow of the new board or add keys.
    OpenTrades::SendAgain();
    HttpPeer::Settle();
    CHECK(isNew());
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::BingoKey) == keys);
    engine::UIForms::CloseAll();
}
