/*
 * Runs the developers' panel: its buttons finish or lose the battle or call the next wave, its
 * list flips switches in GameTestData, and a text shows the fight's figures about once a second.
 * Opening the window fills the list with field names, and each row finds its bool by that name in
 * the one shared instance, so a flip takes effect there at once. The level is asked for again at
 * each use, since there may be none.
 */
#include "battle/developer/GameTest.h"

#include "battle/controls/TowerControl.h"
#include "battle/developer/GameTestData.h"
#include "battle/statistics/BattleStatistics.h"
#include "battle/waves/WorldWaveControl.h"
#include "data/player/Worlds.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

constexpr int GiftGold = 50;

class GameTestSwitch final : public ItemView<std::string> {
    UI_NODE(Button, flip);
    UI_NODE(Label, name);

    void OnInit() override {
        Click(flip, [this] {
            bool& now = Value();
            now = !now;
            Markup::SetOn(flip.GetNode(), now);
        });
    }
    void OnShow() override {
        name.SetText(Data());
        Markup::SetOn(flip.GetNode(), Value());
    }
    bool& Value() const {
        // The name must be that of a bool field of GameTestData. GameTest::Open takes the names
        // from the same type, so they are found; a field of another type would be misread here.
        const engine::rec::Field* field = engine::rec::TypeOf<GameTestData>().Find(Data());
        return *static_cast<bool*>(field->In(static_cast<void*>(&GameTestData::GetInstance())));
    }
};
REGISTER_ITEM(GameTestSwitch);

}  // namespace

void GameTest::OnInit() {
    Click(_showBtn, [this] { Open(true); });
    Click(_closeBtn, [this] { Open(false); });
    Click(_completeBtn, &GameTest::CompleteWorld);
    Click(_defaultBtn, &GameTest::Defeat);
    Click(_nextWaveBtn, [this] {
        // Whether there is a wave is asked before the current one is fetched.
        if (Level() && Level()->Waves().HasWave()) Level()->Waves().CurrentWaveEnemyControl().doNextWave();
    });
}
void GameTest::OnShow() {
    GetNode().SetActive(engine::Device::DevelopmentBuild());
    GameDataNormalController::Instance().InitGameDataInfo();
    Open(false);
}

void GameTest::Open(bool shown) {
    _showBtn.GetNode().SetActive(!shown);
    gameTestWindows.SetActive(shown);
    // Cleared on opening as well as on closing, so opening twice doesn't double the rows.
    gameParameters.Clear();
    if (!shown) return;
    for (const engine::rec::Field& field : engine::rec::TypeOf<GameTestData>().fields) gameParameters.Add(field.name);
}

// The world counts as won to its last wave, as if it had been played.
void GameTest::CompleteWorld() {
    LevelControl* level = Level();
    // A battle that is over can't be completed again, which would give the gold twice.
    if (!level || level->IsGameOver()) return;
    Open(false);
    const int world = level->CurrentWorldId;
    const int waves = level->Waves().WaveCount();
    // The record is only ever raised: 12 becomes 30 in a world of 30 waves, and a 30 stays.
    if (MemberUnlockModelRecord::All().size() > 1 && MemberDataManager::GetGameWorldDto(world).MaxWave < waves)
        MemberDataManager::SetMaxMave(world, waves);
    level->Purse().CoinChangeCallback(GiftGold);
    level->CompleteWaveEndCallback(waves);
}
void GameTest::Defeat() {
    LevelControl* level = Level();
    if (!level) return;
    Open(false);
    for (EntityTower* tower : level->Towers().All()) {
        if (!tower->Actor()) continue;
        AttributeComponent& hero = *tower->Combat().Attributes();
        // Shield and health go to zero before the death is published, so listeners find the hero
        // already without them.
        hero.ShieldValue().SetBase(0);
        hero.HealthPoint().SetBase(0);
        tower->Combat().PublishDead({});
    }
}

// Also while the window is closed: averages are over all seconds of the fight.
void GameTest::OnUpdate(FrameTime frame) {
    if (!GetNode().Active() || !Level() || Level()->Paused()) return;
    // Paused time isn't counted. The counter starts at zero, so the first running frame shows
    // figures at once.
    untilData_ -= frame.dt;
    if (untilData_ <= 0) ShowGameData();
}
void GameTest::ShowGameData() {
    // The wait restarts at a full second and overshoot is dropped: a frame of 0.3 with 0.1 left
    // doesn't shorten the next wait.
    untilData_ = 1;
    const GameDataNormalInfo now = GameDataNormalController::Instance().GetAndRefreshGameData();
    const auto number = [](double value) { return NumberUtil::FormatBigNumberByDouble(value); };
    // The total comes first, with the value per second in brackets.
    gameData.SetText(fmt::format("Dps {} ({})   Crit {} ({})\nTd {} ({})   Regen {} ({})", number(now.Dps),
                                 number(now.DpsPerSecond), number(now.CritDps), number(now.CritDpsPerSecond),
                                 number(now.Td), number(now.TdPerSecond), number(now.Regen),
                                 number(now.RegenPerSecond)));
}

}  // namespace kelvrax
