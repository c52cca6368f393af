// Who is the strongest, the richest, the furthest and the bravest, in the world or in the player's country.
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "data/tables/catalogue/DataCountry.h"
#include "engine/base/Log.h"
#include "engine/ui/PageTab.h"
#include "framework/AppMetricaUtility.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/NumberUtil.h"
#include "net/MemberDataApi.h"
#include "net/RankApi.h"
#include "ui/Form.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/people/Ranking.h"

namespace kelvrax {
namespace {

using RankedPlayer = LeaderBoardDataItemDto;
using Ranks = LeaderBoardDataDto;

// All that sets one ranking apart: its ids in the markup, its name in the report, and pointers to
// the members of Ranks and NewPlaces that belong to it. The form can so loop over Categories
// without a case for each. A new name also needs a value in OwnRow, where at() throws for one it
// doesn't find.
struct Category {
    const char *name, *tab, *rows, *icon, *report;
    std::vector<RankedPlayer> Ranks::*list;
    std::optional<RankedPlayer> Ranks::*own;
    bool NewPlaces::*hasMoved;
    bool isLarge;  // written in short
};
// The first entry is the one ShowBoard chooses. The array has to outlive the form, since chosen_
// and the handlers of the tabs point into it.
constexpr Category Categories[] = {{"Capabilities", "cpBtn", "cpListContent", "module.battle", "combat_power",
                                    &Ranks::Capabilities, &Ranks::capabilitiesown, &NewPlaces::newCapabilities, true},
                                   {"GetCoin", "goldBtn", "goldListContent", "coin", "gold", &Ranks::getCoin,
                                    &Ranks::getCoinown, &NewPlaces::newCoin, true},
                                   {"Wave", "waveBtn", "waveListContent", "item.50300", "wave", &Ranks::wave,
                                    &Ranks::waveown, &NewPlaces::newWave, false},
                                   {"KillBoss", "bossBtn", "bossListContent", "module.BossHizatris", "boss",
                                    &Ranks::KillBoss, &Ranks::killBossown, &NewPlaces::newBoss, false}};

// Small values are printed without decimals, 42.0 as "42"; large ones lose their fraction before
// they are shortened.
RankRow RowOf(const RankedPlayer& row, const Category& category, bool opensProfile = true) {
    return {.place = row.rankId,
            .who = row.ToPlayerCard(),
            .points =
                category.isLarge ? NumberUtil::Short(std::floor(row.condition)) : fmt::format("{:.0f}", row.condition),
            .pointsIcon = category.icon,
            .CateGory = category.name,
            .opensProfile = opensProfile};
}

// As it stands on the device, when the server has none.
RankedPlayer OwnRow(const Category& category) {
    const MemberInfoDto& me = MemberInfo::Get();
    const std::map<std::string_view, double> values{{"Capabilities", me.FightingCapacity},
                                                    {"GetCoin", static_cast<double>(me.GoldEarnedRes)},
                                                    {"Wave", static_cast<double>(me.WavePassedRes)},
                                                    {"KillBoss", static_cast<double>(me.BossesDestoryedRes)}};
    // Stands for a player without a rank; ReportPlace brings it down to 101.
    constexpr int NoPlace = 9999;
    return {.rankId = NoPlace,
            .avatar = std::to_string(me.Avatar),
            .country = me.CountryCode,
            .condition = values.at(category.name),
            .name = me.Name};
}

// Places from 101 on are reported as one: 37 stays 37, while 250 and the 9999 from OwnRow both
// become 101.
void ReportPlace(const Category& category, const RankedPlayer& own) {
    constexpr int BeyondAll = 101;
    ReportEvent("leaderboard_action", {{"action", NewPlaces::Instance().*category.hasMoved ? "new_place" : "open"},
                                       {"lb_type", category.report},
                                       {"place", std::min(own.rankId, BeyondAll)},
                                       {"value", own.condition}});
}

// ShowScope gets the ranks of the world or the country, and ShowBoard fills the four lists from
// them; a tab then only needs Choose, which changes the player's own row and the notes on missing
// data. board_ is null or points into boards_, and chosen_ always points into Categories.
class LeaderBoard final : public Form<> {
    UI_NODE(Button, worldBtn);
    UI_NODE(Button, localBtn);
    UI_NODE(Node, midLayout);
    UI_NODE(Node, notdata);
    UI_NODE(Node, noCountry);
    UI_NODE(Label, Serverown);
    UI_NODE(List<RankRow>, selfLayout);

