// What the makers of the game tell everybody, or else what is on this week. What they tell shows by itself before the
// login, the week's news when the player opens the settings: each once on every device.
#pragma once

#include <optional>

#include "engine/motion/Task.h"
#include "net/Endpoint.h"

namespace kelvrax {

struct LoginAnnouncement {
    std::int64_t id = 0;         // below 0: it doesn't show by itself
    std::string title, content;  // may be in all languages at once
    FIELDS(id, title, content)
};

class AnnouncementController {
public:
    // None: there is nothing to tell, or the server can't be reached.
    static engine::Task<std::optional<LoginAnnouncement>> GetLatestLoginAnnouncement();

    // The home marks its settings while there is one that this device hasn't shown, and they open with it.
    static engine::Task<> TellUnread();
    static engine::Task<> ShowUnread();

    static bool HasShownLoginAnnouncement(std::int64_t id);
    static void MarkLoginAnnouncementShown(std::int64_t id);
};

}  // namespace kelvrax
