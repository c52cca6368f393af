/*
 * Fills the profile page and lets the player look at pictures before wearing one. A tap on a
 * HeadItem goes to SelectAvatar, which keeps the choice in selected_ and redraws the large
 * picture. Only OnChooseBtnClick writes it to MemberInfo. After both steps HeadChosenEventArgs is
 * fired, and the heads that are shown compare themselves again with the worn and the selected
 * picture. Name, flag and bag are redrawn when other forms report a change.
 */
#include "home/profile/HomeProfile.h"

#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/equipment/Equips.h"
#include "data/player/tasks/MemberTasks.h"
#include "engine/ui/PageTab.h"
#include "framework/ColorTools.h"
#include "framework/events/CountEvents.h"
#include "framework/events/LoginEvents.h"
#include "framework/text/NumberUtil.h"
#include "home/profile/ProfileReports.h"
#include "net/archive/DataToServiceController.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"
#include "ui/people/Faces.h"

namespace kelvrax {

REGISTER_FORM(HomeProfile);
REGISTER_ITEM(HeadItem);

namespace {

struct HeadChosenEventArgs {};  // for the heads in sight

// Whatever isn't of type "enemy" counts here, "towerSkin" included.
bool IsSlimes(const MemberAvatarDto& avatar) {
    return avatar.Avatar->Type != "enemy";
}

}  // namespace

std::vector<MemberAvatarDto> AvatarsToChoose() {
    static constexpr int OfOtherChannels[] = {240, 241, 242};
    std::vector<MemberAvatarDto> avatars = MemberService::getMemberAvatarDtos();
    // These three ids are left out whether they are unlocked or not.
    std::erase_if(avatars, [](const MemberAvatarDto& avatar) {
        return std::ranges::count(OfOtherChannels, avatar.Avatar->Id) > 0;
    });
    std::ranges::stable_sort(avatars, {}, [](const MemberAvatarDto& avatar) {
        // False sorts before true, so each flag is negated to bring its group to the front. An
        // unlocked enemy with Sequence 9 gives (false, true, 9) and comes before a locked slime
        // with Sequence 1, which gives (true, false, 1).
        return std::tuple(!avatar.Unlocked, !IsSlimes(avatar), avatar.Avatar->Sequence);
    });
    return avatars;
}

void HomeProfile::OnInit() {
    // Which form opens is decided at each click, so it follows when the free change has been used
    // up.
    Click(btnEditName,
          [] { OpenUIForm(GameInfo::Get().IsFirstChangeName ? EnumUIForm::EditNameFirst : EnumUIForm::EditName); });
    Click(btnEditFlag, &HomeProfile::OnChooseFlagClick);
    Click(chooseBtn, &HomeProfile::OnChooseBtnClick);
}

void HomeProfile::OnOpen() {
    ShowMember();
    ShowStatistics();
    // Cleared before the grid is filled, because each HeadItem asks for the selected picture while
    // it is shown.
    selected_ = {};
    Bind<engine::PageTab>("statusBtn").Select();
    avatarContent.SetData(AvatarsToChoose(), true);
    materialContent.SetData(BackPack(), true);
    ShowSelected();
    On<ChangeNameEventArgs>([this](const auto&) { ShowMember(); });
    On<CountryChangeEventArgs>([this](const auto&) { ShowMember(); });
    On<BackPackMaterialUseEventArgs>([this](const auto&) { materialContent.SetData(BackPack(), true); });
    ReportProfile("open");
}

void HomeProfile::OnCloseClick() {
    ReportProfile("close");
    Close();
}

void HomeProfile::ShowMember() {
    const MemberInfoDto& me = MemberInfo::Get();
    ShowName(Name, me.Name, ColorTools::NickColorNow(me.NickColor, me.NickExpiredTime));
    ShowFlag(nationalFlag, me.CountryCode);
}

void HomeProfile::ShowStatistics() {
    MemberTaskDataManager::TakeUpTotals();
    const MemberInfoDto& me = MemberInfo::Get();
    const auto write = [this](const char* id, std::string text) { Bind<Label>(id).SetText(std::move(text)); };
    write("battleTimes", std::to_string(me.BattleTimesRes));
    write("wavePassed", std::to_string(me.WavePassedRes));
    write("goldEarned", NumberUtil::Short(static_cast<double>(me.GoldEarnedRes)));
    write("gemEarned", NumberUtil::Short(static_cast<double>(me.GemEarnedRes)));
    write("equipmentNumbers", std::to_string(MemberDataManager::Equips::All().size()));
    write("enemiesDestoryed", std::to_string(me.EnemiesDestoryedRes));
    write("bossesDestoryed", std::to_string(me.BossesDestoryedRes));
}

void HomeProfile::SelectAvatar(const MemberAvatarDto& avatar) {
    // Set before the redraw and the event, since both read it.
    selected_ = avatar;
    ShowSelected();
    ReportProfile("change", avatar.Avatar->Id);
    engine::FireNow(HeadChosenEventArgs{});
}

// The picture that is worn, until the player looks at another one.
void HomeProfile::ShowSelected() {
    HeadItemData head = MyHead();
    // False while nothing is selected, and also when the player taps the picture already worn.
    // With 5 worn and 7 tapped, 7 is shown with the choose button, and with the lock too if it
    // isn't unlocked.
    const bool another = selected_.Avatar && selected_.Avatar->Id != head.Avatar;
    if (another) head.Avatar = selected_.Avatar->Id;
    ShowHead(avatar, head);
    lockNode.SetActive(another && !selected_.Unlocked);
    chooseBtn.GetNode().SetActive(another);
    inUseBtn.SetActive(!another);
}

void HomeProfile::OnChooseBtnClick() {
    // selected_.Avatar can't be null here, because ShowSelected offers the button only while
    // another picture is selected.
    if (!selected_.Unlocked)
        return ShowTip(selected_.Avatar->Type == "towerSkin" ? "Unlock the skin to obtain"
                                                             : "Unlock conditions not met yet");
    const int avatar = selected_.Avatar->Id;
    // Written before the event below, because RefreshStates reads the worn picture from
    // MemberInfo.
    MemberInfo::Change([avatar](MemberInfoDto& me) { me.Avatar = avatar; });
    Fire(ChangeAratarEventArgs{avatar});
    DataToServiceController::ToData();
    ShowSelected();
    engine::FireNow(HeadChosenEventArgs{});
}

void HomeProfile::OnChooseFlagClick() {
    // For a player with this code the click does nothing.
    if (MemberInfo::Get().CountryCode != "TWN") OpenUIForm(EnumUIForm::HomeProfileCountry);
}

void HeadItem::OnInit() {
    Click(selectBtn, [this] { Owner<HomeProfile>().SelectAvatar(Data()); });
}

void HeadItem::OnShow() {
    ShowHead(headItem, {Data().Avatar->Id});
    lockNode.SetActive(!Data().Unlocked);
    RefreshStates();
    On<HeadChosenEventArgs>([this](const auto&) { RefreshStates(); });
}

void HeadItem::RefreshStates() {
    const int used = MemberInfo::Get().Avatar, selected = Owner<HomeProfile>().SelectedAvatar();
    usedNode.SetActive(Data().Avatar->Id == used);
    // SelectedAvatar gives 0 while nothing is selected, and then the worn picture has the frame.
    // With 5 worn and 7 selected, 5 keeps its mark as used and 7 gets the frame.
    selectNode.SetActive(Data().Avatar->Id == (selected != 0 ? selected : used));
}

}  // namespace kelvrax
