#include "home/AnnouncementController.h"

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"

namespace kelvrax {
namespace {

constexpr Endpoint<Nothing, LoginAnnouncement> latest{"/announcement/getLatestLoginAnnouncement", AsQuery};
constexpr const char* ShownKey = "login_announcement_shown";

}  // namespace

engine::Task<std::optional<LoginAnnouncement>> AnnouncementController::GetLatestLoginAnnouncement() {
    const auto answer = co_await latest();
    if (!answer) engine::Log::Warning("获取登录公告失败: {}", answer.Code());
    std::optional<LoginAnnouncement> announcement;
    if (answer && answer->content.find_first_not_of(" \t\r\n") != std::string::npos) announcement = *answer;
    co_return announcement;
}

bool AnnouncementController::HasShownLoginAnnouncement(std::int64_t id) {
    return engine::Preferences::Get<std::int64_t>(ShownKey, -1) == id;
}
void AnnouncementController::MarkLoginAnnouncementShown(std::int64_t id) {
    engine::Preferences::Set(ShownKey, id);
}

}  // namespace kelvrax
