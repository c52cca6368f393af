/*
 * Shows its node while the followed name is due, asking again at each show, player change and new
 * name.
 */
#include "ui/home/DotView.h"

#include "data/player/Dots.h"

namespace kelvrax {

void DotView::Follow(std::string name) {
    name_ = std::move(name);
    if (Shown()) Refresh();
}

void DotView::OnShow() {
    Dot::Watch();
    On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { Refresh(); });
    Refresh();
}

void DotView::Refresh() {
    GetNode().SetActive(!name_.empty() && Dot::IsDue(name_));
}

}  // namespace kelvrax
