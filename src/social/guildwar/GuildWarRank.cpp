// Places in the guild war: of all guilds in the season, and of the four that fight each other.
#include "battle/duel/GuildWarPointUtil.h"
#include "guild/GuildControl.h"
#include "social/guild/ShowGuild.h"
#include "social/guildwar/GuildWarViews.h"
#include "ui/Form.h"
#include "ui/ItemView.h"

namespace kelvrax {
namespace {

using engine::Tween;
using Place = GuildWarGroupRankItemDto;

class GuildWarPlaceItem final : public ItemView<Place> {
    UI_NODE(Label, txtPoints);

    void OnShow() override {
        const Place& place = Data();
        ShowGuildWithLink(*this,
                          {.id = std::atoll(place.guildId.c_str()), .name = place.guildName, .logo = place.guildLogo});
        // A guild with no points gets a dash instead of a zero.
        txtPoints.SetText(place.value ? GuildWarPointUtil::Format(place.value) : "—");
        // Rank and ground are looked up with Find because a layout may lack them; the points must
        // be there.
        if (auto* rank = Find<Label>("txtRank")) rank->SetText(PlaceText());
        if (Node* ground = Find<Node>("bgMine"))
            ground->SetActive(place.guildId == std::to_string(GuildControl::GuildId()));
    }
    // The season's list names fifty places, a group all of its own.
    std::string PlaceText() const {
        constexpr int Named = 50;
        // The limit applies to the season's layout alone: rank 51 reads "--" there and "51"
        // elsewhere. A negative rank reads "--" in either.
        const bool isNamed = Data().rank >= 0 && (Asset() != "item/GuildWarHomeTotalRankItem" || Data().rank <= Named);
        return isNamed ? std::to_string(Data().rank) : "--";
    }
};
REGISTER_ITEM(GuildWarPlaceItem);

class GuildWarRank final : public ItemView<GuildWarGroupRankResp> {
    UI_NODE(List<Place>, top1);
    UI_NODE(List<Place>, top2);
    UI_NODE(List<Place>, top3);
    UI_NODE(List<Place>, content);
    UI_NODE(List<Place>, myRankObj);

    void OnShow() override {
        constexpr std::size_t Most = 100;
        const std::vector<Place>& places = Data().rankList;
        List<Place>* const steps[] = {&top1, &top2, &top3};
        for (List<Place>* step : steps) step->Clear();
        content.Clear();
        myRankObj.Clear();
        // At most the first hundred are shown. The first three entries go to the steps, and only
        // if the rank fits the position: the second entry needs rank 2, or its step stays empty.
        // Later entries go to the list, the fourth without delay, the fifth after 0.05 s.
        for (std::size_t i = 0; i < std::min(places.size(), Most); ++i) {
            if (i >= std::size(steps))
                Appear(*content.Add(places[i]), 0.05f * static_cast<float>(i - std::size(steps)));
            else if (places[i].rank == static_cast<int>(i) + 1)
                Appear(*steps[i]->Add(places[i]), 0.1f * static_cast<float>(i));
        }
        myRankObj.GetNode().SetActive(Data().mineRankInfo.has_value());
        if (Data().mineRankInfo) myRankObj.Add(*Data().mineRankInfo);
    }
    // One after the other, as far as they are in sight.
    void Appear(View& place, float delay) {
        // Caps the wait: from the sixteenth entry on, where 12 times 0.05 reaches 0.6 s, all grow
        // at the same moment.
        constexpr float Last = 0.6f;
        place.GetNode().SetScale(0);
        // The place can be gone before its delay is over, since OnShow clears the lists, so the
        // node is held by a Ref and checked.
        DoDelay(std::min(delay, Last), [node = Ref<Node>(place.GetNode())] {
            if (node) Tween::Scale(*node, 1, 0.2f).SetEase(engine::Ease::OutBack);
        });
    }
};
REGISTER_ITEM(GuildWarRank);

class GuildWarHomeRank final : public Form<GuildWarGroupRankResp> {
    UI_NODE(Node, rankIconNode);
    UI_NODE(Label, txtRankName);
    UI_NODE(List<Place>, rankList);
    UI_NODE(Node, noDataObj);
    UI_NODE(Button, btnOwnGuild);
    UI_NODE(Node, ownGuildMark);
    UI_NODE(List<Place>, selfRankItem);

    void OnInit() override {
        // The mark itself remembers the choice: ShowPlaces sets it, and the next click asks for
        // the opposite.
        ClickOnce(btnOwnGuild, [this] { ShowPlaces(!ownGuildMark.Active()); });
    }
    void OnOpen() override {
        const GuildWarDataManage& war = GuildWarDataManage::Instance();
        const std::string tier = war.Archive().rankGuildWarName;
        rankIconNode.SetActive(!tier.empty());
        Markup::Set(rankIconNode, "src", WarRankPicture(war.CurrentRankEnumValue()));
        if (tier.empty())
            txtRankName.SetText("");
        else
            txtRankName.SetTerm("Guild/" + tier);
        ShowPlaces(false);
        selfRankItem.Clear();
        selfRankItem.Add(Own());
    }
    // The own guild's place as the server gave it; else one made from the guild's details, or with
    // only the id while these are unknown. Rank and points then keep their defaults.
    Place Own() const {
        if (Param().mineRankInfo) return *Param().mineRankInfo;
        const auto& guild = GuildControl::Instance().GuildDetail;
        return {.guildId = std::to_string(GuildControl::GuildId()),
                .guildName = guild ? guild->name : "",
                .guildLogo = guild ? guild->logo : ""};
    }
    void ShowPlaces(bool onlyOwn) {
        // Filters a copy, so that the whole list is still there when the player switches back.
        std::vector<Place> places = Param().rankList;
        if (onlyOwn) std::erase_if(places, [this](const Place& place) { return place.guildId != Own().guildId; });
        ownGuildMark.SetActive(onlyOwn);
        // Also appears when the list has places but the own guild is not among them.
        noDataObj.SetActive(places.empty());
        rankList.Show(places);
    }
};
REGISTER_FORM(GuildWarHomeRank);

}  // namespace
}  // namespace kelvrax
