// Guides that begin at home: a slime says a line, then a hand points at the one thing to tap, and the page behind it
// goes on from there. Which ones wait is in the player's GuideSpines.
#pragma once

#include <string>

#include "ui/Widgets.h"
#include "ui/home/HomeTab.h"
#include "ui/params/UIGuideParam.h"

namespace kelvrax {

class HomeBottomTab;

class HomeGuides {
public:
    explicit HomeGuides(HomeBottomTab& tabs) : tabs_(tabs) {}

    bool StartNext();     // false: none is due here
    bool StartShop();     // the same; also at once when the talents have been explained
    bool IsOver() const;  // the last one that has begun

    // For other features; nothing happens while the player isn't at home.
    static void OpenGuideToEquip();  // the first chest has brought the first piece
    static void OpenGuideArtifactToEquip();
    static void ReGoHome();  // the talents were seen, and the way back

private:
    struct Line {
        std::string guide, text, width;
        float textWidth = 750;
    };
    bool Start(const std::string& guide);
    bool Begin(Task<> guide);
    Task<> Say(Line line);
    Task<> LeadTo(HomeTab tab, Line line);
    static void LeadToEquip(std::string module, Line line);
    Task<> ShowTalents();
    Task<> ShowHardMode();
    Task<> ShowShadowlands();
    void PointAt(HomeTab tab);
    bool PointAtIdleRewards();

    HomeBottomTab& tabs_;
    Ref<engine::Routine> guiding_;
    bool atTalents_ = false;  // the talents' guide leads back home
};

}  // namespace kelvrax
