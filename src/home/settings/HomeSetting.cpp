#include "home/settings/HomeSetting.h"

#include "commerce/QuickPayManager.h"
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/GameInfo.h"
#include "engine/base/Deployment.h"
#include "engine/device/Device.h"
#include "framework/AppMetricaUtility.h"
#include "heroes/DataToServiceController.h"
#include "home/settings/AccountActions.h"
#include "home/settings/ChooseLanguage.h"
#include "net/GameMetadataApi.h"
#include "net/archive/BuiltinDataComponent.h"
#include "ui/OpenUIForm.h"
#include "ui/QualitySettingsManager.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/SeetingTips.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/HomeParams.h"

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

void Report(const std::string& action) {
    ReportEvent("settings", {{"action", action}});
}

}  // namespace

REGISTER_FORM(HomeSetting, "HomeSetting", "HomeSettingCNS");

void HomeSetting::OnInit() {
    for (std::size_t i = 0; i < std::size(Switches); ++i)
        Click(Bind<Button>(std::string(Switches[i].name) + "CButton"), [this, i] { return Flip(i); });
    Click(BtnChooseGraphics, [this] { GraphicsCont.SetActive(!GraphicsCont.Active()); });
    for (const auto& [code, name] : Qualities)
        Click(Bind<Button>("Graphics" + std::string(name)), [this, code, name] { ChooseGraphics(code, name); });
    Click(_btnLanguage, [] {
        Report("change_language");
        OpenUIForm(EnumUIForm::ChooseLanguage);
    });
    Click(copyButton, [this] { engine::Device::SetClipboardText(_ttId.Text()); });
    Click(_btnCloud, [] { return SaveToCloud(); });
    LinkTo("_btnPolicy", "AgreementPage");
    LinkTo("_btnTerm", "TermsPage");
    Click(recoverButton, [this] { return AccountActions::Recover(copy_); });
    Click(_btnDetele, [] { AskToDelete(); });
    Click(Bind<Button>("editEmailBtn"), [] { OpenUIForm(EnumUIForm::EditEmail, EditEmailUIOpenParam{"Email", ""}); });
    Click(Bind<Button>("restorePurchasesBtn"), [] { CNSController::CheckUnDeliveredOrders().Start(); });
}

void HomeSetting::LinkTo(const char* button, const char* page) {
    const std::string url = engine::Deployment::Text(page);
    Bind<Node>(button).SetActive(!url.empty());
    Click(Bind<Button>(button), [url] { engine::Device::OpenUrl(url); });
}

void HomeSetting::OnOpen() {
    GraphicsCont.SetActive(false);
    _ttId.SetText(CurrentUserInfoManager::Instance().UserId);
    versionText.SetText("v" + std::string(engine::Device::Version()));
    txtLanguage.SetText(std::string(ChooseLanguage::NameOf(Texts::Language())));
    On<engine::LanguageChanged>([this](const engine::LanguageChanged& now) {
        txtLanguage.SetText(std::string(ChooseLanguage::NameOf(now.language)));
    });
    ShowSwitches();
    ShowGraphics();
    recoverContent.SetActive(false);
    Run(FindCopy());
}

Task<> HomeSetting::FindCopy() {
    const auto copy = co_await GameMetadataApi::GetValidArchiveId();
    copy_ = copy ? *copy : "";
    recoverContent.SetActive(!copy_.empty());
}

void HomeSetting::AskToDelete() {
    Report("delete_account");
    OpenUIForm(EnumUIForm::SeetingTips,
               SeetingTipsPro{.CallConfirm = [] { AccountActions::Delete().Start(); },
                              .TextTitle = "Delete",
                              .TextContent = "Once deleted, all gameplay records up to this point will be lost and "
                                             "cannot be recovered.Do you want to proceed?"});
}

void HomeSetting::ShowSwitches() {
    for (const auto& [name, stored, report] : Switches) {
        const bool on = GameInfo::Get().*stored;
        Bind<Node>(std::string(name) + "Open").SetActive(on);
        Bind<Node>(std::string(name) + "Close").SetActive(!on);
    }
}

bool HomeSetting::Flip(std::size_t which) {
    const auto& [name, stored, report] = Switches[which];
    GameInfo::Change([stored](GameInfoDto& game) { game.*stored = !(game.*stored); });
    const bool on = GameInfo::Get().*stored;
    ShowSwitches();
    if (report) Report(std::string(report) + (on ? "_on" : "_off"));
    if (stored != &GameInfoDto::MusicController) return true;
    if (on)
        SoundExtension::PlayMusic(EnumSound::bgmusic_home);
    else
        SoundExtension::StopMusic();
    return false;
}

void HomeSetting::ShowGraphics() {
    const int stored = GameInfo::Get().GraphicsController;
    const int now = stored > QualitySettingsManager::CODE_MEDIUM ? QualitySettingsManager::CODE_HIGH : stored;
    for (const auto& [code, name] : Qualities) {
        const bool chosen = code == now;
        Bind<Node>("active" + std::string(name)).SetActive(chosen);
        if (chosen) GraphicsText.SetTerm("Common/" + std::string(name));
    }
}

void HomeSetting::ChooseGraphics(int code, const char* name) {
    GraphicsCont.SetActive(false);
    GameInfo::Change([code](GameInfoDto& game) { game.GraphicsController = code; });
    QualitySettingsManager::ApplyQualityLevel(code);
    ShowGraphics();
    std::string action = "graphics_" + std::string(name);
    for (char& letter : action) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    Report(action);
}

Task<> HomeSetting::SaveToCloud() {
    Report("cloud_save");
    const NetWait wait;
    const bool saved = co_await BuiltinDataComponent::Instance().CommitData4Player();
    ShowTip(saved ? "Success" : "Failed", 2);
    DataToServiceController::ToData();
}

}  // namespace kelvrax
