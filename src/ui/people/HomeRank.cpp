/*
 * Draws three podium slots and the player's own line from one HomeRankData. HomeRank looks up the
 * rows by place and hands each slot to a list of its own, where HomeRankItem draws it; a place
 * that nobody holds still gets a slot, without a player. Taps go to the open callback or, from a
 * head, to ShowProfile.
 */
#include "ui/people/HomeRank.h"

#include "data/player/MemberInfo.h"
#include "framework/ColorTools.h"
#include "ui/people/Faces.h"
#include "ui/people/ShowPlayer.h"

namespace kelvrax {
namespace {

// There is room for so many letters, which may take several bytes each.
std::string Shortened(const std::string& name) {
    constexpr int Letters = 8;
    int letters = 0;
    for (std::size_t i = 0; i < name.size(); ++i) {
        // In UTF-8, bytes of the form 10xxxxxx continue a letter; any other byte begins one.
        const bool begins = (static_cast<unsigned char>(name[i]) & 0xC0) != 0x80;
        // True at the ninth beginning, where i is just past the eighth letter, so no letter is cut
        // in half; a name of exactly eight comes back whole.
        if (begins && letters++ == Letters) return name.substr(0, i);
    }
    return name;
}

struct HomeRankSlot {
    int place = 0;
    std::optional<PlayerCard> who;
};

class HomeRankItem final : public ItemView<HomeRankSlot> {
    UI_NODE(Button, headBtn);
    UI_NODE(Node, headNode);
    UI_NODE(Node, defaultHead);
    UI_NODE(Label, nickNameText);

    void OnInit() override { Click(headBtn, &HomeRankItem::OnClickHead); }
    void OnShow() override {
        const auto& [place, who] = Data();
        for (int medal = 1; medal <= 3; ++medal) Bind<Node>(fmt::format("rankIcon{}", medal)).SetActive(medal == place);
        // Indexed by place - 1, so the place must be 1 to 3, as HomeRank passes it.
        constexpr const char* Cards[] = {"card.gold", "card.grey", "card.red"};
        Markup::Set(headBtn.GetNode(), "src", Cards[place - 1]);
        defaultHead.SetActive(!who);
        headNode.SetActive(who.has_value());
        // OnClickHead relies on this: it reads who without a check.
        headBtn.SetInteractable(who.has_value());
        if (!who) return nickNameText.SetText("???");
        ShowHead(headNode, who->head);
        ShowName(nickNameText, Shortened(who->name), who->nickColor);
    }
    Task<> OnClickHead() { co_await ShowProfile(Data().who->memberId, Data().place, "League"); }
};
REGISTER_ITEM(HomeRankItem);

class HomeRank final : public ItemView<HomeRankData> {
    UI_NODE(Button, rankBtn);
    UI_NODE(Node, selfHeadNode);
    UI_NODE(Label, rankSelfText);
    UI_NODE(Label, nickNameSelfText);

    void OnInit() override {
        Click(rankBtn, [this] { return Data().open(); });
    }
    void OnShow() override {
        for (int place = 1; place <= 3; ++place) {
            HomeRankSlot slot{place, {}};
            // By place, not by position, so a gap in the rows leaves the right slot empty; of two
            // rows with the same place the first counts.
            const auto row = std::ranges::find(Data().rows, place, &RankRow::place);
            if (row != Data().rows.end()) slot.who = row->who;
            Bind<List<HomeRankSlot>>(fmt::format("rank{}", place)).Show(std::vector{slot});
        }
        ShowHead(selfHeadNode, MyHead());
        const MemberInfoDto& me = MemberInfo::Get();
        ShowName(nickNameSelfText, Shortened(me.Name), ColorTools::NickColorNow(me.NickColor, me.NickExpiredTime));
        // With this limit a place is written in full, without a "+".
        rankSelfText.SetText(PlaceText(Data().place, INT32_MAX));
    }
};
REGISTER_ITEM(HomeRank);

}  // namespace
}  // namespace kelvrax
