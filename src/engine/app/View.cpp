/*
 * Ends a showing through the stage that made it: at once, when the running taps are done, or
 * because the node is being destroyed.
 */
#include "engine/app/View.h"

#include "engine/app/Stage.h"
#include "engine/motion/Waits.h"

namespace kelvrax::engine {

void View::Hide() {
    if (Shown()) stage_->Hide(*this);
}

void View::Retire() {
    if (!Shown() || !IsBusy()) return Hide();
    GetNode().SetActive(false);
    // The wait ends with this showing, so it can't hide a later one.
    Run(HideWhenDone());
}

Task<> View::HideWhenDone() {
    co_await Until([this] { return !IsBusy(); });
    Hide();
}

void View::OnDestroy() {
    if (!Shown()) return;
    stage_->Call(*this, &View::OnHide, "OnHide");
    stage_->Leave(*this);
}

}  // namespace kelvrax::engine
