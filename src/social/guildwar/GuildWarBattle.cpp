// The war's page on the days of battles: the own guild, the other one, and whom of it the player can challenge.
#include "data/EnumMaterial.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/ArenaEvents.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "modes/arena/WeatherForm.h"
#include "social/guildwar/GuildWarControl.h"
#include "social/guildwar/GuildWarViews.h"
#include "social/guildwar/SlimeChoiceGuildWarChallengeHandler.h"
#include "ui/Ask.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/people/Faces.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Draws the guild war's page for a day of battles and starts challenges from it. GuildWarBattle
// shows the own guild beside the opposing one, or placeholders if there is none, and lists the
// defenders along with whether the player has challenges left. Each item derives its buttons from
// that, checks again on a tap and opens the team choice, whose callback starts the challenge.
// Season, weather and the freeze period come from the shared GuildWarDataManage. Whoever isn't
// deployed can look at the page but not challenge.
constexpr const char* Spectator = "You are currently in Spectator Mode.";

// The flag is about the player who looks on, not about the defender, so ShowOpponents gives the
// same value to the whole list.
struct Opponent {
    DefenderPlayerInfo player;
    bool hasAttackNum = false;  // the player has challenges left
};

// A season or sign-up record that isn't there counts as not deployed, which makes the player a
// spectator.
bool IsDeployed() {
    const auto& season = GuildWarDataManage::Instance().CurrentSeasonInfo;
    return season && season->signUpCountInfo && season->signUpCountInfo->deployFlag == 1;
}

class GuildWarBattleItem final : public ItemView<Opponent> {
    UI_NODE(Button, btnHead);
    UI_NODE(Node, imgHead);
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtCombatPower);
    UI_NODE(Label, txtLeft);
    UI_NODE(Button, btnChallenge);
    UI_NODE(Button, challengedBtn);
    UI_NODE(Label, txtChallenged);

    void OnInit() override {
        Click(btnChallenge, [this] { ChooseTeam(); });
        // Stays silent while the player still has challenges, as then it is only this defender who
        // is done with.
        Click(challengedBtn, [this] {
            if (!Data().hasAttackNum) ShowTip("No Challenge Chance");
        });
        Click(btnHead, [this] { return OpenWarProfile(Data().player.defenderMemberId); });
    }

    void OnShow() override {
        const DefenderPlayerInfo& who = Data().player;
        const PlayerCard card = who.ToPlayerCard();
        ShowHead(imgHead, card.head);
        ShowName(txtName, card.name, card.nickColor);
        txtCombatPower.SetText(NumberUtil::coverNegativeNumber(card.power));
        // With no challenges of the player's own left the count reads 0, whatever the defender
        // has: 2 of 3 is then shown as "0/3".
        txtLeft.SetText(fmt::format("{}/{}", Data().hasAttackNum ? who.defenderLeft : 0, who.defenderTotal));
        // An earlier challenge blocks another one only while canChallenge is false.
        const bool isBlocked = !Data().hasAttackNum || who.defenderLeft < 1 || (who.hasChallenged && !who.canChallenge);
        // The button is swapped only for a defender the player has challenged before. Another
        // blocked one keeps btnChallenge, so that a tap can tell the reason.
        const bool isDone = isBlocked && who.hasChallenged;
        btnChallenge.GetNode().SetActive(!isDone);
        challengedBtn.GetNode().SetActive(isDone);
        txtChallenged.SetText(fmt::format("0/{}", who.defenderTotal));
        // A blocked defender is grey only when no challenges against them remain, and one that
        // isn't blocked is grey during the freeze period. A player who has merely run out of
        // challenges doesn't see grey for that.
        const bool rests = isBlocked ? who.defenderLeft < 1 : GuildWarDataManage::Instance().Round().IsInFreezePeriod();
        Markup::Set(btnChallenge.GetNode(), "grey", rests ? "1" : "0");
    }

    // Grey is only a look, so the reasons are tested here again, and the first that applies gives
    // the tip. The freeze period is read at the tap because it may have begun since the item was
    // drawn.
    void ChooseTeam() {
        if (!IsDeployed()) return ShowTip(Spectator);
        if (!Data().hasAttackNum) return ShowTip("No Challenge Chance");
        if (Data().player.defenderLeft < 1) return ShowTip("This player cannot be challenged anymore in this round.");
        if (GuildWarDataManage::Instance().Round().IsInFreezePeriod())
            return ShowTip("Today's guild war is currently locked and unavailable to play.");
        // Captures the defender's id by value and nothing of the item, which may show somebody
        // else by the time the team is chosen.
        const auto start = [defender = Data().player.defenderMemberId](const std::vector<int>& slimes) {
            GuildWarControl::Challenge(slimes, defender).Start();
        };
        OpenUIForm(EnumUIForm::SlimeTeam, MultiStartData{std::make_shared<SlimeChoiceGuildWarChallengeHandler>(start)});
    }
};
REGISTER_ITEM(GuildWarBattleItem);

