#include "battle/LevelControl.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/ConfigComponent.h"
#include "framework/events/NavigationEvents.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

// In place of a battle's screen: one button, which ends it.
constexpr int FormId = 999001;
constexpr const char* Layout =
    "<ui><form name='BattleStandIn' id='999001' group='main'><safe>"
    "<main id='btnHome' label='word.castle' at='cb' xy='0 300' wh='520 160'/></safe></form></ui>";

class BattleStandIn final : public Form<int> {
    UI_NODE(Button, btnHome);
    void OnInit() override {
        Click(btnHome, [this] {
            MemberDataManager::SetGameGuideCompleted();
            CATransition::Show([world = Param()] {
                engine::Events::Fire(
                    ChangeSceneEventArgs{.SceneId = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene()),
                                         .CurrentWorldId = world});
            });
        });
    }
};

class StandIn final : public LevelControl {
public:
    using LevelControl::LevelControl;
    void OnEnter() override {
        LevelControl::OnEnter();
        static const bool known = (Markup::Game().Read("BattleStandIn", Layout),
                                   engine::ViewType::Register<BattleStandIn>("BattleStandIn", {}));
        if (known) OpenUIForm(FormId, CurrentWorldId);
    }
};

}  // namespace

std::unique_ptr<LevelControl> LevelControl::Create(int worldId, const std::vector<int>& fightTowerIds) {
    return std::make_unique<StandIn>(worldId, fightTowerIds);
}

}  // namespace kelvrax
