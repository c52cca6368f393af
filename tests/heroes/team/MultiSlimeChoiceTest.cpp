/*
 * Plays through the form in which a team of one to three slimes is put together. Notes stands in
 * for the mode behind the form: it answers the form's questions from plain fields and keeps what
 * the form reports. TeamForm owns the player, the notes and the open form, and turns a choice into
 * two taps, first on a place and then on a slime's card. Fields of the notes have to be set before
 * Open for the form to start from them.
 */
#include "heroes/team/MultiSlimeChoice.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/slimes/BusySlimes.h"
#include "engine/app/App.h"
#include "engine/ui/Pointer.h"
#include "heroes/SignedIn.h"
#include "heroes/team/SlimeChoiceMultiModeHandler.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// Remembers what the form tells it.
class Notes final : public SlimeChoiceDataHandler {
public:
    explicit Notes(int count) : count_(count) {}
    int GetSlimeCount() const override { return count_; }
    std::vector<MultiTowerSelectDataDto> GetSelectedTower() const override { return team; }
    // A slime has one place and a place has one slime, so entries sharing either are dropped
    // before the new one is added. With 108 at place 1, saving 109 there leaves only 109. Place -1
    // just takes the slime out.
    void SaveSelectedTower(int towerId, int place) override {
        std::erase_if(team, [=](const auto& other) { return other.TowerId == towerId || other.EquipIndex == place; });
        if (place != -1) team.push_back({{}, towerId, place, "Hard"});
    }
    bool StartBattle(const std::vector<int>& towerIds) override {
        // Kept in the order received, which is what the cases compare with the order of places.
        started = towerIds;
        return true;
    }
    void OnCancel() override { ++cancelled; }
    bool IsFromTravel() const override { return goesAway; }
    bool Allows(int towerId) const override { return towerId != forbidden; }

    std::vector<MultiTowerSelectDataDto> team;
    std::vector<int> started;
    int cancelled = 0, forbidden = 0;
    bool goesAway = false;

private:
    const int count_;
};

// The player is declared first and so destroyed last, after the destructor has closed the forms.
struct TeamForm {
    Player player;
    std::shared_ptr<Notes> notes;

    explicit TeamForm(int count) : notes(std::make_shared<Notes>(count)) {
        for (const int slime : {102, 108, 109}) MemberDataManager::BoughtSlime(slime);
    }
    ~TeamForm() { engine::UIForms::CloseAll(); }

    void Open() {
        // The notes are shared with the form, so the case can read them even after the form has
        // closed.
        form = OpenUIForm(EnumUIForm::SlimeTeam, MultiStartData{notes});
        engine::App::Frame(0.05f);  // before it, all lies in the middle
    }
    Node& operator[](std::string_view id) const { return *Markup::Find(form->GetNode(), id); }
    // The cast relies on the list holding nothing but MultiSlimeShowItem views. A slime without a
    // card ends the case with an exception.
    MultiSlimeShowItem& Card(int towerId) const {
        for (View* card : (*this)["contentNode"].Get<engine::ViewList>()->Views())
            if (auto* slime = static_cast<MultiSlimeShowItem*>(card); slime->TowerId() == towerId) return *slime;
        throw std::runtime_error("no such card");
    }
    MultiSlimeShowItem& LastCard() const {
        return *static_cast<MultiSlimeShowItem*>((*this)["contentNode"].Get<engine::ViewList>()->Views().back());
    }
    // Place 0 opens no place and only taps the card, which takes out a slime that is already
    // chosen. The thirty frames give its flight 1.5 seconds.
    void Pick(int place, int towerId) const {
        if (place) Tap(EnumUIForm::SlimeTeam, "btnSlime" + std::to_string(place) + "Add");
        Markup::Find(Card(towerId).GetNode(), "selectBtn")->Get<Button>()->Click();
        for (int i = 0; i < 30; ++i) engine::App::Frame(0.05f);  // it has flown there
    }
    // A place counts as filled once the background of its empty state is hidden.
    bool Filled(int place) const { return !(*this)["jiaBg" + std::to_string(place)].Active(); }

    Ref<engine::UIForm> form;
};

}  // namespace

