// Another player of the arena: the place, the ranks and the slimes that defend. Whoever leads a guild can invite them.
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/PresetSlime.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

// Fills a page about one player from the MatchablePlayerInfo the form was opened with. OnOpen
// writes the head, the name and the numbers itself and leaves the place, the guild with the
// country, and the two ranks to helpers of their own. A rank's picture goes through a list of
// ArenaRankIcon that holds one entry or none, so a missing rank needs no picture of its own.
class ArenaRankIcon final : public ItemView<RankArenaEnum> {
    UI_NODE(Node, imgRank);
    void OnShow() override { Markup::Set(imgRank, "src", ArenaSeason::IconOf(Data())); }
};
REGISTER_ITEM(ArenaRankIcon);

class PvpPlayerDetail final : public Form<MatchablePlayerInfo> {
    UI_NODE(Node, headIcon);
    UI_NODE(Label, nameText);
    UI_NODE(Node, countryObj);
    UI_NODE(Node, countryIcoImage);
    UI_NODE(Label, countryText);
    UI_NODE(Node, userGuildObj);
    UI_NODE(Node, userNoGuildObj);
    UI_NODE(Node, emblemItem);
    UI_NODE(Node, emblemDesign);
    UI_NODE(Label, guildNameText);
    UI_NODE(Label, combatText);
    UI_NODE(Label, curPointText);
    UI_NODE(List<RankArenaEnum>, curRankIcon);
    UI_NODE(Label, curRankText);
    UI_NODE(List<RankArenaEnum>, maxRankIcon);
    UI_NODE(Label, maxRankText);
    UI_NODE(List<PresetSlimeOnShow>, pvpPresetSlimes);
    UI_NODE(Button, btnJoin);

    void OnInit() override {
        // Param() is read at the tap and not when the handler is set, as OnInit comes before there
        // is a player to show.
        Click(btnJoin, [this] { GuildControl::InviteToGuild(Param().memberId); });
    }
    void OnOpen() override {
        const MatchablePlayerInfo& player = Param();
        ShowHead(headIcon, player.ToPlayerCard().head);
        ShowName(nameText, player.nickname, player.nickColor);
        combatText.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(player.cambatPower)));
        curPointText.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(player.currentPoints)));
        ShowPlace(player.leaderboard);
        ShowGuildAndCountry();
        ShowRank(player.currentRankConfig, curRankIcon, curRankText);
        ShowRank(player.bestRankConfig, maxRankIcon, maxRankText);
        pvpPresetSlimes.Show(SlimesOf(Preset(player.Defence())));
        btnJoin.GetNode().SetActive(GuildControl::CanInvite(player.memberId, player.guildName));
    }

    // The first three have a ground and a badge of their own.
    void ShowPlace(int place) {
        // Grounds count from 1 and badges from 0. Place 2 turns on bgObj2 and rankObj1; place 3
        // turns on bgObj3 and rankObj2; place 57 or 0 turns on bgObj3 alone, with no badge. One
        // ground is on for any number.
        for (int i = 1; i <= 3; ++i) {
            Bind<Node>(fmt::format("bgObj{}", i)).SetActive(i == 3 ? place < 1 || place >= 3 : place == i);
            Bind<Node>(fmt::format("rankObj{}", i - 1)).SetActive(place == i);
        }
    }
    void ShowGuildAndCountry() {
        const MatchablePlayerInfo& player = Param();
        const bool hasGuild = !player.guildName.empty();
        userGuildObj.SetActive(hasGuild);
        userNoGuildObj.SetActive(!hasGuild);
        // Without a guild the name and the emblem keep what they had, which doesn't show because
        // userGuildObj is off.
        if (hasGuild) {
            ShowName(guildNameText, player.guildName);
            ShowEmblem(emblemItem, &emblemDesign, player.guildLogo);
        }
        const bool tellsCountry = !player.country.empty() && player.country != "TWN";
        countryObj.SetActive(tellsCountry);
        // Flag and text are left alone once their parent is hidden.
        if (!tellsCountry) return;
        ShowFlag(countryIcoImage, player.country);
        countryText.SetPlain(player.country);
    }
    // Picture and name are decided apart: a rank whose rankArenaEnum matches no known name shows
    // no picture but can still show its name. With no rank at all the list is emptied and the
    // label hidden.
    static void ShowRank(const std::optional<ArenaConfigRank>& rank, List<RankArenaEnum>& icon, Label& name) {
        const auto arena = rank ? rec::FromName<RankArenaEnum>(rank->rankArenaEnum) : std::nullopt;
        icon.Show(arena ? std::vector{*arena} : std::vector<RankArenaEnum>());
        name.GetNode().SetActive(rank && !rank->rankArenaName.empty());
        if (rank && !rank->rankArenaName.empty()) name.SetTerm("Arena/" + rank->rankArenaName);
    }
};
REGISTER_FORM(PvpPlayerDetail);

}  // namespace
}  // namespace kelvrax
