// The level at which an artifact has to break through: what that costs and brings, and, once it is done, what it has
// brought.
#include "data/player/artifacts/ArtifactController.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/Cells.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/events/HeroEvents.h"
#include "heroes/artifacts/ArtifactDetailPop.h"
#include "heroes/artifacts/ArtifactPicture.h"
#include "heroes/artifacts/ArtifactSkillEffectItem.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/rewards/HeldAndNeeded.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

using Artifacts = ArtifactDataManager::Artifacts;

// The skills that a level of the artifact makes new or stronger.
std::vector<ArtifactSkillBadge> SkillsAt(int artifactId, int level) {
    std::vector<ArtifactSkillBadge> skills;
    const auto* row = GetData<DataArtifactLoader>().GetArtifactSkillLevelInfo(artifactId, level);
    // A level without a row changes no skill, and the callers then show none.
    if (!row) return skills;
    const std::vector<int> levels = Numbers(row->SkillLevels);
    for (const auto* skill : GetData<DataTower>().GetArtifactSkillsBySkillIds(Numbers(row->SkillIds)))
        if (skills.size() < levels.size())
            skills.push_back({.iconItem = skill->SkillIconId,
                              .kind = ArtifactSkillBadge::Result,
                              .level = levels[skills.size()],
                              .isSecond = !skills.empty()});
    return skills;
}

// Only the level is free here; the star is the one the artifact has now. A level without
// attributes gives zeros instead of failing.
ArtifactAttributeVo AttributesAt(int artifactId, int level) {
    return ArtifactDataManager::GetArtifactAttributeInfo(artifactId, Artifacts::Find(artifactId).ArtifactStarLevel,
                                                         level)
        .value_or(ArtifactAttributeVo());
}

// Previews the next level against the present one, and on a click pays for it and hands over to
// ArtifactBreakThroughSuccess with the same parameter.
class Breakthrough final : public Form<ArtifactBreakthroughOpenParam> {
    UI_NODE(Label, atkText);
    UI_NODE(Label, atkAddText);
    UI_NODE(Label, hpText);
    UI_NODE(Label, hpAddText);
    UI_NODE(List<ArtifactSkillBadge>, skillParent);
    UI_NODE(Label, coinText);
    UI_NODE(Label, refinedText);
    UI_NODE(Label, starryText);
    UI_NODE(Button, breakthroughBtn);

    int Id() const { return Param().ArtifactId; }

    void OnInit() override { Click(breakthroughBtn, &Breakthrough::BreakThrough); }
    void OnOpen() override {
        const int level = Artifacts::Find(Id()).ArtifactLevel;
        // The gain is the difference between two whole levels: 120 now and 150 at the next shows
        // 120 and (+30).
        const ArtifactAttributeVo now = AttributesAt(Id(), level), next = AttributesAt(Id(), level + 1);
        atkText.SetText(std::to_string(now.Atk));
        atkAddText.SetText(fmt::format("(+{})", next.Atk - now.Atk));
        hpText.SetText(std::to_string(now.Hp));
        hpAddText.SetText(fmt::format("(+{})", next.Hp - now.Hp));
        skillParent.Show(SkillsAt(Id(), level + 1));
        ShowCosts();
        // Balances can change while the form is open, for instance once the player has fetched
        // what was missing. Only the costs depend on them, so the rest isn't drawn again.
        On<MaterialChangedEventArgs>([this](const auto&) { ShowCosts(); });
    }
    void ShowCosts() {
        const auto costs = ArtifactController::CostsOfLevel(Id());
        // Grey is just a look here: BreakThrough checks the costs itself and tells the player what
        // is missing.
        breakthroughBtn.GetNode().SetGrey(!Covers(costs));
        for (const auto& [text, material] : {std::pair(&coinText, EnumMaterial::gold),
                                             {&refinedText, EnumMaterial::RefiningStone},
                                             {&starryText, EnumMaterial::StarEssence}}) {
            // A material that this level doesn't ask for isn't in the costs, and its text then
            // shows a need of 0.
            const auto cost = std::ranges::find(costs, static_cast<int>(material), &Price::material);
            text->SetText(HeldAndNeeded(material, cost == costs.end() ? 0 : cost->count));
        }
    }
    Task<> BreakThrough() {
        // Read again at the click instead of kept from ShowCosts, so the check goes by the level
        // and the balances of this moment.
        const auto costs = ArtifactController::CostsOfLevel(Id());
        if (const Price* missing = FindMissing(costs)) co_return TellMissing(missing->material);
        const bool risen = co_await ArtifactController::LevelUp(Id());
        // Without a rise the form stays open as it was, and no event is sent.
        if (!risen) co_return;
        // Sent once the level has risen, so that listeners read the new state. Param() is handed
        // to the next form before this one closes.
        Fire(ArtifactBindEventArgs{});
        OpenUIForm(EnumUIForm::ArtifactBreakThroughSuccess, Param());
        Close();
    }
};
REGISTER_FORM(Breakthrough);

