#include "ui/guide/Say.h"

#include "engine/motion/Waits.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {

engine::Task<> Say(UIGuideParam line) {
    const engine::Ref<engine::UIForm> guide = OpenUIForm(EnumUIForm::Guide, std::move(line));
    const auto isOver = [guide] { return !guide; };
    co_await engine::Until(isOver);
}

}  // namespace kelvrax
