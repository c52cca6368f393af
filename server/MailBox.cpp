// The player's mailbox: letters of Letters.h as the game reads them.
#include <sstream>

#include "data/EnumMaterial.h"
#include "net/MailApi.h"
#include "server/Assets.h"
#include "server/Letters.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

constexpr int NoSuchMail = 404;

std::vector<std::string> Split(const std::string& text, char at) {
    std::vector<std::string> parts;
    std::istringstream rest(text);
    for (std::string part; std::getline(rest, part, at);) parts.push_back(part);
    return parts;
}

MailItemPropDto Attached(const std::string& letter, const std::string& reward) {
    const std::vector<std::string> parts = Split(reward, '&');
    MailItemPropDto attachment{
        .mailAttachmentId = letter + "-" + parts.at(0), .propCode = parts[0], .count = std::stoi(parts.at(1))};
    if (parts.size() > 2) attachment.propCategory = parts[2];
    return attachment;
}

MailItemDto Written(const Caller& caller, const std::string& id, const Letter& letter) {
    const std::int64_t kept = std::chrono::milliseconds(Letters::Kept).count();
    MailItemDto mail{.mailId = id,
                     .createTime = letter.createTime,
                     .mailTitle = letter.Title(),
                     .mailContent = letter.Content(),
                     .mailContentType = 1,
                     .memberId = caller.Member().userId,
                     .nickname = caller.Member().nickName,
                     .mailType = "System",
                     .status = letter.read || letter.claimed,
                     .hasProp = !letter.rewards.empty() && !letter.claimed,
                     .propType = letter.IsBought() ? MailItemDto::Goods : MailItemDto::Plain,
                     .residueTime = letter.createTime + kept - caller.Milliseconds()};
    for (const std::string& reward : Split(letter.rewards, '#'))
        mail.mailAttachmentDtoList.push_back(Attached(id, reward));
    return mail;
}

std::vector<MailItemDto> All(Caller& caller) {
    Letters::SendDue(caller);
    std::vector<MailItemDto> mails;
    for (const auto& [id, letter] : Letters::Of(caller)) mails.push_back(Written(caller, id, letter));
    std::ranges::stable_sort(mails, std::greater(), &MailItemDto::createTime);
    return mails;
}

std::optional<MailListDto> PageOfMails(Caller& caller, const MailApi::Page& ask) {
    MailListDto page{.list = All(caller)};
    page.total = static_cast<std::int32_t>(page.list.size());
    const auto rows = static_cast<std::size_t>(std::clamp(ask.rows, 1, 100)),
               before = std::min(page.list.size(), rows * static_cast<std::size_t>(std::max(ask.page, 1) - 1));
    page.list.erase(page.list.begin(), page.list.begin() + static_cast<std::ptrdiff_t>(before));
    if (page.list.size() > rows) page.list.resize(rows);
    return page;
}
const Serve getMails(MailApi::GetMails, PageOfMails);

bool HasMail(Caller& caller, const Nothing&) {
    return std::ranges::any_of(All(caller), [](const MailItemDto& mail) { return !mail.IsDone(); });
}
const Serve hasMail(MailApi::HasMail, HasMail);

Nothing MarkAsRead(Caller& caller, const MailApi::One& ask) {
    Letters::Read(caller, ask.mailId);
    return {};
}
const Serve readMail(MailApi::ReadMail, MarkAsRead);

MailItemDto ReceiveMail(Caller& caller, const MailApi::One& ask) {
    const auto letters = Letters::Of(caller);
    const auto found = letters.find(ask.mailId);
    if (found == letters.end() || !Letters::Claim(caller, ask.mailId))
        throw Refusal(NoSuchMail, "There is nothing to claim");
    MailItemDto mail = Written(caller, ask.mailId, found->second);
    for (const MailItemPropDto& gift : mail.mailAttachmentDtoList)  // the game gives all others by itself
        if (gift.propCode == std::to_string(int{EnumMaterial::GuildCoin}))
            Assets::Grant(caller, EnumMaterial::GuildCoin, gift.count, "letter." + ask.mailId);
    return mail;
}
const Serve receiveMail(MailApi::ReceiveMail, ReceiveMail);

Nothing Delete(Caller& caller, const MailApi::One& ask) {
    Letters::Delete(caller, ask.mailId);
    return {};
}
const Serve deleteOne(MailApi::DeleteMail, Delete);

Nothing DeleteAll(Caller& caller, const Nothing&) {
    for (const MailItemDto& mail : All(caller))
        if (mail.IsDone()) Letters::Delete(caller, mail.mailId);
    return {};
}
const Serve deleteAll(MailApi::DeleteAllMail, DeleteAll);

}  // namespace
}  // namespace kelvrax::server
