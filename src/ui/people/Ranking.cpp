/*
 * Splits a ranking over its views: the first three rows go to the podium lists, the rest to the
 * grid, the player's own to a list below. Show first copies what holds for the whole ranking into
 * the rows, since a row's view sees only its own data. PlayerRow and GuildRow then fill the parts
 * that their layout has, partly through shared helpers.
 */
#include "ui/people/Ranking.h"

#include "data/tables/heroes/DataTower.h"
#include "ui/OpenUIForm.h"
#include "ui/items/ArtifactIcon.h"
#include "ui/items/SlimePicture.h"
#include "ui/people/Faces.h"
#include "ui/people/ShowPlayer.h"

namespace kelvrax {
namespace {

constexpr std::size_t Podium = 3;

// The labels and the icon are optional, so the same view class serves layouts with and without
// them.
template <class T>
void ShowPoints(const ItemView<RankRow>& view, const RankRow& row, T text) {
    if (auto* place = view.Find<Label>("txtRank")) place->SetText(std::move(text));
    if (auto* points = view.Find<Label>("txtPoints")) points->SetText(row.points.empty() ? "----" : row.points);
    if (Node* icon = view.Find<Node>("imgPoints")) {
        icon->SetActive(!row.pointsIcon.empty());
        if (!row.pointsIcon.empty()) Markup::Set(*icon, "src", row.pointsIcon);
    }
}

// The first three have a medal and a plate of its metal.
struct PlaceLook {
    const char *plate, *card, *medal, *grey;
};
// Indexed by place; entry 0 is for a row outside the first three.
constexpr PlaceLook PlaceLooks[] = {{"#ffffff", "card.blue", "#ffffff", "0"},
                                    {"#ffe08a", "card.gold", "#ffffff", "0"},
                                    {"#dfe8fb", "card.grey", "#ffffff", "1"},
                                    {"#ffd2ae", "card.red", "#f0a070", "0"}};

// Without a medal in the layout, plate and card are left alone too. With one, the plain look is
// also written out, because the view may have shown one of the first three before.
void ShowMedal(View& view, int place) {
    Node* medal = view.Find<Node>("medal");
    if (!medal) return;
    const bool has = place >= 1 && place <= static_cast<int>(Podium);
    const PlaceLook& look = PlaceLooks[has ? place : 0];
    medal->SetActive(has);
    Markup::Set(*medal, "tint", look.medal);
    Markup::Set(*medal, "grey", look.grey);
    Markup::Set(view.Bind<Node>("back"), "tint", look.plate);
    Markup::Set(view.Bind<Node>("btnHead"), "src", look.card);
}

}  // namespace

REGISTER_ITEM(PlayerRow);
REGISTER_ITEM(GuildRow);

std::string PlaceText(int place, int mostPlaces) {
    // With mostPlaces 100, place 100 reads "100" and 101 reads "100+".
    if (place < 1) return "--";
    return place > mostPlaces ? std::to_string(mostPlaces) + "+" : std::to_string(place);
}

void Ranking::Show(RankingData data) {
    const auto dress = [&data](RankRow& row) {
        row.pointsIcon = data.pointsIcon;
        row.mostPlaces = data.mostPlaces;
    };
    // This comes before the rows are handed out below, or their views would have no icon and the
    // default limit.
    std::ranges::for_each(data.rows, dress);
    if (data.mine) dress(*data.mine);

    const std::size_t onPodium = std::min(data.rows.size(), Podium);
    List<RankRow>* const steps[] = {&top1, &top2, &top3};
    // With two rows the third step gets subspan(2, 0): empty, but still handed over, so that the
    // step is told it has nobody. The min keeps the offset within the rows, as subspan requires.
    for (std::size_t i = 0; i < Podium; ++i)
        steps[i]->Show(std::span(data.rows).subspan(std::min(i, onPodium), i < onPodium ? 1 : 0));
    contentObj.SetData({data.rows.begin() + static_cast<std::ptrdiff_t>(onPodium), data.rows.end()}, true);

    // Without any rows the player's own stays hidden as well, and the notice stands alone.
    const bool hasOwn = data.mine && !data.rows.empty();
    selfObj.SetActive(hasOwn);
    selfRankItem.Clear();
    if (hasOwn) selfRankItem.Add(*data.mine);
    noDataMask.SetActive(data.rows.empty());
}

void PlayerRow::OnShow() {
    const RankRow& row = Data();
    ShowPlayer(*this, row.who, row.place, row.CateGory);
    // After ShowPlayer, which sets the same button by the member's id and would undo this.
    if (!row.opensProfile) Bind<Button>("btnHead").SetInteractable(false);
    ShowPoints(*this, row, PlaceText(row.place, row.mostPlaces));
    ShowMedal(*this, row.place);
    ShowSlimeAndArtifact();
}

// A slime that this version of the game doesn't know looks like the first one.
void PlayerRow::ShowSlimeAndArtifact() {
    constexpr int FirstSlime = 101;
    if (Node* slime = Find<Node>("nodeSlime")) {
        const bool known = Data().slimeId != 0 && GetData<DataTower>().GetTowerData(Data().slimeId);
        Markup::Set(*slime, "src",
                    known ? PictureOfSlime(Data().slimeId, Data().slimeSkin) : PictureOfSlime(FirstSlime, 0));
    }
    if (Node* artifact = Find<Node>("nodeArtifact")) {
        artifact->SetActive(Data().artifactId != 0);
        if (Data().artifactId != 0) Markup::Set(*artifact, "src", PictureOfArtifact(Data().artifactId));
    }
}

void GuildRow::OnInit() {
    // The handler is set once and reads Data() at the tap, so it opens the guild that is shown
    // then.
    if (auto* emblem = Find<Button>("emblemItem"))
        Click(*emblem, [this] { OpenUIForm(EnumUIForm::GuildJoinInfo, Data().who.guildId); });
}

void GuildRow::OnShow() {
    const RankRow& row = Data();
    constexpr int Counted = 99;
    // 99 reads "99", 100 and above "100+"; so does a place below 1, which PlaceText would write as
    // "--".
    ShowPoints(*this, row, row.place >= 1 && row.place <= Counted ? std::to_string(row.place) : "100+");
    ShowName(Bind<Label>("txtName"), row.who.guildName);
    ShowEmblem(Bind<Node>("emblemItem"), Find<Node>("emblemDesign"), row.who.guildLogo);
}

}  // namespace kelvrax
