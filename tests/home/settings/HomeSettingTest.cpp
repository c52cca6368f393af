#include "home/settings/HomeSetting.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/GameInfo.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "heroes/SignedIn.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

struct Settings {
    PlayerFile file;

    Settings() {
        LoadGameTables();
        OpenUIForm(EnumUIForm::HomeSettingCNS);
    }
    ~Settings() { engine::UIForms::CloseAll(); }

    static Node& In(const char* id, EnumUIForm form = EnumUIForm::HomeSettingCNS) {
        return *Markup::Find(GetUIForm(form)->GetNode(), id);
    }
};

}  // namespace

TEST_CASE("what is switched and chosen in the settings is seen and kept") {
    Settings settings;
    CHECK(Settings::In("soundOpen").Active());
    Tap(EnumUIForm::HomeSettingCNS, "soundCButton");
    CHECK_FALSE(Settings::In("soundOpen").Active());
    CHECK_FALSE(GameInfo::Get().SoundController);
    CHECK(GameInfo::Get().MusicController);
    Tap(EnumUIForm::HomeSettingCNS, "soundCButton");
    CHECK(GameInfo::Get().SoundController);

    Tap(EnumUIForm::HomeSettingCNS, "BtnChooseGraphics");
    Tap(EnumUIForm::HomeSettingCNS, "GraphicsMedium");
    CHECK(GameInfo::Get().GraphicsController == 1);
    CHECK(Settings::In("GraphicsText").Get<Label>()->Term() == "Common/Medium");
    CHECK_FALSE(Settings::In("GraphicsCont").Active());
}

TEST_CASE("another language changes what is on the screen, and the next start keeps it") {
    Settings settings;
    const std::string before = Texts::Language();
    Tap(EnumUIForm::HomeSettingCNS, "_btnLanguage");
    Tap(EnumUIForm::ChooseLanguage, "_btnEnglish");
    CHECK(Texts::Language() == "English");
    CHECK(DBComponent::FindOne<GameSettingDto>()->Language == "English");
    CHECK(Settings::In("_checkEnglish", EnumUIForm::ChooseLanguage).Active());
    CHECK(Settings::In("txtLanguage").Get<Label>()->Text() == "English");
    Texts::SetLanguage(before);
}
