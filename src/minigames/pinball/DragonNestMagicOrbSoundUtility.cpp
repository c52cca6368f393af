/*
 * Remembers the serials of the copies it has started, separately for each sound, and starts
 * another only while fewer than maxConcurrent still play; a call above that is dropped, not
 * queued.
 */
#include "minigames/pinball/DragonNestMagicOrbSoundUtility.h"

#include <map>
#include <vector>

#include "engine/sound/Sound.h"
#include "ui/SoundExtension.h"

namespace kelvrax::DragonNestMagicOrbSoundUtility {

void PlayLimited(EnumSound sound, int maxConcurrent) {
    static std::map<EnumSound, std::vector<int>> started;
    std::vector<int>& copies = started[sound];
    // Finished copies must go before the count, or they would use up the limit for good.
    std::erase_if(copies, [](int serial) { return !engine::Sound::IsPlaying(serial); });
    if (static_cast<int>(copies.size()) >= maxConcurrent) return;
    if (const auto serial = PlaySound(sound)) copies.push_back(*serial);
}

}  // namespace kelvrax::DragonNestMagicOrbSoundUtility
