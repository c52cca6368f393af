// The battle pass learns from waves.
#pragma once

namespace kelvrax {

class PassUltimateController {
public:
    static int GetWaveExp();  // of each wave that was cleared
};

}  // namespace kelvrax