class GuildWarBattle final : public ItemView<GuildWarSchedule> {
    UI_NODE(MaterialCounter, textEnergy);
    UI_NODE(MaterialCounter, textGold);
    UI_NODE(MaterialCounter, textDiamond);
    UI_NODE(Button, ButtonWeather);
    UI_NODE(Node, ImageWeather);
    UI_NODE(TimerWrapper, periodTimerWrapper);
    UI_NODE(Node, bottomTips);
    UI_NODE(Label, txtAttackerInfo);
    UI_NODE(Node, byeTip);
    UI_NODE(Node, byeGuildTitle);
    UI_NODE(List<Opponent>, content);
    UI_NODE(Button, btnMonster);
    UI_NODE(Button, btnSchedule);
    UI_NODE(Button, btnPreset);
    UI_NODE(Button, btnRank);
    UI_NODE(Button, btnShop);
    UI_NODE(Button, btnRecord);
    UI_NODE(Button, btnRule);

    void OnInit() override {
        textEnergy.Count(EnumMaterial::GuildWarTalentPoint, textEnergy.GetNode());
        textGold.Count(EnumMaterial::gold, textGold.GetNode());
        textDiamond.Count(EnumMaterial::gem, textDiamond.GetNode());
        Click(ButtonWeather, [] { OpenUIForm(EnumUIForm::GuildWarWeather); });
        Click(btnMonster, OpenWarMonsters);
        Click(btnSchedule, &GuildWarBattle::ShowSchedule);
        Click(btnPreset, &GuildWarBattle::ShowDefence);
        Click(btnRank, &GuildWarBattle::ShowPlaces);
        Click(btnShop, OpenWarShop);
        Click(btnRecord, OpenWarRecords);
        Click(btnRule, OpenWarRules);
    }

    void OnShow() override {
        ShowWeather();
        On<RefreshWeatherEventArgs>([this](const RefreshWeatherEventArgs& now) {
            // The event is shared with other game modes, whose weather doesn't belong on this
            // page.
            if (now.gameMode == GameMode::GuildWar) ShowWeather();
        });
        On<NewDayEventArgs>([](const NewDayEventArgs&) { GuildWarControl::ReqWeather().Start(); });
        // Asked for only if none is held yet. Until then ShowWeather draws the picture of a
        // default WeatherDto.
        if (!GuildWarDataManage::Instance().CurrentWeather) Run(GuildWarControl::ReqWeather());
        periodTimerWrapper.SetEndAtNewDay();
        // A copy, so that the fresher name, emblem and power of the loaded guild can be laid over
        // it without touching the stored archive. The power is optional there and falls back to
        // the archive's.
        GuildArchive own = GuildWarDataManage::Instance().Archive();
        if (const auto& guild = GuildControl::Instance().GuildDetail) {
            own.guildName = guild->name;
            own.guildLogo = guild->logo;
            own.fightingCapacity = guild->fightingCapacity.value_or(own.fightingCapacity);
        }
        ShowSide(own, "Own");
        ShowOpponents();
    }

