/*
 * Fills rows of different layouts from a quest: each part is looked up under several ids, and what
 * a layout lacks is skipped. The quest's state then decides which buttons, marks and bars are
 * seen. GoToQuest works apart from the rows and turns the quest's page into an event or a visit.
 */
#include "ui/items/ShowQuest.h"

#include <algorithm>

#include "engine/draw/Bar.h"
#include "framework/events/NavigationEvents.h"
#include "framework/text/NumberUtil.h"
#include "framework/text/StringUtility.h"
#include "ui/OpenUIForm.h"
#include "ui/home/HomePlace.h"

namespace kelvrax {
namespace {

using Ids = std::initializer_list<std::string_view>;

// The first id that the row has as a T wins, so the order of the ids matters. It gives null if
// there is none, which callers have to check.
template <class T>
T* FindOne(const engine::ViewBase& row, Ids ids) {
    for (const std::string_view id : ids)
        if (T* found = row.Find<T>(id)) return found;
    return nullptr;
}

void SetShown(const engine::ViewBase& row, Ids ids, bool shown) {
    if (Node* node = FindOne<Node>(row, ids)) node->SetActive(shown);
}

// Rounded, the last steps before a goal would look as if it were reached; only the largest need it to fit.
std::string NumberFor(const QuestDto& quest, std::int64_t count) {
    // The goal decides for both numbers, so the two sides of "count/goal" are written alike: with
    // a goal of 2,000,000 even a count of 500 goes through Short.
    return quest.TotalCondition < 1'000'000 ? std::to_string(count) : NumberUtil::Short(static_cast<double>(count));
}

// The placeholder becomes the goal, not the progress: "#num#" turns into "5" for a goal of 5.
std::string NameOf(const QuestDto& quest) {
    std::string name = Texts::Get("Home/" + quest.TaskName);
    StringUtility::Replace(name, "#num#", NumberFor(quest, quest.TotalCondition));
    return name;
}

void ShowProgress(const engine::ViewBase& row, const QuestDto& quest) {
    // The count stops at the goal: 12 of 10 reads "10/10".
    const std::string text = NumberFor(quest, std::min(quest.NowCondition, quest.TotalCondition)) + "/" +
                             NumberFor(quest, quest.TotalCondition);
    // A layout may have a second label for the full state, so one label of each group gets the
    // text.
    for (const Ids& ids : {Ids{"percentCount", "txtCount", "txtDone"}, Ids{"percentFullCount", "txtCountFull"}})
        if (Label* label = FindOne<Label>(row, ids)) label->SetText(text);
    const Ids bar{"percentSlider", "slider", "barDone"}, fullBar{"percentFullSlider", "sliderFull"};
    // A quest whose reward was taken counts as full, whatever its counts say.
    const bool isFull = quest.IsDone() || quest.ReceiveType;
    // A full quest is set to 1 without dividing. Otherwise 3 of 4 gives 0.75; the casts are
    // needed, as whole numbers would divide to 0.
    if (auto* done = FindOne<engine::Bar>(row, bar))
        done->SetValue(isFull ? 1 : static_cast<float>(quest.NowCondition) / static_cast<float>(quest.TotalCondition));
    // Where a layout has no bar for the full state, the ordinary one must stay visible.
    if (!FindOne<Node>(row, fullBar)) return;
    SetShown(row, bar, !isFull);
    SetShown(row, fullBar, isFull);
}

}  // namespace

void ShowQuest(const engine::ViewBase& row, const QuestDto& quest, bool mayGo) {
    Label* name = FindOne<Label>(row, {"titleText", "txtTitle", "txtName"});
    if (name && !quest.TaskName.empty()) name->SetText(NameOf(quest));
    if (auto* rewards = FindOne<List<RewardsDto>>(row, {"showNode", "rewardsBox", "rewardNode", "rewards"}))
        rewards->Show(quest.RewardsDtos);
    ShowProgress(row, quest);
    SetShown(row, {"claimBtn", "btnClaim", "btnTake"}, quest.CanClaim());
    SetShown(row, {"goNowBtn", "btnGoNow", "btnGo"}, mayGo && !quest.IsDone() && !quest.ReceiveType);
    SetShown(row, {"completeNode", "completeMask", "completeObj", "imgDone"}, quest.ReceiveType);
    // A call of its own, since SetShown stops at the first id it finds and a row may have both a
    // mark and a mask.
    SetShown(row, {"maskNode", "mask"}, quest.ReceiveType);
}

void GoToQuest(const QuestDto& quest) {
    const std::string& page = quest.GoNowCategory;
    const auto open = [](std::string here) { engine::Fire(QuestGoToPagesEventArgs{.PageType = std::move(here)}); };
    // This goes first: in the guild its own pages open without asking MayOpen.
    if (HasUIForm(EnumUIForm::HomeGuild) && page.starts_with("Guild")) return open(page);
    const bool isOpen = HomePlace::MayOpen(page);
    // With the bottom tab there, an event does the moving, and a page that isn't open becomes
    // "Home". Without it, the place is visited directly.
    if (HasUIForm(EnumUIForm::HomeBottomTab)) return open(isOpen ? page : "Home");
    if (isOpen) HomePlace::Find(page)->Visit();
}

}  // namespace kelvrax
