#include "ui/SettingsForm.h"

#include "framework/AppMetricaUtility.h"
#include "ui/QualitySettingsManager.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

struct Switch {
    std::string_view name;  // of its nodes in the layout
    bool GameInfoDto::*stored;
    const char* report;
};
constexpr Switch Switches[] = {{"music", &GameInfoDto::MusicController, "music"},
                               {"sound", &GameInfoDto::SoundController, "sound"},
                               {"combatTex", &GameInfoDto::CombatTexController, "combattext"},
                               {"dropTips", &GameInfoDto::DropTipsTexController, "droptips"},
                               {"shake", &GameInfoDto::ShakeController, nullptr}};

struct Quality {
    int code;
    const char* name;
};
constexpr Quality Qualities[] = {{QualitySettingsManager::CODE_LOW, "Low"},
                                 {QualitySettingsManager::CODE_MEDIUM, "Medium"},
                                 {QualitySettingsManager::CODE_HIGH, "High"}};

}  // namespace

void SettingsForm::Report(const std::string& action) {
    ReportEvent("settings", {{"action", action}});
}

void SettingsForm::OnInit() {
    for (std::size_t i = 0; i < std::size(Switches); ++i)
        ClickOnce(Bind<Button>(std::string(Switches[i].name) + "CButton"), [this, i] { return Flip(i); });
    Click(BtnChooseGraphics, [this] { GraphicsCont.SetActive(!GraphicsCont.Active()); });
    Click(GraphicsBeside, [this] { GraphicsCont.SetActive(false); });
    for (const auto& [code, name] : Qualities)
        Click(Bind<Button>("Graphics" + std::string(name)), [this, code, name] { ChooseGraphics(code, name); });
}
void SettingsForm::OnOpen() {
    GraphicsCont.SetActive(false);
    ShowSwitches();
    ShowGraphics();
}

void SettingsForm::ShowSwitch(std::string_view name, bool on) {
    Bind<Node>(std::string(name) + "Open").SetActive(on);
    Bind<Node>(std::string(name) + "Close").SetActive(!on);
}
void SettingsForm::ShowSwitches() {
    for (const auto& [name, stored, report] : Switches) ShowSwitch(name, GameInfo::Get().*stored);
}

bool SettingsForm::Flip(std::size_t which) {
    const auto& [name, stored, report] = Switches[which];
    GameInfo::Change([stored](GameInfoDto& game) { game.*stored = !(game.*stored); });
    const bool on = GameInfo::Get().*stored;
    ShowSwitches();
    if (report) Report(std::string(report) + (on ? "_on" : "_off"));
    if (stored == &GameInfoDto::SoundController && !on) SoundExtension::StopHums();
    if (stored != &GameInfoDto::MusicController) return true;
    if (on)
        SoundExtension::ResumeMusic();
    else
        SoundExtension::StopMusic();
    return false;
}

void SettingsForm::ShowGraphics() {
    const int stored = GameInfo::Get().GraphicsController;
    const int now = stored > QualitySettingsManager::CODE_MEDIUM ? QualitySettingsManager::CODE_HIGH : stored;
    for (const auto& [code, name] : Qualities) {
        const bool chosen = code == now;
        Bind<Node>("active" + std::string(name)).SetActive(chosen);
        if (chosen) GraphicsText.SetTerm("Common/" + std::string(name));
    }
}

void SettingsForm::ChooseGraphics(int code, const char* name) {
    GraphicsCont.SetActive(false);
    GameInfo::Change([code](GameInfoDto& game) { game.GraphicsController = code; });
    QualitySettingsManager::ApplyQualityLevel(code);
    ShowGraphics();
    std::string action = "graphics_" + std::string(name);
    for (char& letter : action) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    Report(action);
}

}  // namespace kelvrax
