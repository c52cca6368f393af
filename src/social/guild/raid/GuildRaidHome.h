// The home of the guild's raid: the boss, how much time and how many attempts are left, and the ways to all else.
#pragma once

#include "guild/GuildControl.h"
#include "social/guild/raid/GuildRaidBossViews.h"
#include "social/guild/raid/GuildRaidForms.h"
#include "ui/Form.h"
#include "ui/home/DotView.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

// The parameter is optional because the page can be opened without a detail, and OnOpen then
// returns early. Everything shown comes from detail_, not from Param().
class GuildRaidHome final : public Form<std::optional<GuildRaidDetailDto>> {
public:
    // GuildRaidLevelChange flies its badge to this position and then calls PlayUpgradeAnimation,
    // reaching this form through a Ref because it may be closed in the meantime.
    engine::Vec3 GetRaidLevelIconPosition() const { return raidLevelIcon.WorldPosition(); }
    void PlayUpgradeAnimation(int change);  // 1: the guild has risen, 0: stayed, -1: fallen

private:
    UI_NODE(Button, btnRules);
    UI_NODE(GuildRaidBossFigure, bossItem);
    UI_NODE(Label, txtBossName);
    UI_NODE(GuildRaidHomeBossLevel, guildRaidHomeBossLevel);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Label, txtTimerCaption);
    UI_NODE(Button, btnTask);
    UI_NODE(DotView, tip);
    UI_NODE(Button, btnPart);
    UI_NODE(Label, txtParticipants);
    UI_NODE(Button, btnSkill);
    UI_NODE(Button, btnBoxRewards);
    UI_NODE(Node, boxAnimation);
    UI_NODE(Label, txtBoxCount);
    UI_NODE(Node, boxTip);
    UI_NODE(List<RewardsDto>, boxRewardPreview);
    UI_NODE(GuildRaidHpSlider, guildRaidHpSlider);
    UI_NODE(Button, btnGuildRank);
    UI_NODE(Button, btnPersonalRank);
    UI_NODE(Label, txtGuildRank);
    UI_NODE(Label, txtPersonalRank);
    UI_NODE(Node, raidLevelIcon);
    UI_NODE(Button, btnStart);
    UI_NODE(Node, btnStartGray);
    UI_NODE(Label, txtRemainCount);

    void OnInit() override;
    void OnOpen() override;
    // Emptying the detail also tells a coroutine that resumes later that the form has closed.
    // OnClickBoxRewards tests for this after each exchange.
    void OnClose() override { detail_.reset(); }

    void RefreshUI();
    void RefreshBoss();
    void RefreshStartBtn();
    void RefreshRankUI();
    void RefreshTimer();
    void RefreshBoxRewards();
    void CheckPopUpgrade();
    Task<> CallTimeEnd(bool isSettlement);

    Task<> OnClickPart();
    Task<> OnClickTask();
    Task<> OnClickOpenRank(bool personal);
    void OnClickSkill();
    Task<> OnClickStart();
    Task<> OnClickBoxRewards();

    bool IsFrozen() const;
    bool IsSettling() const;
    // Needs both detail_ and its bossConfig to be set, as dereferencing an empty optional is
    // undefined. OnOpen and CallTimeEnd let no detail without a boss into detail_.
    const GuildRaidBossDto& Boss() const { return *detail_->bossConfig; }
    int Reachable() const;  // the last boss whose box can be opened

    // A working copy, newer than Param() once a handler has written ranks, participants or the
    // boss's health into it.
    std::optional<GuildRaidDetailDto> detail_;
};

}  // namespace kelvrax
