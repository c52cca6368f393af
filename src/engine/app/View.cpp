#include "engine/app/View.h"

#include "engine/app/Stage.h"

namespace kelvrax::engine {

void View::Hide() {
    if (Shown()) stage_->Hide(*this);
}

void View::OnDestroy() {
    if (!Shown()) return;
    stage_->Call(*this, &View::OnHide, "OnHide");
    stage_->Leave(*this);
}

}  // namespace kelvrax::engine
