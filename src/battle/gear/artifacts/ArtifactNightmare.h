// Jack's: a scarecrow draws the shots of far enemies, and each box that goes off lets him cast sooner.
#pragma once

#include "battle/gear/artifacts/SoonerCast.h"

namespace kelvrax {

class ArtifactNightmare final : public Perk {
public:
    void ResetSkillCd() { sooner_.By(numbers_->CdReduce, numbers_->CdReduceMax); }

private:
    struct Numbers {
        float Duration = 0, CdReduce = 0, CdReduceMax = 0;
        FIELDS(Duration, CdReduce, CdReduceMax)
    };
    Params<Numbers> numbers_{*this};
    SoonerCast sooner_{*this};

    bool OnActive(engine::Vec3 place) override;
};

}  // namespace kelvrax
