// A letter that has been opened: its text in full, and its gifts.
#include "data/player/rewards/Trade.h"
#include "engine/app/Events.h"
#include "social/mail/Mail.h"
#include "social/mail/MailGoods.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/RandomShards.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// IsFirst, keyed by the mail's id, keeps a repeated claim from giving the goods twice. The event
// is fired either way, so that an open letter drops its claim button; it waits for the commit, so
// listeners don't hear of goods that aren't stored yet.
void Claimed(const MailApi::One&, const MailItemDto& mail, Grant& grant) {
    constexpr bool ForGood = true;  // so long may one wait that brings what was paid for
    if (grant.IsFirst("mail." + mail.mailId, ForGood)) MailGoods::Give(mail, grant);
    grant.With([id = mail.mailId] { DBComponent::AfterCommit([id] { Fire(MailChangedEventArgs{id}); }); });
}
const Trade claim(MailApi::ReceiveMail, Claimed, MailGoods::Metrica);

class MailDetail final : public Form<MailItemDto> {
    UI_NODE(Label, txtTitle);
    UI_NODE(Node, body0);
    UI_NODE(Node, body1);
    UI_NODE(Label, txtBody0);
    UI_NODE(Label, txtBody1);
    UI_NODE(Node, rewardLayout);
    UI_NODE(List<RewardsDto>, rewards);
    UI_NODE(Button, btnClaim);
    UI_NODE(Button, btnDelete);

    void OnInit() override {
        Click(btnClaim, &MailDetail::Claim);
        Click(btnDelete, &MailDetail::Delete);
    }
    void OnOpen() override;
    void ShowButtons(bool canClaim);
    Task<> SetRead();
    Task<> Claim();
    Task<> Delete();
    MailApi::One This() const { return {Param().mailId}; }
};
REGISTER_FORM(MailDetail);

// hasProp chooses the layout, HasGifts() the button: a letter can thus go on showing its rewards
// while it offers Delete.
void MailDetail::OnOpen() {
    const MailItemDto& mail = Param();
    const bool hasGifts = mail.hasProp != 0;
    txtTitle.SetPlain(GetLocalizedText(mail.mailTitle, mail.mailContentType));
    (hasGifts ? txtBody1 : txtBody0).SetPlain(GetLocalizedText(mail.mailContent, mail.mailContentType));
    body0.SetActive(!hasGifts);
    body1.SetActive(hasGifts);
    rewardLayout.SetActive(hasGifts);
    rewards.Show(MailGoods::CoverReward(mail));
    ShowButtons(mail.HasGifts());
    // The events for reading and deleting carry an empty id, so they leave the buttons alone.
    On<MailChangedEventArgs>([this](const MailChangedEventArgs& changed) {  // also by an answer that comes late
        if (changed.claimed == Param().mailId) ShowButtons(false);
    });
    if (!mail.IsRead()) Run(SetRead());
}

// One button at a time, so a letter with gifts to claim can't be deleted here.
void MailDetail::ShowButtons(bool canClaim) {
    btnClaim.GetNode().SetActive(canClaim);
    btnDelete.GetNode().SetActive(!canClaim);
}

Task<> MailDetail::SetRead() {
    const auto answer = co_await MailApi::ReadMail(This());
    if (answer) Fire(MailChangedEventArgs{});
}

// Both checks come before the request, so a claim that stops there leaves the gifts in the letter.
// Without an answer the claim button stays, because Claimed may still run later and fire the
// event; a refusal fires it here, which turns the button into Delete.
Task<> MailDetail::Claim() {
    const MailItemDto mail = Param();
    if (!MailGoods::CanBeGiven(mail)) {
        ShowTip("Comming Soon");  // it stays in the letter
        co_return;
    }
    const bool canDraw = co_await CanDrawShards(MailGoods::CoverReward(mail));
    if (!canDraw) co_return;
    const NetWait wait;
    const auto claimed = co_await claim(This());
    if (claimed.Code() == claimed.NoAnswer) co_return ShowNoAnswer();  // asked again by itself
    if (!claimed) Fire(MailChangedEventArgs{mail.mailId});             // claimed before
    ShowRewards(claimed.Rewards);
}

// The letter stays open if the deletion isn't answered; otherwise the event makes the mailbox
// fetch its list again.
Task<> MailDetail::Delete() {
    const auto answer = co_await MailApi::DeleteMail(This());
    if (!answer) co_return;
    Fire(MailChangedEventArgs{});
    Close();
}

}  // namespace
}  // namespace kelvrax
