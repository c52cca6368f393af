// The parts that the screens of one artifact share: its name, its picture, the colour of its quality, and whose it is.
#pragma once

#include "ui/Widgets.h"
#include "ui/items/ArtifactIcon.h"

namespace kelvrax {

std::string NameOfArtifact(int artifactId);  // a term

// Fills what the view has of these: artifactName, artifactIcon, qualityText, titleBgEpic, titleBgLegend,
// titleBgMythic; imgSlime in exclusiveNode, for an artifact of one slime, or imgStone in iconStoneNode.
void ShowArtifactOn(View& view, int artifactId);

// Without a skin of its own, a myth looks like all others: each has a form of the same class.
void OpenArtifactDetail(int artifactId, const Ref<class ArtifactAltar>& altar);
void OpenUnattainedArtifact(int artifactId, bool isDetail);

}  // namespace kelvrax
