#include "ui/HomeTopGold.h"

#include "data/EnumMaterial.h"
#include "data/player/MemberInfo.h"
#include "engine/draw/Sprite.h"
#include "framework/events/NavigationEvents.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {

void HomeTopGold::OnInit() {
    txtGold.Count(EnumMaterial::gold, icon_jinbi);
    txtDiamond.Count(EnumMaterial::gem, icon_zuanshi);
    Click(btnGoldAdd, [] { Fire(QuestGoToPagesEventArgs{.PageType = "Shop"}); });
    Click(btnDiamondAdd, [] { Fire(QuestGoToPagesEventArgs{.PageType = "Shop"}); });
    Click(btnPersonal, [] { OpenUIForm(EnumUIForm::HomeProfile); });
    Click(btnLibrary, [] { OpenUIForm(EnumUIForm::Library); });
    Click(btnMail, [] { OpenUIForm(EnumUIForm::Email); });
    Click(btnSetup, [] { OpenUIForm(EnumUIForm::HomeSettingCNS); });
    Click(btnGamePedia, [] { OpenUIForm(EnumUIForm::GamePedia); });
    Click(btnEquipSetting, [] { OpenUIForm(EnumUIForm::EquipSetting); });
}

void HomeTopGold::OnOpen() {
    const MemberInfoDto& member = MemberInfo::Get();
    const std::string picture = "hero." + std::to_string(member.Avatar);
    Markup::Set(imgAvatar, "src", engine::Sprites::Has(picture) ? picture : "hero.101");
    txtLevel.SetRich(false);
    txtLevel.SetText(member.Name);
    On<MailTipEventArgs>([this](const MailTipEventArgs& mail) { mailTip.SetActive(mail.needTip); });
    On<AnnouncementTipEventArgs>(
        [this](const AnnouncementTipEventArgs& notice) { noticeTip.SetActive(notice.NeedTip); });
}

void HomeTopGold::showBtnSetup(bool settings, bool encyclopedia) {
    btnSetup.GetNode().SetActive(settings);
    btnGamePedia.GetNode().SetActive(encyclopedia);
    btnEquipSetting.GetNode().SetActive(false);
}

REGISTER_FORM(HomeTopGold);

}  // namespace kelvrax
