/*
 * Joins a sound's row to its asset, group and play settings, decides whether it may start again
 * yet, and turns the settings into what the engine plays.
 */
#include "data/tables/assets/DataSound.h"

#include "data/tables/assets/DataAssetPath.h"
#include "engine/base/Clock.h"
#include "framework/GameMode.h"

namespace kelvrax {

SoundData::SoundData(const DRSound& row)
    : id(row.Id),
      AssetPath(GetData<DataAssetPath>().GetAssetsPathByAssetsId(row.AssetId)),
      MinIntervalTime(row.MinIntervalTime),
      SoundGroupData(
          GroupOf(GetData<DataSound>().groups_.GetDataRow(row.SoundGroupId), "SoundGroup", row.SoundGroupId)),
      SoundPlayParam(GroupOf(GetData<DataSound>().params_.GetDataRow(row.SoundPlayParamId), "SoundPlayParam",
                             row.SoundPlayParamId)) {}

// A MinIntervalTime of 0 or a sound not yet started passes at once, whatever the cooldown.
// Otherwise a cooldown of 0 or more replaces the table's pause, and a negative one leaves it in
// force.
bool SoundData::canPlay(std::optional<int> cooldown) const {
    if (MinIntervalTime == 0 || !LastPlayTimestamp) return true;
    const double elapsed = (engine::Clock::RealNow() - *LastPlayTimestamp) * 1000;
    if (cooldown && *cooldown >= 0) return elapsed > *cooldown;
    // Above triple speed the pause grows by a fifth: 100 ms becomes 120.
    return elapsed > MinIntervalTime * (engine::Clock::Speed() > 3 ? 1.2 : 1.0);
}

engine::PlayParams SoundData::Params() const {
    constexpr int battleSounds = 1003;
    const DRSoundPlayParam& row = *SoundPlayParam;
    // Only this row is turned down: 0.5 becomes 0.35.
    const bool isQuiet = CurrentGameMode == GameMode::Dungeons && row.Id == battleSounds;
    return {.start = row.Time,
            .volume = isQuiet ? row.Volume * 0.7f : row.Volume,
            .fadeIn = row.FadeInSeconds,
            .pitch = row.Pitch,
            .pan = row.PanStereo,
            .loop = row.Loop,
            .mute = row.Mute,
            .priority = row.Priority};
}

}  // namespace kelvrax
