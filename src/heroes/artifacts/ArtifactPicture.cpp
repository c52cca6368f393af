/*
 * Gives other screens the shared look of an artifact and the ways to open it. ShowArtifactOn looks
 * up the table row and fills whichever known parts a view has, so quite different layouts can use
 * it. The two openers pick a form by quality, with myth having forms of its own, and pass on the
 * id with what the form needs. A registered handler also leads from artifact rewards to the form
 * for missing artifacts.
 */
#include "heroes/artifacts/ArtifactPicture.h"

#include "data/tables/artifacts/DataArtifactLoader.h"
#include "heroes/artifacts/ArtifactAltar.h"
#include "ui/OpenUIForm.h"
#include "ui/items/SlimePicture.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {
namespace {

// An id without a row counts as epic, so the openers still choose the ordinary form.
ArtifactQualityEnum QualityOf(int artifactId) {
    const auto* setting = GetData<DataArtifactLoader>().GetArtifactBaseInfoById(artifactId);
    return setting ? static_cast<ArtifactQualityEnum>(setting->ArtifactQuality) : ArtifactQualityEnum::EPIC;
}

// The result tells whether the reward was an artifact and has been dealt with. The constant exists
// for the call to Add that sets it.
const bool known = DetailOpeners::Add("artifact", [](const RewardsDto& reward) {
    const bool isArtifact = reward.PropCategory == "Artifact";
    if (isArtifact) OpenUnattainedArtifact(reward.Id(), true);
    return isArtifact;
});

}  // namespace

// Returns a term for SetTerm, not text to show as it is; an unknown id gives an empty one.
std::string NameOfArtifact(int artifactId) {
    const auto* setting = GetData<DataArtifactLoader>().GetArtifactBaseInfoById(artifactId);
    return setting ? "Game/" + setting->ArtifactName : "";
}

void ShowArtifactOn(View& view, int artifactId) {
    const auto* setting = GetData<DataArtifactLoader>().GetArtifactBaseInfoById(artifactId);
    if (!setting) return;
    // Find may yield null, and a part that the view lacks is passed over. That lets the popups and
    // the story form share this code.
    const auto show = [&view](std::string_view id, bool shown) {
        if (Node* part = view.Find<Node>(id)) part->SetActive(shown);
    };
    const auto paint = [&view](std::string_view id, const std::string& sprite) {
        if (Node* part = view.Find<Node>(id)) Markup::Set(*part, "src", sprite);
    };
    const ArtifactQualityEnum quality = QualityOf(artifactId);
    const bool isLegend = quality == ArtifactQualityEnum::LEGEND, isMyth = quality == ArtifactQualityEnum::MYTH;
    // Epic is the rest: any quality that is neither legend nor myth gets its title and text.
    show("titleBgEpic", !isLegend && !isMyth);
    show("titleBgLegend", isLegend);
    show("titleBgMythic", isMyth);
    if (auto* text = view.Find<Label>("qualityText"))
        text->SetTerm(isMyth ? "Common/MYTH" : isLegend ? "Common/LEGEND" : "Common/EPIC");
    if (auto* name = view.Find<Label>("artifactName")) name->SetTerm(NameOfArtifact(artifactId));
    paint("artifactIcon", PictureOfArtifact(artifactId));
    show("exclusiveNode", setting->TowerId != 0);
    // A slime of its own goes before the element: the stone is shown only for an artifact that is
    // not exclusive and has an element.
    show("iconStoneNode", setting->TowerId == 0 && setting->ElementMaterialId != 0);
    if (setting->TowerId != 0) paint("imgSlime", PictureOfSlime(setting->TowerId));
    paint("imgStone", PictureOfElement(setting->ElementMaterialId));
}

// The altar may be null; the detail form tests it before asking for a new sort.
void OpenArtifactDetail(int artifactId, const Ref<ArtifactAltar>& altar) {
    const bool isMyth = QualityOf(artifactId) == ArtifactQualityEnum::MYTH;
    OpenUIForm(isMyth ? EnumUIForm::PopupMYTHArtifaceDetail : EnumUIForm::PopupArtifaceDetail,
               ArtifactDetailPopOpenParam{artifactId, altar});
}

// With isDetail true the form hides its lock, as when the artifact is looked up from a reward.
void OpenUnattainedArtifact(int artifactId, bool isDetail) {
    const bool isMyth = QualityOf(artifactId) == ArtifactQualityEnum::MYTH;
    OpenUIForm(isMyth ? EnumUIForm::PopupMYTHArtifactUnattained : EnumUIForm::PopupArtifactUnattained,
               ArtifactDetailPro{artifactId, isDetail});
}

}  // namespace kelvrax
