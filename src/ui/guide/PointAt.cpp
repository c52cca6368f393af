/*
 * Masks all but one button and waits until a tap sets a flag or the button's node is gone or
 * inactive.
 */
#include "ui/guide/PointAt.h"

#include <memory>

#include "engine/motion/Waits.h"
#include "ui/guide/GuideMaskNode.h"

namespace kelvrax {

engine::Task<> PointAt(engine::Button& button) {
    // The click handler may outlive this coroutine, so both own the flag.
    const auto tapped = std::make_shared<bool>(false);
    button.AddClick([tapped] { *tapped = true; });
    GuideMaskNode::CreateRectangleMask(&button.GetNode());
    const engine::Ref<engine::Node> node = button.GetNode();
    const auto isOver = [tapped, node] { return *tapped || !node || !node->ActiveInTree(); };
    co_await engine::Until(isOver);
    GuideMaskNode::CloseGuideMask(node ? &*node : nullptr);
}

}  // namespace kelvrax
