// What a boss can do, and at which part of its health it begins to. Challenge bosses can do everything from the start.
#include "data/tables/assets/DataAssetPath.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/enemies/DataSettingGuildRaid.h"
#include "framework/text/NumberUtil.h"
#include "social/guild/raid/GuildRaidHome.h"
#include "ui/ItemView.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

constexpr const char* Challenge = "BossChallenge";

// One skill as the list shows it: its position, its table row, which is only pointed to, and the
// stage the fight has reached.
struct GuildRaidSkillPreviewItemData {
    int Index = 0;
    const DRSettingGuildEnemySkillLibray* skill = nullptr;
    int NowStage = 0;
};

class GuildRaidSkillPreview final : public Form<UIGuildRaidSkillPreview> {
    UI_NODE(Label, bossName);
    UI_NODE(GuildRaidHomeBossLevel, guildRaidHomeBossLevel);
    UI_NODE(GuildRaidBossFigure, bossItem);
    UI_NODE(List<GuildRaidSkillPreviewItemData>, skillList);
    UI_NODE(Label, skilltitle);
    UI_NODE(Label, skillDesc);

    void OnOpen() override {
        const int boss = static_cast<int>(Param().EnemyId);
        const auto& raids = GetData<DataSettingGuildRaid>();
        const DRSettingGuildRaidEnemy* row = raids.GetEnemyByEnemyId(boss);
        // Without a table row there is neither a figure nor a game mode to show, so the page
        // closes at once.
        if (!row) return Close();
        const bool isChallenge = row->GameMode == Challenge;
        const EnemyData* enemy = GetData<DataEnemy>().GetEnemyData(boss);
        const std::string name = enemy ? enemy->NameId : "";
        bossName.SetTerm(name.empty() ? "" : (isChallenge ? "Home/" : "Enemy/") + name);
        guildRaidHomeBossLevel.SetItemData(Param().BossLevel);
        bossItem.Show(*row);

        constexpr int AllStages = 10;
        std::vector<GuildRaidSkillPreviewItemData> skills;
        // Index is read before the skill is added, so it counts from 0 in the order of the list.
        // Challenge bosses get stage 10, which unlocks each skill whose own stage is 10 or lower.
        for (const DRSettingGuildEnemySkillLibray* skill : raids.GetBossSkillLibraryList(boss))
            skills.push_back({static_cast<int>(skills.size()), skill, isChallenge ? AllStages : Param().Stage});
        skillList.Show(skills);
        // Picks the skill of the current stage. With 5 skills, stage 3 selects index 2, stage 7
        // selects index 4 and stage 0 selects index 0. An empty list is skipped because clamp is
        // undefined when its upper bound is below its lower one.
        if (!skills.empty())
            OnClickSkillIconItem(std::clamp<int>(Param().Stage, 1, static_cast<int>(skills.size())) - 1);
    }

public:
    // Called by the items, and defined below them because it needs their complete type for the
    // cast.
    void OnClickSkillIconItem(int index);
};
REGISTER_FORM(GuildRaidSkillPreview);

class GuildRaidSkillPreviewItem final : public ItemView<GuildRaidSkillPreviewItemData> {
    UI_NODE(Button, btnItem);
    UI_NODE(Node, selectObj);
    UI_NODE(Node, iconNode);
    UI_NODE(Node, lockObj);
    UI_NODE(Label, txtStage);
    UI_NODE(Label, txtPercent);

    // A skill opens as soon as its stage is reached: at stage 2 a skill of stage 3 is locked, at
    // stage 3 it is not.
    bool IsLocked() const { return Data().NowStage < Data().skill->Stage; }
    void OnInit() override {
        Click(btnItem, [this] {
            // A locked skill never reaches the form, so the description stays on the one chosen
            // before.
            if (IsLocked()) return false;
            Owner<GuildRaidSkillPreview>().OnClickSkillIconItem(Data().Index);
            return true;
        });
    }
    void OnShow() override {
        const DRSettingGuildEnemySkillLibray& skill = *Data().skill;
        // No index is negative, so -1 clears the mark. The form sets the right one after the list
        // has been shown.
        SetSelected(-1);
        lockObj.SetActive(IsLocked());
        txtStage.SetText(std::to_string(skill.Stage));
        // HpRate is a fraction of the health, so 0.75 is shown as 75 percent. Challenge skills do
        // not wait for a part of the health and show none.
        txtPercent.SetText(skill.GameMode == Challenge ? "" : NumberUtil::format(skill.HpRate * 100, 2) + "%");
        Markup::Set(iconNode, "src", GetData<DataAssetPath>().GetPicture(skill.SkillItem));
    }

public:
    void SetSelected(int index) { selectObj.SetActive(index == Data().Index); }
};
REGISTER_ITEM(GuildRaidSkillPreviewItem);

// Visits all the rows even after a match, since each must learn whether it is the chosen one. Only
// the matching row fills in the title and the description.
void GuildRaidSkillPreview::OnClickSkillIconItem(int index) {
    for (View* item : skillList.Views()) {
        static_cast<GuildRaidSkillPreviewItem*>(item)->SetSelected(index);
        const GuildRaidSkillPreviewItemData& data = skillList.RecordOf(*item);
        if (data.Index != index) continue;
        skilltitle.SetTerm("Guild/" + data.skill->SkillTitle);
        skillDesc.SetTerm("Guild/" + data.skill->Describe);
    }
}

}  // namespace
}  // namespace kelvrax
