// Chooses the difficulty: each has worlds of its own, and a home that looks like it.
#include <array>

#include "data/player/MemberInfo.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/Worlds.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "framework/ConfigComponent.h"
#include "framework/events/NavigationEvents.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

struct Difficulty {
    std::string mode, picture;
    std::string_view module;  // that opens it; none: always
};
const std::array<Difficulty, 3> Difficulties{
    {{"Normal", "module.battle", ""}, {"Hard", "module.30", "SlimeHard"}, {"Hell", "module.44", "HellMode"}}};

class ModeChangeItem final : public ItemView<Difficulty> {
    UI_NODE(Button, btnMode);
    UI_NODE(Node, imgMode);
    UI_NODE(Label, txtMode);
    UI_NODE(Label, txtAbout);

    void OnInit() override {
        Click(btnMode, [this] { Choose(); });
    }
    void OnShow() override {
        const std::string& mode = Data().mode;
        Markup::SetOn(btnMode.GetNode(), mode == MemberInfo::Get().DifficultyMode);
        Markup::Set(imgMode, "src", Data().picture);
        txtMode.SetTerm("Common/" + mode);
        const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(mode);
        const int world = furthest ? furthest->RealWorldId : 1;
        txtAbout.SetTerm("worldselect.chapter", world, Texts::Get("Home/World" + std::to_string(world)));
    }
    void Choose() {
        if (Data().mode == MemberInfo::Get().DifficultyMode) return GetUIForm(EnumUIForm::ModeChange)->Close();
        MemberInfo::Change([this](MemberInfoDto& member) { member.DifficultyMode = Data().mode; });
        CATransition::Show([] {
            Fire(ChangeSceneEventArgs{.SceneId = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene())});
        });
    }
};
REGISTER_ITEM(ModeChangeItem);

class ModeChange final : public Form<> {
    UI_NODE(List<Difficulty>, modes);

    void OnOpen() override {
        std::vector<Difficulty> open;
        for (const Difficulty& difficulty : Difficulties)
            if (difficulty.module.empty() || MemberDataManager::boolUnlockModel(difficulty.module))
                open.push_back(difficulty);
        modes.Show(open);
    }
};
REGISTER_FORM(ModeChange);

}  // namespace
}  // namespace kelvrax
