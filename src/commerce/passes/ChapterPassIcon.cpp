/*
 * Puts the chapter passes on the home screen as an icon with its own dot, with one check of the
 * controller behind both unlocking and showing.
 */
#include "commerce/passes/ChapterPassController.h"
#include "ui/home/SpecialUnlockHandler.h"

namespace kelvrax {
namespace {

class ChapterPassIcon final : public SpecialUnlockHandler {
    std::optional<bool> CanUnlock() override { return ChapterPassController::CanShowHomeEntry(); }
    bool IsShown() override { return ChapterPassController::CanShowHomeEntry(); }
    std::string DotName() const override { return "chapterPass"; }
};
REGISTER_HOME_ICON(ChapterPassIcon, "Common", 106);

}  // namespace
}  // namespace kelvrax
