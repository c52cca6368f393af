// The defence that other players meet in the arena.
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/ArenaTeams.h"
#include "modes/arena/PresetForm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

// Sets up the defending team on top of PresetForm, to which it supplies the number of places, how
// many of them may be filled, the team to start from and the way to save it.
class PvpPreset final : public PresetForm {
    void OnInit() override {
        PresetForm::OnInit();
        for (int place = 0; place < Places(); ++place)
            Click(Bind<Button>("btnLocked" + std::to_string(place)),
                  [] { ShowTip("Higher arenas let more slimes defend."); });
    }
    int Places() const override { return 3; }
    // A season that allows 2 gives 2; one that allows 5 gives 3, as there are no more places.
    int Deployable() const override { return std::min(ArenaSeason::Instance().DeployableSlimeCount(), Places()); }
    PresetDataDto Stored() const override {
        const PresetDataDto stored = ArenaSeason::Instance().Defence();
        return stored.presetSlimeDefender.empty() ? ArenaTeams::FirstDefence() : stored;
    }
    Task<int> Save(PresetDataDto defence) override { return ArenaTeams::Save(std::move(defence)); }
};
REGISTER_FORM(PvpPreset);

}  // namespace
}  // namespace kelvrax
