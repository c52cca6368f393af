// The health of a raid's boss, layer by layer: "100,66,33" begins a new one at 66 % and at 33 %.
#pragma once

#include <string>
#include <vector>

namespace kelvrax {

class RaidLayers {
public:
    explicit RaidLayers(const std::string& healthBarLayers);
    int CalculateCurrentLayer(double share) const;  // 0 is the full one
    int Left(int layer) const { return static_cast<int>(begins_.size()) - layer; }
    float Fill(double share) const;       // of the current one
    static int Percentage(double share);  // only the whole is 100, and only nothing 0
    static const char* TintOf(int left);  // of a layer, the last one first

private:
    std::vector<float> begins_;  // in percent
};

}  // namespace kelvrax
