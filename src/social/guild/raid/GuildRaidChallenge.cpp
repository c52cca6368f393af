// Who of the guild has fought: today, and in the whole week.
#include "data/player/MemberInfo.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "social/guild/ShowGuild.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/people/Faces.h"
#include "ui/people/Ranking.h"
#include "ui/people/ShowPlayer.h"

namespace kelvrax {
namespace {

// One row for a fighter, used by the long lists and by the player's own single-row lists alike.
// Places go through PlaceText with a limit of 100, and imgBan shows for a memberStatus other than
// 0.
class GuildRaidChallengeItem final : public ItemView<RaidDamageInfoDto> {
    UI_NODE(Label, txtRank);
    UI_NODE(Label, txtDamage);
    UI_NODE(Label, txtRaidCount);
    UI_NODE(Node, imgBan);

    void OnShow() override {
        ShowPlayer(*this, AsKnownHere(Data().ToPlayerCard()));
        txtRank.SetText(PlaceText(Data().rank, 100));
        txtDamage.SetText(NumberUtil::Short(static_cast<double>(Data().raidDamage)));
        txtRaidCount.SetText(NumberUtil::Short(static_cast<double>(Data().raidCount)));
        imgBan.SetActive(Data().memberStatus != 0);
    }
};
REGISTER_ITEM(GuildRaidChallengeItem);

// Builds the player's own row when the record has none for them. Only identity, region and avatar
// are filled from local data; rank, damage and count are not set here and keep the defaults of the
// Dto.
RaidDamageInfoDto WithoutDamage() {
    const HeadItemData head = MyHead();
    return {.memberId = GuildControl::Instance().MemberId,
            .name = MemberInfo::Get().Name,
            .avatar = std::to_string(head.Avatar),
            .region = MemberInfo::Get().CountryCode,
            .CurrentAvatarFrameId = head.CurrentAvatarFrameId,
            .CurrentAvatarFrameExpiredTime = head.CurrentAvatarFrameExpiredTime};
}

// GuildRaidHome::OnClickPart opens this with a record it has just fetched. Both tabs are filled in
// OnOpen, so changing tabs asks the server for nothing.
class GuildRaidChallenge final : public Form<GuildRaidRecordDto> {
    UI_NODE(Button, btnToday);
    UI_NODE(Button, btnCycle);
    UI_NODE(Node, todaySelect);
    UI_NODE(Node, cycleSelect);
    UI_NODE(Node, todayNode);
    UI_NODE(Node, cycleNode);
    UI_NODE(List<RaidDamageInfoDto>, todayRows);
    UI_NODE(List<RaidDamageInfoDto>, cycleRows);
    UI_NODE(List<RaidDamageInfoDto>, myToday);
    UI_NODE(List<RaidDamageInfoDto>, myCycle);
    UI_NODE(Node, todayNoData);
    UI_NODE(Node, cycleNoData);

    void OnInit() override {
        Click(btnToday, [this] { ShowTab(true); });
        Click(btnCycle, [this] { ShowTab(false); });
    }
    void OnOpen() override {
        todayRows.Show(Param().todayRaidDamageInfo);
        cycleRows.Show(Param().cycleRaidDamageInfo);
        todayNoData.SetActive(Param().todayRaidDamageInfo.empty());
        cycleNoData.SetActive(Param().cycleRaidDamageInfo.empty());
        // A list takes a vector, so the player's own row is wrapped into one of a single element.
        // A missing optional becomes the row of WithoutDamage, which keeps this line from being
        // empty.
        myToday.Show(std::vector{Param().myTodayRaidDamageInfo.value_or(WithoutDamage())});
        myCycle.Show(std::vector{Param().myCycleRaidDamageInfo.value_or(WithoutDamage())});
        ShowTab(true);
    }
    // One flag drives all four nodes, so exactly one page and its mark are on at a time.
    void ShowTab(bool today) {
        todayNode.SetActive(today);
        todaySelect.SetActive(today);
        cycleNode.SetActive(!today);
        cycleSelect.SetActive(!today);
    }
};
REGISTER_FORM(GuildRaidChallenge);

}  // namespace
}  // namespace kelvrax
