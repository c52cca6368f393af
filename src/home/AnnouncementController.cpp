/*
 * Fetches the latest login announcement and remembers on the device which one was shown last.
 * TellUnread and ShowUnread both go through GetLatestLoginAnnouncement, which waits for a request
 * shared with whoever else is asking. The first reports by event whether something is unread; the
 * second opens it, stores its id and clears the mark.
 */
#include "home/AnnouncementController.h"

#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "engine/base/Log.h"
#include "engine/base/TextParts.h"
#include "engine/device/Preferences.h"
#include "framework/events/NavigationEvents.h"
#include "net/LoginAnnouncementRequestGate.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

constexpr Endpoint<Nothing, LoginAnnouncement> latest{"/announcement/getLatestLoginAnnouncement", AsQuery};
constexpr const char* ShownKey = "login_announcement_shown";

// The game asks by itself, and again when the player does: who comes while the answer is on its way shares it.
class LatestAnnouncement : public engine::Singleton<LatestAnnouncement> {
public:
    using Answer = std::optional<LoginAnnouncement>;

    engine::Completion<Answer> Ask() {
        // The callbacks and the caller hold copies of this one completion. A failure sets it to
        // nullopt, so whoever waits can't tell it from there being no announcement.
        const engine::Completion<Answer> answered;
        const bool isFirst = gate_.Enqueue([answered](const LoginAnnouncement& known) { answered.Set(known); },
                                           [answered](int) { answered.Set(std::nullopt); });
        if (isFirst) latest.Send({}, [this](const Reply<LoginAnnouncement>& answer) { Complete(answer); });
        return answered;
    }

private:
    // Both ways out must complete the gate, or those who wait on it would never go on.
    void Complete(const Reply<LoginAnnouncement>& answer) {
        if (answer) return gate_.CompleteSuccess(*answer);
        engine::Log::Warning("获取登录公告失败: {}", answer.Code());
        gate_.CompleteFailure(answer.Code());
    }

    LoginAnnouncementRequestGate<LoginAnnouncement> gate_;
};

}  // namespace

engine::Task<std::optional<LoginAnnouncement>> AnnouncementController::GetLatestLoginAnnouncement() {
    auto announcement = co_await LatestAnnouncement::Instance().Ask();
    // Content of nothing but blanks counts as no announcement, even with a title.
    const bool isBlank = announcement && engine::Trimmed(announcement->content).empty();
    if (isBlank) announcement.reset();
    co_return announcement;
}

engine::Task<> AnnouncementController::TellUnread() {
    const auto latest = co_await GetLatestLoginAnnouncement();
    engine::Fire(AnnouncementTipEventArgs{latest && !HasShownLoginAnnouncement(latest->id)});
}
engine::Task<> AnnouncementController::ShowUnread() {
    const auto latest = co_await GetLatestLoginAnnouncement();
    if (!latest || HasShownLoginAnnouncement(latest->id)) co_return;
    // Stored only when the form did open; otherwise the announcement stays unread for the next
    // time.
    if (OpenUIForm(EnumUIForm::LoginAnnouncement, *latest)) MarkLoginAnnouncementShown(latest->id);
    engine::Fire(AnnouncementTipEventArgs{false});
}

bool AnnouncementController::HasShownLoginAnnouncement(std::int64_t id) {
    // Just the last id is kept: after 7 and then 8, 7 would count as unread again. With nothing
    // stored, -1 counts as shown.
    return engine::Preferences::Get<std::int64_t>(ShownKey, -1) == id;
}
void AnnouncementController::MarkLoginAnnouncementShown(std::int64_t id) {
    engine::Preferences::Set(ShownKey, id);
}

}  // namespace kelvrax
