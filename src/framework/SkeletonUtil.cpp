#include "framework/SkeletonUtil.h"

#include "engine/base/Log.h"
#include "engine/scene/Node.h"

namespace kelvrax {

using engine::Log;

void SkeletonUtil::Play(engine::Puppet* graphic, std::string_view animation, std::optional<bool> loop,
                        std::function<void()> onCompleted) {
    if (!graphic) return Log::Error("Play SkeletonGraphic failed.");
    graphic->GetNode().SetActive(true);
    graphic->Clear();
    const bool repeats = !onCompleted && loop.value_or(graphic->StartLoops());
    graphic->Play(animation, repeats, std::move(onCompleted));
}

void SkeletonUtil::Reset(engine::Puppet* graphic) {
    if (!graphic) return Log::Error("Reset SkeletonGraphic failed.");
    graphic->Clear();
    graphic->GetNode().SetActive(false);
}

void SkeletonUtil::PlayAnimation(engine::Puppet* graphic, std::string_view animation, bool loop,
                                 std::function<void()> onComplete) {
    if (!graphic || animation.empty()) return Log::Error("PlayAnimation SkeletonGraphic failed.");
    graphic->Play(animation, loop, loop ? nullptr : std::move(onComplete));
}

}  // namespace kelvrax
