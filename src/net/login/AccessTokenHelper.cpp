/*
 * Puts up a last message and closes the game once the player confirms it. Both public methods only
 * start the dialog and don't wait for the answer, so their callers run on while it is open.
 */
#include "net/login/AccessTokenHelper.h"

#include "framework/AppUtility.h"
#include "framework/text/DateTimeUtility.h"
#include "framework/text/StringUtility.h"
#include "net/chat/WebSocketClient.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {
namespace {

// The sentences are also lookup keys after Popup/, so a change of wording here has to be made in
// the texts too.
std::string ReasonOf(int errorCode) {
    switch (errorCode) {
        case AccessTokenHelper::Restricted:
            return "This account has been restricted until XXX. If you have any questions, please contact official "
                   "customer service.";
        case AccessTokenHelper::Banned:
            return "This account has been permanently banned due to violation of regulations. If you have any "
                   "questions, please contact official customer service.";
        default:
            return "User is unable to log in.";
    }
}

// Where a new scene takes them away unread, the next refusal brings them back.
engine::Task<> ShowLastWords(std::string content) {
    const bool read = co_await AskPlayer("Tips", std::move(content), "OK", "");
    if (read) AppUtility::CloseApp();
}

}  // namespace

void AccessTokenHelper::ShowDialog() {
    WebSocketClient::Instance().Close();
    ShowLastWords("The login credentials have expired.").Start();
}

void AccessTokenHelper::ShowUserUnableLog(int errorCode, std::int64_t endTime) {
    std::string text = Texts::Get("Popup/" + ReasonOf(errorCode));
    const std::string date =
        DateTimeUtility::ConvertTimestampToLocalTime(endTime, DateTimeUtility::DateFormatter, true);
    // The date goes in after the lookup, because the key itself holds XXX; a text without XXX
    // stays as it is.
    if (const auto place = text.find("XXX"); place != text.npos) text.replace(place, 3, date);
    ShowLastWords(std::move(text)).Start();
}

}  // namespace kelvrax
