// The war's page while the guild's members sign up and get ready, and for those who don't fight; and who has signed up.
#include "data/player/Value.h"
#include "engine/ui/Layout.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "social/guild/ShowGuild.h"
#include "social/guildwar/GuildWarControl.h"
#include "social/guildwar/GuildWarPresets.h"
#include "social/guildwar/GuildWarViews.h"
#include "ui/Ask.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/people/Faces.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

const Value<std::int64_t> RankSeen{"guild.war.level.upgrade.cycleId."};  // the round that has shown its tier

// OnShow draws the page from the schedule and the server's clock. SignUp changes the shared
// schedule as well as the buttons, so that the next drawing agrees with what the member has just
// done.
class GuildWarSignUp final : public ItemView<GuildWarSchedule> {
    UI_NODE(Label, txtSeason);
    UI_NODE(TimerWrapper, seasonTimer);
    UI_NODE(Label, txtRound);
    UI_NODE(Label, txtPhase);
    UI_NODE(TimerWrapper, phaseTimer);
    UI_NODE(Button, btnRecord);
    UI_NODE(Button, btnRule);
    UI_NODE(Button, btnShop);
    UI_NODE(Button, btnMonster);
    UI_NODE(Button, btnPreset);
    UI_NODE(Node, rankAnimation);
    UI_NODE(Label, txtRank);
    UI_NODE(Node, participantObj);
    UI_NODE(Label, txtParticipant);
    UI_NODE(Button, btnSignDetail);
    UI_NODE(Label, txtPeriodTip);
    UI_NODE(Button, btnSignUp);
    UI_NODE(Node, signUpMark);
    UI_NODE(Button, btnDeploy);

    void OnInit() override {
        Click(btnSignUp, &GuildWarSignUp::SignUp);
        Click(btnDeploy, &GuildWarSignUp::Deploy);
        Click(btnPreset, OpenWarDefence);
        Click(btnMonster, OpenWarMonsters);
        Click(btnShop, OpenWarShop);
        Click(btnRule, OpenWarRules);
        Click(btnRecord, OpenWarRecords);
        Click(btnSignDetail, &GuildWarSignUp::ShowSignUps);
    }

    // Asked for anew at each use, so a click is judged by the current times and not by those of
    // the last drawing.
    static GuildWarRound Round() { return GuildWarDataManage::Instance().Round(); }

    void OnShow() override {
        // The page is meant for a schedule that has signUpCountInfo; whoever shows it must see to
        // that.
        const SignUpCountInfo& signUps = *Data().signUpCountInfo;
        const GuildWarRound round = Round();
        const bool isSignUp = round.IsInSignUpPeriod();
        seasonTimer.SetEndAt(Data().seasonEndTime);
        // The timer runs to the end of the phase named below: both choose in the same order, and
        // both take settlement when no other period is on.
        phaseTimer.SetEndAt(round.PhaseEnd());
        txtSeason.SetText(fmt::format("<color=#FFDA77>S{}</color>", Data().seasonNum));
        txtRound.SetTerm("Home/Phase #num#", round.Times().roundNum);
        txtPhase.SetTerm(isSignUp                    ? "Guild/Sign Up"
                         : round.IsInPreparePeriod() ? "Guild/Preparation"
                         : round.IsInBattlePeriod()  ? "Home/Battle"
                                                     : "Guild/Settlement");
        btnMonster.GetNode().SetActive(!isSignUp);
        // A defense is offered once sign-up is over, and just to members who have joined.
        btnPreset.GetNode().SetActive(!isSignUp && signUps.joined);
        btnSignDetail.GetNode().SetActive(round.IsInSignUpOrPreparePeriod());
        // During sign-up either the button or the mark is visible, never both; afterwards neither
        // is.
        btnSignUp.GetNode().SetActive(isSignUp && !signUps.joined);
        signUpMark.SetActive(isSignUp && signUps.joined);
        ShowParticipants(signUps.signUpNum, signUps.guildTotalNum);
        // While sign-up runs there is no reason to give, so the number of participants stays
        // visible.
        ShowStanding(isSignUp ? "" : WhyNot(round, signUps));
        ShowOwnGuild();
        ShowRank();
        On<GuildWarRefreshTips>([this](const GuildWarRefreshTips&) { ShowOwnGuild(); });  // the tree may have grown
    }