TEST_CASE("a team of one, two or three starts in the order of its places") {
    const struct {
        int count;
        std::vector<std::pair<int, int>> picks;
        std::vector<int> started;
    } cases[] = {
        {1, {{1, 108}}, {108}},
        {2, {{2, 108}, {1, 102}}, {102, 108}},
        {3, {{3, 101}, {1, 109}, {2, 108}}, {109, 108, 101}},
        {2, {{1, 108}, {2, 102}, {1, 109}}, {109, 102}},            // in place of another
        {2, {{1, 108}, {2, 102}, {0, 108}, {1, 101}}, {101, 102}},  // taken out
    };
    for (const auto& [count, picks, started] : cases) {
        TeamForm team(count);
        team.Open();
        CHECK(team["slime2AddNode"].Active() == (count > 1));
        CHECK(team["slime3AddNode"].Active() == (count > 2));
        for (const auto& [place, slime] : picks) team.Pick(place, slime);
        for (int place = 1; place <= count; ++place) CHECK(team.Filled(place));
        CHECK_FALSE(team["btnStartGrey"].Active());
        Tap(EnumUIForm::SlimeTeam, "btnStart");
        CHECK(team.notes->started == started);
        // Starting closes the form, and that must not be reported as cancelling.
        CHECK_FALSE(HasUIForm(EnumUIForm::SlimeTeam));
        CHECK(team.notes->cancelled == 0);
    }
}

TEST_CASE("taps while a slime still flies to its place count: the next place opens, the start starts") {
    TeamForm team(2);
    team.Open();
    // Goes through the hit test at the button's centre instead of calling the button, so a flying
    // slime that covers it would fail the case.
    const auto touch = [&](std::string_view id) {
        const Node& button = team[id];
        engine::PointerTarget* touched =
            engine::Pointer(engine::App::Tree()).TargetUnder(button.WorldMatrix() * button.LocalRect().Center());
        REQUIRE(touched == button.Get<engine::PointerTarget>());
        touched->OnPointerClick({});
    };
    // Runs a single frame, unlike Pick, so the slime is still on its way when the next tap comes.
    const auto choose = [&](int slime) {
        Markup::Find(team.Card(slime).GetNode(), "selectBtn")->Get<Button>()->Click();
        engine::App::Frame(0.05f);
    };
    touch("btnSlime1Add");
    choose(108);
    touch("btnSlime2Add");
    for (int i = 0; i < 30; ++i) engine::App::Frame(0.05f);
    choose(102);
    // Slime 102 was chosen one frame ago and has to be in the started team all the same.
    touch("btnStart");
    CHECK(team.notes->started == std::vector{108, 102});
}

TEST_CASE("a team doesn't start while somebody is missing, forbidden slimes come last and stay out, closing cancels") {
    TeamForm team(2);
    team.notes->team = {{{}, 101, 1, "Hard"}, {{}, 131, 2, "Hard"}};  // the second one is no longer the player's
    team.notes->forbidden = 109;
    team.Open();
    CHECK(team.Filled(1));
    CHECK_FALSE(team.Filled(2));
    // With place 2 empty the grey button takes the tap and answers with a tip.
    Tap(EnumUIForm::SlimeTeam, "btnStartGrey");
    CHECK(HasUIForm(EnumUIForm::UITip));
    CHECK(team.LastCard().TowerId() == 109);
    // Tapping the forbidden slime's card leaves the place empty.
    team.Pick(2, 109);
    CHECK_FALSE(team.Filled(2));
    // A second tap on a chosen slime frees its place and clears the mark on its card.
    team.Pick(0, 101);
    CHECK_FALSE(team.Filled(1));
    CHECK_FALSE(team.Card(101).GetIsOnChoose());
    Tap(EnumUIForm::SlimeTeam, "btnClose");
    CHECK(team.notes->cancelled == 1);
}

TEST_CASE("each of the harder difficulties keeps a team of its own") {
    Player player;
    SlimeChoiceMultiModeHandler hard(GameMode::Hard, 1101), hell(GameMode::Hell, 1201);
    hard.SaveSelectedTower(101, 1);
    // Takes place 1 from slime 101, so one entry remains. The same slime in the other difficulty
    // is untouched by this.
    hard.SaveSelectedTower(102, 1);
    hell.SaveSelectedTower(101, 3);
    REQUIRE(hard.GetSelectedTower().size() == 1);
    CHECK(hard.GetSelectedTower()[0].TowerId == 102);
    CHECK(hard.GetSlimeCount() == 2);
    CHECK(hell.GetSelectedTower()[0].EquipIndex == 3);
    CHECK(hell.GetSlimeCount() == 3);
    hell.SaveSelectedTower(101, -1);
    CHECK(hell.GetSelectedTower().empty());
}

TEST_CASE("a team that goes away can't have who is away already; others can") {
    // Static because the function registered below reads it and isn't unregistered at the end of
    // the case.
    static std::vector<int> away;
    BusySlimes::Add("elsewhere", [] { return away; });
    for (const bool goesAway : {true, false}) {
        TeamForm team(1);
        away = {109};
        team.notes->goesAway = goesAway;
        team.Open();
        team.Pick(1, 109);
        // The slime is away in both rounds, but it is refused, and sorted last, only when the new
        // team goes away too.
        CHECK(team.Filled(1) != goesAway);
        CHECK((team.LastCard().TowerId() == 109) == goesAway);
        // Emptied so that no later reader of the busy slimes still finds 109 among them.
        away.clear();
    }
}
