// The part of the shop's page with the packs for chapters: those of one difficulty at a time.
#pragma once

#include "ui/Widgets.h"

namespace kelvrax {

class ChapterTabs final : public Panel {
    struct Mode;
    static const Mode Modes[3];

    void OnInit() override;
    void OnShow() override;
    void Refresh();
    void Choose(const Mode& mode);

    const Mode* current_ = nullptr;
};

}  // namespace kelvrax