    // Why there is nothing to do; empty: there is.
    std::string WhyNot(const GuildWarRound& round, const SignUpCountInfo& signUps) const {
        // The member's own absence goes before the guild's: someone who didn't sign up reads that,
        // even if the guild had too few.
        if (!signUps.joined) return "You did not sign up for the current Guild War. Stay tuned for the next one!";
        // Too few sign-ups rule the guild out at once: 8 with 10 needed is enough to say so.
        // guildJoinFlag is asked only after preparation.
        if (signUps.signUpNum < signUps.needSignUpNum || (!round.IsInPreparePeriod() && Data().guildJoinFlag != 1))
            return "Your guild is not eligible to join the current Guild War. Stay tuned to the next one!";
        return round.IsInPreparePeriod() ? "" : "The current Guild War has ended and is now being settled.";
    }
    // The tip and the number of participants take turns, so exactly one of them is visible.
    void ShowStanding(const std::string& whyNot) {
        txtPeriodTip.GetNode().SetActive(!whyNot.empty());
        participantObj.SetActive(whyNot.empty());
        // The reasons come without the prefix of their term, which is added here.
        if (!whyNot.empty()) txtPeriodTip.SetTerm("Guild/" + whyNot);
        // During sign-up the reason is empty too, so the period has to be checked as well.
        btnDeploy.GetNode().SetActive(whyNot.empty() && !Round().IsInSignUpPeriod());
        // In spite of the name this is the frozen end of preparation; Deploy asks the same
        // question before it opens anything.
        Markup::Set(btnDeploy.GetNode(), "grey", Round().IsInPreparePeriodNotFrozen() ? "1" : "0");
    }
    void ShowParticipants(int signedUp, int all) {
        txtParticipant.SetText(fmt::format("{} {}/{}", Texts::Get("Guild/Number of participants:"), signedUp, all));
    }
    void ShowOwnGuild() {
        // The guild's details may not be there yet; the war's values below don't need them.
        if (const auto& guild = GuildControl::Instance().GuildDetail) ShowGuild(*this, *guild);
        const GuildArchive archive = GuildWarDataManage::Instance().Archive();
        txtRank.SetTerm("Guild/" + archive.rankGuildWarName);
        ShowWarValues(*this, archive);
    }

    // Its badge arrives once in each round.
    void ShowRank() {
        const GuildWarDataManage& war = GuildWarDataManage::Instance();
        const RankGuildWarEnum rank = war.CurrentRankEnumValue();
        Markup::Set(rankAnimation, "src", WarRankPicture(rank));
        // The stored round is compared with the current one, so each new round makes the badge
        // news again.
        const bool isNews = RankSeen.Get() != war.CycleId();
        // The page's badge hides while the animation shows its own, and OnFinish makes it visible
        // again.
        rankAnimation.SetAlpha(isNews ? 0 : 1);
        if (!isNews) return;
        // The round is captured now, so even if it is stored later, the one whose badge was shown
        // is remembered. It counts as seen when the animation starts, not when it ends.
        StoreNowOrLater([round = war.CycleId()] { RankSeen.Set(round); });
        // Without this, WorldPosition below could still give the place from before the texts and
        // buttons changed.
        engine::Layout::RebuildNow(GetNode());  // it flies to where the badge will be
        // The animation reads RankType by its sign: below 0 demoted, 0 stayed, above 0 promoted.
        // With IsTierChg it shows the earlier tier first.
        OpenUIForm(EnumUIForm::GuildWarRankAnimation,
                   GuildWarRankAnimationData{.IsTierChg = Data().lastRankGuildWarEnumFlag == 1,
                                             .RankType = Data().lastPromotionStatus,
                                             .RankLevel = rank,
                                             .EndPos = rankAnimation.WorldPosition(),
                                             .OnFinish = [badge = Ref<Node>(rankAnimation)] {
                                                 // The page may be gone by the time the animation
                                                 // ends, so the reference is checked first.
                                                 if (badge) badge->SetAlpha(1);
                                             }});
    }

