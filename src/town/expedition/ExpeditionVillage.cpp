// The bastion that sends expeditions: what its level gives and what the next one will, and the moment when it rises.
#include <array>

#include "engine/draw/Bar.h"
#include "town/expedition/ExpeditionForms.h"
#include "town/expedition/ExpeditionMaker.h"
#include "town/expedition/SlimeExpeditionController.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

using Level = DRSlimeExpeditionLevel;

// Chances come as whole hundredths of a percent, so 1250 prints as 12.50%. A quality that is not
// in the level's list prints as 0.00% and is no error.
std::string ChanceOf(const Level& level, std::string_view quality) {
    const auto chances = ExpeditionMaker::GetTaskQualityProbability(level);
    const auto found = std::ranges::find(chances, quality, &std::pair<std::string, int>::first);
    return fmt::format("{:.2f}%", found == chances.end() ? 0.0 : found->second / 100.0);
}
// The privilege bonus of today is added to any level asked about, so the current and the next
// level shift by the same number.
std::string TasksOf(const Level& level) {
    return std::to_string(SlimeExpeditionController::GetTaskCountByPrivilege(level.TaskCount));
}

// Both texts are finished before they get here; the item does no formatting of its own.
struct NowAndNext {
    std::string now, next;
};

class ExpeditionVillageItem final : public ItemView<NowAndNext> {
    UI_NODE(Label, nowLevel);
    UI_NODE(Label, nextLevel);

    void OnShow() override {
        nowLevel.SetText(Data().now);
        nextLevel.SetText(Data().next);
    }
};
REGISTER_ITEM(ExpeditionVillageItem);

// Each row is a list of one item holding the value now and the value after the next rise. The bar
// below counts experience inside the current level, not in total.
class ExpeditionVillage final : public Form<> {
    UI_NODE(engine::Bar, sliderExp);
    UI_NODE(Label, txtSlider);
    UI_NODE(Node, maxObj);

    void OnOpen() override {
        const SlimeExpeditionInfoDto info = SlimeExpeditionInfo.Get();
        const auto& levels = GetData<DataSlimeExpedition>();
        const Level* now = levels.GetSlimeExpeditionLevelData(info.ExpeditionLevel);
        const Level* next = levels.GetSlimeExpeditionLevelData(info.ExpeditionLevel + 1);
        // Without data for the current level the form stays as it was laid out, since every row
        // needs that level.
        if (!now) return;
        // At the last level there is no next one, so valueOf is not called and the second column
        // shows a dash.
        const auto show = [&](const char* row, const std::string& value, auto valueOf) {
            const std::string after = next ? valueOf(*next) : "-";
            Bind<List<NowAndNext>>(row).Show(std::vector{NowAndNext{value, after}});
        };
        const auto nameOf = [](const Level& level) { return fmt::format("Lv.{}", level.ExpeditionLevel); };
        show("levelBar", next ? nameOf(*now) : "Max", nameOf);
        show("totalQuest", TasksOf(*now), TasksOf);
        // The type of the whole list is deduced from the first pair, which is why that one alone
        // is spelled out.
        for (const auto& [row, quality] : {std::pair("myth", "Myth"),
                                           {"legend", "Legend"},
                                           {"epic", "Epic"},
                                           {"rare", "Rare"},
                                           {"good", "Good"},
                                           {"normal", "Normal"}})
            show(row, ChanceOf(*now, quality),
                 [quality = quality](const Level& level) { return ChanceOf(level, quality); });
        maxObj.SetActive(!next);
        sliderExp.GetNode().SetActive(next != nullptr);
        txtSlider.GetNode().SetActive(next != nullptr);
        // Must stay ahead of the sums below, which read the next level.
        if (!next) return;
        // UpgradeExp is the total at which a level begins. With 100 for this level, 300 for the
        // next and 150 gathered, the label says 50/200 and the bar stands at 0.25.
        const std::int64_t done = info.ExpeditionExp - now->UpgradeExp, needed = next->UpgradeExp - now->UpgradeExp;
        sliderExp.SetValue(static_cast<float>(done) / static_cast<float>(needed));
        txtSlider.SetText(fmt::format("{}/{}", done, needed));
    }
};
REGISTER_FORM(ExpeditionVillage);

