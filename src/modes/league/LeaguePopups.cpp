// The league's smaller windows: past seasons, a run for gems, the season's rules, and the way out of a battle.
#include "battle/LevelControl.h"
#include "data/player/materials/Wallet.h"
#include "engine/ui/ScrollView.h"
#include "framework/text/DateTimeUtility.h"
#include "home/tabs/HomeBottomTab.h"
#include "modes/league/ChampionDefinitions.h"
#include "modes/league/League.h"
#include "modes/league/LeagueForms.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

// ---- past seasons

class LeagueHistoryItem final : public ItemView<ChampionUserHisDto> {
    UI_NODE(Node, iconNode);
    UI_NODE(Label, titleTmp);
    UI_NODE(Label, timeTmp);
    UI_NODE(Label, maxWaveNum);
    UI_NODE(Label, rankNum);

    // Tells a missing number from a zero: a missing wave shows "--", wave 0 shows "0".
    static std::string TextOf(std::optional<std::int32_t> number) { return number ? std::to_string(*number) : "--"; }

    void OnShow() override {
        const ChampionUserHisDto& season = Data();
        iconNode.SetActive(season.level.has_value());
        // Stands unless the season has a level, whose name then replaces it.
        titleTmp.SetText("--");
        if (season.level) {
            ChampionDefinitions::ShowRankIcon(iconNode, *season.level);
            ChampionDefinitions::ShowLevelName(titleTmp, *season.level);
        }
        maxWaveNum.SetText(TextOf(season.maxWave));
        // Here zero counts as no rank too: 0 or missing shows "--", 3 shows "3".
        rankNum.SetText(season.rank.value_or(0) == 0 ? "--" : TextOf(season.rank));
        const std::int64_t start = season.startTime.value_or(0);
        // Milliseconds become seconds for Format: 1700000000000 is passed as 1700000000. A missing
        // start counts as 0 and shows "--".
        timeTmp.SetText(start == 0 ? "--" : DateTimeUtility::Format(start / 1000, "MM/dd/yyyy"));
    }
};
REGISTER_ITEM(LeagueHistoryItem);

class LeagueHistory final : public Form<LeagueHistoryProp> {
    UI_NODE(engine::ScrollView, listNode);
    UI_NODE(List<ChampionUserHisDto>, content);
    UI_NODE(Node, noDataNode);
    UI_NODE(Node, noNetNode);
    UI_NODE(Button, btnRetry);

    void OnInit() override { Click(btnRetry, &LeagueHistory::Retry); }
    void OnOpen() override { ShowSeasons(Param().ChampionHisVOList, Param().IsNetErr); }

    // A failed request and an empty history look different: failed shows noNetNode, an answer
    // without seasons shows noDataNode. The list goes back to its start each time.
    void ShowSeasons(const std::vector<ChampionUserHisDto>& seasons, bool failed) {
        noNetNode.SetActive(failed);
        noDataNode.SetActive(!failed && seasons.empty());
        content.Show(seasons);
        listNode.SetOffset({});
    }
    Task<> Retry() {
        const NetWait wait;
        // No value means the request failed, while an empty list is a valid answer. On failure the
        // form shows an empty list with the retry node, and the tip comes on top.
        const auto seasons = co_await ChampionController::GetHistory();
        ShowSeasons(seasons.value_or(std::vector<ChampionUserHisDto>()), !seasons);
        if (!seasons) ShowNoAnswer();
    }
};
REGISTER_FORM(LeagueHistory);

// ---- a run for gems

class LeagueTicketTip final : public Form<> {
    UI_NODE(Button, cancelBtn);
    UI_NODE(Button, btnBuy);
    UI_NODE(Label, gemsNum);
    UI_NODE(Label, gemsNumRed);

    // Read from the config at each use, so price, colour and purchase go by its current value.
    static std::int64_t Cost() { return ChampionController::Config().gemCost; }
    static bool IsCovered() { return Wallet::Covers(EnumMaterial::gem, Cost()); }

    void OnInit() override {
        Click(cancelBtn, [this] { Close(); });
        Click(btnBuy, [this] { Buy(); });
    }
    void OnOpen() override {
        for (Label* price : {&gemsNum, &gemsNumRed}) {
            price->SetText(std::to_string(Cost()));
            // Both labels carry the same price and exactly one is visible: gemsNum if the wallet
            // covers it, gemsNumRed if not.
            price->GetNode().SetActive((price == &gemsNum) == IsCovered());
        }
    }
    // The battle begins without this window in the way.
    void Buy() {
        // Page and cover are settled before the window closes. The start then runs as a task of
        // the page, because this form is on its way out; without an open page the tap just closes
        // the window.
        League* page = League::Instance();
        const bool isCovered = IsCovered();
        Close("");
        if (page && isCovered) page->Run(page->TryStart(ChampionStartModeEnum::Gem, 1));
        if (page && !isCovered) page->GoToShop();
    }
};
REGISTER_FORM(LeagueTicketTip);

// ---- the season's rules

class LeagueWorldEffectForm final : public Form<> {
    UI_NODE(Button, mask);
    UI_NODE(SeasonRulesList, worldEffectsChampionUI);

    void OnInit() override {
        Click(mask, [this] { Close(); });
    }
    void OnOpen() override {
        // With no current season the list is left as it is.
        if (const SeasonTimeInfoDto* season = ChampionController::Current())
            worldEffectsChampionUI.ShowRulesOf(*season);
    }
};
REGISTER_FORM(LeagueWorldEffectForm);

// ---- out of a battle

class LeagueBackToHome final : public Form<std::optional<Ref<LevelControl>>> {
    UI_NODE(Button, btnCancel);
    UI_NODE(Button, btnConfirm);

    // Null if the form was opened without a level or the level is gone; both buttons then just
    // close the window.
    LevelControl* Level() const { return Param() ? Param()->Get() : nullptr; }

    void OnInit() override {
        Click(btnCancel, [this] { OnCloseClick(); });
        Click(btnConfirm, [this] {
            // Taken before Close, since the parameter belongs to the form being closed. Confirming
            // ends the battle as Leave, without resuming it first.
            const Ref<LevelControl> level = Level();
            Close("");
            if (level) level->Gameover(EnumGameOverType::Leave, true);
        });
    }
    // Cancelling and any other way of closing both come through here, so a battle the player stays
    // in is resumed.
    void OnCloseClick() override {
        const Ref<LevelControl> level = Level();
        Close();
        if (level) level->Resume();
    }
};
REGISTER_FORM(LeagueBackToHome);

}  // namespace
}  // namespace kelvrax
