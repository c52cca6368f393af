/*
 * Shows the chapter packs of one difficulty and lets the player switch between difficulties by
 * tabs. A fixed table ties each difficulty to its button and list and, for those that must be
 * unlocked, to a module and a lock. Showing the panel fills the lists, then Refresh settles which
 * tabs are seen and hands the selection to Choose, which swaps the lists; a purchase runs Refresh
 * again. `current_` points into that table and must be set before Refresh, which reads through it.
 */
#include "commerce/shop/ChapterTabs.h"

#include "data/player/MemberInfo.h"
#include "data/player/gifts/ChapterGiftController.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Events.h"
#include "framework/events/PurchaseEvents.h"
#include "ui/home/TellLock.h"

namespace kelvrax {

struct ChapterTabs::Mode {
    std::string name;
    const char *button, *list;
    const char *module = nullptr, *lock = nullptr;  // none: it is open from the start

    bool IsOpen() const { return !module || MemberDataManager::IsUnlocked(module); }
    bool HasGifts() const { return IsOpen() && !ChapterGiftController::FindMemberChapterGiftDtos(name).empty(); }
};
const ChapterTabs::Mode ChapterTabs::Modes[3] = {{"Normal", "btnNormal", "chapterChest"},
                                                 {"Hard", "btnHard", "hardChapterChest", "SlimeHard", "lockHard"},
                                                 {"Hell", "btnHell", "hellChapterChest", "HellMode", "lockHell"}};

void ChapterTabs::OnInit() {
    for (const Mode& mode : Modes)
        Click(Bind<Button>(mode.button), [this, &mode] {
            if (!mode.IsOpen()) return TellLock(mode.module);
            Choose(mode);
            return true;
        });
}

void ChapterTabs::OnShow() {
    current_ = std::ranges::find(Modes, MemberInfo::Get().DifficultyMode, &Mode::name);
    // An unknown difficulty falls back to the first mode, since Refresh would otherwise read past
    // the end of the table.
    if (current_ == std::end(Modes)) current_ = Modes;
    for (const Mode& mode : Modes) {
        auto& list = Bind<List<std::string>>(mode.list);
        list.Clear();
        if (mode.HasGifts()) list.Add(mode.name);
    }
    Refresh();
    On<PurchaseChapterEventArgs>([this](const auto&) { Refresh(); });
}

// What is sold out has no tab. One that is still locked has: it tells how it opens.
void ChapterTabs::Refresh() {
    int tabs = 0;
    const Mode* first = nullptr;
    for (const Mode& mode : Modes) {
        // If Normal is sold out, Hard sells and Hell is locked, `tabs` becomes 2 and `first` is
        // Hard. Locked modes count as tabs but can't keep the panel open by themselves.
        const bool open = mode.IsOpen(), sells = mode.HasGifts();
        if (sells && !first) first = &mode;
        tabs += sells || !open;
        Bind<Node>(mode.button).SetActive(sells || !open);
        if (mode.lock) Bind<Node>(mode.lock).SetActive(!open);
    }
    GetNode().SetActive(first != nullptr);
    if (!first) return;
    Bind<Node>("chapterTab").SetActive(tabs > 1);
    // The player's selection survives a refresh as long as it still has something to sell.
    Choose(current_->HasGifts() ? *current_ : *first);
}

void ChapterTabs::Choose(const Mode& chosen) {
    current_ = &chosen;
    for (const Mode& mode : Modes) {
        // Modes are compared by address, so `chosen` has to be an element of Modes; a copy would
        // light no tab and show no list.
        Markup::SetOn(Bind<Node>(mode.button), &mode == current_);
        Bind<Node>(mode.list).SetActive(&mode == current_);
    }
}

}  // namespace kelvrax
