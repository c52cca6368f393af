#include "ui/HomeTopGold.h"

#include "data/EnumMaterial.h"
#include "data/player/MemberEnemyUnlockedDto.h"
#include "data/player/MemberInfo.h"
#include "data/player/events/EventRun.h"
#include "framework/events/HeroEvents.h"
#include "framework/events/LoginEvents.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/NumberUtil.h"
#include "net/MailApi.h"
#include "ui/OpenUIForm.h"
#include "ui/people/Faces.h"

namespace kelvrax {

void HomeTopGold::OnInit() {
    txtGold.Count(EnumMaterial::gold, icon_jinbi);
    txtDiamond.Count(EnumMaterial::gem, icon_zuanshi);
    Click(btnGoldAdd, [] { Fire(QuestGoToPagesEventArgs{.PageType = "Shop", .Section = "gems"}); });
    Click(btnDiamondAdd, [] { Fire(QuestGoToPagesEventArgs{.PageType = "Shop", .Section = "diamonds"}); });
    Click(btnPersonal, [] { OpenUIForm(EnumUIForm::HomeProfile); });
    Click(btnLibrary, [] { OpenUIForm(EnumUIForm::Library); });
    Click(btnMail, [] { OpenUIForm(EnumUIForm::Email); });
    Click(btnSetup, [] { OpenUIForm(EnumUIForm::HomeSettingCNS); });
    Click(btnGamePedia, [this] {
        pediaTip.SetActive(false);
        OpenUIForm(EnumUIForm::GamePedia);
    });
    Click(btnEquipSetting, [] { OpenUIForm(EnumUIForm::EquipSetting); });  // hidden: nothing follows what is set there
}

void HomeTopGold::OnOpen() {
    ShowHead(imgAvatar, MyHead());
    ShowFightingCapacity();
    libraryTip.SetActive(MemberDataManager::HasLibrary());
    On<ChangeAratarEventArgs>([this](const auto&) { ShowHead(imgAvatar, MyHead()); });
    On<AvatarFrameChangedEventArgs>([this](const auto&) { ShowHead(imgAvatar, MyHead()); });
    On<PlayerFightingCapacityEventArgs>([this](const PlayerFightingCapacityEventArgs&) { ShowFightingCapacity(); });
    On<LibraryTipEventArgs>([this](const LibraryTipEventArgs& library) { libraryTip.SetActive(library.needTip); });
    On<GamePediaTipEventArgs>([this](const GamePediaTipEventArgs&) { pediaTip.SetActive(true); });
    On<MailTipEventArgs>([this](const MailTipEventArgs& mail) { mailTip.SetActive(mail.needTip); });
    Run(AskForMail());
    On<RunEventArgs>([this](const auto&) { Run(AskForMail()); });  // prizes of what has ended come by letter
    On<AnnouncementTipEventArgs>(
        [this](const AnnouncementTipEventArgs& notice) { noticeTip.SetActive(notice.NeedTip); });
}

Task<> HomeTopGold::AskForMail() {
    const auto answer = co_await MailApi::HasMail();
    if (answer) mailTip.SetActive(*answer);
}

void HomeTopGold::ShowFightingCapacity() {
    const double strength = MemberInfo::Get().FightingCapacity;
    fightingCapacity.SetActive(strength > 0);
    txtFightingCapacity.SetText(NumberUtil::Short(std::floor(strength)));
}

void HomeTopGold::showBtnSetup(bool settings, bool encyclopedia) {
    btnSetup.GetNode().SetActive(settings);
    btnGamePedia.GetNode().SetActive(encyclopedia);
}

REGISTER_FORM(HomeTopGold);

}  // namespace kelvrax
