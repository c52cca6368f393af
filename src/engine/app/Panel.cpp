/*
 * Passes the life of a view on to its panels. Join enters a panel in its holder's list, and from
 * then on the holder's InitPanels, ShowPanels and HidePanels drive it; as a panel is a holder too,
 * each call runs down the whole tree. Panels begin in the order in which they joined and end in
 * reverse.
 */
#include "engine/app/Panel.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace kelvrax::engine {

ViewBase::~ViewBase() {
    // A panel may outlive its holder; with no holder its OnDestroy leaves the dead list alone.
    for (Panel* panel : panels_) panel->holder_ = nullptr;
}

bool ViewBase::IsBusy() const {
    const auto isBusy = [](const ViewBase* part) { return part->IsBusy(); };
    return busy_ || std::ranges::any_of(panels_, isBusy) || std::ranges::any_of(views_, isBusy);
}

Node& ViewBase::Substitute(std::string_view id, std::string_view type) {
    Log::Error("The layout {} has no {} '{}'.", GetNode().Name(), type, id);
    Node& substitute = GetNode().NewChild(std::string(id));
    substitute.SetActive(false);
    return substitute;
}

void ViewBase::Join(Panel& panel) const {
    if (panel.holder_) return;
    panel.holder_ = this;
    panels_.push_back(&panel);
    // ShowPanels has been called already, so a latecomer begins by itself.
    if (Shown() && Running()) panel.Begin(id_);
}

void ViewBase::InitPanels() {
    // By index, since an OnInit may bind a further panel and Join then makes the vector grow.
    for (std::size_t i = 0; i < panels_.size(); ++i) panels_[i]->Init();
}
void ViewBase::ShowPanels() {
    for (std::size_t i = 0; i < panels_.size() && Shown(); ++i) panels_[i]->Begin(id_);
}
void ViewBase::HidePanels() {
    busy_ = nullptr;  // what a tap began may go on, but the next showing doesn't wait for it
    for (std::size_t i = panels_.size(); i-- > 0;) panels_[i]->End();
}

void Panel::Init() {
    if (std::exchange(ready_, true)) return;
    InitPanels();
    Call(&Panel::OnInit, "OnInit");
}

void Panel::Begin(int id) {
    if (Shown()) return;
    Init();
    id_ = id;
    ShowPanels();
    Call(&Panel::OnShow, "OnShow");
}

void Panel::End() {
    if (!Shown()) return;
    // OnHide comes first, while the id, the inner panels and the subscriptions are still there.
    Call(&Panel::OnHide, "OnHide");
    HidePanels();
    Reset();
    id_ = 0;
    ForgetRefs();
}

void Panel::OnDestroy() {
    End();
    if (holder_) std::erase(holder_->panels_, this);
}

// Its mistakes stay its own: the rest of the view goes on.
void Panel::Call(void (Panel::*hook)(), const char* name) {
    try {
        (this->*hook)();
    } catch (const std::exception& error) {
        Log::Error("Panel '{}' {} with exception '{}'.", GetNode().Path(), name, error.what());
    }
}

}  // namespace kelvrax::engine