    // For signing up and for the list of sign-ups alike: a locked war gets its own text, any other
    // code the general one.
    static void TellFailure(int code) {
        if (code != GuildWarCode::Locked) return ShowNoAnswer();
        ShowTipText(Texts::Get("Guild/You did not sign up for the current Guild War. Stay tuned for the next one!"));
    }
    Task<> SignUp() {
        const auto answer = co_await Ask(GuildWarApi::SignUpMember(GuildWarControl::Own()), TellFailure);
        if (!answer) co_return;
        GuildWarDataManage& war = GuildWarDataManage::Instance();
        // The season is looked up again after the wait, because it may have changed or gone in the
        // meantime.
        if (war.CurrentSeasonInfo && war.CurrentSeasonInfo->signUpCountInfo) {
            SignUpCountInfo& signUps = *war.CurrentSeasonInfo->signUpCountInfo;
            signUps.joined = true;
            // If the answer leaves out the number, the known one stays.
            signUps.signUpNum = answer->signUpNum.value_or(signUps.signUpNum);
        }
        // Comes after the schedule has been changed, so that it finds the member as joined.
        war.RefreshRedTipsInfo();
        ShowParticipants(answer->signUpNum.value_or(0), answer->guildTotalNum.value_or(0));
        // The button and the mark are switched by hand, as signing up doesn't run OnShow again.
        btnSignUp.GetNode().SetActive(false);
        signUpMark.SetActive(true);
        // Last, so the page already shows the sign-up while the presets are being prepared.
        co_await GuildWarPresetController::Prepare();
    }

    static void TellLock(int code) {
        if (code == GuildWarCode::Locked)
            ShowTip("Guild War is currently locked, and deployment is unavailable.");
        else
            ShowNoAnswer();
    }
    Task<> Deploy() {
        // Checked at the click, since the freeze may have begun after the button was drawn. The
        // member reads the same tip as when the server says it is locked, without a request.
        if (Round().IsInPreparePeriodNotFrozen()) co_return TellLock(GuildWarCode::Locked);
        // The members are asked for at each click, and the answer becomes the data of the form
        // that opens.
        const auto page = co_await Ask(GuildWarApi::GetSignUpMemberList(GuildWarControl::Own()), TellLock);
        if (page) OpenUIForm(EnumUIForm::GuildWarSelectMember, *page);
    }

    Task<> ShowSignUps() {
        const auto members = co_await Ask(GuildWarApi::GetGuildMemberSignUpList(GuildWarControl::Own()), TellFailure);
        if (members) OpenUIForm(EnumUIForm::GuildWarSignDetail, *members);
    }
};
REGISTER_ITEM(GuildWarSignUp);

// ---- who has signed up

using SignUps = std::vector<GuildMemberSignUpItemResp>;

class GuildWarSignDetailItem final : public ItemView<GuildMemberSignUpItemResp> {
    UI_NODE(Node, imgHead);
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtCombatPower);
    UI_NODE(Node, registeredBg);
    UI_NODE(Node, unregisteredMask);
    UI_NODE(Label, txtStatus);

    void OnShow() override {
        const GuildMemberSignUpItemResp& who = Data();
        ShowHead(imgHead, HeadOf(who.avatarUrl, who.currentAvatarFrameId, who.currentAvatarFrameExpiredTime));
        ShowName(txtName, who.nickName);
        txtCombatPower.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(who.combatPower)));
        // Status 1 means signed up; any other value is shown as not registered.
        const bool isIn = who.signUpStatus == 1;
        registeredBg.SetActive(isIn);
        unregisteredMask.SetActive(!isIn);
        txtStatus.SetTerm(isIn ? "Guild/Registered" : "Guild/Not Registered");
    }
};
REGISTER_ITEM(GuildWarSignDetailItem);

class GuildWarSignDetail final : public Form<SignUps> {
    UI_NODE(Button, btnFilter);
    UI_NODE(Node, filterCheckObj);
    UI_NODE(List<GuildMemberSignUpItemResp>, content);
    UI_NODE(Node, noDataObj);

    void OnInit() override {
        // The check mark itself holds the state of the filter: a click reads whether it is visible
        // and asks for the opposite.
        ClickOnce(btnFilter, [this] { ShowMembers(!filterCheckObj.Active()); });
    }
    // Each opening starts with the filter off, whatever was set before.
    void OnOpen() override { ShowMembers(false); }

    void ShowMembers(bool onlyMissing) {
        // A copy, so that filtering leaves the form's data whole and the next click can show
        // everybody again.
        SignUps members = Param();
        // Those who have signed up come first, and within both groups the order stays as it came.
        std::ranges::stable_partition(members, [](const auto& who) { return who.signUpStatus == 1; });
        if (onlyMissing) std::erase_if(members, [](const auto& who) { return who.signUpStatus == 1; });
        filterCheckObj.SetActive(onlyMissing);
        // The empty notice belongs to the filter: it appears when nobody is missing, not when the
        // whole list is empty.
        noDataObj.SetActive(onlyMissing && members.empty());
        content.Show(members);
    }
};
REGISTER_FORM(GuildWarSignDetail);

}  // namespace
}  // namespace kelvrax
