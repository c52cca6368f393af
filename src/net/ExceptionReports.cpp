/*
 * Sends a report of a given type with the current player's id and channel.
 */
#include "net/ExceptionReports.h"

#include "data/player/CurrentUserInfoManager.h"
#include "net/MemberDataApi.h"

namespace kelvrax {

void ExceptionReports::Send(const std::string& type, const std::string& content) {
    // Marked before sending, so a failed report isn't repeated.
    if (!Instance().sent_.insert(type).second) return;
    const auto& user = CurrentUserInfoManager::Instance();
    MemberDataApi::ExceptionReport.Send({user.UserId, user.Channel, type, content});
}

}  // namespace kelvrax
