/*
 * Turns a boss's remaining health, a share from 0 to 1, into what a layered bar shows: the current
 * layer, how full it is and a tint by the layers left. The constructor reads where each layer
 * begins, in percent.
 */
#include "net/guild/RaidLayers.h"

#include <algorithm>

#include "engine/record/Record.h"

namespace kelvrax {

RaidLayers::RaidLayers(const std::string& healthBarLayers) {
    for (std::size_t from = 0; from < healthBarLayers.size();) {
        const std::size_t to = std::min(healthBarLayers.find(',', from), healthBarLayers.size());
        float percent = 0;
        if (rec::SetText(rec::TypeOf<float>(), &percent, healthBarLayers.substr(from, to - from)))
            begins_.push_back(percent);
        from = to + 1;
    }
    // Fill reads begins_ without a check, so it must never be empty.
    if (begins_.empty()) begins_.push_back(100);
}
// Searches from the last layer up, so the list must fall: with 100,66,33 a share of 0.5 fails 33
// and stops at 66, layer 1.
int RaidLayers::CalculateCurrentLayer(double share) const {
    for (int layer = static_cast<int>(begins_.size()) - 1; layer > 0; --layer)
        if (begins_[layer] >= share * 100) return layer;
    return 0;
}
float RaidLayers::Fill(double share) const {
    const std::size_t layer = CalculateCurrentLayer(share);
    const float next = layer + 1 < begins_.size() ? begins_[layer + 1] : 0;
    const float whole = begins_[layer] - next;
    // At 0.5 in 100,66,33 this is (50 - 33) / 33, about 0.52; a layer without width counts as
    // full.
    return whole > 0 ? std::clamp(static_cast<float>(share * 100 - next) / whole, 0.f, 1.f) : 1;
}

int RaidLayers::Percentage(double share) {
    if (share <= 0) return 0;
    return share >= 0.99 ? 100 : share > 0.98 ? 99 : std::max(static_cast<int>(share * 100), 1);
}

const char* RaidLayers::TintOf(int left) {
    static constexpr const char* Tints[] = {"#ff5d7c", "#b06af0", "#4a9ae0", "#6bd34a", "#ffb52e"};
    return Tints[(left - 1) % std::size(Tints)];
}

}  // namespace kelvrax
