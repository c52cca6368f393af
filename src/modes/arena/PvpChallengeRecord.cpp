// The player's battles in the arena, those that others began as well. A tap on the head shows who it was.
#include "data/player/CurrentUserInfoManager.h"
#include "framework/text/NumberUtil.h"
#include "net/ArenaApi.h"
#include "ui/Ask.h"
#include "ui/OpenUIForm.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

// Only the missing defence has words of its own; any other code is shown as no answer.
void TellNoDefence(int code) {
    code == PvpGameApi::HasNoDefence ? ShowTip("This member has not set up a defense preset.") : ShowNoAnswer();
}

// Shows one battle from the player's side, whoever began it. The record names the attacker and
// gives the result as the attacker's, so both are compared with the player's own id before an
// icon, a sign or a label is chosen.
class PvpGameChallengeRecordItem final : public ItemView<ArenaUserBattleRecord> {
    UI_NODE(Button, headBtn);
    UI_NODE(Node, headIcon);
    UI_NODE(Label, nameText);
    UI_NODE(Label, combatText);
    UI_NODE(Node, atkIcon);
    UI_NODE(Node, defIcon);
    UI_NODE(Label, victoryPointText);
    UI_NODE(Label, defeatPointText);

    void OnInit() override { Click(headBtn, &PvpGameChallengeRecordItem::OnHeadBtnClick); }
    void OnShow() override {
        // A record may come without its rival; an empty one then stands in, and the row is still
        // drawn.
        const MatchablePlayerInfo rival = Data().matchablePlayerDto.value_or(MatchablePlayerInfo());
        const std::int64_t me = CurrentUserInfoManager::Instance().MemberId;
        ShowHead(headIcon, {.Avatar = std::atoi(rival.avatar.c_str())});
        ShowName(nameText, rival.nickname, rival.nickColor);
        combatText.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(rival.cambatPower)));
        atkIcon.SetActive(Data().attackerMemberId == me);
        defIcon.SetActive(Data().attackerMemberId != me);
        const bool hasWon = (Data().battleResult == ArenaUserBattleRecord::Won) == (Data().attackerMemberId == me);
        const auto points = static_cast<double>(std::abs(Data().PointsOf(me)));
        // The points are made positive above, so the sign comes from the result alone: 12 points
        // show as +12 after a win and -12 after a defeat, and 0 has no sign.
        const char* sign = points == 0 ? "" : hasWon ? "+" : "-";
        victoryPointText.GetNode().SetActive(hasWon);
        defeatPointText.GetNode().SetActive(!hasWon);
        (hasWon ? victoryPointText : defeatPointText).SetText(sign + NumberUtil::coverNegativeNumber(points));
    }
    Task<> OnHeadBtnClick() {
        const PvpGameApi::Who who{Data().matchablePlayerDto ? Data().matchablePlayerDto->memberId : 0};
        // Without a rival there is no id to ask for, so the tap does nothing.
        if (who.memberId == 0) co_return;
        const auto player = co_await Ask(PvpGameApi::GetPvpMemberInfo(who), TellNoDefence);
        // Two things can be missing: the answer itself, and the player within an answer that did
        // come. The details open only with both.
        if (player && *player) OpenUIForm(EnumUIForm::PVPPlayerDetail, **player);
    }
};
REGISTER_ITEM(PvpGameChallengeRecordItem);

class PvpGameChallengeRecord final : public Form<std::vector<ArenaUserBattleRecord>> {
    UI_NODE(List<ArenaUserBattleRecord>, itemContainer);
    UI_NODE(Node, noData);

    void OnOpen() override {
        noData.SetActive(Param().empty());
        itemContainer.Show(Param());
    }
};
REGISTER_FORM(PvpGameChallengeRecord);

}  // namespace
}  // namespace kelvrax
