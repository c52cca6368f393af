#include "battle/LevelControl.h"
#include "framework/events/BattleEvents.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

// Of the settings in battles, only the way back and the way out
class GameSetting final : public Form<> {
    UI_NODE(Button, btnResume);
    UI_NODE(Button, btnLevel);
    void OnInit() override {
        Click(btnResume, [this] { Close(); });
        Click(btnLevel, [this] {
            Close();
            Fire(GameoverEventArgs{});
        });
    }
    void OnOpen() override { Fire(PauseEventArgs{}); }
    void OnClose() override { Fire(ResumeEventArgs{}); }
};
REGISTER_FORM(GameSetting);

}  // namespace

std::unique_ptr<LevelControl> LevelControl::Create(int worldId, const std::vector<int>& fightTowerIds) {
    return std::make_unique<LevelControl>(worldId, fightTowerIds);
}

}  // namespace kelvrax