class ExpeditionUpgradeSuccess final : public Form<SlimeExpeditionUpgradeSuccessData> {
    UI_NODE(Button, btnClose);
    UI_NODE(Node, taskCountNode);
    UI_NODE(Node, unlockNode);
    UI_NODE(Label, unlockQualityName);

    void OnInit() override {
        Click(btnClose, [this] { OnCloseClick(); });
    }

    // Both level pointers are dereferenced at once, so whoever opens the form has to supply them.
    void OnOpen() override {
        const Level &before = *Param().before, &now = *Param().now;
        Show("Level", fmt::format("Lv.{}", before.ExpeditionLevel), fmt::format("Lv.{}", now.ExpeditionLevel));
        Show("Rare", ChanceOf(before, "Rare"), ChanceOf(now, "Rare"));
        Show("TaskCount", TasksOf(before), TasksOf(now));
        // The plain counts are enough here, because a privilege adds the same to both sides.
        const bool hasTasks = before.TaskCount != now.TaskCount;
        const std::string unlocked = UnlockedBy(before, now);
        if (!unlocked.empty()) {
            unlockQualityName.SetTerm("Expedition/Unlock " + unlocked + " quality quests");
            // The quality was absent from the level before, so its old chance is written as a
            // plain zero.
            Show("UnlockQuality", "0%", ChanceOf(now, unlocked));
        }
        Reveal(hasTasks, !unlocked.empty());
    }
    // The row name completes two node names: "Level" fills curLevel and nextLevel.
    void Show(const std::string& row, const std::string& before, const std::string& now) {
        Bind<Label>("cur" + row).SetText(before);
        Bind<Label>("next" + row).SetText(now);
    }
    // Gives the first quality of the new level that the old one lacks, or an empty string. Lists
    // of equal length count as no unlock, and of several new qualities one is told.
    static std::string UnlockedBy(const Level& before, const Level& now) {
        const auto old = ExpeditionMaker::GetTaskQualityProbability(before);
        const auto chances = ExpeditionMaker::GetTaskQualityProbability(now);
        if (old.size() == chances.size()) return "";
        for (const auto& [quality, chance] : chances)
            if (std::ranges::find(old, quality, &std::pair<std::string, int>::first) == old.end()) return quality;
        return "";
    }

    void Reveal(bool hasTasks, bool unlocks) {
        constexpr std::array sounds{EnumSound::tf_castleupgrade1, EnumSound::tf_castleupgrade2,
                                    EnumSound::tf_castleupgrade3};
        // The index is the number of extra rows: 0 for none, 1 for either, 2 for both, so the
        // array needs three sounds.
        PlaySound(sounds[static_cast<std::size_t>(hasTasks) + static_cast<std::size_t>(unlocks)]);
        canClose_ = false;
        // Both optional rows are hidden first; one that gets no step below stays hidden.
        taskCountNode.SetActive(false);
        unlockNode.SetActive(false);
        std::vector<RevealStep> steps{{1, "Title"}, {8, "ShenqiIcon"}, {8, "baseAnim"}};
        // Rows follow each other by 10 frames. With both extras they come at 40, 50, 60 and 70 and
        // the tap hint at 83; with none, at 40 and 50 and the hint at 63.
        float at = 40;
        const auto add = [&](const char* row) {
            steps.push_back({.frames = at, .id = row, .grows = true});
            at += 10;
        };
        add("LevelNode");
        if (hasTasks) add("taskCountNode");
        add("rareNode");
        if (unlocks) add("unlockNode");
        steps.push_back({at + 3, "tapBtn", [this] { canClose_ = true; }});
        RevealInSteps(*this, steps);
    }

    void OnCloseClick() override {
        if (!canClose_) return;
        // Copied before Close, so that the call afterwards does not lean on the form's own data.
        const auto seen = Param().CloseUICallBack;
        Close();
        if (seen) seen();
    }

    // False from the start of the reveal until its last step, so an early tap cannot cut it short.
    bool canClose_ = false;
};
REGISTER_FORM(ExpeditionUpgradeSuccess);

}  // namespace
}  // namespace kelvrax
