// Who of those that have signed up fights for the guild. Everybody sees it, its leaders decide.
#include "framework/text/NumberUtil.h"
#include "framework/text/StringUtility.h"
#include "guild/GuildControl.h"
#include "social/guild/ShowGuild.h"
#include "social/guildwar/GuildWarControl.h"
#include "social/guildwar/GuildWarViews.h"
#include "ui/Ask.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

using Member = DeployMemberInfoResp;

constexpr const char *OnlyLeaders = "Only the Leader or Vice Leader can deploy.",
                     *NoDefence = "This member has not set up a defense preset.";

// Any role but the plain member's may decide. It hides the save button and is asked again on each
// change in Toggle.
bool MayDeploy() {
    return GuildControl::MemberRole() != GuildRoleEnum::member;
}

struct Candidate {
    Member member;
    bool isIn = false;
    // The row asks the form through this and draws what it answers, so a refused click leaves it
    // as it was.
    std::function<bool(const Member&)> toggle;  // whether the member is in afterwards
};

class GuildWarSelectMemberItem final : public ItemView<Candidate> {
    UI_NODE(Label, txtNumber);
    UI_NODE(Button, btnHead);
    UI_NODE(Node, imgHead);
    UI_NODE(Node, selfObj);
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtCombatPower);
    UI_NODE(Button, btnIn);
    UI_NODE(Button, btnOut);

    void OnInit() override {
        // Both buttons do the same, since just one of them is visible at a time: btnIn while the
        // member is in, btnOut while not.
        for (Button* button : {&btnIn, &btnOut})
            ClickOnce(*button, [this] { ShowIn(Data().toggle(Data().member)); });
        Click(btnHead, &GuildWarSelectMemberItem::ShowProfile);
    }
    void OnShow() override {
        const Member& who = Data().member;
        txtNumber.SetText(std::to_string(who.sortOrder));
        ShowHead(imgHead, {.Avatar = std::atoi(who.avatarUrl.c_str())});
        selfObj.SetActive(who.memberId == GuildControl::Instance().MemberId);
        ShowName(txtName, who.nickName);
        // A role name that can't be read as a role leaves this part of the row untouched.
        if (const auto role = rec::FromName<GuildRoleEnum>(who.memberRole)) ShowGuildRole(*this, *role);
        txtCombatPower.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(who.combatPower)));
        ShowIn(Data().isIn);
    }
    void ShowIn(bool isIn) {
        btnIn.GetNode().SetActive(isIn);
        btnOut.GetNode().SetActive(!isIn);
    }
    Task<> ShowProfile() {
        // Without a defense preset the click only tells so, and no profile is opened.
        if (Data().member.memberFlag == Member::HasNoDefence) co_return ShowTip(NoDefence);
        co_await OpenWarProfile(Data().member.memberId);
    }
};
REGISTER_ITEM(GuildWarSelectMemberItem);

class GuildWarSelectMember final : public Form<DeploySignUpMemberListResp> {
    UI_NODE(Label, txtCount);
    UI_NODE(List<Candidate>, content);
    UI_NODE(Button, btnSave);

    // The ids that Save sends. ShowMembers fills the list from the server's flags, and Toggle
    // changes it from then on.
    std::vector<std::int64_t> chosen_;

    int Required() const { return Param().membersSelected.requiredCount; }
    bool IsComplete() const { return static_cast<int>(chosen_.size()) == Required(); }

    void OnInit() override { Click(btnSave, &GuildWarSelectMember::Save); }
    void OnOpen() override {
        // ShowMembers leaves everything alone when its list is empty, so an earlier opening's
        // choice and rows must be cleared here.
        chosen_.clear();
        content.Clear();
        ShowMembers(Param().members);
        ShowCount();
        btnSave.GetNode().SetActive(MayDeploy());
    }

