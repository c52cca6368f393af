// Artifacts to read about: the story of one, and what the player would get with one that is still missing.
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "heroes/artifacts/ArtifactPicture.h"
#include "heroes/artifacts/ArtifactSkillEffectItem.h"
#include "ui/Form.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {
namespace {

// Without a row in the artifact table the form stays open with the layout's own texts:
// ShowArtifactOn returns early as well.
class ArtifactBg final : public Form<ArtifactBgOpenParam> {
    UI_NODE(Label, artifactBgDescribe);

    void OnOpen() override {
        ShowArtifactOn(*this, Param().ArtifactId);
        const auto* setting = GetData<DataArtifactLoader>().GetArtifactBaseInfoById(Param().ArtifactId);
        if (setting) artifactBgDescribe.SetTerm("Game/" + setting->ArtifactDescribe);
    }
};
REGISTER_FORM(ArtifactBg);

// Opened by OpenUnattainedArtifact, from the altar or from a reward. It shows the shards held so
// far and the attack, health and skills the artifact would start with.
class ArtifactUnattainedPop final : public Form<ArtifactDetailPro> {
    UI_NODE(Node, lockNode);
    UI_NODE(Node, fragmentFill);
    UI_NODE(Label, fragmentText);
    UI_NODE(Label, atkText);
    UI_NODE(Label, hpText);

    void OnOpen() override {
        const int id = Param().ArtifactId;
        const auto* setting = GetData<DataArtifactLoader>().GetArtifactBaseInfoById(id);
        // The row is dereferenced all the way down, so an unknown id closes the form before
        // anything is drawn.
        if (!setting) return Close("");
        ShowArtifactOn(*this, id);
        // The altar passes false and gets the lock; a reward's details pass true and hide it.
        lockNode.SetActive(!Param().IsDetail);
        const int held = MaterialDataManager::GetMaterialCount(setting->FragmentMaterialId);
        const int needed = std::max(setting->SyntheticFragmentNum, 1);
        // At least 1 is divided by, so a table value of 0 cannot break the bar, and the fill stops
        // at 1. With 15 shards of 20 it is 0.75; with 30 of 20 it is 1, while the text still reads
        // 30/20.
        Markup::Set(fragmentFill, "val", fmt::format("{}", std::min(1.0f, static_cast<float>(held) / needed)));
        fragmentText.SetText(fmt::format("{}/{}", held, setting->SyntheticFragmentNum));
        // Star 0 and level 1 are the values of a newly made artifact. If the tables have none, a
        // default record is shown instead.
        const auto attributes = ArtifactDataManager::GetArtifactAttributeInfo(id, 0, 1).value_or(ArtifactAttributeVo());
        atkText.SetText(std::to_string(attributes.Atk));
        hpText.SetText(std::to_string(attributes.Hp));
        ShowArtifactSkills(*this, ArtifactDataManager::GetDefaultArtifactLockSkillInfo(id));
    }
};
REGISTER_FORM(ArtifactUnattainedPop);

}  // namespace
}  // namespace kelvrax
