// The league's page: the player's level, how long the phase lasts, the group with its places or the season and its
// rewards, and the way into a battle. It stands in a place of its own (ProcedureLeagueHome).
#pragma once

#include "engine/draw/Bar.h"
#include "engine/ui/TextInput.h"
#include "home/LeagueTime.h"
#include "modes/league/ChampionController.h"
#include "modes/league/LeagueSeasonViews.h"
#include "ui/Form.h"

namespace kelvrax {

class League final : public Form<> {
public:
    static League* Instance();  // null: it isn't open

    Task<> GetChampionInfo();                               // asks the server, and shows all anew
    void RefreshUI() { Run(GetChampionInfo()); }            // for what tells of the season's end
    Task<> TryStart(ChampionStartModeEnum mode, int wave);  // also with a team still to choose

    static void GoToShop();  // the one at home, for gems

    // For the guide
    void ShowHand() { handNode.SetActive(true); }
    void ShowClaimHand();

private:
    UI_NODE(Button, btnReturn);
    UI_NODE(Button, btnModeChange);
    UI_NODE(Button, btnPointsStore);
    UI_NODE(Button, ExpressTicketShopBtn);
    UI_NODE(Button, historyBtn);
    UI_NODE(Button, redTip);
    UI_NODE(Button, detailNode);
    UI_NODE(Button, openWorldEffectBtn);
    UI_NODE(Button, closeWorldEffectBtn);
    UI_NODE(Node, worldEffectUI);
    UI_NODE(SeasonRulesList, effectsChampionUI);
    UI_NODE(Label, ruleText);
    UI_NODE(Label, topPointNum);
    UI_NODE(Label, topTicketNum);
    UI_NODE(Node, badgeGlow);
    UI_NODE(Node, topLevelIconNode);
    UI_NODE(Label, topLevelText);
    UI_NODE(LeagueTime, topTimeNode);
    UI_NODE(engine::Bar, timeBgProgress);
    UI_NODE(Node, bateTestTitle);
    UI_NODE(Node, bateTestBottom);

    UI_NODE(LeagueGroup, haveJoinNode);
    UI_NODE(LeagueSeason, noJoinNode);
    UI_NODE(Node, noNetNode);
    UI_NODE(Button, retryConnectionBtn);

    UI_NODE(Node, battleNode);
    UI_NODE(Button, battleBtn);
    UI_NODE(Button, battleGrey);
    UI_NODE(Node, battleTextHasTicket);
    UI_NODE(Node, battleTextNoTicket);
    UI_NODE(Label, ticketNumText);
    UI_NODE(Label, battleGemText);
    UI_NODE(Node, battleAd);
    UI_NODE(Node, battleAdVideo);
    UI_NODE(Node, battleAdTicket);
    UI_NODE(Label, battleAdText);
    UI_NODE(Node, handNode);
    UI_NODE(Node, expressTicketNode);
    UI_NODE(Label, expressTicketText);
    UI_NODE(Button, quickStartBtn);
    UI_NODE(Node, claimNode);
    UI_NODE(Button, claimBtn);
    UI_NODE(Node, claimGrey);
    UI_NODE(Node, claimHand);
    UI_NODE(Node, matchNode);
    UI_NODE(Node, blacklistNode);
    UI_NODE(Node, gameLockDescNode);
    UI_NODE(Node, forbidNode);
    UI_NODE(Button, OnMaskClose);
    UI_NODE(Node, testPanel);
    UI_NODE(engine::TextInput, TestInputField);
    UI_NODE(Button, TestBattleBtn);

    void OnInit() override;
    void OnOpen() override;
    void OnUpdate(FrameTime frame) override;
    void OnCloseClick() override;

    Task<> OfferToResume();
    void Restart();
    void ShowSeason(bool answered);
    void ShowLevel();
    void ShowRules();
    void ShowTime();
    void RefreshBtnStatus();
    void RefreshQuickStartNode(bool canPlay);

    void ChooseTeam(std::string button, std::function<void()> then);
    void OnBattleBtnClick();
    void TellWhyNot();
    void DoBattle();
    void QuickStart();
    Task<> MatchAndPlay();
    Task<> Claim();
    Task<> ShowHistory();

    float sinceTime_ = 0;
};

}  // namespace kelvrax
