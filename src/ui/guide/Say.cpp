/*
 * Opens a guide form with the line and waits until the reference to that form turns empty,
 * whatever closed it.
 */
#include "ui/guide/Say.h"

#include "engine/motion/Waits.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {

engine::Task<> Say(UIGuideParam line) {
    return Say(std::move(line), EnumUIForm::Guide);
}
engine::Task<> Say(UIGuideParam line, engine::RowId guide) {
    const engine::Ref<engine::UIForm> talk = OpenUIForm(guide, std::move(line));
    const auto isOver = [talk] { return !talk; };
    co_await engine::Until(isOver);
}

}  // namespace kelvrax
