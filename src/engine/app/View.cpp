#include "engine/app/View.h"

#include "engine/app/Stage.h"
#include "engine/base/Log.h"

namespace kelvrax::engine {

void View::Hide() {
    if (Shown()) stage_->Hide(*this);
}

Node& View::Substitute(std::string_view id, std::string_view type) {
    Log::Error("The layout {} has no {} '{}'.", GetNode().Name(), type, id);
    Node& substitute = GetNode().NewChild(std::string(id));
    substitute.SetActive(false);
    return substitute;
}

void View::OnDestroy() {
    if (!Shown()) return;
    stage_->Call(*this, &View::OnHide, "OnHide");
    stage_->Leave(*this);
}

}  // namespace kelvrax::engine