// Opened after the level has risen, so the stored level is the one reached and the old values are
// those of level - 1: at level 20 it compares 19 with 20. Opened earlier, it would show the step
// before.
class ArtifactBreakThroughSuccess final : public Form<ArtifactBreakthroughOpenParam> {
    UI_NODE(Button, btnClose);
    UI_NODE(Node, artifactIconNode);
    UI_NODE(Label, atkBefore);
    UI_NODE(Label, atkAfter);
    UI_NODE(Label, hpBefore);
    UI_NODE(Label, hpAfter);
    UI_NODE(List<ArtifactSkillBadge>, skillItem1);
    UI_NODE(List<ArtifactSkillBadge>, skillItem2);

    void OnOpen() override {
        const int id = Param().ArtifactId, level = Artifacts::Find(id).ArtifactLevel;
        Markup::Set(artifactIconNode, "src", PictureOfArtifact(id));
        const ArtifactAttributeVo before = AttributesAt(id, level - 1), after = AttributesAt(id, level);
        atkBefore.SetText(std::to_string(before.Atk));
        atkAfter.SetText(std::to_string(after.Atk));
        hpBefore.SetText(std::to_string(before.Hp));
        hpAfter.SetText(std::to_string(after.Hp));
        const std::vector<ArtifactSkillBadge> skills = SkillsAt(id, level);
        // Two lists with at most one skill each, so that Reveal can bring them in one after the
        // other.
        skillItem1.Show(skills | std::views::take(1));
        skillItem2.Show(skills | std::views::drop(1) | std::views::take(1));
        btnClose.SetInteractable(false);
        PlaySound(EnumSound::tf_ArtifactBreakthrough);
        Reveal(skills.size());
    }
    // Builds the steps by the number of skills. With none, nothing comes between 33 and 60; one
    // adds the steps at 45 and 50, and two add 53 as well. They are appended in rising order of
    // time, which a new step should keep.
    void Reveal(std::size_t skills) {
        const auto chime = [] { PlaySound(EnumSound::tf_reward); };
        std::vector<RevealStep> steps{{1, "Title"},
                                      {6, "magicCircle"},
                                      {8, "ShenqiIcon"},
                                      {.frames = 23, .id = "ATKNode", .grows = true},
                                      {.frames = 33, .id = "HPNode", .grows = true}};
        if (skills > 0) steps.insert(steps.end(), {{45, "skillUpgradeNode"}, {50, "skillItem1", chime}});
        if (skills > 1) steps.push_back({53, "skillItem2", chime});
        // The one place that unlocks btnClose after OnOpen has locked it, so it is added whatever
        // the number of skills.
        steps.push_back({60, "tapBtn", [this] { btnClose.SetInteractable(true); }});
        // Hidden beforehand, because without skills no step touches it and it would stay as the
        // layout has it.
        Bind<Node>("skillUpgradeNode").SetActive(false);
        RevealInSteps(*this, steps);
    }
    void OnCloseClick() override {
        // Taken before Close, like the parameter's other uses, and tested because the form may
        // have been opened without a detail form behind it.
        const Ref<ArtifactDetailPop> pop = Param().artifactDetailPop;
        Close();
        if (pop) pop->BreakThroughCallBack();
    }
};
REGISTER_FORM(ArtifactBreakThroughSuccess);

}  // namespace
}  // namespace kelvrax
