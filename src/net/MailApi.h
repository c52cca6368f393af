// The letters that the server keeps for the player, with goods in them.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct MailItemPropDto {
    std::string mailAttachmentId;
    std::string propCode;  // an id
    std::string propName;
    std::int32_t count = 0;
    std::string propCategory = "Material";
    FIELDS(mailAttachmentId, propCode, propName, count, propCategory)
};

struct MailItemDto {
    static constexpr int Goods = 1, Plain = 5;  // propType

    std::string mailId;
    std::int64_t createTime = 0;         // ms
    std::string mailTitle, mailContent;  // of type 1: JSON, a text for each language
    std::int32_t mailContentType = 0;
    std::string memberId, nickname, mailType;
    std::int32_t status = 0;       // 1: it was read
    std::int32_t hasProp = 0;      // 1: there is something to claim
    std::int32_t propType = 0;     // Goods: what was bought and comes by mail, as the shop gives it
    std::int64_t residueTime = 0;  // ms, until it goes
    std::vector<MailItemPropDto> mailAttachmentDtoList;
    FIELDS(mailId, createTime, mailTitle, mailContent, mailContentType, memberId, nickname, mailType, status, hasProp,
           propType, residueTime, mailAttachmentDtoList)

    bool IsRead() const { return status != 0; }
    bool HasGifts() const { return hasProp == 1; }
    bool IsDone() const { return IsRead() && !HasGifts(); }
};

struct MailListDto {
    std::vector<MailItemDto> list;
    std::int32_t total = 0;
    FIELDS(list, total)
};

namespace MailApi {

struct Page {
    std::int32_t page = 1, rows = 100;
    FIELDS(page, rows)
};
inline constexpr Endpoint<Page, std::optional<MailListDto>> GetMails{"/mail/mailBymemberIdList"};
inline constexpr Endpoint<Nothing, bool> HasMail{"/mail/hasMail"};  // something to read or to claim

struct One {
    std::string mailId;
    FIELDS(mailId)
};
inline constexpr Endpoint<One> ReadMail{"/mail/readMail"};
inline constexpr Endpoint<One, MailItemDto> ReceiveMail{"/mail/receiveMail"};  // once; answers what is in it
inline constexpr Endpoint<One> DeleteMail{"/mail/deleteMail"};
inline constexpr Endpoint<Nothing> DeleteAllMail{"/mail/deleteAllReadMail"};  // but what can still be claimed

}  // namespace MailApi
}  // namespace kelvrax
