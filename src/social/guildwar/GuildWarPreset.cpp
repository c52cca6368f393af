// The two slimes that other guilds meet.
#include "modes/arena/PresetForm.h"
#include "social/guildwar/GuildWarDataManage.h"
#include "social/guildwar/GuildWarPresets.h"

namespace kelvrax {
namespace {

// Gives the common preset form its numbers and texts, and leaves loading, saving and strength to
// GuildWarPresetController.
class GuildWarPreset final : public PresetForm {
    int Places() const override { return static_cast<int>(GuildWarDataManage::Slimes); }
    int Deployable() const override { return Places(); }
    PresetDataDto Stored() const override { return GuildWarPresetController::TryGetPresetForEdit(); }
    // Passes on the controller's code, where 0 means that the server has taken the defence.
    Task<int> Save(PresetDataDto defence) override {
        return GuildWarPresetController::ReqUpdatePresetDefender(std::move(defence));
    }
    Preset InBattle(const PresetDataDto& defence) const override { return GuildWarPresetController::InBattle(defence); }
    // With 0 or 1 slimes the text is the reason; with 2 it is empty, which matches what
    // HasSavedPreset asks for.
    std::string WhyNotYet(int defending) const override {
        return defending < Places() ? "Please Select 2 Slimes to Save Preset" : "";
    }
};
REGISTER_FORM(GuildWarPreset);

}  // namespace
}  // namespace kelvrax
