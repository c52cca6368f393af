/*
 * Shows the mailbox and keeps it in step with the server. Opening the form fetches the mails,
 * sorts them and lists them; a MailChangedEventArgs fetches them again, and so does a deletion.
 * After an answered fetch a MailTipEventArgs tells listeners whether some mail is not done. A tap
 * on a mail hands all its data to the form that shows it in full.
 */
#include "social/mail/Mail.h"

#include "engine/base/Log.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/ByLanguage.h"
#include "framework/text/DateTimeUtility.h"
#include "social/mail/MailGoods.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

constexpr std::size_t MaxRewardLength = 4;  // in a line

class MailItem final : public ItemView<MailItemDto> {
    UI_NODE(Button, btnMail);
    UI_NODE(Label, txtTitle);
    UI_NODE(Label, txtBody);
    UI_NODE(Label, txtDate);
    UI_NODE(Label, txtTime);
    UI_NODE(Node, imgMail);
    UI_NODE(Node, imgMailOpen);
    UI_NODE(Node, imgGift);
    UI_NODE(Node, imgGiftOpen);
    UI_NODE(Node, imgMask);
    UI_NODE(Node, imgDone);
    UI_NODE(Node, imgUnread);
    UI_NODE(List<RewardsDto>, rewards);

    void OnInit() override {
        Click(btnMail, [this] { OpenUIForm(EnumUIForm::EmailDetail, Data()); });
    }
    void OnShow() override;
};
REGISTER_ITEM(MailItem);

void MailItem::OnShow() {
    const MailItemDto& mail = Data();
    txtTitle.SetPlain(GetLocalizedText(mail.mailTitle, mail.mailContentType));
    txtBody.SetPlain(GetLocalizedText(mail.mailContent, mail.mailContentType));
    txtDate.SetText(DateTimeUtility::Format(mail.createTime / 1000, DateTimeUtility::DateFormatter));
    txtTime.SetTerm("Common/Expired in:", ConvertResidueTime(mail.residueTime));
    txtTime.GetNode().SetActive(!mail.IsDone());
    // As long as HasGifts() holds only for mails with attachments, exactly one of the four
    // pictures shows: without attachments IsRead() decides, with them HasGifts().
    const bool hadGifts = !mail.mailAttachmentDtoList.empty();
    imgMail.SetActive(!hadGifts && !mail.IsRead());
    imgMailOpen.SetActive(!hadGifts && mail.IsRead());
    imgGift.SetActive(mail.HasGifts());
    imgGiftOpen.SetActive(hadGifts && !mail.HasGifts());
    imgUnread.SetActive(!mail.IsDone());
    imgMask.SetActive(mail.IsDone());
    imgDone.SetActive(mail.IsDone());
    std::vector<RewardsDto> gifts;
    if (mail.HasGifts()) gifts = MailGoods::CoverReward(mail);
    // Takes the smaller size, so six rewards are cut to four, while two stay two instead of being
    // padded with empty ones.
    gifts.resize(std::min(gifts.size(), MaxRewardLength));
    rewards.Show(gifts);
}

class Mail final : public Form<> {
    UI_NODE(List<MailItemDto>, content);
    UI_NODE(Node, emptyView);
    UI_NODE(Button, btnDeleteAll);

    void OnInit() override { Click(btnDeleteAll, &Mail::DeleteAll); }
    void OnOpen() override {
        // Drops the mails of an earlier opening, as RefreshMailList shows mails_ again when the
        // server doesn't answer.
        Show({});
        emptyView.SetActive(false);  // until the server has answered
        Run(RefreshMailList());
        On<MailChangedEventArgs>([this](const auto&) { Run(RefreshMailList()); });
    }
    void Show(std::vector<MailItemDto> mails);
    Task<> RefreshMailList();
    Task<> DeleteAll();

    std::vector<MailItemDto> mails_;
};
REGISTER_FORM(Mail);

void Mail::Show(std::vector<MailItemDto> mails) {
    mails_ = SortMailList(std::move(mails));
    content.Show(mails_);
    emptyView.SetActive(mails_.empty());
    btnDeleteAll.GetNode().SetActive(!mails_.empty());
}

// Without an answer the known mails stay and no MailTipEventArgs is fired. An answer without a
// list counts as an empty mailbox.
Task<> Mail::RefreshMailList() {
    const auto answer = co_await MailApi::GetMails();
    if (!answer) {
        engine::Log::Error("网络异常");
        co_return Show(mails_);
    }
    Show(answer->value_or(MailListDto{}).list);
    Fire(MailTipEventArgs{std::ranges::any_of(mails_, [](const MailItemDto& mail) { return !mail.IsDone(); })});
}

// Takes nothing out of the list itself: what is gone is known only from the fetch that follows,
// which also runs after a failed request.
Task<> Mail::DeleteAll() {
    if (std::ranges::none_of(mails_, &MailItemDto::IsDone)) {
        ShowTip("No mail to delete!");
        co_return;
    }
    const auto answer = co_await MailApi::DeleteAllMail();
    if (!answer) engine::Log::Error("网络异常");
    co_await RefreshMailList();
}

}  // namespace

std::vector<MailItemDto> SortMailList(std::vector<MailItemDto> mails) {
    // Stable, so mails with the same key keep the order they came in. Done, read with gifts,
    // unread becomes unread, read with gifts, done.
    std::ranges::stable_sort(mails, {}, [](const MailItemDto& mail) {
        return mail.IsDone() ? 2 : mail.IsRead() && mail.HasGifts() ? 1 : 0;
    });
    return mails;
}

std::string ConvertResidueTime(std::int64_t milliseconds) {
    // Rounds down to the largest unit that fits: 100,000,000 becomes "1d" and 7,200,000 "2h". Less
    // than a minute reads "1m" rather than "0m"; exactly 0 gives no text.
    constexpr std::int64_t Minute = 60'000, Hour = 60 * Minute, Day = 24 * Hour;
    if (milliseconds == 0) return {};
    const auto whole = [milliseconds](std::int64_t unit, char letter) {
        return DateTimeUtility::FormatTimeUnit(fmt::format("{}{}", milliseconds / unit, letter));
    };
    if (milliseconds >= Day) return whole(Day, 'd');
    if (milliseconds >= Hour) return whole(Hour, 'h');
    return milliseconds >= Minute ? whole(Minute, 'm') : DateTimeUtility::FormatTimeUnit("1m");
}

std::string GetLocalizedText(const std::string& text, int contentType) {
    return contentType == 1 ? InPlayersLanguage(text) : text;
}

}  // namespace kelvrax
