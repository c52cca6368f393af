// The number over a hero that was hurt: it appears, rises and is gone. Blows that come fast use the same one again.
#pragma once

#include "battle/shown/DamageNumber.h"

namespace kelvrax {

class EntityTowerHurt final : public DamageNumber {
public:
    void RefreshUI(float value);  // begins anew with another amount
    bool IsDisplaying() const { return Shown(); }

private:
    void OnShow() override;
    void Play();
};

}  // namespace kelvrax