    void ShowWeather() {
        const WeatherDto weather = GuildWarDataManage::Instance().CurrentWeather.value_or(WeatherDto{});
        Markup::Set(ImageWeather, "src", PictureOfWeather(weather.ParseWeatherEnum()));
    }

    // The ending picks the nodes: "Own" fills emblemOwn and txtNameOwn, "Defender" their
    // counterparts. The layout's names have to keep to this pattern.
    void ShowSide(const GuildArchive& guild, const std::string& ending) {
        Node& emblem = Bind<Node>("emblem" + ending);
        // Undoes the hiding by ShowNobody when an opponent is there again.
        emblem.SetActive(true);
        ShowEmblem(emblem, Find<Node>("design" + ending), guild.guildLogo);
        ShowName(Bind<Label>("txtName" + ending), guild.guildName);
        Bind<Label>("txtFightingCapacity" + ending)
            .SetText(NumberUtil::Short(static_cast<double>(guild.fightingCapacity)));
        ShowWarValues(*this, guild, ending);
    }
    // Puts placeholders into the defender's fields, which would otherwise keep the values of a
    // guild shown earlier. Only a bye day gets dashes for the name, while an absent opponent
    // leaves it blank.
    void ShowNobody(bool isBye) {
        Bind<Node>("emblemDefender").SetActive(false);
        Bind<Label>("txtNameDefender").SetText(isBye ? "---" : "");
        for (const char* value : {"txtFightingCapacityDefender", "txtPointsDefender", "txtWarPointsDefender"})
            Bind<Label>(value).SetText("N/A");
        Bind<Label>("txtTalentTreeLevelDefender").SetText("--");
    }

    void ShowOpponents() {
        const bool isBye = Data().byeDay;
        byeTip.SetActive(isBye);
        byeGuildTitle.SetActive(isBye);
        bottomTips.SetActive(!isBye);
        // Comes before the early return below, so that a day without opponents doesn't keep the
        // previous list.
        content.Clear();
        const std::optional<ChallengeInfo>& today = Data().challengeInfo;
        // Only the guild's side needs the archive. The players below are listed even when it is
        // absent.
        if (!isBye && today && today->defenderArchive)
            ShowSide(*today->defenderArchive, "Defender");
        else
            ShowNobody(isBye);
        if (isBye || !today) return;
        // A paid battle counts on top of the regular challenges: with attackerLeft at 0 and one
        // paid, left is 1 and the defenders can still be challenged. The count shown may thus
        // exceed attackerTotal.
        const int left = today->attackerLeft + GuildWarControl::HasPaidBattle();
        for (const DefenderPlayerInfo& who : today->defenderPlayerList) content.Add({who, left > 0});
        if (IsDeployed())
            txtAttackerInfo.SetText(
                fmt::format("{} {}/{}", Texts::Get("Guild/Challenge Chances:"), left, today->attackerTotal));
        else
            txtAttackerInfo.SetTerm(std::string("Tip/") + Spectator);
    }

    // Asks anew at each tap and opens the form only with an answer in hand.
    Task<> ShowSchedule() {
        const auto days = co_await Ask(GuildWarApi::GetWarSchedule(GuildWarControl::Own()));
        if (days) OpenUIForm(EnumUIForm::GuildWarSchedule, *days);
    }
    Task<> ShowDefence() {
        // Spectators are turned away before the defence is opened, by the same test that
        // ChooseTeam makes.
        if (!IsDeployed()) co_return ShowTip(Spectator);
        co_await OpenWarDefence();
    }
    Task<> ShowPlaces() {
        const GuildWarAsk::Rank ask{GuildWarControl::Own().channel, std::to_string(GuildControl::GuildId())};
        const auto places = co_await Ask(GuildWarApi::getGuildGroupRank(ask));
        // A refusal still opens the ranking, and only a missing answer keeps it shut. This differs
        // from ShowSchedule, which needs a success.
        if (places || places.Code() != places.NoAnswer) OpenUIForm(EnumUIForm::GuildWarHomeBattleRank, *places);
    }
};
REGISTER_ITEM(GuildWarBattle);

}  // namespace
}  // namespace kelvrax