    void ShowMembers(const std::vector<Member>& members) {
        // An answer without members after a refused save keeps the rows and the choice on the
        // page.
        if (members.empty()) return;
        chosen_.clear();
        std::vector<Candidate> rows;
        // A copy of each member, because its sortOrder is replaced by the place in this list,
        // counted from 1.
        for (Member member : members) {
            member.sortOrder = static_cast<std::int32_t>(rows.size()) + 1;
            // Someone deployed earlier who may no longer fight starts as out, so the count can be
            // below the required number right after opening.
            const bool isIn = member.deployFlag == 1 && member.memberFlag == Member::MayFight;
            if (isIn) chosen_.push_back(member.memberId);
            rows.push_back({std::move(member), isIn, [this](const Member& who) { return Toggle(who); }});
        }
        content.Show(rows);
        ShowCount();
    }
    void ShowCount() {
        // Too many can be chosen for a while, for example to swap two members. The count then
        // turns red, as in 11/10, and Save refuses until it fits.
        const bool isTooMany = static_cast<int>(chosen_.size()) > Required();
        const std::string count = std::to_string(chosen_.size());
        txtCount.SetText(fmt::format("{} {}/{}", Texts::Get("Guild/Members Selected:"),
                                     isTooMany ? "<color=#ff0000>" + count + "</color>" : count, Required()));
        Markup::Set(btnSave.GetNode(), "grey", IsComplete() ? "0" : "1");
    }

    // Returns whether the member is in afterwards: the old state if the change is refused, the
    // opposite if it is made.
    bool Toggle(const Member& who) {
        const auto found = std::ranges::find(chosen_, who.memberId);
        const bool isIn = found != chosen_.end();
        if (!MayDeploy()) {
            ShowTip(OnlyLeaders);
            return isIn;
        }
        static const std::map<int, const char*> reasons{
            {Member::HasNoDefence, NoDefence},
            {Member::HasLeft, "This player has left the guild and cannot participate."},
            {Member::IsBarred, "This player is a Blacklisted Player and cannot participate."}};
        // Only bringing somebody in depends on the flag; taking out works whatever it says.
        if (!isIn && who.memberFlag != Member::MayFight) {
            GuildControl::Tell(reasons, who.memberFlag);
            return false;
        }
        // The iterator from the search above is still good, as nothing has changed the list in
        // between.
        if (isIn)
            chosen_.erase(found);
        else
            chosen_.push_back(who.memberId);
        ShowCount();
        return !isIn;
    }

    void TellNumber() const {
        std::string text = Texts::Get("Tip/Please choose #num# participants for war!");
        StringUtility::Replace(text, "#num#", std::to_string(Required()));
        ShowTipText(text);
    }
    // For codes with which the whole request fails. Problems with single members come inside an
    // answer instead, and Save gives those to TellProblem.
    void TellRefusal(int code) const {
        if (code == GuildWarCode::WrongNumber) return TellNumber();
        if (code == GuildWarCode::Locked) return TellProblem(code);
        code == GuildCode::NotAllowed ? ShowTip(OnlyLeaders) : ShowNoAnswer();
    }
    static void TellProblem(int code) {
        static const std::map<int, const char*> problems{
            {GuildWarCode::MemberBarred,
             "There are player who is a Blacklisted Player and cannot participate. Please select again."},
            {GuildWarCode::MemberGone,
             "There are player who has left the guild and cannot participate. Please select again."},
            {GuildWarCode::HasNoDefence, NoDefence},
            {GuildWarCode::Locked, "Guild War is currently locked, and deployment is unavailable."}};
        GuildControl::Tell(problems, code);
    }
    Task<> Save() {
        // A wrong number is told here without asking the server, in the same words as when the
        // server finds it.
        if (!IsComplete()) co_return TellNumber();
        const SaveDeployReq ask{chosen_};
        const auto tell = [this](int code) { TellRefusal(code); };
        // If there is no answer, TellRefusal has the code to explain it, and the form stays open
        // with the choice intact.
        const auto saved = co_await Ask(GuildWarApi::SaveDeploy(ask), tell);
        if (!saved) co_return;
        // An answer can still mean that nothing was accepted. Its members carry newer flags, so
        // the rows and the choice are built again from them and the form stays open for another
        // try.
        if (saved->deployCode != 0) {
            TellProblem(saved->deployCode);
            co_return ShowMembers(saved->members);
        }
        ShowTip("Save Successful!");
        Close();
    }
};
REGISTER_FORM(GuildWarSelectMember);

}  // namespace
}  // namespace kelvrax
