// A member of a guild at war: the points of the round, and the two slimes that defend.
#include "framework/text/NumberUtil.h"
#include "modes/arena/PresetSlime.h"
#include "social/guildwar/GuildWarViews.h"
#include "ui/Form.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

class GuildWarPlayerDetail final : public Form<GuildWarMemberInfo> {
    UI_NODE(Node, imgHead);
    UI_NODE(Label, txtName);
    UI_NODE(Node, guildObj);
    UI_NODE(Node, noGuildObj);
    UI_NODE(Node, emblemItem);
    UI_NODE(Node, emblemDesign);
    UI_NODE(Label, txtGuildName);
    UI_NODE(Node, countryObj);
    UI_NODE(Node, imgCountry);
    UI_NODE(Label, txtCountry);
    UI_NODE(Label, txtCombatPower);
    UI_NODE(Label, txtCurrentPoints);
    UI_NODE(List<PresetSlimeOnShow>, pvpPresetSlimes);

    void OnOpen() override {
        const GuildWarMemberInfo& member = Param();
        ShowHead(imgHead, HeadOf(member.avatar, member.currentAvatarFrameId, member.currentAvatarFrameExpiredTime));
        ShowName(txtName, member.nickname, member.nickColor);
        txtCombatPower.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(member.cambatPower)));
        txtCurrentPoints.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(member.currentPoints)));
        ShowPlace(member.leaderboard);
        ShowOrigin();
        ShowRank("currentRankIcon", "txtCurrentRank", member.currentRankEnum);
        ShowRank("bestRankIcon", "txtBestRank", member.bestRankEnum);
        // Cleared first, so that a member without a defence shows no slimes instead of those from
        // an earlier opening.
        pvpPresetSlimes.Clear();
        if (member.presetDefender)
            pvpPresetSlimes.Show(SlimesOf(Preset(PresetDataDto::From(*member.presetDefender, PresetMode::Defense))));
    }

    // The first three have a ground and a badge of their own.
    void ShowPlace(int place) {
        constexpr int Named = 3;
        // Places 1 to 3 have their own look; 0, negative numbers and everything from 4 on share
        // the plain ground.
        const bool isNamed = place >= 1 && place <= Named;
        // The nodes are numbered from 0: place 2 lights rankBg1 and rankBadge1, and the same loop
        // switches the other two pairs off.
        for (int i = 0; i < Named; ++i)
            for (const char* part : {"rankBg{}", "rankBadge{}"})
                Bind<Node>(fmt::format(fmt::runtime(part), i)).SetActive(place == i + 1);
        // The common ground has no badge to go with it.
        Bind<Node>("rankBg3").SetActive(!isNamed);
    }
    void ShowOrigin() {
        const GuildWarMemberInfo& member = Param();
        // Exactly one of the two nodes is shown, depending on whether the member has a guild name.
        guildObj.SetActive(!member.guildName.empty());
        noGuildObj.SetActive(member.guildName.empty());
        txtGuildName.SetPlain(member.guildName);
        ShowEmblem(emblemItem, &emblemDesign, member.guildLogo);
        // The country's block is hidden for an empty country and for "TWN"; flag and text are then
        // left as they were.
        const bool tellsCountry = !member.country.empty() && member.country != "TWN";
        countryObj.SetActive(tellsCountry);
        if (!tellsCountry) return;
        ShowFlag(imgCountry, member.country);
        txtCountry.SetPlain(member.country);
    }
    // Serves the current and the best rank alike. An empty rank has to return early: RankOf turns
    // a name it does not know into the first rank, so the icon would be given the picture of a
    // rank that the member does not hold.
    void ShowRank(const char* icon, const char* name, const std::string& rank) {
        Bind<Node>(icon).SetActive(!rank.empty());
        Bind<Label>(name).GetNode().SetActive(!rank.empty());
        if (rank.empty()) return;
        Markup::Set(Bind<Node>(icon), "src", WarRankPicture(RankOf(rank)));
        // The rank's name is used twice, through RankOf for the picture and unchanged as the end
        // of the term.
        Bind<Label>(name).SetTerm("Guild/" + rank);
    }
};
REGISTER_FORM(GuildWarPlayerDetail);

}  // namespace
}  // namespace kelvrax
