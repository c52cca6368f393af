#include "home/settings/HomeSetting.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/GameInfo.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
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
    static void Tap(const char* id, EnumUIForm form = EnumUIForm::HomeSettingCNS) {
        In(id, form).Get<Button>()->Click();
        engine::App::Frame(0.02f);
    }
};

}  // namespace

TEST_CASE("what is switched and chosen in the settings is seen and kept") {
    Settings settings;
    CHECK(Settings::In("soundOpen").Active());
    Settings::Tap("soundCButton");
    CHECK_FALSE(Settings::In("soundOpen").Active());
    CHECK_FALSE(GameInfo::Get().SoundController);
    CHECK(GameInfo::Get().MusicController);
    Settings::Tap("soundCButton");
    CHECK(GameInfo::Get().SoundController);

    Settings::Tap("BtnChooseGraphics");
    Settings::Tap("GraphicsMedium");
    CHECK(GameInfo::Get().GraphicsController == 1);
    CHECK(Settings::In("GraphicsText").Get<Label>()->Term() == "Common/Medium");
    CHECK_FALSE(Settings::In("GraphicsCont").Active());
}

TEST_CASE("another language changes what is on the screen, and the next start keeps it") {
    Settings settings;
    const std::string before = Texts::Language();
    Settings::Tap("_btnLanguage");
    Settings::Tap("_btnEnglish", EnumUIForm::ChooseLanguage);
    CHECK(Texts::Language() == "English");
    CHECK(DBComponent::FindOne<GameSettingDto>()->Language == "English");
    CHECK(Settings::In("_checkEnglish", EnumUIForm::ChooseLanguage).Active());
    CHECK(Settings::In("txtLanguage").Get<Label>()->Text() == "English");
    Texts::SetLanguage(before);
}
