/*
 * Exercises the settings page and what hangs on it: switches, graphics, languages and the
 * announcement. A tap is checked in up to three places, namely on the page, in the stored data and
 * in the running game. The language outlives a form, so tests that switch it through the page put
 * the former one back at the end.
 */
#include "home/settings/HomeSetting.h"

#include <doctest/doctest.h>

#include <atomic>

#include "FaultyDisk.h"
#include "PlayerFile.h"
#include "commerce/offers/IntelligentOfferController.h"
#include "data/player/GameInfo.h"
#include "data/player/events/EventRun.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/device/Preferences.h"
#include "engine/record/SqlDatabase.h"
#include "engine/sound/Sound.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/ByLanguage.h"
#include "heroes/SignedIn.h"
#include "home/AnnouncementController.h"
#include "server/Configuration.h"
#include "store/MyIAPManager.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"

using namespace kelvrax;

namespace {

// Opening the page needs the tables and a player's file, so both come first. The forms are closed
// before the file goes.
struct Settings {
    PlayerFile file;

    Settings() {
        LoadGameTables();
        OpenUIForm(EnumUIForm::HomeSettingCNS);
    }
    ~Settings() { engine::UIForms::CloseAll(); }

    // The form must be open and contain the id, since neither result is checked.
    static Node& In(const char* id, EnumUIForm form = EnumUIForm::HomeSettingCNS) {
        return *Markup::Find(GetUIForm(form)->GetNode(), id);
    }
};

}  // namespace

TEST_CASE("what is switched and chosen in the settings is seen and kept") {
    Settings settings;
    CHECK(Settings::In("soundOpen").Active());
    SoundExtension::AddGroups();
    const auto hum = PlaySound(EnumSound::tf_MythWynneskill);  // in a battle that waits, which has the same switches
    REQUIRE(hum);
    // The sound that is already playing has to stop as well, not just those started later. The
    // update gives the sound system time to act on the switch.
    Tap(EnumUIForm::HomeSettingCNS, "soundCButton");
    engine::Sound::Update(1);
    CHECK_FALSE(engine::Sound::IsPlaying(*hum));
    engine::Sound::Close();
    CHECK_FALSE(Settings::In("soundOpen").Active());
    CHECK_FALSE(GameInfo::Get().SoundController);
    // Sound and music have separate switches, so the one must not move the other.
    CHECK(GameInfo::Get().MusicController);
    Tap(EnumUIForm::HomeSettingCNS, "soundCButton");
    CHECK(GameInfo::Get().SoundController);

    Tap(EnumUIForm::HomeSettingCNS, "BtnChooseGraphics");
    Tap(EnumUIForm::HomeSettingCNS, "GraphicsMedium");
    CHECK(GameInfo::Get().GraphicsController == 1);
    CHECK(Settings::In("GraphicsText").Get<Label>()->Term() == "Common/Medium");
    CHECK_FALSE(Settings::In("GraphicsCont").Active());
    // The list is opened a second time to show that a tap beside it closes it too, without a
    // choice.
    Tap(EnumUIForm::HomeSettingCNS, "BtnChooseGraphics");
    Tap(EnumUIForm::HomeSettingCNS, "GraphicsBeside");
    CHECK_FALSE(Settings::In("GraphicsCont").Active());
}

TEST_CASE("another language changes what is on the screen, and the next start keeps it") {
    Settings settings;
    // The language is shared by the whole program, so later tests would run in English if it
    // weren't restored.
    const std::string before = Texts::Language();
    Tap(EnumUIForm::HomeSettingCNS, "_btnLanguage");
    Tap(EnumUIForm::ChooseLanguage, "_btnEnglish");
    CHECK(Texts::Language() == "English");
    CHECK(DBComponent::FindOne<GameSettingDto>()->Language == "English");
    CHECK(Settings::In("_checkEnglish", EnumUIForm::ChooseLanguage).Active());
    // The settings page lies open beneath the choice of languages and has to change its text
    // without being reopened.
    CHECK(Settings::In("txtLanguage").Get<Label>()->Text() == "English");

    CHECK_FALSE(HasUIForm(EnumUIForm::UITip));
    Tap(EnumUIForm::ChooseLanguage, "_btnKorean");
    CHECK(HasUIForm(EnumUIForm::UITip));  // it isn't translated
    Texts::SetLanguage(before);
}

