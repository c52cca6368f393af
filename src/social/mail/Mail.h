// The mailbox and a letter in it.
#pragma once

#include "net/MailApi.h"

namespace kelvrax {

std::vector<MailItemDto> SortMailList(std::vector<MailItemDto> mails);  // what is still to be done comes first
std::string ConvertResidueTime(std::int64_t milliseconds);              // "3d", "5h"; in the player's words
std::string GetLocalizedText(const std::string& text, int contentType);

// A letter was read, claimed or deleted.
struct MailChangedEventArgs {
    std::string claimed;  // its id, if nothing is left in it
};

}  // namespace kelvrax