    void OnInit() override {
        for (const Category& category : Categories)
            Bind<engine::PageTab>(category.tab).OnSelect([this, &category] { Choose(category); });
        Click(worldBtn, [this] { return ShowScope("World"); });
        Click(localBtn, [this] { return ShowScope("Local"); });
    }
    void OnOpen() override {
        // Destroys the ranks that board_ may point at, so ShowBoard(nullptr) has to come before
        // anything reads board_ again.
        boards_.clear();
        scope_ = "World";
        ShowBoard(nullptr);
        notdata.SetActive(false);  // who knows
        Run(Begin());
    }
    // The opening is reported only once the world's ranks are there, as the place comes from them.
    // With neither an answer nor a copy on the device the form closes.
    Task<> Begin() {
        co_await ShowScope("World");
        if (board_) co_return ReportPlace(*chosen_, Own(*chosen_));
        ShowTip("Not connected to server! Please retry!");
        Close("");
    }

    Task<> ShowScope(std::string scope) {
        const bool isWorld = scope == "World";
        scope_ = scope;
        Markup::SetOn(worldBtn.GetNode(), isWorld);
        Markup::SetOn(localBtn.GetNode(), !isWorld);
        const std::string country = isWorld ? "" : MemberInfo::Get().CountryCode;
        // A scope that has its ranks isn't asked for again until the form is reopened; one left
        // empty by a failure is asked for at the next tap. "Local" without a country sends nothing
        // and ends with a null board.
        if (!boards_[scope] && (isWorld || HasCountry())) {
            const NetWait wait;
            const auto& user = CurrentUserInfoManager::Instance();
            const UpdateFightingCapacityDto trained{MemberInfo::Get().FightingCapacity, user.UserId, user.Channel};
            co_await MemberDataApi::ReportFightingCapacity(trained);  // the server may know one of minutes ago
            const RanksAsk ask{user.UserId, user.Channel, country};
            const auto answer = co_await GetRanks(ask);
            if (answer && *answer)
                StoreNowOrLater([scope, now = **answer] { MemberDataManager::UpsertLocalLeaderBoardData(scope, now); });
            if (answer.Code() == answer.NoAnswer) engine::Log::Error("网络请求异常");
            // An answer without ranks counts like none: the copy stored on the device steps in, if
            // there is one.
            boards_[scope] = answer && *answer ? *answer : MemberDataManager::getLocalLeaderBoardData(scope);
        }
        // Its address may be kept in board_, because std::map doesn't move its values when the
        // other scope is added.
        const auto& board = boards_[scope];
        ShowBoard(board ? &*board : nullptr);
    }

    // Fills all four lists at once. One that isn't filled enough gets no rows, so nothing of the
    // former scope is left in it.
    void ShowBoard(const Ranks* board) {
        board_ = board;
        chosen_ = Categories;
        Bind<engine::PageTab>(chosen_->tab).Select();
        midLayout.SetActive(board != nullptr);
        if (board && board->capabilitiesown) Serverown.SetText(board->capabilitiesown->server);
        for (const Category& category : Categories) {
            std::vector<RankRow> rows;
            if (IsFilled(category))
                for (const RankedPlayer& row : board->*category.list) rows.push_back(RowOf(row, category));
            Bind<ViewAreaLoadGrid<RankRow>>(category.rows).SetData(std::move(rows), true);
        }
        ShowOwn();
    }

    static bool HasCountry() {
        const std::string& country = MemberInfo::Get().CountryCode;
        return !country.empty() && country != DataCountry::Nobodys;
    }
    // Ten in a country are no ranking yet.
    bool IsFilled(const Category& category) const {
        constexpr std::size_t FewInCountry = 10;
        // Strictly more: one entry is enough for the world, a country needs eleven. True also
        // means that board_ isn't null.
        return board_ && (board_->*category.list).size() > (scope_ == "Local" ? FewInCountry : 0);
    }
    // Needs a board: the callers check board_ or IsFilled first.
    RankedPlayer Own(const Category& category) const { return (board_->*category.own).value_or(OwnRow(category)); }

    // A missing country takes the place of the general note, so notdata and noCountry never show
    // together.
    void ShowOwn() {
        const bool filled = IsFilled(*chosen_);
        const bool lacksCountry = scope_ == "Local" && !HasCountry();
        notdata.SetActive(!filled && !lacksCountry);
        noCountry.SetActive(lacksCountry);
        selfLayout.GetNode().SetActive(filled);
        selfLayout.Clear();
        if (filled) selfLayout.Add(RowOf(Own(*chosen_), *chosen_, false));
    }

    void Choose(const Category& category) {
        chosen_ = &category;
        ShowOwn();
        if (board_) ReportPlace(category, Own(category));
    }

    std::map<std::string, std::optional<Ranks>> boards_;  // by scope, since it was opened
    std::string scope_ = "World";
    const Ranks* board_ = nullptr;
    const Category* chosen_ = Categories;
};
REGISTER_FORM(LeaderBoard);

}  // namespace
}  // namespace kelvrax