TEST_CASE("a language that can't be stored isn't spoken, and can be chosen again") {
    FaultyDisk disk;
    const Settings settings;
    const std::string before = Texts::Language();
    OpenUIForm(EnumUIForm::ChooseLanguage);
    disk.Set(FaultyDisk::Full);
    // The choice is written before it takes effect: when the write throws, the old language is
    // still spoken. The second tap must not be ignored as a repeat of the first.
    CHECK_THROWS_AS(Tap(EnumUIForm::ChooseLanguage, "_btnEnglish"), engine::SqlFullDisk);
    disk.Set(FaultyDisk::None);
    CHECK(Texts::Language() == before);
    Tap(EnumUIForm::ChooseLanguage, "_btnEnglish");
    CHECK(DBComponent::FindOne<GameSettingDto>()->Language == "English");
    Texts::SetLanguage(before);
}

TEST_CASE("繁體中文 reads Chinese wherever it has no text of its own") {
    LoadGameTables();
    // Gathers texts from several sources that each look up the language in their own way: labels,
    // dates, JSON texts, gifts, products and the server's configuration. 90000 seconds are 25
    // hours, so the times run past one day.
    const auto read = [](const std::string& language) {
        Texts::SetLanguage(language);
        Node node;
        auto& countdown = node.Add<Label>();
        countdown.SetSeconds(90000);
        const std::string greeting = R"({"English": "Welcome!", "Chinese": "欢迎！"})";
        OfferGiftInfoDto gift;
        gift.GiftNameLanguage = greeting;
        return std::vector<std::string>{countdown.Text(),
                                        DateTimeUtility::doFormatDateStr(90000),
                                        InPlayersLanguage(greeting),
                                        gift.Name(),
                                        MyIAPManager::TryGetProductInfo("9901")->name,
                                        server::Configuration::Answer("championshipSeason.seasons",
                                                                      {.now = {}, .fields = {}, .language = language})};
    };
    const auto traditional = read("TraditionalChinese"), chinese = read("Chinese");
    // Comparing entry by entry shows which source falls back to something other than Chinese.
    for (std::size_t i = 0; i < chinese.size(); ++i) CHECK(traditional[i] == chinese[i]);
}

TEST_CASE("an announcement that this device hasn't shown is marked at home, and opens with the settings, once") {
    HttpPeer::Settle();  // who asks while an earlier question is on its way gets that one's answer
    // The peer's handler reads the id while the test may change it, hence the atomic. A different
    // id makes the announcement a new one.
    std::atomic<int> id = -7;
    const HttpPeer news([&id](const std::string&) {
        return HttpPeer::Ok(fmt::format(
            R"({{"code": 0, "data": {{"id": {}, "title": "News", "content": "A new chapter"}}}})", id.load()));
    });
    Requests::SetBaseUrl(news.Url());
    bool isMarked = false;
    const auto marking = engine::Events::Subscribe<AnnouncementTipEventArgs>(
        [&](const AnnouncementTipEventArgs& notice) { isMarked = notice.NeedTip; });
    const auto becomes = [&](bool marked) { return SignedIn::Comes([&] { return isMarked == marked; }); };
    // The subscription stands before the first question, so that the mark it brings isn't missed.
    AnnouncementController::TellUnread().Start();
    CHECK(becomes(true));
    Settings settings;
    CHECK(SignedIn::Comes([] { return HasUIForm(EnumUIForm::LoginAnnouncement); }));
    // Showing the announcement also takes the mark away, which comes as an event of its own.
    CHECK(becomes(false));
    // The flag is set by hand, so that it can turn false only through a new event, sent when home
    // opens and finds nothing unread.
    isMarked = true;
    OpenUIForm(EnumUIForm::HomeModelIcon);
    CHECK(becomes(false));
    // The question asked by the home page must be answered before the id changes, or the next one
    // would share its answer.
    HttpPeer::Settle();
    id = -8;
    engine::Fire(RunEventArgs{"raid"});  // another week has begun
    CHECK(becomes(true));
    // The id that was shown is kept in the preferences, outside the player's file, and would
    // otherwise stay behind for later tests.
    engine::Preferences::Delete("login_announcement_shown");
}
