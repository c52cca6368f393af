#include <doctest/doctest.h>

#include "Launched.h"
#include "app/scenes/BattleProcedure.h"
#include "data/player/Worlds.h"
#include "framework/events/BattleEvents.h"

using namespace kelvrax;
using namespace kelvrax::engine;

namespace {

class BrokenBattle final : public BattleProcedure {
public:
    BrokenBattle() : BattleProcedure(GameMode::Normal) {}

private:
    std::unique_ptr<LevelControl> MakeLevel(const SceneData&, const ProcedureData&) override {
        throw std::runtime_error("there is no such world");
    }
};
REGISTER_PROCEDURE(BrokenBattle);

}  // namespace

TEST_CASE("Who leaves a battle without any gold is asked, and keeps the waves") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    LevelControl& level = *Procedure::CurrentAs<IProcedureSceneBase>()->GetLevelControl();
    level.CurrentWorldId = 1;
    level.CoinNum = 5;
    Fire(GameoverEventArgs{});
    for (int i = 0; i < 3; ++i) App::Frame(0.05f);
    CHECK_FALSE(HasUIForm(EnumUIForm::BackToHome));
    level.CoinNum = 0;
    Fire(GameoverEventArgs{});
    CHECK(game.Comes([] { return HasUIForm(EnumUIForm::BackToHome); }));
}

TEST_CASE("A battle that can't begin leads home") {
    Launched game;
    REQUIRE(game.Tap("btnHome"));
    REQUIRE(game.Reaches("ProcedureHome"));
    ProcedureData::Get().NextSceneId = 1001;
    Procedure::Change("BrokenBattle");
    REQUIRE(game.Reaches("ProcedureLoadingScene"));
    CHECK(game.Reaches("ProcedureHome"));
}
