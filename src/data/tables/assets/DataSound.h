// The sounds by id: their asset, their group, and how they play.
#pragma once

#include <optional>

#include "data/tables/DataComponent.h"
#include "data/tables/assets/Referred.h"
#include "data/tables/rows/AssetRows.h"
#include "engine/sound/Sound.h"

namespace kelvrax {

struct SoundData {
    explicit SoundData(const DRSound& row);

    // Whether enough time has passed since it was started last. A battle gives some sounds a pause of its own, in ms.
    bool canPlay(std::optional<int> cooldown = {}) const;
    engine::PlayParams Params() const;  // in dungeons battles are quieter

    int id;
    const std::string& AssetPath;
    int MinIntervalTime;  // ms, 0: none
    const DRSoundGroup* SoundGroupData;
    const DRSoundPlayParam* SoundPlayParam;
    mutable std::optional<double> LastPlayTimestamp;  // by Clock::RealNow; whoever starts the sound sets it
};

class DataSound : public DataBase {
public:
    const SoundData* GetSoundDataBySoundId(int soundId) const { return sounds_.Find(soundId); }
    std::vector<const DRSoundGroup*> GetAllSoundGroupData() const {
        return Referred(sounds_.All(), &SoundData::SoundGroupData);
    }

private:
    friend struct SoundData;
    Table<DRSound> rows_{*this};
    Table<DRSoundGroup> groups_{*this};
    Table<DRSoundPlayParam> params_{*this};
    Views<DRSound, SoundData> sounds_{rows_};
};
REGISTER_DATA(DataSound);

}  // namespace kelvrax
