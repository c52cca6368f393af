// Chooses the difficulty: each has worlds of its own, and a home that looks like it.
#include "data/player/GuideSpines.h"
#include "data/player/MemberInfo.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/Worlds.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/ConfigComponent.h"
#include "framework/ProcedureData.h"
#include "framework/events/NavigationEvents.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/home/TellLock.h"

namespace kelvrax {
namespace {

constexpr const char* Modes[] = {"Normal", "Hard", "Hell"};

class DifficultyModes final : public Form<> {
    UI_NODE(Node, shouAnimSlimeHard);
    UI_NODE(Button, btnGuideSlimeHard);
    UI_NODE(Node, lockHellNode);
    UI_NODE(Button, lockHellBtn);

    void OnInit() override {
        // The mode is captured by value, as the loop's string is gone by the time of a click.
        for (const std::string mode : Modes) Click(Bind<Button>("btnEnter" + mode), [this, mode] { Enter(mode); });
        Click(btnGuideSlimeHard, [this] { Enter("Hard"); });
        Click(lockHellBtn, [] { return TellLock("HellMode"); });
    }
    void OnOpen() override {
        const std::string& now = MemberInfo::Get().DifficultyMode;
        const bool isHellOpen = MemberDataManager::IsUnlocked("HellMode");
        for (const std::string mode : Modes) {
            // Only Hell can be closed here. An open mode shows either its "gou" node, when it is
            // the current one, or its enter button; a closed Hell shows neither, and lockHellNode
            // stands in for both.
            const bool isOpen = mode != "Hell" || isHellOpen;
            Bind<Node>("gou" + mode).SetActive(isOpen && mode == now);
            Bind<Node>("btnEnter" + mode).SetActive(isOpen && mode != now);
        }
        lockHellNode.SetActive(!isHellOpen);
        const auto guides = MemberDataManager::GetMemberGuideAnimRecord();
        // The hint needs both the Normal difficulty and "SlimeHard_Enter" at the front of the
        // guide record; empty is tested first, as front() on an empty list is undefined.
        shouAnimSlimeHard.SetActive(now == "Normal" && !guides.empty() && guides.front() == "SlimeHard_Enter");
    }

    // A world that was won before the next one was there opens that now.
    void Enter(const std::string& mode) {
        // A copy, not a reference: the report below needs the old mode after the record has
        // changed.
        const std::string before = MemberInfo::Get().DifficultyMode;
        MemberInfo::Change([&](MemberInfoDto& member) { member.DifficultyMode = mode; });
        Close("");
        const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(mode);
        // Read before UnLockNextWorld, so that it is the world reached so far and not the one just
        // opened. It is 0 when this mode has no world yet.
        const int reached = furthest ? furthest->WorldId : 0;
        if (MemberDataManager::UnLockNextWorld(mode)) ProcedureData::Get().RecordCurWord(reached, true, mode);
        // The home scene is looked up inside the callback, after the mode was changed, so it is
        // asked for with the new mode in place.
        CATransition::Show([] {
            Fire(ChangeSceneEventArgs{.SceneId = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene())});
        });
        ReportEvent("change_game_mode",
                    {{"prev_game_mode", ReportText::Name(before)}, {"new_game_mode", ReportText::Name(mode)}});
    }
};
REGISTER_FORM(DifficultyModes);

}  // namespace
}  // namespace kelvrax
