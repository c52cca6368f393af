// The battles that the guild has fought in this round, the latest first.
#include "battle/duel/GuildWarPointUtil.h"
#include "framework/text/NumberUtil.h"
#include "social/guildwar/GuildWarViews.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

// One side of a battle record: the player and the part they took. The record item builds these in
// pairs, and in each pair exactly one has isAttacker set.
struct Fighter {
    GuildWarBattlePlayerInfoResp player;
    bool isAttacker = false;
};

class GuildWarChallengeRecordPlayerItem final : public ItemView<Fighter> {
    UI_NODE(Button, btnHead);
    UI_NODE(Node, imgHead);
    UI_NODE(Node, attackerIcon);
    UI_NODE(Node, defenderIcon);
    UI_NODE(Label, txtName);
    UI_NODE(Node, emblemItem);
    UI_NODE(Node, emblemDesign);
    UI_NODE(Label, txtGuildName);
    UI_NODE(Label, txtCombatPower);
    UI_NODE(Label, txtWarPoint);

    void OnInit() override {
        Click(btnHead, [this] { return OpenWarProfile(Data().player.memberId); });
    }
    void OnShow() override {
        const GuildWarBattlePlayerInfoResp& player = Data().player;
        ShowHead(imgHead, HeadOf(player.avatar, player.currentAvatarFrameId, player.currentAvatarFrameExpiredTime));
        ShowName(txtName, player.nickname, player.nickColor);
        ShowName(txtGuildName, player.guildName);
        ShowEmblem(emblemItem, &emblemDesign, player.guildLogo);
        txtCombatPower.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(player.combatPower)));
        std::string points = GuildWarPointUtil::Format(player.warPoint);
        // The award is added behind the total only if IsPositive accepts it; otherwise the label
        // holds the total alone.
        if (GuildWarPointUtil::IsPositive(player.warPointAward))
            points += " +<color=#3f9a2c>" + GuildWarPointUtil::Format(player.warPointAward) + "</color>";
        txtWarPoint.SetText(points);
        // Both icons are set on each show, so exactly one is visible whatever an earlier show has
        // left.
        attackerIcon.SetActive(Data().isAttacker);
        defenderIcon.SetActive(!Data().isAttacker);
    }
};
REGISTER_ITEM(GuildWarChallengeRecordPlayerItem);

class GuildWarChallengeRecordItem final : public ItemView<GuildWarBattleRecordResp> {
    UI_NODE(List<Fighter>, leftPlayer);
    UI_NODE(List<Fighter>, rightPlayer);
    UI_NODE(Node, winIcon);
    UI_NODE(Node, loseIcon);

    void OnShow() override {
        // The own guild stands on the left whoever attacked, so only the icons tell the roles
        // apart. With isOwnAttacker at 0, the left fighter gets false and the right one true.
        const bool isOwnAttack = Data().isOwnAttacker == 1;
        leftPlayer.Show(std::vector{Fighter{Data().ownGuild, isOwnAttack}});
        rightPlayer.Show(std::vector{Fighter{Data().otherGuild, !isOwnAttack}});
        // Only 1 counts as a win. Every other value shows the lose icon, so there is no third
        // state.
        winIcon.SetActive(Data().showResult == 1);
        loseIcon.SetActive(Data().showResult != 1);
    }
};
REGISTER_ITEM(GuildWarChallengeRecordItem);

class GuildWarChallengeRecord final : public Form<std::vector<GuildWarBattleRecordResp>> {
    UI_NODE(List<GuildWarBattleRecordResp>, content);
    UI_NODE(Node, noDataObj);

    void OnOpen() override {
        // An empty parameter shows the sign for no data, and the list is still given the empty
        // vector. The rows keep the order of the parameter, as nothing is sorted here.
        noDataObj.SetActive(Param().empty());
        content.Show(Param());
    }
};
REGISTER_FORM(GuildWarChallengeRecord);

}  // namespace
}  // namespace kelvrax
