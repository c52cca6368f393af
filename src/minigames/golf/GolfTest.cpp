// Tries other values while golf is played, and a course with a piece of each kind. Only with --dev.
#include "engine/device/Device.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "framework/events/NavigationEvents.h"
#include "minigames/golf/GolfTuning.h"
#include "minigames/hall/MiniGame.h"

namespace kelvrax {
namespace {

class GolfValue final : public ItemView<GolfTuning::Value> {
    UI_NODE(Label, txtName);
    UI_NODE(engine::TextInput, txtValue);

    void OnInit() override {
        txtValue.SetChanged([this](const std::string& text) {
            char* end = nullptr;
            const float value = std::strtof(text.c_str(), &end);
            // Takes the text only if all of it was read as a number: "1.5x" leaves the old value.
            // The check for empty text is needed because there strtof also stops at the terminator
            // and would yield 0.
            if (!text.empty() && *end == '\0') *Data().value = value;
        });
    }
    void OnShow() override {
        txtName.SetText(Data().name);
        txtValue.Set(fmt::format("{}", *Data().value));
    }
};
REGISTER_ITEM(GolfValue);

class GolfTest final : public Form<> {
    UI_NODE(List<GolfTuning::Value>, values);
    UI_NODE(engine::Toggle, testMap);
    UI_NODE(Button, btnReset);
    UI_NODE(Button, btnReplay);

    void OnInit() override {
        testMap.SetChanged([](bool isOn) { GolfTuning::Now().isTestMap = isOn; });
        Click(btnReset, [this] {
            // This also empties the surfaces, and the rows on show hold pointers into them. They
            // have to be listed anew at once, before one is edited.
            GolfTuning::Now() = {};
            ShowValues();
        });
        Click(btnReplay,
              [] { Fire(ChangeSceneEventArgs{.SceneId = MiniGame::Get("golf").scene, .CurrentWorldId = 1}); });
    }
    void OnOpen() override {
        if (!engine::Device::DevelopmentBuild()) return Close();
        ShowValues();
    }
    // Edits go straight into the shared tuning, but the event is fired once, on closing, rather
    // than for each change.
    void OnClose() override { Fire(GolfTuningEventArgs{}); }

    void ShowValues() {
        testMap.Set(GolfTuning::Now().isTestMap);
        values.Show(GolfTuning::Now().All());
    }
};
REGISTER_FORM(GolfTest);

}  // namespace
}  // namespace kelvrax
