// A layer of a pass: the points or the day that lead to it, and what each track brings. A tap on anything that waits
// takes all of them. The page shows them with a LadderList; their layout has a passCell for each track.
#pragma once

#include "engine/text/Label.h"
#include "ui/ladders/LadderList.h"

namespace kelvrax {

class PassLayerItem : public LadderItem {
protected:
    void OnInit() override;
    void OnShow() override;

private:
    UI_NODE(Label, pointNumTmp);
    UI_NODE(Node, greyMaskObj);
    UI_NODE(Node, lineObj);
    UI_NODE(Node, lineObj2);

    void ShowTrack(const Ladder& pass, int track);
};

}  // namespace kelvrax
